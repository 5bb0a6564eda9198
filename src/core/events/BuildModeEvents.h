#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/events/CreationTypes.h"
#include "engine/math/Color.h"

namespace Engine {
class Image;
class SceneObject;
class Texture;
}  // namespace Engine

namespace Mokura {

class IInteractiveObject;
class ImageObjectLoader;
class YoutubeSimplifiedController;

class CreationInstance;
class PlacedObject;

struct AnnotationActivityRecord;

// The simple editor and the viewer's play mode.
namespace BuildModeEvents {

struct AllowSelectionEvent {
  bool IsAllowed;
};

struct AnnotationActivityEvent {
  std::shared_ptr<AnnotationActivityRecord> Data;
};

struct ChangeCreationTypeEvent {
  CreationType Type;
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
struct CreateObjectEvent {
  Engine::SceneObject* Target;
};

struct CreationStateEvent {
  Mokura::CreationState CreationState;
};

struct DeleteFinishedEvent {};
struct DeleteObjectEvent {
  PlacedObject* Target;
};

struct DisableInputEvent {};
struct DownloadQRMarker {};
struct EditImageActionEvent {
  bool IsEditing;
};

struct EditImageEvent {
  ImageObjectLoader* SelectedImage;
};

struct EditVideoEvent {
  YoutubeSimplifiedController* SelectedVideo;
};

struct EditVideoUrlEvent {
  bool statUrl;
};

struct EnableInputEvent {};
struct FinishLoadProjectEvent {
  std::string ProjectId;
};

struct GetQRMarker {
  Engine::Image* QRPreview;
};

struct HighlightResetEvent {};
struct InteractObjectEvent {};
struct InteractiveObjectDestroyedEvent {
  IInteractiveObject* InteractiveObject;
};

struct InteractiveObjectInstantiatedEvent {
  IInteractiveObject* InteractiveObject;
};

struct LockGestureRotation {
  bool lockRotation;
};

struct MessageUpdateNumberOfObject {};
struct ObjectDuplicateEvent {};
struct ObjectLibrarySelectedEvent {
  Engine::SceneObject* SelectedObject;
};

struct ObjectMarkedDeletedEvent {
  CreationInstance* Target;
  std::string SceneFileId;
};

struct ObjectReadyToShow {};
struct ObjectSelectedEvent {
  CreationType Type;
  Engine::SceneObject* SelectedObject;
};

struct ObjectsPaintEvent {
  std::string PaintedMaterialName;
  std::vector<Engine::SceneObject*> PaintedObjects;
};

struct PauseRecordingEvent {};
struct PhysicsActiveEvent {};
struct PhysicsInactiveEvent {};
struct PlayModeEvent {
  bool IsPlaying;
};

struct PreviewVideoEvent {
  bool preview;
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

struct QRMarkerGenerated {
  std::shared_ptr<Engine::Texture> texture;
};

struct RecordActivityEvent {};
struct RectangularSelectionEnableEvent {
  bool IsSelecting;
};

struct RedoEvent {};
struct RedoProcessedEvent {};
struct RefreshProjectInfoEvent {};
struct ResumeRecordingEvent {};
struct Selected2DImage {
  std::string url;
};

struct SelectionStartEvent {};
struct SetCameraPositionAndTarget {
  Engine::Vec3 cameraTarget;
  Engine::Vec3 cameraPosition;
};

struct SetLandscapeToggleValue {
  int posData;
};

struct SetSkyColorEvent {
  Engine::Color color;
};

struct SetSkyGradientEvent {};
struct SetSkyPlainEvent {
  Engine::Color color;
};

struct StartScreenShoot {};
struct TransformationBeginEvent {
  enum class TransformationType { Moving, Scaling, Rotating };
  TransformationType Type;
};

struct UndoEvent {};
struct UndoProcessedEvent {};
struct UploadCapturedThumbnail {
  bool isPrivate;
};

struct UploadProjectEvent {};
struct WorldTextSelectedEvent {};

}  // namespace BuildModeEvents

namespace BuildModeEvents {

struct AddCreationToSceneEvent {
  PlacedObject* Creation;
  std::string SceneFileId;
};

}  // namespace BuildModeEvents

}  // namespace Mokura
