#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"
#include "games/campaign/CampaignEvents.h"

namespace Mokura::Games {

// Fills a square with pieces, without a game around them.
class GenerateObjects final : public Component {
 public:
  int nTreasures = 0, nGhost = 0;  // at the start
  Ref<SceneObject> treasure, ghost;
  int rangeGhost = 1, rangeTreasure = 1;  // half the square's width
  Ref<SceneObject> parentObjects;         // gets the pieces
  int speed = 0;

  void SpawnAllTreasures();
  void SpawnAllGhosts();
  void SpawnTreasure() { Spawn(treasure, rangeTreasure); }
  void SpawnGhost() { Spawn(ghost, rangeGhost); }
  void DestroyAllObjects();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void OnShuffleTrigger(const TreasureHuntEvent::Shuffle& event) {
    event.enemy ? SpawnGhost() : SpawnTreasure();
  }
  void OnPlay(const TreasureHuntEvent::SetPlay& event) { isPlaying_ = event.canPlay; }
  void Spawn(const Ref<SceneObject>& original, int range);

  bool isPlaying_ = true;
};

}  // namespace Mokura::Games
