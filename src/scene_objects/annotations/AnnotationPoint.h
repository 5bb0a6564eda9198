#pragma once
#include <string>

#include "core/project/Instantiable.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Label.h"
#include "scene_objects/annotations/AnnotationColor.h"
#include "scene_objects/annotations/AnnotationMaterial.h"
#include "scene_objects/annotations/AnnotationTarget.h"

namespace Mokura {

class LineAnnotationController;

// One annotation in the world: a numbered point whose text opens when it is tapped, or a line that leads to a
// box with a title. With `throwEvent` all annotations of the scene write themselves back.
class AnnotationPoint : public Component {
 public:
  std::string Annotation;  // the text
  // Clear: nobody has chosen one, and the point is light blue.
  Engine::Color Color = Engine::Color::Clear;
  std::string ColorHex, TextColor;  // of a line annotation's box and its text

  // Parts of the template.
  Wired<Label> AnnotationNumber{"AnnotationNumber"};
  Ref<MeshRenderer> Outline;
  Wired<MeshRenderer> Renderer{"Renderer"};
  Wired<SceneObject> roundMarker{"roundMarker"};
  Wired<AnnotationTarget> annotationTarget{"annotationTarget"};

  const std::string& Number() const { return _number; }
  void SetNumber(const std::string& value, bool throwEvent);
  void SetAnnotation(const std::string& value, bool throwEvent);
  void SetColor(AnnotationColor color, bool throwEvent) { SetColor(ParseAnnotationColor(color), throwEvent); }
  void SetColor(Engine::Color color, bool throwEvent);

  void ShowOpaqueMat() { ShowMaterial(false); }
  void ShowTransparentMat() { ShowMaterial(true); }
  void SwitchMaterial(MaterialPtr material);
  void SwitchOutlineMaterial(MaterialPtr material);

  // Shows a line in place of the round marker.
  void SetupLineAnnotation(const AnnotationData& record);
  LineAnnotationController* Line() const { return line_.Get(); }

  void SetTarget(SceneObject& target, Vec3 offset) { annotationTarget->Initialize(target, offset); }

 private:
  void ShowMaterial(bool isPale);

  std::string _number;
  bool isPale_ = false;
  std::shared_ptr<const AnnotationMaterial> materials_ = AnnotationMaterial::Shared();
  Ref<LineAnnotationController> line_;
};

}  // namespace Mokura
