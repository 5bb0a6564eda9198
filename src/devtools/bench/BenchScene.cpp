#include "devtools/bench/BenchScene.h"

#include "devtools/bench/BenchTools.h"
#include "devtools/bench/Blocks.h"
#include "devtools/bench/testShareMaterial.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "ui/menus/BackKey.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::DevTools {

namespace {

// Phones have the tools in a sheet below, larger screens at the side.
class BenchForm final : public UIComponent {
 public:
  Wired<UIRect> panel{"panel"};
  void OnComponentCreated() override {
    Frame().Resized.Subscribe(*this, [this] { Fit(); });
    Fit();
  }

 private:
  void Fit() {
    constexpr float phone = 600, width = 320, edge = 12;
    if (Frame().Size().x < phone) {
      panel->Dock(Edge::Bottom, Frame().Size().y * 0.45f, {edge, edge, 0, edge});
    } else {
      panel->Dock(Edge::Left, width, {edge, 0, edge, edge});
    }
  }
};

void AddGround(AppScene& scene) {
  SceneObject& ground = scene.CreateObject("Ground");
  ground.SetLayer(Layer::Ground);
  ground.SetLocalScale({4, 1, 4});
  auto& surface = ground.AddComponent<MeshRenderer>();
  surface.mesh = Shapes::Plane();
  auto material = std::make_shared<Material>("Standard", "Ground");
  material->SetColor({0.9f, 0.92f, 0.95f});
  material->SetFloat("_Glossiness", 0);
  surface.SetMaterial(material);
  ground.AddComponent<BoxCollider>([](BoxCollider& box) {
    box.size = {10, 1, 10};
    box.center = {0, -0.5f, 0};
  });

  SceneObject& grid = scene.CreateObject("Grid", &ground);
  grid.SetLocalPosition({0, 0.002f, 0});
  grid.SetLayer(Layer::Tools);
  auto& lines = grid.AddComponent<MeshRenderer>();
  lines.mesh = Shapes::Plane();
  lines.SetMaterial(std::make_shared<Material>("Mokura/Grid"));
  lines.castsShadows = false;
}

void AddEye(AppScene& scene) {
  SceneObject& eye = scene.CreateObject("Camera");
  eye.SetTag("MainCamera");
  eye.AddComponent<Camera>();
  eye.SetLocalPosition({2.5f, 4.5f, 8});
  eye.LookAt({-0.5f, 0.5f, 0});
  SceneObject& sun = scene.CreateObject("Sun");
  sun.AddComponent<Light>();
  sun.SetLocalEulerAngles({50, 215, 0});
}

void AddTools(AppScene& scene, SceneObject& blocks) {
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
  safeArea.AddComponent<BenchForm>().panel = panel.Frame();
  HorizontalLayout& head = AddRow(panel, "Head");
  AddIconButton(head, Icon::Back).OnClick.Add(bench, "Leave");
  AddLabel(head, "Bench", TextLook::Title).Frame().Grow();

  ScrollView& list = AddScrollView(panel, "List");
  list.Frame().Prefer({0, 0}).Grow(1, 1);
  bench.list = *list.content->GetComponent<VerticalLayout>();
  bench.list->spacing = 0;
  AddDivider(panel);
  bench.help = AddLabel(panel, "");
  bench.controls = AddColumn(panel, "Controls").Owner();
  bench.log = AddLabel(panel, "", TextLook::Small);
  scene.CreateObject("Back").AddComponent<BackKey>().OnBack.Add(bench, "Leave");
}

}  // namespace

void BuildBenchScene(AppScene& scene) {
  testShareMaterial::RegisterBundleContent();
  AddEye(scene);
  AddGround(scene);
  SceneObject& blocks = scene.CreateObject("Blocks");
  AddBlocks(blocks);
  AddTools(scene, blocks);
}

}  // namespace Mokura::DevTools
