#pragma once
#include <memory>
#include <string>

#include "ToyModel.h"
#include "core/project/PmokLoader.h"
#include "core/project/VectorValue.h"

namespace Mokura {

// Where something stands, as seen from the front: x to the right, z away.
struct Place {
  Engine::Vec3 at;  // above the scene's floor
  Engine::Vec3 turn{0};
  float scale = 1;
};

// Puts one scene of a sample project together.
class SceneWriter {
 public:
  SceneWriter(std::string id, std::string name, std::string description, int sky, float floorHeight);

  void LookFrom(Engine::Vec3 camera, Engine::Vec3 target);
  // An object keeps its uid in all scenes: so it moves from place to place.
  Object3DData& Object(const std::string& uid, const char* name, const std::string& objectId,
                       const Place& place);
  void Title(const char* uid, const char* text, int color, const Place& place);
  void Note(const char* uid, Engine::Vec3 at, int color, const char* text);
  // With a line to its spot. The direction is that of the spot seen from the box, in degrees.
  void Line(const char* uid, Engine::Vec3 at, int direction, const char* heading, const char* text);

  void AddTo(PmokLoader::PMOKData& project);

 protected:
  template <class Record, class List>
  Record& Add(List& list, const std::string& uid, const char* name, const Place& place) {
    auto record = std::make_shared<Record>();
    Fill(*record, uid, name, place);
    list.push_back(record);
    return *record;
  }

  GameSaveManagerPtr data_ = std::make_shared<GameSaveManager>();

 private:
  void Fill(Instantiable& record, const std::string& uid, const char* name, const Place& place) const;

  float floorHeight_;
  int noteCount_ = 0;
  std::shared_ptr<PmokLoader::SceneInfo> info_ = std::make_shared<PmokLoader::SceneInfo>();
};

}  // namespace Mokura
