/*
 * Draws a numbered annotation point and counts pixels by colour to check its size on the screen
 * and its look behind an obstacle. The camera is placed, two seconds pass so that the point can
 * adapt, and then the picture is taken.
 */
#include <gtest/gtest.h>

#include "engine/render/Stage.h"
#include "engine/text/Fonts.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/annotations/AnnotationPoint.h"

namespace Mokura {

// Pixels of the marker, of its number and of what shows pale.
struct Seen {
  int marker = 0, white = 0, pale = 0;
};

TEST(AnnotationPictureTest, ANumberedPointIsSeenFromAnyDistanceAndPaleBehindThings) {
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  Stage stage(800, 800, MOKURA_RESOURCES "/shaders");
  RegisterSceneObjectTemplates(stage.app);
  stage.camera->clearMode = ClearMode::Color;
  stage.camera->background = Color::Black;
  auto& point =
      *Instantiate(*stage.app.LoadTemplate("AnnotationPointTemplate")).GetComponent<AnnotationPoint>();
  point.SetColor(Color::Red, false);
  point.SetNumber("8", false);
  auto look = [&](float distance) {
    stage.Look({0, 0, -distance}, Zero);
    stage.app.Run(2);
    Picture picture = stage.Draw();
    Seen seen;
    for (int y = 0; y < 800; ++y) {
      for (int x = 0; x < 800; ++x) {
        Color color = picture.At(x, y);
        // Pure red counts as marker alone, while a dimmed red such as (0.6, 0.3, 0.3) counts as
        // pale. The black background and the black cube count as nothing.
        seen.marker += color.r > 0.95f && color.g < 0.05f;
        seen.white += color.g > 0.7f;
        seen.pale += color.r > color.g + 0.15f && color.g > 0.1f && color.r < 0.9f;
      }
    }
    return seen;
  };

  Seen near = look(2), far = look(40);
  EXPECT_GT(near.marker, 50);
  EXPECT_GT(near.white, 20);
  // Twenty times the distance would leave 1/400 of the area if the point didn't grow.
  EXPECT_NEAR(far.marker, near.marker, near.marker * 0.15);
  stage.Add(Shapes::Cube(), Painted(Color::Black, 0, 0, "Unlit/Color"), {0, 0, -5}, Vec3(5));
  Seen hidden = look(40);
  EXPECT_EQ(hidden.marker, 0);
  EXPECT_GT(hidden.pale, near.marker / 2);
}

}  // namespace Mokura
