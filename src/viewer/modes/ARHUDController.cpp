/*
 * Keeps the AR buttons and the gesture tutorial in step with ARManager's state and with the stored
 * wish for tips. ARManager's flags decide which buttons show. The tips toggle stores the wish,
 * announces it and opens or closes the panel, while a placed project may open the panel by itself.
 * AddARHud must wire the widgets before the first frame, because that is when they are subscribed
 * to.
 */
#include "viewer/modes/ARHUDController.h"

#include "core/events/EventManager.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/panels/FloatingControls.h"
#include "viewer/ar/ARControl.h"

namespace Mokura::Viewer {

namespace {

constexpr const char* showsTutorial = "ShowGestureTutorial";

}  // namespace

void ARHUDController::OnFirstFrame() {
  // Tips start switched off, whatever an earlier run stored; the toggle or a gesture setting event
  // turns them on.
  GetApp().Service<Preferences>().SetInt(showsTutorial, 0);
  // Both subscriptions ignore the value they are given: ShowButtons reads the two flags together,
  // so it doesn't matter which changes first.
  arManager_->IsARResettable.Subscribe(*this, [this](bool) { ShowButtons(); });
  arManager_->isARModeActive.Subscribe(*this, [this](bool) { ShowButtons(); });
  ResetPositionButton->Clicked.Subscribe(*this, [this] { ResetPositionButton_OnClick(); });
  // Closing goes through the toggle, so that the stored wish, the events and the panel change
  // together in OnTipsWanted.
  closeButton->Clicked.Subscribe(*this, [this] { showTipsToggle->SetIsOn(false); });
  showTipsToggle->ValueChanged.Subscribe(*this, [this](bool isOn) { OnTipsWanted(isOn); });
  Listen(*this, &ARHUDController::OnPlaced);
  Listen(*this, &ARHUDController::OnFinishScan);
  Listen(*this, &ARHUDController::OnGestureSetting);
}

void ARHUDController::ShowButtons() {
  bool isPlaced = arManager_->isARModeActive && arManager_->IsARResettable;
  ResetPositionButton->Owner().SetActive(isPlaced);
  // On the app's own picture the project takes only taps: there is nothing to learn.
  const auto& control = arManager_->arControl;
  showTipsToggle->Owner().SetActive(isPlaced && control && control->allowPan);
  Owner().GetOrAddComponent<LayoutElement>().ignoreLayout = !isPlaced;  // no gap in the column
}

void ARHUDController::OnTipsWanted(bool isWanted) {
  GetApp().Service<Preferences>().SetInt(showsTutorial, isWanted);
  // This event also comes back to OnGestureSetting, which sets the toggle to the value it already
  // has.
  Raise(AREvents::ARGestureSettingEvent(isWanted));
  // ShowGestureTutorial raises the tutorial event itself, so the line for `false` below belongs to
  // hiding alone.
  if (isWanted) return ShowGestureTutorial();
  HideTutorial();
  Raise(AREvents::ARGestureTutorialEvent(false));
}

void ARHUDController::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  auto& preferences = GetApp().Service<Preferences>();
  // With slamsetting 1 the wish is cleared for good, so placing doesn't open the panel until tips
  // are asked for again.
  if (preferences.GetInt("slamsetting") == 1) preferences.SetInt(showsTutorial, 0);
  ShowGestureTutorial();
}

void ARHUDController::ShowGestureTutorial() {
  auto& preferences = GetApp().Service<Preferences>();
  // Setting 2 suppresses the panel but leaves the wish stored: a wish of 1 gives false with 2, and
  // true with 0.
  bool isShown = preferences.GetInt("slamsetting") != 2 && preferences.GetInt(showsTutorial, 1) == 1;
  // On pictures chosen by the user the project can't be moved or lifted, so these two rows go;
  // Turn and Scale stay.
  bool canMove = arManager_->modeAR != ModeAR::userdefinetarget;
  MoveTutorial->SetActive(canMove);
  LevitateTutorial->SetActive(canMove);
  if (isShown) GestureTutorialObject->Show(false);
  Raise(AREvents::ARGestureTutorialEvent(isShown));
}

void ARHUDController::HideTutorial() { GestureTutorialObject->Hide(false); }

void ARHUDController::ResetPositionButton_OnClick() {
  // Hides the panel without touching the wish: with the wish at 1 and slamsetting at 0, the next
  // placing opens it again.
  HideTutorial();
  Raise(AREvents::ARStartScanEvent());
  if (arManager_->arControl) arManager_->arControl->RepositionAR();
}

// --- Its look

namespace {

SceneObject& AddGesture(Parent panel, Icon icon, const char* what, const char* how) {
  HorizontalLayout& row = AddRow(panel, what);
  row.spacing = 14;
  AddIcon(row, icon, 26).color = CurrentTheme().accent;
  VerticalLayout& texts = AddColumn(row);
  texts.spacing = 0;
  texts.Frame().Grow();
  AddLabel(texts, what, TextLook::Heading);
  AddLabel(texts, how, TextLook::Small);
  return row.Owner();
}

void AddTutorial(ARHUDController& hud, SceneObject& screen) {
  FloatingSheet sheet = AddFloatingSheet(screen, "GestureTutorial", "With your project");
  hud.GestureTutorialObject = sheet.panel;
  hud.closeButton = sheet.closeButton;
  // Desktop gets the mouse wording, each other platform the wording for fingers.
  bool hasMouse = screen.GetApp().Service<Device>().platform == Platform::Desktop;
  auto how = [hasMouse](const char* fingers, const char* mouse) { return hasMouse ? mouse : fingers; };
  Parent content = *sheet.content;
  // These two rows are kept because ShowGestureTutorial switches them; the rows for turning and
  // scaling stay as built.
  hud.MoveTutorial = AddGesture(content, Icon::Move, "Move", how("Drag it with one finger.", "Drag it."));
  hud.LevitateTutorial =
      AddGesture(content, Icon::Up, "Lift",
                 how("Drag up or down with two fingers.", "Drag up or down with the right button."));
  AddGesture(content, Icon::Rotate, "Turn",
             how("Turn two fingers.", "Hold Control and drag around the middle of the picture."));
  AddGesture(content, Icon::Scale, "Scale", how("Spread or close two fingers.", "Turn the wheel."));
}

}  // namespace

ARHUDController& AddARHud(SceneObject& column, SceneObject& screen) {
  // The buttons share a group that carries the controller, so ShowButtons can take the whole group
  // out of the column's layout.
  VerticalLayout& group = AddColumn(column, "ARHud");
  auto& hud = group.Owner().AddComponent<ARHUDController>();
  Button& reset = AddRoundButton(group.Owner(), Icon::Target);
  reset.Owner().SetName("ResetPosition");
  hud.ResetPositionButton = reset;
  hud.showTipsToggle = AddRoundToggle(group.Owner(), Icon::Help, Icon::Help);
  hud.showTipsToggle->Owner().SetName("ShowTips");
  AddTutorial(hud, screen);
  return hud;
}

}  // namespace Mokura::Viewer
