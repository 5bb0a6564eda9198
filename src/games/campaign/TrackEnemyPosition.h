#pragma once
#include <optional>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIRect.h"
#include "games/campaign/CampaignEvents.h"

namespace Mokura::Games {

// Arrows at the screen's edge, towards the enemies that are out of view.
class TrackEnemyPosition final : public Component {
 public:
  std::vector<Ref<SceneObject>> trackedObject;  // each has the arrow of the same index
  Wired<UIRect> templatePosEnemy{"templatePosEnemy"};
  std::vector<Ref<UIRect>> posEnemy;
  static constexpr float minViewport = 0.1f, maxViewport = 0.9f;  // where arrows can be, in parts of the view

  // Where the arrow of an enemy stands, in parts of the view; none for one that can be seen. `viewport`:
  // where the camera sees it, z is its depth.
  static std::optional<Vec2> ArrowFor(Vec3 viewport);

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void SetTotalEnemy(const ARCollector::SetTotalEnemy& event);
  void SetEnemy(const ARCollector::SetEnemy& event);
  void RemoveEnemy(const ARCollector::RemoveEnemy& event);

  Ref<Camera> _cam;
};

}  // namespace Mokura::Games
