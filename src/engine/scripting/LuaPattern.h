#pragma once
#include <array>
#include <cstddef>
#include <string_view>

struct lua_State;

namespace Engine {

// A pattern of Lua (section 6.4.1 of its manual) at work on a text. Errors in the pattern are errors of the
// running script; so is a search that takes longer than the script may run.
class LuaPattern {
 public:
  LuaPattern(lua_State* lua, std::string_view text, std::string_view pattern);

  // The end of the match that begins right there, or null. Texts of Lua end with a zero, which may be read.
  const char* MatchAt(const char* start);

  // Captures of the last match, as values of the script. A match without captures counts as its own first.
  int CaptureCount() const { return captureCount_; }
  void PushCapture(int index, const char* start, const char* end);
  int PushCaptures(const char* start, const char* end);

 private:
  static constexpr ptrdiff_t Open = -1, Position = -2;  // in place of a capture's length
  struct Capture {
    const char* start;
    ptrdiff_t length;
  };

  const char* Match(const char* at, const char* pattern);
  const char* MatchRest(const char* at, const char* pattern);
  const char* MatchMost(const char* at, const char* item, const char* itemEnd);
  const char* MatchFewest(const char* at, const char* item, const char* itemEnd);
  const char* BalancedEnd(const char* at, const char* pattern);
  bool IsFrontier(const char* at, const char* set, const char* setEnd);
  const char* EndOfCaptured(const char* at, char digit);
  const char* OpenCapture(const char* at, const char* pattern, ptrdiff_t length);
  const char* CloseCapture(const char* at, const char* pattern);
  const char* ItemEnd(const char* item) const;
  bool Fits(const char* at, const char* item, const char* itemEnd);
  void Work(ptrdiff_t bytes = 1);  // that were looked at; ends the script when its time is over

  lua_State* lua_;
  const char *text_, *textEnd_;
  const char *pattern_, *patternEnd_;
  std::array<Capture, 32> captures_;
  int captureCount_ = 0;
  int depth_ = 0;
  ptrdiff_t work_ = 0;  // since the last look at the clock
};

}  // namespace Engine
