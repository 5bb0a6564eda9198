/*
 * Carries a text's look between its record and the TextBase on the object. Writing takes font,
 * text, version, colour and depth from the TextBase and the placement from the object. Showing
 * applies placement, depth, colour and text, and blends depth and colour unless it is immediate.
 * `WritePlacement` and `Turn` belong together: one shapes the mirroring that the other judges when
 * the record is read, so change them as a pair.
 */
#include "scene_objects/instances/CreationInstanceText.h"

#include "core/events/TextEditEvents.h"
#include "scene_objects/instances/Placement.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura {

namespace {

Color ColorOf(const WorldTextData& record) {
  return ParseHtmlColor("#" + record.color).value_or(Color::White);
}

// Old records turn some texts the wrong way round.
void Turn(Placement& place) {
  Vec3& rotation = place.rotation;
  Vec3& scale = place.scale;
  // A scale of (-1, 1, 1) without rotation fits none of the three cases and becomes (-1, 1, -1).
  bool isRight = (rotation.x >= 0 && rotation.y >= 0 && scale.x >= 0 && scale.y >= 0) ||
                 (scale.x < 0 && scale.y < 0 && scale.z < 0) || (rotation.x < 0 && rotation.z < 0);
  if (isRight) return;
  rotation = {-rotation.x, -rotation.y, rotation.z};
  scale.z = -scale.z;
}

}  // namespace

void CreationInstanceText::OnComponentCreated() {
  CreationInstance::OnComponentCreated();
  WriteAfter<TextEditEvents::SetRenderTextEvent, TextEditEvents::SetColorTextEvent,
             TextEditEvents::SetDepthTextEvent>();
}

TextBase& CreationInstanceText::Text() {
  // Looked up on first use and kept; the object has to carry a TextBase.
  if (!_textBase) _textBase = GetComponent<TextBase>();
  return *_textBase;
}

// Whoever reads a record takes a text that is mirrored along one or two axes for an old one, see `Turn`. Half
// a turn about the axis that differs from the two others looks the same, with all axes mirrored or none.
void CreationInstanceText::WritePlacement(Instantiable& record) const {
  CreationInstance::WritePlacement(record);
  Vec3 scale = Owner().LocalScale();
  int mirrored = (scale.x < 0) + (scale.y < 0) + (scale.z < 0);
  if (mirrored == 0 || mirrored == 3) return;
  Vec3 axis(0);
  for (int i = 0; i < 3; ++i) {
    // With scale (-1, 2, 3) the axis is x: y and z flip to give (-1, -2, -3), with half a turn
    // about x. With (-1, -2, 3) it is z, which gives (1, 2, 3).
    bool isOther = (scale[i] < 0) == (mirrored == 1);
    isOther ? axis[i] = 1 : scale[i] = -scale[i];
  }
  Quaternion rotation = Owner().LocalRotation() * AngleAxis(180, axis);
  record.rotation = VectorValueExtension::ToRotationValue(ToEuler(rotation));
  record.scale = VectorValueExtension::ToVectorValue(scale);
}

void CreationInstanceText::WriteShared(SharedFields<WorldTextData> fields) {
  fields.Set(&WorldTextData::font, Text().GetFontName());
  fields.Set(&WorldTextData::text, Text().GetRenderText());
  fields.Set(&WorldTextData::version, Text().GetVersion());
}

void CreationInstanceText::WriteState(WorldTextData& record) {
  // The record keeps its own spelling of a colour that reads as the one shown; an empty colour is
  // always filled in.
  if (record.color.empty() || ColorOf(record) != Text().SelectedColor)
    record.color = HtmlRgb(Text().SelectedColor);
  record.extrude = Text().GetDepth();
}

void CreationInstanceText::OnVisible(const WorldTextData& record, bool isImmediate) {
  TextBase& text = Text();
  Placement place(record);
  Turn(place);
  place.ApplyTo(Owner());

  Color color = ColorOf(record);
  if (isImmediate) {
    text.SetDepth(record.extrude, false);
    text.SetColor(color, false);
  } else {
    if (text.GetDepth() != record.extrude) {
      Add(Tween::Between(text, text.GetDepth(), record.extrude, transitionSeconds,
                         [&text](float depth) { text.SetDepth(depth, false); }));
    }
    if (text.SelectedColor != color) {
      Add(Tween::Between(text, text.SelectedColor, color, transitionSeconds,
                         [&text](Color mixed) { text.SetColor(mixed, false); }));
    }
  }
  if (text.GetRenderText() != record.text) text.SetRenderText(record.text, false);
}

}  // namespace Mokura
