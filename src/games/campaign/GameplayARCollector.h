#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "games/campaign/GameRound.h"
#include "interactions/library_objects/PlacementReactions.h"

namespace Mokura::Games {

// How a campaign's event wants the collector, as its server says it. Distances are units, counted from the
// player.
struct CollectorGameplayContent {
  int total_coin = 0;
  float coin_spawn_time = 60;  // seconds until a coin is somewhere else
  int total_enemy = 0;
  float playtime = 0;  // seconds
  float range_spawn_enemy_max_x = 300, range_spawn_enemy_max_y = 100, range_spawn_enemy_max_z = 300,
        range_spawn_enemy_min_y = 30;
  float range_spawn_coin_max_x = 150, range_spawn_coin_max_y = 50, range_spawn_coin_max_z = 150,
        range_spawn_coin_min_y = 30;
  float distance_enemy_with_player = 150, distance_coin_with_player = 80;
  std::string session;
  float speed_enemy = 0.4f;  // units a second
  int point_plus = 30, point_minus = -5;
  RECORD_FIELDS(total_coin, coin_spawn_time, total_enemy, playtime, range_spawn_enemy_max_x,
                range_spawn_enemy_max_y, range_spawn_enemy_max_z, range_spawn_enemy_min_y,
                range_spawn_coin_max_x, range_spawn_coin_max_y, range_spawn_coin_max_z,
                range_spawn_coin_min_y, distance_enemy_with_player, distance_coin_with_player, session,
                speed_enemy, point_plus, point_minus)
};

// The AR collector: coins at all heights, and ghosts that come from farther away.
class GameplayARCollector final : public GameRound {
 public:
  std::string eventName;          // the campaign's
  std::string minimumAppVersion;  // digits and dots
  Wired<Interactions::ResetARTrigger> resetARTrigger{"resetARTrigger"};
  std::vector<Ref<SceneObject>> coin, enemy;
  Wired<SceneObject> minVersionNotif{"minVersionNotif"}, countDownPlayPanel{"countDownPlayPanel"};
  Wired<SceneObject> timePanel{"timePanel"}, scorePanel{"scorePanel"}, checkARPanel{"checkARPanel"};
  Wired<SceneObject> placeHolderObject{"placeHolderObject"};  // sleeps there before the game; the first enemy
  Wired<Button> resetARButton{"resetARButton"}, startGameButton{"startGameButton"},
      updateAppButton{"updateAppButton"}, exitGameNotSupportButton{"exitGameNotSupportButton"},
      exitGameButton{"exitGameButton"}, submitFormButton{"submitFormButton"},
      cancelSubmitFormButton{"cancelSubmitFormButton"}, closeNotifFormData{"closeNotifFormData"},
      playGameButton{"playGameButton"}, retryGameButton{"retryGameButton"},
      finishGameButton{"finishGameButton"};

  void InitializeGame(const std::string& gameData, bool playImmediate);
  Routine PlayGame();
  void StartGame();
  void Retry();
  void UpdateApp();

  // Between these and the player lies at least `distance`, as far as the ranges allow it.
  static Vec3 DrawOffset(Vec3 range, float minHeight, float distance);

  void OnComponentCreated() override;

 protected:
  std::string FormKey(const char* field) const override { return field + eventName; }
  void AfterForm() override { AskForGame(false); }
  std::string TimeText() const override;
  void TellScore() override;
  void SpawnPiece(bool isEnemy) override;
  void SetPlaying(bool isPlaying) override;

 private:
  void AskForGame(bool playImmediate);

  CollectorGameplayContent settings_;
  bool firstPlaceEnemy_ = false;
};

}  // namespace Mokura::Games
