/*
 * Copies a game's objects out of its bundle by name; a bundle that doesn't open is logged, and the
 * game then gets empty objects.
 */
#include "games/GameModels.h"

#include "core/state/Resources.h"
#include "engine/base/Logger.h"

namespace Mokura::Games {

GameModels::GameModels(App& app, const std::string& game) : app_(app) {
  auto opened = Bundle::OpenFile(Resources::Path("AssetData/games/" + game + ".mokura"));
  if (opened) {
    bundle_ = *opened;
  } else {
    Logger::Error("The game \"" + game + "\" has nothing to show: " + opened.Error());
  }
}

SceneObject& GameModels::Add(const std::string& name, SceneObject* parent) const {
  SceneObject* original = bundle_ ? bundle_->LoadObject(name) : nullptr;
  SceneObject& thing = original ? app_.Instantiate(*original, parent) : app_.CreateObject(name, parent);
  // Both kinds of object leave here alike: under the plain name and switched on.
  thing.SetName(name);
  thing.SetActive(true);
  return thing;
}

}  // namespace Mokura::Games
