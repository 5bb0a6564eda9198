/*
 * Builds a small project in memory, one scene holding one greeting, and writes it as a project
 * file plus a JSON record that carry the same id and owner. Callers may change the fields and add
 * objects first; Write then reads the final state.
 */
#include "support/local_service/SampleProject.h"

#include <stdexcept>

#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

// Turns a failed result into an exception, so Write ends at the first failure: without a project
// file no record is written.
void Check(const Result<void>& result) {
  if (!result) throw std::runtime_error(result.Error());
}

}  // namespace

SampleProject::SampleProject() {
  auto scene = std::make_shared<PmokLoader::SceneFile>();
  scene->fileId = NewGuid();
  scene->data = std::make_shared<GameSaveManager>();
  auto& text = *scene->data->worldTextData.emplace_back();
  text.uid = NewGuid();
  text.text = "Hello!";
  text.color = "3D6BFF";
  text.position = {"0", "1", "0"};  // above the ground
  text.rotation = {"0", "180", "0"};
  text.scale = {"1", "1", "1"};

  auto info = std::make_shared<PmokLoader::SceneInfo>();
  info->fileId = scene->fileId;
  info->sceneAlias = "Scene 1";
  data.sceneSettings->sceneInfos.push_back(info);
  data.sceneList.scenes.push_back(scene);
  data.pmokversion = PmokLoader::DefaultPMOKVersion;
}

void SampleProject::Place(const std::string& objectId) {
  auto& object = *Scene().object3DData.emplace_back();
  object.uid = NewGuid();
  object.nameObject = objectId;
  object.scale = {"1", "1", "1"};
}

void SampleProject::Write(const std::string& folder) {
  // The ids are copied only now because callers may change `id` and `owner` after construction.
  // Metadata, both paths and the record must agree on them.
  data.metadata->projectId = id;
  data.metadata->hostId = owner;
  data.PopulateObjectList();
  Check(PmokLoader::CreatePmok(data.pmokversion, data,
                               folder + "/storage/UserProject/" + owner + "/" + id + "/" + id + ".pmok"));
  Json record = Json::Object({{"ID", id}, {"Name", name}, {"HostID", owner}, {"BuildMode", "2"}});
  Check(Files::Write(folder + "/api/v2/creations/" + id + ".json", record.WriteIndented()));
}

}  // namespace Mokura
