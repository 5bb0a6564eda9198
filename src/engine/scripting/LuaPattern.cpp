/*
 * Matches a Lua pattern against a text by trial and backing off, and hands the captures to the
 * script. MatchAt begins an attempt, and MatchRest walks along the pattern. Where there are
 * several ways to go on, or a capture to undo, the rest of the pattern goes to a nested Match;
 * null means that this way failed and the caller may try its next one. The attempts share the
 * captures, the depth and the count of work. luaL_error doesn't return, so the code behind a check
 * relies on it.
 */
#include "engine/scripting/LuaPattern.h"

#include <cctype>
#include <cstring>

#include "engine/scripting/LuaSandbox.h"
#include "engine/scripting/LuaStack.h"

namespace Engine {
namespace {

// Limits nested Match calls, which use up the C++ stack. Repetitions and captures nest while
// single items don't, so the depth grows with the pattern, not with the text.
constexpr int MaxDepth = 200;
constexpr ptrdiff_t WorkBetweenChecks = 10000;

bool FitsClass(unsigned char letter, unsigned char name) {
  bool fits;
  switch (std::tolower(name)) {
    case 'a':
      fits = std::isalpha(letter);
      break;
    case 'c':
      fits = std::iscntrl(letter);
      break;
    case 'd':
      fits = std::isdigit(letter);
      break;
    case 'g':
      fits = std::isgraph(letter);
      break;
    case 'l':
      fits = std::islower(letter);
      break;
    case 'p':
      fits = std::ispunct(letter);
      break;
    case 's':
      fits = std::isspace(letter);
      break;
    case 'u':
      fits = std::isupper(letter);
      break;
    case 'w':
      fits = std::isalnum(letter);
      break;
    case 'x':
      fits = std::isxdigit(letter);
      break;
    case 'z':
      fits = letter == 0;
      break;
    default:
      return letter == name;
  }
  // An uppercase name turns its class around: for "%D" and '7' this is true != true, so '7'
  // doesn't fit. Names without a class have returned above, as plain letters.
  return fits != bool(std::isupper(name));
}

// From "[" to behind "]".
bool FitsSet(unsigned char letter, const char* set, const char* setEnd) {
  // Compares unsigned, or letters above 127 would be negative and fall out of their ranges.
  auto byte = [](const char* at) { return static_cast<unsigned char>(*at); };
  const char* last = setEnd - 1;
  bool isWanted = set[1] != '^';
  for (const char* at = set + (isWanted ? 1 : 2); at < last; ++at) {
    if (*at == '%') {
      if (FitsClass(letter, byte(++at))) return isWanted;
    } else if (at[1] == '-' && at + 2 < last) {
      // A "-" right before the "]" is a letter: in "[a-]", at + 2 is already `last`, so 'a' and
      // '-' are looked at one by one.
      if (byte(at) <= letter && letter <= byte(at + 2)) return isWanted;
      at += 2;
    } else if (byte(at) == letter) {
      return isWanted;
    }
  }
  return !isWanted;
}

}  // namespace

// Keeps pointers only: the script's values that hold text and pattern must stay alive, on the
// stack or as upvalues, as long as this object is in use.
LuaPattern::LuaPattern(lua_State* lua, std::string_view text, std::string_view pattern)
    : lua_(lua),
      text_(text.data()),
      textEnd_(text.data() + text.size()),
      pattern_(pattern.data()),
      patternEnd_(pattern.data() + pattern.size()) {}

void LuaPattern::Work(ptrdiff_t bytes) {
  // The count goes on from one MatchAt to the next, so many short attempts also lead to a look at
  // the clock.
  if ((work_ += bytes) < WorkBetweenChecks) return;
  work_ = 0;
  LuaSandbox::EndWhenOver(lua_);
}

const char* LuaPattern::MatchAt(const char* start) {
  captureCount_ = depth_ = 0;
  return Match(start, pattern_);
}

const char* LuaPattern::Match(const char* at, const char* pattern) {
  if (++depth_ > MaxDepth) luaL_error(lua_, "pattern too complex");
  const char* end = MatchRest(at, pattern);
  --depth_;
  return end;
}

// Items with a single way to go on are handled in this loop, without nesting. The others return
// the result of a method that matches the rest of the pattern itself.
const char* LuaPattern::MatchRest(const char* at, const char* pattern) {
  while (pattern != patternEnd_) {
    Work();
    if (*pattern == '(') {
      return pattern[1] == ')' ? OpenCapture(at, pattern + 2, Position) : OpenCapture(at, pattern + 1, Open);
    }
    if (*pattern == ')') return CloseCapture(at, pattern + 1);
    // Elsewhere than at the end, "$" goes on to ItemEnd and counts as a letter.
    if (*pattern == '$' && pattern + 1 == patternEnd_) return at == textEnd_ ? at : nullptr;
    if (*pattern == '%' && pattern[1] == 'b') {
      if (!(at = BalancedEnd(at, pattern + 2))) return nullptr;
      pattern += 4;
      continue;
    }
    if (*pattern == '%' && pattern[1] == 'f') {
      const char* set = pattern + 2;
      if (*set != '[') luaL_error(lua_, "missing '[' after '%%f' in pattern");
      // A frontier takes no letter: only the pattern moves on, `at` stays.
      pattern = ItemEnd(set);
      if (!IsFrontier(at, set, pattern)) return nullptr;
      continue;
    }
    if (*pattern == '%' && std::isdigit(static_cast<unsigned char>(pattern[1]))) {
      if (!(at = EndOfCaptured(at, pattern[1]))) return nullptr;
      pattern += 2;
      continue;
    }

    const char* itemEnd = ItemEnd(pattern);
    char repetition = itemEnd == patternEnd_ ? '\0' : *itemEnd;
    if (repetition == '*') return MatchMost(at, pattern, itemEnd);
    if (repetition == '-') return MatchFewest(at, pattern, itemEnd);
    bool fits = Fits(at, pattern, itemEnd);
    // One fit is required here; MatchMost then adds as many more as it can, even none.
    if (repetition == '+') return fits ? MatchMost(at + 1, pattern, itemEnd) : nullptr;
    if (repetition == '?') {
      if (fits) {
        // The way with the item is nested, so that its failure comes back here. The way without it
        // just goes on in the loop.
        if (const char* end = Match(at + 1, itemEnd + 1)) return end;
      }
      pattern = itemEnd + 1;
      continue;
    }
    if (!fits) return nullptr;
    ++at;
    pattern = itemEnd;
  }
  return at;
}

// Takes all that fit, then gives back one at a time until the rest matches. For "a*ab" on "aaab",
// `last` gets to 3, where "ab" fails; at 2 it matches and the end is 4.
const char* LuaPattern::MatchMost(const char* at, const char* item, const char* itemEnd) {
  const char* last = at;
  while (Fits(last, item, itemEnd)) ++last;
  for (; last >= at; --last) {
    Work();
    if (const char* end = Match(last, itemEnd + 1)) return end;
  }
  return nullptr;
}

// Tries the rest first and takes another letter only when that fails: "a-b" on "aab" fails at 0
// and 1 and matches at 2. Fits is false at the end of the text, which ends the loop.
const char* LuaPattern::MatchFewest(const char* at, const char* item, const char* itemEnd) {
  for (;; ++at) {
    Work();
    if (const char* end = Match(at, itemEnd + 1)) return end;
    if (!Fits(at, item, itemEnd)) return nullptr;
  }
}

const char* LuaPattern::BalancedEnd(const char* at, const char* pattern) {
  if (pattern + 1 >= patternEnd_) luaL_error(lua_, "malformed pattern (missing arguments to '%%b')");
  if (at == textEnd_ || *at != pattern[0]) return nullptr;
  int open = 1;
  while (++at < textEnd_) {
    Work();
    // The closing letter is checked first, so that a pair of equal letters can close at all. For
    // "%b()" on "(a(b)c)d", `open` goes 1, 2, 1, 0 and the result is 7.
    if (*at == pattern[1]) {
      if (--open == 0) return at + 1;
    } else if (*at == pattern[0]) {
      ++open;
    }
  }
  return nullptr;
}

bool LuaPattern::IsFrontier(const char* at, const char* set, const char* setEnd) {
  Work(setEnd - set);
  // The edges of the text count as zeros, so "%f[%w]" fits before a word that begins the text. A
  // search that starts further on still sees the real letter before it.
  char before = at == text_ ? '\0' : at[-1];
  char here = at == textEnd_ ? '\0' : *at;
  return !FitsSet(before, set, setEnd) && FitsSet(here, set, setEnd);
}

// Checks the item's form, so that FitsSet can go through a set without looking for the pattern's
// end.
const char* LuaPattern::ItemEnd(const char* item) const {
  if (*item == '%') {
    if (item + 1 == patternEnd_) luaL_error(lua_, "malformed pattern (ends with '%%')");
    return item + 2;
  }
  if (*item != '[') return item + 1;
  const char* at = item + (item[1] == '^' ? 2 : 1);
  do {  // a "]" that comes first is a letter of the set
    if (at == patternEnd_) luaL_error(lua_, "malformed pattern (missing ']')");
    if (*at++ == '%' && at < patternEnd_) ++at;
  } while (at == patternEnd_ || *at != ']');
  return at + 1;
}

bool LuaPattern::Fits(const char* at, const char* item, const char* itemEnd) {
  if (at == textEnd_) return false;
  switch (*item) {
    case '.':
      return true;
    case '%':
      return FitsClass(*at, item[1]);
    case '[':
      // A set may be long and is read again for each letter, so its whole length counts as work.
      Work(itemEnd - item);
      return FitsSet(*at, item, itemEnd);
    default:
      return *at == *item;
  }
}

// --- Captures

const char* LuaPattern::OpenCapture(const char* at, const char* pattern, ptrdiff_t length) {
  if (captureCount_ == int(captures_.size())) luaL_error(lua_, "too many captures");
  captures_[captureCount_++] = {at, length};
  const char* end = Match(at, pattern);
  // Leaves the captures as they were before this attempt, for the next way that a caller tries.
  if (!end) --captureCount_;
  return end;
}

// Closes the innermost open capture. In "(a(b)c)", the second ")" finds index 1 closed already and
// takes index 0.
const char* LuaPattern::CloseCapture(const char* at, const char* pattern) {
  int index = captureCount_ - 1;
  while (index >= 0 && captures_[index].length != Open) --index;
  if (index < 0) luaL_error(lua_, "invalid pattern capture");
  captures_[index].length = at - captures_[index].start;
  const char* end = Match(at, pattern);
  // Opened again, since a repetition inside the capture may come back to this ")" with another
  // end.
  if (!end) captures_[index].length = Open;
  return end;
}

const char* LuaPattern::EndOfCaptured(const char* at, char digit) {
  int index = digit - '1';
  if (index < 0 || index >= captureCount_ || captures_[index].length == Open) {
    luaL_error(lua_, "invalid capture index %%%d", index + 1);
  }
  auto [start, length] = captures_[index];
  // A position capture has a negative length and matches nothing. The comparison with the rest of
  // the text keeps memcmp inside it.
  if (length < 0 || textEnd_ - at < length) return nullptr;
  Work(length);
  if (std::memcmp(start, at, length) != 0) return nullptr;
  return at + length;
}

void LuaPattern::PushCapture(int index, const char* start, const char* end) {
  if (index == 0 && captureCount_ == 0) {
    lua_pushlstring(lua_, start, end - start);
    return;
  }
  if (index >= captureCount_) luaL_error(lua_, "invalid capture index");
  const Capture& capture = captures_[index];
  // A pattern such as "(a" can match with its capture still open; that is noticed only here.
  if (capture.length == Open) luaL_error(lua_, "unfinished capture");
  if (capture.length == Position) {
    lua_pushinteger(lua_, capture.start - text_ + 1);
  } else {
    lua_pushlstring(lua_, capture.start, capture.length);
  }
}

int LuaPattern::PushCaptures(const char* start, const char* end) {
  int count = captureCount_ == 0 ? 1 : captureCount_;
  // There can be 32 captures, more than the 20 free places that Lua grants a C function.
  luaL_checkstack(lua_, count, "too many captures");
  for (int i = 0; i < count; ++i) PushCapture(i, start, end);
  return count;
}

}  // namespace Engine
