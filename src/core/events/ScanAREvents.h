/*
 * Plain aggregates for the bus, filled in the order of their members. Scene objects and audio
 * sources are passed as borrowed pointers, while marker data is shared.
 */
#pragma once
#include <memory>
#include <string>
#include <utility>

namespace Engine {
class AudioSource;
class SceneObject;
}  // namespace Engine

namespace Mokura {

namespace Markers {
struct MarkerData;
}

// The marker scanner: quizzes, overlays, marker reloads and access.
namespace ScanAREvent {

struct AnswerQuizMarker {
  std::string answer;
  std::string idQuiz;
};

struct CloseOverlayButton {};
struct DeactivateMarkerEvent {
  std::string markerId;
};

struct HideOverlayObjectMarker {
  std::string markerName;
};

struct LoadAdditionalMarker {
  std::string bundleMarkerName;
};

struct ReloadMarker {
  // Not kept alive by the event, unlike the marker data next to it.
  Engine::SceneObject* gm;
  std::shared_ptr<Markers::MarkerData> markerData;
  bool reload;
};

struct ResetTargetOnFlyEvent {};
struct ShowOverlayButton {};
struct ShowOverlayObjectMarker {
  std::string markerName;
};

// The last two members may be left out: three strings in braces fill the name, the answer and the
// quiz id, and leave the question empty and the audio null.
struct ShowQuiz {
  std::string markerName;
  std::string answer;
  std::string idQuiz;
  std::string question = "";
  Engine::AudioSource* questionAudio = nullptr;
};

struct ShowScanAccessUserEvent {
  std::string markerId;
};

struct ShowSearchMarkerEvent {
  bool show;
};

struct TemporaryDisableMarkerEvent {
  std::string markerId;
  float timeDisable;
};

}  // namespace ScanAREvent

}  // namespace Mokura
