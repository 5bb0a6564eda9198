// inspector_gallery FOLDER: draws the widgets of inspector panels, page by page, to FOLDER/inspector.png.
#include <cstdio>
#include <fstream>

#include "core/events/EventManager.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "interaction_editor/actions/ActionView.h"
#include "interaction_editor/actions/TweenPreviewController.h"
#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/resting/WidgetTemplates.h"
#include "interaction_editor/widgets/ContextMenu.h"
#include "interaction_editor/widgets/TextPictures.h"

using namespace Mokura;
using namespace Mokura::InteractionEditor;

namespace {

// The widgets come from a library, as in a panel.
template <class T>
T& Make(InspectorWidgetLibrary& library) {
  // The result is dereferenced at once, so the library must be able to make a T. The types that
  // the pages ask for here are all among those that AddTemplates puts on the panel.
  return *library.CreateWidget<T>();
}

// Puts one widget of each kind on the panel. It has to run before the page is shown, since the
// page makes its widgets through a library on the same panel. A page that needs a further kind
// needs a line here too.
void AddTemplates(Parent panel) {
  AddWidget<Widgets::Label>(panel);
  AddWidget<Widgets::TriangleLabel>(panel);
  AddWidget<Widgets::FieldDescription>(panel);
  AddWidget<Widgets::SectionDescription>(panel);
  AddWidget<Widgets::SectionDivider>(panel);
  AddWidget<Widgets::StaticContainer>(panel);
  AddWidget<Widgets::GenericButton>(panel);
  AddWidget<Widgets::CustomButton>(panel);
  AddWidget<Widgets::IconedButton>(panel);
  AddWidget<Widgets::ActionsBar>(panel);
  AddWidget<Widgets::Checkbox>(panel);
  AddWidget<Widgets::MultiCheckbox>(panel);
  AddWidget<Widgets::TabbedPane>(panel);
  AddWidget<Widgets::MultiInputBar>(panel);
  AddWidget<Widgets::SliderInput>(panel);
  AddWidget<Widgets::TextArea>(panel);
  AddWidget<Widgets::TextAreaWide>(panel);
  AddWidget<Widgets::PasteableTextInput>(panel);
  AddWidget<Widgets::IdentityBar>(panel);
  AddWidget<Widgets::Dropdown>(panel);
  AddWidget<Widgets::ActionLabel>(panel);
  AddWidget<Widgets::MultiInputBarObjectPicker>(panel);
  AddWidget<Widgets::ImageFileChooser>(panel);
  AddWidget<Widgets::ImageFileChooserLong>(panel);
  AddWidget<Widgets::CustomMarkerBar>(panel);
  AddWidget<Widgets::QRMarkerBar>(panel);
  AddWidget<Widgets::SceneNavigationMode>(panel);
}

void ShowTexts(InspectorWidgetLibrary& library) {
  Make<Widgets::Label>(library).SetText("interaction on <b>Global</b>");
  Make<Widgets::TriangleLabel>(library).SetText("Appearance");
  Make<Widgets::FieldDescription>(library).SetText("How the object looks from afar, and what it casts.");
  Make<Widgets::SectionDivider>(library);
  Make<Widgets::SectionDescription>(library).SetText("Commands");
  Make<Widgets::GenericButton>(library).SetText("Choose a picture");
  Make<Widgets::CustomButton>(library).SetText("Apply to all");
  Make<Widgets::IconedButton>(library).SetText("Replace the model");
  auto& bar = Make<Widgets::ActionsBar>(library);
  // The last action has an empty label, so that a button with nothing but its icon is drawn as
  // well.
  const std::pair<Icon, const char*> actions[] = {
      {Icon::Copy, "Copy"}, {Icon::Visible, "Hide"}, {Icon::Delete, ""}};
  for (auto& [icon, label] : actions) bar.CreateButton({}, nullptr, label).buttonImage->icon = icon;
}

void ShowChoices(InspectorWidgetLibrary& library) {
  auto& tabs = Make<Widgets::TabbedPane>(library);
  // The first tab is selected as soon as it exists; the later ones are added beside a tab that is
  // already active.
  tabs.SelectActiveButton(tabs.AddTab("Object"));
  tabs.AddTab("Scene");
  tabs.AddTab("Project");
  Make<Widgets::Checkbox>(library).SetLabel("Casts a shadow");
  auto& boxes = Make<Widgets::MultiCheckbox>(library);
  boxes.SetLabel("Shown in");
  // One box is ticked and the next is left as it is made, to show both looks side by side.
  boxes.CreateCheckbox("The viewer").IsOn = true;
  boxes.CreateCheckbox("AR");
  auto& dropdown = Make<Widgets::Dropdown>(library);
  dropdown.SetLabel("Ease");
  for (auto* text : {"Linear", "In Sine", "Out Sine", "Out Quad"}) dropdown.AddOption({text});
  // Written in lower case although the option is "Out Quad", so the choice rests on a comparison
  // that doesn't mind the case.
  dropdown.SetValue("out quad");
  auto& unchosen = Make<Widgets::Dropdown>(library);
  unchosen.SetLabel("Target scene");
  unchosen.AddOption({"scene-1"});
  // Goes to the inner dropdown directly, to show a list that has an option but no choice.
  unchosen.dropdown->SetValue(Dropdown::NothingChosen);
}

void ShowRows(InspectorWidgetLibrary& library) {
  auto& position = Make<Widgets::MultiInputBar>(library);
  position.SetLabel("Position");
  for (auto* axis : {"x", "y", "z"}) position.CreateInputItem(axis).SetInputValue("-0.25");
  auto& scale = Make<Widgets::MultiInputBar>(library);
  scale.SetLabel("Scale");
  for (auto* axis : {"x", "y", "z"}) scale.CreateInputItem(axis).SetInputValue("1.5");
  // The bar is made uniformable before the uniform input is switched on, and all three items
  // already hold the same 1.5.
  scale.SetUniformable(true);
  scale.SetUniformInput(true);
  auto& delay = Make<Widgets::MultiInputBar>(library);
  delay.SetLabel("Delay");
  // The cast isn't checked: it relies on CreateInputItem making an InlineLabelInputItem when it is
  // called without a label.
  auto& item = static_cast<InlineLabelInputItem&>(delay.CreateInputItem());
  item.SetUnitValue("Second");
  item.SetInputValue("0.5");
  auto& slider = Make<Widgets::SliderInput>(library);
  slider.SetLabel("Opacity");
  slider.SetValue(0.75f);
  // These items are added straight to a row instead of through Make, because their type isn't
  // among the templates.
  HorizontalLayout& size = AddRow(library);
  for (auto* text : {"Width", "Height"}) {
    auto& item = AddWidget<TopLabelInputItem>(size);
    item.SetLabelValue(text);
    item.SetInputValue("1.2");
  }
}

void ShowFields(InspectorWidgetLibrary& library) {
  auto& identity = Make<Widgets::IdentityBar>(library);
  identity.SetItemName("Forest house");
  auto& text = Make<Widgets::TextArea>(library);
  text.SetLabel("Description");
  text.SetText("A house of three rooms, between old trees.");
  auto& wide = Make<Widgets::TextAreaWide>(library);
  wide.SetLabel("Notes");
  wide.SetText("The door opens at the second tap.");
  auto& link = Make<Widgets::PasteableTextInput>(library);
  link.SetLabel("Link");
  link.SetPlaceHolderText("https://");
}

void ShowPictures(InspectorWidgetLibrary& library) {
  Picture colors(2, 2);
  // Four opaque pixels of four bytes each, red, green, blue and alpha: blue and yellow in the
  // first row, yellow and blue in the second, which makes a small chequerboard.
  colors.pixels = {40, 120, 230, 255, 240, 200, 60, 255, 240, 200, 60, 255, 40, 120, 230, 255};
  auto texture = std::make_shared<Texture>(colors);
  // Keeps the edges of the four pixels hard when they are enlarged; a linear filter would blend
  // them.
  texture->filter = TextureFilter::Nearest;
  Make<Widgets::SceneNavigationMode>(library).ChangeMode(PmokLoader::SceneNavMode::PrevNext);
  // This chooser stays without a picture, while the long one below gets a preview.
  Make<Widgets::ImageFileChooser>(library).SetLabel("Icon");
  auto& wide = Make<Widgets::ImageFileChooserLong>(library);
  wide.SetLabel("Banner");
  wide.SetPreviewSprite(texture);
  auto& marker = Make<Widgets::CustomMarkerBar>(library);
  marker.SetLabel("Marker");
  marker.SetMarkerViewEmpty(false);
  marker.SetCustomMarkerTexture(texture);
  // The error is shown together with a marker picture, so that both have to find room in the bar.
  marker.ShowErrorCreateCustomMarker(true, "The picture has too few details.");
  auto& code = Make<Widgets::QRMarkerBar>(library);
  code.SetLabel("QR marker");
  code.SetQRImageSprite(texture);
}

// --- Actions, in a project with two scenes and two objects

struct Project {
  // MakeProject fills these three before the first page is shown, and ShowAction dereferences them
  // for each view it makes.
  Ref<ComponentTracker> tracker;
  Ref<SceneProjectDataManager> scenes;
  Ref<TextInput> triggeringObject;
} project;

// Builds the smallest project that the action views can work with: scenes with their records, live
// objects that match those records, and a hidden field with the id of the triggering object.
void MakeProject(SceneObject& root) {
  project.tracker = root.AddComponent<ComponentTracker>();
  project.scenes = root.AddComponent<SceneProjectDataManager>();
  auto scenes = project.scenes->GetOrCreateProjectScene("gallery");
  for (auto* name : {"Forest", "Harbour"}) {
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    // Id and alias are the same text, which is why "Forest" can be used as the current scene's
    // file id below.
    scene->SceneInfo->fileId = scene->SceneInfo->sceneAlias = name;
    scene->SceneData = std::make_shared<GameSaveManager>();
    scenes->SceneInfoList.push_back(scene);
  }
  // Has to be set before the next loop, which stores its records in CurrentScene(). Both objects
  // thus belong to Forest, and Harbour stays empty.
  scenes->currentSceneFileId = "Forest";
  for (auto* name : {"Forest house", "Lantern"}) {
    auto record = std::make_shared<Object3DData>();
    // The id ends in the first letter of the name: "Forest house" becomes 6f1c-F and "Lantern"
    // 6f1c-L. The actions below refer to these ids, so names have to begin with different letters.
    record->uid = std::string("6f1c-") + name[0];
    record->aliasName = name;
    scenes->CurrentScene()->SceneData->SetObject3DData(record);
    SceneObject& object = App::Current().CreateObject(name);
    object.AddComponent<ComponentMetaData>().metaData.aliasName = name;
    object.GetComponent<ComponentMetaData>()->metaData.uid = record->uid;
    // Raised only once alias and uid are both in place, so that a listener finds a complete
    // object.
    Raise(BuildModeEvents::CreateObjectEvent{&object});
  }
  project.triggeringObject = AddTextInput(root);
  project.triggeringObject->SetText("6f1c-F");
  // The field is there for its text alone and is kept out of the picture.
  project.triggeringObject->Owner().SetActive(false);
}

void ShowAction(InspectorWidgetLibrary& library, const InteractionAction& action) {
  // The views must outlive this call, because their widgets are drawn later, in main. The vector
  // holds pointers, so its growth doesn't move a view that was made earlier.
  static std::vector<std::unique_ptr<BaseActionView>> views;
  auto& view = *views.emplace_back(IMConfig::GetActionView(action.Action));
  // A view gets the project first, then its widgets, and last the data that fills them.
  view.Initialize(*project.tracker, *project.scenes, *project.triggeringObject);
  view.CreateView(library);
  view.SetData(action);
  view.Header().SetTargetItemLabelVisible(true);
}

void ShowMove(InspectorWidgetLibrary& library) {
  ShowAction(
      library,
      {ActionType::MoveByUID, "6f1c-F", {{"x", "0"}, {"y", "1.5"}, {"z", "0"}}, 1, 0.5f, Ease::OutBack});
}
// The target 6f1c-L is the Lantern from MakeProject.
void ShowAnimation(InspectorWidgetLibrary& library) {
  ShowAction(library, {ActionType::PlayAnimationByUID,
                       "6f1c-L",
                       {{"animationName", "glow"}, {"speed", "1"}, {"wrapMode", "Loop"}}});
}
void ShowOlder(InspectorWidgetLibrary& library) {
  // These two name their targets differently: the scene is "harbour", in lower case, where the
  // project has "Harbour", and the object is given by its alias instead of its uid.
  ShowAction(library, {ActionType::SwitchScene, "", {{"sceneName", "harbour"}}, 0, 2});
  ShowAction(library,
             {ActionType::Scale, "Lantern", {{"x", "2"}, {"y", "2"}, {"z", "2"}}, 1, 0, Ease::Linear});
}

struct Page {
  const char* name;
  void (*show)(InspectorWidgetLibrary&);
};
// The order here is the order on the canvas, four panels to a row. Eight fill both rows; a ninth
// would land on the fifth, as the layout in main has no third row.
const Page pages[] = {{"texts", ShowTexts},         {"choices", ShowChoices},   {"rows", ShowRows},
                      {"fields", ShowFields},       {"pictures", ShowPictures}, {"move", ShowMove},
                      {"animation", ShowAnimation}, {"older", ShowOlder}};

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return std::fprintf(stderr, "usage: inspector_gallery FOLDER\n"), 2;
  auto context = HeadlessContext::Create();
  if (!context) return std::fprintf(stderr, "%s\n", context.Error().c_str()), 1;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  App app;
  // Wide enough for four columns: the last one begins at 1115 and ends at 1455.
  app.Service<Screen>().Set(1480, 1560, 160);
  auto& graphics = app.Service<Graphics>();
  // The callback keeps its own copy of the context handle, so it doesn't depend on the local
  // variable.
  graphics.UseDevice(
      OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = *context] { context->MakeCurrent(); }));
  Canvas& canvas = AddCanvas(app.CreateObject("Canvas"));
  AddElement(canvas, "Background").Fill().Owner().AddComponent<Image>().color = CurrentTheme().background;
  RegisterTextPictures();
  // Must come before the loop, since the action pages read the project.
  MakeProject(AddElement(canvas, "Project").Owner());
  float left = 20, top = -20;
  for (const Page& page : pages) {
    VerticalLayout& panel = AddPanel(canvas, page.name);
    panel.spacing = 8;
    // The width is fixed at 340, while the height follows the content.
    panel.Frame().Pin(Anchor::TopLeft, {340, 0}, {left, top}).FitContent(false, true);
    AddTemplates(panel);
    // The library is added only now, when the templates are already on the panel.
    page.show(panel.Owner().AddComponent<InspectorWidgetLibrary>());
    left += 365;
    // The columns begin at 20, 385, 750 and 1115; the next would be 1480, which is past 1400, so
    // the second row starts.
    if (left > 1400) left = 20, top = -640;
  }
  TweenPreviewController& preview = AddTweenPreview(canvas);
  preview.Frame().Pin(Anchor::Bottom, {196, 56}, {0, 60});
  app.Step(0.02f);
  preview.ShowTween(Ease::OutBack);
  Button& menu = AddIconButton(canvas, Icon::More);
  menu.Frame().Pin(Anchor::BottomRight, {44, 44}, {-300, 120});
  ContextMenu::Show({{.Text = "Copy"}, {.Text = "Paste"}},
                    {.Parent = menu.Frame(), .BackgroundColor = Color(0.02f, 0.1f, 0.24f)});
  app.Run(0.5);
  // The screen is read once, after all panels, the tween preview and the menu are there, so they
  // share one picture.
  Bytes file = EncodePng(graphics.ReadScreen());
  std::ofstream(std::string(arguments[1]) + "/inspector.png", std::ios::binary)
      .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}
