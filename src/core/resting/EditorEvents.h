#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/events/CreationTypes.h"
#include "engine/math/Color.h"

namespace Engine {
class SceneObject;
class Texture;
}  // namespace Engine

namespace Mokura {

class CreationInstance;

struct AnnotationActivityRecord;

// What an editor among palettes, libraries and pages for uploads hears and tells.
namespace BuildModeEvents {

struct AnnotationActivityEvent {
  std::shared_ptr<AnnotationActivityRecord> Data;
};

struct ColorSwatchSelectedEvent {
  Engine::Color SelectedColor;
};

struct ContainerLimitUpdateEvent {
  std::string ObjectName;
  std::string Status = "";
};

struct CopyFinishEvent {};
struct CopyStartEvent {};

// A picture was chosen for the image that is being made or edited.
struct Create2DItemTemplate {
  std::string url;
};

struct DeleteFinishedEvent {};

struct EditImageActionEvent {
  bool IsEditing;
};

struct EditVideoUrlEvent {
  bool statUrl;
};

struct FinishLoadAsset {
  std::string message;
};

struct HighlightResetEvent {};

struct LockGestureRotation {
  bool lockRotation;
};

struct MessageUpdateNumberOfObject {};
struct ObjectDuplicateEvent {};

struct ObjectsPaintEvent {
  std::string PaintedMaterialName;
  std::vector<Engine::SceneObject*> PaintedObjects;
};

struct PublishModesEvent {
  bool IsPublishAsApp;
  bool IsPublishAsEdu;
};

struct PublishProjectEvent {
  std::shared_ptr<Engine::Texture> PublishedTex;
};

struct PublishUploadEvent {
  bool usingCapturedThumbnail;
  bool isPrivate;
};

struct RectangularSelectionEnableEvent {
  bool IsSelecting;
};

struct RefreshProjectInfoEvent {};

struct RemoveCreationFromSceneEvent {
  CreationInstance* Creation;
  std::string SceneFileId;
};

struct Selected2DImage {
  std::string url;
};

struct SelectionStartEvent {};

struct TransformationBeginEvent {
  enum class TransformationType { Moving, Scaling, Rotating };
  TransformationType Type;
};

struct UploadCapturedThumbnail {
  bool isPrivate;
};

struct UploadProjectEvent {};
struct WorldTextSelectedEvent {};

}  // namespace BuildModeEvents

namespace AnnotationEditEvents {

struct SetAnnotationUIDEvent {
  std::string Id;
};

}  // namespace AnnotationEditEvents

// A change of the gizmo axis.
namespace GizmoEvents {

struct AxisChanged {
  Axis OldAxis;
  Axis NewAxis;
};

}  // namespace GizmoEvents

// The display of scene links.
namespace SceneButtonEvents {

struct StartShowLinkedScenes {
  Engine::SceneObject* Instance;
};

struct StopShowLinkedScenes {};

}  // namespace SceneButtonEvents

struct EditSceneBackgroundColorEvent {
  Engine::Color BackgroundColor;
  bool IsOverrided;
};

struct EditSkyDomeStateEvent {
  bool IsVisible;
};

struct TriggerStartScene {};

}  // namespace Mokura
