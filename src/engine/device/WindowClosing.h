#pragma once
#include <functional>
#include <list>

#include "engine/events/Subscription.h"

namespace Engine {

class App;

// An app service: the user wants to close the window. Whoever would lose something by that asks first.
class WindowClosing {
 public:
  explicit WindowClosing(App& app) : app_(app) {}

  // In place of closing, `ask` is called. It ends the app once the user agrees. The last to come is asked.
  Subscription AskFirst(std::function<void()> ask);
  bool IsSomebodyAsking() const { return !asking_.empty(); }
  void Request();

 private:
  App& app_;
  std::list<std::function<void()>> asking_;
};

}  // namespace Engine
