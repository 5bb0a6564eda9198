/*
 * Reads and writes projects that have an entry for each scene, script and image, and converts
 * scenes between the two layouts of 3D objects. Opening sends each archive entry through
 * ReadEntry, which picks the part of the project by the entry's lower-case name; after the last
 * entry it settles the version, looks for missing scenes and makes ids differ, in this order.
 * Encoding first refreshes what is derived from the scenes, then writes all parts under the names
 * that ReadEntry knows.
 */
#include "core/project/ProjectFile_V1.h"

#include <deque>
#include <filesystem>
#include <map>
#include <set>

#include "core/project/ProjectEntries.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Crypto.h"
#include "engine/data/JsonFormat.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace ProjectFile_V1 {

namespace {

using PMOKData = PmokLoader::PMOKData;

constexpr size_t shortestText = 3;  // bytes: the mark alone

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name stays.
std::string WithoutFolder(const std::string& name) { return name.substr(name.rfind('/') + 1); }
std::string WithoutFolderAndExtension(const std::string& name) {
  std::string file = WithoutFolder(name);
  // Only the last extension goes: "a.b.png" gives "a.b". Without a dot the name stays whole.
  return file.substr(0, file.rfind('.'));
}

// The text of an entry; empty, and a line in the log, when it has none.
std::string_view TextOf(ByteView content, const char* complaint) {
  if (content.size() < shortestText) return {};  // a folder
  std::string_view text = EntryText(content);
  if (text.empty()) Logger::Error(complaint);
  return text;
}

// Reads into a new object and replaces the part only when that succeeds, so damaged content never
// leaves a half-filled part. Empty content counts as success and leaves the part as it was.
template <class T>
Result<void> ReadPart(ByteView content, std::shared_ptr<T>& part, const char* complaint) {
  std::string_view text = TextOf(content, complaint);
  if (text.empty()) return {};
  auto read = std::make_shared<T>();
  if (Result<void> result = ReadJson(WellFormedJson(text), *read); !result) return result;
  part = std::move(read);
  return {};
}

Result<void> ReadScene(PMOKData& project, const std::string& name, ByteView content) {
  GameSaveManagerPtr scene;
  Result<void> result = ReadPart(content, scene, "file is empty");
  // Null after a failure and also after an empty entry, which is skipped without one. Scenes that
  // get into the list here therefore have data.
  if (scene) {
    project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>(
        PmokLoader::SceneFile{WithoutFolderAndExtension(name), std::move(scene)}));
  }
  return result;
}

void ReadScript(PMOKData& project, const std::string& name, ByteView content) {
  if (TextOf(content, "file script is empty").empty()) return;
  project.scriptList.files.push_back(std::make_shared<PmokLoader::ScriptFile>(
      PmokLoader::ScriptFile{WithoutFolder(name), ScriptText(content)}));
}

// An unreadable version counts as 0, which OpenPmok raises to 1 if the file has settings.
int ReadVersion(ByteView content) {
  std::string text(EntryText(content));
  int version = 0;
  if (!ParseInteger(text, version)) {
    Logger::Error("Fail to parse pmokversion to int. Data was:" + text);
    return 0;
  }
  return version;
}

Result<void> ReadSettings(PMOKData& project, ByteView content) {
  Result<void> result = ReadPart(content, project.sceneSettings, "file scene settings is empty");
  // SeparateScenes dereferences each of these, so nulls from the JSON list have to go first.
  if (project.sceneSettings) std::erase(project.sceneSettings->sceneInfos, nullptr);
  return result;
}

// The lower-case `kind` chooses the part, while ids are cut from `name`, which keeps its case.
// Entries of an unknown kind are passed over as a success.
Result<void> ReadEntry(PMOKData& project, const std::string& name, const std::string& kind, Bytes content) {
  if (kind == "pmokversion") {
    project.pmokversion = ReadVersion(content);
  } else if (kind == "projectdata.data" || kind.starts_with("scenes/")) {
    return ReadScene(project, name, content);
  } else if (kind.starts_with("scripts/")) {
    ReadScript(project, name, content);
  } else if (kind.starts_with("images/") && kind != "images/" && kind != "images/.png") {
    project.imageList.files.push_back(std::make_shared<PmokLoader::ImageFile>(
        PmokLoader::ImageFile{std::move(content), WithoutFolderAndExtension(name)}));
  } else if (kind == "projectsettings/objectlist.asset") {
    return ReadPart(content, project.objectList, "file objectlist is empty");
  } else if (kind == "projectsettings/scenesettings.asset") {
    return ReadSettings(project, content);
  } else if (kind == "metadata.asset") {
    return ReadPart(content, project.metadata, "file meta data is empty");
  }
  return {};
}

// Ids name the entries of a file and must differ: the first thing keeps its id, others get one of their own.
template <class File>
void SeparateIds(
    std::vector<std::shared_ptr<File>>& files,
    const std::function<void(const std::string& before, const std::string& now)>& onChange = {}) {
  // Holds the ids met so far, in list order. Of three files "a.txt" the first keeps its name, and
  // the others each get a new id that ends in ".txt".
  std::set<std::string> known;
  for (auto& file : files) {
    if (known.insert(file->fileId).second) continue;
    std::string before = file->fileId;
    file->fileId = NewGuid() + std::filesystem::path(before).extension().string();
    if (onChange) onChange(before, file->fileId);
  }
}

// A scene that is in the project stays there under its new id.
void SeparateScenes(PMOKData& project) {
  if (!project.sceneSettings) return SeparateIds(project.sceneList.scenes);
  auto& infos = project.sceneSettings->sceneInfos;
  // Shares its pointers with `infos`, so an id that is changed through this map changes in the
  // settings too.
  std::map<std::string, std::deque<std::shared_ptr<PmokLoader::SceneInfo>>> infosOf;
  for (auto& info : infos) infosOf[info->fileId].push_back(info);
  SeparateIds(project.sceneList.scenes, [&](const std::string& before, const std::string& now) {
    auto& same = infosOf[before];
    if (same.empty()) return;
    // The first info belongs to the scene that kept the id. With two scenes "a" and one info, the
    // info is copied to the end of the list and the copy gets the new id; with two infos, the
    // second gets it and nothing is copied.
    if (same.size() == 1) {
      same.push_back(std::make_shared<PmokLoader::SceneInfo>(*same[0]));
      infos.push_back(same[1]);
    }
    same[1]->fileId = now;
    // Leaves the first info and any that are still unassigned, so that a third scene of the same
    // id finds the next one or causes another copy.
    same.erase(same.begin() + 1);
  });
  std::set<std::string> known;  // the same scene once more would be the same entry
  std::erase_if(infos, [&](auto& info) { return !known.insert(info->fileId).second; });
}

// Thumbnails are taken again, the list of objects is made anew with each save, and other entries mean
// nothing.
bool IsNeeded(const std::string& kind) {
  return kind == "pmokversion" || kind == "projectdata.data" || kind == "metadata.asset" ||
         kind == "projectsettings/scenesettings.asset" || kind.starts_with("scenes/") ||
         kind.starts_with("scripts/");
}

// A new project has none, and settings that say so.
bool LacksScenes(const PMOKData& project) {
  bool isNew = project.sceneSettings && project.sceneSettings->sceneInfos.empty();
  // For a file of a later version CheckVersion fails, and the answer is no: such a file opens
  // without scenes, and callers learn of its version from CheckVersion.
  return project.sceneList.scenes.empty() && !isNew && project.CheckVersion();
}

}  // namespace

Result<PmokLoader::PMOKDataPtr> OpenPmok(const ZipReader& archive) {
  auto project = std::make_shared<PMOKData>();
  // PMOKData starts with default objects here; null lets a part that the file lacks be told from
  // an empty one.
  project->metadata = nullptr;
  project->objectList = nullptr;
  project->sceneSettings = nullptr;
  for (size_t i = 0; i < archive.Names().size(); ++i) {
    const std::string& name = archive.Names()[i];
    const std::string kind = LowerCase(name);
    Result<Bytes> content = archive.Read(i);
    // A failure to unpack and a failure to parse take the same way from here: needed entries end
    // the opening, others are logged and left out.
    Result<void> read = content ? ReadEntry(*project, name, kind, content.Take()) : content.AsFailure();
    if (read) continue;
    std::string problem = "\"" + name + "\" in the project file is damaged: " + read.Error();
    if (IsNeeded(kind)) return Failure{problem};
    Logger::Error(problem);
  }
  // The oldest files, which say nothing of their version, have no settings.
  if (project->pmokversion <= 0 && project->sceneSettings) project->pmokversion = PMOKVersion;
  // Comes after the loop and the version, since it depends on the settings, the scenes and the
  // version together.
  if (LacksScenes(*project)) return Failure{"Its scenes are missing."};
  SeparateScenes(*project);
  SeparateIds(project->scriptList.files);
  SeparateIds(project->imageList.files);
  return project;
}

Result<Bytes> EncodePmok(PMOKData& project, int fileVersion) {
  // All scenes are checked before the project is touched, and the loop below can then dereference
  // their data. The two updates that follow change the caller's project, and stay even if writing
  // the archive fails.
  for (auto& scene : project.sceneList.scenes) {
    if (!scene->data) return Failure{"the scene " + scene->fileId + " has no data"};
  }
  project.UpdateSaveTime(LocalTimeText());
  project.PopulateObjectList();

  ZipWriter archive;
  // The version asked for is written; the project's own `pmokversion` is neither used nor changed.
  archive.Add("pmokversion", TextEntry(std::to_string(fileVersion)));
  for (auto& scene : project.sceneList.scenes) {
    archive.Add("scenes/" + scene->fileId, TextEntry(ToJson(*scene->data)));
  }
  for (auto& script : project.scriptList.files) {
    archive.Add("scripts/" + script->fileId, TextEntry(script->script));
  }
  // Pictures go in as plain bytes, without the mark that TextEntry adds. The ".png" added here is
  // what WithoutFolderAndExtension cuts off on reading.
  for (auto& image : project.imageList.files) archive.Add("images/" + image->fileId + ".png", image->pngFile);
  auto addPart = [&](const char* name, auto& part) {
    using Part = typename std::remove_reference_t<decltype(part)>::element_type;
    // A null part is written as a default object, so its entry is there in each file and isn't
    // null when read back.
    archive.Add(name, TextEntry(ToJson(part ? *part : Part())));
  };
  addPart("projectsettings/ObjectList.asset", project.objectList);
  addPart("projectsettings/SceneSettings.asset", project.sceneSettings);
  addPart("MetaData.asset", project.metadata);
  return archive.Write(ProjectFileLimits);
}

// The positions decide how many objects there are. Shorter lists are filled up: with three
// positions and two sizes, the third object gets the scale 1, 1, 1. Entries beyond the last
// position make no object.
void ConvertV0ToV1(GameSaveManager& scene) {
  auto entry = [](auto& list, size_t i, auto missing) { return i < list.size() ? list[i] : missing; };
  for (size_t i = 0; i < scene.positionObject.size(); ++i) {
    auto object = std::make_shared<Object3DData>();
    object->position = scene.positionObject[i];
    object->rotation = entry(scene.rotationObject, i, VectorValue());
    object->scale = entry(scene.sizeObject, i, VectorValue("1", "1", "1"));
    object->materialNameObject = entry(scene.materialNameObject, i, std::string());
    object->nameObject = entry(scene.nameObject, i, std::string());
    object->aliasName = entry(scene.aliasName, i, std::string());
    object->uid = entry(scene.uid, i, std::string());
    scene.object3DData.push_back(std::move(object));
  }
  // Without positions nothing was converted, and the other lists keep what they hold. Otherwise
  // all seven are emptied, so that a second call doesn't add the same objects again.
  if (scene.positionObject.empty()) return;
  for (auto* vectors : {&scene.positionObject, &scene.rotationObject, &scene.sizeObject}) vectors->clear();
  for (auto* texts : {&scene.materialNameObject, &scene.nameObject, &scene.aliasName, &scene.uid})
    texts->clear();
}

// Each object adds one entry to each of the seven lists, behind whatever CopyFrom has put there.
// An index means the same object in all of them only if they were equally long before.
GameSaveManagerPtr ConvertV1ToV0(const GameSaveManager& scene) {
  auto copy = std::make_shared<GameSaveManager>();
  copy->CopyFrom(scene);
  for (auto& object : scene.object3DData) {
    copy->positionObject.push_back(object->position);
    copy->rotationObject.push_back(object->rotation);
    copy->sizeObject.push_back(object->scale);
    copy->materialNameObject.push_back(object->materialNameObject);
    copy->nameObject.push_back(object->nameObject);
    copy->aliasName.push_back(object->aliasName);
    copy->uid.push_back(object->uid);
  }
  return copy;
}

}  // namespace ProjectFile_V1

}  // namespace Mokura
