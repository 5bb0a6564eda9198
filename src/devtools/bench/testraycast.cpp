/*
 * Places a copy of placeTemplate where a left click hits a block, and removes the block that a
 * right click hits; both see workLayers only. PlaceOn lets Ask gather what Place needs to know,
 * turns the answer into a position and angles, and hangs the copy below parentt. A base at a snap
 * point takes a second pick, on the rendered mesh, as the snap data is numbered by triangle.
 */
#include "devtools/bench/testraycast.h"

#include "devtools/bench/BenchInput.h"
#include "devtools/bench/Names.h"
#include "engine/base/Logger.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

using Interactions::ColliderSnapData;

namespace {

// A null collider fails both casts and counts as Other; BoxOf gives it a size of one.
PlacementQuestion::Shape ShapeOf(const Collider* collider) {
  return dynamic_cast<const BoxCollider*>(collider)    ? PlacementQuestion::Shape::Box
         : dynamic_cast<const MeshCollider*>(collider) ? PlacementQuestion::Shape::Mesh
                                                       : PlacementQuestion::Shape::Other;
}

Vec3 BoxOf(const Collider* collider) {
  auto* box = dynamic_cast<const BoxCollider*>(collider);
  return box ? box->size : One;
}

}  // namespace

void testraycast::OnUpdate() {
  auto& physics = GetApp().Service<PhysicsWorld>();
  if (auto ray = ClickRay(GetApp(), MouseButton::Left); ray && placeTemplate) {
    if (auto hit = physics.Cast(*ray, PhysicsWorld::Unlimited, {workLayers})) PlaceOn(*hit, *ray);
  } else if (auto away = ClickRay(GetApp(), MouseButton::Right)) {
    if (auto hit = physics.Cast(*away, PhysicsWorld::Unlimited, {workLayers}))
      Destroy(hit->collider->Owner());
  }
  TurnByKeys(*parentt, 10);
}

PlacementQuestion testraycast::Ask(const PhysicsHit& hit) const {
  const SceneObject& block = hit.collider->Owner();
  auto* placed = placeTemplate->GetComponent<Collider>();
  PlacementQuestion question;
  question.hit = ShapeOf(hit.collider);
  question.placed = ShapeOf(placed);
  // The normal is turned back into the block's own axes, so that a side stays the same side when
  // the block is rotated.
  question.direction = ReturnDirection(glm::inverse(block.Rotation()) * hit.normal);
  question.snap = snap;
  question.hitName = block.Name();
  question.hitPoint = block.ToLocal(hit.point);
  question.hitBox = BoxOf(hit.collider);
  question.hitScale = block.LocalScale();
  question.hasSeveralBoxes = block.GetComponents<BoxCollider>().size() > 1;
  question.hitExtent = hit.collider->WorldBounds().Size() / 2.0f;
  question.box = BoxOf(placed);
  question.scale = placeTemplate->LocalScale();
  if (auto* data = placeTemplate->GetComponent<ColliderSnapData>()) {
    question.itemSize = data->itemSize;
    // Stays empty unless the template snaps with one side; PlaceOn then leaves out the final
    // turning.
    if (data->oneSideSnap) question.sideLength = data->sideLength;
  }
  return question;
}

std::optional<testraycast::SnapPoint> testraycast::FindSnapPoint(const SceneObject& block, const Ray& ray) {
  auto* data = block.GetComponent<ColliderSnapData>();
  auto* renderer = block.GetComponent<Renderer>();
  auto hit = data && renderer ? PickRenderer(*renderer, ray) : std::nullopt;
  // Both lists are read at this number, so the shorter one is the limit: 12 positions with 0
  // rotations give no snap point.
  if (!hit || hit->triangle >= std::min(data->snapDataPosition.size(), data->snapDataRotation.size()))
    return {};
  return SnapPoint{block.ToWorld(data->snapDataPosition[hit->triangle]),
                   block.Rotation() * FromEuler(data->snapDataRotation[hit->triangle])};
}

void testraycast::PlaceOn(const PhysicsHit& hit, const Ray& ray) {
  using Base = PlacementAnswer::Base;
  SceneObject& block = hit.collider->Owner();
  PlacementQuestion question = Ask(hit);
  PlacementAnswer answer = Place(question);
  SceneObject& aim = CreateObject("Aim");  // stays, as a trace of the click
  Quaternion rotation = block.Rotation();
  Vec3 base = answer.base == Base::HitPoint ? hit.point
              : answer.base == Base::Block  ? block.Position()
              : answer.base == Base::HitBox ? hit.collider->WorldBounds().Center()
                                            : Zero;
  if (answer.base == Base::SnapPoint) {
    auto point = FindSnapPoint(block, ray);
    // Without a snap point the copy goes to the place of the click and keeps the block's rotation.
    base = point ? point->position : hit.point;
    if (point) rotation = point->rotation;
    if (question.placed == PlacementQuestion::Shape::Box) aim.SetPosition(base);
  }
  Vec3 angles = ToEuler(rotation);
  angles.z += answer.tilt;

  SceneObject& copy = Instantiate(*placeTemplate);
  copy.SetActive(true);
  // The offset runs along the normal in the world: a hit at (2, 1, 3) with normal (0, 1, 0) and
  // offset 0.5 gives (2, 1.5, 3).
  copy.SetPosition(base + hit.normal * answer.offset);
  copy.SetEulerAngles(angles);
  copy.SetParent(&*parentt);
  // A length other than zero means that the template has ColliderSnapData, which the last turning
  // relies on.
  if (question.sideLength.value_or(0) == 0) return;
  bool isOnTop = question.direction == HitDirection::Top || question.direction == HitDirection::Bottom;
  bool isFace = question.hit == PlacementQuestion::Shape::Box ? isOnTop && !question.hasSeveralBoxes
                                                              : FaceAxis(question.hitPoint) >= 0;
  bool isBox = question.placed == PlacementQuestion::Shape::Box;
  copy.LookAt(aim.Position(), isBox && isFace ? copy.RightDirection() : copy.UpDirection());
  // Comes after LookAt, which sets the rotation anew and would undo it.
  copy.Rotate(copy.GetComponent<ColliderSnapData>()->snapSideRotation);
  Logger::Info("normal " + TextOf(hit.normal));
}

}  // namespace Mokura::DevTools
