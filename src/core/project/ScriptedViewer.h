#pragma once
#include <string>

namespace Engine {
class SceneObject;
}

namespace Mokura {

// What projects' scripts can do with the screen around them. Components of the app scene implement these;
// each may be absent.

class IViewModes {
 public:
  virtual ~IViewModes() = default;
  virtual void Switch3DMode() = 0;
  virtual void SwitchARMode() = 0;
};

// Controls that a script may hide. There may be several.
class IHideableControls {
 public:
  virtual ~IHideableControls() = default;
  virtual void SetUIVisible(bool visible) = 0;
};

// Where several projects are shown at once, each on a marker of its own.
class IProjectPlaces {
 public:
  virtual ~IProjectPlaces() = default;
  virtual Engine::SceneObject* PlaceOf(const std::string& projectId) = 0;  // the parent of its objects
};

}  // namespace Mokura
