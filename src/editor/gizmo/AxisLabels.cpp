/*
 * Makes the number labels of one axis and places them each time they are shown, turned to the
 * camera.
 */
#include "editor/gizmo/AxisLabels.h"

#include "engine/scene/App.h"

namespace Mokura::Editor {

void AxisLabels::Create(int count, const TextRenderer& numberTemplate, const LineRenderer& line,
                        bool isUpright) {
  offset_ = isUpright ? Vec3(1.3f, 0, 0) : Vec3(0, 0.6f, 0);
  for (int i = 0; i < count; ++i) {
    auto& text = Instantiate(numberTemplate, numberTemplate.Owner().Parent());
    text.color = line.startColor;
    labels_.push_back({text});
  }
}

void AxisLabels::Show(size_t index, int number, Vec3 position, Vec3 cameraPosition) {
  Label& label = labels_[index];
  // The text is laid out again only when the number changes. The initial minimum value makes the
  // first call do it, too.
  if (number != label.number)
    label.text->Show(FixedNumberText(number, 2), {.font = "NunitoSans-Bold", .depth = 0});
  label.number = number;
  SceneObject& object = label.text->Owner();
  object.SetActive(true);
  object.SetPosition(position);
  // The target is the camera mirrored at the label, so the text faces away from the camera and
  // isn't reversed. The offset comes last because ToWorld needs this rotation.
  object.LookAt(position * 2.0f - cameraPosition);
  object.SetPosition(object.ToWorld(offset_));
}

std::string AxisLabels::Text(size_t index) const {
  const Label& label = labels_[index];
  return label.text->Owner().IsActive() ? FixedNumberText(label.number, 2) : "";
}

}  // namespace Mokura::Editor
