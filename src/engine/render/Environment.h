#pragma once
#include "engine/render/Texture.h"

namespace Engine {

class App;

// What cameras show where nothing stands.
struct Sky {
  enum class Kind { Gradient, Picture, Plain };
  Kind kind = Kind::Gradient;
  Color top{0.36f, 0.58f, 0.86f};
  Color horizon{0.86f, 0.91f, 0.95f};
  Color ground{0.74f, 0.76f, 0.78f};
  TexturePtr picture;  // all around: its middle column lies ahead (+z), its top row straight up
  float rotation = 0;  // of the picture, degrees about the vertical

  bool operator==(const Sky&) const = default;
};

// The light that comes from everywhere.
struct AmbientLight {
  // Unless the sky itself gives the light.
  Color above{0.63f, 0.69f, 0.78f};
  Color around{0.60f, 0.61f, 0.63f};
  Color below{0.42f, 0.40f, 0.38f};
  bool comesFromSky = false;
  float intensity = 1;

  bool operator==(const AmbientLight&) const = default;
};

// The surroundings of the scene; an app service.
class Environment {
 public:
  explicit Environment(App&) {}
  Sky sky;
  AmbientLight ambient;
};

}  // namespace Engine
