#pragma once
#include "engine/math/Color.h"
#include "engine/ui/Layout.h"

namespace Engine {

class UIPainter;

// An element's picture. One for each element.
class Graphic : public UIComponent, public LayoutSource {
 public:
  Color color = Color::White;
  bool catchesTouches = true;  // or lets them through to what lies behind

  // Multiplies everything that is drawn; controls show their states so.
  Color Tint() const { return tint_; }
  void SetTint(Color tint) { tint_ = tint; }

  struct Change {
    bool look = false, wishes = false;
  };
  Change TakeChange();  // since the last call

  // In the element's own units; `area` is UIRect::Area.
  virtual void Draw(UIPainter& painter, Rect area) const = 0;

 protected:
  virtual Change TakeOwnChange() = 0;  // of all but the colour

 private:
  Color tint_ = Color::White;
  Color seenColor_ = Color::Clear, seenTint_ = Color::Clear;
};

}  // namespace Engine
