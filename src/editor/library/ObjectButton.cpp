/*
 * Builds the template of a card and fills its copies. A copy gets its preview through
 * SetButtonData, which also puts the download controls into their resting state, so whoever wants
 * the download button seen must switch it on afterwards.
 */
#include "editor/library/ObjectButton.h"

#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

void ObjectButton::SetButtonData(SceneObject& previewObject) {
  previewObject.SetParent(&ButtonObjectHolder->Owner(), false);
  previewObject.ResetLocalPlacement();
  // The preview may come without a UIRect of its own; one is added then, so that it can fill the
  // holder.
  previewObject.GetOrAddComponent<UIRect>().Fill().SetPivot(Anchor::Center);
  Image = previewObject.GetComponentInChildren<Engine::Image>(true);
  DownloadButton->Owner().SetActive(false);
  SetDownloading(false);
}

void ObjectButton::SetDownloading(bool isDownloading) {
  DownloadProgress->Owner().Parent()->SetActive(isDownloading);
  // The ring starts from empty at each change, so a second download doesn't begin with the first
  // one's progress.
  DownloadProgress->fillAmount = 0;
}

ObjectButton& AddObjectButton(SceneObject& parent) {
  const Theme& theme = CurrentTheme();
  SceneObject& card = AddElement(parent, "ObjectButton").Owner();
  card.SetActive(false);
  auto& ground = card.AddComponent<RoundedRect>();
  ground.color = theme.field;
  ground.radius = 14;
  auto& button = card.AddComponent<ObjectButton>();
  button.Button = card.AddComponent<Engine::Button>();
  button.ButtonObjectHolder = AddElement(card, "Picture").Fill({8, 8, 6, 28});

  Label& name = AddLabel(card, "", TextLook::Small);
  name.color = theme.text;
  name.alignment = TextAlignment::Center;
  name.overflow = TextOverflow::Ellipsis;
  name.wraps = false;
  name.Frame().Dock(Edge::Bottom, 18, {6, 6, 0, 8});
  button.TextInfo = name;

  button.DownloadButton = AddIconButton(card, Icon::Download);
  button.DownloadButton->Frame().Pin(Anchor::TopRight, Vec2(32));
  button.DownloadProgress = AddProgressRing(card, 36);
  return button;
}

}  // namespace Mokura::Editor
