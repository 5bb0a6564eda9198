/*
 * Reads a Lua text once, from left to right, into two things that share its places: a copy with
 * comments and quoted texts blotted out, and a list of block keywords and returns with the depth
 * behind each. Questions about blocks are answered from the list, the others from the copy. Both
 * describe the text as it was then, so a changed text needs a new LuaCode.
 */
#include "interaction_editor/markup/LuaCode.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "engine/scripting/LuaSyntax.h"

namespace Mokura::InteractionEditor {

namespace {

bool IsWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// The place of the closing quote, or of the line's end without one. A backslash takes the next
// character along, which can lead past the text's end.
size_t EndOfQuoted(std::string_view text, size_t begin) {
  size_t end = begin + 1;
  while (end < text.size() && text[end] != text[begin] && text[end] != '\n') end += text[end] == '\\' ? 2 : 1;
  return std::min(end, text.size());
}

}  // namespace

LuaCode::LuaCode(const std::string& text) : bare_(text) {
  auto blot = [&](size_t begin, size_t end, char with) {
    std::fill(bare_.begin() + begin, bare_.begin() + end, with);
    return end;
  };
  for (size_t i = 0; i < text.size();) {
    if (text.compare(i, 2, "--") == 0) {
      size_t end = EndOfLongBracket(text, i + 2 < text.size() ? i + 2 : i);
      // A comment of one line. Its newline isn't blotted, so that Lines() still splits there.
      if (end <= i + 2) end = std::min(text.find('\n', i), text.size());
      i = blot(i, end, comment);
    } else if (text[i] == '"' || text[i] == '\'') {
      i = blot(i + 1, EndOfQuoted(text, i), quoted) + 1;
    } else if (size_t end = EndOfLongBracket(text, i); end > i) {
      // The brackets go, too, while quotes stay; so CanBeginStatement() must know this character
      // as an end.
      i = blot(i, end, quoted);
    } else if (IsWord(text[i])) {
      end = i;
      while (end < text.size() && IsWord(text[end])) ++end;
      ReadWord(i, end);
      i = end;
    } else {
      ++i;
    }
  }
}

void LuaCode::ReadWord(size_t begin, size_t end) {
  const std::string_view word = std::string_view(bare_).substr(begin, end - begin);
  // "for" and "while" go on with "do", "elseif" and "else" stay within their "if".
  int change = word == "function" || word == "if" || word == "do" || word == "repeat" ? 1
               : word == "end" || word == "until"                                     ? -1
                                                                                      : 0;
  // Depth() sees only the keywords before this one. In "if a then return end" the depths become 1,
  // 1 and 0.
  if (change != 0 || word == "return") keywords_.push_back({begin, Depth(begin) + change, word == "return"});
}

// A keyword counts only behind its first letter: at an "end", its block is still open.
int LuaCode::Depth(size_t position) const {
  auto next = std::ranges::lower_bound(keywords_, position, {}, &Keyword::position);
  return next == keywords_.begin() ? 0 : std::prev(next)->depth;
}

size_t LuaCode::EndOfBlock(size_t position) const {
  const int inside = Depth(position);
  auto next = std::ranges::lower_bound(keywords_, position, {}, &Keyword::position);
  auto end = std::find_if(next, keywords_.end(), [&](auto& keyword) { return keyword.depth < inside; });
  return end == keywords_.end() ? bare_.size() : end->position;
}

size_t LuaCode::LastReturn() const {
  auto found = std::find_if(keywords_.rbegin(), keywords_.rend(),
                            [](auto& keyword) { return keyword.isReturn && keyword.depth == 0; });
  return found == keywords_.rend() ? std::string::npos : found->position;
}

void LuaCode::AddBeforeReturn(std::string& text, const std::string& lines) {
  // Without a return, npos shrinks to the text's length. The lines must end with a newline, or the
  // return would join the last of them.
  const size_t end = std::min(LuaCode(text).LastReturn(), text.size());
  const char* lineEnd = end > 0 && text[end - 1] != '\n' ? "\n" : "";
  text.insert(end, lineEnd + lines);
}

bool LuaCode::CanBeginStatement(size_t position) const {
  size_t last = position;
  while (last > 0 &&
         (std::isspace(static_cast<unsigned char>(bare_[last - 1])) || bare_[last - 1] == comment))
    --last;
  if (last == 0) return true;
  // Asked first, since a single dot or colon means that the statement goes on.
  for (std::string_view end : {"...", "::"}) {
    if (std::string_view(bare_).substr(0, last).ends_with(end)) return true;
  }
  if (!IsWord(bare_[last - 1]))
    return std::string_view(")]}\"';\2").find(bare_[last - 1]) != std::string_view::npos;
  size_t begin = last;
  while (begin > 0 && IsWord(bare_[begin - 1])) --begin;
  const std::string_view word = std::string_view(bare_).substr(begin, last - begin);
  // What follows one of these words still belongs to the same statement.
  static constexpr std::string_view goOn[] = {"local", "function", "return", "and", "or",
                                              "not",   "in",       "if",     "for", "while"};
  return std::ranges::find(goOn, word) == std::end(goOn);
}

size_t LuaCode::FindMark(const std::string& mark, const std::string& text, size_t from) const {
  size_t place = text.find(mark, from);
  auto isComment = [&](size_t position) { return bare_[position] == comment; };
  // The text must be the one this was made from, as places are compared. In "-- --@<:f:>" the mark
  // is passed over: its comment began earlier.
  while (place != text.npos && (!isComment(place) || (place > 0 && isComment(place - 1)))) {
    place = text.find(mark, place + 1);
  }
  return place;
}

std::vector<std::string> LuaCode::Lines(const std::string& text) const {
  std::vector<std::string> lines;
  for (size_t begin = 0, end; begin < text.size(); begin = end) {
    end = std::min(bare_.find('\n', begin), text.size() - 1) + 1;
    lines.push_back(text.substr(begin, end - begin));
  }
  return lines;
}

}  // namespace Mokura::InteractionEditor
