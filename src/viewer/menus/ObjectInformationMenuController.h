#pragma once
#include <vector>

#include "core/events/AREvents.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/InteractionEvents.h"
#include "core/events/UIEvents.h"
#include "core/project/IObjectInformationMenu.h"
#include "core/project/ObjectActions.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "ui/menus/MenuController.h"
#include "viewer/scenes/SceneInfoPopup.h"

namespace Mokura::Viewer {

// Explains an interactive object step by step. It serves the one that appeared last. Where the texts of a
// scene lie, it makes room for them.
class ObjectInformationMenuController final : public MenuController, public IObjectInformationMenu {
 public:
  Wired<SceneObject> mainContent{"mainContent"}, minimizeContent{"minimizeContent"},
      maximizeContent{"maximizeContent"};
  Wired<Label> informationText{"informationText"}, indexText{"indexText"};
  Ref<Button> previousButton, nextButton, hideButton;    // full
  Ref<Button> minPrevButton, minNextButton, showButton;  // minimised
  Ref<Toggle> playModeToggle;  // may be missing; there while no object explains itself
  Wired<Toggle> objectInfoToggle{"objectInfoToggle"};  // opens the panel again
  float roomForStrip = 0;                              // below it

  void TriggerNextAction() override;
  void TriggerPreviousAction() override { Step(&IInteractiveObject::PreviousStep); }
  void ShowInfo() { SetMinimised(false); }
  void HideInfo() { SetMinimised(true); }

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnLateUpdate() override;

 private:
  float MakeRoom(SceneObject& part, const UIRect& seen) const;
  void Step(std::string (IInteractiveObject::*step)());
  void SetMinimised(bool isMinimised);
  void ShowForm();
  void ShowIndex();
  void ChooseNearest();
  void SetContentActive(bool isActive);

  void OnObjectInstantiated(const BuildModeEvents::InteractiveObjectInstantiatedEvent& event);
  void OnObjectDestroyed(const BuildModeEvents::InteractiveObjectDestroyedEvent& event);
  void OnGestureTutorial(const AREvents::ARGestureTutorialEvent& event) {
    SetContentActive(!event.ShowTutorial);
  }
  void OnStartScan(const AREvents::ARStartScanEvent&) { SetContentActive(false); }
  void OnPlaced(const AREvents::ARPlaceObjectEvent&) { SetContentActive(true); }
  void OnTap(const TapEvent& event);
  void FoldTexts();
  void OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event);
  void OnFinishLoadProject(const BuildModeEvents::FinishLoadProjectEvent& event);
  void OnPlayMode(const BuildModeEvents::PlayModeEvent& event) {
    if (playModeToggle) playModeToggle->SetIsOnQuietly(event.IsPlaying);
  }

  std::vector<Ref<IInteractiveObject>> interactiveObjects_;  // in the order in which they appeared
  Ref<IInteractiveObject> nearestInteractiveObject_;
  bool hide_ = false;    // as the user has it
  bool canPlay_ = true;  // something in the project does
  Ref<SceneInfoPopup> sceneTexts_;
};

// Below the object with the MenuManager.
ObjectInformationMenuController& AddObjectInformationMenu(SceneObject& parent);

}  // namespace Mokura::Viewer
