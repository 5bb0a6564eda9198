/*
 * Keeps the sizes and places of elements up to date while touching as little as it can. Update
 * first runs Notice, which compares each element with what its UINode remembers and passes changes
 * up to the root, then Place, which goes down only where a new size or pending work calls for it.
 * Wishes stay cached in the node until Notice drops them, and a group arranges its children before
 * Place reaches them. Elements that have listeners and a new size gather in resized_ until
 * TellResized, so the listeners run after the pass, not within it.
 */
#include "engine/ui/UILayout.h"

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Control.h"

namespace Engine {

int UILayout::placedCount_ = 0;
std::vector<Ref<UIRect>> UILayout::resized_;

bool UILayout::Update(UIRect& root) {
  Noticed noticed = Notice(root, false, Interactable(root));
  bool isMoved = noticed.work && Place(root, root.FindHolder());
  return noticed.look || isMoved;
}

bool UILayout::TellResized() {
  // Emptied first, so that a listener that causes another layout adds to a new list, not to the
  // one being walked.
  auto resized = std::exchange(resized_, {});
  for (auto& element : resized) {
    if (element) Guarded(element->Owner().Name(), "resized", [&] { element->Resized.Raise(); });
  }
  return !resized.empty();
}

void UILayout::UpdateAround(UIRect& element) {
  element.PlaceWithParents();
  UIRect* top = &element;
  // Climbs to the outermost group, also past elements without one, since a new wish may move
  // everything inside it. The first parent without a UIRect ends the search.
  for (SceneObject* object = element.Owner().Parent(); object; object = object->Parent()) {
    UIRect* rect = object->GetComponent<UIRect>();
    if (!rect) break;
    if (object->GetComponent<LayoutGroup>()) top = rect;
  }
  bool look = Update(*top);
  if (Canvas* canvas = element.FindCanvas(); canvas && look) canvas->MarkDrawingOld();
}

// What changed in the element and below it since the last call.
UILayout::Noticed UILayout::Notice(UIRect& element, bool wishesMatter, const Interactable& around) {
  UINode& node = UINode::Of(element);
  node.Refresh(element.Owner());
  bool isNew = std::exchange(node.hasNewComponents, false);
  bool hasOtherChildren = std::exchange(node.hasNewChildren, false) || isNew;
  std::optional<Interactable> inGroup;
  if (const CanvasGroup* group = node.canvasGroup) {
    inGroup.emplace(element, group->interactable && (group->ignoreParentGroups || *around));
  }
  const Interactable& isInteractable = inGroup ? *inGroup : around;
  // Has to run even if everything is new, as it uses up the pending edits.
  Noticed noticed = NoticeOwn(element, node);
  if (node.control) noticed.look |= node.control->ShowState(*isInteractable);
  if (isNew) node.hasWishes = false;
  if (hasOtherChildren) noticed = {true, true, true};

  // Below a group with alpha 0 nothing is seen, so changed looks stop here; wishes and work still
  // count.
  bool isSeen = !node.canvasGroup || node.canvasGroup->alpha > 0;
  bool needsArranging = hasOtherChildren;
  for (UIRect* child : node.children) {
    // Wishes matter only to a group, so a child of an element without one never passes them on.
    Noticed below = Notice(*child, node.group, isInteractable);
    noticed.look |= below.look && isSeen;
    noticed.work |= below.work;
    needsArranging |= below.wishes;
  }
  if (node.group && needsArranging) {
    // Only now have the children refreshed their nodes, where FindArranged reads ignoreLayout.
    node.FindArranged();
    node.needsArranging = noticed.wishes = noticed.work = true;
  }
  if (noticed.wishes) {
    // A fitter or aspect has to act on the element itself, even when the group above finds its
    // wishes unchanged.
    noticed.work |= node.fitter || node.aspect;
    noticed.wishes = DoWishesChange(element, node, wishesMatter);
  }
  node.hasWork |= noticed.work;
  return noticed;
}

// By whatever way. Where a whole canvas lies changes nothing in it.
bool UILayout::IsMoved(const UIRect& element, UINode& node) {
  const SceneObject& object = element.Owner();
  bool isSame = object.LocalPosition() == node.position && object.LocalScale() == node.scale &&
                object.LocalRotation() == node.rotation;
  if (isSame) return false;
  node.position = object.LocalPosition();
  node.scale = object.LocalScale();
  node.rotation = object.LocalRotation();
  return !node.canvas || element.Parent();
}

UILayout::Noticed UILayout::NoticeOwn(const UIRect& element, UINode& node) {
  Noticed noticed;
  if (node.isResized) noticed = {true, true, true};
  noticed.look |= IsMoved(element, node);
  if (node.graphic) {
    Graphic::Change change = node.graphic->TakeChange();
    node.isDrawingOld |= change.look;
    noticed.look |= change.look;
    noticed.wishes |= change.wishes;
  }
  // Each TakeEdits also marks the edit as seen, so all are asked; one left out would show up a
  // frame late.
  if (node.group && node.group->TakeEdits()) node.needsArranging = noticed.wishes = noticed.work = true;
  if (node.element && node.element->TakeEdits()) {
    // Makes DoWishesChange skip the comparison: ignoreLayout may have changed while the sizes
    // stayed the same.
    node.hasWishes = false;
    noticed.wishes = true;
  }
  if (node.fitter && node.fitter->TakeEdits()) noticed.wishes = true;
  if (node.aspect && node.aspect->TakeEdits()) noticed.wishes = true;
  if (node.canvasGroup && node.canvasGroup->TakeEdits()) noticed.look = true;
  if (node.clip && node.clip->TakeEdits()) noticed.look = true;
  if (node.canvas && node.canvas->TakeEdits()) noticed.look = true;
  return noticed;
}

// Asks for the wishes again. False when they are what they were: then nothing above has to move.
bool UILayout::DoWishesChange(const UIRect& element, UINode& node, bool doTheyMatter) {
  bool wereKnown = std::exchange(node.hasWishes, false);
  if (!doTheyMatter) return false;
  if (!wereKnown || node.isResized) return true;
  // Saved first, because WidthWish overwrites the width and sets heightFor to -1. A height that
  // was not asked for is not compared. If a new text still wants 80 by 20, the answer is false and
  // the group stays as it is.
  SizeWish width = node.width, height = node.height;
  float heightFor = node.heightFor;
  return WidthWish(element) != width || (heightFor >= 0 && HeightWish(element, heightFor) != height);
}

// Brings the element and all below it that has to move to its place. True when something did move.
bool UILayout::Place(UIRect& element, const UIRect::Holder& holder) {
  UINode& node = UINode::Of(element);
  ++placedCount_;
  FitSize(element, node, holder);
  element.Place(holder);
  Vec3 position = element.Owner().LocalPosition();
  Vec2 size = element.SizeIn(holder);
  bool isMoved = position != node.position || size != node.size;
  // With the same size and no work below, the children keep their places, so the whole branch is
  // skipped. The node's first size of -1 rules this out at the start.
  if (size == node.size && !node.isResized && !node.hasWork) {
    node.position = position;
    return isMoved;
  }
  // Comes before the children are placed, and while node.size still holds the old size to compare
  // with.
  if (node.group && (node.needsArranging || size != node.size)) node.group->Arrange(node.arranged, size);
  if (size != node.size && element.Resized.HasListeners()) resized_.emplace_back(element);
  node.isDrawingOld |= size != node.size;
  node.position = position;
  node.size = size;
  node.isResized = node.needsArranging = node.hasWork = false;
  for (UIRect* child : node.children) isMoved |= Place(*child, {size, element.pivot_});
  return isMoved;
}

void UILayout::FitSize(UIRect& element, const UINode& node, const UIRect::Holder& holder) {
  if (node.aspect && node.aspect->mode != AspectMode::None) {
    Vec2 size = element.SizeIn(holder);
    float ratio = std::max(node.aspect->ratio, 1e-4f);
    bool isWide = holder.size.x > holder.size.y * ratio;
    switch (node.aspect->mode) {
      case AspectMode::None:
      case AspectMode::WidthControlsHeight:
        size.y = size.x / ratio;
        break;
      case AspectMode::HeightControlsWidth:
        size.x = size.y * ratio;
        break;
      case AspectMode::FitInParent:
      case AspectMode::CoverParent:
        // With ratio 2 in a holder of 400 by 100, fitting takes the height and gives 200 by 100;
        // covering takes the width and gives 400 by 200.
        bool isHeightGiven = isWide == (node.aspect->mode == AspectMode::FitInParent);
        size = isHeightGiven ? Vec2(holder.size.y * ratio, holder.size.y)
                             : Vec2(holder.size.x, holder.size.x / ratio);
        break;
    }
    SetSize(element, holder, size);
  }
  if (!node.fitter) return;
  auto fitted = [](Fit fit, const SizeWish& wish) { return fit == Fit::Minimum ? wish.min : wish.preferred; };
  Vec2 size = element.SizeIn(holder);
  float margin = node.fitter->parentMargin;
  Vec2 room = margin < 0 ? Vec2(1e30f) : holder.size - 2 * margin;
  if (node.fitter->horizontal != Fit::None) {
    size.x = std::min(fitted(node.fitter->horizontal, WidthWish(element)), room.x);
  }
  if (node.fitter->vertical != Fit::None) {
    // Asked for the width already capped, since the height may depend on it: a wish of 500 in a
    // holder of 400 with margin 20 becomes 360, and the height is the one for 360.
    size.y = std::min(fitted(node.fitter->vertical, HeightWish(element, size.x)), room.y);
  }
  SetSize(element, holder, size);
}

void UILayout::SetSize(UIRect& element, const UIRect::Holder& holder, Vec2 size) {
  element.sizeDelta_ += size - element.SizeIn(holder);
}

// fromTopLeft counts downwards, anchored positions upwards. A 100 by 40 child with a centred
// pivot, put at (10, 20), gets the position (60, -40).
void UILayout::Put(UIRect& child, Vec2 fromTopLeft, Vec2 size) {
  child.anchorMin_ = child.anchorMax_ = Anchor::TopLeft;
  child.sizeDelta_ = size;
  child.SetAnchoredPosition(Vec2(fromTopLeft.x, -fromTopLeft.y) + size * (child.pivot_ - Anchor::TopLeft));
}

Vec2 UILayout::OwnSize(const UIRect& element) {
  Vec2 size = element.Size();
  const UINode& node = UINode::Of(element);
  if (node.fitter && node.fitter->horizontal != Fit::None) size.x = WidthWish(element).preferred;
  if (node.fitter && node.fitter->vertical != Fit::None) size.y = HeightWish(element, size.x).preferred;
  return size;
}

namespace {

SizeWish Larger(const SizeWish& a, const SizeWish& b) {
  return {std::max(a.min, b.min), std::max(a.preferred, b.preferred), std::max(a.flexible, b.flexible)};
}

// Negative means not set; 0 is a real value. A preferred 50 with a min of 80 becomes 80.
SizeWish Overridden(SizeWish wish, float min, float preferred, float flexible) {
  if (min >= 0) wish.min = min;
  if (preferred >= 0) wish.preferred = preferred;
  if (flexible >= 0) wish.flexible = flexible;
  wish.preferred = std::max(wish.preferred, wish.min);
  return wish;
}

}  // namespace

SizeWish UILayout::WidthWish(const UIRect& element) {
  UINode& node = UINode::Of(element);
  if (node.hasWishes) return node.width;
  SizeWish wish;
  if (node.graphic) wish = node.graphic->WidthWish();
  if (node.group) wish = Larger(wish, node.group->WidthWish());
  if (const LayoutElement* own = node.element) {
    wish = Overridden(wish, own->minWidth, own->preferredWidth, own->flexibleWidth);
  }
  if (node.aspect && node.aspect->mode == AspectMode::HeightControlsWidth) {
    wish.min = wish.preferred = element.Size().y * node.aspect->ratio;
  }
  node.hasWishes = true;
  // The height kept from before no longer belongs to these wishes.
  node.heightFor = -1;
  return node.width = wish;
}

SizeWish UILayout::HeightWish(const UIRect& element, float width) {
  UINode& node = UINode::Of(element);
  if (node.hasWishes && node.heightFor == width) return node.height;
  // Makes sure the width is known first; worked out later, it would set heightFor back to -1 and
  // lose the height stored here.
  WidthWish(element);
  SizeWish wish;
  if (node.graphic) wish = node.graphic->HeightWish(width);
  if (node.group) wish = Larger(wish, node.group->HeightWish(width));
  if (const LayoutElement* own = node.element) {
    wish = Overridden(wish, own->minHeight, own->preferredHeight, own->flexibleHeight);
  }
  if (node.aspect && node.aspect->mode == AspectMode::WidthControlsHeight) {
    wish.min = wish.preferred = width / std::max(node.aspect->ratio, 1e-4f);
  }
  node.heightFor = width;
  return node.height = wish;
}

}  // namespace Engine
