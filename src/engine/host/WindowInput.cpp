/*
 * Turns the events of a GTK widget into posts to the app's Input, in the order in which they came.
 * One controller on the area handles what lands there; another on its parent sees events before
 * the widgets below it and passes on touches and what a page shares. Their callbacks go through
 * InTurn, which queues them while an input method thinks about a key. Keys pass through OnKey and
 * AskMethod, and the method's text comes back through Commit. BeginFrame has to keep running even
 * during such a question, because it is what gives up on a silent method.
 */
#include "engine/host/WindowInput.h"

#include <set>
#include <string_view>

#include "engine/scene/App.h"
#include "engine/web/WebKitEngine.h"

namespace Engine {

namespace {

// XKB on X11 holds at most four layouts at once, numbered from 0.
constexpr int mostLayouts = 4;

// What the key types by itself: "a" also where Shift makes it "A".
unsigned SymbolOf(GdkDisplay* display, unsigned code, int layout, unsigned unknown = 0) {
  // No modifiers are passed, so Shift doesn't count, and `layout` need not be the one in use.
  gdk_display_translate_key(display, code, GdkModifierType(0), layout, &unknown, nullptr, nullptr, nullptr);
  return gdk_keyval_to_lower(unknown);
}

bool IsLatinLetter(unsigned symbol) { return symbol >= 'a' && symbol <= 'z'; }

// Where the letters lie on an American keyboard, from the key code of each row's first one.
const std::map<unsigned, std::string_view> letterRows{{24, "qwertyuiop"}, {38, "asdfghjkl"}, {52, "zxcvbnm"}};

bool HasLatinLetters(GdkDisplay* display, int layout) {
  for (auto& [first, letters] : letterRows) {
    for (unsigned i = 0; i < letters.size(); ++i) {
      if (IsLatinLetter(SymbolOf(display, first + i, layout))) return true;
    }
  }
  return false;
}

// Shortcuts are Latin letters. A layout without them has those of the user's next one that knows them, or
// else those of the American one.
unsigned LetterInstead(GdkDisplay* display, unsigned code) {
  // The search starts at the first layout, not at the one in use. What it finds for this key may
  // be no letter; NameOf drops it then.
  for (int layout = 0; layout < mostLayouts; ++layout) {
    if (HasLatinLetters(display, layout)) return SymbolOf(display, code, layout);
  }
  // The row is the last one that starts at or before the code. Code 40 finds row 38 and its letter
  // 2, "d"; code 35 is 11 past row 24, which has ten letters, and gives 0.
  auto row = letterRows.upper_bound(code);
  if (row == letterRows.begin()) return 0;
  auto& [first, letters] = *--row;
  return code - first < letters.size() ? unsigned(letters[code - first]) : 0;
}

std::string NameOf(GdkEvent* event, unsigned code) {
  GdkDisplay* display = gdk_event_get_display(event);
  int layout = int(gdk_key_event_get_layout(event));
  unsigned symbol = SymbolOf(display, code, layout, gdk_key_event_get_keyval(event));
  // Control with key 54 on a Cyrillic layout is thus named "c". On a Latin layout a key such as
  // "ö" keeps its own name, and so does a digit on either.
  if (!IsLatinLetter(symbol) && !HasLatinLetters(display, layout)) {
    unsigned letter = LetterInstead(display, code);
    if (IsLatinLetter(letter)) symbol = letter;
  }
  const char* name = gdk_keyval_name(symbol);
  return name ? name : "";
}

std::string TextOf(GdkEvent* event) {
  unsigned letter = gdk_keyval_to_unicode(gdk_key_event_get_keyval(event));
  // Keys without a character give 0 and end here too, like the control characters.
  if (letter < ' ' || letter == 127) return "";
  // A character takes at most six bytes and is written without an end, so the zeros provide it.
  char text[7] = {};
  g_unichar_to_utf8(letter, text);
  return text;
}

// An accent that waits for its letter has none.
bool HasLetters(const std::string& text) {
  for (const char* at = text.c_str(); *at; at = g_utf8_next_char(at)) {
    if (g_unichar_isalnum(g_utf8_get_char(at))) return true;
  }
  return false;
}

// A queued event outlives its callback, so it needs a reference of its own. It is shared because
// std::function can only hold what can be copied.
std::shared_ptr<GdkEvent> Keep(GdkEvent* event) { return {gdk_event_ref(event), gdk_event_unref}; }

}  // namespace

// The area must have its parent already, and both must outlive this object, since the destructor
// goes back to them.
WindowInput::WindowInput(App& app, GtkWidget* area)
    : input_(app.Service<Input>()),
      screen_(app.Service<Screen>()),
      area_(area),
      events_(gtk_event_controller_legacy_new()),
      eventsAbove_(gtk_event_controller_legacy_new()),
      focus_(gtk_event_controller_focus_new()),
      method_(gtk_im_multicontext_new()) {
  // The plus makes the lambda a plain function pointer, which G_CALLBACK needs. A queued event
  // counts as handled, since its real answer comes too late for GTK.
  auto take = +[](GtkEventController*, GdkEvent* event, WindowInput* self) -> gboolean {
    return self->InTurn([self, event = Keep(event)] { return self->OnEvent(event.get()); });
  };
  g_signal_connect(events_, "event", G_CALLBACK(take), this);
  gtk_widget_add_controller(area, events_);
  auto see = +[](GtkEventController*, GdkEvent* event, WindowInput* self) -> gboolean {
    self->InTurn([self, event = Keep(event)] {
      self->OnEventAbove(event.get());
      return false;
    });
    // Even a queued event goes on to the widgets below: this controller only watches.
    return false;
  };
  // In the capture phase the parent gets events before its children, so a page can't swallow them
  // first.
  gtk_event_controller_set_propagation_phase(eventsAbove_, GTK_PHASE_CAPTURE);
  g_signal_connect(eventsAbove_, "event", G_CALLBACK(see), this);
  gtk_widget_add_controller(gtk_widget_get_parent(area), eventsAbove_);

  auto leave = +[](GtkEventController*, WindowInput* self) {
    // Leaving waits its turn as well, so that keys pressed before it are typed first. With
    // `heldKeys_` empty, a release that comes later posts nothing.
    self->InTurn([self] {
      self->EndWord(true);
      self->heldKeys_.clear();
      self->input_.PostFocusLost();
      return true;
    });
  };
  g_signal_connect(focus_, "leave", G_CALLBACK(leave), this);
  auto enter = +[](GtkEventController*, WindowInput* self) {
    self->InTurn([self] {
      if (self->isMethodOn_) gtk_im_context_focus_in(self->method_);
      return true;
    });
  };
  g_signal_connect(focus_, "enter", G_CALLBACK(enter), this);
  gtk_widget_add_controller(area, focus_);

  gtk_im_context_set_client_widget(method_, area);
  // Neither this nor the next callback goes through InTurn: they may come in the middle of a
  // question, and queued they would miss the moment when OnKey looks at `committed_`.
  auto commit = +[](GtkIMContext*, const char* text, WindowInput* self) { self->Commit(text); };
  g_signal_connect(method_, "commit", G_CALLBACK(commit), this);
  auto compose = +[](GtkIMContext* method, WindowInput* self) {
    char* text = nullptr;
    gtk_im_context_get_preedit_string(method, &text, nullptr, nullptr);
    self->word_ = text ? text : "";
    self->input_.PostComposition(self->word_);
    g_free(text);
  };
  g_signal_connect(method_, "preedit-changed", G_CALLBACK(compose), this);
}

// The widgets own their controllers, so removing them ends the callbacks into this object. The
// method was created here and is released here.
WindowInput::~WindowInput() {
  gtk_widget_remove_controller(area_, events_);
  gtk_widget_remove_controller(gtk_widget_get_parent(area_), eventsAbove_);
  gtk_widget_remove_controller(area_, focus_);
  gtk_im_context_set_client_widget(method_, nullptr);
  g_object_unref(method_);
}

// An input method that is asked about a key lets the toolkit go on. What comes meanwhile waits.
bool WindowInput::InTurn(std::function<bool()> take) {
  if (IsAskingMethod()) {
    waiting_.push_back(std::move(take));
    return true;
  }
  // Taking without asking means that the method was given up on but its call hasn't returned yet.
  // Queued now, the event would have to wait for that call.
  if (isTaking_) return take();
  isTaking_ = true;
  bool isTaken = take();
  // `isTaking_` stays set until the queue is empty, so what arrives while a queued key is being
  // asked about lines up behind the rest.
  TakeWaiting();
  isTaking_ = false;
  return isTaken;
}

void WindowInput::TakeWaiting() {
  while (!waiting_.empty()) {
    auto take = std::move(waiting_.front());
    waiting_.pop_front();
    take();
  }
}

// Whether the method takes the key for itself; nothing when it kept silent for too long. Then all has gone on
// `withoutIt`.
std::optional<bool> WindowInput::AskMethod(GdkEvent* key, std::function<void()> withoutIt) {
  // `withoutMethod_` also marks the question as open: BeginFrame looks at the time only while it
  // is set.
  askedAt_ = g_get_monotonic_time();
  withoutMethod_ = std::move(withoutIt);
  // This may run the main loop inside, so events and frames can come before it returns.
  bool isTaken = gtk_im_context_filter_keypress(method_, key);
  withoutMethod_ = nullptr;
  // Clearing the mark here lets the next key ask the method again.
  if (std::exchange(isMethodSilent_, false)) return {};
  return isTaken;
}

void WindowInput::GoOnWithoutMethod() {
  // This comes first, so that the waiting keys neither queue again nor ask the method. The key in
  // question is then posted before them, which keeps the order of typing.
  isMethodSilent_ = true;
  // It is emptied before the call, so that a later frame can't post the same key twice.
  std::exchange(withoutMethod_, nullptr)();
  TakeWaiting();
}

void WindowInput::BeginFrame() {
  constexpr gint64 longestThought = 1'000'000;  // microseconds
  if (withoutMethod_ && g_get_monotonic_time() - askedAt_ > longestThought) GoOnWithoutMethod();
  // The method must not lose its focus or be reset from within its own call.
  if (isTaking_) return;
  if (input_.AreKeysTaken() != isMethodOn_) {
    isMethodOn_ = input_.AreKeysTaken();
    isMethodOn_ ? gtk_im_context_focus_in(method_) : gtk_im_context_focus_out(method_);
    if (!isMethodOn_) gtk_im_context_reset(method_);
  }
  if (!isMethodOn_) return;
  // From the screen's pixels, counted from the bottom, to the widget's units, counted from the
  // top. On a screen 1000 high, a caret at 100 with height 20 has its top at 880, or 440 at scale
  // 0.5.
  float scale = gtk_widget_get_width(area_) / screen_.Size().x;
  Rect caret = input_.Caret();
  GdkRectangle place{int(caret.x * scale), int((screen_.Size().y - caret.y - caret.height) * scale),
                     int(caret.width * scale), int(caret.height * scale)};
  gtk_im_context_set_cursor_location(method_, &place);
}

Vec2 WindowInput::PixelOf(GdkEvent* event) const {
  double x = 0, y = 0, left = 0, top = 0;
  gdk_event_get_position(event, &x, &y);
  GtkNative* native = gtk_widget_get_native(area_);
  // Events count from the corner of the surface, which can lie outside the window's own corner,
  // for instance where a shadow is drawn.
  gtk_native_get_surface_transform(native, &left, &top);
  gtk_widget_translate_coordinates(GTK_WIDGET(native), area_, x - left, y - top, &x, &y);
  // An area without a width yet counts as 1 wide, to avoid dividing by zero. If the area is 800
  // wide and the screen 1600 by 1200, y = 100 becomes 1200 - 200 = 1000.
  float scale = screen_.Size().x / std::max(1, gtk_widget_get_width(area_));
  return {float(x) * scale, screen_.Size().y - float(y) * scale};
}

bool WindowInput::OnEvent(GdkEvent* event) {
  switch (gdk_event_get_event_type(event)) {
    case GDK_TOUCH_BEGIN:
    case GDK_TOUCH_UPDATE:
    case GDK_TOUCH_END:
    case GDK_TOUCH_CANCEL:
      return true;  // seen from above already
    case GDK_MOTION_NOTIFY:
      input_.PostMouseMove(PixelOf(event));
      return true;
    case GDK_BUTTON_PRESS:
      OnButton(event, true);
      return true;
    case GDK_BUTTON_RELEASE:
      OnButton(event, false);
      return true;
    case GDK_SCROLL:
      OnScroll(event);
      return true;
    case GDK_TOUCHPAD_PINCH:
      OnPinch(event);
      return true;
    case GDK_KEY_PRESS:
      return OnKey(event, true);
    case GDK_KEY_RELEASE:
      return OnKey(event, false);
    default:
      return false;
  }
}

GtkWidget* WindowInput::WidgetAt(GdkEvent* event) const {
  // Undoes PixelOf's scale and flip. The place is then used in the parent, so the area must share
  // its top left corner.
  Vec2 place = PixelOf(event) * (float(gtk_widget_get_width(area_)) / screen_.Size().x);
  double top = gtk_widget_get_height(area_) - place.y;
  return gtk_widget_pick(gtk_widget_get_parent(area_), place.x, top, GTK_PICK_DEFAULT);
}

// A page that shows the room has the fingers, the mouse and the keys, but the simulated room's camera is
// moved by them too.
void WindowInput::OnEventAbove(GdkEvent* event) {
  GdkEventType type = gdk_event_get_event_type(event);
  // Who drags may leave the page, and lets go there.
  auto isMouseShared = [&] {
    return input_.IsMouseButtonDown(MouseButton::Left) || SharesInput(WidgetAt(event));
  };
  switch (type) {
    case GDK_KEY_PRESS:
    case GDK_KEY_RELEASE:
      if (SharesInput(gtk_root_get_focus(gtk_widget_get_root(area_)))) OnKey(event, type == GDK_KEY_PRESS);
      return;
    case GDK_TOUCH_BEGIN:
      return OnTouch(event, TouchPhase::Began);
    case GDK_TOUCH_UPDATE:
      return OnTouch(event, TouchPhase::Moved);
    case GDK_TOUCH_END:
      return OnTouch(event, TouchPhase::Ended);
    case GDK_TOUCH_CANCEL:
      return OnTouch(event, TouchPhase::Canceled);
    case GDK_MOTION_NOTIFY:
      if (isMouseShared()) input_.PostMouseMove(PixelOf(event));
      return;
    case GDK_BUTTON_PRESS:
    case GDK_BUTTON_RELEASE:
      if (gdk_button_event_get_button(event) == GDK_BUTTON_PRIMARY && isMouseShared()) {
        input_.PostMouseButton(MouseButton::Left, type == GDK_BUTTON_PRESS, PixelOf(event));
      }
      return;
    default:
      return;
  }
}

// A finger belongs to what it lands on, wherever it goes.
void WindowInput::OnTouch(GdkEvent* event, TouchPhase phase) {
  GdkEventSequence* sequence = gdk_event_get_event_sequence(event);
  if (phase == TouchPhase::Began) {
    GtkWidget* touched = WidgetAt(event);
    // A finger that lands elsewhere gets no number, and its later events end at the search below.
    if (touched != area_ && !SharesInput(touched)) return;
    if (touched == area_) gtk_widget_grab_focus(area_);
    EndWord();
    // The lowest free number is used again: if 1 of the fingers 0, 1 and 2 lifts, the next one to
    // land is 1.
    std::set<int> taken;
    for (auto& [other, id] : touchIds_) taken.insert(id);
    int free = 0;
    while (taken.contains(free)) ++free;
    touchIds_[sequence] = free;
  }
  auto found = touchIds_.find(sequence);
  if (found == touchIds_.end()) return;
  input_.PostTouch(found->second, phase, PixelOf(event));
  if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) touchIds_.erase(found);
}

void WindowInput::OnButton(GdkEvent* event, bool isDown) {
  if (isDown) gtk_widget_grab_focus(area_);
  if (isDown) EndWord();
  unsigned number = gdk_button_event_get_button(event);
  // Further buttons post nothing, though pressing one has already moved the focus and ended the
  // word.
  if (number < 1 || number > 3) return;
  MouseButton buttons[] = {MouseButton::Left, MouseButton::Middle, MouseButton::Right};
  input_.PostMouseButton(buttons[number - 1], isDown, PixelOf(event));
}

// Wheels count in steps, fine ones also in parts of them. Touchpads count in points, on X11 in steps of 15.
void WindowInput::OnScroll(GdkEvent* event) {
  constexpr float pointsPerStep = 40, pointsPerStepOfX11 = 15;
  double x = 0, y = 0;
  gdk_scroll_event_get_deltas(event, &x, &y);
  // GDK counts downwards as positive, Input gets upwards as positive.
  Vec2 steps(float(x), float(-y));
  bool isTouchpad = gdk_scroll_event_get_direction(event) == GDK_SCROLL_SMOOTH;
  bool isInSteps = gdk_scroll_event_get_unit(event) == GDK_SCROLL_UNIT_WHEEL;
  // 80 points make 2 steps; on X11 a delta of 2 makes 2 * 15 / 40 = 0.75.
  if (isTouchpad) steps *= (isInSteps ? pointsPerStepOfX11 : 1) / pointsPerStep;
  input_.PostScroll(steps);
}

void WindowInput::OnPinch(GdkEvent* event) {
  GdkTouchpadGesturePhase phase = gdk_touchpad_event_get_gesture_phase(event);
  if (phase == GDK_TOUCHPAD_GESTURE_PHASE_BEGIN) pinch_ = 1;
  if (phase != GDK_TOUCHPAD_GESTURE_PHASE_UPDATE) return;  // the others say that the fingers are back
  // GDK gives the scale since the start, Input gets the change since the last event: 1.2 and then
  // 1.5 post 1.2 and 1.25. The lower limit keeps the next division from meeting a zero.
  float before = std::exchange(pinch_, std::max(0.01f, float(gdk_touchpad_event_get_pinch_scale(event))));
  input_.PostPinch(pinch_ / before);
}

bool WindowInput::OnKey(GdkEvent* event, bool isDown) {
  unsigned code = gdk_key_event_get_keycode(event);
  if (!isDown) {
    // Only a press that was posted has an entry, so a key that the method kept for itself posts no
    // release either.
    auto held = heldKeys_.extract(code);
    if (!held.empty()) input_.PostKey({.key = held.mapped()}, false);
    if (isMethodOn_ && !isMethodSilent_) AskMethod(event, [] {});
    return true;
  }
  auto state = gdk_event_get_modifier_state(event);
  KeyPress press{.key = NameOf(event, code),
                 .shift = (state & GDK_SHIFT_MASK) != 0,
                 .control = (state & GDK_CONTROL_MASK) != 0,
                 .alt = (state & GDK_ALT_MASK) != 0};
  if (!press.control && !press.alt) press.text = TextOf(event);
  auto post = [this, code](const KeyPress& press) {
    heldKeys_[code] = press.key;
    input_.PostKey(press, true);
  };
  if (isMethodOn_ && !isMethodSilent_) {
    isFilteringKey_ = true;
    committed_.clear();
    // If the method stays silent, the key is posted with its own text, as if there were no method.
    auto isTaken = AskMethod(event, [post, press] { post(press); });
    isFilteringKey_ = false;
    if (!isTaken || (*isTaken && committed_.empty())) return true;  // typed already, or in the composition
    // An "a" that the method commits as "a" is posted once, as a key with its text. If Enter
    // confirms a composed word, the two differ: the word goes out alone, and Enter follows without
    // text only if it was let through.
    if (committed_ != press.text) {
      // What was composed is typed by itself. The key that has confirmed it counts only if the method lets it
      // through.
      if (!committed_.empty()) input_.PostKey({.text = committed_}, true);
      if (*isTaken) return true;
      press.text.clear();
    }
  }
  post(press);
  return true;
}

// Who goes on elsewhere in the middle of a word keeps what is seen of it.
void WindowInput::EndWord(bool isLeaving) {
  if (word_.empty()) return;
  // Taken out first, since the reset below can change `word_` through the method's callbacks.
  std::string word = std::exchange(word_, "");
  // Makes Commit collect what the reset brings forth instead of posting it, so that the
  // composition can be cleared before the text is typed.
  isFilteringKey_ = true;
  committed_.clear();
  gtk_im_context_reset(method_);
  if (isMethodOn_) {  // on Wayland only this ends the word for the method, too
    gtk_im_context_focus_out(method_);
    if (!isLeaving) gtk_im_context_focus_in(method_);  // else another window may have it by now
  }
  isFilteringKey_ = false;
  input_.PostComposition("");
  // If the method gave nothing back, the word is typed as it was seen; a lone accent vanishes.
  if (committed_.empty() && HasLetters(word)) committed_ = word;
  if (!committed_.empty()) input_.PostKey({.text = committed_}, true);
}

void WindowInput::Commit(const char* text) {
  // The key has been posted without the method by now, and its text would be typed twice.
  if (isMethodSilent_) return;  // too late
  word_.clear();
  if (isFilteringKey_) {
    committed_ += text;
  } else {
    input_.PostKey({.text = text}, true);
  }
}

}  // namespace Engine
