/*
 * Declares the object functions that scripts call, one struct for each, with a single method named
 * after the struct. Being separate types lets InteractionConfig pick one out of its table by
 * class. They have no fields, so what a call needs comes in through its arguments and through what
 * the base shares. The placement structs add a common getter and setter between themselves and the
 * base.
 */
#pragma once
#include "interactions/host_functions/BaseInteraction.h"

// Find, make, place and remove objects.
namespace Mokura::Interactions {

// The name that was given, or nothing.
struct FindObject : BaseInteraction {
  // The returned view points at the argument's characters; copy it to keep it longer.
  std::optional<Text> Mokura_FindObject(Text projectId, Text name);
};
struct FindObjectUID : BaseInteraction {
  std::optional<Text> Mokura_FindObjectUID(Text projectId, Text uid);
};
struct FindObjectRawName : BaseInteraction {
  std::optional<Text> Mokura_FindObjectRawName(Text projectId, Text name);
};

// An invisible body that tells the program what it touches.
struct CreateBody : BaseInteraction {
  // Gives nothing when the program is unknown, the name is taken or the alias fits no scene.
  std::optional<Text> Mokura_CreateBody(Text projectId, Text sceneAlias, Text name);
};
// The copy's id; -1 when there is no such object or the new name is taken.
struct Duplicate : BaseInteraction {
  // Gives 0 without a program. With an empty new name the copy is named by a new GUID.
  double Mokura_Duplicate(Text projectId, Text name, Text newName);
};
struct Destroy : BaseInteraction {
  // 0 when removed or when there is no program, -1 when the program has no such object.
  int Mokura_Destroy(Text projectId, Text name);
};

// --- Placement in the parent, unless the name says otherwise; angles in degrees
class PlacementInteraction : public BaseInteraction {
 protected:
  // Nothing without a program, zeros without an object.
  static std::optional<Vec3> Get(Finder find, Text projectId, Text name, Vec3 (SceneObject::*get)() const);
  // Takes an object already found, where Get takes the finder: Set answers 0 in any case and need
  // not tell a missing program from a missing object.
  static int Set(SceneObject* object, void (SceneObject::*set)(Vec3), Vec3 value);
};
struct GetObjectPosition : PlacementInteraction {
  std::optional<Vec3> Mokura_GetObjectPosition(Text projectId, Text name);
};
struct SetObjectPosition : PlacementInteraction {
  int Mokura_SetObjectPosition(Text projectId, Text name, Vec3 position);
};
struct SetObjectGlobalPosition : PlacementInteraction {
  // The position is in world space, whatever the parent.
  int Mokura_SetObjectGlobalPosition(Text projectId, Text name, Vec3 position);
};
struct GetObjectRotation : PlacementInteraction {
  std::optional<Vec3> Mokura_GetObjectRotation(Text projectId, Text name);
};
struct SetObjectRotation : PlacementInteraction {
  int Mokura_SetObjectRotation(Text projectId, Text name, Vec3 angles);
};
struct GetObjectScale : PlacementInteraction {
  std::optional<Vec3> Mokura_GetObjectScale(Text projectId, Text name);
};
struct SetObjectScale : PlacementInteraction {
  int Mokura_SetObjectScale(Text projectId, Text name, Vec3 scale);
};
struct GetObjectPositionRaw : PlacementInteraction {
  // Looks the object up by raw name and not by alias, as do the other Raw structs.
  std::optional<Vec3> Mokura_GetObjectPositionRaw(Text projectId, Text name);
};
struct SetObjectPositionRaw : PlacementInteraction {
  int Mokura_SetObjectPositionRaw(Text projectId, Text name, Vec3 position);
};
struct GetObjectRotationRaw : PlacementInteraction {
  std::optional<Vec3> Mokura_GetObjectRotationRaw(Text projectId, Text name);
};
struct SetObjectRotationRaw : PlacementInteraction {
  int Mokura_SetObjectRotationRaw(Text projectId, Text name, Vec3 angles);
};
struct GetObjectScaleRaw : PlacementInteraction {
  std::optional<Vec3> Mokura_GetObjectScaleRaw(Text projectId, Text name);
};
struct SetObjectScaleRaw : PlacementInteraction {
  int Mokura_SetObjectScaleRaw(Text projectId, Text name, Vec3 scale);
};
struct LookAt : BaseInteraction {
  // A single turn; call it again when either object has moved. Nothing happens unless both are
  // found.
  int Mokura_LookAt(Text projectId, Text name, Text targetName);
};
struct LookAtCam : BaseInteraction {
  int Mokura_LookAtCam(Text projectId, Text name);
};

struct SetLayer : BaseInteraction {
  // The layer goes to the object's descendants too. An unknown layer is logged and changes
  // nothing, and the result is still 0.
  int Mokura_SetLayer(Text projectId, Text name, Text layerName);
};

// --- Physics; 1 when there is no body
struct SetKinematic : BaseInteraction {
  int Mokura_SetKinematic(Text projectId, Text name, bool isKinematic);
};
struct EnableCollider : BaseInteraction {
  // Gives 0 also when there is no object or no collider.
  int Mokura_EnableCollider(Text projectId, Text name, bool isEnabled);
};
struct SetColliderConstraint : BaseInteraction {
  // True locks the axis, false frees it; flags from an earlier call are overwritten.
  int Mokura_SetColliderConstraint(Text projectId, Text name, bool positionX, bool positionY, bool positionZ,
                                   bool rotationX, bool rotationY, bool rotationZ);
};

}  // namespace Mokura::Interactions
