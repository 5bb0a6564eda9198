/*
 * Pins down the conventions of the math helpers: the order and range of rotation angles, number
 * texts and parsing, rounding, ray casts and colours. The tests are independent of each other and
 * share only ExpectNear(). Many inputs sit where floats lose precision or a formula has no unique
 * answer, so a simpler formula may pass the plain cases and fail here.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/math/Color.h"
#include "engine/math/Geometry.h"
#include "engine/math/Math.h"

using namespace Engine;

namespace {

void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
  EXPECT_LT(glm::distance(a, b), tolerance) << a.x << " " << a.y << " " << a.z;
}

TEST(RotationTest, TurnsAboutZThenXThenYInALeftHandedFrame) {
  // Turning by 36 about x gives y = -sin 36 = -0.588 and z = cos 36 = 0.809. Turning that by -135
  // about y gives x = z = 0.809 * -0.707 = -0.572.
  ExpectNear(FromEuler({36, -135, 0}) * Forward, {-0.572f, -0.588f, -0.572f});
  ExpectNear(FromEuler({0, 90, 0}) * Forward, Right);
  ExpectNear(FromEuler({90, 0, 0}) * Forward, -Up);
  ExpectNear(FromEuler({0, 0, 90}) * Right, Up);
  // The rightmost factor acts first, hence z, then x, then y.
  ExpectNear(FromEuler({10, 20, 30}) * Right,
             FromEuler({0, 20, 0}) * FromEuler({10, 0, 0}) * FromEuler({0, 0, 30}) * Right);
}

TEST(RotationTest, AnglesReadBackInTheirRangeAndDescribeTheSameRotation) {
  ExpectNear(ToEuler(FromEuler({0, 300, 0})), {0, 300, 0});
  ExpectNear(ToEuler(FromEuler({-10, -20, -30})), {350, 340, 330});
  ExpectNear(ToEuler(FromEuler({90, 40, 0})), {90, 40, 0}, 0.05f);
  for (float x : {-90.0f, -89.99f, -89.0f, 0.0f, 45.0f, 89.7f, 89.999f, 90.0f, 135.0f}) {
    for (float y : {-170.0f, 0.0f, 33.0f, 180.0f}) {
      for (float z : {0.0f, 61.0f, 200.0f}) {
        Quaternion rotation = FromEuler({x, y, z});
        Vec3 angles = ToEuler(rotation);
        // Compares rotations and not angles, because at x = 90 the turns about y and z share an
        // axis, and many pairs of angles describe the same rotation.
        EXPECT_LT(AngleBetween(rotation, FromEuler(angles)), 0.01f) << x << " " << y << " " << z;
        for (int i = 0; i < 3; ++i) EXPECT_TRUE(angles[i] >= 0 && angles[i] < 360);
      }
    }
  }
}

TEST(RotationTest, LooksAlongAnyDirection) {
  // The vertical directions, and the last one that is almost vertical, leave little or nothing to
  // derive the right side from.
  for (Vec3 direction : {Vec3(1, 2, 3), Up, -Up, Forward, -Forward, Vec3(1e-4f, 1, 0)}) {
    ExpectNear(LookRotation(direction) * Forward, glm::normalize(direction));
  }
  ExpectNear(LookRotation({1, 1, 0}) * Right, -Forward);
  EXPECT_EQ(LookRotation(Zero), Identity);
  // Opposite directions have no single axis between them, so one has to be chosen.
  ExpectNear(FromTo(Up, -Up) * Up, -Up);
  // 0.0001 radians are 0.00573 degrees. The cosine of so small an angle rounds to 1 in a float, so
  // an arccosine would give 0.
  EXPECT_NEAR(AngleBetween(Right, Vec3(1, 0.0001f, 0)), 0.00573f, 1e-4f);
  EXPECT_NEAR(SignedAngle(Forward, Right, Up), 90, 1e-4f);
}

TEST(NumberTest, TextsAreTheSameEverywhere) {
  struct {
    // The small negative value rounds to zero and must lose its sign as well.
    double value;
    const char *shortText, *fixedText;
  } cases[] = {{0, "0", "0.000"},       {-0.0001, "0", "0.000"},
               {1, "1", "1.000"},       {-1.5, "-1.5", "-1.500"},
               {0.1f, "0.1", "0.100"},  {1234567.8916, "1234567.892", "1234567.892"},
               {100, "100", "100.000"}, {1e20, "100000000000000000000", "100000000000000000000.000"},
               {NAN, "NaN", "NaN"},     {-INFINITY, "-Infinity", "-Infinity"}};
  for (auto& test : cases) {
    EXPECT_EQ(NumberText(test.value), test.shortText);
    EXPECT_EQ(FixedNumberText(test.value, 3), test.fixedText);
  }
  EXPECT_EQ(RoundTripText(0.1f), "0.1");
}

TEST(NumberTest, ParsesWholeTextsOnly) {
  double value = 7;
  for (auto text : {"", " ", "+", "+-5", "--5", "1,5", "1 2", "abc", "0x10", "nan", "inf", "1e999", "5x"}) {
    EXPECT_FALSE(ParseNumber(text, value)) << text;
  }
  // A failed parse leaves the caller's value alone.
  EXPECT_EQ(value, 7);
  EXPECT_TRUE(ParseNumber(" +2.5e1\n", value));
  EXPECT_EQ(value, 25);
  int whole = 0;
  EXPECT_TRUE(ParseInteger("-12", whole));
  EXPECT_FALSE(ParseInteger("3.0", whole) || ParseInteger("99999999999", whole));
}

TEST(NumberTest, RoundsHalvesToEvenOrUpByStep) {
  EXPECT_EQ(RoundHalfToEven(0.5f), 0);
  EXPECT_EQ(RoundHalfToEven(1.5f), 2);
  EXPECT_EQ(RoundHalfToEven(-2.5f), -2);
  // Halves go up, also below zero: 2.5 becomes 3 and -2.5 becomes -2.
  EXPECT_EQ(RoundToStep(2.5f, 1), 3);
  EXPECT_EQ(RoundToStep(-2.5f, 1), -2);
  // Adding 0.5 to this float already rounds to 1, so taking the floor of the sum would be wrong.
  EXPECT_EQ(RoundToStep(0.49999997f, 1), 0);
  EXPECT_FLOAT_EQ(RoundToStep(0.37f, 0.25f), 0.25f);
  EXPECT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_EQ(DeltaAngle(10, 350), -20);
  // Adding 360 to so small a negative angle gives exactly 360 in a float, which is outside the
  // range.
  EXPECT_EQ(WrapAngle(-1e-8f), 0);
}

TEST(GeometryTest, RaysMeetPlanesAndBoxes) {
  // The normal is five units long on purpose: distances must not scale with it, so from height 4
  // to 1 is still 3.
  Plane floor(Up * 5.0f, {3, 1, 3});
  EXPECT_FLOAT_EQ(*floor.Cast({{0, 4, 0}, -Up}), 3);
  EXPECT_FALSE(floor.Cast({{0, 4, 0}, Up}) || floor.Cast({{0, 4, 0}, Right}));
  ExpectNear(floor.ClosestPoint({7, 9, 7}), {7, 1, 7});

  Bounds box = Bounds::FromCenter({0, 0, 5}, {2, 2, 2});
  // The box spans z from 4 to 6, so the ray enters at 4. A ray that starts inside gives 0.
  EXPECT_FLOAT_EQ(*box.Cast({Zero, Forward}), 4);
  EXPECT_FLOAT_EQ(*box.Cast({{0, 0, 5}, Forward}), 0);
  EXPECT_FALSE(box.Cast({Zero, -Forward}) || box.Cast({{2, 0, 0}, Forward}) ||
               Bounds().Cast({Zero, Forward}));
  Bounds turned = box.Transformed(Compose({1, 0, 0}, AngleAxis(45, Up), One));
  // Seen at 45 degrees, the side of 2 shows its diagonal, 2 * 1.414.
  EXPECT_NEAR(turned.Size().x, 2 * std::sqrt(2.0f), 1e-4f);
  EXPECT_TRUE(Bounds().IsEmpty() && Bounds().Transformed(Matrix4(1)).IsEmpty());
  // An empty box adds nothing, not even its position.
  box.Add(Bounds());
  EXPECT_EQ(box.Size(), Vec3(2));
}

TEST(ColorTest, ReadsTextsComparesWithToleranceAndKeepsItsHue) {
  EXPECT_EQ(ParseHtmlColor("#f00"), Color::Red);
  EXPECT_EQ(ParseHtmlColor("White"), Color::White);
  EXPECT_EQ(HtmlRgba(*ParseHtmlColor("#12345678")), "12345678");
  for (auto text : {"", "#", "#12345", "#gggggg", "nocolour", "123456"})
    EXPECT_FALSE(ParseHtmlColor(text)) << text;
  EXPECT_TRUE(Approximately(Color{0.5f, 0.5f, 0.5f}, Color{0.503f, 0.5f, 0.5f}));
  EXPECT_FALSE(Approximately(Color{0.5f, 0.5f, 0.5f}, Color{0.51f, 0.5f, 0.5f}));
  // Grey has no hue, yet must come back unchanged too.
  for (Color color : {Color{0.2f, 0.4f, 0.9f, 0.5f}, Color{0.9f, 0.1f, 0.3f, 1}, Color::Grey}) {
    EXPECT_TRUE(Approximately(FromHsv(ToHsv(color), color.a), color, 1e-5f));
  }
}

}  // namespace
