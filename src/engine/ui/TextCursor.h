#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/TextInput.h"

namespace Engine {

// The caret and the selection of a text input, drawn over the same rectangle as its text. Made by the input.
class TextCursor final : public Graphic {
 public:
  TextCursor() { catchesTouches = false; }
  Ref<TextInput> input;
  void Draw(UIPainter& painter, Rect area) const override;

 protected:
  Change TakeOwnChange() override;

 private:
  struct Look {
    size_t begin = 0, end = 0, caret = 0;
    std::string text;
    bool isLit = false, isAtLineEnd = false;
    bool operator==(const Look&) const = default;
  };
  Look seen_;
};

}  // namespace Engine
