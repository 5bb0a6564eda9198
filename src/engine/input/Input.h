#pragma once
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Geometry.h"

namespace Engine {

class App;

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position{0};       // pixels, origin at the bottom left
  Vec2 delta{0};          // since the last frame
  Vec2 startPosition{0};
  double startTime = 0;
  bool isOnControl = false;  // began on a UI control and belongs to it; set by the UI
};

enum class MouseButton { Left, Right, Middle };

// Keys by the names of the system's key symbols: "Escape", "Return", "BackSpace", "Left", "a", "F1", ...
struct KeyPress {
  std::string key;
  std::string text;  // what it types; empty for keys without text and with Control held
  bool shift = false, control = false, alt = false;
  bool isRepeat = false;
};

// What the user does with touches, mouse and keys, as of this frame. An app service. The host posts what
// happens; it takes effect in the next frame's Input phase. The left mouse button is the first touch; with the
// control key held it brings a second touch, mirrored about the middle of the screen.
class Input {
 public:
  explicit Input(App& app);

  const std::vector<Touch>& Touches() const { return touches_; }
  Touch* FindTouch(int id);

  Vec2 MousePosition() const { return mouse_; }
  bool IsMouseButtonDown(MouseButton button) const { return buttons_[int(button)]; }
  bool WasMouseButtonPressed(MouseButton button) const { return pressed_[int(button)]; }
  bool WasMouseButtonReleased(MouseButton button) const { return released_[int(button)]; }
  Vec2 Scroll() const { return scroll_; }  // in wheel steps; up is positive
  bool IsScrollUsed() const { return isScrollUsed_; }  // by a control below the pointer
  void UseScroll() { isScrollUsed_ = true; }

  bool IsKeyDown(const std::string& key) const;
  bool WasKeyPressed(const std::string& key) const;  // in this frame, without repeats
  const std::vector<KeyPress>& KeyPresses() const { return keyPresses_; }
  // A text control that has the focus takes the keys for itself.
  void SetKeysTaken(bool taken) { keysTaken_ = taken; }
  bool AreKeysTaken() const { return keysTaken_; }

  // From the host and from tests.
  void PostTouch(int id, TouchPhase phase, Vec2 position);
  void PostMouseMove(Vec2 position);
  void PostMouseButton(MouseButton button, bool isDown, Vec2 position);
  void PostScroll(Vec2 steps);
  void PostKey(KeyPress key, bool isDown);

 private:
  struct Posted;
  void BeginFrame();
  void Apply(const Posted& event);

  App& app_;
  std::vector<Posted> posted_;
  std::vector<Touch> touches_;
  std::vector<KeyPress> keyPresses_;
  std::vector<std::string> keysDown_;
  Vec2 mouse_{0}, scroll_{0};
  bool buttons_[3]{}, pressed_[3]{}, released_[3]{};
  bool isScrollUsed_ = false;
  bool keysTaken_ = false;
  Subscription frame_;
};

}  // namespace Engine
