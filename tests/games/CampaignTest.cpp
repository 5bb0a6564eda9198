/*
 * Plays two campaign games as a player would, from the form over the introduction to the end of a
 * round, in a simulated room. Open builds a scene and waits for the room; Press and the functions
 * based on it go through the screens, and WalkInto takes the camera through a piece. The tests
 * hand the settings to InitializeGame themselves, and the score then shows which pieces were
 * touched. The last two tests check geometry alone and need no scene.
 */
#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/TaskPool.h"
#include "engine/ui/TestScreen.h"
#include "games/campaign/CampaignScenes.h"
#include "games/campaign/Gameplay.h"
#include "games/campaign/GameplayARCollector.h"
#include "games/campaign/ObjectScript.h"
#include "games/campaign/TrackEnemyPosition.h"
#include "support/TemporaryHome.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Games {

namespace {

// Named before TestScreen among the bases: they are built in order and destroyed in reverse, so
// the home is there before the app and outlives it.
struct EmptyDevice {
  TemporaryHome home;
};

// A player in the simulated room, or rather far above it, where no wall is in the way. Nobody answers for the
// campaign's server, so that each test says what the settings are.
class Campaign : public EmptyDevice, public TestScreen {
 protected:
  // The backend and the room's device are in place before the scene is loaded, and the camera can
  // be moved only once the session has a device. The runs around the wait give the app frames
  // before and after the room is read.
  void Open(const char* name, void (*build)(AppScene&)) {
    RandomSource().seed(1);  // with others, two pieces may lie so close together that one walks into both
    SceneObject& services = app.CreateObject("Services");
    services.AddComponent<Backend>();
    app.KeepAcrossScenes(services);
    app.Service<ARSession>().UseDevice(std::make_unique<SimulatedRoom>(MOKURA_RESOURCES "/Room/room.glb"));
    app.RegisterScene(name, build);
    app.LoadScene(name);
    StandAt(start);
    app.Run(0.1);
    app.Service<TaskPool>().WaitUntilIdle();  // reads the room
    app.Run(0.5);
  }
  void StandAt(Vec3 place) { app.Service<ARSession>().Room()->MoveCamera(place, place + Forward); }
  // Clicks the first button labelled so and gives the app 0.7 seconds to react. Without one, FAIL
  // leaves only this function and the test goes on.
  void Press(const std::string& text) {
    for (Label* label : app.FindComponents<Label>()) {
      Button* button = label->Owner().GetComponentInParent<Button>();
      if (!button || label->text != text) continue;
      button->Click();
      return app.Run(0.7);
    }
    FAIL() << "no button \"" << text << "\"";
  }
  void FillIn(GameRound& game, const std::string& email, const std::string& number) {
    game.inputName->SetText("Mina");
    game.inputEmail->SetText(email);
    game.inputTelp->SetText(number);
    Press("Next");
  }
  void ReadIntroduction() {
    Press("Next");
    Press("Next");
    Press("Go!");
  }
  std::vector<ObjectScript*> Pieces(bool areEnemies) {
    std::vector<ObjectScript*> pieces = app.FindComponents<ObjectScript>();
    std::erase_if(pieces, [=](auto* piece) { return piece->enemy != areEnemies; });
    return pieces;
  }
  void WalkInto(ObjectScript& piece) {
    // One metre before the piece and facing it, so that holding the key leads through it. Scene
    // units are divided by unitsPerMetreInAR because StandAt takes metres. Afterwards the player
    // waits 100 metres above the start, away from the pieces.
    StandAt(piece.Owner().Position() / Viewer::unitsPerMetreInAR - Forward);
    app.Run(0.1);
    auto& input = app.Service<Input>();
    input.PostKey({.key = "w"}, true);
    app.Run(0.7);
    input.PostKey({.key = "w"}, false);
    StandAt(start + Vec3(0, 100, 0));
    app.Run(0.1);
  }
  static constexpr Vec3 start{25, 100, 0};  // metres
};

const char* const hunt =
    R"({"coffee": 3, "coffee_spawn_time": 500, "enemy": 1, "playtime": 45, "range_spawn_coffee": 400,
  "range_spawn_enemy": 900, "session": "s", "speed_enemy": 0, "point_plus": 10, "point_minus": -15})";
const char* const collection = R"({"total_coin": 2, "coin_spawn_time": 500, "total_enemy": 2, "playtime": 65,
  "range_spawn_enemy_max_x": 300, "range_spawn_enemy_max_y": 9, "range_spawn_enemy_max_z": 300,
  "range_spawn_enemy_min_y": 0, "range_spawn_coin_max_x": 90, "range_spawn_coin_max_y": 9,
  "range_spawn_coin_max_z": 90, "range_spawn_coin_min_y": 0, "distance_enemy_with_player": 150,
  "distance_coin_with_player": 40, "session": "s", "speed_enemy": 0, "point_plus": 30, "point_minus": -5})";

}  // namespace

TEST_F(Campaign, TreasureHuntFromTheFormToTheSecondRound) {
  Open("TreasureHunt", BuildTreasureHunt);
  auto& game = *app.FindComponent<Gameplay>();
  Press("Start");
  FillIn(game, "nobody", "0812");
  EXPECT_EQ(game.checkFormMessage->text, "Mohon isi email dengan benar");
  auto isMarked = [](const TextInput& input) {
    return input.GetComponent<RoundedRect>()->outline == CurrentTheme().danger;
  };
  EXPECT_TRUE(isMarked(*game.inputEmail) && !isMarked(*game.inputName));
  // Qualified, since the Press of Campaign, which looks for a button, hides the one for keys.
  TestScreen::Press("Escape");
  EXPECT_FALSE(game.checkForm->IsActive());
  EXPECT_TRUE(game.form->IsActive()) << "only the message goes";
  FillIn(game, "mina@home.org", "0812345");
  EXPECT_EQ(game.checkFormMessage->text, "Mohon isi nomor telepon dengan benar");
  EXPECT_TRUE(isMarked(*game.inputTelp) && !isMarked(*game.inputEmail));
  Press("OK");
  FillIn(game, "mina@home.org", "08123456");
  EXPECT_EQ(app.Service<Preferences>().GetText("telpTarvo"), "08123456") << "what was corrected counts";
  Press("Play");
  ReadIntroduction();

  // The second round uses the same objects, so score, clock and pieces must begin anew. The score
  // goes from 0 to 10, from 10 - 15 to 0, and to 10 again.
  for (int round = 0; round < 2; ++round) {
    SCOPED_TRACE(round);
    game.InitializeGame(hunt);
    EXPECT_EQ(game.scoreText->text, "0");
    EXPECT_EQ(game.clock->fillAmount, 1);
    app.Run(0.1);
    ASSERT_EQ(Pieces(false).size(), 3u);
    WalkInto(*Pieces(false)[0]);
    EXPECT_EQ(game.scoreText->text, "10");
    EXPECT_EQ(Pieces(false).size(), 3u) << "there is another one elsewhere";
    WalkInto(*Pieces(true)[0]);
    EXPECT_EQ(game.scoreText->text, "0") << "never below";
    WalkInto(*Pieces(false)[0]);
    app.Run(45);
    ASSERT_TRUE(game.Finished->IsActive());
    EXPECT_EQ(game.finalScore->text, "10");
    WalkInto(*Pieces(false)[0]);
    EXPECT_EQ(game.score, 10) << "the time is up";
    Press("Again");
    EXPECT_TRUE(Pieces(false).empty());
  }
}

TEST_F(Campaign, CollectorWaitsForItsSettingsAndKeepsPiecesAtADistance) {
  Open("ARCollector", BuildARCollector);
  auto& game = *app.FindComponent<GameplayARCollector>();
  Press("Start");
  FillIn(game, "mina@home.org", "08123456");
  EXPECT_EQ(app.Service<Preferences>().GetText("usernameToyfair"), "Mina");
  EXPECT_FALSE(game.playGameButton->interactable);
  game.InitializeGame(collection, false);
  Press("Play");
  ReadIntroduction();
  EXPECT_TRUE(game.countDownPlayPanel->IsActive());
  app.Run(3);
  // 65 seconds are 01:05, so the minute stays visible for the first five seconds.
  EXPECT_EQ(game.time->text.substr(0, 3), "01:");
  for (ObjectScript* coin : Pieces(false)) {
    EXPECT_GT(glm::distance(coin->Owner().Position(), start * Viewer::unitsPerMetreInAR), 40)
        << "from where the player is now";
  }
  ASSERT_EQ(Pieces(true).size(), 2u);
  int arrows = 0;
  for (auto& arrow : app.FindComponent<TrackEnemyPosition>()->posEnemy) arrows += arrow->Owner().IsActive();
  EXPECT_LE(arrows, 2);

  // A piece with two colliders, both of which the player touches.
  ObjectScript& coin = *Pieces(false)[0];
  // Two touches of one coin must count once, 30 and not 60; the enemy then takes 5.
  coin.Owner().AddComponent<SphereCollider>().isTrigger = true;
  app.Run(0.1);
  WalkInto(coin);
  EXPECT_EQ(game.score, 30);
  WalkInto(*Pieces(true)[0]);
  EXPECT_EQ(game.score, 25);
  EXPECT_EQ(Pieces(true).size(), 2u);
  app.Run(66);
  EXPECT_EQ(game.time->text, "00:00");
  EXPECT_TRUE(game.Finished->IsActive());
}

TEST(CampaignPlaces, ADistanceOutOfReachGivesTheFarthestPlace) {
  // No place within ten on each axis is 1000 away; the farthest corner lies at the root of 300,
  // about 17.32, which the upper limit just admits.
  Vec3 offset = GameplayARCollector::DrawOffset({10, 10, 10}, 0, 1000);
  EXPECT_GT(glm::length(offset), 8);
  EXPECT_LE(glm::length(offset), 17.4f);
}

TEST(CampaignPlaces, ArrowsShowOnlyForWhatIsOutOfView) {
  // Between 0 and 1 a place is in view, so 0.99 needs no arrow. Others are held between 0.1 and
  // 0.9: 1.4 becomes 0.9 and -2 becomes 0.1. Behind the camera, at a negative z, the sides are
  // swapped, so 0.3 leads to the right edge.
  struct {
    Vec3 viewport;
    std::optional<Vec2> arrow;
  } const cases[] = {{{0.5f, 0.5f, 3}, {}},
                     {{0.99f, 0.01f, 3}, {}},
                     {{1.4f, 0.5f, 3}, Vec2(0.9f, 0.5f)},
                     {{-2, 7, 3}, Vec2(0.1f, 0.9f)},
                     {{0.3f, 0.5f, -3}, Vec2(0.9f, 0.5f)}};
  for (auto& [viewport, arrow] : cases)
    EXPECT_EQ(TrackEnemyPosition::ArrowFor(viewport), arrow) << viewport.x;
}

}  // namespace Mokura::Games
