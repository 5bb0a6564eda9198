/*
 * Assembles the interface for photos and connects its parts. AddPhotos() puts the recorder on the
 * canvas, binds it for the scene, gives it the mark, and hands it to the view mode controller
 * together with the group of the safe area. Then it adds the panel with the shutter and the result
 * menu. The camera button holds no reference to the panel: it raises an event with the menu's id,
 * which must be the id set on the panel's controller.
 */
#include "viewer/capture/CapturePanel.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuIds.h"
#include "ui/panels/FloatingControls.h"
#include "viewer/capture/CaptureResultMenuController.h"
#include "viewer/capture/RecordCaptureUIController.h"
#include "viewer/capture/ViewModeUIController.h"

namespace Mokura::Viewer {

namespace {

RecordCaptureUIController& AddCapturePanel(SceneObject& parent) {
  constexpr float shutterSize = 68, closeSize = 44, padding = 10;
  // 88 wide and 142 high: 68 + 44 for the buttons, and three paddings of 10 above, between and
  // below them.
  constexpr Vec2 size{shutterSize + 2 * padding, shutterSize + closeSize + 3 * padding};
  SceneObject& object = AddElement(parent, "RecordCaptureMenu").Fill().Owner();
  auto& menu = object.AddComponent<RecordCaptureUIController>();
  menu.MenuId = MenuIds::RecordCaptureMenu;

  UIRect& panel = AddElement(object, "Panel").Pin(Anchor::Right, size);
  panel.SetPivot(Anchor::Center);
  // Only the panel is switched off. The object around it, which carries the controller, stays
  // active.
  panel.Owner().SetActive(false);
  menu.captureRecordPanel = panel.Owner().AddComponent<CanvasGroup>();
  auto& surface = panel.Owner().AddComponent<RoundedRect>();
  surface.color = CurrentTheme().panel;
  // Half the width, 44, rounds both ends into half circles.
  surface.radius = size.x / 2;
  surface.shadow = CurrentTheme().shadowBlur;

  Button& shutter = AddRoundButton(panel.Owner(), Icon::Camera, shutterSize);
  shutter.Owner().SetName("Shutter");
  shutter.Frame().Pin(Anchor::Bottom, Vec2(shutterSize), {0, padding});
  auto& face = *shutter.GetComponent<RoundedRect>();
  face.color = CurrentTheme().accent;
  face.shadow = 0;
  // Relies on the icon being the button's first child. Neither the child nor its image is checked,
  // so another order inside the round button would break this.
  auto& icon = *shutter.Owner().Child(0)->GetComponent<Image>();
  icon.color = CurrentTheme().onAccent;
  menu.recordCaptureButton = shutter;

  Button& close = AddIconButton(panel, Icon::Close);
  close.Owner().SetName("Close");
  close.Frame().Pin(Anchor::Top, Vec2(closeSize), {0, -padding});
  // Connected by the operation's name as text, so renaming it in the controller must be followed
  // here.
  close.OnClick.Add(menu, "HideRecordCapturePanel");
  return menu;
}

SceneObject& AddPhotoMark(SceneObject& canvas) {
  constexpr float height = 36, edge = 16;
  HorizontalLayout& mark = AddRow(canvas, "PhotoMark");
  // The width of 0 is only a start: the row grows with its content, while the height stays at 36.
  mark.Frame().Pin(Anchor::BottomRight, {0, height}, {-edge, edge}).FitContent(true, false);
  mark.padding = {12, 14, 0, 0};
  mark.spacing = 6;
  auto& surface = mark.Owner().AddComponent<RoundedRect>();
  surface.color = CurrentTheme().panel;
  surface.radius = height / 2;
  AddIcon(mark, Icon::Cube, 20).color = CurrentTheme().accent;
  AddLabel(mark, "Mokura", TextLook::Heading);
  mark.Owner().SetActive(false);
  return mark.Owner();
}

}  // namespace

Button& AddCameraButton(SceneObject& parent) {
  Button& button = AddRoundButton(parent, Icon::Camera);
  button.Owner().SetName("PhotoButton");
  button.Clicked.Subscribe(button, [] { Raise(MenuEvents::MenuOpenEvent(MenuIds::RecordCaptureMenu)); });
  return button;
}

RecordCaptureUIController& AddPhotos(SceneObject& canvas, SceneObject& safeArea, SceneObject& controls) {
  auto& manager = canvas.AddComponent<RecordManager>();
  // The result menu takes its recorder through Constructor(), not from this function; the binding
  // makes this instance the scene's recorder.
  canvas.GetScene().Bindings().Bind<RecordManager>().ToInstance(manager);
  manager.watermark = AddPhotoMark(canvas);
  auto& interface = canvas.AddComponent<ViewModeUIController>();
  interface.MainUIHolder = safeArea.GetOrAddComponent<CanvasGroup>();
  interface.recordManager = manager;
  RecordCaptureUIController& panel = AddCapturePanel(controls);
  AddCaptureResultMenu(safeArea);
  return panel;
}

}  // namespace Mokura::Viewer
