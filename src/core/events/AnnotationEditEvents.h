#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"
#include "engine/math/Color.h"

class AnnotationPoint;

// Edits of an annotation.
namespace AnnotationEditEvents {

struct EditAnnotationEvent : Qvx::Events::Event {
  std::string Annotation;

  explicit EditAnnotationEvent(std::string Annotation) : Annotation(std::move(Annotation)) {}
};

struct EditNumberEvent : Qvx::Events::Event {
  std::string Number;

  explicit EditNumberEvent(std::string Number) : Number(std::move(Number)) {}
};

struct ResetAnnotationStateEvent : Qvx::Events::Event {};
struct SetAnnotationUIDEvent : Qvx::Events::Event {
  std::string Id;

  explicit SetAnnotationUIDEvent(std::string Id) : Id(std::move(Id)) {}
};

struct SetColorAnnotationEvent : Qvx::Events::Event {
  Engine::Color Color;

  explicit SetColorAnnotationEvent(Engine::Color Color) : Color(Color) {}
};

struct SetFadeAnnotationEvent : Qvx::Events::Event {
  bool IsFade;
  std::string Id;

  SetFadeAnnotationEvent(bool IsFade, std::string Id) : IsFade(IsFade), Id(std::move(Id)) {}
};

}  // namespace AnnotationEditEvents

// Showing an annotation's detail.
namespace AnnotationEvents {

struct ShowAnnotation : Qvx::Events::Event {
  ::AnnotationPoint* annotationPoint;

  explicit ShowAnnotation(::AnnotationPoint* annotationPoint) : annotationPoint(annotationPoint) {}
};

}  // namespace AnnotationEvents
