/*
 * Passes the share, direction, radii and colour of a pie-like disc on to its material, while
 * SetScale changes the object itself.
 */
#pragma once
#include "core/Engine.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Editor {

// A disc of which a part is filled, like a pie.
class RadialFillPlaneController final : public Component {
 public:
  enum class FillDirection { CCW, CW };

  Wired<MeshRenderer> radialFillRenderer{"radialFillRenderer"};
  Color CurrentColor = Color::White;

  void SetColor(Color color);
  void SetMaskValue(float share) { Look().SetFloat("_MaskValue", share); }
  // The enum's order is what the shader gets: CCW is 0 and CW is 1, so it can't be reordered
  // alone.
  void SetDirection(FillDirection direction) { Look().SetFloat("_FillDirection", float(direction)); }
  void SetRadius(float radius) { Look().SetFloat("_Radius", radius); }
  void SetInnerRadius(float radius) { Look().SetFloat("_InnerRadius", radius); }
  void SetScale(float scale) { Owner().SetLocalScale(Vec3(scale)); }

 private:
  Material& Look() { return radialFillRenderer->OwnMaterial(); }
};

}  // namespace Mokura::Editor
