/*
 * Builds sample screens of the engine's widgets, grouped into titled sections that can stand in
 * any parent that arranges its children. The full gallery first lays out a scrolling page with one
 * to three columns and then deals the sections out to them in turn; the short sheet puts three of
 * them straight into a given parent. The columns and the section frame are open to other galleries
 * as well. Most widgets are only there to be looked at, but the delete button opens a question and
 * the slider updates its label.
 */
#include "support/ui_gallery/UIGallery.h"

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Engine {

namespace {

// Only a sample: both buttons just close the question and nothing is deleted. The panel stands
// inside the veil, so destroying the veil takes the panel and its buttons along.
void AskBeforeDeleting(Canvas& canvas) {
  Image& veil = AddVeil(canvas);
  VerticalLayout& panel = AddPanel(veil, "Confirmation");
  // The height of 0 is a start; fitting the content sets it, while the width stays 320.
  panel.Frame().Pin(Anchor::Center, {320, 0}).FitContent(false, true);
  AddLabel(panel, "Delete \"Forest house\"?", TextLook::Title);
  AddLabel(panel, "Its 3 scenes and 12 objects go with it. This can't be undone.");
  HorizontalLayout& buttons = AddRow(panel);
  Button& cancel = AddButton(buttons, "Cancel", ButtonLook::Quiet);
  Button& confirm = AddButton(buttons, "Delete", ButtonLook::Danger);
  for (Button* button : {&cancel, &confirm}) {
    button->Frame().Grow();
    // The reference means the veil on the canvas, not a local of this function, so it still holds
    // when the click comes later.
    button->Clicked.Subscribe(veil, [&veil] { Destroy(veil.Owner()); });
  }
}

void AddButtons(Parent column) {
  VerticalLayout& panel = AddGallerySection(column, "Buttons");
  HorizontalLayout& first = AddRow(panel);
  AddButton(first, "Save", ButtonLook::Primary, Icon::Check).Frame().Grow();
  AddButton(first, "Cancel", ButtonLook::Quiet).Frame().Grow();
  HorizontalLayout& second = AddRow(panel);
  Button& remove = AddButton(second, "Delete", ButtonLook::Danger, Icon::Delete);
  remove.Frame().Grow();
  // The canvas is looked up at the click, and its root is taken so that the veil covers the whole
  // canvas and not just this section.
  remove.Clicked.Subscribe(remove, [&remove] { AskBeforeDeleting(remove.Frame().FindCanvas()->Root()); });
  AddButton(second, "Locked").interactable = false;
  AddButton(second, "More", ButtonLook::Plain);
  HorizontalLayout& tools = AddRow(panel);
  tools.spacing = 4;
  for (Icon icon : {Icon::Move, Icon::Rotate, Icon::Scale, Icon::Undo, Icon::Redo, Icon::More}) {
    AddIconButton(tools, icon);
  }
}

// Shows switches and boxes both on and off, and one that can't be used.
void AddChoices(Parent column) {
  VerticalLayout& panel = AddGallerySection(column, "Choices");
  AddTabs(panel, {"Objects", "Scenes", "Sounds"});
  AddSwitch(panel, "Snap to the grid", true);
  AddSwitch(panel, "Loop the video");
  AddDivider(panel);
  AddCheckbox(panel, "Show shadows", true);
  AddCheckbox(panel, "Physics").interactable = false;
  AddDropdown(panel, {"Linear", "In Out Sine", "Out Back", "In Out Elastic", "Out Bounce"});
}

void AddValues(Parent column) {
  VerticalLayout& panel = AddGallerySection(column, "Values");
  HorizontalLayout& row = AddRow(panel);
  AddLabel(row, "Volume").Frame().Grow();
  // Has to match the slider's first value of 40, because the text is rewritten only when the value
  // changes.
  Label& value = AddLabel(row, "40 %", TextLook::Small);
  Slider& slider = AddSlider(panel, 0, 100, 40);
  slider.SetWholeNumbers(true);
  slider.ValueChanged.Subscribe(value, [&value](float now) { value.text = NumberText(now, 0) + " %"; });
  AddProgressBar(panel).fillAmount = 0.65f;
  HorizontalLayout& loading = AddRow(panel);
  // Matches the text beside it: 14 of 20 is 0.7.
  AddProgressRing(loading).fillAmount = 0.7f;
  AddLabel(loading, "Downloading \"Forest house\"\n<color=#6B7385>14 of 20 MB</color>").Frame().Grow();
}

// The first field is empty and shows its hint; the second is filled, so both looks can be
// compared.
void AddTexts(Parent column) {
  VerticalLayout& panel = AddGallerySection(column, "Texts");
  AddTextInput(panel, "Name of the project");
  AddTextInput(panel, "").SetText("Forest house");
  TextInput& password = AddTextInput(panel, "Password");
  password.SetContentType(ContentType::Password);
  password.SetText("secret");
  AddTextArea(panel, "What is it about?", 84);
  AddLabel(panel,
           "Texts wrap where their panel ends, and can be <b>bold</b>, <i>slanted</i>, "
           "<color=#0F78EB>coloured</color> or <size=20>large</size>.");
  AddLabel(panel, "مرحبا بالعالم").alignment = TextAlignment::Left;
  AddLabel(panel, "Small print says less than it could.", TextLook::Small);
}

// Paints a picture in code, so the gallery needs no image file. The near hill is between 13 and 55
// high and the far one between 48 and 68; they can cross, so the near one is tested first and
// hides the other.
TexturePtr MakeLandscape() {
  constexpr int width = 160, height = 120;
  Picture picture(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      float hill = 34 + 14 * std::sin(float(x) * 0.05f) + 7 * std::sin(float(x) * 0.13f + 1);
      float far = 58 + 10 * std::sin(float(x) * 0.035f + 2);
      // Goes from a warm tone at y = 0 to blue at the top.
      Color sky = Lerp(Color{0.98f, 0.86f, 0.72f}, Color{0.45f, 0.66f, 0.92f}, float(y) / height);
      // The sun is a disc of radius 11 around (112, 84). It reaches down to about 73, above the
      // far hill's highest 68, so no hill covers it.
      if (glm::distance(Vec2(x, y), Vec2(112, 84)) < 11) sky = {1, 0.97f, 0.88f};
      picture.Set(x, y,
                  float(y) < hill  ? Color{0.2f, 0.42f, 0.38f}
                  : float(y) < far ? Color{0.42f, 0.6f, 0.62f}
                                   : sky);
    }
  }
  return std::make_shared<Texture>(std::move(picture), "landscape");
}

void AddPictures(Parent column) {
  VerticalLayout& panel = AddGallerySection(column, "Pictures");
  SpritePtr landscape = MakeSprite(MakeLandscape());
  ScrollView& strip = AddScrollView(panel, "Strip");
  strip.Frame().Prefer({-1, 92});
  strip.horizontal = true;
  strip.vertical = false;
  // Turns the scroll view's upright content sideways: it is held at the left edge over the full
  // height, and its width grows with the pictures.
  strip.content->Fill().SetAnchors(Anchor::BottomLeft, Anchor::TopLeft);
  strip.content->SetPivot(Anchor::Left);
  strip.content->FitContent(true, false);
  // Replaced by a horizontal layout, as two layouts on one object would both try to place the same
  // children.
  Destroy(*strip.content->GetComponent<VerticalLayout>());
  auto& row = strip.content->Owner().AddComponent<HorizontalLayout>();
  row.spacing = 10;
  row.padding = 4;
  row.expandHeight = true;
  for (int i = 0; i < 6; ++i) {
    RoundedRect& picture = AddPicture(row, landscape, 12);
    picture.Frame().Prefer({112, -1});
    if (i == 0) picture.ring = CurrentTheme().accent;
  }
  GridLayout& icons = AddGrid(panel, 8, 30, "Icons");
  icons.spacing = {4, 4};
  // Starts at 1, which leaves out the icon with the value 0, and ends before Count. A new icon
  // placed before Count shows up here by itself.
  for (int icon = 1; icon < int(Icon::Count); ++icon) AddIcon(AddElement(icons, "Cell"), Icon(icon));
}

void AddList(Parent column) {
  VerticalLayout& panel = AddGallerySection(column, "List");
  ScrollView& view = AddScrollView(panel, "Projects");
  // Four rows of 54 fill the 216, so the six rows, 324 high, have to be scrolled. The spacing of 0
  // below is part of that sum.
  view.Frame().Prefer({-1, 216});
  view.content->GetComponent<VerticalLayout>()->spacing = 0;
  const char* names[] = {"Forest house", "Museum tour", "Solar system",
                         "Engine parts", "Old town",    "Tea room"};
  // Matched to the names by position, so both lists need the same length as the loop below.
  const Icon icons[] = {Icon::Home, Icon::Pin, Icon::Sun, Icon::Settings, Icon::Flag, Icon::Heart};
  for (int i = 0; i < 6; ++i) {
    HorizontalLayout& row = AddRow(*view.content, names[i]);
    row.padding = {0, 14, 0, 0};
    row.Frame().Prefer({-1, 54});
    RoundedRect& badge = AddElement(row, "Badge").Prefer({38, 38}).Owner().AddComponent<RoundedRect>();
    badge.color = CurrentTheme().accent.WithAlpha(0.12f);
    AddIcon(badge, icons[i], 20).color = CurrentTheme().accent;
    AddLabel(row, names[i]).Frame().Grow();
    AddIcon(row, Icon::ChevronRight, 18).color = CurrentTheme().quietText;
  }
}

}  // namespace

// The title is used twice, as the name of the panel's object and as the heading seen in it.
VerticalLayout& AddGallerySection(Parent column, const std::string& title) {
  VerticalLayout& panel = AddPanel(column, title);
  AddLabel(panel, title, TextLook::Title);
  return panel;
}

std::vector<VerticalLayout*> AddGalleryColumns(Canvas& canvas) {
  // Comes first because the number of columns below is worked out from the size of the canvas.
  canvas.Fit();
  SceneObject& background = AddElement(canvas, "Background").Fill().Owner();
  background.AddComponent<Image>().color = CurrentTheme().background;
  ScrollView& page = AddScrollView(background, "Page");
  page.Frame().Fill();
  // The page scrolls upright, but its columns stand side by side, so the content gets a horizontal
  // layout instead.
  Destroy(*page.content->GetComponent<VerticalLayout>());
  auto& columns = page.content->Owner().AddComponent<HorizontalLayout>();
  columns.padding = {16, 20};
  columns.spacing = 16;
  columns.expandWidth = true;
  columns.alignment = Anchor::TopLeft;

  // One column for each 360 of width: 390 gives 1, 800 gives 2, and 1440 would give 4 but is held
  // at 3. At least one is made even on a narrower canvas, so callers can divide by the number of
  // columns.
  int count = std::clamp(int(canvas.Frame().Size().x / 360), 1, 3);
  std::vector<VerticalLayout*> all;
  for (int i = 0; i < count; ++i) {
    all.push_back(&AddColumn(columns));
    all.back()->spacing = 16;
    // Asking for no width and then growing shares the room evenly, whatever the columns contain.
    all.back()->Frame().Prefer({0, -1}).Grow();
  }
  return all;
}

void BuildGallery(Canvas& canvas) {
  auto all = AddGalleryColumns(canvas);
  size_t next = 0;
  // With two columns, buttons, texts and pictures go left and choices, values and list go right.
  // Changing the order here moves sections between columns.
  for (auto add : {AddButtons, AddChoices, AddTexts, AddValues, AddPictures, AddList})
    add(*all[next++ % all.size()]);
}

// Adds no layout of its own, so the parent has to arrange the three sections.
void BuildGallerySheet(SceneObject& parent) {
  AddButtons(parent);
  AddChoices(parent);
  AddValues(parent);
}

}  // namespace Engine
