/*
 * Builds a scrolling page with one form for each of three server addresses, and a folded older
 * field below them. The forms only lay out widgets: the work is done by a WebviewTestHost on the
 * safe area, which is given the fields and labels and whose operations the buttons call by name.
 * The column keeps a readable width by recomputing its padding whenever it is resized.
 */
#include "devtools/addresses/AddressScene.h"

#include "core/state/AppScenes.h"
#include "devtools/addresses/WebviewTestHost.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "ui/menus/BackKey.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::DevTools {

namespace {

constexpr float widest = 520;

// What AddForm() made and the scene still has to connect. These are references into the scene, so
// the form must not outlive its widgets.
struct AddressForm {
  TextInput& field;
  Label& inForce;
  Button &save, &setBack;
};

AddressForm AddForm(Parent column, const char* title, const char* example) {
  VerticalLayout& panel = AddPanel(column, title);
  panel.spacing = 10;
  AddLabel(panel, title, TextLook::Heading);
  Label& inForce = AddLabel(panel, "", TextLook::Small);
  TextInput& field = AddTextInput(panel, example);
  HorizontalLayout& buttons = AddRow(panel);
  Button& setBack = AddButton(buttons, "Default", ButtonLook::Quiet);
  Button& save = AddButton(buttons, "Save");
  // Both grow, so they share the row's width.
  for (Button* button : {&setBack, &save}) button->Frame().Grow();
  return {field, inForce, save, setBack};
}

// Folded, since nothing reads its address.
void AddOlderField(Parent column) {
  VerticalLayout& panel = AddPanel(column, "Older");
  Toggle& unfolded = AddSwitch(panel, "The older single field");
  VerticalLayout& content = AddColumn(panel);
  TextInput& field = AddTextInput(content, "https://");
  auto& older = content.Owner().AddComponent<WebviewEndpointTestController>();
  older.endpointUrl = field;
  HorizontalLayout& buttons = AddRow(content);
  // The operations are found by these texts, which must match the names in
  // WebviewEndpointTestController::DescribeOperations().
  for (auto [text, operation] : {std::pair{"Save", "SaveEndpoint"}, {"Start", "StartMokura"}}) {
    Button& button = AddButton(buttons, text, ButtonLook::Quiet);
    button.OnClick.Add(older, operation);
    button.Frame().Grow();
  }
  // Folded to match the switch, which begins off; from then on the switch decides.
  content.Owner().SetActive(false);
  unfolded.ValueChanged.Subscribe(content, [&content](bool isOn) { content.Owner().SetActive(isOn); });
}

// A column that is never wider than reads well.
class AddressColumn final : public UIComponent {
 public:
  // Must be set by the time OnComponentCreated() runs, since Fit() uses it at once. That is why it
  // is handed over in the function given to AddComponent().
  Ref<VerticalLayout> column;
  void OnComponentCreated() override {
    Frame().Resized.Subscribe(*this, [this] { Fit(); });
    Fit();
  }

 private:
  void Fit() {
    // At a width of 1000 this is 240 on either side, which leaves 520 for the content. At 400 the
    // difference is negative, so the least margin of 16 holds and 368 are left.
    float beside = std::max((Frame().Size().x - widest) / 2, 16.0f);
    column->padding = {beside, beside, 8, 24};
  }
};

}  // namespace

void BuildAddressScene(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  AddElement(canvas, "Background").Fill().Owner().AddComponent<Image>().color = CurrentTheme().background;
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  ScrollView& page = AddScrollView(safeArea, "Addresses");
  // The 60 are kept free for the heading pinned above the page: it starts 8 down and is 44 high,
  // so it ends at 52.
  page.Frame().Fill({0, 0, 60, 0});
  VerticalLayout& column = *page.content->GetComponent<VerticalLayout>();
  column.spacing = 16;
  page.Owner().AddComponent<AddressColumn>([&](AddressColumn& made) { made.column = column; });

  AddressForm web = AddForm(column, "Web app", "https://"), api = AddForm(column, "REST API", "https://"),
              library = AddForm(column, "Object library", "https://");
  auto& host = safeArea.AddComponent<WebviewTestHost>();
  host.endpointUrl = web.field;
  host.endpointInForce = web.inForce;
  host.endpointDjangoAPIUrl = api.field;
  host.apiInForce = api.inForce;
  host.libEndpointUrl = library.field;
  host.libraryInForce = library.inForce;
  // Pairs each button with its operation on the host. The entries are evaluated in order, so
  // "Start" is added to the column here, after the three forms and before the older field.
  struct {
    Button& button;
    const char* operation;
  } uses[] = {{web.save, "SaveEndpoint"},
              {web.setBack, "EndpointDefault"},
              {api.save, "SaveDjangoAPIEndpoint"},
              {api.setBack, "DjangoDefaultAPIEndpoint"},
              {library.save, "SaveLibraryEndpoint"},
              {library.setBack, "LibraryEndpointDefault"},
              {AddButton(column, "Start"), "StartMokura"}};
  for (auto& use : uses) use.button.OnClick.Add(host, use.operation);
  AddOlderField(column);

  Button& back = AddIconButton(safeArea, Icon::Back);
  AddLabel(safeArea, "Addresses", TextLook::Title).Frame().Pin(Anchor::TopLeft, {240, 44}, {60, -8});
  back.Frame().Pin(Anchor::TopLeft, Vec2(CurrentTheme().controlHeight), {8, -8});
  back.Clicked.Subscribe(back, [&back] { back.GetApp().LoadScene(AppScenes::Home); });
  safeArea.AddComponent<BackKey>();
  safeArea.AddComponent<ClosedByBackKey>().wayOut = back;
}

}  // namespace Mokura::DevTools
