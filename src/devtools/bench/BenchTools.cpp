/*
 * Holds the table of the bench's tools and the functions that build most of them. Bench calls a
 * builder with a fresh, empty object, and the builder puts the tool's components and helpers below
 * it, so they sleep, wake and are destroyed together. Buttons and fields go into the column from
 * Bench::Controls(), which belongs to the tool being built. Subscriptions are tied to a component
 * of the tool or to the control itself. Where a component needs its fields from the start, they
 * are set in the function passed to AddComponent().
 */
#include "devtools/bench/BenchTools.h"

#include "assets/model/MaterialManager.h"
#include "core/state/Resources.h"
#include "devtools/bench/AutoGeneratorExp.h"
#include "devtools/bench/BenchInput.h"
#include "devtools/bench/Blocks.h"
#include "devtools/bench/BoundaryChecker.h"
#include "devtools/bench/ClearCacheAsset.h"
#include "devtools/bench/GCSignParser.h"
#include "devtools/bench/Game.h"
#include "devtools/bench/IconGenerator.h"
#include "devtools/bench/MouseVertexSnapping.h"
#include "devtools/bench/NamePrinters.h"
#include "devtools/bench/TextureGenerator.h"
#include "devtools/bench/WidgetProxyTest.h"
#include "devtools/bench/WorldTools.h"
#include "devtools/bench/createFace.h"
#include "devtools/bench/getFace.h"
#include "devtools/bench/lookat.h"
#include "devtools/bench/testShareMaterial.h"
#include "devtools/bench/testraycast.h"
#include "engine/base/Logger.h"
#include "engine/bundles/Bundle.h"
#include "engine/device/FileDialogs.h"
#include "engine/render/MeshRenderer.h"
#include "engine/storage/Files.h"
#include "interactions/machines/MeshCombiner.h"

namespace Mokura::DevTools {

namespace {

// For patterns that a tool works from and that should not be seen themselves at first.
SceneObject& AddSleeping(SceneObject& parent, const char* name) {
  SceneObject& object = parent.GetApp().CreateObject(name, &parent);
  object.SetActive(false);
  return object;
}

// --- Blocks

void BuildFaces(Bench& bench, SceneObject& tool) {
  SceneObject& mark = AddSleeping(tool, "Mark");
  // The box is 0.2 long and its centre lies 0.1 out, so it starts at the mark's own origin and
  // points along z.
  SceneObject& arrow =
      AddBlock(mark, "Arrow", BlockShape::Box, Color::Red, {0, 0, 0.1f}, {0.04f, 0.04f, 0.2f});
  arrow.SetName("objArrow");  // so that it counts as a mark
  auto& faces = tool.AddComponent<getFace>();
  faces.gm = mark;
  faces.parent = *bench.blocks;
}

void BuildPlacing(Bench& bench, SceneObject& tool) {
  auto& placing = tool.AddComponent<testraycast>();
  placing.parentt = *bench.blocks;
  struct Template {
    const char* name;
    BlockShape shape;
    Vec3 scale;
  };
  // Filled in the same order, because the index from the dropdown picks the template. A shape
  // added to the list below gets into both.
  std::vector<std::string> names;
  std::vector<Ref<SceneObject>> templates;
  for (auto& [name, shape, scale] : {Template{"Cube", BlockShape::Box, One},
                                     {"Slab", BlockShape::Box, {1, 0.3f, 1}},
                                     {"Triangle", BlockShape::Wedge, One},
                                     {"Ball", BlockShape::Ball, One}}) {
    // Below the tool, so it goes away with it, and switched off, as it is only a pattern.
    SceneObject& block = AddBlock(tool, name, shape, {0.62f, 0.5f, 0.85f}, Zero, scale);
    block.SetActive(false);
    names.push_back(name);
    templates.push_back(block);
  }
  // The dropdown reports changes only, so its first entry has to be put in place by hand.
  placing.placeTemplate = templates[0];
  Dropdown& choice = AddDropdown(bench.Controls(), names);
  // The list of templates is copied into the function, since the local one ends with this builder.
  // `placing` can be held by reference because the subscription is bound to it.
  choice.ValueChanged.Subscribe(
      placing, [&placing, templates](int index) { placing.placeTemplate = templates[size_t(index)]; });
  // `snap` is written only when the switch is changed. Its own starting value has to be true as
  // well for the two to agree.
  AddSwitch(bench.Controls(), "In the middle of the face", true)
      .ValueChanged.Subscribe(placing, [&placing](bool isOn) { placing.snap = isOn; });
}

void BuildSnapping(Bench&, SceneObject& tool) { tool.AddComponent<MouseVertexSnapping>().debug = true; }

void BuildSharing(Bench& bench, SceneObject& tool) {
  ClearTheGround(bench, tool);
  tool.AddComponent<testShareMaterial>().parrr = tool;
}

void BuildBoundaries(Bench& bench, SceneObject& tool) {
  auto& checker = tool.AddComponent<BoundaryChecker>();
  // Gives the checker something to mark before the first click, and so needs at least one block.
  // Later clicks replace it.
  checker.target = bench.blocks->Child(0);
  tool.AddComponent<BlockChoice>().OnChosen = [&checker](SceneObject& block) { checker.target = block; };
}

void BuildCombining(Bench& bench, SceneObject& tool) {
  // Works on copies below the tool, moved up by 2.5, so the blocks themselves stay whole for the
  // other tools.
  for (SceneObject* block : bench.blocks->Children())
    Instantiate(*block, &tool).Translate({0, 2.5f, 0}, true);
  tool.AddComponent<Interactions::MeshCombiner>().CombineMesh(nullptr);
  // Counted after the merging, from the renderer that sits on the tool itself by then.
  Logger::Info(std::to_string(tool.GetComponent<MeshRenderer>()->mesh->TriangleCount()) +
               " triangles in one mesh");
}

// --- Pictures

void AddLibraryButtons(IconGenerator& icons, SceneObject& parent) {
  // Every file in the folder is opened as a bundle, and each name in it becomes a picture. A file
  // that can't be opened is logged and passed over, so one bad bundle doesn't cost the others.
  for (const std::string& file : Files::List(Resources::Path("AssetData/button"))) {
    auto bundle = Bundle::OpenFile(file);
    if (!bundle) {
      Logger::Error(file + ": " + bundle.Error());
      continue;
    }
    for (const std::string& name : (*bundle)->Names()) {
      SceneObject& button = AddElement(parent, name).Owner();
      button.AddComponent<RawImage>().texture = (*bundle)->LoadTexture(name);
      // They all lie in the same place on the canvas, so they start hidden.
      button.SetActive(false);
      icons.buttonObject.push_back(button);
    }
  }
}

void BuildIcons(Bench& bench, SceneObject& tool) {
  SceneObject& eye = tool.GetApp().CreateObject("Icon camera", &tool);
  // Far below the blocks. Together with the culling mask this keeps the bench out of the icons.
  eye.SetPosition({0, -1000, 0});
  auto& camera = eye.AddComponent<Camera>();
  camera.SetEnabled(false);  // it draws when asked
  camera.isOrthographic = true;
  camera.clearMode = ClearMode::Color;
  camera.background = Color::White;
  camera.cullingMask = Layer::Mask(Layer::TempLayer);
  // The camera draws into this square texture and not onto the screen.
  camera.target = std::make_shared<Texture>(256, 256, "Icon");
  Canvas& canvas = AddCanvas(tool.GetApp().CreateObject("Icon canvas", &tool));
  canvas.space = CanvasSpace::Camera;
  canvas.camera = camera;
  // This canvas has no controls, and must not take touches from those of the bench.
  canvas.Owner().AddComponent<CanvasGroup>().blocksTouches = false;

  HorizontalLayout& row = AddRow(bench.Controls(), "Preview");
  row.alignment = Anchor::Center;
  auto& preview = AddElement(row, "Picture").Prefer(Vec2(96)).Owner().AddComponent<RawImage>();
  // The minimum keeps the preview at its 96 when the panel gets short of room.
  preview.GetComponent<LayoutElement>()->minHeight = 96;
  tool.AddComponent<IconGenerator>([&](IconGenerator& icons) {
    icons._cam = camera;
    icons.parentRender = canvas.Owner();
    icons.TargetNonBasicRect = AddElement(canvas, "Place").Fill();
    icons.preview = preview;
    // Done before the component starts, so that it finds its list of buttons filled.
    AddLibraryButtons(icons, canvas.Owner());
  });
  // Has to come last: it reaches only the children that exist by now, and the camera sees nothing
  // but this layer. An element added later needs the layer set on its own.
  canvas.Owner().SetLayerRecursively(Layer::TempLayer);
}

void BuildTextures(Bench& bench, SceneObject& tool) {
  App& app = tool.GetApp();
  // Runs at the end of a chain: first the material bundle is loaded, then a folder is asked for,
  // then this adds the component that gets both. It holds a Ref because the tool can be destroyed
  // meanwhile, for example when it is chosen again; the caller tests that before the call.
  auto write = [tool = Ref(tool)](const std::string& folder) {
    auto& materials = tool->GetApp().Service<MaterialManager>();
    if (!materials.matBundle) return;
    tool->AddComponent<TextureGenerator>([&](TextureGenerator& textures) {
      textures.folder = folder;
      for (const std::string& name : materials.matBundle->Names()) {
        // Names that don't load as a material are skipped, so the bundle may hold other things
        // too.
        if (auto material = materials.matBundle->LoadMaterial(name)) textures.mat.push_back(material);
      }
    });
  };
  // Started on the bench and not on the tool, which is destroyed and built anew with each choice.
  bench.StartRoutine(app.Service<MaterialManager>().initializeMatBundle([&app, tool = Ref(tool), write] {
    FileDialog dialog{.kind = FileDialog::Kind::Folder, .title = "Where to write the materials"};
    app.Service<FileDialogs>().Show(dialog, [tool, write](std::optional<std::string> folder) {
      // Without a folder, or when the tool is gone by the time the dialog closes, nothing is
      // written.
      if (tool && folder) write(*folder);
    });
  }));
}

// --- Small ones

template <class T>
void Build(Bench&, SceneObject& tool) {
  // For tools that are one component and need neither controls nor wiring.
  tool.AddComponent<T>();
}

void BuildNames(Bench& bench, SceneObject&) {
  for (const char* name : {"First", "Second"}) {
    Button& button = AddButton(bench.Controls(), name, ButtonLook::Quiet);
    // The checker sits on the button's own object, so each button has one to itself.
    button.Owner().AddComponent<UINameChecker>();
  }
}

void BuildClearing(Bench& bench, SceneObject& tool) {
  auto& clearing = tool.AddComponent<ClearCacheAsset>();
  // Bound to the component, though Clear() is static and needs no instance.
  AddButton(bench.Controls(), "Delete", ButtonLook::Danger).Clicked.Subscribe(clearing, [] {
    ClearCacheAsset::Clear();
  });
}

void BuildParser(Bench& bench, SceneObject&) {
  TextInput& field = AddTextInput(bench.Controls(), "https://host/file?a=1&b=2");
  field.Submitted.Subscribe(field, [](const std::string& address) {
    // The bench's label shows the last five lines, each cut after 90 characters, so a long value
    // or many parts are not seen there in full.
    for (auto& [key, value] : GCSignParser::Parse(address)) Logger::Info(key + ": " + value);
  });
}

void BuildCounter(Bench& bench, SceneObject& tool) {
  ClearTheGround(bench, tool);
  SceneObject& text = tool.GetApp().CreateObject("Text", &tool);
  text.SetPosition({0, 2.5f, -1});
  // Turned round to face the camera, which BenchForm places at z 6 or 11, while the text stands at
  // -1.
  text.SetLocalEulerAngles({0, 180, 0});
  text.SetLocalScale(Vec3(0.3f));
  auto& letters = text.AddComponent<TextRenderer>();
  // A material of its own, so that the colour set next changes no other text.
  letters.SetMaterial(std::make_shared<Material>());
  letters.GetMaterial()->SetColor({0.15f, 0.2f, 0.35f});
  // The text must be known before the component's first frame, when it starts the routine that
  // writes to it.
  tool.AddComponent<AutoGeneratorExp>([&](AutoGeneratorExp& counter) { counter.expText = letters; });
}

void BuildEmptyFace(Bench&, SceneObject& tool) {
  tool.AddComponent<MeshRenderer>();
  tool.AddComponent<createFace>();
  Logger::Info("A mesh with four corners and no triangles: there is nothing to see");
}

void BuildTurning(Bench& bench, SceneObject& tool) {
  ClearTheGround(bench, tool);
  SceneObject& arrow = tool.GetApp().CreateObject("Arrow", &tool);
  arrow.SetPosition({0, 0.15f, 0});
  // The shaft is 1.6 long around -0.4, so it reaches from -1.2 to 0.4. The head, tipped over by 90
  // degrees, is 0.8 long around 0.8 and goes on from 0.4 to 1.2. The arrow is thus centred on its
  // object and turns about its middle.
  AddBlock(arrow, "Shaft", BlockShape::Box, Color::Red, {0, 0, -0.4f}, {0.3f, 0.1f, 1.6f});
  AddBlock(arrow, "Head", BlockShape::Prism, Color::Red, {0, 0, 0.8f}, {0.9f, 0.8f, 0.1f})
      .SetLocalEulerAngles({90, 0, 0});
  // On the parent, so that shaft and head turn as one.
  arrow.AddComponent<lookat>();
}

void BuildChildNames(Bench& bench, SceneObject&) {
  // This component lives on the blocks and not on the tool, so it isn't destroyed with the tool
  // when that is chosen again. The former one is removed here, or they would pile up.
  if (auto* former = bench.blocks->GetComponent<printChildNameList>()) Destroy(*former);
  bench.blocks->AddComponent<printChildNameList>();
}

void BuildNameData(Bench& bench, SceneObject& tool) {
  tool.AddComponent<printNameData>([&](printNameData& names) { names.data1 = *bench.blocks; });
}

}  // namespace

// The order is that of the list, and the first entry is built as soon as the bench opens. The name
// also becomes that of the tool's object and of its column. A `true` at the end is for tools that
// do their work when they start: choosing them again destroys and rebuilds them. The others are
// only hidden and shown, and so keep their state.
std::vector<BenchTool> AllBenchTools() {
  return {
      {"getFace",
       "Click a block: a mark on each triangle, the clicked one turned outwards. Hold U to keep the marks as "
       "they stand now. Right click: the stored ones. W A S D turn everything.",
       BuildFaces},
      {"testraycast", "Click a face: a block is put on it. Right click removes one. W A S D turn everything.",
       BuildPlacing},
      {"MouseVertexSnapping",
       "Drag a block. With V held, its corner jumps to the corner of the next block, with B its far one "
       "does.",
       BuildSnapping},
      {"testShareMaterial",
       "S: one more copy in the row; all share one material. D empties the list of materials.", BuildSharing},
      {"IconGenerator", "Writes a picture of each library object into the folder \"Icon\".", BuildIcons,
       true},
      {"TextureGenerator", "Writes the built-in materials into a folder that you choose.", BuildTextures,
       true},
      {"BoundaryChecker", "Click a block: its outermost points are marked.", BuildBoundaries},
      {"UINameChecker", "Press a button: the log names it.", BuildNames},
      {"WidgetProxyTest", "Shows the styled message.", Build<WidgetProxyTest>, true},
      {"ClearCacheAsset", "M, or the button, deletes the projects in \"localFiles\", but not the tutorial's.",
       BuildClearing},
      {"GCSignParser", "Write a signed address and press Return: the log shows its parts.", BuildParser},
      {"AutoGeneratorExp", "Counts up.", BuildCounter},
      {"Game", "Writes what a sample player has into the log.", Build<Game>, true},
      {"createFace", "Makes a mesh of four corners.", BuildEmptyFace, true},
      {"lookat", "Turns an arrow towards you.", BuildTurning, true},
      {"printChildNameList", "Writes the names of the blocks into \"Icon/tempListData.txt\".",
       BuildChildNames, true},
      {"printNameData", "Writes the names of the blocks into the log.", BuildNameData, true},
      {"LookToMove", "Look around with the mouse. Look down to walk: the steeper, the faster.", BuildWalking},
      {"GravityDirection", "W A S D turn the die: things fall to where its lower side points.", BuildGravity,
       true},
      {"BoundingBox", "A ball leaves its box and jumps five times as far away.", BuildLeavingBall, true},
      {"GenerateObjects", "Treasures and ghosts all around.", BuildPieces, true},
      {"MeshCombiner", "Copies of the blocks become one.", BuildCombining, true},
  };
}

}  // namespace Mokura::DevTools
