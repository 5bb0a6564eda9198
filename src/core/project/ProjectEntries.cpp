/*
 * Wraps text for a project entry and unwraps it again. Writing puts one byte-order mark in front;
 * reading strips blanks and marks there, and only blanks at the end.
 */
#include "core/project/ProjectEntries.h"

#include <cctype>

#include "engine/base/LowerCase.h"

namespace Mokura {

namespace {

constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
constexpr std::string_view noText[] = {
    byteOrderMark,
    "\xC3\xAF\xC2\xBB\xC2\xBF",  // a mark that was read as Latin letters and written again
    "\xEF\xBF\xBD",              // what stands for an unreadable character
};

bool IsBlank(char c) { return static_cast<unsigned char>(c) <= ' ' || c == '\x7F'; }

}  // namespace

Bytes TextEntry(std::string_view text) { return ToBytes(std::string(byteOrderMark).append(text)); }

std::string_view EntryText(ByteView entry) {
  std::string_view text = AsText(entry);
  // Blanks and marks may alternate, so this goes on until a round strips nothing: mark, line
  // break, mark take three rounds, and a fourth ends it.
  for (size_t skipped = 1; skipped > 0; text.remove_prefix(skipped)) {
    skipped = !text.empty() && IsBlank(text.front());
    for (std::string_view mark : noText) {
      if (text.starts_with(mark)) skipped = mark.size();
    }
  }
  while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
  return text;
}

std::string ScriptText(ByteView entry) {
  std::string text;
  char previous = 0;
  for (char c : EntryText(entry)) {
    // "\r" becomes "\n", and a "\n" right after it is dropped: "a\r\nb" and "a\rb" both give
    // "a\nb".
    if (c != '\n' || previous != '\r') text += c == '\r' ? '\n' : c;
    previous = c;
  }
  return text;
}

}  // namespace Mokura
