#pragma once
#include <map>
#include <string>

#include "core/Engine.h"
#include "core/project/MeshBoundaryFinder.h"
#include "engine/text/TextRenderer.h"
#include "engine/ui/Control.h"

// Developers' helpers of a few lines each. Those that do their work when they start need no more than an
// object.
namespace Mokura::DevTools {

// Shows how the styled message popup looks.
class WidgetProxyTest final : public Component {
 public:
  void OnFirstFrame() override;
};

// Says the name of its element when that is pressed.
class UINameChecker final : public UIComponent, public PressHandler {
 public:
  std::string UIName;
  void HandlePointerDown(PointerEvent&) override;
};

// M deletes the projects that were copied to the device, all but the tutorial's.
class ClearCacheAsset final : public Component {
 public:
  static void Clear();
  void OnUpdate() override;
};

// The query of a signed address: "https://host/file?a=1&b=2" gives "https://host/file?a" and "b".
class GCSignParser {
 public:
  static std::map<std::string, std::string> Parse(const std::string& sign);
};

// Marks the outermost points of an object: balls at its front, top and left, cubes opposite.
class BoundaryChecker final : public Component {
 public:
  enum class CheckMethod { BoxCollider, Mesh };
  CheckMethod CurrentCheckMethod = CheckMethod::Mesh;
  MeshBoundaryFinder::BoundaryData boundaryData;
  Ref<SceneObject> target;  // its own object unless set

  void OnLateUpdate() override;
  void OnComponentDisabled() override;

 private:
  std::vector<Ref<SceneObject>> marks_;
};

// Counts up for as long as it is watched.
class AutoGeneratorExp final : public Component {
 public:
  float exp_points = 100;
  Wired<TextRenderer> expText{"expText"};
  std::string timeText;

  static std::string Format(float seconds);  // "01:40:000"
  void OnFirstFrame() override { StartRoutine(Run()); }

 private:
  Routine Run();
};

// A triangle mesh without triangles, for seeing what becomes of one.
class createFace final : public Component {
 public:
  void OnFirstFrame() override { CreateCube(); }

 private:
  void CreateCube();
};

// Turns to the camera about the upright axis.
class lookat final : public Component {
 public:
  void OnFirstFrame() override;
};

// Writes the names of its children into the app's folder "Icon".
class printChildNameList final : public Component {
 public:
  void OnFirstFrame() override;
};

class printNameData final : public Component {
 public:
  Wired<SceneObject> data1{"data1"};  // whose children are named
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
