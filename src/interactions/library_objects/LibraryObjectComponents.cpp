/*
 * Connects component names in bundle data to component types and to the functions that fill them
 * from JSON. A PartFinder made for the component turns JSON values into its references to objects,
 * animators and sounds. Annotation points are the exception, as they are created from a template
 * rather than found. The single register function adds the types listed here and then calls the
 * registrations of the behaviours, sounds and machines.
 */
#include "interactions/library_objects/LibraryObjectComponents.h"

#include "engine/scene/App.h"
#include "interactions/library_objects/ActionAssetData.h"
#include "interactions/library_objects/ActionTouch.h"
#include "interactions/library_objects/ActiveOtherSceneObject.h"
#include "interactions/library_objects/AmbientLightSetting.h"
#include "interactions/library_objects/AnimationTriggerCollider.h"
#include "interactions/library_objects/AnnotationBundleData.h"
#include "interactions/library_objects/PartFinder.h"
#include "interactions/library_objects/ShowOrHideObjectByID.h"
#include "interactions/machines/RegisterMachines.h"
#include "interactions/sounds/RegisterSounds.h"

namespace Mokura::Interactions {

namespace {

void LoadActionAssetData(ActionAssetData& data, const Json& json) {
  // The finder is made from the component being filled and serves all the lookups below. The keys
  // are part of the data format, so renaming a member must not change its key.
  PartFinder parts(data);
  data.anim = parts.Animators(json["anim"]);
  data.audios = parts.Sounds(json["audios"]);
  // Clips come from LoadClips and not from the finder, unlike the sources in the line before.
  data.audioClipData = LoadClips(json["audioClipData"]);
  data.objectsToEnable = parts.Objects(json["objectsToEnable"]);
  data.objectList = parts.Objects(json["objectList"]);
}

void LoadActionTouch(ActionTouch& touch, const Json& json) {
  // Each entry becomes an InteractiveAction, and the order in the JSON is the order in which taps
  // run them.
  touch.actions = PartFinder(touch).Actions<ActionTouch::InteractiveAction>(json["actions"]);
}

void LoadAnimationTriggerCollider(AnimationTriggerCollider& trigger, const Json& json) {
  // Only references are filled here. The press type and its parameters are listed in the
  // component's RECORD_FIELDS instead.
  PartFinder parts(trigger);
  trigger.anim = parts.Animators(json["anim"]);
  trigger.audio = parts.Sounds(json["audio"]);
  trigger.objectEdit = parts.Objects(json["objectEdit"]);
}

// "AnnotationPoints": [{"parent": "Model", "position": [0, 1, 0], "number": "1", "text": "A lamp"}]
void LoadAnnotationBundleData(AnnotationBundleData& data, const Json& json) {
  PartFinder parts(data);
  for (const Json& record : json["AnnotationPoints"].Elements()) {
    SceneObject* parent = parts.Object(record["parent"]);
    SceneObject* original = App::Current().LoadTemplate("AnnotationPointTemplate");
    // Checked before anything is created, so a record without a parent or template leaves no
    // half-made point. Skipped records leave no gap: if the second of three fails, the third ends
    // up at position 1 in the list.
    if (!parent || !original) continue;
    SceneObject& made = Instantiate(*original, parent);
    // Set after the point has its parent, since the position is relative to that parent. The
    // default is the parent's origin.
    made.SetLocalPosition(PointFromJson(record["position"], Vec3(0)));
    // The result is used without a check, so the template must carry an AnnotationPoint on its
    // root object.
    auto& point = *made.GetComponent<AnnotationPoint>();
    point.SetNumber(record["number"].AsText(), false);
    point.SetAnnotation(record["text"].AsText(), false);
    // Only points in this list are reached by the component's billboard calls, so a new point has
    // to be added here.
    data.AnnotationPoints.emplace_back(point);
  }
}

void LoadAmbientLightSetting(AmbientLightSetting& setting, const Json& json) {
  // The present value goes in as the default, which keeps the component's own setting when the
  // JSON gives none.
  setting.ambientIntensity = json["ambientIntensity"].AsFloat(setting.ambientIntensity);
  Color& color = setting.ambientColor;
  Vec3 light = PointFromJson(json["ambientColor"], {color.r, color.g, color.b});
  // The JSON holds three numbers and the alpha is kept: [1, 0.5, 0] gives {1, 0.5, 0, 1} with the
  // component's default alpha of 1.
  color = {light.x, light.y, light.z, color.a};
}

}  // namespace

// The names are what bundle data refers to, so they must stay the same even if a class is renamed.
void RegisterLibraryObjectComponents() {
  RegisterBundleComponent<ActionAssetData>("ActionAssetData", LoadActionAssetData);
  RegisterBundleComponent<ActionTouch>("ActionTouch", LoadActionTouch);
  RegisterBundleComponent<AnimationTriggerCollider>("AnimationTriggerCollider", LoadAnimationTriggerCollider);
  RegisterBundleComponent<AnnotationBundleData>("AnnotationBundleData", LoadAnnotationBundleData);
  RegisterBundleComponent<ActiveOtherSceneObject>("ActiveOtherSceneObject",
                                                  [](ActiveOtherSceneObject& other, const Json& json) {
                                                    // Without the key the reference stays empty, and the
                                                    // component then does nothing when it is enabled or
                                                    // disabled.
                                                    if (json.Has("gm"))
                                                      other.gm = PartFinder(other).Object(json["gm"]);
                                                  });
  // Registered without a load function, as nothing is read from the JSON for it here.
  RegisterBundleComponent<ShowOrHideObjectByID>("ShowOrHideObjectByID");
  RegisterBundleComponent<AmbientLightSetting>("AmbientLightSetting", LoadAmbientLightSetting);
  RegisterBehaviours();
  RegisterSounds();
  RegisterMachines();
}

}  // namespace Mokura::Interactions
