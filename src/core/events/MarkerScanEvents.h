#pragma once
#include <memory>
#include <string>
#include <utility>

#include "core/events/Event.h"

class MarkerLoader;

namespace Engine {
class SceneObject;
}

namespace Mokura::API::MokuraMarkerAPI {
struct MarkerModel;
}

// The marker scanner: markers found and lost, QR markers, marker layout and the project queue.
namespace MarkerScanEvents {

struct AddListMarkerEvent : Qvx::Events::Event {
  std::shared_ptr<Mokura::API::MokuraMarkerAPI::MarkerModel> markerModel;
  std::string uid;

  AddListMarkerEvent(std::shared_ptr<Mokura::API::MokuraMarkerAPI::MarkerModel> markerModel, std::string uid)
      : markerModel(std::move(markerModel)), uid(std::move(uid)) {}
};

struct AddListQRMarkerEvent : Qvx::Events::Event {
  std::string projectId;

  explicit AddListQRMarkerEvent(std::string projectId) : projectId(std::move(projectId)) {}
};

struct FinishSetupLayoutMarkerEvent : Qvx::Events::Event {};
struct FirstMarkerLoaded : Qvx::Events::Event {};
struct LoadProjectInQueue : Qvx::Events::Event {
  ::MarkerLoader* markerLoader;

  explicit LoadProjectInQueue(::MarkerLoader* markerLoader) : markerLoader(markerLoader) {}
};

struct MarkerFoundEvent : Qvx::Events::Event {
  std::string MarkerId;
  std::string ProjectId;
  Engine::SceneObject* Object;

  MarkerFoundEvent(std::string MarkerId, std::string ProjectId, Engine::SceneObject* Object)
      : MarkerId(std::move(MarkerId)), ProjectId(std::move(ProjectId)), Object(Object) {}
};

struct MarkerLoadedEvent : Qvx::Events::Event {
  bool showMarkerLayoutPanel;

  explicit MarkerLoadedEvent(bool showMarkerLayoutPanel) : showMarkerLayoutPanel(showMarkerLayoutPanel) {}
};

struct MarkerLostEvent : Qvx::Events::Event {
  std::string MarkerId;
  std::string ProjectId;
  Engine::SceneObject* Object;

  MarkerLostEvent(std::string MarkerId, std::string ProjectId, Engine::SceneObject* Object)
      : MarkerId(std::move(MarkerId)), ProjectId(std::move(ProjectId)), Object(Object) {}
};

struct MarkerPlayEvent : Qvx::Events::Event {
  bool IsPlaying;

  explicit MarkerPlayEvent(bool IsPlaying) : IsPlaying(IsPlaying) {}
};

struct MarkerQREvent : Qvx::Events::Event {
  Engine::SceneObject* Object;
  bool found;

  explicit MarkerQREvent(bool found, Engine::SceneObject* Object = nullptr) : Object(Object), found(found) {}
};

struct ReloadProjectQREvent : Qvx::Events::Event {
  Engine::SceneObject* Object;
  std::string projectID;

  ReloadProjectQREvent(Engine::SceneObject* Object, std::string projectID)
      : Object(Object), projectID(std::move(projectID)) {}
};

struct ResetAREvent : Qvx::Events::Event {};
struct SetupLayoutMarkerEvent : Qvx::Events::Event {
  bool vertically;

  explicit SetupLayoutMarkerEvent(bool vertically) : vertically(vertically) {}
};

}  // namespace MarkerScanEvents
