/*
 * Plain messages between the parts of the editor and play mode. Many are empty, and there the type
 * itself is the whole message. Others carry bare pointers, which do not keep their objects alive.
 */
#pragma once
#include <memory>
#include <string>

#include "core/events/CreationTypes.h"
#include "engine/math/Color.h"

namespace Engine {
// Declared only, which is enough for pointers; code that uses what they point to must include the
// full types.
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

// The simple editor and the viewer's play mode.
namespace BuildModeEvents {

struct AddCreationToSceneEvent {
  PlacedObject* Creation;
  std::string SceneFileId;
};

struct AllowSelectionEvent {
  bool IsAllowed;
};

struct ChangeCreationTypeEvent {
  CreationType Type;
};

struct CreateObjectEvent {
  Engine::SceneObject* Target;
};

struct CreationStateEvent {
  // The `Mokura::` is needed because the field has the same name as its type.
  Mokura::CreationState CreationState;
};

struct DeleteObjectEvent {
  PlacedObject* Target;
};

struct DisableInputEvent {};
struct DownloadQRMarker {};
struct EditImageEvent {
  ImageObjectLoader* SelectedImage;
};

struct EditVideoEvent {
  YoutubeSimplifiedController* SelectedVideo;
};

struct EnableInputEvent {};
struct FinishLoadProjectEvent {
  std::string ProjectId;
};

struct GetQRMarker {
  Engine::Image* QRPreview;
};

struct InteractObjectEvent {};
struct InteractiveObjectDestroyedEvent {
  IInteractiveObject* InteractiveObject;
};

struct InteractiveObjectInstantiatedEvent {
  IInteractiveObject* InteractiveObject;
};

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

struct PhysicsInactiveEvent {};
struct PlayModeEvent {
  bool IsPlaying;
};

struct PreviewVideoEvent {
  bool preview;
};

struct QRMarkerGenerated {
  // Shared, unlike the bare pointers elsewhere here, so a listener can keep the texture by copying
  // this.
  std::shared_ptr<Engine::Texture> texture;
};

struct RecordActivityEvent {};
struct RedoEvent {};
struct RedoProcessedEvent {};
struct ScreenGuideEvent {};  // the user wants to be led through the editor
struct SetCameraPositionAndTarget {
  // Target comes before position. Both are Vec3, so swapping them in a braced list still compiles.
  Engine::Vec3 cameraTarget;
  Engine::Vec3 cameraPosition;
};

struct SetSkyColorEvent {
  Engine::Color color;
};

struct SetSkyGradientEvent {};
// Has the same content as SetSkyColorEvent but is a separate type, and neither converts to the
// other.
struct SetSkyPlainEvent {
  Engine::Color color;
};

struct UndoEvent {};
struct UndoProcessedEvent {};

}  // namespace BuildModeEvents

}  // namespace Mokura
