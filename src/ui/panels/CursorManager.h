#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/images/Picture.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Sets the mouse pointer of the app. While the user aims at an object to pick it, nothing else changes it.
class CursorManager final : public Component {
 public:
  enum class CursorType { Normal, Hand, Caret, Horizontal, Aiming, NotAiming };

  static CursorManager& Instance();  // the one in the app's scenes, made when there is none

  void SetCursor(CursorType cursorType);  // only NotAiming ends Aiming
  CursorType CurrentCursorType() const { return currentCursorType; }

  void OnComponentCreated() override { Initialize(); }

 private:
  static void Initialize();  // reads the pictures that are still missing

  CursorType currentCursorType = CursorType::Normal;
};

}  // namespace Mokura
