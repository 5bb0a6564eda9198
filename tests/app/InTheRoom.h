#pragma once
#include <utility>
#include <vector>

#include "app/AppDriver.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"

namespace Mokura {

// Somebody in the simulated room, whatever screen shows it.

inline SimulatedRoom& RoomOf(AppDriver& user) { return *user.app.Service<ARSession>().Room(); }

// Fingers that go from one place to another within some frames. They land and lift one after the other.
inline void MoveFingers(AppDriver& user, const std::vector<std::pair<Vec2, Vec2>>& fingers) {
  auto& input = user.app.Service<Input>();
  constexpr int steps = 10;
  for (int frame = 0; frame <= steps + int(fingers.size()); ++frame) {
    for (int i = 0; i < int(fingers.size()); ++i) {
      int step = frame - i;
      if (step < 0 || step > steps + 1) continue;
      TouchPhase phase = step == 0 ? TouchPhase::Began : step > steps ? TouchPhase::Ended : TouchPhase::Moved;
      float way = std::min(1.0f, float(step) / steps);
      input.PostTouch(i, phase, glm::mix(fingers[i].first, fingers[i].second, way));
    }
    user.app.Step(0.02f);
  }
  user.app.Run(0.1);
}

// False when the app never offers it.
inline bool PlaceProject(AppDriver& user, Vec3 at) {
  RoomOf(user).MoveCamera({0, 1.5f, 0}, at);
  user.app.Run(0.5);
  auto canPlace = [&] {
    SceneObject* button = user.app.FindObject("PlaceButton");
    return button && button->GetComponent<Button>()->interactable;
  };
  if (!user.RunUntil(canPlace)) return false;
  user.Tap(AppDriver::Middle(*user.app.FindObject("PlaceButton")->GetComponent<UIRect>()));
  user.app.Run(1);
  return true;
}

}  // namespace Mokura
