/*
 * Draws letters with a simulated finger and checks which strokes are accepted, then checks the
 * curve that smooths them. The fixture opens the book on the desk and leaves a bare page; Draw
 * turns places on the page into touches through the tracing camera, and the accepted strokes are
 * found again as objects with the line tag. Counting these tells whether a stroke was kept, while
 * FarthestFrom tells whether it lies where it was drawn. The SmoothCurve tests work on plain
 * points without an app.
 */
#include <cmath>

#include "engine/ui/TestScreen.h"
#include "games/letters/LetterDesk.h"
#include "games/letters/LetterShapes.h"
#include "games/letters/LetterTracing.h"
#include "games/letters/SmoothCurve.h"
#include "games/letters/TopPanelManager.h"
#include "interactions/sounds/SoundManager.h"
#include "support/TemporaryHome.h"

namespace Mokura::Games {

namespace {

struct DeviceWithHome {
  TemporaryHome home;
};

class Letters : public DeviceWithHome, public TestScreen {
 protected:
  // The size of the screen is set before the scene is built, and the book is tapped where the
  // desk's camera shows it. Tutorial and veil are then switched off by hand, so that each test
  // begins on the page itself.
  Letters() {
    app.Service<Screen>().Set(390, 844, 160);
    app.RegisterScene("LetterTracing", BuildLetterTracing);
    app.LoadScene("LetterTracing");
    app.Run(0.2);
    desk = app.FindComponent<LetterDesk>();
    Tap(Vec2(desk->eye->WorldToScreen(desk->book->Position())));
    app.Run(0.2);
    desk->gamePanel->FindChild("Tutorial")->SetActive(false);
    desk->gamePanel->FindChild("Veil")->SetActive(false);
    Frame();
  }
  TracingHandler& Game() { return *desk->game; }
  Vec2 PointOf(Vec2 place) { return Vec2(Game().tracingCamera->WorldToScreen({place, 0})); }
  // A finger over the page.
  void Draw(const std::vector<Vec2>& path, bool lifts = true) {
    Down(PointOf(path[0]));
    for (Vec2 place : path) Move(PointOf(place));
    if (lifts) Up(PointOf(path.back()));
    Frame();
  }
  std::vector<Vec2> Stroke(int letter, int stroke) { return LetterShapes()[letter].strokes[stroke].Path(); }
  int Lines() { return int(app.FindAllWithTag(TracingTags::Line).size()); }
  // Of all points of the newest line.
  float FarthestFrom(const std::vector<Vec2>& path) {
    // The nearest piece of the path counts for each point, and of these distances the largest:
    // 0.05 and 0.2 give 0.2. Parts of the path without a line go unnoticed.
    float farthest = 0;
    for (Vec2 point : app.FindAllWithTag(TracingTags::Line).back()->GetComponent<LineRenderer>()->points) {
      float distance = INFINITY;
      for (size_t i = 1; i < path.size(); ++i) {
        distance = std::min(distance, DistanceToLine(point, path[i - 1], path[i]));
      }
      farthest = std::max(farthest, distance);
    }
    return farthest;
  }
  void Choose(int letter) {
    desk->ChooseLetter(letter);
    Frame();
  }
  Ref<LetterDesk> desk;
};

// Indices into LetterShapes, so the order must be that of the shapes there.
enum Name { A, B, SmallI, Alif, Ba, Ta };

}  // namespace

TEST_F(Letters, EachIsDoneWhenItsStrokesWereDrawnAndTheyStayWhereTheyWere) {
  for (int letter = 0; letter < int(LetterShapes().size()); ++letter) {
    SCOPED_TRACE(LetterShapes()[letter].name);
    Choose(letter);
    for (int stroke = 0; stroke < int(LetterShapes()[letter].strokes.size()); ++stroke) {
      ASSERT_FALSE(Game().IsLetterDone());
      Draw(Stroke(letter, stroke));
      EXPECT_EQ(Lines(), stroke + 1);
      EXPECT_LT(FarthestFrom(Stroke(letter, stroke)), 0.12f);
    }
    EXPECT_TRUE(Game().IsLetterDone());
    EXPECT_TRUE(Game().objectToShow[0]->IsActive());
  }
}

TEST_F(Letters, HaveNoMusicForThoseWhoSwitchedItOff) {
  using Interactions::SoundManager;
  TopPanelManager::Instance->ToggleBGM(false);
  Destroy(SoundManager::Instance->Owner());  // as after a new start of the app
  // With the old sound manager gone, the silence after loading has to come from what was stored.
  app.LoadScene("LetterTracing");
  app.Run(0.2);
  EXPECT_EQ(SoundManager::Instance->BGMAudioSource->volume, 0);
  app.FindComponent<TopPanelManager>(true)->ToggleBGM(true);
  EXPECT_GT(SoundManager::Instance->BGMAudioSource->volume, 0);
}

TEST_F(Letters, AWrongStrokeVanishesAndTheNextOneCounts) {
  auto reversed = [&](int stroke) {
    auto path = Stroke(A, stroke);
    return std::vector<Vec2>(path.rbegin(), path.rend());
  };
  // Stroke 0 remains due after every failure: if one of them moved the letter on, the last drawing
  // would be a wrong stroke.
  Choose(A);
  Draw(reversed(0));
  EXPECT_EQ(Lines(), 0) << "the wrong way round";
  Draw(Stroke(A, 1));
  EXPECT_EQ(Lines(), 0) << "too early";
  auto astray = Stroke(A, 0);
  astray[5] = {3.5f, 3.5f};
  Draw(astray);
  EXPECT_EQ(Lines(), 0) << "off the letter";
  Draw({{-1.6f, -1}, {-1.3f, 0}, {-1, 1}});
  EXPECT_EQ(Lines(), 0) << "it begins on no number";
  Draw(Stroke(A, 0));
  EXPECT_EQ(Lines(), 1);
}

TEST_F(Letters, ASecondFingerEndsAStrokeAndJoinsNothingToTheNext) {
  Choose(Alif);
  auto path = Stroke(Alif, 0);
  // Only the first eight points, with the finger still down when finger 7 arrives. Both lift
  // before the whole stroke is drawn, which must then count by itself.
  Draw({path.begin(), path.begin() + 8}, false);
  app.Service<Input>().PostTouch(7, TouchPhase::Began, {200, 500});
  Frame();
  EXPECT_EQ(Lines(), 0);
  app.Service<Input>().PostTouch(7, TouchPhase::Ended, {200, 500});
  Up(PointOf(path.back()));
  Frame();
  Draw(path);
  EXPECT_TRUE(Game().IsLetterDone());
}

TEST_F(Letters, WhoHasHeardAllCardsFindsBlocksOnTheDesk) {
  for (int card : {0, 1}) Game().CheckHijaiyahTap(card);
  desk->CloseBook();
  EXPECT_FALSE(Game().objectHijaiyah[0]->IsActive());
  desk->OpenBook();
  for (int card : {0, 1, 2}) Game().CheckHijaiyahTap(card);
  Choose(Ba);
  desk->CloseBook();
  EXPECT_TRUE(Game().objectHijaiyah[0]->IsActive());
}

TEST(SmoothCurve, IsTheBezierCurveOfItsPoints) {
  auto line = SmoothCurve::MakeSmoothCurve({{0, 0, 0}, {19, 0, 0}}, 10);
  ASSERT_EQ(line.size(), 20u);
  for (int i = 0; i < 20; ++i) EXPECT_NEAR(line[i].x, float(i), 1e-4f);
  // The smoothness is rounded to the even neighbour, then multiplied by the number of points: 2.5
  // gives 2 * 2 = 4, and 3.5 gives 4 * 2 = 8.
  EXPECT_EQ(SmoothCurve::MakeSmoothCurve({{0, 0, 0}, {1, 0, 0}}, 2.5f).size(), 4u);
  EXPECT_EQ(SmoothCurve::MakeSmoothCurve({{0, 0, 0}, {1, 0, 0}}, 3.5f).size(), 8u);

  std::vector<Vec3> points;
  // Forty points make a curve of degree 39, and 39!, about 2e46, is more than a float can hold.
  for (int i = 0; i < 40; ++i) points.emplace_back(i, std::sin(float(i)), 0);
  auto curve = SmoothCurve::MakeSmoothCurve(points, 1);
  for (size_t i = 0; i < curve.size(); ++i) {
    auto rest = points;  // halving again and again gives the same
    float t = float(i) / float(curve.size() - 1);
    for (size_t left = rest.size() - 1; left > 0; --left) {
      for (size_t j = 0; j < left; ++j) rest[j] = glm::mix(rest[j], rest[j + 1], t);
    }
    EXPECT_LT(glm::distance(curve[i], rest[0]), 1e-3f) << i;
  }
}

TEST(SmoothCurve, MakesAStrokeAsItWasMeant) {
  std::vector<Vec3> wobbling, missed;
  for (int i = 0; i <= 60; ++i) wobbling.emplace_back(float(i) * 0.12f, i % 2 ? 0.05f : -0.05f, 5);
  auto straight = SmoothCurve::SmoothStroke(wobbling);
  EXPECT_EQ(straight.front(), wobbling.front());
  EXPECT_EQ(straight.back(), wobbling.back());
  for (Vec3 point : straight) EXPECT_LE(std::abs(point.y), 0.051f);
  for (size_t i = 6; i + 6 < straight.size(); ++i) EXPECT_NEAR(straight[i].y, 0, 0.03f) << i;

  // Who looks at the letter before going on, and again at the end, leaves no spike there.
  std::vector<Vec3> waiting(40, {0.02f, 0.1f, 5});
  waiting.front() = {0, 0, 5};
  for (int i = 1; i <= 60; ++i) waiting.emplace_back(float(i) * 0.12f, 0, 5);
  waiting.insert(waiting.end(), 40, {7.22f, 0.1f, 5});
  auto calm = SmoothCurve::SmoothStroke(waiting);
  for (size_t i = 1; i < calm.size(); ++i) EXPECT_GT(calm[i].x, calm[i - 1].x) << i;

  // Seven points, one radian apart on the unit circle. Straight lines between them would come as
  // near as cos(0.5) = 0.88 to the centre, outside the tolerance of 0.08.
  for (int i = 0; i <= 6; ++i) missed.emplace_back(std::cos(float(i)), std::sin(float(i)), 5);
  for (Vec3 point : SmoothCurve::SmoothStroke(missed)) EXPECT_NEAR(glm::length(Vec2(point)), 1, 0.08f);
}

}  // namespace Mokura::Games
