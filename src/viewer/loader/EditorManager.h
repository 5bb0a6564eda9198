#pragma once
#include <functional>
#include <string>
#include <vector>

#include "assets/objects/CustomComponentController.h"
#include "backend/Backend.h"
#include "core/events/AREvents.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "engine/ui/Image.h"
#include "interactions/InteractionMachine.h"
#include "project/IEditorManager.h"
#include "scene_objects/objects/Object3DManager.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/environment/Skydome.h"
#include "viewer/loader/ScenePhysics.h"

namespace Mokura::Viewer {

// Loads projects into the viewer: has their objects made, starts their scripts when they can be seen, and
// shows their first scene. One in each app scene of the viewer.
class EditorManager final : public ScenePhysics, public IEditorManager {
 public:
  inline static Ref<EditorManager> current;  // null while no viewer is shown

  Ref<Image> loadingFill;  // may be missing; the progress of a preview object

  void Constructor(Ref<LandscapeManager> landscapes, Ref<Skydome> skydome,
                   CustomComponentController& packages, SceneProjectDataManager& model,
                   Ref<Interactions::InteractionMachine> interactions, Ref<Object3DManager> objects);

  // --- Opening
  void LoadCreationViewer();                          // the current project, from its file on the device
  void LoadGame(const std::string& roomId) override;  // the same; or a temporary project, by its id
  void OnLoadData(const std::string& roomID, PMOKDataPtr data) override;  // null: there is no such project

  // The sky and the ground are the project's own: no scene changes them.
  bool HasFixedSurroundings() const { return hasFixedSurroundings_; }

  // --- Leaving, for the home screen
  void ExitEditor();
  void CancelLoading() { ExitEditor(); }
  void WaitAndExitGame(std::function<void()> onFinish);  // after a second

  // --- Playing (PlayModes.cpp)
  void PlayGame() override;
  void PlayAnimation(bool active);  // the objects stay; what they can do by themselves runs
  void StopGame();                  // the scene is as it was

  void ScreenShot();  // a small picture of the project, beside its other files

  void OnComponentCreated() override { current = *this; }
  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  Routine OpenCurrentProject();
  Routine Open(std::string projectId, PMOKDataPtr project);
  // Its steps
  void ClearWorld();
  Routine MakeObjects(std::string projectId, PMOKDataPtr project);
  Routine WaitUntilVisible();
  void ShowFirstScene(const std::string& projectId);  // and starts the scripts
  Routine ShowWhole(std::string projectId);

  void IELoadGame(const std::string& loadFilename);
  void ShowSurroundings(const PmokLoader::PMOKData& project);
  void LeaveWithMessage(const std::string& message);
  void ShowPreviewAsset();
  Routine LoadPreviewAsset(std::string itemId);

  void OnARPlaceObjectEvent(const AREvents::ARPlaceObjectEvent&) { isVisible_ = true; }
  void OnModeSwitchTriggered(const CameraEvents::ChangeViewModeEvent& event);
  void OnPlayEnded(const BuildModeEvents::PhysicsInactiveEvent&);

  Ref<LandscapeManager> landscapeManager_;
  Ref<Skydome> skydome_;
  Ref<CustomComponentController> customCompLoader_;
  Ref<Interactions::InteractionMachine> interactionMachine_;
  Ref<Object3DManager> objects_;
  bool hasFixedSurroundings_ = false;
  bool isVisible_ = false;  // in AR: the world has a place
  bool isPlaying_ = false;
  RoutineHandle opening_;
};

}  // namespace Mokura::Viewer
