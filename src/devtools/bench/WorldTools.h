#pragma once
#include <functional>

#include "devtools/bench/Bench.h"

// Scenery for behaviours of library objects and games.
namespace Mokura::DevTools {

// Hears of clicks on blocks.
class BlockChoice final : public Component {
 public:
  PerLife<std::function<void(SceneObject&)>> OnChosen;
  void OnUpdate() override;
};

// For a tool with scenery of its own: the blocks are out of the way while it works.
void ClearTheGround(Bench& bench, SceneObject& tool);

void BuildWalking(Bench& bench, SceneObject& tool);
void BuildGravity(Bench& bench, SceneObject& tool);
void BuildLeavingBall(Bench& bench, SceneObject& tool);
void BuildPieces(Bench& bench, SceneObject& tool);

}  // namespace Mokura::DevTools
