#pragma once
#include <memory>
#include <string>

#include "core/project/PmokLoader.h"

namespace Mokura {

// One scene of a project in the model. Its records are shared with the project file in memory.
struct SceneInfoData {
  std::string ProjectId;  // may be empty: a scene of the current project
  std::shared_ptr<PmokLoader::SceneInfo> SceneInfo;
  GameSaveManagerPtr SceneData;
};
using SceneInfoDataPtr = std::shared_ptr<SceneInfoData>;

}  // namespace Mokura
