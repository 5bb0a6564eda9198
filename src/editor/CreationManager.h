#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/CreationTypes.h"
#include "core/project/EditorHub.h"
#include "editor/CreationConfig.h"
#include "editor/selection/MultiSelectManager.h"
#include "editor/selection/RectangularSelector.h"
#include "editor/selection/SelectionHighlight.h"
#include "editor/undo/ActivityManager.h"
#include "engine/events/Reactive.h"
#include "engine/math/Geometry.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/tween/Tween.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/images/ImageManager.h"
#include "scene_objects/instances/CreationInstance.h"
#include "scene_objects/media/VideoManager.h"
#include "scene_objects/objects/Object3DManager.h"
#include "scene_objects/text/WorldTextManager.h"

namespace Engine {
struct PhysicsHit;
struct RendererHit;
}  // namespace Engine

namespace Mokura::Editor {

// The hub of the editor: its state, what is selected, and the placing, copying and deleting of objects.
// Gestures hand their taps here; menus and tools ask here for the selection.
//
// The selection is one anchor and, in the order of their selection, further objects (MSelectManager). There
// are none without an anchor, and the anchor is not among them. The state changes by CreationStateEvent.
class CreationManager final : public Component, public IEditorHub {
 public:
  using Objects = std::vector<SceneObject*>;

  const Vec3 DEFAULT_CAMERA_POSITION{8, 10, 8}, DEFAULT_CAMERA_ROTATION{36, -135, 0};

  uint32_t ObjectLayer = 0;    // what can be selected
  uint32_t CreationLayer = 0;  // where new objects are placed
  uint32_t GizmoLayer = 0;     // handles
  Wired<Editor::ActivityManager> ActivityManager{"ActivityManager"};
  Wired<SceneObject> creationHolder{"creationHolder"};  // of 3D objects
  MaterialPtr highlightMaterial = std::make_shared<Material>("Mokura/Highlight", "Highlight");
  Reactive<bool> Grid{true}, MarqueeSelection{false};
  bool Snap = false;
  bool SelectionAllowed = true;
  std::set<std::string> AllowedComponentNames;  // unless empty, only these can become the anchor
  MultiSelectManager MSelectManager;
  RectangularSelector Marquee;
  Signal<SceneObject*> OnAnchorChanged;  // the new one or null
  Signal<> OnPlaced;                     // the user has put something new on the ground

  void Construct(WorldTextManager& textManager, AnnotationManager& annotationManager,
                 ImageManager& imageManager, VideoManager& videoManager, Object3DManager& object3DManager,
                 std::shared_ptr<CreationConfig> creationConfig, SceneProjectDataManager& sceneDataManager);
  void UseCamera(Camera* camera) { activeCamera_ = camera; }  // the one that the user looks through

  CreationState CurrentState() const { return state_; }
  SceneObject* AnchorObject() const override { return anchorObject_.Get(); }
  bool IsSelected(const SceneObject& object) const override;
  bool IsEditing() const override { return state_ != CreationState::Preview; }
  Objects Selection() const override;  // the anchor, then the others
  Camera* GetCurrentCamera() const { return activeCamera_.Get(); }
  SceneProjectDataManager& DataManager() const { return *sceneDataManager_; }
  std::string CurrentFileId() const;  // of the current scene; empty without a project

  // --- Input; points in pixels from the lower left corner
  void TapBegan(Vec2 tapPosition);
  void TapExecuted(Vec2 tapPosition);
  bool LongPressExecuted(Vec2 tapPosition);       // whether it has taken a further object along
  void RotateGestureExecuting(Vec2 tapPosition);  // the corner of the rectangle that selects
  void TouchRotateGestureEnded();                 // its end

  // --- Selection
  void SelectAnchorObject(SceneObject& selectedObject);
  void DeselectAnchorObject();
  void MultiSelectObject(SceneObject& selectedObject);  // once more: not any longer
  void DeselectMultiSelectedObject(SceneObject& selectedObject);
  void ResetMultiSelectedObjects();
  void DeselectAllObject() override;
  void SelectAllObject();
  void SelectMultiple(Vec2 tapPosition);
  void SelectMultiple(SceneObject* targetObject);
  void UpdateSelectedObject();
  void RecordSelection();  // before it is moved, turned or scaled
  void HighlightObject(SceneObject& selectedObject);
  void ResetHighlightObject(SceneObject* unselectedObject);
  void RectangularObjectSelection(const SceneObject& objectHolder);  // its children in the rectangle
  // The placed object that the ray meets first, or that was hit; null when there is none on these layers.
  static SceneObject* GetHitObject(const Ray& ray, uint32_t layers);
  static SceneObject* GetHitObject(const RendererHit& hit, uint32_t layers);
  static SceneObject* GetHitObject(const PhysicsHit& hit, uint32_t layers);

  // --- Objects of the current scene
  void InstantiateObject(Vec3 position);  // of what was chosen in the library
  void CreationMobile(CreationType creationType, Vec3 hitPoint);
  void CreationDesktop(CreationType creationType, Vec3 hitPoint);
  Objects DuplicateObject(const Objects& objects, bool record, bool animatePunch);
  void DuplicateObject();  // the selection
  void DeleteObject(const Objects& selectedObjects, const std::string& sceneFileId, bool recordDeletion);
  void DeleteObject();  // the selection
  void ToggleHidden(SceneObject& object, bool recordActivity);
  void FlipObject(Axis flipAxis);  // records; TransformTool::Flip mirrors
  // The object on which a change of contents must be made, so that other scenes with this object keep theirs.
  SceneObject& CheckBreakAndGetModifiedInstance(SceneObject& targetObject);
  SceneObject& BreakLinkAndGetNew(SceneObject& targetObject);  // a copy takes its place in this scene
  bool RecordCreationInstanceState(CreationInstance& creationInstance);  // false: 3D objects have no contents

  std::string NextIdCreation() override;
  ISceneActivityRecorder& SceneActivities() override { return *ActivityManager; }
  void CancelEdit();
  void ResetCamera();
  int ObjectCount() const;  // in all scenes

  void OnFirstFrame() override;

 private:
  using ImportSettings = CreationComponentManager::ImportSettings;

  // --- Taps, by what the editor is doing
  void TapObject(const Ray& ray);
  void TapGround(const Ray& ray);
  std::optional<Vec3> FindPlace(const Ray& ray) const;
  void TapAnnotation(const Ray& ray);
  SceneObject* FindObject(Vec2 point) const;

  // --- Selection
  void SetAnchor(SceneObject* object);
  SceneObject& PromoteFirst();  // of the multi-selected objects, to the anchor
  void AnnounceAnchor(SceneObject& anchor);
  bool MayBeSelected(const SceneObject& object) const;
  bool IsInCurrentScene(const SceneObject& object) const;
  void ChangeState(CreationState state);
  Objects Holders() const;  // of the placed objects

  // --- Placing and copying
  static Vec3 SnapToGrid(Vec3 position);
  ImportSettings SettingsFor(Vec3 position, const std::string& name) const;
  // Texts, pictures and videos face the front, from where a project opens. Where the user would hardly see
  // them so, they are turned to the camera, in few steps.
  ImportSettings SettingsForFlat(Vec3 position, const std::string& name) const;
  void RecordCreation(SceneObject& object);
  SceneObject& MakeCopy(SceneObject& source);
  void AddCopyToScene(CreationInstance& copy, const std::string& sourceUid);
  void RemoveFromScene(CreationInstance& instance, const std::string& sceneFileId);
  void Punch(const Objects& copies);
  void EndPunches();  // before anything else changes the size of what still swings

  // --- Events
  void OnState(const BuildModeEvents::CreationStateEvent& event) { ChangeState(event.CreationState); }
  void OnCameraMoved(const CameraEvents::CameraMovedEvent& event) { isCameraMoving_ = event.IsMoved; }
  void OnCreationType(const BuildModeEvents::ChangeCreationTypeEvent& event);
  void OnLibraryObject(const BuildModeEvents::ObjectLibrarySelectedEvent& event);
  void OnViewCamera(const CameraEvents::ChangeViewCameraEvent& event) { activeCamera_ = event.Camera; }
  void OnAllowSelection(const BuildModeEvents::AllowSelectionEvent& event) {
    SelectionAllowed = event.IsAllowed;
  }
  template <class Start>
  void OnTransformStart(const Start&) {
    RecordSelection();
  }
  template <class Finish>
  void OnTransformFinish(const Finish&) {
    EndPunches();
  }

  CreationState state_ = CreationState::Select;
  Ref<SceneObject> anchorObject_;
  Ref<Camera> activeCamera_;
  bool isCameraMoving_ = false;
  SelectionHighlight highlight_;

  CreationType creationType_ = CreationType::Object;  // of what is placed next
  Ref<SceneObject> selectedTemplate_;                 // the library's
  int idCreation_ = 1;
  std::vector<Tween> punches_;
  static constexpr double doubleClick = 0.4;  // seconds
  double placedAt_ = -1;                      // when a tap has placed something
  double copiedAt_ = -1;                      // when the selection was copied

  Ref<WorldTextManager> textManager_;
  Ref<AnnotationManager> annotationManager_;
  Ref<ImageManager> imageManager_;
  Ref<VideoManager> videoManager_;
  Ref<Object3DManager> object3DManager_;
  std::shared_ptr<CreationConfig> creationConfig_;
  Ref<SceneProjectDataManager> sceneDataManager_;
};

}  // namespace Mokura::Editor
