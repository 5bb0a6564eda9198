#pragma once
#include "engine/scene/App.h"
#include "engine/ui/Button.h"
#include "games/campaign/GameRound.h"

namespace Mokura::Games {

// How a campaign wants the treasure hunt, as its server says it.
struct TarvoGameplayContent {
  int coffee = 0;               // treasures
  float coffee_spawn_time = 0;  // seconds until one is somewhere else
  int enemy = 0;
  float playtime = 0;                                   // seconds
  float range_spawn_coffee = 0, range_spawn_enemy = 0;  // half the width of the square around the player
  std::string session;
  float speed_enemy = 0;  // units a second
  int point_plus = 0, point_minus = 0;
  RECORD_FIELDS(coffee, coffee_spawn_time, enemy, playtime, range_spawn_coffee, range_spawn_enemy, session,
                speed_enemy, point_plus, point_minus)
};

// The treasure hunt: treasures and ghosts all around the player. Its start begins the first round, so it
// sleeps until the player wants to play.
class Gameplay final : public GameRound {
 public:
  Wired<SceneObject> treasure{"treasure"}, ghost{"ghost"};

  void InitializeGame(const std::string& gameData);
  void Retry();

  void OnFirstFrame() override { StartRoutine(Begin()); }
  static void DescribeOperations(OperationTable& table) {
    GameRound::DescribeOperations(table);
    table.Add("Retry", &Gameplay::Retry);
  }

 protected:
  std::string FormKey(const char* field) const override { return std::string(field) + "Tarvo"; }
  std::string TimeText() const override;
  void TellScore() override;
  void SpawnPiece(bool enemy) override;

 private:
  Routine Begin();
  void AskForGame();

  TarvoGameplayContent settings_;
  Vec3 cameraPosition_{0};  // when the round began
};

// Lets players in who are where the campaign takes place.
class CheckGame final : public Component {
 public:
  bool canPlay = false;
  Wired<Button> buttonStart{"buttonStart"}, buttonA{"buttonA"}, buttonB{"buttonB"}, buttonC{"buttonC"};
  Wired<Label> status{"status"};

  void PlayGame();
  void DisableCheck() { Destroy(*this); }

  void OnFirstFrame() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("PlayGame", &CheckGame::PlayGame);
    table.Add("DisableCheck", &CheckGame::DisableCheck);
  }
};

}  // namespace Mokura::Games
