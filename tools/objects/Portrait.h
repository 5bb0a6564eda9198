#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/images/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/HeadlessContext.h"
#include "engine/scene/App.h"

// Draws objects as the object library shows them: from the front and a little above, in soft light, over
// nothing but their own shadow.
class PortraitStudio {
 public:
  static constexpr int edge = 256;  // pixels

  // Throws when the machine can't draw. Nothing else may stand in the app's scene while it draws.
  PortraitStudio(Engine::App& app, const std::string& shaderFolder);

  // Of an inactive object.
  Engine::Picture Draw(Engine::SceneObject& object);

 private:
  void Aim(const std::vector<Engine::Vec3>& points, const Engine::Bounds& bounds);
  Engine::Picture Photograph();
  Engine::Picture DrawShadow(Engine::SceneObject& object, const Engine::Bounds& bounds);

  Engine::App& app_;
  std::shared_ptr<Engine::HeadlessContext> context_;
  Engine::Camera& camera_;
};
