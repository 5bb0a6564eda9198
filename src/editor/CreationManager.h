#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/CreationTypes.h"
#include "core/project/EditorHub.h"
#include "editor/CreationConfig.h"
#include "editor/selection/MultiSelectManager.h"
#include "editor/selection/RectangularSelector.h"
#include "editor/undo/ActivityManager.h"
#include "engine/events/Reactive.h"
#include "engine/math/Geometry.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/images/ImageManager.h"
#include "scene_objects/instances/CreationInstance.h"
#include "scene_objects/media/VideoManager.h"
#include "scene_objects/objects/Object3DManager.h"
#include "scene_objects/text/WorldTextManager.h"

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
  MaterialPtr highlightMaterial;
  Reactive<bool> Grid{true}, MarqueeSelection{false};
  bool Snap = false;
  bool SelectionAllowed = true;
  std::set<std::string> AllowedComponentNames;  // unless empty, only these can become the anchor
  MultiSelectManager MSelectManager;
  Signal<SceneObject*> OnAnchorChanged;  // the new one or null

  void Construct(WorldTextManager& textManager, AnnotationManager& annotationManager,
                 ImageManager& imageManager, VideoManager& videoManager, Object3DManager& object3DManager,
                 CreationConfig& creationConfig, SceneProjectDataManager& sceneDataManager);

  CreationState CurrentState() const { return state_; }
  SceneObject* AnchorObject() const override { return anchorObject_.Get(); }
  bool IsSelected(const SceneObject& object) const override;
  Objects Selection() const;  // the anchor, then the others
  Camera* GetCurrentCamera() const { return activeCamera_.Get(); }
  SceneProjectDataManager& DataManager() const { return *sceneDataManager_; }
  std::string CurrentFileId() const;  // of the current scene; empty without a project

  // --- Input; points in pixels from the lower left corner
  void TapBegan(Vec2 tapPosition);
  void TapExecuted(Vec2 tapPosition);
  void LongPressExecuted(Vec2 tapPosition);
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
  void HighlightObject(SceneObject& selectedObject);
  void ResetHighlightObject(SceneObject* unselectedObject);
  // The placed object that the ray meets first; null when there is none on these layers.
  static SceneObject* GetHitObject(const Ray& ray, uint32_t layers);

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

  std::string NextIdCreation() override;
  ISceneActivityRecorder& SceneActivities() override { return *ActivityManager; }
  void CancelEdit();
  void ResetCamera();
  int ObjectCount() const;

  void OnFirstFrame() override;
  void OnComponentDestroyed() override;

 private:
  // The owner of this file completes it; what stands above is what others call.
  CreationState state_ = CreationState::Select;
  Ref<SceneObject> anchorObject_;
  Ref<Camera> activeCamera_;
  Ref<SceneProjectDataManager> sceneDataManager_;
};

}  // namespace Mokura::Editor
