#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/events/CreationTypes.h"
#include "core/events/Event.h"
#include "engine/math/Color.h"

class IInteractiveObject;
class ImageObjectLoader;
class YoutubeSimplifiedController;

namespace Engine {
class Image;
class SceneObject;
class Texture;
}  // namespace Engine

namespace Mokura::BuildMode {
class CreationInstance;
class PlacedObject;
}  // namespace Mokura::BuildMode

namespace Mokura::SimpleBuildMode {
struct AnnotationActivityRecord;
}

// The simple editor and the viewer's play mode.
namespace BuildModeEvents {

struct AllowSelectionEvent : Qvx::Events::Event {
  bool IsAllowed;

  explicit AllowSelectionEvent(bool IsAllowed) : IsAllowed(IsAllowed) {}
};

struct AnnotationActivityEvent : Qvx::Events::Event {
  std::shared_ptr<Mokura::SimpleBuildMode::AnnotationActivityRecord> Data;

  explicit AnnotationActivityEvent(std::shared_ptr<Mokura::SimpleBuildMode::AnnotationActivityRecord> Data)
      : Data(std::move(Data)) {}
};

struct ChangeCreationTypeEvent : Qvx::Events::Event {
  Mokura::SimpleBuildMode::CreationType Type;

  explicit ChangeCreationTypeEvent(Mokura::SimpleBuildMode::CreationType Type) : Type(Type) {}
};

struct ColorSwatchSelectedEvent : Qvx::Events::Event {
  Engine::Color SelectedColor;

  explicit ColorSwatchSelectedEvent(Engine::Color SelectedColor) : SelectedColor(SelectedColor) {}
};

struct ContainerLimitUpdateEvent : Qvx::Events::Event {
  std::string ObjectName;
  std::string Status;

  explicit ContainerLimitUpdateEvent(std::string ObjectName, std::string Status = "")
      : ObjectName(std::move(ObjectName)), Status(std::move(Status)) {}
};

struct CopyFinishEvent : Qvx::Events::Event {};
struct CopyStartEvent : Qvx::Events::Event {};
struct CreateObjectEvent : Qvx::Events::Event {
  Engine::SceneObject* Target;

  explicit CreateObjectEvent(Engine::SceneObject* Target) : Target(Target) {}
};

struct CreationStateEvent : Qvx::Events::Event {
  Mokura::SimpleBuildMode::CreationState CreationState;

  explicit CreationStateEvent(Mokura::SimpleBuildMode::CreationState CreationState)
      : CreationState(CreationState) {}
};

struct DeleteFinishedEvent : Qvx::Events::Event {};
struct DeleteObjectEvent : Qvx::Events::Event {
  Mokura::BuildMode::PlacedObject* Target;

  explicit DeleteObjectEvent(Mokura::BuildMode::PlacedObject* Target) : Target(Target) {}
};

struct DisableInputEvent : Qvx::Events::Event {};
struct DownloadQRMarker : Qvx::Events::Event {};
struct EditImageActionEvent : Qvx::Events::Event {
  bool IsEditing;

  explicit EditImageActionEvent(bool IsEditing) : IsEditing(IsEditing) {}
};

struct EditImageEvent : Qvx::Events::Event {
  ::ImageObjectLoader* SelectedImage;

  explicit EditImageEvent(::ImageObjectLoader* SelectedImage) : SelectedImage(SelectedImage) {}
};

struct EditVideoEvent : Qvx::Events::Event {
  ::YoutubeSimplifiedController* SelectedVideo;

  explicit EditVideoEvent(::YoutubeSimplifiedController* SelectedVideo) : SelectedVideo(SelectedVideo) {}
};

struct EditVideoUrlEvent : Qvx::Events::Event {
  bool statUrl;

  explicit EditVideoUrlEvent(bool statUrl) : statUrl(statUrl) {}
};

struct EnableInputEvent : Qvx::Events::Event {};
struct FinishLoadProjectEvent : Qvx::Events::Event {
  std::string ProjectId;

  explicit FinishLoadProjectEvent(std::string ProjectId) : ProjectId(std::move(ProjectId)) {}
};

struct GetQRMarker : Qvx::Events::Event {
  Engine::Image* QRPreview;

  explicit GetQRMarker(Engine::Image* QRPreview) : QRPreview(QRPreview) {}
};

struct HighlightResetEvent : Qvx::Events::Event {};
struct InteractObjectEvent : Qvx::Events::Event {};
struct InteractiveObjectDestroyedEvent : Qvx::Events::Event {
  IInteractiveObject* InteractiveObject;

  explicit InteractiveObjectDestroyedEvent(IInteractiveObject* InteractiveObject)
      : InteractiveObject(InteractiveObject) {}
};

struct InteractiveObjectInstantiatedEvent : Qvx::Events::Event {
  IInteractiveObject* InteractiveObject;

  explicit InteractiveObjectInstantiatedEvent(IInteractiveObject* InteractiveObject)
      : InteractiveObject(InteractiveObject) {}
};

struct LockGestureRotation : Qvx::Events::Event {
  bool lockRotation;

  explicit LockGestureRotation(bool lockRotation) : lockRotation(lockRotation) {}
};

struct MessageUpdateNumberOfObject : Qvx::Events::Event {};
struct ObjectDuplicateEvent : Qvx::Events::Event {};
struct ObjectLibrarySelectedEvent : Qvx::Events::Event {
  Engine::SceneObject* SelectedObject;

  explicit ObjectLibrarySelectedEvent(Engine::SceneObject* SelectedObject) : SelectedObject(SelectedObject) {}
};

struct ObjectMarkedDeletedEvent : Qvx::Events::Event {
  Mokura::BuildMode::CreationInstance* Target;
  std::string SceneFileId;

  ObjectMarkedDeletedEvent(Mokura::BuildMode::CreationInstance* Target, std::string SceneFileId)
      : Target(Target), SceneFileId(std::move(SceneFileId)) {}
};

struct ObjectReadyToShow : Qvx::Events::Event {};
struct ObjectSelectedEvent : Qvx::Events::Event {
  Engine::SceneObject* SelectedObject;
  Mokura::SimpleBuildMode::CreationType Type;

  ObjectSelectedEvent(Mokura::SimpleBuildMode::CreationType Type, Engine::SceneObject* SelectedObject)
      : SelectedObject(SelectedObject), Type(Type) {}
};

struct ObjectsPaintEvent : Qvx::Events::Event {
  std::string PaintedMaterialName;
  std::vector<Engine::SceneObject*> PaintedObjects;

  ObjectsPaintEvent(std::string PaintedMaterialName, std::vector<Engine::SceneObject*> PaintedObjects)
      : PaintedMaterialName(std::move(PaintedMaterialName)), PaintedObjects(std::move(PaintedObjects)) {}
};

struct PauseRecordingEvent : Qvx::Events::Event {};
struct PhysicsActiveEvent : Qvx::Events::Event {};
struct PhysicsInactiveEvent : Qvx::Events::Event {};
struct PlayModeEvent : Qvx::Events::Event {
  bool IsPlaying;

  explicit PlayModeEvent(bool IsPlaying) : IsPlaying(IsPlaying) {}
};

struct PreviewVideoEvent : Qvx::Events::Event {
  bool preview;

  explicit PreviewVideoEvent(bool preview) : preview(preview) {}
};

struct PublishModesEvent : Qvx::Events::Event {
  bool IsPublishAsApp;
  bool IsPublishAsEdu;

  PublishModesEvent(bool IsPublishAsApp, bool IsPublishAsEdu)
      : IsPublishAsApp(IsPublishAsApp), IsPublishAsEdu(IsPublishAsEdu) {}
};

struct PublishProjectEvent : Qvx::Events::Event {
  std::shared_ptr<Engine::Texture> PublishedTex;

  explicit PublishProjectEvent(std::shared_ptr<Engine::Texture> PublishedTex)
      : PublishedTex(std::move(PublishedTex)) {}
};

struct PublishUploadEvent : Qvx::Events::Event {
  bool usingCapturedThumbnail;
  bool isPrivate;

  PublishUploadEvent(bool usingCapturedThumbnail, bool isPrivate)
      : usingCapturedThumbnail(usingCapturedThumbnail), isPrivate(isPrivate) {}
};

struct QRMarkerGenerated : Qvx::Events::Event {
  std::shared_ptr<Engine::Texture> texture;

  explicit QRMarkerGenerated(std::shared_ptr<Engine::Texture> texture) : texture(std::move(texture)) {}
};

struct RecordActivityEvent : Qvx::Events::Event {};
struct RectangularSelectionEnableEvent : Qvx::Events::Event {
  bool IsSelecting;

  explicit RectangularSelectionEnableEvent(bool IsSelecting) : IsSelecting(IsSelecting) {}
};

struct RedoEvent : Qvx::Events::Event {};
struct RedoProcessedEvent : Qvx::Events::Event {};
struct RefreshProjectInfoEvent : Qvx::Events::Event {};
struct ResumeRecordingEvent : Qvx::Events::Event {};
struct Selected2DImage : Qvx::Events::Event {
  std::string url;

  explicit Selected2DImage(std::string url) : url(std::move(url)) {}
};

struct SelectionStartEvent : Qvx::Events::Event {};
struct SetCameraPositionAndTarget : Qvx::Events::Event {
  Engine::Vec3 cameraPosition;
  Engine::Vec3 cameraTarget;

  SetCameraPositionAndTarget(Engine::Vec3 cameraTarget, Engine::Vec3 cameraPosition)
      : cameraPosition(cameraPosition), cameraTarget(cameraTarget) {}
};

struct SetLandscapeToggleValue : Qvx::Events::Event {
  int posData;

  explicit SetLandscapeToggleValue(int posData) : posData(posData) {}
};

struct SetSkyColorEvent : Qvx::Events::Event {
  Engine::Color color;

  explicit SetSkyColorEvent(Engine::Color color) : color(color) {}
};

struct SetSkyGradientEvent : Qvx::Events::Event {};
struct SetSkyPlainEvent : Qvx::Events::Event {
  Engine::Color color;

  explicit SetSkyPlainEvent(Engine::Color color) : color(color) {}
};

struct StartScreenShoot : Qvx::Events::Event {};
struct TransformationBeginEvent : Qvx::Events::Event {
  enum class TransformationType { Moving, Scaling, Rotating };

  TransformationType Type;

  explicit TransformationBeginEvent(TransformationType Type) : Type(Type) {}
};

struct UndoEvent : Qvx::Events::Event {};
struct UndoProcessedEvent : Qvx::Events::Event {};
struct UploadCapturedThumbnail : Qvx::Events::Event {
  bool isPrivate;

  explicit UploadCapturedThumbnail(bool isPrivate) : isPrivate(isPrivate) {}
};

struct UploadProjectEvent : Qvx::Events::Event {};
struct WorldTextSelectedEvent : Qvx::Events::Event {};

}  // namespace BuildModeEvents

namespace Mokura::BuildMode::BuildEvents {

struct AddCreationToSceneEvent : Qvx::Events::Event {
  PlacedObject* Creation;
  std::string SceneFileId;

  AddCreationToSceneEvent(PlacedObject* Creation, std::string SceneFileId)
      : Creation(Creation), SceneFileId(std::move(SceneFileId)) {}
};

}  // namespace Mokura::BuildMode::BuildEvents
