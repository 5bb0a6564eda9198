/*
 * Hands a wish to close to the question added last, or quits the app if there is none.
 */
#include "engine/device/WindowClosing.h"

#include "engine/scene/App.h"

namespace Engine {

Subscription WindowClosing::AskFirst(std::function<void()> ask) {
  // Erasing from a list leaves other places valid, so questions may end in any order.
  auto place = asking_.insert(asking_.end(), std::move(ask));
  return Subscription([this, place] { asking_.erase(place); });
}

void WindowClosing::Request() {
  if (asking_.empty()) return app_.RequestQuit();
  auto ask = asking_.back();  // it may end while it runs
  ask();
}

}  // namespace Engine
