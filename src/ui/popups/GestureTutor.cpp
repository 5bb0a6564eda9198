/*
 * Gives each mark its own copy of the template, which an endless tween moves and fades; a new Show
 * first destroys the copies of the last one.
 */
#include "ui/popups/GestureTutor.h"

#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

void GestureTutor::Show(const std::vector<GestureMark>& gestureMarks) {
  Clear();
  for (const GestureMark& mark : gestureMarks) {
    CanvasGroup& group = Instantiate(*GestureMarkTemplate, &Owner());
    group.Owner().SetActive(true);
    gestureMarks_.emplace_back(group);
    auto show = [&group, mark](float share) {  // lives as long as the group
      group.Frame().SetAnchoredPosition(glm::mix(mark.Start, mark.End, share));
      group.alpha = 1 - share;
    };
    // Puts the copy at its start at once, since the tween waits out its delay first.
    show(0);
    Sequence(group)
        .Append(
            Tween::Between(group, 0.0f, 1.0f, mark.Duration, show).SetEase(mark.Ease).SetDelay(mark.Delay))
        .SetLoops(-1);
  }
}

void GestureTutor::Clear() {
  for (auto& mark : std::exchange(gestureMarks_, {})) {
    if (mark) Destroy(mark->Owner());
  }
}

}  // namespace Mokura
