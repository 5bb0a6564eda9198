/*
 * Tests animation from the bottom up: the value of one track, the wrapping of time in a clip, then
 * ClipPlayer and Animator moving a real object. The fixture has a root with a child "arm", and
 * Slide() makes clips that move this child along x, so its position tells which clip plays, how
 * far it is and how strongly it is blended. Time passes only through app.Step and app.Run, which
 * makes the expected numbers exact.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

// Moves the child "arm" from x = `from` to x = `to`.
ClipPtr Slide(std::string name, float from, float to, float length = 1, WrapMode mode = WrapMode::Default) {
  AnimationClip clip{.name = std::move(name), .length = length, .wrapMode = mode};
  // The path has to match the name of the child in Animated. With `from` equal to `to` the arm
  // stands still, which makes a state or a blend easy to read.
  clip.tracks.push_back(
      {.path = "arm", .times = {0, length}, .values = {Vec4(from, 0, 0, 0), Vec4(to, 0, 0, 0)}});
  return std::make_shared<AnimationClip>(clip);
}

struct Animated : testing::Test {
  // Has to come first, because the references below are initialised from it.
  App app;
  SceneObject& root = app.CreateObject("root");
  SceneObject& arm = app.CreateObject("arm", &root);
  float ArmX() const { return arm.LocalPosition().x; }
};

using ClipPlayerTest = Animated;
using AnimatorTest = Animated;

}  // namespace

TEST(ClipTrack, InterpolatesByItsKind) {
  // Outside its keys a track holds the nearest value. At 2.5 it is (2.5 - 1) / 2 = 0.75 of the way
  // from 0 to 4, hence 3.
  ClipTrack track{.times = {1, 3}, .values = {Vec4(0), Vec4(4)}};
  EXPECT_EQ(track.At(0).x, 0);
  EXPECT_FLOAT_EQ(track.At(2.5f).x, 3);
  EXPECT_EQ(track.At(9).x, 4);
  track.interpolation = ClipTrack::Interpolation::Step;
  EXPECT_EQ(track.At(2.9f).x, 0);
  track.interpolation = ClipTrack::Interpolation::Cubic;
  // Cubic tracks hold three values for each key: slope in, value, slope out. The slope between the
  // keys is 4 / 2 = 2, so the curve is the same line as before.
  track.values = {Vec4(0), Vec4(0), Vec4(2), Vec4(2), Vec4(4), Vec4(0)};  // slopes of a straight line
  EXPECT_FLOAT_EQ(track.At(2.5f).x, 3);

  Quaternion quarter = AngleAxis(90, Up);
  // The second key is negated, which is the same rotation. Mixed without regard to the sign, the
  // middle would be 135 degrees the other way instead of 45.
  ClipTrack turn{.property = ClipTrack::Property::Rotation,
                 .times = {0, 1},
                 .values = {Vec4(0, 0, 0, 1), -Vec4(quarter.x, quarter.y, quarter.z, quarter.w)}};
  Vec4 half = turn.At(0.5f);
  EXPECT_NEAR(AngleBetween(Quaternion(half.w, half.x, half.y, half.z), AngleAxis(45, Up)), 0, 0.01f);
}

TEST(AnimationClip, WrapsTime) {
  AnimationClip clip{.length = 2};
  struct Case {
    WrapMode mode;
    float time, inside;
  };
  // PingPong has a period of twice the length: 3 is one second into the way back, so 1, and 4.5 is
  // half a second into the next round.
  for (Case c : {Case{WrapMode::Once, 3, 2}, Case{WrapMode::Loop, 5, 1}, Case{WrapMode::Loop, -0.5f, 1.5f},
                 Case{WrapMode::PingPong, 3, 1}, Case{WrapMode::PingPong, 4.5f, 0.5f},
                 Case{WrapMode::ClampForever, 9, 2}}) {
    EXPECT_FLOAT_EQ(clip.TimeInside(c.time, c.mode), c.inside) << int(c.mode) << " at " << c.time;
  }
}

TEST_F(ClipPlayerTest, PlaysTheDefaultClipAndStopsAtItsEnd) {
  auto& player = root.AddComponent<ClipPlayer>();
  player.AddClip(Slide("Walk", 0, 10));
  app.Step(0.5f);
  EXPECT_FLOAT_EQ(ArmX(), 5);
  EXPECT_TRUE(player.IsPlaying("Walk"));
  app.Run(1);
  EXPECT_FLOAT_EQ(ArmX(), 10);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_FALSE(player.Play("Fly"));
}

TEST_F(ClipPlayerTest, FadesFromOneClipToAnother) {
  auto& player = root.AddComponent<ClipPlayer>();
  player.wrapMode = WrapMode::Loop;
  player.AddClip(Slide("Left", -4, -4));
  player.AddClip(Slide("Right", 4, 4));
  app.Step(0.1f);
  ASSERT_TRUE(player.CrossFade("Right", 0.4f));
  // A quarter of the fade has passed: -4 * 0.75 + 4 * 0.25 = -2.
  app.Step(0.1f);
  EXPECT_NEAR(ArmX(), -2, 1e-4);
  app.Run(0.5);
  EXPECT_FLOAT_EQ(ArmX(), 4);
  EXPECT_FALSE(player.IsPlaying("Left"));
}

TEST_F(ClipPlayerTest, ShowsTheFirstPoseWithoutAFrame) {
  auto& player = root.AddComponent<ClipPlayer>();
  player.playAutomatically = false;
  player.AddClip(Slide("Walk", 3, 10));
  player.Play("Walk");
  player.Find("Walk")->SetNormalizedTime(0);
  // Applies the pose at once, without a step of the app, and Stop() leaves it in place.
  player.Sample();
  player.Stop();
  EXPECT_FLOAT_EQ(ArmX(), 3);
}

TEST_F(ClipPlayerTest, ACopyMovesItsOwnObjects) {
  root.AddComponent<ClipPlayer>().AddClip(Slide("Walk", 0, 10));
  app.Step(0.1f);
  SceneObject& copy = app.Instantiate(root);
  // Only the copy is set ahead: it reaches 0.5 + 0.1 and so x = 6, while the original reaches 0.2
  // and x = 2.
  copy.GetComponent<ClipPlayer>()->Find("Walk")->time = 0.5f;
  app.Step(0.1f);
  EXPECT_NEAR(ArmX(), 2, 1e-4);
  EXPECT_NEAR(copy.FindChild("arm")->LocalPosition().x, 6, 1e-4);
}

TEST_F(AnimatorTest, FollowsItsTable) {
  auto& animator = root.AddComponent<Animator>([](Animator& made) {
    // Hit returns to Idle without a condition, once its clip has ended. The empty source name lets
    // the last transition start from Idle too.
    made.table = std::make_shared<AnimatorTable>(AnimatorTable{
        .parameters = {{"hit", AnimatorTable::Trigger}, {"speed", AnimatorTable::Float, 1}},
        .states = {{"Idle", Slide("Idle", 0, 0)}, {"Hit", Slide("Hit", 5, 5)}, {"Run", Slide("Run", 9, 9)}},
        .transitions = {{"Idle", "Hit", {{"hit"}}, 0},
                        {"Hit", "Idle", {}, 0, true},
                        {"", "Run", {{"speed", AnimatorTable::IsGreater, 2}}, 0}}});
  });
  app.Step(0.1f);
  EXPECT_EQ(animator.CurrentState(), "Idle");
  animator.SetTrigger("hit");
  app.Step(0.1f);
  EXPECT_EQ(animator.CurrentState(), "Hit");
  EXPECT_FLOAT_EQ(ArmX(), 5);
  app.Run(1.2);  // back at its end, and the trigger is used up
  EXPECT_EQ(animator.CurrentState(), "Idle");

  animator.SetFloat("speed", 3);
  app.Step(0.1f);
  EXPECT_EQ(animator.CurrentState(), "Run");
  // The parameters have to go back as well: with speed still at 3 the animator would leave Idle
  // for Run again.
  animator.Rebind();
  EXPECT_EQ(animator.CurrentState(), "Idle");
  EXPECT_EQ(animator.GetFloat("speed"), 1);
  animator.Play("Hit");
  EXPECT_EQ(animator.CurrentState(), "Hit");
  EXPECT_TRUE(animator.HasParameter("hit"));
  // Setting an unknown name must not create the parameter.
  animator.SetBool("missing", true);
  EXPECT_FALSE(animator.HasParameter("missing"));
}
