#pragma once
#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/events/Reactive.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

// On the canvas of the editor: hides all of its interface, for pictures, recordings and the screens that need
// the whole picture.
class UIController final : public Component {
 public:
  Wired<SceneObject> MainUIHolder{"MainUIHolder"};
  // These may be missing.
  Ref<Button> HideInterfaceCloseButton;  // brings it back
  Ref<SceneObject> NoUIRecordMenu;       // what is offered meanwhile
  // Marks of capturing, and where they lie with and without the interface.
  struct Mark {
    Ref<UIRect> mark;
    Ref<SceneObject> withUIParent, withoutUIParent;
  };
  Mark captureMark, timerMark;

  Reactive<bool> UIShow{true};

  void HideInterface() { Show(false, true); }
  void HideAllInterface() { Show(false, false); }  // also what would bring it back
  void ShowInterface() { Show(true, false); }

  void OnFirstFrame() override;

 private:
  void Show(bool isShown, bool isOffered);

  void OnRecordStart(const UIEvents::ScreenRecordStartEvent&) { HideAllInterface(); }
  void OnRecordFinish(const UIEvents::ScreenRecordFinishEvent&) { ShowInterface(); }
};

// Around a canvas's menus, which lie below `interface`.
UIController& AddUIController(SceneObject& canvas, SceneObject& interface);

}  // namespace Mokura::Editor
