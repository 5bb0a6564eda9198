#pragma once
#include <string>
#include <utility>

#include "engine/math/Color.h"

namespace Mokura {

class AnnotationPoint;

// Edits of an annotation.
namespace AnnotationEditEvents {

struct EditAnnotationEvent {
  std::string Annotation;
};

struct EditNumberEvent {
  std::string Number;
};

struct ResetAnnotationStateEvent {};

struct SetColorAnnotationEvent {
  Engine::Color Color;
};

struct SetFadeAnnotationEvent {
  bool IsFade;
  std::string Id;
};

}  // namespace AnnotationEditEvents

// Showing an annotation's detail.
namespace AnnotationEvents {

struct ShowAnnotation {
  AnnotationPoint* annotationPoint;
};

}  // namespace AnnotationEvents

}  // namespace Mokura
