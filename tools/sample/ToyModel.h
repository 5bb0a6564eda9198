#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/images/Picture.h"
#include "engine/models/ModelData.h"
#include "objects/ObjectBuilder.h"

namespace Mokura {

enum class TimeOfDay { Day, Dusk, Night };
const char* NameOf(TimeOfDay time);  // also the name of the clip that shows it

// Everything here is laid out as it is seen from the front: x to the right, y up, z away. This brings a place
// or a turn into the frame of a project, whose front is its +z side.
inline Engine::Vec3 FromFront(Engine::Vec3 seen) { return {0 - seen.x, seen.y, 0 - seen.z}; }

// A toy of the harbour. Nothing in a project changes the light, so each part brings the colours of all times
// of day, and a clip for each time shows the right ones. Lamps shine from dusk on.
class ToyModel {
 public:
  using Property = Engine::ClipTrack::Property;

  explicit ToyModel(std::string name,
                    std::vector<TimeOfDay> times = {TimeOfDay::Day, TimeOfDay::Dusk, TimeOfDay::Night});

  // Parts can move by themselves, and with the part below which they stand.
  void Add(const std::string& part, const ObjectBuilder& shape, Engine::Vec3 at = Engine::Zero,
           const std::string& below = "");
  // A part that is there at some times only.
  void AddAt(std::vector<TimeOfDay> times, const std::string& part, const ObjectBuilder& shape,
             Engine::Vec3 at = Engine::Zero, const std::string& below = "");

  // Bends a part that was added before: its bones follow each other along z, from the first place to the
  // last.
  void AddBones(const std::string& part, const std::vector<std::string>& bones, std::vector<float> places);

  // A movement from 0 to 1, given as the property's value (rotations as Euler angles). Without a clip it goes
  // on at all times.
  void Move(const std::string& part, Property property, std::function<Engine::Vec3(float)> movement,
            const std::string& clip = "");
  void AddClip(const std::string& name, float seconds);  // besides those of the times of day

  Engine::ModelData Finish() const;
  // As a user's object package, in a folder.
  Engine::Result<void> Write(const std::string& folder, const std::string& objectId,
                             Engine::Picture icon) const;

 private:
  struct Movement {
    std::string part, clip;
    Property property;
    std::function<Engine::Vec3(float)> value;
  };
  struct Look {  // of one part at one time
    std::string node;
    TimeOfDay time;
  };

  int NodeNamed(const std::string& name) const;
  std::string PathOf(int node) const;
  Engine::ModelMesh Painted(const ObjectBuilder& shape, TimeOfDay time);
  Engine::ClipPtr MakeClip(const std::string& name, float seconds, TimeOfDay time) const;

  std::vector<TimeOfDay> times_;
  Engine::ModelData model_;
  std::vector<Look> looks_;
  std::vector<Movement> movements_;
  std::vector<std::pair<std::string, float>> clips_;
};

// The profile of a ball, for ObjectBuilder::Lathe.
std::vector<Engine::Vec2> Ball(float radius, int steps = 10);

}  // namespace Mokura
