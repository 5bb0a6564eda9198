/*
 * Fills a card with a heading and one of three kinds of content, and can also build such a card
 * from code. Each change starts by hiding the old content and stopping a picture that is still
 * loading, then shows the part that fits the type. Texts and links appear at once, while a picture
 * appears only when its request delivers a texture.
 */
#include "interactions/library_objects/LabeledContent.h"

#include "backend/Backend.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/ReplaceAll.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Interactions {

void LabeledContent::OnFirstFrame() {
  // One subscription is enough, because link_ is read at the moment of the click and so gives the
  // latest address.
  linkContent->Clicked.Subscribe(*this, [this] { MokuraUtility::OpenPage(link_); });
}

void LabeledContent::HideContent() {
  // Stopped before anything is hidden, so that the routine of an older picture does not go on
  // beside the new content.
  loading_.Stop();
  textContent->Owner().SetActive(false);
  imageContent->Owner().SetActive(false);
  linkContent->Owner().SetActive(false);
}

void LabeledContent::SetContent(ContentType type, const std::string& labelContent,
                                const std::string& content) {
  HideContent();
  label->text = labelContent;
  if (type == ContentType::Text) {
    textContent->text = ReplaceAll(content, "<br/>", "\n");
    textContent->Owner().SetActive(true);
  } else if (type == ContentType::Link) {
    link_ = content;
    buttonText->text = content;
    linkContent->Owner().SetActive(true);
  } else {
    // The picture stays hidden until it has arrived; up to then the card shows its heading alone.
    loading_ = StartRoutine(IELoadPicture(content));
  }
}

// The address is taken by value, because the routine goes on after SetContent has returned and the
// caller's string may be gone.
Routine LabeledContent::IELoadPicture(std::string address) {
  auto show = [self = Ref(*this)](TexturePtr texture) {
    // The answer can come after the card is gone or without a texture; both leave the picture
    // hidden.
    if (!self || !texture) return;
    self->imageContent->sprite = MakeSprite(texture);
    self->imageContent->Owner().SetActive(true);
  };
  // A failed request is ignored, so the card keeps its heading and shows no error.
  co_await Backend::Instance().GetTextureRequest(address, show, [](const std::string&) {});
}

LabeledContent& AddContentCard(SceneObject& parent, Vec3 position, Vec2 size) {
  constexpr float unit = 0.0065f;  // of its texts and margins, in metres
  SceneObject& object = CreateObject("Card", &parent);
  object.SetLocalPosition(position);
  object.SetLocalScale(Vec3(unit));
  // Dividing by the unit cancels the scale above: a width of 1.3 metres becomes 200 layout units,
  // and 200 times 0.0065 is 1.3 metres again. Texts and margins can then be given in layout units.
  object.AddComponent<UIRect>().SetSizeDelta(size / unit);
  auto& scaler = object.AddComponent<CanvasScaler>();
  scaler.scaleMode = CanvasScaleMode::ScaleWithScreenSize;
  scaler.referenceResolution = Vec2(800);
  scaler.matchWidthOrHeight = 1;
  object.AddComponent<Canvas>([](Canvas& canvas) { canvas.space = CanvasSpace::World; });

  VerticalLayout& column = AddColumn(object);
  column.Frame().Fill({12, 12, 8, 8});
  column.spacing = 6;
  // The parts are assigned by hand from here on, and linkContent has to be set before OnFirstFrame
  // subscribes to its click.
  auto& card = object.AddComponent<LabeledContent>();
  card.label = AddLabel(column, "", TextLook::Title);
  card.textContent = AddLabel(column, "");
  card.imageContent = AddElement(column, "Picture").Owner().AddComponent<Image>();
  card.imageContent->preserveAspect = true;
  card.imageContent->Frame().Grow();
  card.linkContent = AddButton(column, " ");
  // The button brings its own label; SetContent writes the link's address into it.
  card.buttonText = card.linkContent->Owner().GetComponentInChildren<Label>();
  return card;
}

}  // namespace Mokura::Interactions
