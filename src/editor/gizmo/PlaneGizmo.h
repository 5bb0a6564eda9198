/*
 * Wraps the grid's material, so that callers such as MovementGizmo set distances, colours and
 * focus without knowing the shader's property names. SetAxis ties rotation, colours and
 * CurrentAxis together.
 */
#pragma once
#include "core/Engine.h"
#include "core/events/CreationTypes.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Editor {

// A grid across an axis that fades away from what it is about.
class PlaneGizmo final : public Component {
 public:
  struct Colors {
    Color lines, between = Color::Clear;
  };
  Wired<MeshRenderer> meshRenderer{"meshRenderer"};
  Colors XAxisColor, YAxisColor, ZAxisColor;
  // Written by SetAxis; setting it directly would leave the rotation and colours behind, and
  // MovementGizmo::UpdateSpacing would leave out the wrong extent.
  Axis CurrentAxis = Axis::Y;

  void SetAxis(Axis axis);
  void SetColor(Color color) { Look().SetColor("_GridColor", color); }
  void SetBaseColor(Color color) { Look().SetColor("_BaseColor", color); }
  void SetFocusPos(Vec3 position) { Look().SetVector("_FocusPos", Vec4(position, 0)); }
  void SetGridSpacing(float metres) { Look().SetFloat("_GridSpacing", metres); }
  void SetStartTransparencyDistance(float metres) { Look().SetFloat("_ODistance", metres); }
  void SetFullTransparencyDistance(float metres) { Look().SetFloat("_TDistance", metres); }
  // The shader takes the flag as a number, 1 or 0.
  void SetInvertTopSide(bool isInverted) { Look().SetFloat("_InvertTopSide", isInverted); }
  float GetBelowOpacity() { return Look().GetFloat("_BelowOpacity"); }

 private:
  Material& Look() { return meshRenderer->OwnMaterial(); }
};

}  // namespace Mokura::Editor
