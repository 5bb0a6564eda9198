#pragma once
#include <functional>

#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "tutorials/IStory.h"
#include "tutorials/editor_story/TutorialCard.h"
#include "tutorials/editor_story/TutorialMarks.h"

namespace Mokura {
class ProjectManager;
}
namespace Mokura::Editor {
class ComponentHolderManager;
class CreationManager;
class GesturesManager;
class GizmoController;
class TransformTool;
}  // namespace Mokura::Editor

namespace Mokura::Tutorials {

// The tutorial of the editor. The user's objects make room for a small flat, where a laptop lies upside down
// behind an armchair: it belongs on the table. Finding it teaches the camera, bringing it back the handles.
// In each step only what it teaches works, a goal ends it, and the camera or the laptop glides exactly to
// where the next one begins.
class SimpleBuildOnboardStory final : public IStory {
 public:
  void Init(OnboardingManager& manager) override;
  void Destroy() override;
  void PassData(std::string_view key, Component& value) override;
  void Update() override;
  Routine StorySequences() override;

 private:
  using Step = Routine (SimpleBuildOnboardStory::*)();

  // --- The steps, in their order
  Routine Welcome();
  Routine EnterRoom();
  Routine ExplainMission();
  Routine ZoomOut();
  Routine LookAround();
  Routine PanView();
  Routine SelectLaptop();
  Routine LiftLaptop();
  Routine MoveLaptop();
  Routine TurnUpright();
  Routine LookFromAbove();
  Routine TurnToChair();
  Routine EnlargeLaptop();
  Routine Finish();

  // --- What they are made of
  void ShowCard(const TutorialCard::Text& text);
  // `if (!co_await Reaches(goal)) co_return;`: false when the user has closed the card.
  struct GoalWait : Until {
    const bool* isClosed;
    bool await_resume() const { return !*isClosed; }
  };
  GoalWait Reaches(std::function<bool()> goal);
  Routine ShowDone();  // and give it a moment

  struct CameraGestures {
    bool zoom = false, orbit = false, pan = false;
  };
  void Allow(CameraGestures gestures);
  struct Handles {
    bool scale = false, lift = false, rotate = false, move = false;
  };
  void Allow(Handles handles);
  void LetGo();  // a finger that still holds a handle doesn't move the laptop any further

  SceneObject& CameraObject() const;
  float DistanceOfCamera(Vec3 place) const { return glm::distance(CameraObject().Position(), place); }
  void GlideCamera(Vec3 place, bool looksAhead = false);
  void UpdateFieldOfView();
  Editor::GizmoController& Gizmo() const;
  SceneObject* Selected() const;
  bool FindLaptop();
  bool IsLaptopTapped() const;
  bool Faces(Vec3 direction) const;  // the laptop
  bool IsAsLargeAs(float scale) const;
  void ShowTarget(const Pose& pose) { marks_.CreateTargetGhost(*laptop_, pose); }
  // The selection counts its changes from there on.
  void Settle(Tween glide);

  Routine LoadIcons();

  Ref<Component> manager_;
  Ref<ProjectManager> projectManager_;
  Ref<Editor::CreationManager> creationManager_;
  Ref<Editor::TransformTool> transformTool_;
  Ref<Editor::GesturesManager> gesturesManager_;
  Ref<Editor::ComponentHolderManager> componentHolderManager_;

  bool isClosed_ = false;        // the user doesn't want to go on
  bool isBroken_ = false;        // there is nothing to go on with
  bool hasRoom_ = false;         // instead of the user's objects
  bool keepsSelection_ = false;  // of the laptop
  Ref<SceneObject> laptop_;
  TutorialMarks marks_;
  SpritePtr panIcon_, tapIcon_, pinchIcon_, liftIcon_;
  RoutineHandle loading_;  // of these

  struct Former {  // how the user had the editor
    Vec3 cameraPosition{0}, cameraRotation{0};
    float fieldOfView = 60;
    bool snap = false, transformGesture = true;
    Color outline;  // of what is selected
  };
  Former former_;
};

}  // namespace Mokura::Tutorials
