#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"

namespace Mokura::DevTools {

// Makes pictures of buttons, 256 x 256, one after the other, into the app's folder "Icon".
class IconGenerator final : public Component {
 public:
  Wired<Camera> _cam{"_cam"};
  std::vector<Ref<SceneObject>> buttonObject;              // templates
  Wired<SceneObject> parentRender{"parentRender"};         // where they are copied to
  Wired<UIRect> TargetNonBasicRect{"TargetNonBasicRect"};  // the place that each copy takes
  bool isMaterialButton = false;                           // else sorted by the second part of their names
  Ref<RawImage> preview;                                   // the last picture

  void OnFirstFrame() override { StartRoutine(Run()); }

 private:
  Routine Run();
  void SetAnchorPosition(UIRect& copy) const;
  void MakeSquarePngFromOurVirtualThingy(const std::string& fileName);  // a JPEG
};

}  // namespace Mokura::DevTools
