/*
 * Keeps the tree of objects with their active state, placement and components. Local placement is
 * what is stored: world setters convert to it through the parent, and a change marks the matrices
 * below as old until LocalToWorld is asked for them. Changes of activity and of parent go through
 * UpdateActive, which settles the flags of the whole subtree before the app wakes or puts to sleep
 * its components. Siblings gives the list that holds an object, either its parent's children or
 * its scene's roots.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/scene/App.h"

namespace Engine {

int Layer::FromName(std::string_view name) {
  static constexpr std::array<std::pair<std::string_view, int>, 8> names = {{{"Default", Default},
                                                                             {"UI", UI},
                                                                             {"Annotation", Annotation},
                                                                             {"hiderecord", Ground},
                                                                             {"Tools", Tools},
                                                                             {"BaseMove", 21},
                                                                             {"ARObject", 22},
                                                                             {"TempLayer", TempLayer}}};
  for (auto& [known, layer] : names) {
    if (known == name) return layer;
  }
  return -1;
}

SceneObject::SceneObject(App& app, AppScene& scene, std::string name)
    : app_(&app), scene_(&scene), name_(std::move(name)) {}

// Copies the object's own values alone. Parent, children and components are not taken, nor is the
// effective isActive_, and the copy is not entered in the scene's roots_; that is left to the code
// that copies.
SceneObject::SceneObject(const SceneObject& other)
    : Object(other),
      app_(other.app_),
      scene_(other.scene_),
      name_(other.name_),
      tag_(other.tag_),
      layer_(other.layer_),
      isActiveSelf_(other.isActiveSelf_),
      localPosition_(other.localPosition_),
      localRotation_(other.localRotation_),
      localScale_(other.localScale_) {}

SceneObject::~SceneObject() = default;

void SceneObject::SetLayerRecursively(int layer) {
  layer_ = layer;
  for (SceneObject* child : children_) child->SetLayerRecursively(layer);
}

void SceneObject::SetActive(bool active) {
  if (isActiveSelf_ == active) return;
  isActiveSelf_ = active;
  UpdateActive();
}

// Brings the active flags of the tree up to date and tells the components.
void SceneObject::UpdateActive() {
  // isActiveSelf_ is the object's own wish, isActive_ the effect. Switching on a child of an
  // inactive parent changes the wish alone and returns here; when the parent becomes active, mark
  // reaches the child and switches it on.
  bool active = isActiveSelf_ && (!parent_ || parent_->isActive_);
  if (active == isActive_) return;
  auto mark = [](auto& self, SceneObject& object, bool parentActive) -> void {
    object.isActive_ = parentActive && object.isActiveSelf_;
    for (SceneObject* child : object.children_) self(self, *child, object.isActive_);
  };
  // The flags are complete before Wake or Sleep, so component code that runs there sees the
  // finished state of the tree.
  mark(mark, *this, !parent_ || parent_->isActive_);
  if (active) {
    app_->Wake(*this);
  } else {
    app_->Sleep(*this);
  }
}

SceneObject& SceneObject::Root() { return parent_ ? parent_->Root() : *this; }

// The answer depends on parent_ and scene_ as they stand, so SetParent must take the object out of
// the old list before it changes either.
std::vector<SceneObject*>& SceneObject::Siblings() const {
  return parent_ ? parent_->children_ : scene_->roots_;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlacement) {
  if (parent == parent_ || isDestroyed_) return;
  // IsChildOf counts the object itself, so this also covers making an object its own parent.
  assert((!parent || !parent->IsChildOf(*this)) && "an object can't become its own descendant");
  Vec3 position = Position();
  Quaternion rotation = Rotation();
  Vec3 scale = WorldScale();

  std::erase(Siblings(), this);
  parent_ = parent;
  if (parent && parent->scene_ != scene_) {
    auto move = [](auto& self, SceneObject& object, AppScene* scene) -> void {
      object.scene_ = scene;
      for (SceneObject* child : object.children_) self(self, *child, scene);
    };
    move(move, *this, parent->scene_);
  }
  Siblings().push_back(this);

  // The local values are still the same, but under another parent they give another world matrix.
  MarkMoved();
  if (keepWorldPlacement) {
    SetPosition(position);
    SetRotation(rotation);
    // Comes after the rotation, because SetWorldScale works with localRotation_.
    SetWorldScale(scale);
  }
  UpdateActive();
  if (parent && parent->isDestroyed_) app_->MarkDestroyed(*this);
}

// Same-named siblings are tried in turn: with two children "Row" of which the second has an
// "Icon", "Row/Icon" is still found.
SceneObject* SceneObject::FindChild(std::string_view path) const {
  auto slash = path.find('/');
  auto name = path.substr(0, slash);
  for (SceneObject* child : children_) {
    if (child->name_ != name) continue;
    if (slash == path.npos) return child;
    if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

// Goes depth first, so a match deep below the first child is found before a direct child further
// on.
SceneObject* SceneObject::FindDescendant(std::string_view name) const {
  for (SceneObject* child : children_) {
    if (child->name_ == name) return child;
    if (SceneObject* found = child->FindDescendant(name)) return found;
  }
  return nullptr;
}

bool SceneObject::IsChildOf(const SceneObject& ancestor) const {
  for (const SceneObject* object = this; object; object = object->parent_) {
    if (object == &ancestor) return true;
  }
  return false;
}

size_t SceneObject::SiblingIndex() const {
  auto& siblings = Siblings();
  return std::find(siblings.begin(), siblings.end(), this) - siblings.begin();
}

// The index counts without the object itself: in A, B, C, moving A to 1 gives B, A, C. An index
// past the end puts it last.
void SceneObject::SetSiblingIndex(size_t index) {
  if (isDestroyed_) return;
  auto& siblings = Siblings();
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + std::min(index, siblings.size()), this);
}

void SceneObject::SetLocalPosition(Vec3 position) {
  if (std::exchange(localPosition_, position) != position) MarkMoved();
}
void SceneObject::SetLocalRotation(Quaternion rotation) {
  rotation = glm::normalize(rotation);
  if (std::exchange(localRotation_, rotation) != rotation) MarkMoved();
}
void SceneObject::SetLocalScale(Vec3 scale) {
  if (std::exchange(localScale_, scale) != scale) MarkMoved();
}
void SceneObject::ResetLocalPlacement() {
  localPosition_ = Vec3(0);
  localRotation_ = Identity;
  localScale_ = Vec3(1);
  MarkMoved();
}

// No matrix is current below an old one, because LocalToWorld brings the parents up to date first.
// The early return relies on this.
void SceneObject::MarkMoved() {
  if (isMatrixOld_) return;  // then everything below is marked too
  isMatrixOld_ = true;
  for (SceneObject* child : children_) child->MarkMoved();
}

const Matrix4& SceneObject::LocalToWorld() const {
  if (isMatrixOld_) {
    Matrix4 local = Compose(localPosition_, localRotation_, localScale_);
    localToWorld_ = parent_ ? parent_->LocalToWorld() * local : local;
    isMatrixOld_ = false;
    // Counts recalculations, not moves: three moves between two reads add 1. PlacementVersion
    // therefore calls LocalToWorld first, or a move not yet read would be missed.
    ++placementVersion_;
  }
  return localToWorld_;
}

uint32_t SceneObject::PlacementVersion() const {
  LocalToWorld();
  return placementVersion_;
}

Quaternion SceneObject::Rotation() const {
  return parent_ ? parent_->Rotation() * localRotation_ : localRotation_;
}

Vec3 SceneObject::WorldScale() const {
  return parent_ ? parent_->ScaleFor(localRotation_) * localScale_ : localScale_;
}

// What this object's scale does to a child that is turned like this.
Vec3 SceneObject::ScaleFor(Quaternion childRotation) const {
  // Measures how far the scale stretches each of the child's turned axes. With a scale of (2, 1,
  // 1) and a child turned 90 degrees about z, the child's x lies along y and its y along x, which
  // gives (1, 2, 1).
  Vec3 scale = WorldScale();
  if (childRotation == Identity || (scale.x == scale.y && scale.y == scale.z)) return scale;
  glm::mat3 turn = glm::mat3_cast(childRotation);
  Vec3 seen;
  for (int axis = 0; axis < 3; ++axis) seen[axis] = glm::dot(turn[axis] * scale, turn[axis]);
  return seen;
}

Vec3 SceneObject::ToLocal(Vec3 worldPoint) const {
  const Matrix4& matrix = LocalToWorld();
  // A flattened axis leaves no usable inverse, so the point is then projected onto each axis that
  // remains. With a scale of (2, 0, 1) at the origin, (4, 5, 3) becomes (2, 0, 3).
  if (std::abs(glm::determinant(glm::mat3(matrix))) > 1e-30f)
    return TransformPoint(WorldToLocal(), worldPoint);
  Vec3 local{0};
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 direction{matrix[axis]};
    float square = glm::dot(direction, direction);
    if (square > 1e-20f) local[axis] = glm::dot(direction, worldPoint - Vec3(matrix[3])) / square;
  }
  return local;
}

void SceneObject::SetPosition(Vec3 position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}
void SceneObject::SetRotation(Quaternion rotation) {
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * rotation : rotation);
}
void SceneObject::SetWorldScale(Vec3 scale) {
  Vec3 parentScale = parent_ ? parent_->ScaleFor(localRotation_) : Vec3(1);
  // Under a parent scale of 2, a wanted 3 becomes a local 1.5. Where the parent is flat, no local
  // scale can help, and 0 avoids a division by zero.
  for (int i = 0; i < 3; ++i) scale[i] = parentScale[i] == 0 ? 0 : scale[i] / parentScale[i];
  SetLocalScale(scale);
}

void SceneObject::LookAt(Vec3 target, Vec3 up) {
  Vec3 direction = target - Position();
  if (glm::dot(direction, direction) > 0) SetRotation(LookRotation(direction, up));
}

// The order of the factors decides: in front, the turn is about the world's axes, behind, about
// the object's own.
void SceneObject::Rotate(Vec3 degrees, bool inWorld) {
  if (inWorld) {
    SetRotation(FromEuler(degrees) * Rotation());
  } else {
    SetLocalRotation(localRotation_ * FromEuler(degrees));
  }
}

void SceneObject::RotateAround(Vec3 point, Vec3 axis, float degrees) {
  Quaternion turn = AngleAxis(degrees, axis);
  SetPosition(point + turn * (Position() - point));
  SetRotation(turn * Rotation());
}

// A movement that isn't in world axes is turned with the object but not scaled: (1, 0, 0) moves it
// by one world unit even at scale 2.
void SceneObject::Translate(Vec3 movement, bool inWorld) {
  SetPosition(Position() + (inWorld ? movement : Rotation() * movement));
}

Component& SceneObject::AddComponent(const ComponentType& type,
                                     const std::function<void(Component&)>& setUp) {
  void* memory = type.Allocate();
  ObjectTable::ConstructIn(ObjectTable::Reserve(memory));
  Component* component;
  {
    WiredFieldsScope scope(type.wiredFields, memory, type.size);
    component = type.construct(memory);
  }
  // The constructor has already run, so it can't rely on owner_ or type_.
  component->owner_ = this;
  component->type_ = &type;
  components_.push_back(component);
  // Runs before injection and waking, so what it sets is there when the component wakes.
  if (setUp) setUp(*component);
  // During a scene build this is left to FinishBuilding, which injects and wakes the new
  // components together. Those of a template are left as they are.
  if (!isTemplate_ && !app_->IsBuilding()) {
    app_->Inject(*component);
    app_->Wake({Ref<Component>(*component)});
  }
  component->isDestroyed_ = isDestroyed_;  // code that still runs may add to an object that is on its way out
  return *component;
}

bool SceneObject::SendMessage(std::string_view operation, const OperationArgument& argument) {
  bool wasHandled = false;
  // An operation may add or destroy components, so the receivers are listed first, as Refs that
  // become empty. One that handles the message doesn't keep it from the rest.
  std::vector<Ref<Component>> receivers(components_.begin(), components_.end());
  for (auto& receiver : receivers) {
    if (receiver && !receiver->IsDestroyed()) wasHandled |= receiver->CallOperation(operation, argument);
  }
  return wasHandled;
}

}  // namespace Engine
