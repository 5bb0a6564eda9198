/*
 * Checks that the points of several faces become one line, in the order of the faces.
 */
#include "editor/resting/LineSquareRenderer.h"

#include "editor/EditorScreen.h"

namespace Mokura::Editor {

TEST_F(EditorScreen, ALineRunsThroughAllPoints) {
  auto& object = app.CreateObject("Outline");
  auto& line = object.AddComponent<LineRenderer>();
  auto& outline = object.AddComponent<LineSquareRenderer>();
  std::vector<Vec3> places{{1, 0, 0}, {1, 1, 0}, {0, 1, 2}};
  outline.faceData.resize(2);
  for (size_t i = 0; i < places.size(); ++i) {
    SceneObject& point = app.CreateObject("Point");
    point.SetPosition(places[i]);
    // The first two points go to face 0 and the third to face 1, as 2 / 2 is 1.
    outline.faceData[i / 2].facePoints.push_back(point);
  }
  Frame();
  EXPECT_EQ(line.points, places);
}

}  // namespace Mokura::Editor
