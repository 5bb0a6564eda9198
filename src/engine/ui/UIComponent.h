#pragma once
#include "engine/ui/UIRect.h"

namespace Engine {

// A component that belongs to a UI element.
class UIComponent : public Component {
 public:
  UIRect& Frame() const;  // where it lies; made when the object has none

 private:
  mutable Ref<UIRect> frame_;
};

// Settings that are plain fields. Whoever depends on them asks once a frame whether they changed.
template <class Settings>
class Watched : public Settings {
 public:
  bool TakeEdits() {
    if (seen_ == static_cast<const Settings&>(*this)) return false;
    seen_ = *this;
    return true;
  }

 private:
  Settings seen_;
};

}  // namespace Engine
