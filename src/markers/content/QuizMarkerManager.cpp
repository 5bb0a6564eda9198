/*
 * Runs a spoken quiz as a chain of routines: Ask speaks a question and opens it for answers, an
 * answer event starts Answer, and that speaks the verdict and has AskNext start Ask again. Only a
 * right answer raises questionCouter, which serves both as the score and as the position in
 * questionRandom; a wrong one repeats the question. The chain ends when the counter reaches
 * totalQuestion. A new routine first stops the one before it in the same handle, so two questions
 * or two verdicts don't overlap.
 */
#include "markers/content/QuizMarkerManager.h"

#include <algorithm>
#include <numeric>

#include "core/events/EventManager.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

namespace {

// An index outside the list gives an empty value, so a quiz with fewer sounds than questions goes
// on in silence.
template <class T>
T At(const std::vector<T>& list, int index) {
  return index >= 0 && index < int(list.size()) ? list[index] : T();
}

void SetSoundsEnabled(SceneObject& object, bool isEnabled) {
  for (auto* sound : object.GetComponentsInChildren<AudioSource>(true)) sound->SetEnabled(isEnabled);
}

}  // namespace

void QuizMarkerManager::OnComponentEnabled() {
  Listen(*this, &QuizMarkerManager::OnAnswer);
  Listen(*this, &QuizMarkerManager::OnModule);
  if (loadDefaultQuestionn) Begin();
}

// Progress is dropped, so a quiz that begins by itself starts over at its first question when
// enabled again.
void QuizMarkerManager::OnComponentDisabled() {
  StopListening(*this, &QuizMarkerManager::OnAnswer);
  StopListening(*this, &QuizMarkerManager::OnModule);
  SetCharacters("idle", true);
  answerActive = false;
  questionCouter = 0;
  listModuleActive.clear();
  StopAllRoutines();
}

// The first question stays the first.
void QuizMarkerManager::Begin() {
  questionRandom.resize(std::max(totalQuestion, 0));
  std::iota(questionRandom.begin(), questionRandom.end(), 0);
  // With two questions or fewer nothing is left to shuffle once the first is fixed. Swapping keeps
  // each question in the list exactly once.
  if (totalQuestion > 2) {
    for (int i = 1; i < totalQuestion; ++i) {
      std::swap(questionRandom[i], questionRandom[1 + RandomIndex(totalQuestion - 2)]);
    }
  }
  questionCouter = questionActive = 0;
  asking_.Stop();
  asking_ = StartRoutine(Ask(0, 1));
}

Routine QuizMarkerManager::Ask(int question, float delay) {
  co_await Seconds(delay);
  if (questionCouter >= totalQuestion) co_return;
  questionActive = question;
  SetCharacters("idle", true);
  // Set before the speech, so the user may answer without hearing the question out.
  answerActive = true;
  co_await Speak(At(acQuestion, question));
}

void QuizMarkerManager::AskNext(bool isRepeated) {
  if (!isRepeated) {
    if (questionCouter >= totalQuestion) return;
    // If the order is 0, 2, 1, the first right answer makes the counter 1 and question 2 comes
    // next.
    questionActive = questionRandom[questionCouter];
  }
  asking_.Stop();
  asking_ = StartRoutine(Ask(questionActive, isRepeated ? 5.0f : 3.0f));
}

// The first character's own sounds are silent meanwhile.
Routine QuizMarkerManager::Speak(AudioClipPtr clip) {
  if (!audioSource) co_return;
  SetSpeakerEnabled(false);
  audioSource->SetEnabled(true);
  audioSource->SetClip(clip);
  if (clip) audioSource->Play();
  // The source may vanish while this waits, so it is checked each time and again below.
  co_await Until(std::function<bool()>([source = audioSource] { return !source || !source->IsPlaying(); }));
  SetSpeakerEnabled(true);
  if (audioSource) audioSource->SetEnabled(false);
}

void QuizMarkerManager::SetSpeakerEnabled(bool isEnabled) {
  auto* sound =
      animCharacter.empty() || !animCharacter[0] ? nullptr : animCharacter[0]->GetComponent<AudioSource>();
  // If the character's sound is the quiz's own source, it is left alone, as switching it here
  // would interfere with the speech.
  if (sound && audioSource != sound) sound->SetEnabled(isEnabled);
}

void QuizMarkerManager::SetCharacters(const char* parameter, bool value) {
  for (auto& character : animCharacter) {
    if (character) character->SetBool(parameter, value);
  }
}

// --- Answers

void QuizMarkerManager::OnAnswer(const QuizMarkerEvent::TriggerAnswer& event) {
  if (questionCouter >= totalQuestion || !answerActive) return;
  answering_.Stop();
  answering_ = StartRoutine(Answer(event));
}

// The event is taken by value because the routine outlives the call that delivered it.
Routine QuizMarkerManager::Answer(QuizMarkerEvent::TriggerAnswer event) {
  SetCharacters("idle", true);
  // Gives the animators a frame in idle between two answers before the new reaction is set.
  co_await EndOfFrame();
  asking_.Stop();  // the question may still be being spoken
  bool isRight = event.idQuiz == idQuiz && event.answer == At(listAnswer, questionActive);
  // A right answer closes the question until the next Ask. After a wrong one it stays open, so a
  // new answer can cut off the verdict or the wait before the repeat.
  if (isRight) {
    answerActive = false;
    ++questionCouter;
  }
  SetCharacters("idle", false);
  SetCharacters("answer", isRight);
  // Priority 2 plays the third sound; the first is for wrong answers, so modules count from 1.
  co_await Speak(At(acAnswer, isRight ? event.priority : 0));
  AskNext(!isRight);
}

void QuizMarkerManager::OnModule(const QuizMarkerEvent::TriggerActiveModule& event) {
  if (!Owner().IsActive()) return;
  auto known = std::find(listModuleActive.begin(), listModuleActive.end(), event.markerObject);
  bool isKnown = known != listModuleActive.end();
  // Skips a module that reports itself twice, and one that leaves without having been noted.
  if (event.active == isKnown) return;
  if (event.active) {
    listModuleActive.emplace_back(*event.markerObject);
  } else {
    listModuleActive.erase(known);
  }
  SetSoundsEnabled(*event.markerObject, !event.active);
}

}  // namespace Mokura::Markers
