/*
 * Builds the scene of a printed marker in code and turns it into a picture. A camera with a layer
 * and a place of its own sees one canvas with the plain ground, the background picture and the
 * card with the code. SetBackground chooses between ground and picture and places the card to
 * match, SetCode swaps the code's texture, and Draw photographs the result.
 */
#include "markers/qr/QRMarkerDesign.h"

#include "core/utilities/Photographer.h"
#include "engine/codes/QRCode.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Markers {

namespace {

constexpr float side = 512;         // of the design, in units
constexpr float cardShare = 0.68f;  // of the card, on the plain ground
constexpr float cardOverPicture = 0.42f;
const Vec3 outOfSight{0, -20000, 0};

Label& AddLine(Parent ground, const char* text, float textSize, float height, Edge edge) {
  Label& line = AddLabel(ground, text);
  line.Frame().Dock(edge, height);
  line.alignment = TextAlignment::Center;
  line.color = CurrentTheme().onAccent;
  line.font = CurrentTheme().boldFont;
  line.size = textSize;
  return line;
}

}  // namespace

QRMarkerDesign& QRMarkerDesign::Build(SceneObject& root) {
  auto& design = root.AddComponent<QRMarkerDesign>();
  SceneObject& eye = root.GetApp().CreateObject("Marker camera", &root);
  eye.SetPosition(outOfSight);
  auto& camera = eye.AddComponent<Camera>();
  camera.SetEnabled(false);  // it draws when asked
  camera.isOrthographic = true;
  camera.clearMode = ClearMode::Color;
  camera.cullingMask = Layer::Mask(Layer::TempLayer);
  camera.target = std::make_shared<Texture>(int(side), int(side), "Marker");  // for its proportions
  design.camera = camera;

  SceneObject& sheet = root.GetApp().CreateObject("Marker design", &root);
  Canvas& canvas = AddCanvas(sheet);
  canvas.space = CanvasSpace::Camera;
  canvas.camera = camera;
  auto& scaler = sheet.GetOrAddComponent<CanvasScaler>();
  scaler.scaleMode = CanvasScaleMode::ScaleWithScreenSize;
  // The layout is done in design units, so the resolution of the print moves nothing: drawn at
  // 2048 pixels, each of the 512 units covers four.
  scaler.referenceResolution = Vec2(side);
  sheet.GetOrAddComponent<CanvasGroup>().blocksTouches = false;

  auto& ground = AddElement(canvas, "Ground").Fill().Owner().AddComponent<Image>();
  ground.color = CurrentTheme().accent;
  design.plainGround = ground.Owner();
  // The card takes 0.68 of the side, which leaves 0.32 for two bands: 512 * 0.32 / 2 gives about
  // 82 units each for the lines above and below it.
  constexpr float band = side * (1 - cardShare) / 2;
  AddLine(ground, "Mokura", 44, band, Edge::Top);
  AddLine(ground, "Scan this marker with Mokura", 21, band, Edge::Bottom);

  design.background = AddElement(canvas, "Picture").Fill().Owner().AddComponent<RawImage>();
  auto& card = AddElement(canvas, "Card").Owner().AddComponent<RoundedRect>();
  card.color = Color::White;
  card.radius = 24;
  design.card = card.Owner();
  UIRect& code = AddElement(card, "Code");
  // The margin that leaves the code its CodeShare of the print: 0.54 / 0.68 is about 0.794 of the
  // card, so about 0.103 stays free on each side.
  constexpr float quietZone = (1 - CodeShare / cardShare) / 2;
  code.SetAnchors(Vec2(quietZone), Vec2(1 - quietZone));
  code.SetSizeDelta(Vec2(0));
  design.code = code.Owner().AddComponent<RawImage>();
  // This has to come after the elements are made, as the camera's mask admits this layer alone.
  root.SetLayerRecursively(Layer::TempLayer);
  design.SetBackground(nullptr);
  return design;
}

void QRMarkerDesign::PlaceCard(bool isOverPicture) {
  auto& frame = *card->GetComponent<UIRect>();
  if (isOverPicture) {
    frame.Pin(Anchor::BottomRight, Vec2(side * cardOverPicture), {-16, 16});
  } else {
    frame.Pin(Anchor::Center, Vec2(side * cardShare));
  }
}

Result<void> QRMarkerDesign::SetCode(const std::string& text) {
  // On failure the code before stays in place, so a caller has to stop instead of drawing.
  Result<Picture> modules = MakeQRCode(text);
  if (!modules) return modules.AsFailure();
  auto texture = std::make_shared<Texture>(modules.Take(), "QR code");
  // Blending between neighbours would blur the edges of the modules when the code is scaled.
  texture->filter = TextureFilter::Nearest;
  texture->wrap = TextureWrap::Clamp;
  texture->hasMipmaps = false;
  code->texture = std::move(texture);
  return {};
}

void QRMarkerDesign::SetBackground(TexturePtr picture) {
  background->Owner().SetActive(picture != nullptr);
  plainGround->SetActive(!picture);
  PlaceCard(picture != nullptr);
  background->texture = picture;
  if (!picture) return;
  Vec2 size(picture->Width(), picture->Height());
  // Cuts the largest square out of the middle: 1600 by 900 gives a part of 0.5625 by 1 that starts
  // at 0.21875 from the left. Neither dimension may be zero.
  Vec2 part = Vec2(std::min(size.x, size.y)) / size;
  background->part = {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
}

Picture QRMarkerDesign::Draw(int size) { return GetApp().Service<Photographer>().Draw(*camera, size, size); }

}  // namespace Mokura::Markers
