/*
 * Checks the arithmetic of the tools without an app or a scene: which side of a block a normal
 * means, where a block is placed, which part of a texture is seen, and how addresses and times are
 * read or written. Each function gets plain values and returns plain values, so a new case is one
 * more row in a table.
 */
#include <gtest/gtest.h>

#include "devtools/bench/Placement.h"
#include "devtools/bench/AutoGeneratorExp.h"
#include "devtools/bench/GCSignParser.h"
#include "devtools/bench/TextureGenerator.h"

namespace Mokura::DevTools {
namespace {

TEST(ToolMaths, TellsTheSidesOfABlock) {
  // Rounding may leave a normal slightly short, so 0.999999 still counts as the top. 0.99 is too
  // far off and belongs to no side.
  for (auto [normal, direction] : {std::pair(Vec3(0, 0.999999f, 0), HitDirection::Top),
                                   {{0, 0.99f, 0}, HitDirection::None},
                                   {{-1, 0, 0}, HitDirection::Left},
                                   {{0, 0, 1}, HitDirection::Forward}}) {
    EXPECT_EQ(ReturnDirection(normal), direction) << normal.x << normal.y << normal.z;
  }
}

TEST(ToolMaths, PutsBlocksFlushOnBlocks) {
  using Base = PlacementAnswer::Base;
  using Shape = PlacementQuestion::Shape;
  // A different extent along each axis, so that a mix-up of axes changes the result.
  const Vec3 flat{2, 0.5f, 1};
  struct Case {
    // Names the row in the message of a failed check.
    const char* what;
    PlacementQuestion question;
    PlacementAnswer expected;
  };
  // The offset is half of what is hit plus half of what is placed, along the axis of the face: on
  // top of the flat box 0.25 + 0.5 = 0.75. From the clicked point the placed half alone counts,
  // 0.5. One box of several gives its own extent, 0.2 + 0.5 = 0.7. On a mesh the hit point picks
  // the axis, so z with a scale of 3 gives 1.5. For slopes the name of the mesh decides the tilt.
  for (const Case& c : std::vector<Case>{
           {"box on box", {.direction = HitDirection::Top, .hitScale = flat}, {Base::Block, 0.75f}},
           {"where it was clicked",
            {.direction = HitDirection::Top, .snap = false, .hitScale = flat},
            {Base::HitPoint, 0.5f}},
           {"one of several boxes",
            {.direction = HitDirection::Left, .hasSeveralBoxes = true, .hitExtent = {0.2f, 1, 1}},
            {Base::HitBox, 0.7f}},
           {"with its side", {.direction = HitDirection::Right, .sideLength = 0.4f}, {Base::Block, 0.7f}},
           {"on a leaning face", {.direction = HitDirection::None}, {Base::Block, 1}},
           {"box on a mesh's face",
            {.hit = Shape::Mesh, .hitPoint = {0, 0, 0.5f}, .scale = {1, 1, 3}},
            {Base::SnapPoint, 1.5f}},
           {"on a slope", {.hit = Shape::Mesh, .hitName = "My Triangle"}, {Base::SnapPoint, 0.5f, -45}},
           {"on another slope", {.hit = Shape::Mesh, .hitName = "prism"}, {Base::SnapPoint, 0.5f, 30}},
           {"on an unknown slope", {.hit = Shape::Mesh, .hitName = "Torus"}, {Base::SnapPoint, 1}},
           {"mesh on box",
            {.placed = Shape::Mesh, .direction = HitDirection::Top, .itemSize = {1, 0.6f, 1}},
            {Base::Block, 0.8f}},
           {"mesh on box, in front",
            {.placed = Shape::Mesh, .direction = HitDirection::Forward, .scale = Vec3(2)},
            {Base::Block, 1.5f}},
           {"mesh on mesh",
            {.hit = Shape::Mesh, .placed = Shape::Mesh, .hitPoint = {0.5f, 0, 0}, .itemSize = {0.8f, 1, 1}},
            {Base::SnapPoint, 0.4f}},
           {"on a ball", {.hit = Shape::Other}, {Base::Origin, 0}},
       }) {
    PlacementAnswer answer = Place(c.question);
    EXPECT_EQ(answer.base, c.expected.base) << c.what;
    // Sums of fractions aren't exact in floats, hence the tolerance; base and tilt are picked and
    // not summed, so they must be equal.
    EXPECT_NEAR(answer.offset, c.expected.offset, 1e-5f) << c.what;
    EXPECT_EQ(answer.tilt, c.expected.tilt) << c.what;
  }
}

TEST(ToolMaths, CutsTexturesToWhatIsSeen) {
  struct Case {
    Vec2 scale, offset;
    PixelArea expected;
  };
  // Offset and scale are shares of the picture of 100 x 80: 0.25 and 0.5 start at (25, 40), and
  // half of each side is 50 x 40. Above 1 the texture repeats, so the whole picture is seen. A
  // scale of -1 from offset 1 runs back to 0 and covers it all as well. From 0.5 the part would
  // reach 150 and is cut at 100, and from 2 nothing is left.
  for (const Case& c : std::vector<Case>{{{1, 1}, {0, 0}, {0, 0, 100, 80}},
                                         {{0.5f, 0.5f}, {0.25f, 0.5f}, {25, 40, 50, 40}},
                                         {{3, 2}, {0, 0}, {0, 0, 100, 80}},
                                         {{-1, 1}, {1, 0}, {0, 0, 100, 80}},
                                         {{1, 1}, {0.5f, 0}, {50, 0, 50, 80}},
                                         {{1, 1}, {2, 0}, {}}}) {
    EXPECT_EQ(VisiblePart(100, 80, c.scale, c.offset), c.expected) << c.scale.x << " " << c.offset.x;
  }
}

TEST(ToolMaths, ReadsSignedAddressesAndWritesTimes) {
  using Values = std::map<std::string, std::string>;
  // The text is split at each "&" and then at "=". The address therefore stays in front of the
  // first key, what follows a second "=" is dropped, and a key without "=" gets an empty value.
  EXPECT_EQ(GCSignParser::Parse("https://host/file?a=1&b=2=3&c"),
            (Values{{"https://host/file?a", "1"}, {"b", "2"}, {"c", ""}}));
  // 100.04 seconds are 1 minute, 40 seconds and 40 milliseconds, the last filled up to three
  // digits.
  EXPECT_EQ(AutoGeneratorExp::Format(100.04f), "01:40:040");
}

}  // namespace
}  // namespace Mokura::DevTools
