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
  Color ground{0.62f, 0.62f, 0.62f};
  TexturePtr picture;  // all around: its middle column lies ahead (+z), its top row straight up
  float rotation = 0;  // of the picture, degrees about the vertical
};

// The light that comes from everywhere.
struct AmbientLight {
  // Unless the sky itself gives the light.
  Color above{0.80f, 0.86f, 0.95f};
  Color around{0.72f, 0.74f, 0.77f};
  Color below{0.46f, 0.44f, 0.42f};
  bool comesFromSky = false;
  float intensity = 1;
};

// The surroundings of the scene; an app service.
class Environment {
 public:
  explicit Environment(App&) {}
  Sky sky;
  AmbientLight ambient;
};

}  // namespace Engine
