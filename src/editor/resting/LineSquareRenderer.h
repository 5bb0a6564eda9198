#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/render/LineRenderer.h"

namespace Mokura::Editor {

// Draws one line through a set of points, such as the corners of a box, and knows where its axes lie.
class LineSquareRenderer final : public Component {
 public:
  struct FaceData {
    std::vector<Ref<SceneObject>> facePoints;
  };
  std::vector<FaceData> faceData;  // drawn one after the other
  Ref<LineRenderer> lineRenderer;  // the one on the same object unless set
  Ref<SceneObject> MiddleAxis, XAxis, YAxis, ZAxis;

  Vec3 GetMiddleAxisPos() const { return MiddleAxis->Position(); }
  Vec3 GetXAxisPos() const { return XAxis->Position(); }
  Vec3 GetYAxisPos() const { return YAxis->Position(); }
  Vec3 GetZAxisPos() const { return ZAxis->Position(); }
  float GetHeight() const;

  void OnLateUpdate() override;
};

}  // namespace Mokura::Editor
