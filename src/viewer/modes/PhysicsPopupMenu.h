#pragma once
#include <vector>

#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "interactions/machines/SwitchManager.h"
#include "ui/menus/MenuController.h"
#include "ui/panels/UIPanel.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

// Lets the blocks fall and the machines of the scene run, and switches them.
class PhysicsPopupMenu final : public MenuController {
 public:
  Wired<UIPanel> panel{"panel"};
  Wired<Button> closeButton{"closeButton"}, playButton{"playButton"}, stopButton{"stopButton"};
  Wired<SceneObject> machineList{"machineList"};  // while they run
  Wired<Interactions::SwitchManager> switches{"switches"};
  Ref<SceneObject> opener;  // is there while the scene has machines

  void Constructor(Ref<EditorManager> editor) { editor_ = editor; }

  void Play();
  void Stop();

  void OnOpen(bool isImmediate) override { panel->Show(isImmediate); }
  void OnClose(bool isImmediate) override { panel->Hide(isImmediate); }
  void OnFirstFrame() override;

 private:
  using Machines = ScenePhysics::Machines;

  bool HasMachines() const;
  void Offer(const Machines& machines);
  void InviteToChoose();
  void AddChosen(int option);
  void ShowState(bool isPlaying);
  void OnSceneSet(const CurrentSceneSetEvent&);
  void OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&);

  Ref<EditorManager> editor_;
  PerLife<Machines> offered_;  // as the options of the list
};

// Below the object with the MenuManager.
PhysicsPopupMenu& AddPhysicsPopupMenu(SceneObject& parent);

}  // namespace Mokura::Viewer
