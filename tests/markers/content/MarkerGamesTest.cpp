// What markers do with each other: quizzes, combinations, and objects that stay when their marker has gone.
#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/DisplayUIQuiz.h"
#include "markers/content/MarkerInteractionController.h"
#include "markers/content/ObjectMarkerOverlay.h"
#include "markers/content/QuizMarkerManager.h"

namespace Mokura::Markers {
namespace {

// There are no transitions and only one state, because the tests read the two flags and not what
// is being played.
std::shared_ptr<AnimatorTable> Reactions() {
  auto table = std::make_shared<AnimatorTable>();
  table->parameters = {{"idle"}, {"answer"}};
  table->states = {{"Still"}};
  return table;
}

class MarkerGames : public testing::Test {
 protected:
  MarkerGames() : queue(app.CreateObject("Queue").AddComponent<AssetLoaderQueue>()) {
    character.table = Reactions();
  }
  // Goes in steps of a tenth of a second, so that what runs over time gets many updates. Rounding
  // in the repeated subtraction can add a step, so the wait may last slightly longer than asked.
  void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.1f) app.Step(0.1f);
  }
  // "sad" has no flag of its own: it means that both are off. "idle" wins if both are on.
  std::string Mood() const {
    return character.GetBool("idle") ? "idle" : character.GetBool("answer") ? "glad" : "sad";
  }

  // Has to be declared before the queue and the character, since both are created in it while the
  // members are initialised.
  App app;
  AssetLoaderQueue& queue;
  Animator& character = app.CreateObject("Character").AddComponent<Animator>();
};

TEST_F(MarkerGames, AQuestionOnTheScreenWaitsForItsRightMarker) {
  SceneObject& panel = app.CreateObject("Panel");
  auto& quiz = app.CreateObject("Quiz").AddComponent<DisplayUIQuiz>();
  quiz.idQuiz = "sea";
  quiz.AnimatorTrigger = character;
  quiz.PanelQuiz = panel;
  for (const char* answer : {"whale", "gull", "crab", "seal"})
    quiz.listAnswer.emplace_back(app.CreateObject(answer));
  panel.SetActive(false);
  app.Step(0.1f);

  auto ask = [&] { Raise(ScanAREvent::ShowQuiz{"marker", "whale", "sea", "Who sings?"}); };
  ask();
  Wait(1);
  EXPECT_FALSE(panel.IsActive()) << "its marker isn't in view";
  queue.MarkerActive.Add("marker");
  ask();
  Wait(1);
  EXPECT_TRUE(panel.IsActive());
  std::string shown;
  // A blank follows each answer that can be seen, so the number of blanks is the number of
  // answers: "whale crab " has two. Of the four answers, the right one and one other are offered.
  for (auto& answer : quiz.listAnswer) shown += answer->IsActive() ? answer->Name() + " " : "";
  EXPECT_EQ(std::count(shown.begin(), shown.end(), ' '), 2) << shown;
  EXPECT_NE(shown.find("whale"), shown.npos);

  // An answer that names another quiz changes nothing, even if its text would be right here.
  Raise(ScanAREvent::AnswerQuizMarker{"whale", "another quiz"});
  EXPECT_EQ(Mood(), "idle");
  // A wrong answer closes the panel at once and the mood returns to idle within a second, but the
  // question stays open: the right answer still counts afterwards.
  Raise(ScanAREvent::AnswerQuizMarker{"gull", "sea"});
  EXPECT_EQ(Mood(), "sad");
  EXPECT_FALSE(panel.IsActive());
  Wait(1);
  EXPECT_EQ(Mood(), "idle");
  Raise(ScanAREvent::AnswerQuizMarker{"whale", "sea"});
  EXPECT_EQ(Mood(), "glad");
  Raise(ScanAREvent::AnswerQuizMarker{"gull", "sea"});
  EXPECT_EQ(Mood(), "glad") << "the question is answered";

  ask();
  Wait(1);
  ASSERT_TRUE(panel.IsActive());
  // Calls the method itself instead of raising an event, and expects the same outcome as for the
  // wrong answer above.
  quiz.CheckAnswer("gull");
  EXPECT_EQ(Mood(), "sad");
  EXPECT_FALSE(panel.IsActive());
}

// The series has right after right, wrong after wrong and a change in both directions, so a mark
// left over from the round before, or one that doesn't appear a second time, is noticed.
TEST_F(MarkerGames, EachAnswerIsMarkedAnew) {
  SceneObject& screen = AddCanvas(app.CreateObject("Screen")).Owner();
  screen.SetActive(false);
  DisplayUIQuiz& quiz = AddQuizPanel(screen);
  screen.SetActive(true);
  queue.MarkerActive.Add("marker");
  auto marks = [&] {
    std::string seen;
    for (const char* mark : {"Right", "Wrong"}) {
      // Marks are shown by their size: above half of the full scale one counts as seen. Both at
      // once would give "RightWrong" and fail.
      if (quiz.AnimatorTrigger->Owner().FindChild(mark)->LocalScale().x > 0.5f) seen += mark;
    }
    return seen;
  };
  app.Step(0.1f);
  for (const char* answer : {"Whale", "Whale", "Gull", "Gull", "Whale"}) {
    Raise(ScanAREvent::ShowQuiz{"marker", "Whale", quiz.idQuiz, "Who sings?"});
    Wait(1);
    EXPECT_EQ(marks(), "");
    quiz.CheckAnswer(answer);
    Wait(0.5f);
    EXPECT_EQ(marks(), answer == std::string("Whale") ? "Right" : "Wrong");
    // Gives the reaction time to end, so that the next round starts with neither mark.
    Wait(2);
  }
}

TEST_F(MarkerGames, SpokenQuestionsAreRepeatedUntilTheyAreAnswered) {
  auto& quiz = app.CreateObject("Quiz").AddComponent<QuizMarkerManager>([&](QuizMarkerManager& quiz) {
    quiz.idQuiz = "sea";
    quiz.animCharacter = {character};
    quiz.listAnswer = {"whale", "gull"};
    quiz.totalQuestion = 2;
    quiz.audioSource = app.CreateObject("Voice").AddComponent<AudioSource>();  // without a sound
    quiz.loadDefaultQuestionn = true;
  });
  // The step after the event lets the quiz act on the answer before the test looks at it.
  auto answer = [&](const char* text) {
    Raise(QuizMarkerEvent::TriggerAnswer{"", "sea", 7, text, "", nullptr});
    app.Step(0.1f);
  };
  answer("whale");
  EXPECT_EQ(quiz.questionCouter, 0) << "nothing was asked yet";
  Wait(1.2f);
  answer("gull");
  EXPECT_EQ(Mood(), "sad");
  // A wrong answer doesn't lead on: after the pause question 0 is active again and the character
  // is back to idle.
  Wait(5.2f);
  EXPECT_EQ(Mood(), "idle") << "it is asked again";
  EXPECT_EQ(quiz.questionActive, 0);
  answer("whale");
  EXPECT_EQ(Mood(), "glad");
  EXPECT_EQ(quiz.questionCouter, 1);
  // The counter rises with the right answer itself, while the next question becomes active only
  // after a pause.
  Wait(3.2f);
  EXPECT_EQ(quiz.questionActive, 1);
  // This was wrong for question 0 and is right for question 1, as answers are matched by their
  // position in listAnswer. The counter thus reaches totalQuestion, and no further question brings
  // the mood back to idle.
  answer("gull");
  EXPECT_EQ(quiz.questionCouter, 2);
  Wait(10);
  EXPECT_EQ(Mood(), "glad") << "the series is over";
}

TEST(MarkerInteractions, HoldForExactlyTheirSetOfMarkers) {
  using Interaction = MarkerInteractionController::MarkerInteraction;
  // The first two have the same markers in another order. The earlier entry wins, so "same pair"
  // is found in none of the cases.
  const MarkerInteractionController::InteractionDatabase database{
      {Interaction{"pair", {"a", "b"}, {"b"}}, Interaction{"same pair", {"b", "a"}, {"a"}},
       Interaction{"three", {"a", "b", "c"}, {}}}};
  struct {
    std::vector<std::string> inView;
    std::string expected;
  } const cases[] = {{{}, ""},
                     {{"a"}, ""},
                     {{"a", "b"}, "pair"},
                     {{"b", "a"}, "pair"},
                     {{"a", "c"}, ""},
                     {{"c", "b", "a"}, "three"},
                     {{"a", "b", "c", "d"}, ""}};
  for (auto& [inView, expected] : cases) {
    // The whole set has to match, in whatever order: a and c are only part of "three", and d is
    // one too many for it. Null stands for no match and is read as an empty name.
    const Interaction* found = database.GetInteraction(inView);
    EXPECT_EQ(found ? found->InteractionId : "", expected) << testing::PrintToString(inView);
  }
}

// The events come in the order in which a marker raises them; see TrackerImageTargetController.
TEST_F(MarkerGames, AnObjectStaysInTheOverlayWhileNoMarkerIsInView) {
  SceneObject &screen = app.CreateObject("PopUpParent"), &slot = app.CreateObject("Slot", &screen);
  screen.SetTag("PopUpParent");
  struct Thing {
    SceneObject *place, *object;
  };
  auto add = [&](const char* marker) {
    SceneObject& target = app.CreateObject(marker);
    target.SetTag("marker");
    target.SetPosition({5, 0, 0});
    // The place stays with the marker while the thing moves between it and the slot, so a thing's
    // parent tells where it is.
    Thing thing{&app.CreateObject("Place", &target), nullptr};
    thing.object = &app.CreateObject("Thing", thing.place);
    auto& overlay = thing.object->AddComponent<ObjectMarkerOverlay>();
    overlay.parentMarker = *thing.place;
    overlay.sizeObjectView = Vec3(3);
    return thing;
  };
  Thing ship = add("ship"), second = add("ship"), car = add("car");
  app.Step(0.1f);
  auto find = [&](const char* marker) {
    queue.MarkerActive.Add(marker);
    Raise(ScanAREvent::HideOverlayObjectMarker{marker});
  };
  // The marker is still listed while the event is handled, so the overlay has to leave it out when
  // it asks whether others are in view. With ship and car listed the ship's thing stays; with ship
  // alone it goes to the slot.
  auto lose = [&](const char* marker) {
    Raise(ScanAREvent::ShowOverlayObjectMarker{marker});
    queue.MarkerActive.Remove(marker);
  };

  find("ship");
  find("car");
  lose("ship");
  EXPECT_EQ(ship.object->Parent(), ship.place) << "the car is still in view";
  find("ship");
  lose("car");
  lose("ship");
  EXPECT_EQ(ship.object->Parent(), &slot);
  EXPECT_EQ(ship.object->LocalScale(), Vec3(3));
  EXPECT_EQ(second.object->Parent(), second.place) << "there is room for one";
  // Any marker that comes into view empties the slot, here one other than the ship's own, and the
  // thing gets its former size back.
  find("car");
  EXPECT_EQ(ship.object->Parent(), ship.place);
  EXPECT_EQ(ship.object->LocalScale(), Vec3(1));
  lose("car");
  EXPECT_EQ(car.object->Parent(), &slot);
  // Puts the thing back without a marker being found, and turns the slot off as well.
  queue.HideOverlayButton();
  EXPECT_EQ(car.object->Parent(), car.place);
  EXPECT_FALSE(slot.IsActive());
}

}  // namespace
}  // namespace Mokura::Markers
