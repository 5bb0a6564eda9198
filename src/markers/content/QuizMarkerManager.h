#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "markers/content/QuizMarkers.h"

namespace Mokura::Markers {

// Animated characters ask a series of spoken questions. The user answers with markers that carry a
// QuizMarkerModule.
class QuizMarkerManager final : public Component {
 public:
  std::string idQuiz;
  std::vector<Ref<Animator>> animCharacter;  // with the parameters "idle" and "answer"; the first one speaks
  std::vector<std::string> listAnswer, listQuestion;  // by question
  int totalQuestion = 0;
  std::vector<AudioClipPtr> acQuestion;  // by question
  std::vector<AudioClipPtr> acAnswer;    // the first for wrong answers, the others by a module's priority
  Ref<AudioSource> audioSource;
  bool loadDefaultQuestionn = false;  // it begins by itself
  RECORD_FIELDS(idQuiz, listAnswer, listQuestion, totalQuestion, loadDefaultQuestionn)

  int questionCouter = 0;  // right answers
  int questionActive = 0;
  bool answerActive = false;  // an answer counts now
  std::vector<int> questionRandom;
  std::vector<Ref<SceneObject>> listModuleActive;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;

 private:
  void Begin();
  Routine Ask(int question, float delay);
  Routine Answer(QuizMarkerEvent::TriggerAnswer event);
  void AskNext(bool isRepeated);
  Routine Speak(AudioClipPtr clip);
  void SetCharacters(const char* parameter, bool value);
  void SetSpeakerEnabled(bool isEnabled);

  void OnAnswer(const QuizMarkerEvent::TriggerAnswer& event);
  void OnModule(const QuizMarkerEvent::TriggerActiveModule& event);

  RoutineHandle asking_, answering_;
};

}  // namespace Mokura::Markers
