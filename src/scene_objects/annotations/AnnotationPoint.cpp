/*
 * Keeps what an annotation point says and how it looks. The setters change the point first and
 * raise their edit event only when asked to. Colour and paleness meet in ShowMaterial, which makes
 * a fresh material from both. A line annotation is made on first need and then stands in for the
 * marker.
 */
#include "scene_objects/annotations/AnnotationPoint.h"

#include <algorithm>

#include "core/events/AnnotationEditEvents.h"
#include "core/events/EventManager.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "scene_objects/annotations/LineAnnotationController.h"
#include "scene_objects/instances/ObjectFader.h"

namespace Mokura {

void AnnotationPoint::SetNumber(const std::string& value, bool throwEvent) {
  _number = value;
  constexpr float largest = 19, room = 25;  // in the marker
  Label& label = *AnnotationNumber;
  label.text = value;
  // Measured at full size, since the last number may have left a smaller one. A text 38 wide then
  // gets 19 * 25 / 38 = 12.5. The lower bound of 1 keeps an empty text from dividing by zero.
  label.size = largest;
  label.size = std::min(largest, largest * room / std::max(label.PreferredSize().x, 1.0f));
  if (throwEvent) Raise(AnnotationEditEvents::EditNumberEvent(value));
}

void AnnotationPoint::SetAnnotation(const std::string& value, bool throwEvent) {
  Annotation = value;
  if (throwEvent) Raise(AnnotationEditEvents::EditAnnotationEvent(value));
}

void AnnotationPoint::SetColor(Engine::Color color, bool throwEvent) {
  Color = color;
  // With the paleness it has now, so that a pale point stays pale in its new colour.
  ShowMaterial(isPale_);
  if (throwEvent) Raise(AnnotationEditEvents::SetColorAnnotationEvent(color));
}

void AnnotationPoint::ShowMaterial(bool isPale) {
  isPale_ = isPale;
  auto& original = isPale ? materials_->DefaultTransparentMat : materials_->DefaultOpaqueMat;
  // A copy, because the original is shared: a colour set on that would tint other points too.
  auto material = std::make_shared<Material>(*original);
  material->SetColor(Color == Engine::Color::Clear ? ParseAnnotationColor(AnnotationColor::LightBlue)
                                                   : Color);
  SwitchMaterial(material);
}

void AnnotationPoint::SwitchMaterial(MaterialPtr material) {
  Renderer->SetMaterial(std::move(material));
  if (auto* fader = GetComponent<ObjectFader>()) fader->ReassignFadeMaterial();
}

void AnnotationPoint::SwitchOutlineMaterial(MaterialPtr material) {
  if (!Outline) return;
  Outline->SetMaterial(std::move(material));
  if (auto* fader = GetComponent<ObjectFader>()) fader->ReassignFadeMaterial();
}

void AnnotationPoint::SetupLineAnnotation(const AnnotationData& record) {
  if (!line_) {
    // The line hangs beside the marker, not under it; otherwise it would vanish when the marker is
    // switched off below. Later calls reuse it and only pass on the new record.
    SceneObject& looks = *roundMarker->Parent();
    line_ = Instantiate(*GetApp().LoadTemplate("LineAnnotation"), &looks)
                .GetComponent<LineAnnotationController>();
  }
  roundMarker->SetActive(false);
  if (auto* box = GetComponent<BoxCollider>()) box->SetEnabled(false);  // its own box takes the taps
  line_->SetTypeAnnotation(record);
}

}  // namespace Mokura
