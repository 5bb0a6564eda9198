#pragma once
#include <string>

#include "core/events/AnnotationEditEvents.h"
#include "core/project/Instantiable.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura {

// A line from a place in the world to a box with a title. A tap on the box opens its description; meanwhile
// all other line annotations are closed and pale.
class LineAnnotationController : public Component {
 public:
  // Parts of the template.
  Wired<Canvas> _canvasAnnotation{"_canvasAnnotation"};
  Wired<CanvasGroup> canvasGroupLineAnnotation{"canvasGroupLineAnnotation"};
  Wired<RoundedRect> spot{"spot"}, line{"line"}, bgLineAnnotation{"bgLineAnnotation"};
  Wired<Label> lineAnnotationText{"lineAnnotationText"}, lineAnnotationDescText{"lineAnnotationDescText"};
  Wired<Image> iconAnnotation{"iconAnnotation"};

  void SetTypeAnnotation(const AnnotationData& record);
  void ShowDetailLineAnnotation();  // or hides it
  bool IsShow() const { return _isShow; }
  const std::string& Uid() const { return uid; }

  void OnComponentCreated() override;
  void OnComponentDisabled() override { backKey_->End(); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("ShowDetailLineAnnotation", &LineAnnotationController::ShowDetailLineAnnotation);
  }

 private:
  void SetColors(const AnnotationData& record);
  void SetDirection(int degrees, float length);
  void SetOpen(bool isOpen);
  void MoveIntoSight(UIRect& box);
  void FadeTo(float alpha);
  void OnFade(const AnnotationEditEvents::SetFadeAnnotationEvent& event);
  void OnReset(const AnnotationEditEvents::ResetAnnotationStateEvent& event);

  std::string uid, _title, _annotationDetail;
  bool _isShow = false;
  Vec2 place_{0};  // of the box while it is closed
  Tween fade_;
  PerLife<Subscription> backKey_;  // while open
};

}  // namespace Mokura
