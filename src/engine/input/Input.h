#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Geometry.h"
#include "engine/scene/Object.h"

namespace Engine {

class App;
class SceneObject;

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position{0};  // pixels, origin at the bottom left
  Vec2 delta{0};     // since the last frame
  Vec2 startPosition{0};
  double startTime = 0;
  bool isOnControl = false;    // began on a UI control and belongs to it; set by the UI, in the Input phase
  Ref<SceneObject> element{};  // the topmost one below the finger then: the control or a part of it
};

enum class MouseButton { Left, Right, Middle };

// Keys by the names of the system's key symbols, without what Shift does to them: "Escape", "Return",
// "BackSpace", "Left", "Shift_L", "a", "F1", ...
struct KeyPress {
  std::string key = "";
  std::string text = "";  // what it types; empty for keys without text and with Control held
  bool shift = false, control = false, alt = false;
  bool isRepeat = false;
};

// What the user does with touches, mouse and keys, as of this frame. An app service. The host posts what
// happens; it takes effect in the next frame's Input phase. What can't be told in one frame spreads over the
// next ones, however much happens while a frame is slow: a touch is seen where it begins, then to move, then
// to end, and keys are handed out before the next finger or button goes down or up. The left mouse button is
// the first touch; with the control key held it brings a second touch, mirrored about the middle of the
// screen. Dragging with the right button is a drag with two fingers.
class Input {
 public:
  explicit Input(App& app);

  const std::vector<Touch>& Touches() const { return touches_; }
  Touch* FindTouch(int id);

  Vec2 MousePosition() const { return mouse_; }
  bool IsMouseButtonDown(MouseButton button) const { return buttons_[int(button)]; }
  bool WasMouseButtonPressed(MouseButton button) const { return pressed_[int(button)]; }
  bool WasMouseButtonReleased(MouseButton button) const { return released_[int(button)]; }
  Vec2 Scroll() const { return scroll_; }  // in wheel steps; up and right are positive
  float Pinch() const { return pinch_; }   // on a touchpad: how far two fingers spread; 1: none do
  bool IsScrollUsed() const { return isScrollUsed_; }  // by a control below the pointer
  void UseScroll() { isScrollUsed_ = true; }

  bool IsKeyDown(const std::string& key) const;
  bool WasKeyPressed(const std::string& key) const;  // in this frame, without repeats
  const std::vector<KeyPress>& KeyPresses() const { return keyPresses_; }
  // A text control that has the focus takes the keys for itself.
  void SetKeysTaken(bool taken) { keysTaken_ = taken; }
  bool AreKeysTaken() const { return keysTaken_; }
  // While the keys are taken, an input method may compose a text before it types it. The control shows it at
  // its caret and tells where that is, so that suggestions appear beside it.
  const std::string& Composition() const { return composition_; }
  void SetCaret(Rect caret) { caret_ = caret; }
  Rect Caret() const { return caret_; }

  // From the host and from tests.
  void PostTouch(int id, TouchPhase phase, Vec2 position);
  void PostMouseMove(Vec2 position);
  void PostMouseButton(MouseButton button, bool isDown, Vec2 position);
  void PostScroll(Vec2 steps);
  void PostPinch(float spread);
  void PostKey(KeyPress key, bool isDown);  // a text without a key comes from an input method
  void PostComposition(std::string text);
  void PostFocusLost();  // nothing is held any more, and touches are canceled

 private:
  void BeginFrame();
  // What was posted takes effect. False: it has to wait for the next frame.
  bool ApplyTouch(int id, TouchPhase phase, Vec2 position);
  bool ApplyMouseMove(Vec2 position);
  bool MoveMouseTouches(Vec2 first, Vec2 second);
  bool ApplyMouseButton(MouseButton button, bool isDown);
  bool PressMouseButton(MouseButton button);
  bool ReleaseMouseButton(MouseButton button);
  bool ApplyKey(KeyPress key, bool isDown);
  bool ReleaseAll();

  App& app_;
  std::vector<std::function<bool()>> posted_;
  std::vector<Touch> touches_;
  std::vector<KeyPress> keyPresses_;
  std::vector<std::string> keysDown_;
  Vec2 mouse_{0}, scroll_{0};
  float pinch_ = 1;
  bool buttons_[3]{}, pressed_[3]{}, released_[3]{};
  bool isScrollUsed_ = false;
  bool keysTaken_ = false;
  std::string composition_;
  Rect caret_;
  std::optional<MouseButton> touchButton_;  // the held button whose touches the mouse makes
  Vec2 press_{0};                           // where it went down
  Subscription frame_;
};

}  // namespace Engine
