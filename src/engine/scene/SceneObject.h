#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Math.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/LiveView.h"
#include "engine/scene/Object.h"

namespace Engine {

class App;
class AppScene;

// Layers by number, 0 to 31; some have names that the app uses.
namespace Layer {
inline constexpr int Default = 0, UI = 5, Annotation = 16, Ground = 20, TempLayer = 28;
inline constexpr int Tools = 24;      // handles and the like: not part of what the user makes
int FromName(std::string_view name);  // -1 for an unknown name
inline constexpr uint32_t Mask(int layer) { return 1u << layer; }
inline constexpr uint32_t All = ~0u;
inline constexpr uint32_t AllButTools = ~Mask(Tools);
}  // namespace Layer

// A node of an app scene: a place in the world, children and components. Owned by its app scene; made with
// `CreateObject`, `Instantiate` or a builder, ended with `Destroy`.
class SceneObject final : public Object {
 public:
  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int GetLayer() const { return layer_; }
  void SetLayer(int layer) { layer_ = layer; }
  void SetLayerRecursively(int layer);

  bool IsActiveSelf() const { return isActiveSelf_; }
  bool IsActive() const { return isActive_; }  // itself and all its parents
  void SetActive(bool active);

  App& GetApp() const { return *app_; }
  AppScene& GetScene() const { return *scene_; }

  // The tree.
  SceneObject* Parent() const { return parent_; }
  SceneObject& Root();
  void SetParent(SceneObject* parent, bool keepWorldPlacement = true);
  LiveView<SceneObject> Children() const { return children_; }
  size_t ChildCount() const { return children_.size(); }
  SceneObject* Child(size_t index) const { return index < children_.size() ? children_[index] : nullptr; }
  SceneObject* FindChild(std::string_view path) const;       // names joined by "/"
  SceneObject* FindDescendant(std::string_view name) const;  // depth first
  bool IsChildOf(const SceneObject& ancestor) const;         // also of itself
  size_t SiblingIndex() const;
  void SetSiblingIndex(size_t index);
  void MoveToFront() { SetSiblingIndex(SIZE_MAX); }  // last child: drawn last

  // Placement in the parent.
  Vec3 LocalPosition() const { return localPosition_; }
  Quaternion LocalRotation() const { return localRotation_; }
  Vec3 LocalEulerAngles() const { return ToEuler(localRotation_); }
  Vec3 LocalScale() const { return localScale_; }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetLocalEulerAngles(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }
  void SetLocalScale(Vec3 scale);
  void ResetLocalPlacement();

  // Placement in the world.
  Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
  Quaternion Rotation() const;
  Vec3 EulerAngles() const { return ToEuler(Rotation()); }
  Vec3 WorldScale() const;  // as far as a turned parent's uneven scale can be told in three numbers
  void SetPosition(Vec3 position);
  void SetRotation(Quaternion rotation);
  void SetEulerAngles(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
  void SetWorldScale(Vec3 scale);
  Vec3 ForwardDirection() const { return Rotation() * Forward; }
  Vec3 UpDirection() const { return Rotation() * Up; }
  Vec3 RightDirection() const { return Rotation() * Right; }
  void LookAt(Vec3 target, Vec3 up = Up);
  void Rotate(Vec3 degrees, bool inWorld = false);
  void RotateAround(Vec3 point, Vec3 axis, float degrees);
  void Translate(Vec3 movement, bool inWorld = false);
  const Matrix4& LocalToWorld() const;
  Matrix4 WorldToLocal() const { return glm::inverse(LocalToWorld()); }
  Vec3 ToWorld(Vec3 localPoint) const { return TransformPoint(LocalToWorld(), localPoint); }
  Vec3 ToLocal(Vec3 worldPoint) const;  // 0 along an axis that is scaled to nothing
  // Grows with every change of the world placement; for whoever caches what depends on it.
  uint32_t PlacementVersion() const;

  // Components. `setUp` runs before the hooks: it sets what OnComponentCreated needs.
  template <class T>
  T& AddComponent() {
    return static_cast<T&>(AddComponent(ComponentType::Of<T>(), nullptr));
  }
  template <class T, class SetUp>
  T& AddComponent(SetUp setUp) {
    return static_cast<T&>(AddComponent(ComponentType::Of<T>(),
                                        [&](Component& component) { setUp(static_cast<T&>(component)); }));
  }
  // T may be a base class or an interface. Components that were destroyed are not found.
  template <class T>
  T* GetComponent() const {
    for (Component* component : components_) {
      if (T* found = dynamic_cast<T*>(component)) return found;
    }
    return nullptr;
  }
  template <class T>
  T& GetOrAddComponent() {
    T* found = GetComponent<T>();
    return found ? *found : AddComponent<T>();
  }
  template <class T>
  std::vector<T*> GetComponents() const {
    std::vector<T*> found;
    CollectComponents(found);
    return found;
  }
  // The object itself, then its descendants depth first.
  template <class T>
  T* GetComponentInChildren(bool includeInactive = false) const {
    if (!includeInactive && !isActive_) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (SceneObject* child : children_) {
      if (!includeInactive && !child->isActiveSelf_) continue;
      if (T* found = child->GetComponentInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
    std::vector<T*> found;
    if (includeInactive || isActive_) CollectInChildren(found, includeInactive);
    return found;
  }
  template <class T>
  T* GetComponentInParent() const {  // the object itself, then its ancestors
    for (const SceneObject* object = this; object; object = object->parent_) {
      if (T* found = object->GetComponent<T>()) return found;
    }
    return nullptr;
  }
  LiveView<Component> Components() const { return components_; }

  // Calls the operation on every component that declares it; true when one did.
  bool SendMessage(std::string_view operation, const OperationArgument& argument = {});

  ~SceneObject() override;

 private:
  friend class App;
  friend class AppScene;
  friend class Component;

  SceneObject(App& app, AppScene& scene, std::string name);
  SceneObject(const SceneObject& other);

  template <class T>
  void CollectComponents(std::vector<T*>& found) const {
    for (Component* component : components_) {
      if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
    }
  }
  template <class T>
  void CollectInChildren(std::vector<T*>& found, bool includeInactive) const {
    CollectComponents(found);
    for (SceneObject* child : children_) {
      if (includeInactive || child->isActiveSelf_) child->CollectInChildren(found, includeInactive);
    }
  }

  Component& AddComponent(const ComponentType& type, const std::function<void(Component&)>& setUp);
  std::vector<SceneObject*>& Siblings() const;
  Vec3 ScaleFor(Quaternion childRotation) const;
  void UpdateActive();
  void MarkMoved();

  App* app_;
  AppScene* scene_;
  std::string name_;
  std::string tag_ = "Untagged";
  int layer_ = Layer::Default;
  bool isActiveSelf_ = true;
  bool isActive_ = true;
  bool isTemplate_ = false;

  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;

  Vec3 localPosition_{0};
  Quaternion localRotation_{1, 0, 0, 0};
  Vec3 localScale_{1};
  mutable Matrix4 localToWorld_{1};
  mutable bool isMatrixOld_ = true;
  mutable uint32_t placementVersion_ = 0;
};

template <class T>
T* Component::GetComponent() const {
  return owner_->GetComponent<T>();
}

}  // namespace Engine
