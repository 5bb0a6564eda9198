/*
 * Switches the editor's canvas between the full interface, a lone button that brings it back, and
 * nothing at all. The three public methods go through Show, which changes the holder, the offered
 * controls and UIShow together and moves the capture marks to the parents for that state. A
 * recording hides everything when it starts and restores the interface when it finishes.
 */
#include "editor/preview/UIController.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "editor/menus/EditorLook.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/FloatingControls.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::Editor {

void UIController::OnFirstFrame() {
  if (auto* menus = GetComponent<MenuManager>()) menus->TriggerAllOnClose(true);
  Raise(MenuEvents::MenuOpenEvent{MenuIds::BuildSceneMenu});
  Listen(*this, &UIController::OnRecordStart);
  Listen(*this, &UIController::OnRecordFinish);
  // Keep this after the listeners: without the button there is nothing left to wire, but
  // recordings must still hide the interface.
  if (!HideInterfaceCloseButton) return;
  HideInterfaceCloseButton->Clicked.Subscribe(*this, [this] { ShowInterface(); });
  HideInterfaceCloseButton->Owner().SetActive(false);
}

void UIController::Show(bool isShown, bool isOffered) {
  MainUIHolder->SetActive(isShown);
  if (HideInterfaceCloseButton) HideInterfaceCloseButton->Owner().SetActive(isOffered);
  if (NoUIRecordMenu) NoUIRecordMenu->SetActive(isOffered);
  UIShow = isShown;
  for (Mark* mark : {&captureMark, &timerMark}) {
    auto& parent = isShown ? mark->withUIParent : mark->withoutUIParent;
    // A mark or a parent that is not set leaves that mark where it is, and the loop goes on to the
    // other.
    if (!mark->mark || !parent) continue;
    SceneObject& object = mark->mark->Owner();
    object.SetParent(parent.Get());
    object.SetLocalScale(Vec3(1));
    // The capture mark fills its new parent, while the timer mark goes to the parent's origin. The
    // cast drops what Fill returns, as both branches must be void.
    mark == &captureMark ? void(mark->mark->Fill()) : object.SetLocalPosition(Zero);
  }
}

UIController& AddUIController(SceneObject& canvas, SceneObject& interface) {
  auto& controller = canvas.AddComponent<UIController>();
  controller.MainUIHolder = interface;
  // The button hangs from the canvas and not from the interface, or it would vanish along with
  // what it should bring back.
  SceneObject& corner = AddElement(canvas, "ShowInterface").Fill().Owner();
  corner.AddComponent<SafeAreaController>();
  Button& button = AddRoundButton(corner, Icon::Visible);
  button.Frame().Pin(Anchor::TopRight, button.Frame().Size(), {-edge, -edge});
  controller.HideInterfaceCloseButton = button;
  return controller;
}

}  // namespace Mokura::Editor
