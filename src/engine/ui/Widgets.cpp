/*
 * Builds elements with the theme's look: AddElement makes the object with its rectangle, then
 * components are added and given values from the current theme. The theme is read while an element
 * is made, and nothing here applies a later change to it. Larger widgets are put together from
 * smaller ones, and what is returned is the component a caller goes on working with, which may sit
 * on an inner element.
 */
#include "engine/ui/Widgets.h"

#include "engine/scene/App.h"
#include "engine/ui/Veil.h"

namespace Engine {

namespace {

// The object has its UIRect and its parent's layer before T is added.
template <class T>
T& Add(Parent parent, std::string name) {
  return AddElement(parent, std::move(name)).Owner().AddComponent<T>();
}

// Long texts beside it don't squash it.
void KeepSize(UIRect& element, float size) {
  element.Pin(Anchor::Center, Vec2(size)).Prefer(Vec2(size));
  // Prefer has just added the LayoutElement, so it is there to be found. Only the width gets a
  // minimum.
  element.GetComponent<LayoutElement>()->minWidth = size;
}

struct ButtonColors {
  Color surface, text;
};

// Plain has a surface of alpha 0, so only its text or icon shows.
ButtonColors ColorsOf(ButtonLook look) {
  const Theme& theme = CurrentTheme();
  switch (look) {
    case ButtonLook::Primary:
      return {theme.accent, theme.onAccent};
    case ButtonLook::Quiet:
      return {theme.field, theme.text};
    case ButtonLook::Plain:
      return {theme.panel.WithAlpha(0), theme.accent};
    case ButtonLook::Danger:
      return {theme.danger, theme.onAccent};
  }
  return {};
}

Button& AddBareButton(Parent parent, std::string name, ButtonLook look) {
  auto& surface = Add<RoundedRect>(parent, std::move(name));
  surface.color = ColorsOf(look).surface;
  surface.radius = CurrentTheme().radius;
  auto& button = surface.Owner().AddComponent<Button>();
  button.target = surface;
  // White text stays readable on pale colour.
  if (look == ButtonLook::Primary || look == ButtonLook::Danger) {
    button.colors.disabled.a = 0.45f;
    button.colors.disabledAlpha = 1;
  }
  return button;
}

}  // namespace

Canvas& AddCanvas(SceneObject& object, int order) {
  object.SetLayer(Layer::UI);
  object.GetOrAddComponent<UIRect>();
  object.GetOrAddComponent<CanvasScaler>();
  // Added last, when the object already has its layer, rectangle and scaler.
  return object.AddComponent<Canvas>([&](Canvas& canvas) { canvas.order = order; });
}

UIRect& AddElement(Parent parent, std::string name) {
  SceneObject& object = parent.object.GetApp().CreateObject(std::move(name), &parent.object);
  object.SetLayer(parent.object.GetLayer());
  return object.AddComponent<UIRect>();
}

Image& AddVeil(Parent parent) {
  auto& veil = Add<Image>(parent, "Veil");
  veil.Frame().Fill();
  veil.color = CurrentTheme().veil;
  // This mark is what IsScreenVeiled looks for; the dark image alone would not count.
  veil.Owner().AddComponent<Veil>();
  return veil;
}

// The layout is returned, not the surface; both are on the same object, so Frame() places the
// whole panel.
VerticalLayout& AddPanel(Parent parent, std::string name) {
  const Theme& theme = CurrentTheme();
  auto& surface = Add<RoundedRect>(parent, std::move(name));
  surface.color = theme.panel;
  surface.radius = theme.panelRadius;
  surface.shadow = theme.shadowBlur;
  auto& column = surface.Owner().AddComponent<VerticalLayout>();
  column.padding = theme.padding;
  column.spacing = theme.spacing;
  return column;
}

VerticalLayout& AddColumn(Parent parent, std::string name) {
  auto& column = Add<VerticalLayout>(parent, std::move(name));
  column.spacing = CurrentTheme().spacing;
  return column;
}

HorizontalLayout& AddRow(Parent parent, std::string name) {
  auto& row = Add<HorizontalLayout>(parent, std::move(name));
  row.spacing = CurrentTheme().spacing;
  return row;
}

GridLayout& AddGrid(Parent parent, int columns, float cellHeight, std::string name) {
  auto& grid = Add<GridLayout>(parent, std::move(name));
  grid.columns = columns;
  grid.cellSize = {0, cellHeight};
  grid.spacing = Vec2(CurrentTheme().spacing);
  return grid;
}

// Wishes for no size of its own, but for a share of the free space in both directions, so it works
// in rows and columns alike.
UIRect& AddSpace(Parent parent) { return AddElement(parent, "Space").Prefer({0, 0}).Grow(1, 1); }

Image& AddDivider(Parent parent) {
  auto& line = Add<Image>(parent, "Divider");
  line.color = CurrentTheme().line;
  line.Frame().Prefer({-1, 1});
  return line;
}

Label& AddLabel(Parent parent, std::string text, TextLook look) {
  const Theme& theme = CurrentTheme();
  auto& label = Add<Label>(parent, "Label");
  label.text = std::move(text);
  // Headings differ from body text by the font alone; only titles are larger.
  label.font = look == TextLook::Title || look == TextLook::Heading ? theme.boldFont : theme.font;
  label.size = look == TextLook::Title   ? theme.titleSize
               : look == TextLook::Small ? theme.smallTextSize
                                         : theme.textSize;
  label.color = look == TextLook::Small ? theme.quietText : theme.text;
  return label;
}

Image& AddIcon(Parent parent, Icon icon, float size) {
  const Theme& theme = CurrentTheme();
  auto& image = Add<Image>(parent, "Icon");
  image.icon = icon;
  image.color = theme.text;
  // Touches go to what lies behind, such as the button that the icon is part of.
  image.catchesTouches = false;
  KeepSize(image.Frame(), size > 0 ? size : theme.iconSize);
  return image;
}

RoundedRect& AddPicture(Parent parent, SpritePtr sprite, float radius) {
  auto& picture = Add<RoundedRect>(parent, "Picture");
  picture.sprite = std::move(sprite);
  picture.radius = radius;
  return picture;
}

Button& AddButton(Parent parent, std::string text, ButtonLook look, Icon icon) {
  const Theme& theme = CurrentTheme();
  // The text is copied here as the object's name; it may be moved away only afterwards, into the
  // label.
  Button& button = AddBareButton(parent, text, look);
  auto& row = button.Owner().AddComponent<HorizontalLayout>();
  row.padding = {18, 0};
  row.spacing = 8;
  row.alignment = Anchor::Center;
  // The size counts where the button is placed by hand, the preferred height in a layout group,
  // where the width is left to the content.
  button.Frame().SetSize({120, theme.controlHeight});
  button.Frame().Prefer({-1, theme.controlHeight});
  if (icon != Icon::None) AddIcon(button, icon, 20).color = ColorsOf(look).text;
  // The heading look is taken for its bold font; its colour is replaced below by the one that
  // suits the surface.
  Label& label = AddLabel(button, std::move(text), TextLook::Heading);
  label.alignment = TextAlignment::Center;
  label.overflow = TextOverflow::Ellipsis;
  label.wraps = false;
  label.color = ColorsOf(look).text;
  return button;
}

Button& AddIconButton(Parent parent, Icon icon, ButtonLook look) {
  const Theme& theme = CurrentTheme();
  Button& button = AddBareButton(parent, "Icon Button", look);
  KeepSize(button.Frame(), theme.controlHeight);
  // A plain icon button takes the normal text colour, where a plain text button has the accent.
  AddIcon(button, icon).color = look == ButtonLook::Plain ? theme.text : ColorsOf(look).text;
  return button;
}

// Returns the inner bar, whose `fillAmount` shows the progress from 0 on. The track is its parent
// object and carries the preferred height; the bar fills it.
Image& AddProgressBar(Parent parent) {
  const Theme& theme = CurrentTheme();
  constexpr float height = 8;
  auto& track = Add<RoundedRect>(parent, "Progress Bar");
  track.color = theme.line;
  track.radius = height / 2;
  track.Frame().Prefer({-1, height});
  auto& bar = Add<RoundedRect>(track, "Bar");
  bar.Frame().Fill();
  bar.color = theme.accent;
  bar.radius = height / 2;
  bar.type = ImageType::Filled;
  bar.fillAmount = 0;
  return bar;
}

Image& AddProgressRing(Parent parent, float size) {
  const Theme& theme = CurrentTheme();
  // Track and ring share this shape, so the filled part lies exactly over the track. The line is a
  // tenth of the size but at least 2: 3.6 for a size of 36, and 2 rather than 1.2 for 12.
  auto addRing = [size](Parent around, const char* name, Color color) -> RoundedRect& {
    auto& ring = Add<RoundedRect>(around, name);
    ring.color = color;
    ring.radius = size;
    ring.borderWidth = std::max(size / 10, 2.0f);
    ring.catchesTouches = false;
    return ring;
  };
  auto& track = addRing(parent, "Progress Ring", theme.line);
  // Only the track holds the size; the ring follows it through Fill.
  KeepSize(track.Frame(), size);
  auto& ring = addRing(track, "Ring", theme.accent);
  ring.Frame().Fill();
  ring.type = ImageType::Filled;
  ring.fillMethod = FillMethod::Radial;
  ring.fillAmount = 0;
  return ring;
}

}  // namespace Engine
