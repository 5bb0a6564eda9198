/*
 * Plain aggregates without a common base, told apart by the bus through their exact type. Raisers
 * fill them in the order of the members, so swapping two strings here would compile and mix up the
 * ids.
 */
#pragma once
#include <memory>
#include <string>
#include <utility>

namespace Engine {
class SceneObject;
}

namespace Mokura {

namespace Markers {
class MarkerLoader;
}
struct MarkerModel;

// The marker scanner: markers found and lost, QR markers, marker layout and the project queue.
namespace MarkerScanEvents {

struct AddListMarkerEvent {
  std::shared_ptr<MarkerModel> markerModel;
  std::string uid;
};

struct AddListQRMarkerEvent {
  std::string projectId;
};

struct FinishSetupLayoutMarkerEvent {};
struct FirstMarkerLoaded {};
struct LoadProjectInQueue {
  Markers::MarkerLoader* markerLoader;
};

// Has the same members as MarkerLostEvent but is a type of its own, so a listener has to register
// for both.
struct MarkerFoundEvent {
  std::string MarkerId;
  std::string ProjectId;
  Engine::SceneObject* Object;
};

struct MarkerLoadedEvent {
  bool showMarkerLayoutPanel;
};

struct MarkerLostEvent {
  std::string MarkerId;
  std::string ProjectId;
  Engine::SceneObject* Object;
};

struct MarkerPlayEvent {
  bool IsPlaying;
};

struct MarkerQREvent {
  bool found;
  // Stays null when the raiser gives only `found`, so check it before use.
  Engine::SceneObject* Object = nullptr;
};

struct ReloadProjectQREvent {
  Engine::SceneObject* Object;
  std::string projectID;
};

struct ResetAREvent {};
struct SetupLayoutMarkerEvent {
  bool vertically;
};

}  // namespace MarkerScanEvents

}  // namespace Mokura
