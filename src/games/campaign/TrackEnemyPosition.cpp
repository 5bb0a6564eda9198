/*
 * Points arrows from the edge of the view to tracked enemies that the camera doesn't see. Events
 * fill two lists, the arrows copied from a template and the enemies, and OnUpdate pairs them by
 * index on every frame. An enemy beyond the number of arrows stays in the list without one, until
 * an earlier enemy leaves and the rest move up.
 */
#include "games/campaign/TrackEnemyPosition.h"

#include <algorithm>
#include <cmath>

#include "core/events/EventManager.h"
#include "engine/scene/App.h"

namespace Mokura::Games {

void TrackEnemyPosition::OnFirstFrame() {
  Listen(*this, &TrackEnemyPosition::SetEnemy);
  Listen(*this, &TrackEnemyPosition::RemoveEnemy);
  Listen(*this, &TrackEnemyPosition::SetTotalEnemy);
  templatePosEnemy->Owner().SetActive(false);
}

void TrackEnemyPosition::SetTotalEnemy(const ARCollector::SetTotalEnemy& event) {
  SceneObject& original = templatePosEnemy->Owner();
  // Adds to the arrows that are there already, so a second event enlarges the pool.
  for (int i = 0; i < event.totalEnemy; ++i) {
    SceneObject& arrow = Instantiate(original, original.Parent());
    arrow.SetActive(false);
    posEnemy.emplace_back(*arrow.GetComponent<UIRect>());
  }
}

void TrackEnemyPosition::SetEnemy(const ARCollector::SetEnemy& event) {
  if (!event.enemy ||
      std::ranges::find(trackedObject, event.enemy, &Ref<SceneObject>::Get) != trackedObject.end())
    return;
  trackedObject.emplace_back(*event.enemy);
}

void TrackEnemyPosition::RemoveEnemy(const ARCollector::RemoveEnemy& event) {
  std::erase_if(trackedObject, [&](auto& tracked) { return tracked.Get() == event.enemy; });
}

std::optional<Vec2> TrackEnemyPosition::ArrowFor(Vec3 viewport) {
  bool isBehind = viewport.z < 0;
  bool isOutside = viewport.x < 0 || viewport.x > 1 || viewport.y < 0 || viewport.y > 1;
  if (!isBehind && !isOutside) return {};
  Vec2 place = glm::clamp(Vec2(viewport), Vec2(minViewport), Vec2(maxViewport));
  // Behind the camera the arrow goes to the right edge whatever x says: (0.3, 0.5, -2) gives (0.9,
  // 0.5).
  if (isBehind) place.x = maxViewport;
  return place;
}

void TrackEnemyPosition::OnUpdate() {
  // Enemies can be destroyed without an event. They must go first, because the loop below uses the
  // entries without a check.
  std::erase_if(trackedObject, [](auto& tracked) { return !tracked; });
  if (!_cam) _cam = Camera::Main(GetApp());
  for (size_t i = 0; i < posEnemy.size(); ++i) {
    if (!posEnemy[i]) continue;
    std::optional<Vec2> place;
    if (i < trackedObject.size() && trackedObject[i]->IsActive() && _cam) {
      place = ArrowFor(_cam->WorldToViewport(trackedObject[i]->Position()));
    }
    posEnemy[i]->Owner().SetActive(place.has_value());
    if (!place) continue;
    posEnemy[i]->SetAnchors(*place, *place);
    Vec2 way = *place - Vec2(0.5f);
    // An angle of 0 is up. At (0.9, 0.5) the way is (0.4, 0), and atan2(-0.4, 0) is -90 degrees: a
    // turn to the right.
    posEnemy[i]->Owner().SetLocalEulerAngles({0, 0, ToDegrees(std::atan2(-way.x, way.y))});
  }
}

}  // namespace Mokura::Games
