#pragma once
#include <memory>
#include <string>

#include "ToyModel.h"
#include "engine/images/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/HeadlessContext.h"
#include "engine/scene/App.h"

namespace Mokura {

// An empty place with a camera and a light, where toys are filmed. One at a time.
class Studio {
 public:
  // Throws when the machine can't draw.
  Studio(const std::string& resources, int width, int height);

  Engine::SceneObject& Show(const ToyModel& toy);
  Engine::SceneObject& ShowText(const std::string& text, float depth, Engine::MaterialPtr material);
  // Holds a toy at that moment of a clip.
  static void Pose(Engine::SceneObject& toy, const std::string& clip, float time);
  Engine::Picture Draw();

 private:
  std::shared_ptr<Engine::HeadlessContext> context_;
  Engine::App app_;

 public:
  Engine::Camera& camera;
  Engine::SceneObject& light;
};

}  // namespace Mokura
