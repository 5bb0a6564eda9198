#pragma once
#include <string>

namespace Engine {

class App;

// The text that the user copied last, here or in another program. An app service; without a window it is the
// app's own.
class Clipboard {
 public:
  explicit Clipboard(App&) {}
  virtual ~Clipboard() = default;
  virtual std::string Text() const { return text_; }
  virtual void SetText(std::string text) { text_ = std::move(text); }

 protected:
  std::string text_;
};

}  // namespace Engine
