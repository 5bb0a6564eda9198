#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "scene_objects/annotations/AnnotationColor.h"
#include "ui/panels/UIPanel.h"

namespace Mokura {

// One colour to choose for an annotation.
class AnnotationMaterialButton : public Component {
 public:
  Ref<Engine::Button> Button;
  AnnotationColor SelectedColor = AnnotationColor::LightBlue;

  Color SelectedNativeColor() const { return ParseAnnotationColor(SelectedColor); }
  void OnCheckWiring(WiringCheck& check) const override { check.Need("Button", Button); }
};

// The sheet with an annotation's text. It grows with the text as far as the screen allows; then the text
// scrolls.
class AnnotationPanel : public UIComponent {
 public:
  Wired<UIPanel> panel{"panel"};
  Wired<Label> annotation{"annotation"};
  Wired<ScrollView> scroll{"scroll"};
  std::vector<Ref<AnnotationMaterialButton>> Buttons;  // where it can be edited
  bool autoSize = true;

  void ShowAnnotation(const std::string& text);
  void ShowAnnotation() { panel->Show(false); }
  void HideAnnotation() { panel->Hide(false); }
  void ResizePanel(float maxWidth);  // as wide as the text, and as high

 private:
  Vec2 SizeFor(float width) const;
  PerLife<Tween> growth_;
};

// A panel to see a text, held by the middle of its parent. Hidden at first.
AnnotationPanel& AddAnnotationPanel(SceneObject& parent);
// A round button that closes it, on its edge.
Button& AddAnnotationCloseButton(AnnotationPanel& panel);

}  // namespace Mokura
