// make_tutorial FOLDER: makes the room of the editor's tutorial and the icons of its cards, and the list of
// these files.
#include <iostream>
#include <map>

#include "FingerIcons.h"
#include "core/project/PmokLoader.h"
#include "core/project/VectorValue.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "objects/Furniture.h"

using namespace Engine;
using namespace Mokura;
using VectorValueExtension::ToVectorValue;

namespace {

struct Piece {
  const char* uid;
  const char* id;
  Vec3 at;  // the height counts from the floor to its foot
  Vec3 turn{0}, scale{1};
};

// The steps of the tutorial have fixed places: where the laptop lies and where it belongs, and from where it
// is looked at. What stands here fits them.
const char* const laptop = "11_furnitures_17_laptop-01";
// Unlike the pieces below, the laptop is placed by its centre, so no half height is added to it.
constexpr Vec3 laptopPlace{-1.698f, 0.22f, 0.033f};  // of its centre
const Piece furniture[] = {
    {"table", "11_furnitures_03_table-01", {0.95f, 0, 0.033f}, {0, 0, 0}, {1.3f, 1.06f, 1.6f}},
    {"armchair", "11_furnitures_01_armchair-01", {-0.82f, 0, 0.05f}, {0, 90, 0}, Vec3(1.25f)},
    {"chair", "11_furnitures_04_chair-01", {0.51f, 0, 1.12f}, {0, 141, 0}, Vec3(1.2f)},
    {"plant", "11_furnitures_06_plant-01", {-3.1f, 0, 1.7f}, {0, 0, 0}, Vec3(1.6f)},
    {"lamp", "11_furnitures_05_lamp-01", {-0.9f, 0, 1.5f}, {0, 40, 0}, Vec3(1.25f)},
};

// Builds the furniture once only to learn how tall each model is; the room itself gets plain
// records that refer to the models by name.
GameSaveManagerPtr MakeRoom() {
  std::map<std::string, float> heights;
  for (SceneObject* object : MakeFurniture()) {
    heights[object->Name()] = object->GetComponent<BoxCollider>()->size.y;
  }
  auto room = std::make_shared<GameSaveManager>();
  auto add = [&](const char* uid, const char* id, Vec3 centre, Vec3 turn, Vec3 scale) {
    auto record = std::make_shared<Object3DData>();
    record->uid = std::string("tutorial-") + uid;
    record->aliasName = uid;
    record->nameObject = id;
    record->position = ToVectorValue(centre);
    record->rotation = ToVectorValue(turn);
    record->scale = ToVectorValue(scale);
    room->object3DData.push_back(record);
  };
  for (const Piece& piece : furniture) {
    // Records hold the centre, pieces the foot, so half the scaled height is added: a model 1 high
    // at scale 1.6 is raised by 0.8. An id that MakeFurniture doesn't provide makes at() throw.
    Vec3 centre = piece.at + Up * (heights.at(piece.id) * piece.scale.y / 2);
    add(piece.uid, piece.id, centre, piece.turn, piece.scale);
  }
  add("laptop", laptop, laptopPlace, {35, 270, 180}, Vec3(0.58f));
  return room;
}

// Writes the icons, then the room, then the list of both. The list comes last and only after all
// else has succeeded, so a failed run doesn't write a new one.
Result<void> Make(const std::string& folder) {
  std::string names;
  // Notes the name as well as writing the file, so the list follows the order of writing.
  auto write = [&](const std::string& name, const Bytes& file) {
    names += name + "\n";
    return Files::Write(folder + "/" + name, file);
  };
  for (const FingerIcon& icon : DrawFingerIcons()) {
    if (auto written = write(icon.file, EncodePng(icon.picture)); !written) return written;
  }
  const std::string room = "sbuildTutorialData.pmok";
  PmokLoader::PMOKData project;
  *project.metadata = {"tutorial", ""};
  auto info = std::make_shared<PmokLoader::SceneInfo>();
  // The scene below is stored under this same id, which ties its entry in the settings to its
  // content.
  info->fileId = "room";
  project.sceneSettings->sceneInfos.push_back(info);
  project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>(info->fileId, MakeRoom()));
  // CreatePmok writes the room itself, without the helper above, so its name is added by hand.
  names += room + "\n";
  auto written = PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, folder + "/" + room);
  // A failure to write the room is passed on as it is, and the list is skipped.
  return written ? Files::Write(folder + "/filelist.txt", names) : written;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "make_tutorial: say where the files go\n";
    return 1;
  }
  // Exists before Make starts building scene objects, and outlives it.
  App app;
  Result<void> made = Make(arguments[1]);
  if (!made) std::cerr << "make_tutorial: " << made.Error() << "\n";
  // The exit code tells a calling build script whether everything was written.
  return made ? 0 : 1;
}
