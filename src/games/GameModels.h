#pragma once
#include <memory>
#include <string>

#include "core/Engine.h"
#include "engine/bundles/Bundle.h"
#include "engine/scene/App.h"

namespace Mokura::Games {

// The things of one game, from its bundle among the app's resources. One that is missing is an empty object.
class GameModels {
 public:
  GameModels(App& app, const std::string& game);  // "letters"
  SceneObject& Add(const std::string& name, SceneObject* parent = nullptr) const;

 private:
  App& app_;
  std::shared_ptr<Bundle> bundle_;
};

}  // namespace Mokura::Games
