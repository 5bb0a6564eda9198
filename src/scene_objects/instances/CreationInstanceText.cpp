#include "scene_objects/instances/CreationInstanceText.h"

#include "core/events/TextEditEvents.h"
#include "scene_objects/instances/Placement.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura::BuildMode {

namespace {

Color ColorOf(const WorldTextData& record) {
  return ParseHtmlColor("#" + record.color).value_or(Color::White);
}

// Old records turn some texts the wrong way round.
void Turn(Placement& place) {
  Vec3& rotation = place.rotation;
  Vec3& scale = place.scale;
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
  if (!_textBase) _textBase = GetComponent<TextBase>();
  return *_textBase;
}

void CreationInstanceText::WriteShared(WorldTextData& record) {
  record.font = Text().GetFontName();
  record.text = Text().GetRenderText();
}

void CreationInstanceText::WriteState(WorldTextData& record) {
  if (ColorOf(record) != Text().SelectedColor) record.color = HtmlRgb(Text().SelectedColor);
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
  FadeTo(1, isImmediate ? 0 : fadeInSeconds);
}

}  // namespace Mokura::BuildMode
