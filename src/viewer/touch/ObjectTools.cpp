/*
 * Makes the touch components known to bundles under their names, with a reader that fills their
 * fields from JSON, and turns mirrored objects so that their scale is positive.
 */
#include "viewer/touch/ObjectTools.h"

#include "engine/bundles/BundleComponents.h"
#include "viewer/touch/TouchTurning.h"

namespace Mokura::Viewer {

void ConvertNegativeScale::OnFirstFrame() {
  constexpr Vec3 turns[] = {{0, 180, 0}, {180, 0, 0}, {180, 180, 180}};
  for (int axis = 0; axis < 3; ++axis) {
    // A scale of (-2, 1, 1) becomes (2, 1, 1) with half a turn about y. Zero counts as positive
    // and is left alone.
    Vec3 scale = Owner().LocalScale();
    if (scale[axis] >= 0) continue;
    scale[axis] = -scale[axis];
    Owner().SetLocalScale(scale);
    Owner().Rotate(turns[axis]);
  }
}

void RegisterTouchComponents() {
  RegisterBundleComponent<RotateScaleObject>(
      "RotateScaleObject", [](RotateScaleObject& object, const Json& json) {
        // The current value is the fallback, so the defaults live in the class alone.
        object.rotateObject = json["rotateObject"].AsBool(object.rotateObject);
        object.scaleObject = json["scaleObject"].AsBool(object.scaleObject);
        object.baseRotation = json["baseRotation"].AsInt(object.baseRotation);
        object.minsize = json["minsize"].AsFloat(object.minsize);
        object.maxsize = json["maxsize"].AsFloat(object.maxsize);
        // The names are looked up from the root, as target and orbiter may lie outside this
        // object. Without both of them Orbit does nothing.
        SceneObject& root = object.Owner().Root();
        object.OrbitTarget = root.FindChild(json["OrbitTarget"].AsText());
        object.Orbiter = root.FindChild(json["Orbiter"].AsText());
      });
  RegisterBundleComponent<ConvertNegativeScale>("ConvertNegativeScale", [](auto&, const Json&) {});
}

}  // namespace Mokura::Viewer
