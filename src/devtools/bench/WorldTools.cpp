/*
 * Builds the scenery of several bench tools: a walker, a die with falling balls, a ball that
 * leaves a box and the pieces of a treasure game. Each Build function hangs its objects and
 * components on the tool's object, and the components do the work from then on. Those that need
 * the ground call ClearTheGround first, whose component hides the bench's blocks while enabled and
 * shows them again after. Walker borrows the main camera in the same way and gives it back when
 * disabled.
 */
#include "devtools/bench/WorldTools.h"

#include "devtools/bench/BenchInput.h"
#include "devtools/bench/Blocks.h"
#include "engine/device/Screen.h"
#include "engine/physics/RigidBody.h"
#include "games/campaign/GenerateObjects.h"
#include "interactions/library_objects/BoundingBox.h"
#include "interactions/library_objects/GravityDirection.h"
#include "interactions/library_objects/LookToMove.h"

namespace Mokura::DevTools {

namespace {

// Gives the main camera to a walker while it is active; the mouse turns it in place of the viewer's head.
class Walker final : public Component {
 public:
  // Position and rotation are noted before the camera becomes a child of the walker, as
  // OnComponentDisabled restores them. LookToMove has to be on the same object by then, since it
  // is handed the camera here.
  void OnComponentEnabled() override {
    Camera* camera = Camera::Main(GetApp());
    if (!camera) return;
    camera_ = *camera;
    SceneObject& eyes = camera->Owner();
    position_ = eyes.Position();
    rotation_ = eyes.Rotation();
    Owner().SetPosition({0, 1, 5});
    eyes.SetParent(&Owner());
    eyes.SetLocalPosition({0, 0.7f, 0});
    GetComponent<Interactions::LookToMove>()->VRCamera = camera_;
  }
  void OnUpdate() override {
    if (!camera_) return;
    // The pointer counts from the middle of the screen: three quarters of the way across gives
    // 0.25 and a heading of 180 + 90 = 270 degrees, while the upper and lower edges tilt the view
    // by 60.
    Vec2 mouse = GetApp().Service<Input>().MousePosition() / GetApp().Service<Screen>().Size() - Vec2(0.5f);
    constexpr float widest = 360, steepest = 120;  // degrees from edge to edge
    camera_->Owner().SetLocalEulerAngles({-mouse.y * steepest, 180 + mouse.x * widest, 0});
  }
  void OnComponentDisabled() override {
    if (!camera_) return;
    SceneObject& eyes = camera_->Owner();
    // The camera leaves the walker first; the noted values are places in the world.
    eyes.SetParent(nullptr);
    eyes.SetPosition(position_);
    eyes.SetRotation(rotation_);
    camera_ = nullptr;
  }

 private:
  Ref<Camera> camera_;
  Vec3 position_{0};
  Quaternion rotation_ = Identity;
};

class KeyTurning final : public Component {
 public:
  void OnUpdate() override { TurnByKeys(Owner(), 2); }
};

class HiddenBlocks final : public Component {
 public:
  Ref<SceneObject> blocks;
  void OnComponentEnabled() override { Show(false); }
  void OnComponentDisabled() override { Show(true); }

 private:
  void Show(bool areShown) {
    if (blocks) blocks->SetActive(areShown);
  }
};

constexpr float roomSize = 6;

// Invisible walls around a room that stands on the ground.
void AddRoom(SceneObject& tool) {
  SceneObject& room = tool.GetApp().CreateObject("Walls", &tool);
  room.SetLayer(Layer::Ground);
  room.SetPosition({0, roomSize / 2, 0});
  for (int axis = 0; axis < 3; ++axis) {
    for (float side : {-1.0f, 1.0f}) {
      // A wall is 1 thick and reaches 1 beyond the room on each side, which closes the corners.
      // Its centre lies 3.5 from the middle, so that the inner face is at 3, half of roomSize.
      room.AddComponent<BoxCollider>([&](BoxCollider& wall) {
        wall.size = Vec3(roomSize + 2);
        wall.size[axis] = 1;
        wall.center[axis] = side * (roomSize + 1) / 2;
      });
    }
  }
}

// The edges of a cube, so that one sees where it ends.
void AddEdges(SceneObject& cube, float size) {
  constexpr float thickness = 0.02f;
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 scale(thickness);
    scale[axis] = size;
    for (int corner = 0; corner < 4; ++corner) {
      Vec3 place(0);
      // The two bits of corner choose the sides on the other two axes: for axis 0, corner 2 puts a
      // bar along x at y = -size / 2 and z = size / 2.
      place[(axis + 1) % 3] = corner & 1 ? size / 2 : -size / 2;
      place[(axis + 2) % 3] = corner & 2 ? size / 2 : -size / 2;
      SceneObject& edge = AddBlock(cube, "Edge", BlockShape::Box, Color::Red, place, scale);
      // The edges are only to be seen, so they lose the collider that AddBlock gave them.
      edge.GetApp().Destroy(*edge.GetComponent<Collider>());
    }
  }
}

}  // namespace

void ClearTheGround(Bench& bench, SceneObject& tool) {
  tool.AddComponent<HiddenBlocks>([&](HiddenBlocks& hidden) { hidden.blocks = *bench.blocks; });
}

void BlockChoice::OnUpdate() {
  auto ray = ClickRay(GetApp(), MouseButton::Left);
  auto hit = ray ? PickBlock(*ray) : std::nullopt;
  // A click beside the blocks, or with no listener set, has no effect.
  if (hit && *OnChosen) (*OnChosen)(hit->renderer->Owner());
}

void BuildWalking(Bench&, SceneObject& tool) {
  SceneObject& person = tool.GetApp().CreateObject("Person", &tool);
  auto& legs = person.AddComponent<CharacterController>();
  person.AddComponent<Interactions::LookToMove>()._cc = legs;
  person.AddComponent<Walker>();
}

void BuildGravity(Bench& bench, SceneObject& tool) {
  ClearTheGround(bench, tool);
  AddRoom(tool);
  SceneObject& die = AddBlock(tool, "Die", BlockShape::Box, {0.95f, 0.95f, 0.98f}, {0, 2.6f, 0}, Vec3(0.8f));
  AddBlock(die, "Top", BlockShape::Box, Color::Red, {0, 0.5f, 0}, {0.3f, 0.05f, 0.3f});
  die.AddComponent<Interactions::GravityDirection>();
  die.AddComponent<KeyTurning>();
  for (int i = 0; i < 8; ++i) {
    // Two rows of four: ball 5 is in column 1 of row 1, hence x = -0.5 and z = -0.5.
    SceneObject& ball = AddBlock(tool, "Falling", BlockShape::Ball, {0.95f, 0.6f, 0.3f},
                                 {float(i % 4) - 1.5f, 1.5f, float(i / 4) * 1.5f - 2}, Vec3(0.35f));
    ball.AddComponent<RigidBody>();
  }
}

void BuildLeavingBall(Bench& bench, SceneObject& tool) {
  ClearTheGround(bench, tool);
  constexpr float size = 1;
  SceneObject& box = tool.GetApp().CreateObject("BoundingBox", &tool);
  box.SetPosition({0, size / 2, 0});
  box.AddComponent<BoxCollider>([](BoxCollider& volume) {
    volume.size = Vec3(size);
    // A trigger lets the ball pass through instead of stopping it.
    volume.isTrigger = true;
  });
  AddEdges(box, size);
  SceneObject& ball =
      AddBlock(tool, "Rolling", BlockShape::Ball, {0.95f, 0.6f, 0.3f}, {0.2f, size / 2, 0}, Vec3(0.4f));
  auto& body = ball.AddComponent<RigidBody>();
  body.useGravity = false;
  // From x = 0.2 the centre has 0.7 to go to the side at -0.5, which takes a little under a second
  // at this speed.
  body.SetVelocity({-0.8f, 0, 0});
  ball.AddComponent<Interactions::BoundingBox>();
}

void BuildPieces(Bench& bench, SceneObject& tool) {
  ClearTheGround(bench, tool);
  SceneObject& treasure = AddBlock(tool, "Treasure", BlockShape::Box, {0.98f, 0.8f, 0.25f}, Zero, Vec3(0.4f));
  SceneObject& ghost = AddBlock(tool, "Ghost", BlockShape::Ball, {0.93f, 0.95f, 1}, Zero, Vec3(0.5f));
  // Both are inactive, so that the models themselves do not show beside the pieces.
  treasure.SetActive(false);
  ghost.SetActive(false);
  SceneObject& pieces = tool.GetApp().CreateObject("Pieces", &tool);
  pieces.SetPosition({0, 0.3f, 0});
  tool.AddComponent<Games::GenerateObjects>([&](Games::GenerateObjects& game) {
    game.nTreasures = 12;
    game.nGhost = 8;
    game.rangeTreasure = game.rangeGhost = 4;
    game.treasure = treasure;
    game.ghost = ghost;
    game.parentObjects = pieces;
  });
}

}  // namespace Mokura::DevTools
