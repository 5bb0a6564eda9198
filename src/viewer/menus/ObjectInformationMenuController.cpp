/*
 * Follows the interactive objects as they come and go, and shows the steps of the newest one.
 * Events change the list, ChooseNearest picks its last entry, and Step fetches that object's text,
 * from which ShowForm decides between the full and the small form. The user's wish to fold the
 * panel is kept apart in hide_, so it outlasts moments without text. After the other updates of a
 * frame, the visible parts are moved or hidden according to where the scene's texts lie.
 */
#include "viewer/menus/ObjectInformationMenuController.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/animation/Animator.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "ui/menus/MenuManager.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

namespace {

bool CanPlay(const SceneObject& holder) {
  if (holder.GetComponentInChildren<IPlayable>(true)) return true;
  auto animators = holder.GetComponentsInChildren<Animator>(true);
  // An Animator alone is not enough: it needs an "idle" parameter to count.
  return std::any_of(animators.begin(), animators.end(),
                     [](Animator* animator) { return animator->HasParameter("idle"); });
}

}  // namespace

void ObjectInformationMenuController::OnComponentCreated() {
  Listen(*this, &ObjectInformationMenuController::OnObjectInstantiated);
  Listen(*this, &ObjectInformationMenuController::OnObjectDestroyed);
  Listen(*this, &ObjectInformationMenuController::OnGestureTutorial);
  Listen(*this, &ObjectInformationMenuController::OnFinishLoadProject);
  Listen(*this, &ObjectInformationMenuController::OnShowHideMenuPanel);
  Listen(*this, &ObjectInformationMenuController::OnStartScan);
  Listen(*this, &ObjectInformationMenuController::OnPlaced);
  Listen(*this, &ObjectInformationMenuController::OnTap);
  Listen(*this, &ObjectInformationMenuController::OnPlayMode);

  auto bind = [this](const Ref<Button>& button, void (ObjectInformationMenuController::*action)()) {
    // These buttons may be missing from a menu, and are then passed over.
    if (button) button->Clicked.Subscribe(*this, [this, action] { (this->*action)(); });
  };
  bind(nextButton, &ObjectInformationMenuController::TriggerNextAction);
  bind(minNextButton, &ObjectInformationMenuController::TriggerNextAction);
  bind(previousButton, &ObjectInformationMenuController::TriggerPreviousAction);
  bind(minPrevButton, &ObjectInformationMenuController::TriggerPreviousAction);
  bind(hideButton, &ObjectInformationMenuController::HideInfo);
  bind(showButton, &ObjectInformationMenuController::ShowInfo);
  // The toggle goes through the manager instead of calling OnOpen or OnClose itself.
  objectInfoToggle->ValueChanged.Subscribe(
      *this, [this](bool isOn) { isOn ? Manager().Open(MenuId) : Manager().Close(MenuId); });
  if (!playModeToggle) return;
  playModeToggle->Owner().SetActive(true);
  playModeToggle->ValueChanged.Subscribe(*this, [](bool isOn) {
    // PlayAnimation raises a PlayModeEvent that comes back to OnPlayMode. That sets the toggle
    // quietly, so the two don't call each other in a circle.
    if (EditorManager::current) EditorManager::current->PlayAnimation(isOn);
  });
}

// --- Beside the texts of a scene

void ObjectInformationMenuController::OnFirstFrame() {
  sceneTexts_ = GetApp().FindComponent<SceneInfoPopup>(true);
}

void ObjectInformationMenuController::OnLateUpdate() {
  if (!sceneTexts_) return;
  // The form that is visible is the one to measure, as the two differ in width.
  const SceneObject& form = minimizeContent->IsActiveSelf() ? *minimizeContent : *maximizeContent;
  mainContent->GetComponent<UIRect>()->Fill({0, 0, 0, MakeRoom(*mainContent, *form.GetComponent<UIRect>())});
  for (const Ref<Toggle>& toggle : {playModeToggle, Ref<Toggle>(objectInfoToggle)}) {
    if (toggle) toggle->Frame().SetAnchoredPosition({0, MakeRoom(toggle->Owner(), toggle->Frame())});
  }
}

// Their sheet hides what it covers. Their small button stays below: returns how far up the part has to go.
// Without a strip of scenes it goes down, where it covers less of the project.
float ObjectInformationMenuController::MakeRoom(SceneObject& part, const UIRect& seen) const {
  constexpr float gap = 10;
  const UIRect* texts = sceneTexts_->ShownPart();
  Rect other = texts ? texts->ScreenArea() : Rect(), own = seen.ScreenArea();
  // Only the horizontal extents are compared. A part from 300 to 360 and texts from 340 to 400
  // overlap, as 300 < 400 and 340 < 360.
  bool isInTheWay = texts && own.x < other.x + other.width && other.x < own.x + own.width;
  bool isCovered = isInTheWay && !sceneTexts_->IsClosed();
  auto& group = part.GetOrAddComponent<CanvasGroup>();
  group.alpha = isCovered ? 0 : 1;
  // A part hidden under the open sheet must not take touches meant for the sheet.
  group.blocksTouches = !isCovered;
  // Closed texts 48 high lift the part by 58. In the other cases it stays at 0 above the strip, or
  // goes down by roomForStrip when the strip is off.
  if (isInTheWay && !isCovered) return texts->Size().y + gap;
  return sceneTexts_->sceneScrollRect->sceneInspectorContainer->Owner().IsActiveSelf() ? 0 : -roomForStrip;
}

// --- What it shows

// An empty panel explains nothing.
void ObjectInformationMenuController::SetContentActive(bool isActive) {
  mainContent->SetActive(isActive && nearestInteractiveObject_);
}

void ObjectInformationMenuController::Step(std::string (IInteractiveObject::*step)()) {
  if (!nearestInteractiveObject_) return;
  // The text is set before ShowForm, which looks at whether it is empty, and the index is read
  // after the step has changed it.
  informationText->text = ((*nearestInteractiveObject_).*step)();
  ShowIndex();
  ShowForm();
}

void ObjectInformationMenuController::TriggerNextAction() {
  Step(&IInteractiveObject::NextStep);
  FoldTexts();
}

void ObjectInformationMenuController::OnTap(const TapEvent& event) {
  auto tapped = event.Hit.GetComponentsInChildren<IInteractiveObject>();
  // The tap counts only if the object being explained is at or below what was hit.
  if (std::ranges::find(tapped, nearestInteractiveObject_.Get()) != tapped.end()) FoldTexts();
}

// What an object tells its user comes before the scene's texts.
void ObjectInformationMenuController::FoldTexts() {
  auto* group = mainContent->GetComponent<CanvasGroup>();
  // MakeRoom sets alpha to exactly 0 for a covered part, so that value tells here that the sheet
  // lies over the panel.
  bool isCovered = mainContent->IsActive() && group && group->alpha == 0;
  if (isCovered && sceneTexts_) sceneTexts_->Close();
}

void ObjectInformationMenuController::ShowIndex() {
  // Needs an object, which the callers make sure of. Action 2 of 5 reads "2/5".
  indexText->text = std::to_string(nearestInteractiveObject_->CurrentActionIndex()) + "/" +
                    std::to_string(nearestInteractiveObject_->ActionCount());
}

void ObjectInformationMenuController::SetMinimised(bool isMinimised) {
  // Only the user's buttons change this. ShowForm may show the small form for lack of text, and
  // the full one returns with the next text unless it was folded.
  hide_ = isMinimised;
  ShowForm();
}

// Before the first step there is nothing to read.
void ObjectInformationMenuController::ShowForm() {
  bool hasText = !informationText->text.empty(), isMinimised = hide_ || !hasText;
  minimizeContent->SetActive(isMinimised);
  maximizeContent->SetActive(!isMinimised);
  // Without text there is nothing to unfold, so the button goes while the stepping buttons stay.
  if (showButton) showButton->Owner().SetActive(hasText);
}

void ObjectInformationMenuController::OnOpen(bool) {
  SetContentActive(true);
  ShowForm();
  objectInfoToggle->Owner().SetActive(false);
  // An object that starts by itself takes a step each time the panel opens, not just when it is
  // chosen.
  if (nearestInteractiveObject_ && nearestInteractiveObject_->IsAutoStart())
    Step(&IInteractiveObject::NextStep);
}

void ObjectInformationMenuController::OnClose(bool) {
  SetContentActive(false);
  objectInfoToggle->Owner().SetActive(bool(nearestInteractiveObject_));
  // Set quietly, as ValueChanged would ask the manager to close the menu again.
  objectInfoToggle->SetIsOnQuietly(false);  // the next touch opens it again
}

void ObjectInformationMenuController::ChooseNearest() {
  bool isAny = !interactiveObjects_.empty();
  Ref<IInteractiveObject> nearest = isAny ? interactiveObjects_.back() : nullptr;
  // When another object goes, the text and form stay. With an empty list the code goes on, so that
  // the panel and toggles are brought up to date.
  if (isAny && nearest == nearestInteractiveObject_) return;  // it goes on where it was
  nearestInteractiveObject_ = nearest;
  // Playing is offered only while no object explains itself and the project has something to play.
  if (playModeToggle) playModeToggle->Owner().SetActive(!isAny && canPlay_);
  SetContentActive(true);
  objectInfoToggle->Owner().SetActive(false);
  if (!isAny) return;
  // The text belonged to the previous object. If A and then B appear and B goes, A is chosen again
  // and begins with an empty text.
  informationText->text = "";
  ShowIndex();
  ShowForm();
  if (nearestInteractiveObject_->IsAutoStart()) Step(&IInteractiveObject::NextStep);
}

void ObjectInformationMenuController::OnObjectInstantiated(
    const BuildModeEvents::InteractiveObjectInstantiatedEvent& event) {
  interactiveObjects_.emplace_back(event.InteractiveObject);
  ChooseNearest();
}

void ObjectInformationMenuController::OnObjectDestroyed(
    const BuildModeEvents::InteractiveObjectDestroyedEvent& event) {
  if (!mainContent || IsDestroyed()) return;  // the whole scene ends
  // Entries whose object is already gone are dropped too, as ChooseNearest would otherwise pick
  // one if it were last.
  std::erase_if(interactiveObjects_,
                [&](auto& object) { return !object || object == event.InteractiveObject; });
  ChooseNearest();
}

void ObjectInformationMenuController::OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event) {
  if (event.menuId != MenuId) return;
  auto& group = Owner().GetOrAddComponent<CanvasGroup>();
  group.alpha = event.show ? 1 : 0;
  // This hides the menu as a whole and leaves alone which parts are active, so it comes back as it
  // was.
  group.blocksTouches = event.show;  // nobody presses what can't be seen
}

void ObjectInformationMenuController::OnFinishLoadProject(const BuildModeEvents::FinishLoadProjectEvent&) {
  if (!playModeToggle || !EditorManager::current) return;
  canPlay_ = CanPlay(*EditorManager::current->creationHolder);
  // The toggle is only hidden here. Whether it is shown later is up to ChooseNearest, which reads
  // canPlay_.
  if (!canPlay_) playModeToggle->Owner().SetActive(false);
}

}  // namespace Mokura::Viewer
