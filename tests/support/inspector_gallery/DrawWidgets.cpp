// inspector_gallery FOLDER: draws the widgets of inspector panels, four pages side by side, to
// FOLDER/inspector.png.
#include <cstdio>
#include <fstream>

#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "interaction_editor/widgets/WidgetTemplates.h"

using namespace Mokura;
using namespace Mokura::InteractionEditor;

namespace {

// The widgets come from a library, as in a panel.
template <class T>
T& Make(InspectorWidgetLibrary& library) {
  return *library.CreateWidget<T>();
}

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
  const std::pair<Icon, const char*> actions[] = {
      {Icon::Copy, "Copy"}, {Icon::Visible, "Hide"}, {Icon::Delete, ""}};
  for (auto& [icon, label] : actions) bar.CreateButton({}, nullptr, label).buttonImage->icon = icon;
}

void ShowChoices(InspectorWidgetLibrary& library) {
  auto& tabs = Make<Widgets::TabbedPane>(library);
  tabs.SelectActiveButton(tabs.AddTab("Object"));
  tabs.AddTab("Scene");
  tabs.AddTab("Project");
  Make<Widgets::Checkbox>(library).SetLabel("Casts a shadow");
  auto& boxes = Make<Widgets::MultiCheckbox>(library);
  boxes.SetLabel("Shown in");
  boxes.CreateCheckbox("The viewer").IsOn = true;
  boxes.CreateCheckbox("AR");
  auto& dropdown = Make<Widgets::Dropdown>(library);
  dropdown.SetLabel("Ease");
  for (auto* text : {"Linear", "In Sine", "Out Sine", "Out Quad"}) dropdown.AddOption({text});
  dropdown.SetValue("out quad");
  auto& unchosen = Make<Widgets::Dropdown>(library);
  unchosen.SetLabel("Target scene");
  unchosen.AddOption({"scene-1"});
  unchosen.dropdown->SetValue(Dropdown::NothingChosen);
}

void ShowRows(InspectorWidgetLibrary& library) {
  auto& position = Make<Widgets::MultiInputBar>(library);
  position.SetLabel("Position");
  for (auto* axis : {"x", "y", "z"}) position.CreateInputItem(axis).SetInputValue("-0.25");
  auto& scale = Make<Widgets::MultiInputBar>(library);
  scale.SetLabel("Scale");
  for (auto* axis : {"x", "y", "z"}) scale.CreateInputItem(axis).SetInputValue("1.5");
  scale.SetUniformable(true);
  scale.SetUniformInput(true);
  auto& delay = Make<Widgets::MultiInputBar>(library);
  delay.SetLabel("Delay");
  auto& item = static_cast<InlineLabelInputItem&>(delay.CreateInputItem());
  item.SetUnitValue("Second");
  item.SetInputValue("0.5");
  auto& slider = Make<Widgets::SliderInput>(library);
  slider.SetLabel("Opacity");
  slider.SetValue(0.75f);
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

struct Page {
  const char* name;
  void (*show)(InspectorWidgetLibrary&);
};
const Page pages[] = {
    {"texts", ShowTexts}, {"choices", ShowChoices}, {"rows", ShowRows}, {"fields", ShowFields}};

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return std::fprintf(stderr, "usage: inspector_gallery FOLDER\n"), 2;
  auto context = HeadlessContext::Create();
  if (!context) return std::fprintf(stderr, "%s\n", context.Error().c_str()), 1;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  App app;
  app.Service<Screen>().Set(1480, 560, 160);
  auto& graphics = app.Service<Graphics>();
  graphics.UseDevice(
      OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = *context] { context->MakeCurrent(); }));
  Canvas& canvas = AddCanvas(app.CreateObject("Canvas"));
  AddElement(canvas, "Background").Fill().Owner().AddComponent<Image>().color = CurrentTheme().background;
  float left = 20;
  for (const Page& page : pages) {
    VerticalLayout& panel = AddPanel(canvas, page.name);
    panel.spacing = 8;
    panel.Frame().Pin(Anchor::TopLeft, {340, 0}, {left, -20}).FitContent(false, true);
    AddTemplates(panel);
    page.show(panel.Owner().AddComponent<InspectorWidgetLibrary>());
    left += 365;
  }
  app.Run(0.5);
  Bytes file = EncodePng(graphics.ReadScreen());
  std::ofstream(std::string(arguments[1]) + "/inspector.png", std::ios::binary)
      .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}
