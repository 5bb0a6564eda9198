#pragma once
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "engine/math/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class App;
class Collider;
class PhysicsSimulation;

// Which colliders a question is about.
struct PhysicsFilter {
  uint32_t layers = Layer::All;
  bool includeTriggers = true;
  const Collider* except = nullptr;
};

struct PhysicsHit {
  Collider* collider;
  Vec3 point;
  Vec3 normal;  // of the surface
  float distance;
};

// Gravity, and questions about what is where. Answers follow the scene as it stands, also for objects that
// were made or moved a moment ago. One for each app: app.Service<PhysicsWorld>().
class PhysicsWorld {
 public:
  static constexpr float Unlimited = std::numeric_limits<float>::infinity();

  explicit PhysicsWorld(App& app);
  ~PhysicsWorld();

  Vec3 Gravity() const;
  void SetGravity(Vec3 acceleration);  // (0, -9.81, 0) at the start

  // The nearest hit. A ray that starts inside a collider doesn't hit that one.
  std::optional<PhysicsHit> Cast(const Ray& ray, float distance = Unlimited, PhysicsFilter filter = {});
  std::vector<PhysicsHit> CastAll(const Ray& ray, float distance = Unlimited,
                                  PhysicsFilter filter = {});  // nearest first
  std::optional<PhysicsHit> CastSphere(const Ray& ray, float radius, float distance = Unlimited,
                                       PhysicsFilter filter = {});
  // A standing capsule, given by its middle; the height includes the round ends.
  std::optional<PhysicsHit> CastCapsule(const Ray& ray, float radius, float height, float distance,
                                        PhysicsFilter filter = {});

  std::vector<Collider*> OverlapSphere(Vec3 center, float radius, PhysicsFilter filter = {});
  std::vector<Collider*> OverlapBox(Vec3 center, Vec3 halfSize, Quaternion rotation = Identity,
                                    PhysicsFilter filter = {});

  PhysicsSimulation& Simulation() { return *simulation_; }  // for this folder's components

 private:
  std::unique_ptr<PhysicsSimulation> simulation_;
  Subscription step_;
};

}  // namespace Engine
