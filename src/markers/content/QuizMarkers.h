#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/data/Record.h"

// What the objects on markers carry to ask questions and to answer them. Questions are answered by showing
// another marker; see DisplayUIQuiz and QuizMarkerManager.
namespace Mokura::Markers {

namespace QuizMarkerEvent {

struct TriggerAnswer {
  std::string moduleID, idQuiz;
  int priority;  // which sound a right answer has
  std::string answer, question;
  AudioClipPtr questionAudio;
};

struct TriggerActiveModule {
  bool active;
  SceneObject* markerObject;
};

}  // namespace QuizMarkerEvent

// Asks whenever its marker is found.
class TriggerDisplayQuiz final : public Component {
 public:
  std::string answer, idQuiz, question;
  Ref<AudioSource> questionAudio;
  RECORD_FIELDS(answer, idQuiz, question)

  void OnFirstFrame() override;
  void OnComponentEnabled() override;

 private:
  void Ask();
  std::string projectName_;  // the marker's id
};

// Answers whenever its marker is found.
class AnswerQuizWithMarker final : public Component {
 public:
  std::string answer, idQuiz;
  RECORD_FIELDS(answer, idQuiz)

  void OnComponentEnabled() override;
};

// An answer for the quiz with animated characters. The object's own sounds are silent during the quiz.
class QuizMarkerModule final : public Component {
 public:
  std::string idQuiz, idQuizModule, answerData, questionData;
  AudioClipPtr audioModule;
  int priorityModule = 0;
  RECORD_FIELDS(idQuiz, idQuizModule, answerData, questionData, priorityModule)

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

// Brings further markers to the scanner, such as those that answer.
class CheckExtentionMarker final : public Component {
 public:
  std::string BundleMarkerName;
  RECORD_FIELDS(BundleMarkerName)

  void OnFirstFrame() override;
};

// Lets library objects carry these, and ObjectMarkerOverlay, in their bundles; once, when the app starts.
void RegisterMarkerBehaviours();

}  // namespace Mokura::Markers
