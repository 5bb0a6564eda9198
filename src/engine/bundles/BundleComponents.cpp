/*
 * Keeps a table from the names of component kinds to the functions that add, load, match and save
 * them. SaveComponents walks down an object and writes a flat list, in which each record names its
 * object by path; LoadComponents finds those objects again and fills them in two passes. The table
 * is shared by the whole program, so the app has to register its kinds before it loads bundles
 * that use them.
 */
#include "engine/bundles/BundleComponents.h"

#include <map>

#include "engine/base/Logger.h"
#include "engine/bundles/AnimatorRecord.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace Engine {
namespace {

// Written only when it is set; LoadCollider assigns the flag whether or not the record has it.
void SaveCollider(const Collider& collider, Json& json) {
  if (collider.isTrigger) json.Set("isTrigger", true);
}
void LoadCollider(Collider& collider, const Json& json) { collider.isTrigger = json["isTrigger"].AsBool(); }

using Kinds = std::map<std::string, BundleComponentKind>;

template <class T, class Save, class Load>
void AddKind(Kinds& kinds, std::string kind, Save save, Load load) {
  BundleComponentKind& functions = kinds[std::move(kind)] = MakeBundleComponentKind<T>(load);
  functions.save = [save](const Component& component, Json& json) {
    // The class must be exactly T. A derived class would pass a dynamic_cast, but be written as
    // its base and lose what it adds. The check also makes the static_cast below valid.
    if (typeid(component) != typeid(T)) return false;
    save(static_cast<const T&>(component), json);
    return true;
  };
}

Kinds EngineKinds() {
  Kinds kinds;
  AddKind<BoxCollider>(
      kinds, "BoxCollider",
      [](const BoxCollider& box, Json& json) {
        json.Set("center", PointToJson(box.center));
        json.Set("size", PointToJson(box.size));
        SaveCollider(box, json);
      },
      [](BoxCollider& box, const Json& json) {
        // The present value is the fallback, so a record without a center or size leaves the box
        // as it was made. The other kinds do the same with their sizes.
        box.center = PointFromJson(json["center"], box.center);
        box.size = PointFromJson(json["size"], box.size);
        LoadCollider(box, json);
      });
  AddKind<SphereCollider>(
      kinds, "SphereCollider",
      [](const SphereCollider& sphere, Json& json) {
        json.Set("center", PointToJson(sphere.center));
        json.Set("radius", sphere.radius);
        SaveCollider(sphere, json);
      },
      [](SphereCollider& sphere, const Json& json) {
        sphere.center = PointFromJson(json["center"], sphere.center);
        sphere.radius = json["radius"].AsFloat(sphere.radius);
        LoadCollider(sphere, json);
      });
  AddKind<CapsuleCollider>(
      kinds, "CapsuleCollider",
      [](const CapsuleCollider& capsule, Json& json) {
        json.Set("center", PointToJson(capsule.center));
        json.Set("radius", capsule.radius);
        json.Set("height", capsule.height);
        json.Set("axis", capsule.axis);
        SaveCollider(capsule, json);
      },
      [](CapsuleCollider& capsule, const Json& json) {
        capsule.center = PointFromJson(json["center"], capsule.center);
        capsule.radius = json["radius"].AsFloat(capsule.radius);
        capsule.height = json["height"].AsFloat(capsule.height);
        // Keeps an axis from a file within the three there are: 5 becomes 2, and -1 becomes 0.
        capsule.axis = std::clamp(json["axis"].AsInt(capsule.axis), 0, 2);
        LoadCollider(capsule, json);
      });
  // Takes the mesh of the renderer beside it.
  AddKind<MeshCollider>(
      kinds, "MeshCollider",
      [](const MeshCollider& mesh, Json& json) {
        json.Set("isConvex", mesh.isConvex);
        SaveCollider(mesh, json);
      },
      [](MeshCollider& mesh, const Json& json) {
        mesh.isConvex = json["isConvex"].AsBool();
        LoadCollider(mesh, json);
      });
  AddKind<RigidBody>(
      kinds, "RigidBody",
      [](const RigidBody& body, Json& json) {
        json.Set("mass", body.mass);
        json.Set("useGravity", body.useGravity);
        json.Set("isKinematic", body.isKinematic);
      },
      [](RigidBody& body, const Json& json) {
        body.mass = json["mass"].AsFloat(body.mass);
        body.useGravity = json["useGravity"].AsBool(body.useGravity);
        body.isKinematic = json["isKinematic"].AsBool(body.isKinematic);
      });
  // Has no save function, so a live Animator isn't written. It gets into a bundle through a
  // ComponentRecord.
  kinds["Animator"] = MakeBundleComponentKind<Animator>(LoadAnimator);
  return kinds;
}

Kinds& AllKinds() {
  // Made on first use, so a registration that runs before main finds the engine's kinds already in
  // place.
  static Kinds kinds = EngineKinds();
  return kinds;
}

// Paths start below the root, which itself has the empty path: a child is "Top", and its child
// "Top/Knob". An inactive child is skipped together with what is below it.
void SaveBelow(const SceneObject& object, const std::string& path, Json& list) {
  for (const Component* component : object.Components()) {
    if (auto* record = dynamic_cast<const ComponentRecord*>(component)) {
      // The record goes in as it stands, with its object replaced by the path here. Its kind isn't
      // checked, so an unknown one shows up as a warning in LoadComponents.
      list.Add(record->json).Set("object", path);
    }
    // Each kind gets a fresh record to try, which is dropped when save answers that the component
    // is of another class.
    for (auto& [kind, functions] : AllKinds()) {
      Json json;
      json.Set("object", path);
      json.Set("kind", kind);
      if (functions.save && functions.save(*component, json)) list.Add(std::move(json));
    }
  }
  for (const SceneObject* child : object.Children()) {
    if (child->IsActiveSelf())
      SaveBelow(*child, path.empty() ? child->Name() : path + "/" + child->Name(), list);
  }
}

}  // namespace

Json PointToJson(Vec3 vector) { return Json::Array({vector.x, vector.y, vector.z}); }

Vec3 PointFromJson(const Json& list, Vec3 fallback) {
  // Each coordinate has a fallback of its own, so one that is missing doesn't discard the other
  // two.
  for (int i = 0; i < 3; ++i) fallback[i] = list[size_t(i)].AsFloat(fallback[i]);
  return fallback;
}

void RegisterBundleComponent(std::string kind, BundleComponentKind functions) {
  // A kind that is registered again replaces the former one, the engine's own included.
  AllKinds()[std::move(kind)] = std::move(functions);
}

// Offsets count from the address that `type` was built from, so `component` has to be that same
// pointer, not one to a base class.
void ReadFields(void* component, const RecordType& type, const Json& json) {
  for (const RecordType::Field& field : type.fields) {
    const Json* value = json.Find(field.name);
    // The result is dropped on purpose: a value that doesn't fit its field doesn't keep the others
    // from being read.
    if (value) (void)ReadJson(*field.type, static_cast<char*>(component) + field.offset, value->Write());
  }
}

Component* FindBundleComponent(const SceneObject& object, const std::string& kind) {
  auto known = AllKinds().find(kind);
  if (known == AllKinds().end()) return nullptr;
  for (Component* component : object.Components()) {
    // Unlike saving, this also accepts classes derived from the kind's own.
    if (known->second.matches(*component)) return component;
  }
  return nullptr;
}

Json SaveComponents(const SceneObject& root) {
  Json list = Json::Array();
  SaveBelow(root, "", list);
  return list;
}

void LoadComponents(SceneObject& root, const Json& list) {
  // Loading waits until the last component is added, so that a load function can look up
  // components which stand later in the list.
  std::vector<std::function<void()>> loads;
  for (const Json& json : list.Elements()) {
    std::string path = json["object"].AsText(), kind = json["kind"].AsText();
    SceneObject* object = path.empty() ? &root : root.FindChild(path);
    auto known = AllKinds().find(kind);
    if (!object || known == AllKinds().end()) {
      Logger::Warning(root.Name() + ": a component \"" + kind + "\" of \"" + path + "\" is left out");
      continue;
    }
    Component& made = known->second.add(*object);
    // References are enough here, as the functions run below while the list and the table of kinds
    // are still there.
    loads.push_back([&made, &json, &load = known->second.load] { load(made, json); });
  }
  for (auto& load : loads) load();
}

}  // namespace Engine
