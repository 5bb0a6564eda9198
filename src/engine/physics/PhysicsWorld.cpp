/*
 * Answers ray casts, sweeps and overlap queries against the scene's colliders, and steps the
 * simulation in the app's physics phase. Casts and sweeps go through ForEachNear, which
 * synchronizes the simulation, lets Bullet's broadphase pick actors, and hands over each accepted
 * part with the short piece of ray near it. CastAt or Bullet's convex test then works on that
 * piece, and the result is turned back into a distance along the whole ray. Overlaps synchronizes
 * too, but picks its candidates by box and tests contact pairs.
 */
#include "engine/physics/PhysicsWorld.h"

#include <algorithm>

#include "engine/physics/PhysicsSimulation.h"
#include "engine/physics/RayTests.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

// Stands in for longer or infinite distances, so that end points stay finite. Its square, 1e36,
// still fits in a float.
constexpr float Farthest = 1e18f;

// Distances along the ray, counted from its origin.
struct Span {
  float from, to;
};

// Where the ray is inside the box.
std::optional<Span> SpanInside(const Bounds& box, const Ray& ray, float distance) {
  // Cuts the span down axis by axis to where the ray is between both faces. With x from 2 to 4,
  // origin 0, direction 1 and distance 10, it becomes 2 to 4. With direction -1 it runs from 0 to
  // -2, which is empty.
  Span span{0, distance};
  for (int i = 0; i < 3; ++i) {
    // A ray parallel to these faces is between them everywhere or nowhere. Dividing by zero could
    // give NaN for an origin right on a face.
    if (ray.direction[i] == 0) {
      if (ray.origin[i] < box.min[i] || ray.origin[i] > box.max[i]) return std::nullopt;
      continue;
    }
    float first = (box.min[i] - ray.origin[i]) / ray.direction[i];
    float second = (box.max[i] - ray.origin[i]) / ray.direction[i];
    span.from = std::max(span.from, std::min(first, second));
    span.to = std::min(span.to, std::max(first, second));
  }
  // Equal ends pass, so a ray that just grazes a corner still counts.
  if (span.from > span.to) return std::nullopt;
  return span;
}

bool Accepts(const PhysicsFilter& filter, const PhysicsPart& part) {
  const Collider& collider = *part.collider;
  return collider.IsActiveAndEnabled() && (Layer::Mask(collider.Owner().GetLayer()) & filter.layers) &&
         (filter.includeTriggers || !part.isTrigger) && &collider != filter.except;
}

// Calls back for the colliders that the ray may hit, with the piece of the ray near each: Bullet's own tests
// lose precision on long rays. `radius` widens the ray.
template <class Test>
void ForEachNear(PhysicsSimulation& simulation, const Ray& ray, Vec3 radius, float distance,
                 const PhysicsFilter& filter, Test test) {
  // Only gathers the actors; their parts are tested after the broadphase is done. The cast relies
  // on the user pointer of each object in the world being its PhysicsActor.
  struct Collect : btBroadphaseRayCallback {
    std::vector<PhysicsActor*> actors;
    bool process(const btBroadphaseProxy* proxy) override {
      auto* object = static_cast<btCollisionObject*>(proxy->m_clientObject);
      actors.push_back(static_cast<PhysicsActor*>(object->getUserPointer()));
      return true;
    }
  } found;
  // The broadphase reads these fields for its box tests and doesn't derive them from the end
  // points, so they must be set before rayTest.
  for (int i = 0; i < 3; ++i) {
    found.m_rayDirectionInverse[i] = ray.direction[i] == 0 ? BT_LARGE_FLOAT : 1 / ray.direction[i];
    found.m_signs[i] = found.m_rayDirectionInverse[i] < 0;
  }
  distance = std::min(distance, Farthest);
  found.m_lambda_max = distance;
  // Must come before the broadphase query, or it would search boxes from before the latest scene
  // changes.
  simulation.Synchronize();
  simulation.World().getBroadphase()->rayTest(ToBullet(ray.origin), ToBullet(ray.At(distance)), found,
                                              ToBullet(-radius), ToBullet(radius));
  for (PhysicsActor* actor : found.actors) {
    for (PhysicsPart* part : actor->parts) {
      // The broadphase knows only the box of the whole actor, so each part is filtered and checked
      // against its own box.
      if (!part->bullet.shape || !Accepts(filter, *part)) continue;
      Bounds box = part->WorldBounds();
      float margin = 0.05f + glm::length(box.Size()) * 1e-3f;  // some tests overlook what is very near
      box = {box.min - radius - margin, box.max + radius + margin};
      if (auto span = SpanInside(box, ray, distance)) test(*part, *span);
    }
  }
}

// Tests the piece of the ray in the part's own space. The transform only moves and rotates, so
// lengths stay the same: with a span from 40 to 43 and a touch at 1.5, the hit is at 41.5 on the
// full ray.
std::optional<PhysicsHit> CastAt(PhysicsPart& part, const Ray& ray, Span span) {
  btTransform place = part.WorldTransform();
  btQuaternion toLocal = place.getRotation().inverse();
  Ray local{FromBullet(place.invXform(ToBullet(ray.At(span.from)))),
            FromBullet(quatRotate(toLocal, ToBullet(ray.direction)))};
  auto touch = CastAtShape(*part.bullet.shape, local, span.to - span.from);
  if (!touch) return std::nullopt;
  float distance = span.from + touch->distance;
  return PhysicsHit{part.collider, ray.At(distance), FromBullet(place.getBasis() * ToBullet(touch->normal)),
                    distance};
}

// Moves the shape along the ray without turning it. `halfSize` must cover the shape, as it widens
// the boxes that the ray of its center is tested against. The hit's distance is how far the center
// travels, while its point is where the surfaces meet.
std::optional<PhysicsHit> Sweep(PhysicsSimulation& simulation, const btConvexShape& shape, Vec3 halfSize,
                                const Ray& ray, float distance, const PhysicsFilter& filter) {
  std::optional<PhysicsHit> nearest;
  ForEachNear(simulation, ray, halfSize, distance, filter, [&](PhysicsPart& part, Span span) {
    btTransform from(btQuaternion::getIdentity(), ToBullet(ray.At(span.from)));
    btTransform to(btQuaternion::getIdentity(), ToBullet(ray.At(span.to)));
    btCollisionWorld::ClosestConvexResultCallback result(from.getOrigin(), to.getOrigin());
    // Takes the part's own shape and transform rather than the actor's compound, so the hit
    // belongs to this collider.
    btCollisionWorld::objectQuerySingle(&shape, from, to, part.actor->bullet.get(), part.bullet.shape.get(),
                                        part.WorldTransform(), result, 0);
    if (!result.hasHit()) return;
    // The fraction is of the shortened sweep: a quarter of a span from 10 to 14 is reached at 11.
    float reached = span.from + (span.to - span.from) * result.m_closestHitFraction;
    if (nearest && nearest->distance <= reached) return;
    nearest = {part.collider, FromBullet(result.m_hitPointWorld), FromBullet(result.m_hitNormalWorld),
               reached};
  });
  return nearest;
}

std::vector<Collider*> Overlaps(PhysicsSimulation& simulation, btCollisionShape& shape,
                                const Placement& place, const PhysicsFilter& filter) {
  struct Result : btCollisionWorld::ContactResultCallback {
    bool touches = false;
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int) override {
      // A positive distance means that the surfaces are still apart. Zero counts as touching, and
      // one such point is enough.
      touches |= point.getDistance() <= 0;
      return 0;
    }
  };
  // Neither object is added to the world. `other` takes on the shape and place of one part after
  // another.
  btCollisionObject asked, other;
  asked.setCollisionShape(&shape);
  asked.setWorldTransform(place.ToTransform());
  btVector3 low, high;
  shape.getAabb(asked.getWorldTransform(), low, high);

  std::vector<Collider*> found;
  simulation.Synchronize();
  simulation.ForEachIn({FromBullet(low), FromBullet(high)}, [&](PhysicsPart& part) {
    if (!Accepts(filter, part)) return;
    other.setCollisionShape(part.bullet.shape.get());
    other.setWorldTransform(part.WorldTransform());
    Result result;
    simulation.World().contactPairTest(&asked, &other, result);
    if (result.touches) found.push_back(part.collider);
  });
  return found;
}

}  // namespace

// The callback keeps `this` and a reference to the app, so both must stay in place while it is
// registered. The step length is read anew on each call.
PhysicsWorld::PhysicsWorld(App& app)
    : simulation_(std::make_unique<PhysicsSimulation>()),
      step_(app.On(Phase::Physics, [this, &app] { simulation_->Step(app.Time().PhysicsStep()); })) {}
// Defaulted here, where PhysicsSimulation is a complete type and can be deleted.
PhysicsWorld::~PhysicsWorld() = default;

Vec3 PhysicsWorld::Gravity() const { return simulation_->gravity; }
void PhysicsWorld::SetGravity(Vec3 acceleration) { simulation_->gravity = acceleration; }

std::optional<PhysicsHit> PhysicsWorld::Cast(const Ray& ray, float distance, PhysicsFilter filter) {
  std::optional<PhysicsHit> nearest;
  ForEachNear(*simulation_, ray, Vec3(0), distance, filter, [&](PhysicsPart& part, Span span) {
    // Parts come in no order of distance, so the search can't stop at the first hit. A part whose
    // span starts at 7 can't beat a hit at 5, though, and needs no exact test.
    if (nearest && span.from > nearest->distance) return;
    auto hit = CastAt(part, ray, span);
    if (hit && (!nearest || hit->distance < nearest->distance)) nearest = hit;
  });
  return nearest;
}

// Gives at most one hit per part, the nearest first; hits at equal distances come in no fixed
// order.
std::vector<PhysicsHit> PhysicsWorld::CastAll(const Ray& ray, float distance, PhysicsFilter filter) {
  std::vector<PhysicsHit> hits;
  ForEachNear(*simulation_, ray, Vec3(0), distance, filter, [&](PhysicsPart& part, Span span) {
    if (auto hit = CastAt(part, ray, span)) hits.push_back(*hit);
  });
  std::sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
  return hits;
}

std::optional<PhysicsHit> PhysicsWorld::CastSphere(const Ray& ray, float radius, float distance,
                                                   PhysicsFilter filter) {
  return Sweep(*simulation_, btSphereShape(radius), Vec3(radius), ray, distance, filter);
}

std::optional<PhysicsHit> PhysicsWorld::CastCapsule(const Ray& ray, float radius, float height,
                                                    float distance, PhysicsFilter filter) {
  // `height` includes the round ends, but Bullet wants the length between their centers: radius
  // 0.5 and height 2 give 1. A height below twice the radius gives 0, which leaves a sphere. The
  // capsule stands along y whatever the ray's direction.
  float middle = std::max(0.0f, height - 2 * radius);
  return Sweep(*simulation_, btCapsuleShape(radius, middle), {radius, radius + middle / 2, radius}, ray,
               distance, filter);
}

std::vector<Collider*> PhysicsWorld::OverlapSphere(Vec3 center, float radius, PhysicsFilter filter) {
  btSphereShape sphere(radius);
  return Overlaps(*simulation_, sphere, {center, Identity}, filter);
}

std::vector<Collider*> PhysicsWorld::OverlapBox(Vec3 center, Vec3 halfSize, Quaternion rotation,
                                                PhysicsFilter filter) {
  // Bullet takes half sizes too, so (1, 2, 3) makes a box of 2 by 4 by 6.
  btBoxShape box(ToBullet(halfSize));
  return Overlaps(*simulation_, box, {center, rotation}, filter);
}

}  // namespace Engine
