#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"

namespace Mokura::InteractionEditor {

// Tells in a text of Lua what is code, and which blocks are open where. Scripts may be written by hand: what
// looks like code may stand in a comment or in a quoted text.
class LuaCode {
 public:
  static constexpr char comment = '\1', quoted = '\2';

  explicit LuaCode(const std::string& text);

  // The text, place by place, with each character of a comment, and of the inside of a quoted text, replaced.
  const std::string& Bare() const { return bare_; }
  bool CanBeginStatement(size_t position) const;
  int Depth(size_t position) const;  // how many blocks are open before it
  // The `end` of the innermost block that is open there; the text's end when there is none.
  size_t EndOfBlock(size_t position) const;
  size_t LastReturn() const;  // of the script itself; npos when it has none
  // Nothing may follow it. Without one, at the script's end.
  static void AddBeforeReturn(std::string& text, const std::string& lines);
  // Where a comment begins with it, from that place on; npos when none does.
  size_t FindMark(const std::string& mark, const std::string& text, size_t from) const;
  // Each with its end. A comment, or a quoted text, of several lines belongs to one.
  std::vector<std::string> Lines(const std::string& text) const;

 private:
  struct Keyword {
    size_t position;
    int depth;  // behind it
    bool isReturn;
  };

  void ReadWord(size_t begin, size_t end);

  std::string bare_;
  std::vector<Keyword> keywords_;
};

}  // namespace Mokura::InteractionEditor
