/*
 * Hides the editor's aids, switches between three views of the project, then captures, encodes and
 * sends the picture and goes back to the publish menu. isMenuOpened_ keeps the tab and event
 * handlers quiet while the menu is closed, and isSending_ lets one picture through at a time until
 * EndSending clears it. The second half builds the elements below one object, which the capture
 * can switch off as a whole.
 */
#include "editor/share/CaptureMenuController.h"

#include "backend/PictureNames.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "core/utilities/HideObjects.h"
#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "ui/panels/FloatingControls.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/scenes/SceneScrollRect.h"
#include "web/WebInterface.h"

namespace Mokura::Editor {

void CaptureMenuController::Constructor(EditorObjects& editorObjects, Ref<IEditorAR> arManager) {
  editorObjects_ = editorObjects;
  arManager_ = arManager;
}

void CaptureMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  Bind(*captureButton, [this] { Capture(); });
  auto toggles = views->Toggles();
  for (View view : {InEditor, In3D, InAR}) {
    toggles[view]->ValueChanged.Subscribe(*this, [this, view](bool isOn) {
      if (isOn && isMenuOpened_) Show(view);
    });
  }
  // Without an AR manager there is no AR tab to choose, and the other methods check for the
  // manager before they use it.
  toggles[InAR]->Owner().SetActive(bool(arManager_));
  Listen(*this, &CaptureMenuController::OnPlaced);
  Listen(*this, &CaptureMenuController::OnViewMode);
}

// --- What is in the frame

void CaptureMenuController::OnOpen(bool) {
  isMenuOpened_ = true;
  SetState(CreationState::Preview);
  Raise(UIEvents::HideNotchEvent());
  if (sceneStrip) hiddenStrip_ = HideObjects({sceneStrip});
  OnShow();
  views->Toggles()[In3D]->SetIsOnQuietly(true);
  // Called directly, so that the view is applied even if the 3D tab was still on from the last
  // time.
  Show(In3D);
}

void CaptureMenuController::Show(View view) {
  // Ends the earlier hiding before each choice: going from 3D to the editor's view brings the aids
  // back, and going from 3D to AR doesn't leave an older hiding behind.
  hiddenAids_->End();
  if (view != InEditor) hiddenAids_ = editorObjects_->Hide();
  if (arManager_) arManager_->SwitchMode(view == InAR);
  // AR begins without frame and shutter. OnPlaced shows them once the project has its place.
  view == InAR ? capturePanel->Hide(false) : capturePanel->Show(false);
}

void CaptureMenuController::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  if (isMenuOpened_) capturePanel->Show(false);
}

// AR may not begin, or begin anew in another way.
void CaptureMenuController::OnViewMode(const CameraEvents::ChangeViewModeEvent& event) {
  if (!isMenuOpened_) return;
  auto toggles = views->Toggles();
  bool isAR = event.ViewMode == 0;
  // Only a disagreement about AR matters. If the AR tab is on and ViewMode 1 arrives, the 3D tab
  // is set and the frame comes back. If the editor tab is on and ViewMode 1 arrives, both sides
  // say "not AR" and the tab stays.
  if (toggles[InAR]->IsOn() == isAR) return;
  toggles[isAR ? InAR : In3D]->SetIsOnQuietly(true);
  isAR ? capturePanel->Hide(false) : capturePanel->Show(false);
}

void CaptureMenuController::OnClose(bool) {
  // Cleared first, so that an event that follows from leaving AR below can't show the frame again.
  isMenuOpened_ = false;
  OnHide();
  capturePanel->Hide(false);
  if (arManager_) arManager_->SwitchMode(false);
  hiddenAids_->End();
  hiddenStrip_->End();
  SetState(CreationState::Select);
}

void CaptureMenuController::Leave() {
  Raise(UIEvents::ShowNotchEvent{*ParseHtmlColor("#F8F8F8FF")});
  Closes(MenuIds::CaptureMenu)();
  OpenMenu(MenuIds::SimpleWebShareMenu);
}

// --- The picture, which goes to the site by way of the home page

void CaptureMenuController::Capture() {
  // Set before the capture starts, as the picture comes later through a callback. A second press
  // until then, or during the sending, does nothing.
  if (std::exchange(isSending_, true)) return;
  creationShare->CaptureCreation(
      [self = Ref(*this)] {
        // The menu may have been destroyed before the capture is done, so the reference is tested
        // first.
        if (self) self->Send();
      },
      true);
}

void CaptureMenuController::Send() {
  WidgetProxy::Root().ShowSpinner(0, 0, "Capturing image", true);
  auto onSent = [self = Ref(*this)] {
    if (!self) return;
    // The publish menu is opened by Leave before its page is told to refresh the thumbnail.
    self->EndSending();
    self->Leave();
    self->webShareController->RefreshThumbnail();
  };
  auto onError = [self = Ref(*this)](const std::string& error) {
    Logger::Error("the thumbnail can't be sent: " + error);
    // The error is logged even if the menu is gone. Otherwise the menu stays open, and as
    // EndSending clears the flag, the shutter can be pressed again.
    if (!self) return;
    self->EndSending();
    WidgetProxy::Root().ShowNotice("The picture can't be used now. Please try again.");
  };
  Bytes picture = EncodeJpeg(creationShare->CapturedTexture()->Pixels(), 75);
  Web::WebInterface::Instance().SendSplitData(picture, NameOfCapture(CurrentProject().ID), onSent, onError);
}

void CaptureMenuController::EndSending() {
  // Can be called more than once: only the first call after a capture began hides the spinner. It
  // also runs when the component is destroyed, so that the spinner doesn't outlive the menu.
  if (std::exchange(isSending_, false)) WidgetProxy::Root().HideSpinner();
}

// --- Its look

namespace {

constexpr float shutterSize = 72;

// Around what will be in the picture, and dark around that.
class ThumbnailFrame final : public UIComponent {
 public:
  Wired<UIRect> menu{"menu"};
  Wired<UIRect> surroundings{"surroundings"}, shutter{"shutter"};

  void OnFirstFrame() override {
    menu->Resized.Subscribe(*this, [this] { Fit(); });
    // Done once by hand, as Resized tells only of later changes.
    Fit();
  }

 private:
  void Fit() {
    Vec2 screen = GetApp().Service<Screen>().Size();
    Vec2 middle = menu->FromScreen(screen / 2.0f);
    // Compares the way from the middle to a corner in both measures. On a screen of 600 x 800
    // pixels it is 500 pixels long; if the menu measures 250 units for it, one pixel is half a
    // unit.
    float unitsPerPixel = glm::distance(menu->FromScreen(screen), middle) / glm::length(screen / 2.0f);
    Vec2 size = Viewer::CreationShare::PartOfScreen(screen).Size() * unitsPerPixel;
    Frame().Pin(Anchor::Center, size, middle);
    constexpr float farOutside = 3000;
    // The border is as wide as the part that juts out on each side, which leaves a hole of the
    // frame's size: for a width of 300 the element is 6300 wide, and 3000 of border on either side
    // leave 300.
    surroundings->Pin(Anchor::Center, size + Vec2(2 * farOutside));
    surroundings->GetComponent<RoundedRect>()->borderWidth = farOutside;
    // The shutter lies below the frame on an upright screen and to its right otherwise, a square
    // screen included.
    bool isUpright = screen.x < screen.y;
    shutter->Pin(isUpright ? Anchor::Bottom : Anchor::Right, Vec2(shutterSize),
                 isUpright ? Vec2(0, 2 * edge) : Vec2(-2 * edge, 0));
  }
};

RoundedRect& AddOutline(Parent parent, const char* name, Color color) {
  auto& outline = AddElement(parent, name).Owner().AddComponent<RoundedRect>();
  outline.color = color;
  outline.radius = 0;
  // The dark surroundings reach far over the screen and would otherwise keep touches from what
  // lies beneath them.
  outline.catchesTouches = false;
  return outline;
}

Button& AddShutter(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "Shutter").Owner();
  auto& face = object.AddComponent<RoundedRect>();
  face.radius = shutterSize / 2;
  face.shadow = CurrentTheme().shadowBlur;
  RoundedRect& ring = AddOutline(object, "Ring", CurrentTheme().text);
  ring.Frame().Fill(5);
  // Keeps the ring parallel to the face: the face is a circle of radius 36, and the ring, set in
  // by 5, needs 31.
  ring.radius = shutterSize / 2 - 5;
  ring.borderWidth = 2;
  return object.AddComponent<Button>();
}

}  // namespace

void AddCaptureMenu(SceneObject& parent, Web::WebShareController& publishPage) {
  auto& menu = AddMenu<CaptureMenuController>(parent, MenuIds::CaptureMenu);
  menu.webShareController = publishPage;
  if (auto* strip = parent.GetComponentInChildren<Viewer::SceneScrollRect>(true)) {
    // If there is no strip, the reference stays empty and OnOpen has nothing to hide.
    menu.sceneStrip = strip->Owner();
  }
  SceneObject& all = AddElement(menu, "View").Fill().Owner();  // a picture is taken without it
  menu.creationShare = menu.Owner().AddComponent<Viewer::CreationShare>();
  // Whatever must not be in the picture has to hang below this object. The component that captures
  // sits on the menu's own object, outside of what it disables.
  menu.creationShare->disableObjectsWhenCapture = {all};

  menu.capturePanel = AddElement(all, "Frame").Fill().Owner().AddComponent<UIPanel>();
  SceneObject& square = AddElement(*menu.capturePanel, "Square").Owner();
  RoundedRect& around = AddOutline(square, "Surroundings", Color::Black.WithAlpha(0.45f));
  RoundedRect& line = AddOutline(square, "Line", Color::White);
  // Lies 3 units outside the square with a border of 3, so that the line begins where the picture
  // ends.
  line.Frame().Fill(-3);
  line.borderWidth = 3;
  Button& shutter = AddShutter(menu.capturePanel->Owner());
  menu.captureButton = shutter;
  square.AddComponent<ThumbnailFrame>([&](ThumbnailFrame& frame) {
    frame.menu = *menu.GetComponent<UIRect>();
    frame.surroundings = around.Frame();
    frame.shutter = shutter.Frame();
  });

  constexpr float buttonSize = 48;
  SceneObject& controls = AddElement(all, "Controls").Fill().Owner();
  // The frame's panel is left out of this list, because Show and the event handlers show and hide
  // it on their own.
  menu.panels = {controls.AddComponent<UIPanel>()};
  Button& back = AddRoundButton(controls, Icon::Back, buttonSize);
  back.Owner().SetName("LeaveCapture");
  back.Frame().Pin(Anchor::TopLeft, Vec2(buttonSize), {edge, -edge});
  menu.Bind(back, [&menu] { menu.Leave(); });
  // The order must match the View enum, whose values are used as indices into the toggles.
  menu.views = AddTabs(controls, {"Editor", "3D", "AR"});
  menu.views->GetComponent<UIRect>()->Pin(Anchor::Top, {210, 44}, {0, -edge - 2});
}

}  // namespace Mokura::Editor
