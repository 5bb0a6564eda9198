#pragma once
#include <string>
#include <vector>

#include "core/project/PmokLoader.h"

namespace Mokura {

// A project as the servers have it, for a LocalService's folder.
struct SampleProject {
  std::string id = "welcome";
  std::string owner = "local-user";
  std::string name = "Welcome";
  PmokLoader::PMOKData data;

  SampleProject();  // one scene with a greeting

  GameSaveManager& Scene() { return *data.sceneList.scenes.front()->data; }
  void Place(const std::string& objectId);  // a 3D object; its package is up to the caller

  void Write(const std::string& folder);  // the record and the project file
};

}  // namespace Mokura
