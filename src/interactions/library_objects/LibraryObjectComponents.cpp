#include "interactions/library_objects/LibraryObjectComponents.h"

#include "engine/base/Logger.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/ActionAssetData.h"
#include "interactions/library_objects/ActionTouch.h"
#include "interactions/library_objects/ActiveOtherSceneObject.h"
#include "interactions/library_objects/AmbientLightSetting.h"
#include "interactions/library_objects/AnimationTriggerCollider.h"
#include "interactions/library_objects/AnnotationBundleData.h"
#include "interactions/library_objects/ShowOrHideObjectByID.h"

namespace Mokura::Interactions {

namespace {

// Reads what a component's record says of other parts of its template.
class PartFinder {
 public:
  explicit PartFinder(const Component& reader) : reader_(reader), root_(reader.Owner().Root()) {}

  SceneObject* Object(const Json& path) const {
    SceneObject* found = path.AsText().empty() ? &root_ : root_.FindChild(path.AsText());
    return found ? found : Missing<SceneObject>(path);
  }
  Component* OfKind(const Json& path, const std::string& kind) const {
    SceneObject* object = Object(path);
    if (!object) return nullptr;
    Component* found = FindBundleComponent(*object, kind);
    return found ? found : Missing<Component>(path, kind);
  }

  std::vector<Ref<SceneObject>> Objects(const Json& paths) const {
    std::vector<Ref<SceneObject>> found;
    for (const Json& path : paths.Elements()) found.emplace_back(Object(path));
    return found;
  }
  std::vector<Ref<Animator>> Animators(const Json& paths) const {
    std::vector<Ref<Animator>> found;
    for (const Json& path : paths.Elements()) {
      found.emplace_back(dynamic_cast<Animator*>(OfKind(path, "Animator")));
    }
    return found;
  }

  CallbackList Calls(const Json& calls) const {
    CallbackList list;
    for (const Json& call : calls.Elements()) {
      Component* target = OfKind(call["target"], call["component"].AsText());
      if (target) list.Add(*target, call["operation"].AsText(), Argument(call["argument"]));
    }
    return list;
  }

 private:
  OperationArgument Argument(const Json& json) const {
    if (json.IsText()) return json.AsText();
    if (json.IsInteger()) return json.AsInt();
    if (json.IsFraction()) return json.AsDouble();
    if (json.IsBool()) return json.AsBool();
    if (json.Has("component")) return Ref<Engine::Object>(OfKind(json["target"], json["component"].AsText()));
    if (json.Has("target")) return Ref<Engine::Object>(Object(json["target"]));
    return {};
  }

  template <class T>
  T* Missing(const Json& path, const std::string& type = "object") const {
    Logger::Warning(root_.Name() + ": its " + reader_.TypeName() + " misses the " + type + " \"" +
                    path.AsText() + "\"");
    return nullptr;
  }

  const Component& reader_;
  SceneObject& root_;
};

void LoadActionAssetData(ActionAssetData& data, const Json& json) {
  PartFinder parts(data);
  data.anim = parts.Animators(json["anim"]);
  data.floatParameterName = json["floatParameterName"].AsText();
  data.intParameterName = json["intParameterName"].AsText();
  data.defaultType = static_cast<ActionAssetData::ParameterType>(json["defaultType"].AsInt());
  data.defaultParameterName = json["defaultParameterName"].AsText();
  data.startBoolValue = json["startBoolValue"].AsBool();
  data.startFloatValue = json["startFloatValue"].AsFloat();
  data.startIntValue = json["startIntValue"].AsInt();
  data.objectsToEnable = parts.Objects(json["objectsToEnable"]);
  data.objectList = parts.Objects(json["objectList"]);
}

// "actions": a list of lists of calls.
void LoadActionTouch(ActionTouch& touch, const Json& json) {
  for (const Json& calls : json["actions"].Elements()) {
    touch.actions.push_back({PartFinder(touch).Calls(calls)});
  }
}

void LoadAnimationTriggerCollider(AnimationTriggerCollider& trigger, const Json& json) {
  PartFinder parts(trigger);
  trigger.defaultType = static_cast<AnimationTriggerCollider::PressType>(json["defaultType"].AsInt());
  trigger.parameterString = json["parameterString"].AsText();
  trigger.parameterInt = json["parameterInt"].AsInt();
  trigger.parameterFloat = json["parameterFloat"].AsFloat();
  trigger.parameterBool = json["parameterBool"].AsBool();
  trigger.anim = parts.Animators(json["anim"]);
  trigger.objectEdit = parts.Objects(json["objectEdit"]);
}

// "AnnotationPoints": [{"parent": "Model", "position": [0, 1, 0], "number": "1", "text": "A lamp"}]
void LoadAnnotationBundleData(AnnotationBundleData& data, const Json& json) {
  PartFinder parts(data);
  for (const Json& record : json["AnnotationPoints"].Elements()) {
    SceneObject* parent = parts.Object(record["parent"]);
    SceneObject* original = App::Current().LoadTemplate("AnnotationPointTemplate");
    if (!parent || !original) continue;
    SceneObject& made = Instantiate(*original, parent);
    made.SetLocalPosition(PointFromJson(record["position"], Vec3(0)));
    auto& point = *made.GetComponent<AnnotationPoint>();
    point.SetNumber(record["number"].AsText(), false);
    point.SetAnnotation(record["text"].AsText(), false);
    data.AnnotationPoints.emplace_back(point);
  }
}

void LoadAmbientLightSetting(AmbientLightSetting& setting, const Json& json) {
  setting.ambientIntensity = json["ambientIntensity"].AsFloat(setting.ambientIntensity);
  Color& color = setting.ambientColor;
  Vec3 light = PointFromJson(json["ambientColor"], {color.r, color.g, color.b});
  color = {light.x, light.y, light.z, color.a};
}

void LoadShowOrHideObjectByID(ShowOrHideObjectByID& object, const Json& json) {
  object.id = json["id"].AsText();
  object.receiver = json["receiver"].AsBool(object.receiver);
  object.sender = json["sender"].AsBool();
  object.show = json["show"].AsBool();
  object.OnEnableAction = json["OnEnableAction"].AsBool();
  object.OnEnableShow = json["OnEnableShow"].AsBool();
  object.OnDisableAction = json["OnDisableAction"].AsBool();
  object.OnDisableShow = json["OnDisableShow"].AsBool();
  object.defaultActive = json["defaultActive"].AsBool(object.defaultActive);
}

}  // namespace

void RegisterLibraryObjectComponents() {
  RegisterBundleComponent<ActionAssetData>("ActionAssetData", LoadActionAssetData);
  RegisterBundleComponent<ActionTouch>("ActionTouch", LoadActionTouch);
  RegisterBundleComponent<AnimationTriggerCollider>("AnimationTriggerCollider", LoadAnimationTriggerCollider);
  RegisterBundleComponent<AnnotationBundleData>("AnnotationBundleData", LoadAnnotationBundleData);
  RegisterBundleComponent<ActiveOtherSceneObject>("ActiveOtherSceneObject",
                                                  [](ActiveOtherSceneObject& other, const Json& json) {
                                                    if (json.Has("gm"))
                                                      other.gm = PartFinder(other).Object(json["gm"]);
                                                  });
  RegisterBundleComponent<ShowOrHideObjectByID>("ShowOrHideObjectByID", LoadShowOrHideObjectByID);
  RegisterBundleComponent<AmbientLightSetting>("AmbientLightSetting", LoadAmbientLightSetting);
}

}  // namespace Mokura::Interactions
