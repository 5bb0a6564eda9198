#pragma once
#include "engine/input/Input.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

// How the states of a control show: by what its picture is multiplied, and how much is left of all of it.
struct StateColors {
  Color normal = Color::White;
  Color hovered{0.95f, 0.96f, 0.98f};
  Color pressed{0.82f, 0.84f, 0.88f};
  Color disabled{1, 1, 1, 0.6f};
  float disabledAlpha = 0.6f;
  float fadeSeconds = 0.1f;
};

// What people operate: buttons, toggles, sliders, ...
class Control : public UIComponent, public PressHandler, public HoverHandler {
 public:
  bool interactable = true;
  bool IsInteractable() const;  // with the canvas groups around it

  Ref<Graphic> target;  // shows the states; the element's own picture unless set
  StateColors colors;

  bool HasFocus() const;
  void Focus();

  void HandlePointerDown(PointerEvent& event) override;
  void HandlePointerUp(PointerEvent& event) override;
  void HandlePointerEnter(PointerEvent& event) override;
  void HandlePointerExit(PointerEvent& event) override;

  // From the event system.
  virtual void OnFocusChange(bool hasFocus, bool isByKey);
  virtual bool CanFocus() const { return true; }             // with the Tab key
  virtual bool HandleKey(const KeyPress&) { return false; }  // true: it was for this control
  virtual bool TakesKeys() const { return false; }           // all of them, while it has the focus
  virtual Rect Caret() const { return {}; }                  // on the screen; where text is composed

  // From the layout, once a frame. True when it has to be drawn again.
  bool ShowState(bool isAllowed);
  float Alpha() const { return shown_->alpha; }

  void OnComponentDisabled() override;

 protected:
  Graphic* Target() const;
  void ShowRing(bool isShown);  // around the picture, for the focus

 private:
  enum class State { Unknown, Normal, Hovered, Pressed, Disabled };
  struct Shown {
    State state = State::Unknown;
    bool isHovered = false, isPressed = false;
    float alpha = 1, seenAlpha = 1;
    Tween fade;
  };
  void FadeTo(Color tint, float alpha, float seconds);

  PerLife<Shown> shown_;
};

}  // namespace Engine
