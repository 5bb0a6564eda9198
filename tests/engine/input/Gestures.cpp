/*
 * Drives the gesture recognizers with made-up touches, scrolls and pinches and checks which states
 * they report, and in which order. Input is posted first and takes effect when the app is stepped
 * by a frame, so several posts before one step count as simultaneous. Each recognizer added
 * through the fixture writes its state changes to a shared log, which the tests compare with the
 * expected lines and usually empty between steps. Time passes only through the frame lengths
 * given, so delays are exact and nothing really waits.
 */
#include <gtest/gtest.h>

#include "engine/device/Screen.h"
#include "engine/input/GestureHost.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

struct Owner : Component {};

// At 254 dots per inch a centimetre is 100 pixels.
class GesturesTest : public testing::Test {
 protected:
  // Must stay the first member: members are initialized in order of declaration, and the
  // references below are taken from it.
  App app;
  Input& input = app.Service<Input>();
  GestureHost& host = app.Service<GestureHost>();
  Owner& owner = CreateObject("owner").AddComponent<Owner>();
  // Holds lines such as "pan began", oldest first.
  std::vector<std::string> log;

  void SetUp() override { app.Service<Screen>().Set(1000, 1000, 254); }

  // Creates a recognizer that belongs to the owner and logs its state under the given name
  // whenever it reports an update.
  template <class Kind>
  std::shared_ptr<Kind> Add(std::string name) {
    auto gesture = host.Add<Kind>(owner);
    gesture->Updated.Subscribe(owner, [this, name](GestureRecognizer& changed) {
      // Indexed by the numeric value of GestureState, so the order here must match that
      // enumeration.
      const char* states[] = {"possible", "began", "executing", "ended", "pending", "failed"};
      std::string line = name + " " + states[int(changed.State())];
      // A state reported again in the next frame adds no line, so a long drag yields a single "pan
      // executing". Only neighbouring repeats are dropped.
      if (log.empty() || log.back() != line) log.push_back(line);
    });
    return gesture;
  }
  std::vector<std::string> TakeLog() { return std::exchange(log, {}); }

  void Frame(float seconds = 0.02f) { app.Step(seconds); }
  void Press(int id, Vec2 place) {
    input.PostTouch(id, TouchPhase::Began, place);
    Frame();
  }
  // All fingers move within one frame; a frame for each would show the recognizers a pinch as
  // separate drags.
  void Move(std::vector<std::pair<int, Vec2>> places) {
    for (auto& [id, place] : places) input.PostTouch(id, TouchPhase::Moved, place);
    Frame();
  }
  // The finger must still be down, since it is lifted from wherever its touch was last seen.
  void Lift(int id) {
    input.PostTouch(id, TouchPhase::Ended, input.FindTouch(id)->position);
    Frame();
  }
  void Tap(Vec2 place) {
    Press(0, place);
    Lift(0);
  }

  // What a hand does, with the moment of each act in seconds, seen in frames of that length.
  struct Act {
    double time;
    int finger;
    TouchPhase phase;
    Vec2 place;
  };
  // Steps frames until the time of the next act is reached, then posts it. With frames of 0.2 s,
  // acts at 0.11 and 0.15 s both arrive in the frame after 0.2 s, as on a slow device. Acts of the
  // same moment keep the order in which they were added.
  void Play(std::vector<Act> acts, double frame) {
    std::ranges::stable_sort(acts, {}, &Act::time);
    double now = 0;
    for (const Act& act : acts) {
      for (; now < act.time; now += frame) Frame(float(frame));
      input.PostTouch(act.finger, act.phase, act.place);
    }
    // Another 1.5 s lets waiting recognizers decide and keeps this play apart from the next.
    for (double end = now + 1.5; now < end; now += frame) Frame(float(frame));
  }
  // From landing to lifting; it trembles, as hands do.
  static void AddFinger(std::vector<Act>& acts, int finger, double from, double to, Vec2 place, Vec2 way,
                        TouchPhase end = TouchPhase::Ended) {
    constexpr int steps = 8;
    acts.push_back({from, finger, TouchPhase::Began, place});
    // Seven moves between landing and lifting; the odd ones are shifted by one pixel, a tenth of a
    // millimetre here.
    for (int i = 1; i < steps; ++i) {
      double part = double(i) / steps;
      acts.push_back(
          {std::lerp(from, to, part), finger, TouchPhase::Moved, place + way * float(part) + Vec2(i % 2, 0)});
    }
    acts.push_back({to, finger, end, place + way});
  }
};

using Log = std::vector<std::string>;

TEST_F(GesturesTest, TellsATapFromADrag) {
  auto pan = Add<PanGesture>("pan");
  auto tap = Add<TapGesture>("tap");
  tap->reportsBegan = true;
  tap->WaitForFailureOf(*pan);
  pan->threshold = 0.01f;

  Press(0, {500, 500});
  Move({{0, {505, 500}}});  // half a millimetre: a hand is never quite still
  Frame(2);
  Lift(0);
  // Two seconds of rest don't spoil the tap, but it ends only once the pan has failed.
  EXPECT_EQ(TakeLog(), (Log{"tap began", "pan failed", "tap ended"}));
  EXPECT_EQ(tap->StartFocus(), Vec2(500, 500));

  Press(0, {500, 500});
  Move({{0, {500, 540}}});
  Move({{0, {507, 560}}});
  // Counted from the previous move, not from the start: (507, 560) less (500, 540).
  EXPECT_EQ(pan->Delta(), Vec2(7, 20));
  app.Service<Screen>().pixelsPerPoint = 2;
  Move({{0, {511, 562}}});
  // The move of (4, 2) pixels is halved, as a point now has 2 pixels.
  EXPECT_EQ(pan->Delta(), Vec2(2, 1)) << "points";
  Lift(0);
  EXPECT_EQ(TakeLog(), (Log{"tap began", "pan began", "tap failed", "pan executing", "pan ended"}));
}

TEST_F(GesturesTest, ADragBeginsWhereTheFingerWentDownHoweverSlowTheFrame) {
  auto pan = Add<PanGesture>("pan");
  input.PostTouch(0, TouchPhase::Began, {500, 500});
  input.PostTouch(0, TouchPhase::Moved, {600, 500});
  Frame(0.2f);
  Frame(0.2f);
  EXPECT_EQ(pan->State(), GestureState::Began);
  // The start is the landing place, although the touch had already moved 100 pixels when the first
  // frame saw it.
  EXPECT_EQ(pan->StartFocus(), Vec2(500, 500));
}

TEST_F(GesturesTest, AZoomIsNoTapHoweverTheFingersLandAndLift) {
  auto pan = Add<PanGesture>("pan");
  Add<TapGesture>("plain tap");
  auto announced = Add<TapGesture>("announced tap");
  announced->reportsBegan = true;
  announced->WaitForFailureOf(*pan);
  auto twice = Add<TapGesture>("double tap");
  twice->numberOfTaps = 2;
  for (auto& recognizer :
       std::initializer_list<GestureRecognizer*>{pan.get(), announced.get(), twice.get()}) {
    recognizer->RunWithAll();
  }
  auto countTaps = [this] {
    // Matches all three tap recognizers, so their names have to end in "tap".
    auto isTap = [](const std::string& line) { return line.ends_with("tap ended"); };
    return std::ranges::count_if(TakeLog(), isTap);
  };

  for (double frame : {1 / 60.0, 0.05, 0.2}) {
    for (double landing : {0.0, 0.02, 0.07, 0.25}) {    // of the second finger, after the first one
      for (double lifting : {-0.1, -0.01, 0.0, 0.1}) {  // and after the first one was lifted
        for (Vec2 way : {Vec2(0, 0), Vec2(3, 0), Vec2(90, 0)}) {
          for (TouchPhase end : {TouchPhase::Ended, TouchPhase::Canceled}) {
            std::vector<Act> pinch;
            // The first finger lifts 0.11 s after the second lands. With a lifting of -0.1 the
            // second is therefore down for just 0.01 s, less than one frame at any of these rates.
            double lifted = landing + 0.11;
            AddFinger(pinch, 0, 0, lifted, {400, 500}, Vec2(0), end);
            AddFinger(pinch, 1, landing, lifted + lifting, {600, 500}, way);
            Play(pinch, frame);
            EXPECT_EQ(countTaps(), 0) << "frames of " << frame << " s, landing after " << landing
                                      << ", lifting after " << lifting << ", way " << way.x;
          }
        }
      }
    }
    std::vector<Act> taps;
    for (double start : {0.0, 0.25}) AddFinger(taps, 0, start, start + 0.12, {400, 500}, {3, 0});
    Play(taps, frame);
    // The plain and the announced recognizer each count both taps, which makes four, and the
    // double tap is the fifth.
    EXPECT_EQ(countTaps(), 5) << "two, and a double one; frames of " << frame << " s";
  }
}

TEST_F(GesturesTest, ATouchThatTheSystemBreaksOffIsNoTap) {
  Add<TapGesture>("tap")->reportsBegan = true;
  Press(0, {500, 500});
  input.PostTouch(0, TouchPhase::Canceled, {500, 500});
  Frame();
  // A cancelled touch leads from began to failed, never to ended.
  EXPECT_EQ(log, (Log{"tap began", "tap failed"}));
}

TEST_F(GesturesTest, HoldsATapBackWhileADoubleTapIsPossible) {
  auto once = Add<TapGesture>("once");
  auto twice = Add<TapGesture>("twice");
  twice->numberOfTaps = 2;
  once->WaitForFailureOf(*twice);

  Tap({500, 500});
  Frame(0.1f);
  // Waiting isn't logged, so the state is asked for directly.
  EXPECT_EQ(once->State(), GestureState::EndPending);
  Frame(0.5f);
  Frame();
  EXPECT_EQ(TakeLog(), (Log{"twice failed", "once ended"}));

  Frame();
  Tap({500, 500});
  Tap({510, 500});
  Frame(0.5f);
  Frame(0.5f);
  // Now the double tap succeeds, 10 pixels between the taps being close enough, and the waiting
  // single tap has to fail.
  EXPECT_EQ(TakeLog(), (Log{"twice ended", "once failed"}));
}

TEST_F(GesturesTest, MeasuresTwoFingers) {
  auto scale = Add<ScaleGesture>("scale");
  auto rotate = Add<RotateGesture>("rotate");
  scale->RunWith(*rotate);
  Press(0, {400, 500});
  Press(1, {600, 500});
  Move({{0, {350, 450}}, {1, {650, 550}}});
  Move({{0, {500, 300}}, {1, {500, 700}}});
  EXPECT_EQ(log, (Log{"scale began", "rotate began", "scale executing", "rotate executing"}));
  // The multiplier compares with the previous frame: the fingers were hypot(300, 100), about 316
  // pixels, apart and are now 400, which gives about 1.26.
  EXPECT_NEAR(scale->ScaleMultiplier(), 400 / std::hypot(300, 100), 0.001);
  // The rotation counts from the start instead: the line between the fingers went from level to
  // upright over two moves.
  EXPECT_NEAR(rotate->Rotation(), 90, 0.01);  // anticlockwise
  Lift(1);
  EXPECT_EQ(scale->State(), GestureState::Ended);
  EXPECT_EQ(scale->ScaleMultiplier(), 1);
}

TEST_F(GesturesTest, LetsOnlyOneOfTwoExcludingGesturesBegin) {
  auto pan = Add<PanGesture>("pan");
  auto scale = Add<ScaleGesture>("scale");
  pan->minimumTouches = pan->maximumTouches = 2;
  pan->RunWithAll();
  pan->Exclude(*scale);
  Press(0, {400, 500});
  Press(1, {600, 500});
  // Both fingers rise by 100 pixels and stay 200 apart, so only the pan has reason to begin.
  Move({{0, {400, 600}}, {1, {600, 600}}});
  // The distance doubles to about 400, which would start the scaling if the running pan didn't
  // exclude it.
  Move({{0, {300, 600}}, {1, {700, 610}}});
  EXPECT_EQ(TakeLog(), (Log{"pan began", "pan executing"}));
  Lift(0);
  Lift(1);
  EXPECT_EQ(TakeLog(), (Log{"pan ended", "scale failed"}));
}

TEST_F(GesturesTest, EndsAOneFingerDragWhenASecondFingerComes) {
  auto pan = Add<PanGesture>("pan");
  std::vector<bool> mistakes;
  pan->Updated.Subscribe(owner, [&](GestureRecognizer&) {
    if (pan->State() == GestureState::Ended) mistakes.push_back(pan->WasMistaken());
  });
  // The second finger comes soon after the drag began, then clearly later. Only the early one
  // marks the drag as a mistake, so that a listener can tell it from a real drag.
  for (float seconds : {0.1f, 0.5f}) {
    Press(0, {400, 500});
    Move({{0, {500, 500}}});
    Frame(seconds);
    Press(1, {600, 500});
    Lift(1);
    // The remaining finger moves on, but no new drag may begin from it.
    Move({{0, {700, 500}}});
    Lift(0);
    EXPECT_EQ(TakeLog(), (Log{"pan began", "pan ended"}));
  }
  EXPECT_EQ(mistakes, (std::vector<bool>{true, false})) << "who pinches moves the first finger already";
}

TEST_F(GesturesTest, ReportsALongPressWhileTheFingerRests) {
  Add<LongPressGesture>("press");
  Press(0, {500, 500});
  Frame(0.4f);
  // About 0.42 s have passed, which isn't long enough yet; the next frame brings it to 0.62 s.
  EXPECT_TRUE(log.empty());
  Frame(0.2f);
  Lift(0);
  EXPECT_EQ(TakeLog(), (Log{"press began", "press ended"}));
  Press(0, {500, 500});
  Move({{0, {600, 500}}});
  Frame(0.6f);
  EXPECT_EQ(TakeLog(), (Log{"press failed"}));
}

TEST_F(GesturesTest, TurnsWithOneFingerAboutACentre) {
  auto turn = Add<OneTouchRotateGesture>("turn");
  turn->Updated.Subscribe(owner, [&](GestureRecognizer&) {
    // The centre is set as soon as the gesture begins, before the next move is measured against
    // it.
    if (turn->State() == GestureState::Began) turn->SetCenter({200, 200});
  });
  Press(0, {700, 500});
  Move({{0, {300, 200}}});
  Move({{0, {200, 300}}});
  // Seen from (200, 200) the finger went from straight right to straight up.
  EXPECT_NEAR(turn->RotationDelta(), 90, 0.01);
  Lift(0);

  // Away from the middle of the screen, where nothing would turn.
  turn->FindCenter = [](Vec2 finger) { return finger - Vec2(0, 100); };
  Press(0, {700, 500});
  // This leads straight away from the screen's middle at (500, 500), but sideways past a centre
  // 100 pixels below the finger.
  Move({{0, {800, 500}}});
  EXPECT_EQ(turn->State(), GestureState::Began);
}

TEST_F(GesturesTest, TakesWheelAndTouchpadForAPinchUnlessAControlUsedThem) {
  auto scale = Add<ScaleGesture>("scale");
  float zoom = 1;
  scale->Updated.Subscribe(owner, [&](GestureRecognizer&) { zoom *= scale->ScaleMultiplier(); });
  input.PostScroll({0, 1});
  // Two seconds of frames, enough for the zoom of one wheel step to play out and the gesture to
  // end.
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_EQ(TakeLog(), (Log{"scale began", "scale executing", "scale ended"}));
  // The multipliers of all frames together make up the whole step, however it was spread over
  // them.
  EXPECT_NEAR(zoom, 1.15f, 0.001f);
  for (float spread : {1.2f, 1.25f}) input.PostPinch(spread);
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_EQ(TakeLog(), (Log{"scale began", "scale executing", "scale ended"}));
  // Two pinches posted before one frame multiply: 1.2 * 1.25 = 1.5.
  EXPECT_NEAR(zoom, 1.15f * 1.5f, 0.001f);

  // Stands in for a control that consumes the scroll during the input phase; the pinch posted with
  // it is then withheld too.
  auto control = app.On(Phase::Input, [&] { input.UseScroll(); });
  input.PostScroll({0, 1});
  input.PostPinch(1.2f);
  Frame();
  EXPECT_TRUE(log.empty());
}

TEST_F(GesturesTest, RecognizesASwipeThatIsOverWithinAFrame) {
  auto swipe = Add<SwipeGesture>("swipe");
  input.PostTouch(0, TouchPhase::Began, {500, 500});
  input.PostTouch(0, TouchPhase::Ended, {510, 200});
  Frame();
  Frame();
  EXPECT_EQ(log, (Log{"swipe ended"}));
  // The direction is the main axis: (10, -300) counts as straight down.
  EXPECT_EQ(swipe->Direction(), Vec2(0, -1));
}

TEST_F(GesturesTest, LeavesTouchesToControlsUnlessTheyLetThemPass) {
  Add<TapGesture>("below");
  auto above = Add<TapGesture>("above");
  above->takesTouchesOnControls = true;
  above->RunWithAll();
  SceneObject& control = CreateObject("PassThroughPanel");
  // Plays the part of the user interface: it marks a touch as lying on the control in the frame in
  // which it lands.
  auto ui = app.On(Phase::Input, [&] {
    Touch* touch = input.FindTouch(0);
    if (!touch || touch->phase != TouchPhase::Began) return;
    touch->isOnControl = true;
    touch->element = control;
  });

  Tap({1, 1});
  EXPECT_EQ(TakeLog(), (Log{"above ended"}));
  // False lets the touch through to gestures below; an empty result leaves the decision to the
  // host.
  host.DoesControlKeepTouch = [](SceneObject& object) -> std::optional<bool> {
    if (object.Name().starts_with("PassThrough")) return false;
    return {};
  };
  Frame();
  Tap({1, 1});
  EXPECT_EQ(TakeLog(), (Log{"below ended", "above ended"}));
}

TEST_F(GesturesTest, EndsWithItsOwner) {
  Add<TapGesture>("tap");
  // The recognizer was added for this owner, so later taps must leave no trace in the log.
  Destroy(owner);
  Frame();
  Tap({1, 1});
  EXPECT_TRUE(log.empty());
}

}  // namespace
}  // namespace Engine
