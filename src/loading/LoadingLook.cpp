/*
 * Builds the common look of loading screens: a background, a safe area and in it a column topped
 * by a badge. The column hangs from a fixed point above the middle and grows downwards with what
 * callers add to it. Whenever the column or the safe area changes its size, FitBadge decides anew
 * whether there is room for the badge.
 */
#include "loading/LoadingLook.h"

#include "loading/CustomLogoLoader.h"
#include "ui/panels/Spinner.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura {

namespace {

constexpr float columnWidth = 300, badgeSize = 104, badgeHeight = badgeSize + 28;
// That is 104 * 1.5 = 156 above the middle.
constexpr float aboveMiddle = badgeSize * 1.5f;  // the top of the column

// The app's mark, with a glow around it.
UIRect& AddBadge(Parent parent, LoadingMark kind) {
  const Theme& theme = CurrentTheme();
  UIRect& place = AddElement(parent, "Badge").Prefer({-1, badgeHeight});
  RoundedRect& badge = AddPicture(place, nullptr, badgeSize * 0.3f);
  badge.Frame().Pin(Anchor::Top, Vec2(badgeSize));
  badge.color = theme.accent;
  badge.shadow = theme.shadowBlur * 1.5f;
  Image& mark = AddIcon(badge, Icon::Cube, badgeSize * 0.5f);
  mark.Frame().Pin(Anchor::Center, Vec2(badgeSize * 0.5f));
  mark.color = theme.onAccent;
  // When a project names a logo, it is shown on the badge itself, and the cube, being a child of
  // the badge, is hidden.
  if (kind == LoadingMark::Project) badge.Owner().AddComponent<CustomLogoLoader>();
  return place;
}

// A low screen shows it only beside short texts.
void FitBadge(SceneObject& badge, const VerticalLayout& column, Vec2 screen) {
  // The height is always reckoned with the badge, even while it is hidden. Otherwise hiding it
  // would shorten the column enough to show it again, and the two would alternate.
  float whole = column.Frame().Size().y + (badge.IsActiveSelf() ? 0 : badgeHeight + column.spacing);
  // Compares what lies below the middle with half the screen. On a screen 600 high, a column of
  // 400 reaches 244 down and keeps its badge; one of 500 reaches 344, more than 300, and loses it.
  badge.SetActive(whole - aboveMiddle <= screen.y / 2);
}

}  // namespace

Label& AddCentredLabel(Parent parent, const std::string& text, TextLook look) {
  Label& label = AddLabel(parent, text, look);
  label.alignment = TextAlignment::Center;
  return label;
}

LoadingLook AddLoadingLook(Parent parent, LoadingMark mark) {
  // Lies outside the safe area, so the colour reaches the edges while the column keeps clear of
  // them.
  auto& background = AddElement(parent, "Background").Fill().Owner().AddComponent<Image>();
  background.color = CurrentTheme().background;
  UIRect& safeArea = AddElement(parent, "SafeArea").Fill();
  safeArea.Owner().AddComponent<SafeAreaController>();

  VerticalLayout& column = AddColumn(safeArea);
  // Held by its top, so that the badge stays where it is when what lies below changes.
  column.Frame().Pin(Anchor::Center, {columnWidth, 0}).FitContent(false, true).SetPivot(Anchor::Top);
  column.Frame().SetAnchoredPosition({0, aboveMiddle});
  SceneObject& badge = AddBadge(column, mark).Owner();
  // Either can change the answer: the safe area with the screen, the column with its texts.
  for (UIRect* changed : {&safeArea, &column.Frame()}) {
    changed->Resized.Subscribe(column,
                               [&badge, &column, &safeArea] { FitBadge(badge, column, safeArea.Size()); });
  }
  return {safeArea, column};
}

Button& AddWayBack(Parent safeArea) {
  Button& back = AddIconButton(safeArea, Icon::Back);
  // Offsets count upwards, so -8 moves the arrow down from the top edge.
  back.Frame().Pin(Anchor::TopLeft, Vec2(CurrentTheme().controlHeight), {8, -8});
  return back;
}

void AddLoadingRing(Parent parent) { AddSpinner(AddElement(parent, "Ring").Prefer({-1, 36}).Owner()); }

}  // namespace Mokura
