/*
 * Turns what the host posts into a steady picture of touches, mouse and keys for each frame. The
 * Post methods only queue closures; BeginFrame runs them in order in the Input phase, after
 * clearing what belonged to the last frame. A closure that returns false stops the run, and it and
 * those behind it wait for the next frame. Mouse events go through ApplyTouch like real fingers,
 * so they are paced by the same rules. As a waiting closure runs again from its start, the Apply
 * methods must bear being repeated after a partial success.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Engine {

namespace {

// The touches that the mouse stands for; a touch screen's own count from 0.
constexpr int mouseTouch = 1000;
constexpr int secondMouseTouch = 1001;

// Of a drag with the right button, in inches: how far the pointer moves before the two fingers come down (a
// click brings none), and the distance of each from the pointer.
constexpr float rightDragStart = 0.05f;
constexpr float fingerOffset = 0.25f;

bool IsNew(const Touch& touch) { return touch.phase == TouchPhase::Began; }
bool IsOver(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

}  // namespace

Input::Input(App& app) : app_(app) {
  // The callback keeps `this`, so the object has to stay where it was built.
  frame_ = app.On(Phase::Input, [this] { BeginFrame(); });
}

// The pointer goes into the vector: a touch that is added or erased makes it invalid.
Touch* Input::FindTouch(int id) {
  auto found = std::find_if(touches_.begin(), touches_.end(), [id](auto& touch) { return touch.id == id; });
  return found == touches_.end() ? nullptr : &*found;
}

bool Input::IsKeyDown(const std::string& key) const {
  return std::find(keysDown_.begin(), keysDown_.end(), key) != keysDown_.end();
}

bool Input::WasKeyPressed(const std::string& key) const {
  return std::any_of(keyPresses_.begin(), keyPresses_.end(),
                     [&](auto& press) { return press.key == key && !press.isRepeat; });
}

void Input::PostTouch(int id, TouchPhase phase, Vec2 position) {
  posted_.push_back([=, this] { return ApplyTouch(id, phase, position); });
}

void Input::PostMouseMove(Vec2 position) {
  posted_.push_back([=, this] { return ApplyMouseMove(position); });
}

void Input::PostMouseButton(MouseButton button, bool isDown, Vec2 position) {
  // The move comes first, so that the press is recorded where the button went down. Both run again
  // if the button has to wait.
  posted_.push_back([=, this] { return ApplyMouseMove(position) && ApplyMouseButton(button, isDown); });
}

void Input::PostScroll(Vec2 steps) {
  posted_.push_back([=, this] {
    scroll_ += steps;
    return true;
  });
}

void Input::PostPinch(float spread) {
  posted_.push_back([=, this] {
    // Spreads multiply, while scroll steps add up: two pinches of 1.1 in a frame make 1.21.
    pinch_ *= spread;
    return true;
  });
}

void Input::PostKey(KeyPress key, bool isDown) {
  posted_.push_back([=, this] { return ApplyKey(key, isDown); });
}

void Input::PostComposition(std::string text) {
  posted_.push_back([=, this] {
    composition_ = text;
    return true;
  });
}

void Input::PostFocusLost() {
  posted_.push_back([this] { return ReleaseAll(); });
}

void Input::BeginFrame() {
  // Touches that ended stay in the list for one frame, so that others can see the end, and go
  // here.
  std::erase_if(touches_, IsOver);
  for (Touch& touch : touches_) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = Vec2(0);
  }
  std::fill(std::begin(pressed_), std::end(pressed_), false);
  std::fill(std::begin(released_), std::end(released_), false);
  keyPresses_.clear();
  scroll_ = Vec2(0);
  pinch_ = 1;
  isScrollUsed_ = false;

  // Taking the queue out first keeps the iteration valid if an event posts another one while it
  // runs.
  auto events = std::exchange(posted_, {});
  auto next = events.begin();
  while (next != events.end() && (*next)()) ++next;
  // What has to wait goes before anything posted meanwhile, which keeps the order of events.
  posted_.insert(posted_.begin(), std::make_move_iterator(next), std::make_move_iterator(events.end()));
}

// No touch begins in the frame in which another one ends: it can be seen whether they were down together.
bool Input::ApplyTouch(int id, TouchPhase phase, Vec2 position) {
  Touch* touch = FindTouch(id);
  if (!touch) {
    // Moves and ends of an unknown touch are used up without effect, such as those that still
    // arrive after ReleaseAll canceled it and it was erased.
    if (phase != TouchPhase::Began) return true;
    if (!keyPresses_.empty() || std::ranges::any_of(touches_, IsOver)) return false;
    touches_.push_back({.id = id,
                        .phase = phase,
                        .position = position,
                        .startPosition = position,
                        .startTime = app_.Time().RealNow()});
    return true;
  }
  // More moves or ends of a finished touch are dropped, but a new touch with the same id waits
  // until the old one is erased.
  if (IsOver(*touch)) return phase != TouchPhase::Began;
  // A touch keeps the phase Began for a whole frame. Began, a move and an end posted together thus
  // show as Began, Moved and Ended in three successive frames.
  if (touch->phase == TouchPhase::Began) return phase == TouchPhase::Began;
  bool isOver = phase == TouchPhase::Ended || phase == TouchPhase::Canceled;
  if (isOver &&
      (touch->phase == TouchPhase::Moved || !keyPresses_.empty() || std::ranges::any_of(touches_, IsNew)))
    return false;
  // Several moves in one frame add up: from 0 to 3 and then to 5 gives a delta of 5. An end adds
  // its last stretch, too.
  touch->delta += position - touch->position;
  touch->position = position;
  if (isOver) {
    touch->phase = phase;
  } else if (touch->phase == TouchPhase::Stationary && touch->delta != Vec2(0)) {
    touch->phase = TouchPhase::Moved;
  }
  return true;
}

bool Input::ApplyMouseMove(Vec2 position) {
  // Set even if the touches have to wait below; the repeated call sets the same position again.
  mouse_ = position;
  if (!touchButton_) return true;
  if (*touchButton_ == MouseButton::Left) {
    return MoveMouseTouches(mouse_, app_.Service<Screen>().Size() - mouse_);
  }
  // Pixels per inch: at 100 dpi the drag starts beyond 5 pixels, and the fingers are 25 pixels
  // left and right of the pointer.
  float inch = app_.Service<Screen>().Dpi();
  Vec2 offset(fingerOffset * inch, 0);
  bool begins = !FindTouch(mouseTouch) && glm::distance(mouse_, press_) > rightDragStart * inch;
  // The fingers come down around the place of the press, not the present one, so that the way
  // moved so far isn't lost. The move below then returns false, as both have just begun, and is
  // repeated in the next frame.
  if (begins && !(ApplyTouch(mouseTouch, TouchPhase::Began, press_ - offset) &&
                  ApplyTouch(secondMouseTouch, TouchPhase::Began, press_ + offset))) {
    return false;
  }
  // Before the drag has started there are no such touches, and this does nothing.
  return MoveMouseTouches(mouse_ - offset, mouse_ + offset);
}

bool Input::MoveMouseTouches(Vec2 first, Vec2 second) {
  return ApplyTouch(mouseTouch, TouchPhase::Moved, first) &&
         ApplyTouch(secondMouseTouch, TouchPhase::Moved, second);
}

bool Input::ApplyMouseButton(MouseButton button, bool isDown) {
  bool& held = buttons_[int(button)];
  // Without a change there is nothing to do. This also drops the release that the host reports
  // after ReleaseAll.
  if (isDown == held) return true;
  if (!keyPresses_.empty()) return false;
  if (!(isDown ? PressMouseButton(button) : ReleaseMouseButton(button))) return false;
  (isDown ? pressed_ : released_)[int(button)] = true;
  held = isDown;
  return true;
}

bool Input::PressMouseButton(MouseButton button) {
  // Released and pressed again within one frame: the press waits, so that both can be seen.
  if (released_[int(button)]) return false;
  if (touchButton_ || button == MouseButton::Middle) return true;
  // ApplyTouch would refuse a new touch now. ApplyMouseButton has already ruled out pending keys,
  // so the results below need no check.
  if (std::ranges::any_of(touches_, IsOver)) return false;
  touchButton_ = button;
  press_ = mouse_;
  // Only the place is kept; ApplyMouseMove brings the fingers once the pointer is far enough away.
  if (button == MouseButton::Right) return true;
  ApplyTouch(mouseTouch, TouchPhase::Began, mouse_);
  if (IsKeyDown("Control_L") || IsKeyDown("Control_R")) {
    ApplyTouch(secondMouseTouch, TouchPhase::Began, app_.Service<Screen>().Size() - mouse_);
  }
  return true;
}

bool Input::ReleaseMouseButton(MouseButton button) {
  if (pressed_[int(button)]) return false;
  if (touchButton_ != button) return true;
  for (int id : {mouseTouch, secondMouseTouch}) {
    Touch* touch = FindTouch(id);
    // After a right click without a drag there is no touch to end. Otherwise touchButton_ stays
    // set until both ends were accepted.
    if (touch && !ApplyTouch(id, TouchPhase::Ended, touch->position)) return false;
  }
  touchButton_.reset();
  return true;
}

bool Input::ApplyKey(KeyPress key, bool isDown) {
  if (!isDown) {
    // A release needs no waiting: WasKeyPressed looks at keyPresses_, which still holds the press
    // for this frame.
    std::erase(keysDown_, key.key);
    return true;
  }
  if (!key.key.empty()) {
    // A press of a key that is already held counts as a repeat, whatever the caller put there.
    key.isRepeat = IsKeyDown(key.key);
    if (!key.isRepeat) keysDown_.push_back(key.key);
  }
  keyPresses_.push_back(std::move(key));
  return true;
}

bool Input::ReleaseAll() {
  // Goes around the pacing of ApplyTouch: even a touch that began in this frame is canceled at
  // once.
  for (Touch& touch : touches_) touch.phase = TouchPhase::Canceled;
  for (int button = 0; button < 3; ++button) released_[button] = std::exchange(buttons_[button], false);
  touchButton_.reset();
  keysDown_.clear();
  composition_.clear();
  return true;
}

}  // namespace Engine
