/*
 * Fills the widget root's onboarding popup with the tutorial's texts. Showing has a fixed order:
 * the style sets fonts, colours and the content's place, the popup takes the text, and the height
 * is measured last because it depends on both. The mark for a finished step is placed by the
 * height the card has at that moment.
 */
#include "tutorials/editor_story/TutorialCard.h"

#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Tutorials {

namespace {

constexpr Vec2 place{0, -15};  // from the middle of the upper edge
constexpr float bottomMargin = 16;

void SetStyle(PopupOnboard& card, TutorialCard::Style style) {
  const char* const font = "NunitoSans-SemiBold SDF";
  bool isAnnouncement = style == TutorialCard::Style::Announcement;
  // An announcement stresses its title and dims the message; the other style does the reverse.
  Color strong = Color::White, weak = strong.WithAlpha(0.5f);
  card.SetMessageFont(font);
  card.SetTitleFont(isAnnouncement ? font : "NunitoSans-ExtraBold SDF");
  card.SetTitleFontSize(isAnnouncement ? 16 : 10);
  card.SetTitleColor(isAnnouncement ? strong : weak);
  card.SetMessageColor(isAnnouncement ? weak : strong);
  card.SetContentPosition(0, isAnnouncement ? -60 : -40);
}

// Longer texts, and those in other languages, make it higher.
void SetHeight(PopupOnboard& card, float height) {
  card.content->Rebuild();
  // The content's y is negative, as it hangs below the upper edge. At -60, a content 120 high
  // needs 120 + 60 + 16 = 196, which beats a height of 185.
  float needed = card.content->Size().y - card.content->AnchoredPosition().y + bottomMargin;
  card.ContainerPopup->SetHeight(std::max(height, needed));
}

}  // namespace

void TutorialCard::Show(const Text& text, std::function<void()> onClose) {
  WidgetRoot& widgets = WidgetProxy::Root();
  std::string message = text.message;
  if (!text.withMouse.empty() && widgets.GetApp().Service<Device>().platform == Platform::Desktop) {
    message += "\n<color=#8FD3FF>" + text.withMouse + "</color>";
  }
  PopupOnboard& card = widgets.GetPopupOnboard();
  SetStyle(card, text.style);
  widgets.ShowPopupOnboard(place.x, place.y, message, text.title, text.icon, std::move(onClose),
                           text.buttons);
  SetHeight(card, text.height);
}

void TutorialCard::ShowDone() {  // in the lower right corner
  PopupOnboard& card = WidgetProxy::Root().GetPopupOnboard();
  // Leads from the middle of the upper edge to the corner: (150, -150) for a card of 300 by 150.
  Vec2 corner(card.ContainerPopup->Size() * Vec2(0.5f, -1));
  card.ShowDone(corner + Vec2(-22, 12), corner + Vec2(-22, 16));
}

void TutorialCard::Hide() { WidgetProxy::Root().HidePopupOnboard(); }

}  // namespace Mokura::Tutorials
