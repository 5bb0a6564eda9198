/*
 * Runs one quiz from question to answer. ShowQuiz starts Ask, which after a short wait shows two
 * answers or plays the question alone; the answer then comes from a marker's event or through
 * CheckAnswer, and React passes it to the animator. isWaitAnswer_ decides whether a marker's
 * answer counts, and playQuestionAudio_ remembers that the app's sound is paused.
 */
#include "markers/content/DisplayUIQuiz.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/App.h"
#include "markers/content/AssetLoaderQueue.h"

namespace Mokura::Markers {

void DisplayUIQuiz::OnComponentCreated() { assetLoaderQueue_ = GetApp().FindComponent<AssetLoaderQueue>(); }

void DisplayUIQuiz::OnComponentEnabled() {
  Listen(*this, &DisplayUIQuiz::OnShowQuiz);
  Listen(*this, &DisplayUIQuiz::OnAnswer);
}

void DisplayUIQuiz::OnComponentDisabled() {
  StopListening(*this, &DisplayUIQuiz::OnShowQuiz);
  StopListening(*this, &DisplayUIQuiz::OnAnswer);
  if (AnimatorTrigger) AnimatorTrigger->SetBool("idle", true);
  // Going away before a right answer would leave the app silent. The flag makes sure that only a
  // pause begun by this quiz is ended.
  if (std::exchange(playQuestionAudio_, false)) GetApp().Service<Audio>().SetPaused(false);
}

// --- The question

void DisplayUIQuiz::OnShowQuiz(const ScanAREvent::ShowQuiz& event) {
  StartRoutine(Ask(event.markerName, event.idQuiz, event.question, Ref<AudioSource>(event.questionAudio)));
  // Setting it after the start is early enough: Ask reads it only after its half second.
  if (event.idQuiz == idQuiz) answer_ = event.answer;
}

Routine DisplayUIQuiz::Ask(std::string marker, std::string quiz, std::string question,
                           Ref<AudioSource> sound) {
  if (AnimatorTrigger) AnimatorTrigger->SetBool("idle", true);
  co_await Seconds(0.5);
  if (!assetLoaderQueue_ || quiz != idQuiz) co_return;
  auto& active = assetLoaderQueue_->MarkerActive.Items();
  // The marker may have left the view during the wait, and then no question is put.
  if (std::find(active.begin(), active.end(), marker) == active.end()) co_return;
  isWaitAnswer_ = true;
  if (displayQuestion) {
    if (questionText) questionText->text = question;
    ShowAnswers();
    if (PanelQuiz) PanelQuiz->SetActive(true);
  } else {
    co_await PlayAlone(sound, false);
  }
}

// The right one and a wrong one, in any order.
void DisplayUIQuiz::ShowAnswers() {
  std::erase_if(listAnswer, [](auto& answer) { return !answer; });
  size_t count = listAnswer.size();
  // count is unsigned: below two, count - 2 would wrap round to a huge number, and at two it
  // leaves nothing to choose from.
  if (count > 2) {
    for (auto& answer : listAnswer) std::swap(answer, listAnswer[1 + RandomIndex(count - 2)]);
  }
  for (auto& answer : listAnswer) answer->SetActive(false);
  auto isRight = [&](auto& answer) { return answer->Name() == answer_; };
  auto right = std::find_if(listAnswer.begin(), listAnswer.end(), isRight);
  // The shuffle above decides which wrong answer is met first here, not where it stands on the
  // screen.
  auto wrong = std::find_if_not(listAnswer.begin(), listAnswer.end(), isRight);
  if (wrong != listAnswer.end()) (*wrong)->SetActive(true);
  if (right == listAnswer.end()) return;
  (*right)->SetActive(true);
  (*right)->SetSiblingIndex(1 + RandomIndex(9) >= 6 ? count - 1 : 0);
}

void DisplayUIQuiz::HidePanel() {
  if (displayQuestion && PanelQuiz) PanelQuiz->SetActive(false);
}

// --- The answer

void DisplayUIQuiz::OnAnswer(const ScanAREvent::AnswerQuizMarker& event) {
  if (event.idQuiz != idQuiz || !isWaitAnswer_) return;
  HidePanel();
  if (!AnimatorTrigger) return;
  bool isRight = event.answer == answer_;
  React(isRight);
  if (isRight) {
    // Cleared only by a right answer, so after a wrong marker another one can be tried.
    isWaitAnswer_ = false;
    if (answerAudioTrue) StartRoutine(PlayAlone(answerAudioTrue, true));
    return;
  }
  if (answerAudioFalse) StartRoutine(PlayAlone(answerAudioFalse, false));
  After(0.5, [this] {
    if (isWaitAnswer_) AnimatorTrigger->SetBool("idle", true);
  });
}

void DisplayUIQuiz::CheckAnswer(const std::string& given) {
  // Unlike a marker's answer, one given on the screen ends the waiting even if it is wrong.
  isWaitAnswer_ = false;
  HidePanel();
  if (AnimatorTrigger) React(given == answer_);
}

void DisplayUIQuiz::React(bool isRight) {
  AnimatorTrigger->SetBool("answer", isRight);
  AnimatorTrigger->SetBool("idle", false);
}

// All other sounds wait; unless it `resumes`, until the quiz has a right answer.
Routine DisplayUIQuiz::PlayAlone(Ref<AudioSource> sound, bool resumes) {
  if (!sound) co_return;
  playQuestionAudio_ = true;
  sound->Play();
  // Without this the pause on the next line would silence this sound too.
  sound->ignoresPause = true;
  GetApp().Service<Audio>().SetPaused(true);
  if (!resumes) co_return;
  // A sound that has gone or an object switched off also ends the wait, so the pause can't outlast
  // them.
  co_await Until(std::function<bool()>(
      [this, sound] { return !sound || !sound->IsPlaying() || !Owner().IsActiveSelf(); }));
  co_await Seconds(1);
  GetApp().Service<Audio>().SetPaused(false);
  playQuestionAudio_ = false;
}

}  // namespace Mokura::Markers
