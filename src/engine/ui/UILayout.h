#pragma once
#include <optional>

#include "engine/ui/Canvas.h"
#include "engine/ui/UINode.h"

namespace Engine {

// The layout pass: first from the leaves up, noticing what changed and whose wishes it touches; then from the
// root down, placing only what depends on that.
class UILayout {
 public:
  // True when something looks different than after the last call.
  static bool Update(UIRect& root);
  // The same for the part of the tree that can depend on this element or that it depends on.
  static void UpdateAround(UIRect& element);
  // Raises the elements' signals for what was laid out since the last call. False when nobody listened.
  static bool TellResized();
  static int PlacedCount() { return placedCount_; }  // elements placed so far; for tests

  // For layout groups.
  static SizeWish WidthWish(const UIRect& element);
  static SizeWish HeightWish(const UIRect& element, float width);
  static Vec2 OwnSize(const UIRect& element);  // where the group leaves the size alone
  static void Put(UIRect& child, Vec2 fromTopLeft, Vec2 size);

 private:
  struct Noticed {
    bool look = false;    // it has to be drawn again
    bool wishes = false;  // it wants another size
    bool work = false;    // something in it has to be placed
  };
  // Whether the groups around let controls take input. Looked for only where there is a control.
  class Interactable {
   public:
    explicit Interactable(const UIRect& element) : element_(element) {}
    Interactable(const UIRect& element, bool isIt) : element_(element), isIt_(isIt) {}
    bool operator*() const {
      if (!isIt_) isIt_ = CanvasGroup::IsInteractable(element_.Owner());
      return *isIt_;
    }

   private:
    const UIRect& element_;
    mutable std::optional<bool> isIt_;
  };
  static Noticed Notice(UIRect& element, bool wishesMatter, const Interactable& around);
  static Noticed NoticeOwn(const UIRect& element, UINode& node);
  static bool IsMoved(const UIRect& element, UINode& node);
  static bool DoWishesChange(const UIRect& element, UINode& node, bool doTheyMatter);
  static bool Place(UIRect& element, const UIRect::Holder& holder);
  static void FitSize(UIRect& element, const UINode& node, const UIRect::Holder& holder);
  static void SetSize(UIRect& element, const UIRect::Holder& holder, Vec2 size);

  static int placedCount_;
  static std::vector<Ref<UIRect>> resized_;
};

}  // namespace Engine
