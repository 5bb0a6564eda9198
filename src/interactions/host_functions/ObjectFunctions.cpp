/*
 * Carries out what scripts ask of scene objects: finding, making, copying, removing, placing and
 * setting their physics. A call names its program by project id and its object by alias, UID or
 * raw name, and the lookups inherited from the base turn these into a pointer that may be null.
 * New objects pass the runner's name check and room check first, and are handed to the runner
 * under their name at the end. Placement calls run through one shared getter and one shared
 * setter, told apart by a finder and a member function pointer. Failures show in the return value,
 * whose meaning differs between the functions.
 */
#include "interactions/host_functions/ObjectFunctions.h"

#include "assets/objects/CustomComponentAnimationController.h"
#include "core/project/ScriptedViewer.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/CreationInstancePhysics.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"

namespace Mokura::Interactions {

// --- Finding

std::optional<std::string_view> FindObject::Mokura_FindObject(Text projectId, Text name) {
  // The result is the caller's own view, not a copy, so it is valid only as long as the characters
  // behind the argument.
  return Instance(projectId, name) ? std::optional(name) : std::nullopt;
}
std::optional<std::string_view> FindObjectUID::Mokura_FindObjectUID(Text projectId, Text uid) {
  return InstanceUID(projectId, uid) ? std::optional(uid) : std::nullopt;
}
std::optional<std::string_view> FindObjectRawName::Mokura_FindObjectRawName(Text projectId, Text name) {
  return ByRawName(projectId, name) ? std::optional(name) : std::nullopt;
}

// --- Making and removing

namespace {

// An object tagged as holder wins over the project's own place. With neither, the result is null
// and the body is created with a null parent.
SceneObject* ParentOfBodies(const std::string& projectId) {
  App& app = App::Current();
  if (SceneObject* holder = app.FindWithTag("creationHolder")) return holder;
  auto* places = app.FindComponent<IProjectPlaces>();
  return places ? places->PlaceOf(projectId) : nullptr;
}

}  // namespace

std::optional<std::string_view> CreateBody::Mokura_CreateBody(Text projectId, Text sceneAlias, Text name) {
  LuaRunner* runner = Runner(projectId);
  // A taken name is refused before anything is made, so a refusal leaves nothing to clean up.
  if (!runner || runner->IsNameTaken(name)) return std::nullopt;
  std::string project(projectId);
  auto scenes = projectDataManager->GetProjectScene(project);
  // A project without scenes and an unknown alias both end as a null scene, and so give the same
  // message.
  auto scene = scenes ? scenes->GetSceneFromAlias(std::string(sceneAlias)) : nullptr;
  if (!scene) {
    Logger::Error("no body in " + std::string(sceneAlias) + ": there is no such scene");
    return std::nullopt;
  }
  // Asked before the object exists. The flag is true because a RigidBody is added below; Duplicate
  // works out the same flag from its original.
  runner->CheckRoomForObject(true);
  SceneObject& object = CreateObject(std::string(name), ParentOfBodies(project));
  auto& body = object.AddComponent<CreationInstancePhysics>();
  // The alias must be in the metadata before the scene and Init receive the body.
  body.GetComponentMetaData()->metaData.aliasName = std::string(name);
  SceneObjectCreationExtension::AddCreationToScene(body, scene);
  object.AddComponent<RigidBody>();
  object.AddComponent<BoxCollider>();
  object.SetLayer(Layer::Default);
  body.Init(*projectDataManager);
  // Comes last, so that the runner gets a body that already has its components, layer and
  // initialisation.
  runner->AddObject(std::string(name), body);
  return name;
}

// Without a program the result is 0, which is different from the -1 for a bad name. An empty new
// name is replaced by a fresh GUID; the script gets back the id and not that name.
double Duplicate::Mokura_Duplicate(Text projectId, Text name, Text newName) {
  LuaRunner* runner = Runner(projectId);
  if (!runner) return 0;
  CreationInstance* original = runner->FindObject(name);
  std::string copyName = newName.empty() ? NewGuid() : std::string(newName);
  if (!original || runner->IsNameTaken(copyName)) return -1;
  runner->CheckRoomForObject(original->GetComponent<RigidBody>());
  // The copy becomes a sibling of the original, so local positions of the two are measured in the
  // same parent.
  CreationInstance& copy = Instantiate(*original, original->Owner().Parent());
  copy.GetComponentMetaData()->metaData.aliasName = copyName;
  // The copy needs a UID of its own, because FindObjectUID and the UID tweens look objects up by
  // it.
  copy.GetComponentMetaData()->GenerateNewUID();
  runner->AddObject(copyName, copy);
  if (auto* animation = copy.GetComponent<CustomComponentAnimationController>())
    animation->PlayStartAnimation();
  return double(copy.Owner().InstanceId());
}

// A missing program counts as done and gives 0; a program without such an object gives -1.
int Destroy::Mokura_Destroy(Text projectId, Text name) {
  if (!Runner(projectId)) return 0;
  SceneObject* object = ByAlias(projectId, name);
  if (!object) return -1;
  // Qualified because the plain name means the enclosing struct here.
  Engine::Destroy(*object);
  return 0;
}

// --- Placement

std::optional<Vec3> PlacementInteraction::Get(Finder find, Text projectId, Text name,
                                              Vec3 (SceneObject::*get)() const) {
  // The program is checked apart from the object, since a null from the finder could not tell
  // which of them is missing. Zeros may also be the true position of an object at its parent's
  // origin; a script that must know asks FindObject.
  if (!Runner(projectId)) return std::nullopt;
  SceneObject* object = find(projectId, name);
  return object ? (object->*get)() : Zero;
}

// A missing object is no error: the result is 0 whether or not something was set. Objects without
// a CreationInstance have no arrival to finish and are set directly.
int PlacementInteraction::Set(SceneObject* object, void (SceneObject::*set)(Vec3), Vec3 value) {
  if (!object) return 0;
  // Its glide to its place in a new scene would undo it.
  if (auto* placed = object->GetComponent<CreationInstance>()) placed->Arrive();
  (object->*set)(value);
  return 0;
}

std::optional<Vec3> GetObjectPosition::Mokura_GetObjectPosition(Text projectId, Text name) {
  return Get(ByAlias, projectId, name, &SceneObject::LocalPosition);
}
std::optional<Vec3> GetObjectRotation::Mokura_GetObjectRotation(Text projectId, Text name) {
  return Get(ByAlias, projectId, name, &SceneObject::LocalEulerAngles);
}
std::optional<Vec3> GetObjectScale::Mokura_GetObjectScale(Text projectId, Text name) {
  return Get(ByAlias, projectId, name, &SceneObject::LocalScale);
}
int SetObjectPosition::Mokura_SetObjectPosition(Text projectId, Text name, Vec3 position) {
  return Set(ByAlias(projectId, name), &SceneObject::SetLocalPosition, position);
}
int SetObjectRotation::Mokura_SetObjectRotation(Text projectId, Text name, Vec3 angles) {
  return Set(ByAlias(projectId, name), &SceneObject::SetLocalEulerAngles, angles);
}
int SetObjectScale::Mokura_SetObjectScale(Text projectId, Text name, Vec3 scale) {
  return Set(ByAlias(projectId, name), &SceneObject::SetLocalScale, scale);
}
// Works in world space. Under an unrotated, unscaled parent at (1, 0, 0), setting (3, 0, 0) leaves
// a local position of (2, 0, 0).
int SetObjectGlobalPosition::Mokura_SetObjectGlobalPosition(Text projectId, Text name, Vec3 position) {
  return Set(ByAlias(projectId, name), &SceneObject::SetPosition, position);
}

// The raw forms differ from those above in the finder alone, so arrival and missing objects are
// treated the same way.
std::optional<Vec3> GetObjectPositionRaw::Mokura_GetObjectPositionRaw(Text projectId, Text name) {
  return Get(ByRawName, projectId, name, &SceneObject::LocalPosition);
}
std::optional<Vec3> GetObjectRotationRaw::Mokura_GetObjectRotationRaw(Text projectId, Text name) {
  return Get(ByRawName, projectId, name, &SceneObject::LocalEulerAngles);
}
std::optional<Vec3> GetObjectScaleRaw::Mokura_GetObjectScaleRaw(Text projectId, Text name) {
  return Get(ByRawName, projectId, name, &SceneObject::LocalScale);
}
int SetObjectPositionRaw::Mokura_SetObjectPositionRaw(Text projectId, Text name, Vec3 position) {
  return Set(ByRawName(projectId, name), &SceneObject::SetLocalPosition, position);
}
int SetObjectRotationRaw::Mokura_SetObjectRotationRaw(Text projectId, Text name, Vec3 angles) {
  return Set(ByRawName(projectId, name), &SceneObject::SetLocalEulerAngles, angles);
}
int SetObjectScaleRaw::Mokura_SetObjectScaleRaw(Text projectId, Text name, Vec3 scale) {
  return Set(ByRawName(projectId, name), &SceneObject::SetLocalScale, scale);
}

int LookAt::Mokura_LookAt(Text projectId, Text name, Text targetName) {
  SceneObject *object = ByAlias(projectId, name), *target = ByAlias(projectId, targetName);
  // Turns once and does not follow the target later. Position is used instead of LocalPosition, so
  // the two may have different parents.
  if (object && target) object->LookAt(target->Position());
  return 0;
}

int LookAtCam::Mokura_LookAtCam(Text projectId, Text name) {
  SceneObject* object = ByAlias(projectId, name);
  Camera* camera = Camera::Main();
  if (object && camera) object->LookAt(camera->Owner().Position());
  return 0;
}

int SetLayer::Mokura_SetLayer(Text projectId, Text name, Text layerName) {
  int layer = Layer::FromName(layerName);
  // Checked before the object, so a wrong layer name is logged even when the object is missing
  // too. A missing object is not logged.
  if (layer < 0) Logger::Error("there is no layer " + std::string(layerName));
  SceneObject* object = ByAlias(projectId, name);
  if (object && layer >= 0) MokuraUtility::SetLayerRecursively(*object, layer);
  return 0;
}

// --- Physics

int SetKinematic::Mokura_SetKinematic(Text projectId, Text name, bool isKinematic) {
  SceneObject* object = ByAlias(projectId, name);
  auto* body = object ? object->GetComponent<RigidBody>() : nullptr;
  // The 1 covers a missing object as well as an object without a body.
  if (!body) return 1;
  body->isKinematic = isKinematic;
  return 0;
}

int EnableCollider::Mokura_EnableCollider(Text projectId, Text name, bool isEnabled) {
  SceneObject* object = ByAlias(projectId, name);
  // Unlike the two body functions around it, this one gives 0 even when there is nothing to
  // switch.
  if (auto* collider = object ? object->GetComponent<Collider>() : nullptr) collider->SetEnabled(isEnabled);
  return 0;
}

int SetColliderConstraint::Mokura_SetColliderConstraint(Text projectId, Text name, bool positionX,
                                                        bool positionY, bool positionZ, bool rotationX,
                                                        bool rotationY, bool rotationZ) {
  SceneObject* object = ByAlias(projectId, name);
  auto* body = object ? object->GetComponent<RigidBody>() : nullptr;
  if (!body) return 1;
  // True freezes an axis. The six flags replace the earlier ones together, so a script must repeat
  // those it wants to keep. Position (false, true, false) with rotation (true, false, true) lets a
  // body slide along x and z and turn about y.
  body->freezePosition = {positionX, positionY, positionZ};
  body->freezeRotation = {rotationX, rotationY, rotationZ};
  return 0;
}

}  // namespace Mokura::Interactions
