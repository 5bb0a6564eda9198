/*
 * Reads and writes the layout in which a project is a single JSON scene in a zip archive, and
 * builds projects from single scenes. Reading from an archive and converting a scene in memory
 * both end in AddScene, which wraps the scene for the project's list. JSON whose lists stand as
 * objects takes a path of its own, which fills those lists member by member after the usual
 * reading.
 */
#include "core/project/ProjectFile_V0.h"

#include "core/project/ProjectEntries.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/data/JsonFormat.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace ProjectFile_V0 {

namespace {

// The id is new with each call, so opening the same file twice gives its scene two different ids.
void AddScene(PmokLoader::PMOKData& project, GameSaveManagerPtr scene) {
  project.sceneList.scenes.push_back(
      std::make_shared<PmokLoader::SceneFile>(PmokLoader::SceneFile{NewGuid(), std::move(scene)}));
}

}  // namespace

Result<PmokLoader::PMOKDataPtr> OpenPmok(const ZipReader& archive) {
  auto project = std::make_shared<PmokLoader::PMOKData>();
  for (size_t i = 0; i < archive.Names().size(); ++i) {
    // An archive without this entry gives a project with no scenes, not a failure.
    if (LowerCase(archive.Names()[i]) != "projectdata.data") continue;
    Result<Bytes> content = archive.Read(i);
    if (!content) return content.AsFailure();
    std::string_view text = EntryText(*content);
    if (text.empty()) {
      Logger::Error("projectdata is empty");
      continue;
    }
    auto scene = std::make_shared<GameSaveManager>();
    if (Result<void> read = ReadJson(WellFormedJson(text), *scene); !read) return read.AsFailure();
    AddScene(*project, std::move(scene));
  }
  return project;
}

Result<Bytes> EncodePmok(const PmokLoader::PMOKData& project) {
  auto& scenes = project.sceneList.scenes;
  // Both are checked because the first scene's data is dereferenced below.
  if (scenes.empty() || !scenes[0]->data) return Failure{"the project has no scene to write"};
  ZipWriter archive;
  archive.Add("ProjectData.data", TextEntry(ToJson(*scenes[0]->data)));
  return archive.Write(ProjectFileLimits);
}

Result<GameSaveManagerPtr> ConvertGameSaveManagerFromJson(std::string_view text) {
  Result<Json> tree = Json::Parse(text);
  if (!tree) return tree.AsFailure();
  auto scene = std::make_shared<GameSaveManager>();
  // Text that parses but isn't an object, such as null, gives a fresh scene rather than a failure.
  if (!tree->IsObject()) return scene;
  if (Result<void> read = ReadJson(text, *scene); !read) return read.AsFailure();

  const std::pair<const char*, std::vector<std::string>*> texts[] = {
      {"materialNameObject", &scene->materialNameObject}, {"nameObject", &scene->nameObject}};
  const std::pair<const char*, std::vector<VectorValue>*> vectors[] = {
      {"positionObject", &scene->positionObject},
      {"rotationObject", &scene->rotationObject},
      {"sizeObject", &scene->sizeObject}};
  for (auto& [key, list] : texts) {
    for (auto& [index, element] : (*tree)[key].Members()) {
      std::string name = element.Write();
      // Write gives JSON, in which a text has its quotes: "Cube" goes into the list as Cube.
      std::erase(name, '"');
      list->push_back(std::move(name));
    }
  }
  for (auto& [key, list] : vectors) {
    for (auto& [index, element] : (*tree)[key].Members()) {
      // An unreadable element goes in as a default value, so that those after it keep their index
      // in the parallel lists.
      list->push_back(FromJson<VectorValue>(element.Write()).ValueOr({}));
    }
  }
  return scene;
}

PmokLoader::PMOKDataPtr ConvertGameSaveManagerToPMOK(GameSaveManagerPtr scene, const std::string& hostId,
                                                     const std::string& projectId) {
  auto project = std::make_shared<PmokLoader::PMOKData>();
  AddScene(*project, std::move(scene));
  project->metadata->projectId = projectId;
  project->metadata->hostId = hostId;
  return project;
}

}  // namespace ProjectFile_V0

}  // namespace Mokura
