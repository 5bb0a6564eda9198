/*
 * Photographs a list of UI templates one at a time and writes each picture to storage. Run, a
 * routine spread over several frames, copies a template, lays it over the target rect, has it
 * drawn and saved at the end of the frame, then destroys it and waits again before the next. The
 * list must not change meanwhile, as the loop walks it across these waits.
 */
#include "devtools/bench/IconGenerator.h"

#include "core/utilities/Photographer.h"
#include "devtools/bench/Names.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Mokura::DevTools {

Routine IconGenerator::Run() {
  for (Ref<SceneObject> original : buttonObject) {
    if (!original) continue;
    SceneObject& copy = Instantiate(*original, &*parentRender);
    copy.SetActive(true);
    SetAnchorPosition(*copy.GetComponent<UIRect>());
    co_await EndOfFrame();
    MakeSquarePngFromOurVirtualThingy(original->Name());
    Destroy(copy);
    co_await EndOfFrame();
  }
  Logger::Info("Create icon Finished");
}

void IconGenerator::SetAnchorPosition(UIRect& copy) const {
  const UIRect& target = *TargetNonBasicRect;
  copy.SetAnchors(target.AnchorMin(), target.AnchorMax());
  copy.SetPivot(target.Pivot());
  copy.SetSizeDelta(target.SizeDelta());
  copy.SetAnchoredPosition(target.AnchoredPosition());
  copy.Owner().SetLocalScale(target.Owner().LocalScale());
}

void IconGenerator::MakeSquarePngFromOurVirtualThingy(const std::string& fileName) {
  constexpr int size = 256;
  Picture picture = GetApp().Service<Photographer>().Draw(*_cam, size, size);
  // A template named 11_furnitures_01_chair goes to the folder furnitures.
  std::string category = isMaterialButton ? "material" : NameSegment(fileName, 1);
  auto path = GetApp().Service<Storage>().Path({"Icon", category, fileName + ".jpg"});
  // A failed path carries its error into written, so one check covers both steps.
  auto written = path ? Files::Write(*path, EncodeJpeg(picture)) : path.AsFailure();
  if (!written) return Logger::Error("The icon " + fileName + ": " + written.Error());
  Logger::Info(fileName + ".jpg");
  // Comes last, because the picture is moved away here and encoding still needed it.
  if (preview) preview->texture = std::make_shared<Texture>(std::move(picture), fileName);
}

}  // namespace Mokura::DevTools
