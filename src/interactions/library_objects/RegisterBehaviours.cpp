/*
 * Ties the names that components have in bundles to their types, and reads the fields that need
 * more than a plain value. RegisterBehaviours hands each type over with its loader, if it needs
 * one. The loaders find other parts of the object through a PartFinder, so a part that is gone
 * becomes a null or a dropped call. Simple fields don't appear in the loaders: ConstantMoving, for
 * one, has its duration in RECORD_FIELDS.
 */
#include "interactions/library_objects/CustomAction.h"
#include "interactions/library_objects/CustomBehaviour.h"
#include "interactions/library_objects/InteractiveObject.h"
#include "interactions/library_objects/LabeledContent.h"
#include "interactions/library_objects/LibraryObjectComponents.h"
#include "interactions/library_objects/PartFinder.h"
#include "interactions/library_objects/ProximityAnimation.h"
#include "interactions/library_objects/BoundingBox.h"
#include "interactions/library_objects/ColliderSnapData.h"
#include "interactions/library_objects/GravityDirection.h"
#include "interactions/library_objects/PlacementReactions.h"
#include "interactions/library_objects/SteadyMotion.h"
#include "interactions/sounds/RegisterSounds.h"

namespace Mokura::Interactions {

namespace {

// Each of the action fields is a list of lists of calls under the member's own name; an inner list
// becomes one InteractiveAction. The two parents stay null when the record doesn't name them.
void LoadCustomAction(CustomAction& action, const Json& json) {
  PartFinder parts(action);
  auto actions = [&](const char* field) {
    return parts.Actions<CustomAction::InteractiveAction>(json[field]);
  };
  action.onStartActions = actions("onStartActions");
  action.onDestroyActions = actions("onDestroyActions");
  action.delayedActions = actions("delayedActions");
  action.onEnableActions = actions("onEnableActions");
  action.onDisableActions = actions("onDisableActions");
  action.customActionFunctionActions = actions("customActionFunctionActions");
  action.parentOnEnable = parts.Optional(json["parentOnEnable"]);
  action.parentOnDisable = parts.Optional(json["parentOnDisable"]);
}

void LoadCustomBehaviour(CustomBehaviour& behaviour, const Json& json) {
  PartFinder parts(behaviour);
  behaviour.audio_clip = LoadClips(json["audio_clip"]);
  // Null if the record names no source or the named one isn't found; the same holds for the
  // animator.
  behaviour.audio_source = parts.One<AudioSource>(json["audio_source"], "AudioSource");
  behaviour.anim = parts.One<Animator>(json["anim"], "Animator");
}

// "actions": [{"description": "The wick", "action": [calls]}]
void LoadInteractiveObject(InteractiveObject& object, const Json& json) {
  for (const Json& action : json["actions"].Elements()) {
    // An action whose calls have all lost their targets still gets its entry and description, so
    // the positions of the later ones don't shift.
    object.actions.push_back({action["description"].AsText(), PartFinder(object).Calls(action["action"])});
  }
}

// The result is null when no animator is named or found. OnComponentCreated puts the object's own
// Animator in place of a null.
void LoadProximityAnimation(ProximityAnimation& proximity, const Json& json) {
  proximity.animator = PartFinder(proximity).One<Animator>(json["animator"], "Animator");
}

// Move reads these values anew for every way, so the first one needs them by the first frame.
void LoadConstantMoving(ConstantMoving& moving, const Json& json) {
  moving.targetPosition = PointFromJson(json["targetPosition"], moving.targetPosition);
  moving.randomOffset = PointFromJson(json["randomOffset"], moving.randomOffset);
  moving.tweenEase = ParseEase(json["tweenEase"].AsText());
}

// One point for each element, in the order of the list.
std::vector<Vec3> Points(const Json& list) {
  std::vector<Vec3> points;
  for (const Json& point : list.Elements()) points.push_back(PointFromJson(point, Zero));
  return points;
}

// Places and turns are two separate lists that belong together by index: the turn at index 3 goes
// with the place at index 3.
void LoadColliderSnapData(ColliderSnapData& data, const Json& json) {
  data.snapDataPosition = Points(json["snapDataPosition"]);
  data.snapDataRotation = Points(json["snapDataRotation"]);
  data.itemSize = PointFromJson(json["itemSize"], data.itemSize);
  data.snapSideRotation = PointFromJson(json["snapSideRotation"], Zero);
}

// Has the card made: bundles hold no texts.
struct ContentCard final : Component {};
// The component itself stays empty: its loader builds the card and fills it from the record.
void LoadContentCard(ContentCard& card, const Json& json) {
  SceneObject* parent = PartFinder(card).Optional(json["parent"]);
  Vec3 size = PointFromJson(json["size"], Vec3(1));
  // A parent that isn't named and one that isn't found both come as null, and the card then goes
  // on the component's own object.
  auto& content =
      AddContentCard(parent ? *parent : card.Owner(), PointFromJson(json["position"], Zero), size);
  auto type = static_cast<LabeledContent::ContentType>(json["type"].AsInt());
  content.SetContent(type, json["label"].AsText(), json["content"].AsText());
}

}  // namespace

// The names are part of the bundle format: records use them, also as the "component" of a call.
// Renaming a class must leave its text here as it is.
void RegisterBehaviours() {
  RegisterBundleComponent<CustomAction>("CustomAction", LoadCustomAction);
  RegisterBundleComponent<CustomBehaviour>("CustomBehaviour", LoadCustomBehaviour);
  RegisterBundleComponent<InteractiveObject>("InteractiveObject", LoadInteractiveObject);
  RegisterBundleComponent<ProximityAnimation>("ProximityAnimation", LoadProximityAnimation);
  RegisterBundleComponent<ConstantMoving>("ConstantMoving", LoadConstantMoving);
  RegisterBundleComponent<ColliderSnapData>("ColliderSnapData", LoadColliderSnapData);
  // Here the name in the bundles differs from the type that is registered for it.
  RegisterBundleComponent<ContentCard>("LabeledContent", LoadContentCard);
  RegisterBundleComponent<PlayOnPlaceAR>("PlayOnPlaceAR", [](PlayOnPlaceAR& play, const Json& json) {
    // The record calls this list "actions", unlike the member.
    play.customInteractionOnPlaceAR =
        PartFinder(play).Actions<PlayOnPlaceAR::InteractiveAction>(json["actions"]);
  });
  RegisterBundleComponent<ShowObjectOnPlaceAR>(
      "ShowObjectOnPlaceAR", [](ShowObjectOnPlaceAR& show, const Json& json) {
        show.activeObject = PartFinder(show).Objects(json["activeObject"]);
      });
  // Needs no loader, as its one field is in RECORD_FIELDS; ViewCameraPlaceAR and ResetARTrigger
  // have no fields to read.
  RegisterBundleComponent<SimpleRotation>("SimpleRotation");
  RegisterBundleComponent<ViewCameraPlaceAR>("ViewCameraPlaceAR");
  RegisterBundleComponent<ResetARTrigger>("ResetARTrigger");
  RegisterBundleComponent<GravityDirection>("GravityDirection");
  RegisterBundleComponent<BoundingBox>("BoundingBox");
}

}  // namespace Mokura::Interactions
