#pragma once
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

namespace Engine {

enum class LightKind { Sun, Point, Spot };
enum class LightShadows { None = 0, Hard = 1, Soft = 2 };

// Shines forward from its object. The brightest sun throws shadows.
class Light : public Component {
 public:
  LightKind kind = LightKind::Sun;
  Color color = Color::White;
  float intensity = 1;                        // 1 shows a white surface that faces the light as white
  float range = 10;                           // metres; not for the sun
  float spotAngle = 30;                       // degrees, of the whole cone
  LightShadows shadows = LightShadows::Soft;  // the sun's
  float shadowStrength = 1;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

}  // namespace Engine
