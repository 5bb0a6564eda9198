#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/ScanAREvents.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/Label.h"

namespace Mokura::Markers {

class AssetLoaderQueue;

// Puts the question of a marker to the user, on the screen or by its sound. It is answered by the marker with
// the right answer, or on the screen.
class DisplayUIQuiz final : public Component {
 public:
  std::string idQuiz;
  Ref<AudioSource> answerAudioTrue, answerAudioFalse;
  Ref<Animator> AnimatorTrigger;  // with the parameters "idle" and "answer"
  bool displayQuestion = true;    // else it is heard
  Ref<SceneObject> PanelQuiz;
  Ref<Label> questionText;
  std::vector<Ref<SceneObject>> listAnswer;  // each has its answer as its name; two of them are shown

  void CheckAnswer(const std::string& given);  // on the screen

  void OnComponentCreated() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("CheckAnswer", &DisplayUIQuiz::CheckAnswer);
  }

 private:
  void OnShowQuiz(const ScanAREvent::ShowQuiz& event);
  void OnAnswer(const ScanAREvent::AnswerQuizMarker& event);
  Routine Ask(std::string marker, std::string quiz, std::string question, Ref<AudioSource> sound);
  void ShowAnswers();
  Routine PlayAlone(Ref<AudioSource> sound, bool resumes);
  void React(bool isRight);
  void HidePanel();

  Ref<AssetLoaderQueue> assetLoaderQueue_;
  bool isWaitAnswer_ = false;
  std::string answer_;              // the right one
  bool playQuestionAudio_ = false;  // all other sounds are paused
};

// The question's panel among the scanner's controls, for the quiz of the app's own markers.
DisplayUIQuiz& AddQuizPanel(SceneObject& controls);

}  // namespace Mokura::Markers
