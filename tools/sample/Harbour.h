#pragma once
#include <functional>
#include <string>
#include <vector>

#include "ToyModel.h"
#include "backend/records/AppMarkers.h"
#include "core/project/PmokLoader.h"

namespace Mokura {

// The sample project: a toy harbour from morning to night.
namespace Harbour {

inline const char* const projectId = AppMarkers::harbour;

// By object id.
using Toys = std::vector<std::pair<std::string, ToyModel>>;
Toys MakeToys();

// The scenes with all their records and the scripts of that folder.
PmokLoader::PMOKData MakeProject(const std::string& scriptFolder);
// Makes an object that is no toy, by its id; null for an unknown one.
using Maker = std::function<Engine::SceneObject*(const std::string& id)>;
void DrawThumbnails(PmokLoader::PMOKData& project, const Toys& toys, const std::string& resources,
                    const Maker& makeOther = {});
// The first scene, for the home page and to be printed.
Engine::Picture DrawPoster(const PmokLoader::PMOKData& project, const Toys& toys,
                           const std::string& resources, int width, int height, const Maker& makeOther = {});

// "app://little-harbour/music.ogg"
inline std::string MediaAddress(const std::string& file) {
  return std::string("app://") + projectId + "/" + file;
}

}  // namespace Harbour

}  // namespace Mokura
