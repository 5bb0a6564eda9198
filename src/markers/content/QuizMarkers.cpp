/*
 * Turns the coming and going of objects on markers into quiz events: a component that is enabled
 * counts as its marker being found. The components keep no score and don't judge answers; they
 * only raise events for whoever runs the quiz. The second half reads them from bundles, where the
 * loaders supply the sounds, object references and placements that the record fields don't cover.
 */
#include "markers/content/QuizMarkers.h"

#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "engine/scene/SceneObject.h"
#include "interactions/library_objects/PartFinder.h"
#include "interactions/sounds/RegisterSounds.h"
#include "markers/content/ObjectMarkerOverlay.h"
#include "markers/content/QuizMarkerManager.h"
#include "markers/targets/TrackerImageTargetController.h"

namespace Mokura::Markers {

void TriggerDisplayQuiz::OnFirstFrame() {
  auto* target = Owner().GetComponentInParent<TrackerImageTargetController>();
  // Without a target above it the name stays empty, and the component never asks.
  if (!target) return;
  projectName_ = target->Owner().Name();
  Ask();
}

void TriggerDisplayQuiz::OnComponentEnabled() {
  // The name is still empty before the first frame, when OnFirstFrame does the asking. From then
  // on each enabling asks by itself, so no question is raised twice at the start.
  if (!projectName_.empty()) Ask();
}

void TriggerDisplayQuiz::Ask() {
  Raise(ScanAREvent::ShowQuiz{projectName_, answer, idQuiz, question, questionAudio.Get()});
}

void AnswerQuizWithMarker::OnComponentEnabled() { Raise(ScanAREvent::AnswerQuizMarker{answer, idQuiz}); }

void QuizMarkerModule::OnComponentEnabled() {
  // Has to come before the events: a running quiz answers TriggerActiveModule by silencing these
  // sounds again. With no quiz listening they stay on.
  for (auto* sound : Owner().GetComponentsInChildren<AudioSource>(true)) sound->SetEnabled(true);
  Raise(QuizMarkerEvent::TriggerAnswer{idQuizModule, idQuiz, priorityModule, answerData, questionData,
                                       audioModule});
  Raise(QuizMarkerEvent::TriggerActiveModule{true, &Owner()});
}

// Lets the quiz forget the object and give it back its sounds.
void QuizMarkerModule::OnComponentDisabled() { Raise(QuizMarkerEvent::TriggerActiveModule{false, &Owner()}); }

// Bound to the first frame and not to enabling, so finding the marker again doesn't request the
// same markers again.
void CheckExtentionMarker::OnFirstFrame() { Raise(ScanAREvent::LoadAdditionalMarker{BundleMarkerName}); }

// --- In bundles

namespace {

using Interactions::PartFinder;

void LoadTriggerDisplayQuiz(TriggerDisplayQuiz& quiz, const Json& json) {
  quiz.questionAudio = PartFinder(quiz).One<AudioSource>(json["questionAudio"], "AudioSource");
}

void LoadQuizMarkerModule(QuizMarkerModule& module, const Json& json) {
  // LoadClips takes a list, so the single entry is wrapped in one. The result may be empty, and
  // then audioModule stays unset.
  auto clips = Interactions::LoadClips(Json::Array({json["audioModule"]}));
  if (json.Has("audioModule") && !clips.empty()) module.audioModule = clips.front();
}

void LoadQuizMarkerManager(QuizMarkerManager& quiz, const Json& json) {
  PartFinder parts(quiz);
  quiz.animCharacter = parts.Animators(json["animCharacter"]);
  quiz.acQuestion = Interactions::LoadClips(json["acQuestion"]);
  quiz.acAnswer = Interactions::LoadClips(json["acAnswer"]);
  quiz.audioSource = parts.One<AudioSource>(json["audioSource"], "AudioSource");
}

void LoadObjectMarkerOverlay(ObjectMarkerOverlay& overlay, const Json& json) {
  PartFinder parts(overlay);
  // Without these entries the object stands in the overlay at full size, in the middle of the slot
  // and unturned.
  overlay.sizeObjectView = PointFromJson(json["sizeObjectView"], Vec3(1));
  overlay.positionObject = PointFromJson(json["positionObject"], Zero);
  overlay.rotationObject = PointFromJson(json["rotationObject"], Zero);
  // ReturnToMarker destroys an object that has no parentMarker, so a bundle must name one if the
  // object is to outlive its stay in the overlay.
  overlay.parentMarker = parts.Object(json["parentMarker"]);
  overlay.objectToShow = parts.Objects(json["objectToShow"]);
}

}  // namespace

// The texts are the names by which bundles refer to the components, so they must stay as spelt,
// even if a class is renamed. Two are registered without a loader because their record fields
// cover all they hold.
void RegisterMarkerBehaviours() {
  RegisterBundleComponent<TriggerDisplayQuiz>("TriggerDisplayQuiz", LoadTriggerDisplayQuiz);
  RegisterBundleComponent<AnswerQuizWithMarker>("AnswerQuizWithMarker");
  RegisterBundleComponent<QuizMarkerModule>("QuizMarkerModule", LoadQuizMarkerModule);
  RegisterBundleComponent<QuizMarkerManager>("QuizMarkerManager", LoadQuizMarkerManager);
  RegisterBundleComponent<CheckExtentionMarker>("CheckExtentionMarker");
  RegisterBundleComponent<ObjectMarkerOverlay>("ObjectMarkerOverlay", LoadObjectMarkerOverlay);
}

}  // namespace Mokura::Markers
