/*
 * Builds a small project in memory and writes it as a file that the tests can open. NewRecord
 * fills the fields that the records share, NewObject and NewScene build on it, and
 * WriteSmallProject joins three scenes with their pictures and an optional script. The uids
 * "chair" and "note" are the same in each scene, so the tests can follow them from one to the
 * next.
 */
#pragma once
#include "core/project/PmokLoader.h"
#include "engine/images/Picture.h"

namespace Mokura {

// A project with three scenes: a chair and an annotation that move from scene to scene, and a plant that only
// the last one has.

template <class Record>
std::shared_ptr<Record> NewRecord(const std::string& uid, VectorValue position) {
  auto record = std::make_shared<Record>();
  record->uid = record->aliasName = uid;
  record->position = position;
  record->rotation = {"0", "0", "0"};
  record->scale = {"1", "1", "1"};
  return record;
}

inline std::shared_ptr<Object3DData> NewObject(const std::string& uid, const char* id, VectorValue position) {
  auto object = NewRecord<Object3DData>(uid, position);
  object->nameObject = id;
  return object;
}

inline GameSaveManagerPtr NewScene(int index) {
  auto scene = std::make_shared<GameSaveManager>();
  // The scenes 0, 1 and 2 put the chair and its note at x = -2, 0 and 2.
  std::string x = std::to_string(index * 2 - 2);
  scene->object3DData.push_back(NewObject("chair", "11_furnitures_01_armchair-01", {x, "0", "0"}));
  if (index == 2) {
    scene->object3DData.push_back(NewObject("plant", "11_furnitures_06_plant-01", {"0", "0", "0"}));
  }
  auto note = NewRecord<AnnotationData>("note", {x, "1.6", "0"});
  note->text = "A chair to sit on.";
  note->nativeColor = {0.1f, 0.4f, 0.9f};
  scene->annotationData.push_back(note);
  return scene;
}

inline Result<void> WriteSmallProject(const std::string& path, const std::string& script = "") {
  PmokLoader::PMOKData project;
  *project.metadata = {"small", "owner"};
  const Color colors[] = {Color::Red, Color::Green, Color::Blue};
  for (int i = 0; i < 3; ++i) {
    std::string id = "scene" + std::to_string(i);
    // The scenes are called "Place 1" to "Place 3", while their ids count from 0. An id must agree
    // between the scene's info and its file, and so must the picture's name between the info and
    // the image.
    auto info = std::make_shared<PmokLoader::SceneInfo>();
    *info = {id, i, "Place " + std::to_string(i + 1), "picture" + std::to_string(i), "", true};
    project.sceneSettings->sceneInfos.push_back(info);
    project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>(id, NewScene(i)));
    project.imageList.files.push_back(std::make_shared<PmokLoader::ImageFile>(
        EncodePng(Picture(100, 100, colors[i])), info->imageThumbnail));
  }
  // Without a script the project has no Main.lua at all.
  if (!script.empty()) {
    project.scriptList.files.push_back(std::make_shared<PmokLoader::ScriptFile>("Main.lua", script));
  }
  return PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, path);
}

}  // namespace Mokura
