#pragma once
#include <gtk/gtk.h>

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"

namespace Engine {

// Hands what happens to the window's picture to the app's input.
class WindowInput {
 public:
  WindowInput(App& app, GtkWidget* area);
  ~WindowInput();

  void BeginFrame();  // input methods work only while a text control has the keys
  // An input method thinks about a key. A frame now would keep it, and the keys after it, waiting.
  bool IsAskingMethod() const { return isTaking_ && !isMethodSilent_; }

 private:
  bool InTurn(std::function<bool()> take);
  void TakeWaiting();
  std::optional<bool> AskMethod(GdkEvent* key, std::function<void()> withoutIt);
  void GoOnWithoutMethod();
  bool OnEvent(GdkEvent* event);
  void OnEventAbove(GdkEvent* event);
  void OnTouch(GdkEvent* event, TouchPhase phase);
  void OnButton(GdkEvent* event, bool isDown);
  void OnScroll(GdkEvent* event);
  void OnPinch(GdkEvent* event);
  bool OnKey(GdkEvent* event, bool isDown);
  Vec2 PixelOf(GdkEvent* event) const;
  GtkWidget* WidgetAt(GdkEvent* event) const;
  void EndWord(bool isLeaving = false);
  void Commit(const char* text);

  Input& input_;
  Screen& screen_;
  GtkWidget* area_;
  GtkEventController *events_, *eventsAbove_, *focus_;
  GtkIMContext* method_;
  float pinch_ = 1;  // of the touchpad's fingers, since they began
  bool isMethodOn_ = false;
  bool isFilteringKey_ = false;
  std::string committed_;
  std::string word_;  // that the method composes, as it is seen
  gint64 askedAt_ = 0;
  std::function<void()> withoutMethod_;  // while it is asked
  bool isMethodSilent_ = false;          // it still is, but nobody waits for it any more
  bool isTaking_ = false;
  std::deque<std::function<bool()>> waiting_;
  std::map<GdkEventSequence*, int> touchIds_;
  std::map<unsigned, std::string> heldKeys_;  // by key code: the name may change while it is held
};

}  // namespace Engine
