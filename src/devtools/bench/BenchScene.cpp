/*
 * Puts together the bench's scene: camera and light, ground, blocks, and a panel with the list of
 * tools. The Bench component on the safe area runs the tools and is given its widgets and the
 * blocks here. BenchForm beside it places the panel and aims the camera anew whenever the size
 * changes, so the two always fit each other.
 */
#include "devtools/bench/BenchScene.h"

#include "devtools/bench/BenchTools.h"
#include "devtools/bench/Blocks.h"
#include "devtools/bench/testShareMaterial.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MainCamera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "ui/menus/BackKey.h"
#include "ui/screen/SafeAreaController.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::DevTools {

namespace {

// Phones have the tools in a sheet below, larger screens at the side. The blocks are seen beside them.
class BenchForm final : public UIComponent {
 public:
  Wired<UIRect> panel{"panel"};
  Wired<SceneObject> eye{"eye"};
  void OnComponentCreated() override {
    Frame().Resized.Subscribe(*this, [this] { Fit(); });
    Fit();
  }

 private:
  // On a narrow screen 800 high the panel takes 360 at the bottom. The camera then aims well below
  // the ground, at a height of -2.6, which lifts the blocks into the free upper part of the
  // picture. Change the dock and the view together.
  void Fit() {
    constexpr float width = 320, edge = 12;
    if (IsNarrow(Frame().Size())) {
      panel->Dock(Edge::Bottom, Frame().Size().y * 0.45f, {edge, edge, 0, edge});
      LookFrom({1.5f, 6, 11}, {0.25f, -2.6f, 0});
    } else {
      panel->Dock(Edge::Left, width, {edge, 0, edge, edge});
      LookFrom({2, 3.6f, 6}, {0.9f, 0.7f, 0});
    }
  }
  void LookFrom(Vec3 place, Vec3 target) {
    eye->SetPosition(place);
    eye->LookAt(target);
  }
};

void AddGround(AppScene& scene) {
  SceneObject& ground = scene.CreateObject("Ground");
  // Ground and grid are on the two layers that `workLayers` leaves out, so a click on them picks
  // no block.
  ground.SetLayer(Layer::Ground);
  ground.SetLocalScale({4, 1, 4});
  auto& surface = ground.AddComponent<MeshRenderer>();
  surface.mesh = Shapes::Plane();
  auto material = std::make_shared<Material>("Standard", "Ground");
  material->SetColor({0.9f, 0.92f, 0.95f});
  material->SetFloat("_Glossiness", 0);
  surface.SetMaterial(material);
  ground.AddComponent<BoxCollider>([](BoxCollider& box) {
    // The scale of 4 applies to this too, so the box covers 40 by 40. Its centre lies half its
    // height down, which puts its top at 0, level with the surface.
    box.size = {10, 1, 10};
    box.center = {0, -0.5f, 0};
  });

  SceneObject& grid = scene.CreateObject("Grid", &ground);
  // Slightly above the ground, since two surfaces at the same height would flicker through each
  // other. As a child of the ground it takes over the scale of 4.
  grid.SetLocalPosition({0, 0.002f, 0});
  grid.SetLayer(Layer::Tools);
  auto& lines = grid.AddComponent<MeshRenderer>();
  lines.mesh = Shapes::Plane();
  lines.SetMaterial(std::make_shared<Material>("Mokura/Grid"));
  lines.castsShadows = false;
}

SceneObject& AddEye(AppScene& scene) {
  SceneObject& eye = AddMainCamera(scene).Owner();
  SceneObject& sun = scene.CreateObject("Sun");
  sun.AddComponent<Light>();
  sun.SetLocalEulerAngles({50, 215, 0});
  return eye;
}

// Wires up the bench while the panel is built. Its tools and its list must be there before its
// first frame, when it makes a button for each tool.
void AddTools(AppScene& scene, SceneObject& eye, SceneObject& blocks) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  auto& bench = safeArea.AddComponent<Bench>();
  bench.blocks = blocks;
  bench.canvas = canvas;
  bench.tools = AllBenchTools();

  VerticalLayout& panel = AddPanel(safeArea, "Tools");
  panel.padding = 12;
  panel.spacing = 8;
  auto& form = safeArea.AddComponent<BenchForm>();
  form.panel = panel.Frame();
  form.eye = eye;
  HorizontalLayout& head = AddRow(panel, "Head");
  AddIconButton(head, Icon::Back).OnClick.Add(bench, "Leave");
  AddLabel(head, "Bench", TextLook::Title).Frame().Grow();

  ScrollView& list = AddScrollView(panel, "List");
  // Asking for no height of its own and growing makes the list take what the other rows leave, and
  // scroll, instead of pushing them out. The minimum of 120 keeps some of it in view when a tool
  // has many controls.
  list.Frame().Prefer({0, 0}).Grow(1, 1);
  list.GetComponent<LayoutElement>()->minHeight = 120;
  bench.list = *list.content->GetComponent<VerticalLayout>();
  bench.list->spacing = 0;
  AddDivider(panel);
  bench.help = AddLabel(panel, "");
  // Only the container: Bench::Choose() adds a column to it for each tool.
  bench.controls = AddColumn(panel, "Controls").Owner();
  bench.log = AddLabel(panel, "", TextLook::Small);
  // The back key runs the same operation as the button in the head.
  scene.CreateObject("Back").AddComponent<BackKey>().OnBack.Add(bench, "Leave");
}

}  // namespace

void BuildBenchScene(AppScene& scene) {
  testShareMaterial::RegisterBundleContent();
  SceneObject& eye = AddEye(scene);
  AddGround(scene);
  // The eye and the blocks have to exist before AddTools(), which hands them to the panel's
  // components.
  SceneObject& blocks = scene.CreateObject("Blocks");
  AddBlocks(blocks);
  AddTools(scene, eye, blocks);
}

}  // namespace Mokura::DevTools
