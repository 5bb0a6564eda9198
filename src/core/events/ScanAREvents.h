#pragma once
#include <memory>
#include <string>
#include <utility>

#include "core/events/Event.h"

struct MarkerData;

namespace Engine {
class AudioSource;
class SceneObject;
}  // namespace Engine

// The marker scanner: quizzes, overlays, marker reloads and access.
namespace ScanAREvent {

struct AnswerQuizMarker : Qvx::Events::Event {
  std::string idQuiz;
  std::string answer;

  AnswerQuizMarker(std::string answer, std::string idQuiz)
      : idQuiz(std::move(idQuiz)), answer(std::move(answer)) {}
};

struct CloseOverlayButton : Qvx::Events::Event {};
struct DeactivateMarkerEvent : Qvx::Events::Event {
  std::string markerId;

  explicit DeactivateMarkerEvent(std::string markerId) : markerId(std::move(markerId)) {}
};

struct HideOverlayObjectMarker : Qvx::Events::Event {
  std::string markerName;

  explicit HideOverlayObjectMarker(std::string markerName) : markerName(std::move(markerName)) {}
};

struct LoadAdditionalMarker : Qvx::Events::Event {
  std::string bundleMarkerName;

  explicit LoadAdditionalMarker(std::string bundleMarkerName)
      : bundleMarkerName(std::move(bundleMarkerName)) {}
};

struct ReloadMarker : Qvx::Events::Event {
  Engine::SceneObject* gm;
  std::shared_ptr<::MarkerData> markerData;
  bool reload;

  ReloadMarker(Engine::SceneObject* gm, std::shared_ptr<::MarkerData> markerData, bool reload)
      : gm(gm), markerData(std::move(markerData)), reload(reload) {}
};

struct ResetTargetOnFlyEvent : Qvx::Events::Event {};
struct ShowOverlayButton : Qvx::Events::Event {};
struct ShowOverlayObjectMarker : Qvx::Events::Event {
  std::string markerName;

  explicit ShowOverlayObjectMarker(std::string markerName) : markerName(std::move(markerName)) {}
};

struct ShowQuiz : Qvx::Events::Event {
  std::string markerName;
  std::string idQuiz;
  std::string answer;
  Engine::AudioSource* questionAudio;
  std::string question;

  ShowQuiz(std::string markerName, std::string answer, std::string idQuiz, std::string question = "",
           Engine::AudioSource* questionAudio = nullptr)
      : markerName(std::move(markerName)),
        idQuiz(std::move(idQuiz)),
        answer(std::move(answer)),
        questionAudio(questionAudio),
        question(std::move(question)) {}
};

struct ShowScanAccessUserEvent : Qvx::Events::Event {
  std::string markerId;

  explicit ShowScanAccessUserEvent(std::string markerId) : markerId(std::move(markerId)) {}
};

struct ShowSearchMarkerEvent : Qvx::Events::Event {
  bool show;

  explicit ShowSearchMarkerEvent(bool show) : show(show) {}
};

struct TemporaryDisableMarkerEvent : Qvx::Events::Event {
  std::string markerId;
  float timeDisable;

  TemporaryDisableMarkerEvent(std::string markerId, float timeDisable)
      : markerId(std::move(markerId)), timeDisable(timeDisable) {}
};

}  // namespace ScanAREvent
