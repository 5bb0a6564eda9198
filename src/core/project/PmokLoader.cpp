/*
 * Reads and writes project files and keeps a loaded project's object list and save time up to
 * date. Bytes are opened as a zip archive and handed to ProjectFile_V1; for writing, the version
 * number chooses the encoder. Failures travel as Result, and OpenPmok turns them and exceptions
 * into a callback or a log entry.
 */
#include "core/project/PmokLoader.h"

#include <algorithm>
#include <unordered_set>

#include "core/project/NameUtility.h"
#include "core/project/ProjectEntries.h"
#include "core/project/ProjectFile_V0.h"
#include "core/project/ProjectFile_V1.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

std::shared_ptr<PmokLoader::SceneFile> PmokLoader::SceneList::GetSceneFileWithFileId(
    const std::string& id) const {
  auto found = std::find_if(scenes.begin(), scenes.end(), [&](auto& scene) { return scene->fileId == id; });
  return found == scenes.end() ? nullptr : *found;
}

// Adds the inventory ids of all scenes' 3D objects to the list, each once and in the order found;
// entries already there stay, even when no scene uses them. Laptops ending in "_id003" and
// "_id004" give one entry.
void PmokLoader::PMOKData::PopulateObjectList() {
  if (!objectList) objectList = std::make_shared<ObjectList>();
  std::unordered_set<std::string> known(objectList->objects.begin(), objectList->objects.end());
  for (auto& scene : sceneList.scenes) {
    if (!scene->data) continue;
    for (auto& object : scene->data->object3DData) {
      try {
        std::string id = NameUtility::ExtractInventoryId(object->nameObject);
        // The set gets a copy before the id is moved into the list, so the order of the two steps
        // matters.
        if (known.insert(id).second) objectList->objects.push_back(std::move(id));
      } catch (const NameUtility::NameLimitException& failure) {
        Logger::Error(failure.what());  // one odd name must not keep the project from being saved
      }
    }
  }
}

void PmokLoader::PMOKData::UpdateSaveTime(const std::string& time) {
  for (auto& scene : sceneList.scenes) {
    if (scene->data) scene->data->SaveTime = time;
  }
}

Result<void> PmokLoader::PMOKData::CheckVersion() const {
  if (pmokversion >= 0 && pmokversion <= DefaultPMOKVersion) return {};
  return Failure{"File version unrecognizable. Try to update the app. Version found:" +
                 std::to_string(pmokversion)};
}

// A project without scripts can be edited, since all_of is true for an empty list. "Main.lua"
// beside another script needs at least one "__S_" file.
bool PmokLoader::PMOKData::CanBeEdited() const {
  auto isOfThisEditor = [](auto& script) { return script->fileId.starts_with("__S_"); };
  auto isMain = [](auto& script) { return script->fileId == "Main.lua"; };
  return std::ranges::any_of(scriptList.files, isOfThisEditor) ||
         std::ranges::all_of(scriptList.files, isMain);
}

Result<PmokLoader::PMOKDataPtr> PmokLoader::Read(ByteView file) {
  auto archive = ZipReader::Open(file, ProjectFileLimits);
  return archive ? ProjectFile_V1::OpenPmok(*archive) : archive.AsFailure();
}

void PmokLoader::OpenPmok(ByteView file, const std::function<void(PMOKDataPtr)>& OnFinished,
                          const std::function<void(const std::string&)>& OnError) {
  std::string problem;
  try {
    auto project = Read(file);
    // OnFinished runs inside the try, so a std::exception it throws is reported as a problem too.
    if (project) return OnFinished(*project);
    problem = project.Error();
  } catch (const std::exception& failure) {
    problem = failure.what();
  }
  if (OnError) {
    OnError(problem);
  } else {
    Logger::Error("The project file could not be opened: " + problem);
  }
}

Result<Bytes> PmokLoader::EncodePmok(int version, PMOKData& input) {
  if (version <= 0) return ProjectFile_V0::EncodePmok(input);
  // Versions 1 and 2 are both written as ProjectFile_V1::PMOKVersion.
  if (version <= 2) return ProjectFile_V1::EncodePmok(input, ProjectFile_V1::PMOKVersion);
  std::string problem = "File version " + std::to_string(version) + " is not yet supported";
  Logger::Error(problem);
  return Failure{problem};
}

Result<void> PmokLoader::CreatePmok(int version, PMOKData& input, const std::string& path) {
  auto file = EncodePmok(version, input);
  // The file is encoded completely first, so a failure there leaves whatever is at `path`
  // untouched.
  return file ? Files::Write(path, *file) : file.AsFailure();
}

}  // namespace Mokura
