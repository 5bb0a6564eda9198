/*
 * Fills a square around the parent with copies of two originals. The first frame spawns the
 * starting amounts, and after that each shuffle event adds one piece, a ghost or a treasure by the
 * event's flag. Both kinds go through Spawn, which hands the current play state to the copy.
 */
#include "games/campaign/GenerateObjects.h"

#include "core/events/EventManager.h"
#include "engine/math/Random.h"
#include "games/campaign/ObjectScript.h"

namespace Mokura::Games {

void GenerateObjects::OnFirstFrame() {
  SpawnAllTreasures();
  SpawnAllGhosts();
  Listen(*this, &GenerateObjects::OnShuffleTrigger);
  Listen(*this, &GenerateObjects::OnPlay);
}

void GenerateObjects::SpawnAllTreasures() {
  for (int i = 0; i < nTreasures; ++i) SpawnTreasure();
}

void GenerateObjects::SpawnAllGhosts() {
  for (int i = 0; i < nGhost; ++i) SpawnGhost();
}

void GenerateObjects::Spawn(const Ref<SceneObject>& original, int range) {
  if (!original || !parentObjects) return;
  // Whole steps only: a range of 3 draws from 0 to 5 and so gives -3 to 2; the upper border itself
  // is left out.
  auto draw = [range] { return float(RandomIndex(size_t(2 * range)) - range); };
  float x = draw(), z = draw();
  SceneObject& piece = Instantiate(*original, &*parentObjects);
  piece.SetLocalRotation(Identity);
  piece.SetLocalPosition({x, 0, z});
  // The copy wasn't there to hear the last SetPlay event, so one spawned during a pause would move
  // and count without this.
  if (auto* script = piece.GetComponent<ObjectScript>()) script->playing = isPlaying_;
  piece.SetActive(true);
}

void GenerateObjects::DestroyAllObjects() {
  if (!parentObjects) return;
  for (SceneObject* piece : parentObjects->Children()) Destroy(*piece);
}

void GenerateObjects::DescribeOperations(OperationTable& table) {
  table.Add("SpawnAllTreasures", &GenerateObjects::SpawnAllTreasures);
  table.Add("SpawnAllGhosts", &GenerateObjects::SpawnAllGhosts);
  table.Add("SpawnTreasure", &GenerateObjects::SpawnTreasure);
  table.Add("SpawnGhost", &GenerateObjects::SpawnGhost);
  table.Add("DestroyAllObjects", &GenerateObjects::DestroyAllObjects);
}

}  // namespace Mokura::Games
