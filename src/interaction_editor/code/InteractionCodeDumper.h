#pragma once
#include <string>

#include "core/project/SceneProjectDataManager.h"

namespace Mokura::InteractionEditor {

// Writes all scripts of the current project into a folder and takes them back from there, for those who work
// on them with other tools.
class InteractionCodeDumper final : public Component {
 public:
  Signal<> OnImported;  // the project has other scripts now; its program hasn't started with them yet

  void Construct(SceneProjectDataManager& projectDataManager) { projectDataManager_ = projectDataManager; }

  // The texts in the folder, without those of its folders, take the place of all scripts; none does when one
  // can't be read, or there is none. A path that is no folder changes nothing. The result names the places
  // where scripts are no Lua: these come in all the same.
  Result<std::string> ImportFolder(const std::string& path);
  Result<std::string> ReimportLastImportedFolder() { return ImportFolder(lastImportedFolderPath_); }
  const std::string& LastImportedFolder() const { return lastImportedFolderPath_; }
  Result<void> ExportFolder(const std::string& path);

 private:
  Ref<SceneProjectDataManager> projectDataManager_;
  std::string lastImportedFolderPath_;
};

}  // namespace Mokura::InteractionEditor
