/*
 * Maps a cursor type to a picture and its hotspot and hands both to the app's Cursor service. The
 * table of looks is shared by all managers and filled when a manager is created. SetCursor then
 * only looks up the entry, and aiming locks out other types until it is ended.
 */
#include "ui/panels/CursorManager.h"

#include <algorithm>
#include <iterator>

#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/device/Cursor.h"
#include "engine/images/ReadPicture.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

struct CursorLook {
  CursorManager::CursorType type;
  const char* path;
  Vec2 hotspot;
  Picture picture = {};  // read once, for all
};
CursorLook looks[] = {{CursorManager::CursorType::Hand, "Cursors/Hand", {12, 9}},
                      {CursorManager::CursorType::Caret, "Cursors/Caret", {15, 15}},
                      {CursorManager::CursorType::Horizontal, "Cursors/Horizontal", {16, 16}},
                      {CursorManager::CursorType::Aiming, "Cursors/aim-icon", {15, 15}}};

}  // namespace

CursorManager& CursorManager::Instance() {
  if (auto* found = App::Current().FindComponent<CursorManager>()) return *found;
  return CreateObject("CursorManager").AddComponent<CursorManager>();
}

void CursorManager::Initialize() {
  for (CursorLook& look : looks) {
    // The table outlives any one manager, so a later one reads only what is still empty, including
    // files that failed before.
    if (!look.picture.IsEmpty()) continue;
    Result<Picture> picture = ReadPicture(Resources::Path(std::string(look.path) + ".png"));
    if (picture) {
      look.picture = picture.Take();
    } else {
      Logger::Warning("no pointer " + std::string(look.path) + ": " + picture.Error());
    }
  }
}

void CursorManager::SetCursor(CursorType cursorType) {
  // During Aiming, a request for Hand is dropped without being remembered. NotAiming gets through,
  // becomes the current type and shows the default pointer, and after that Hand works again.
  if (currentCursorType == CursorType::Aiming && cursorType != CursorType::NotAiming) return;
  currentCursorType = cursorType;
  auto& cursor = GetApp().Service<Cursor>();
  auto look = std::ranges::find(looks, cursorType, &CursorLook::type);
  // Catches both the types without an entry, Normal and NotAiming, and those whose picture could
  // not be read.
  if (look == std::end(looks) || look->picture.IsEmpty()) return cursor.Set(CursorShape::Default);
  cursor.Set(look->picture, look->hotspot);
}

}  // namespace Mokura
