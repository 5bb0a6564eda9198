/*
 * Turns places seen from the front into the records of one scene. The constructor sets up the
 * scene's data and info, the other methods append records through Add, which has Fill write the
 * fields they have in common, and AddTo hands both parts to a project.
 */
#include "SceneWriter.h"

#include "Paints.h"

using namespace Engine;

namespace Mokura {

using VectorValueExtension::ToVectorValue;

SceneWriter::SceneWriter(std::string id, std::string name, std::string description, int sky,
                         float floorHeight)
    : floorHeight_(floorHeight) {
  info_->fileId = std::move(id);
  info_->sceneAlias = std::move(name);
  info_->sceneDescription = std::move(description);
  data_->skyDome = false;
  data_->cameraBackgroudColor = Rgb(sky);
}

void SceneWriter::LookFrom(Vec3 camera, Vec3 target) {
  // Only z changes its sign here, after the turn that objects get too. The floor height isn't
  // added, so camera heights count from zero and not from the floor.
  auto stored = [](Vec3 point) { return FromFront(point) * Vec3(1, 1, -1); };  // files mirror cameras
  data_->cameraPosition = stored(camera);
  data_->cameraTarget = stored(target);
}

Object3DData& SceneWriter::Object(const std::string& uid, const char* name, const std::string& objectId,
                                  const Place& place) {
  // The list shares ownership of the record, so the reference stays good when more records follow.
  auto& record = Add<Object3DData>(data_->object3DData, uid, name, place);
  record.nameObject = objectId;
  return record;
}

void SceneWriter::Title(const char* uid, const char* text, int color, const Place& place) {
  auto& title = Add<WorldTextData>(data_->worldTextData, uid, "Title", place);
  title.text = text;
  title.font = "Bangers-Regular";
  title.extrude = 0.3f;
  title.color = HtmlRgb(Rgb(color));
}

void SceneWriter::Note(const char* uid, Vec3 at, int color, const char* text) {
  auto& note = Add<AnnotationData>(data_->annotationData, uid, "Note", {at});
  note.nativeColor = Rgb(color);
  note.text = text;
  // Counts up before use, so the notes of a scene read 1, 2, 3. Lines don't take a number.
  note.label = std::to_string(++noteCount_);
}

void SceneWriter::Line(const char* uid, Vec3 at, int direction, const char* heading, const char* text) {
  auto& line = Add<AnnotationData>(data_->annotationData, uid, "Hint", {at});
  line.type = "line";
  line.direction = direction;
  line.title = heading;
  line.text = text;
}

void SceneWriter::AddTo(PmokLoader::PMOKData& project) {
  // Must come before the scene is added: the size is then its own index, 0 for the first one.
  info_->index = static_cast<int>(project.sceneList.scenes.size());
  project.sceneSettings->sceneInfos.push_back(info_);
  // The project shares data_ with this writer instead of getting a copy, so records added later
  // would still show up there. A second call would list the scene twice.
  project.sceneList.scenes.push_back(
      std::make_shared<PmokLoader::SceneFile>(PmokLoader::SceneFile{info_->fileId, data_}));
}

void SceneWriter::Fill(Instantiable& record, const std::string& uid, const char* name,
                       const Place& place) const {
  record.uid = uid;
  record.aliasName = name;
  // Place heights count from the floor: at y = 0 an object ends up at floorHeight_.
  record.position = ToVectorValue(FromFront(place.at) + Up * floorHeight_);
  Vec3 turn = FromFront(place.turn);
  record.rotation = ToVectorValue({WrapAngle(turn.x), WrapAngle(turn.y), WrapAngle(turn.z)});
  record.scale = ToVectorValue(Vec3(place.scale));
}

}  // namespace Mokura
