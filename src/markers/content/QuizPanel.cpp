/*
 * Builds a quiz with two answers: a sheet at the top with the question and the buttons, and in the
 * middle two discs, a tick and a cross, that pop up as the reaction. A button calls CheckAnswer on
 * the quiz with its own word. Which disc appears is decided by two animator parameters, "idle" and
 * "answer". The names "Right" and "Wrong" tie the discs, the clips and the states together, so
 * they have to change together.
 */
#include "engine/ui/Widgets.h"
#include "interactions/sounds/RegisterSounds.h"
#include "markers/content/DisplayUIQuiz.h"

namespace Mokura::Markers {

namespace {

// Pops up, stays for a moment and goes.
ClipPtr MakeClip(const char* shown) {
  auto clip = std::make_shared<AnimationClip>();
  clip->name = *shown ? shown : "Idle";
  clip->length = 2;
  clip->wrapMode = WrapMode::Once;
  // Every clip sets the scale of both discs, so one that was still showing goes when the other's
  // clip starts. An empty name matches neither, which leaves both at zero.
  for (const char* part : {"Right", "Wrong"}) {
    ClipTrack& track = clip->tracks.emplace_back();
    track.path = part;
    track.property = ClipTrack::Property::Scale;
    if (std::string_view(shown) == part) {
      // Grows past its size to 1.2 at 0.16 s, settles at 1 by 0.26 s, holds until 1.7 s and is
      // gone at 1.9 s, just inside the clip's length of 2.
      track.times = {0, 0.16f, 0.26f, 1.7f, 1.9f};
      track.values = {Vec4(0), Vec4(1.2f), Vec4(1), Vec4(1), Vec4(0)};
    } else {
      track.times = {0};
      track.values = {Vec4(0)};
    }
  }
  return clip;
}

std::shared_ptr<const AnimatorTable> MakeReactions() {
  auto table = std::make_shared<AnimatorTable>();
  table->parameters = {{"idle", AnimatorTable::Bool, 1}, {"answer"}};
  table->states = {{"Idle", MakeClip("")}, {"Right", MakeClip("Right")}, {"Wrong", MakeClip("Wrong")}};
  // The three cases exclude each other. While "idle" is set, as at the start, no disc shows; once
  // it is cleared, "answer" chooses Right if set and Wrong if not.
  AnimatorTable::Condition isOver{"idle"}, hasAnswer{"idle", AnimatorTable::IsNotSet};
  table->transitions = {{"", "Idle", {isOver}, 0, true},
                        {"", "Right", {hasAnswer, {"answer"}}, 0},
                        {"", "Wrong", {hasAnswer, {"answer", AnimatorTable::IsNotSet}}, 0}};
  return table;
}

void AddReaction(SceneObject& parent, const char* name, Icon icon, Color color) {
  constexpr float size = 112;
  UIRect& place = AddElement(parent, name).Pin(Anchor::Center, Vec2(size));
  auto& disc = place.Owner().AddComponent<RoundedRect>();
  disc.color = color;
  // Half of the side, 56 of 112, turns the square into a circle.
  disc.radius = size / 2;
  disc.shadow = CurrentTheme().shadowBlur;
  // The disc is there even at scale zero and lies in the middle of the screen, so it mustn't take
  // touches.
  disc.catchesTouches = false;
  Image& mark = AddIcon(disc, icon, size * 0.55f);
  mark.Frame().Pin(Anchor::Center, Vec2(size * 0.55f));
  mark.color = Color::White;
  place.Owner().SetLocalScale(Zero);
}

Animator& AddReactions(SceneObject& controls) {
  SceneObject& reactions = AddElement(controls, "Reactions").Fill().Owner();
  AddReaction(reactions, "Right", Icon::Check, Color(0.16f, 0.64f, 0.39f));
  AddReaction(reactions, "Wrong", Icon::Close, CurrentTheme().danger);
  auto& animator = reactions.AddComponent<Animator>();
  animator.table = MakeReactions();
  return animator;
}

}  // namespace

DisplayUIQuiz& AddQuizPanel(SceneObject& controls) {
  SceneObject& object = AddElement(controls, "Quiz").Fill().Owner();
  auto& quiz = object.AddComponent<DisplayUIQuiz>();
  quiz.idQuiz = "harbour";
  quiz.AnimatorTrigger = AddReactions(object);
  quiz.answerAudioTrue = object.AddComponent<AudioSource>();
  auto cheer = Interactions::LoadClips(Json::Array({"Sounds/SFX/cheer"}));
  // Without a clip the source stays silent and the quiz still works.
  if (!cheer.empty()) quiz.answerAudioTrue->SetClip(cheer.front());

  constexpr float belowTheButtons = 132;
  VerticalLayout& sheet = AddPanel(object, "Question");
  sheet.Frame().Pin(Anchor::Top, {340, 0}, {0, -belowTheButtons}).FitContent(false, true).StayInParent(16);
  quiz.PanelQuiz = sheet.Owner();
  quiz.questionText = AddLabel(sheet, "", TextLook::Heading);
  quiz.questionText->alignment = TextAlignment::Center;
  HorizontalLayout& answers = AddRow(sheet);
  for (const char* answer : {"Whale", "Gull"}) {
    Button& button = AddButton(answers, answer, ButtonLook::Quiet);
    button.Owner().SetName(answer);
    button.Frame().Grow();
    // The same word is the button's label, its object's name and the answer that is checked.
    button.OnClick.Add(quiz, "CheckAnswer", std::string(answer));
    quiz.listAnswer.emplace_back(button.Owner());
  }
  Label& hint = AddLabel(sheet, "Tap the answer, or show its print", TextLook::Small);
  hint.alignment = TextAlignment::Center;
  sheet.Owner().SetActive(false);
  return quiz;
}

}  // namespace Mokura::Markers
