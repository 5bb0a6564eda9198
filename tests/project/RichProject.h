/*
 * Builds a well-filled project in memory and turns a saved file into text that tests can compare.
 * NewProject calls NewScene for each of its three scenes, and NewScene takes the common fields of
 * its records from NewRecord. The uids are the same in all three scenes while x and some hidden
 * flags differ, so a test can see both that objects are shared and that each scene keeps its own
 * values. Describe reads the archive back from disk.
 */
#pragma once
#include "core/project/PmokLoader.h"
#include "engine/data/Zip.h"
#include "engine/images/Picture.h"
#include "engine/storage/Files.h"

namespace Mokura {

// A project file "room" with three scenes that holds all there can be.

template <class Record>
std::shared_ptr<Record> NewRecord(const std::string& uid, const char* x) {
  auto record = std::make_shared<Record>();
  record->uid = uid;
  record->aliasName = "the " + uid;
  // Coordinates are texts, and x is stored unchecked, so a test can also pass something that is no
  // number.
  record->position = {x, "0.5", "0"};
  record->rotation = {"0", "90", "0"};
  record->scale = {"1", "1", "1"};
  return record;
}

// Every kind of object, with the fields that are easily lost.
inline GameSaveManagerPtr NewScene(const char* x, bool hidden) {
  auto scene = std::make_shared<GameSaveManager>();
  scene->dayTime = 0.25f;
  scene->cameraPosition = {1, 2, 3};
  auto wall = NewRecord<Object3DData>("wall", x);
  wall->nameObject = "12_architectural_01_wall_id004";
  wall->animation = {"Open", "Loop"};
  wall->scripts = {"wall.lua"};
  // Only the wall and the image take this flag; the other records keep their default.
  wall->hidden = hidden;
  auto unknown = NewRecord<Object3DData>("unknown", x);
  unknown->nameObject = "11_toys_99_nobody-has-it";
  scene->object3DData.push_back(wall);
  scene->object3DData.push_back(unknown);
  auto text = NewRecord<WorldTextData>("text", x);
  text->text = "Halo Dunia";
  text->font = "Bangers-Regular";
  text->color = "FF8000";
  text->extrude = 0.5f;
  text->version = 2;
  scene->worldTextData.push_back(text);
  auto image = NewRecord<ImageObjectData>("image", x);
  image->imgHash = "0123456789abcdef0123456789abcdef";
  image->facingCamera = true;
  image->hidden = hidden;
  scene->imageData.push_back(image);
  auto video = NewRecord<VideoObjectData>("video", x);
  video->videoURL = "http://localhost:1/clip.mp4";
  video->greenScreen = video->loop = true;
  scene->videoData.push_back(video);
  auto sound = NewRecord<AudioObjectData>("sound", x);
  sound->audioURL = "http://localhost:1/bell.mp3";
  sound->volume = 40;
  scene->audioData.push_back(sound);
  auto note = NewRecord<AnnotationData>("note", x);
  note->label = "3";
  note->text = "A wall";
  note->title = "Look";
  note->type = "line";
  note->nativeColor = Color::Red;
  // This is the uid of the wall above, so the two must change together.
  note->target.uuid = "wall";
  scene->annotationData.push_back(note);
  return scene;
}

inline PmokLoader::PMOKData NewProject() {
  PmokLoader::PMOKData project;
  *project.metadata = {"room", "owner"};
  auto& settings = *project.sceneSettings;
  settings.cameraBackgroudColor = Color::Green;
  settings.skyDome = false;
  *settings.BGM = {"http://localhost:1/tune.mp3", 30, {1, 0, 0}, "tune"};
  for (int i = 0; i < 3; ++i) {
    std::string id = "s" + std::to_string(i);
    auto info = std::make_shared<PmokLoader::SceneInfo>();
    *info = {id, i, "scene-" + std::to_string(i + 1), i < 2 ? "shared" : "own", "What happens", i != 1};
    settings.sceneInfos.push_back(info);
    auto records = NewScene(std::to_string(i).c_str(), i == 1);
    project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>(id, records));
  }
  for (const char* name : {"Main.lua", "__S_Global.lua"}) {
    // Line breaks and both kinds of quotes are in the text, so a script that is not stored exactly
    // shows up.
    std::string script = "-- required by all\nlocal a = require(\"a\")\nreturn '" + std::string(name) + "'";
    project.scriptList.files.push_back(std::make_shared<PmokLoader::ScriptFile>(name, script));
  }
  // The names must match those in the scene infos. Different colors make swapped pictures
  // noticeable.
  for (auto& [name, color] : {std::pair{"shared", Color::Red}, std::pair{"own", Color::Blue}}) {
    project.imageList.files.push_back(
        std::make_shared<PmokLoader::ImageFile>(EncodePng(Picture(100, 100, color)), name));
  }
  return project;
}

// All that a file says but when it was saved.
inline std::string Describe(const std::string& path) {
  auto file = Files::Read(path);
  auto archive = ZipReader::Open(*file);
  std::string all;
  for (size_t i = 0; i < archive->Names().size(); ++i) {
    Bytes content = *archive->Read(i);
    std::string text(AsText(content));
    // The key with its quotes and colon takes 12 characters, which leaves 21 for the value and
    // what closes it. A time of another length would leave a remainder or cut into the next field.
    if (size_t time = text.find("\"SaveTime\":\""); time != std::string::npos) text.erase(time, 33);
    // Names are added in archive order, so a changed order of entries also counts as a difference.
    all += archive->Names()[i] + ": " + text + "\n";
  }
  return all;
}

}  // namespace Mokura
