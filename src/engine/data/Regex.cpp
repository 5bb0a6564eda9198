/*
 * Compiles a pattern with PCRE2 and runs it over UTF-8 text. Compile puts the pattern and its
 * search limits into one block, which copies of a Regex share and which Find only reads. Find does
 * the one search that the rest is built on: FindAll repeats it from behind the last match, and
 * both forms of Replace put the text together again from what FindAll returns.
 */
#include "engine/data/Regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/base/Logger.h"

namespace Engine {
namespace {

constexpr uint32_t maxSteps = 20'000'000;
// PCRE2 takes this limit in units of 1024 bytes, so it comes to 256 MiB.
constexpr uint32_t maxHeapKilobytes = 256 * 1024;

std::string Describe(int error) {
  PCRE2_UCHAR text[256] = {};
  pcre2_get_error_message(error, text, sizeof text);
  return reinterpret_cast<const char*>(text);
}

// An empty view may hold a null pointer, so "" stands in for it and PCRE2 gets a real address with
// length 0.
PCRE2_SPTR Units(std::string_view text) {
  return reinterpret_cast<PCRE2_SPTR>(text.empty() ? "" : text.data());
}

// Where the search goes on: behind the match, and behind one more character after an empty one.
size_t NextStart(std::string_view text, const RegexMatch& match) {
  size_t next = match.End();
  if (!match.Text().empty()) return next;
  // Steps over UTF-8 continuation bytes (10xxxxxx), so that no search starts inside a character.
  // Behind an empty match at 0 in "éa", next goes to 1 and then to 2, where the "a" is. At the
  // text's end it becomes size + 1, which Find refuses, and that ends FindAll.
  do ++next;
  while (next < text.size() && (text[next] & 0xC0) == 0x80);
  return next;
}

}  // namespace

struct Regex::Code {
  pcre2_code* pattern = nullptr;
  pcre2_match_context* limits = nullptr;

  Code() = default;
  // The destructor frees both pointers, so a copy would free them twice.
  Code(const Code&) = delete;
  ~Code() {
    pcre2_code_free(pattern);
    pcre2_match_context_free(limits);
  }
};

Result<Regex> Regex::Compile(std::string_view pattern, RegexMode mode) {
  std::unique_ptr<pcre2_compile_context, decltype(&pcre2_compile_context_free)> context(
      pcre2_compile_context_create(nullptr), pcre2_compile_context_free);
  // Set here because the default newline depends on how PCRE2 was built.
  pcre2_set_newline(context.get(), PCRE2_NEWLINE_LF);
  uint32_t options = PCRE2_UTF | PCRE2_MATCH_INVALID_UTF | (mode == RegexMode::DotAll ? PCRE2_DOTALL : 0);
  int error = 0;
  size_t place = 0;
  auto code = std::make_shared<Code>();
  code->pattern = pcre2_compile(Units(pattern), pattern.size(), options, &error, &place, context.get());
  if (!code->pattern) {
    return Failure{"bad pattern at character " + std::to_string(place) + ": " + Describe(error)};
  }
  pcre2_jit_compile(code->pattern, PCRE2_JIT_COMPLETE);  // where the machine can't, it searches all the same
  code->limits = pcre2_match_context_create(nullptr);
  pcre2_set_match_limit(code->limits, maxSteps);
  pcre2_set_heap_limit(code->limits, maxHeapKilobytes);
  return Regex(std::move(code));
}

std::optional<RegexMatch> Regex::Find(std::string_view text, size_t from) const {
  // A start right at the end is still searched, as "$" or an empty pattern can match there.
  if (from > text.size()) return std::nullopt;
  std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> data(
      pcre2_match_data_create_from_pattern(code_->pattern, nullptr), pcre2_match_data_free);
  auto search = [&](uint32_t options) {
    // Gets the whole text and a start, not a cut text: "^", "\b" and lookbehinds see what stands
    // before the start, and the places count from the text's beginning.
    return pcre2_match(code_->pattern, Units(text), text.size(), from, options, data.get(), code_->limits);
  };
  int count = search(0);
  // Compiled code has a small fixed stack. The interpreter takes its memory from the heap instead,
  // up to the limit set in Compile.
  if (count == PCRE2_ERROR_JIT_STACKLIMIT) count = search(PCRE2_NO_JIT);
  if (count < 0) {
    if (count != PCRE2_ERROR_NOMATCH) Logger::Error("A text search was given up: " + Describe(count));
    return std::nullopt;
  }
  const size_t* places = pcre2_get_ovector_pointer(data.get());
  RegexMatch match{places[0], std::vector<std::string>(pcre2_get_ovector_count(data.get()))};
  // PCRE2 counts up to the last group that took part. When "(a)|(b)" finds "a", count is 2 while
  // there are 3 groups, and the last keeps its "". When it finds "b", count is 3 and group 1 is
  // PCRE2_UNSET.
  for (int i = 0; i < count; ++i) {
    size_t begin = places[2 * i], end = places[2 * i + 1];
    if (begin != PCRE2_UNSET && begin <= end) match.groups[i] = text.substr(begin, end - begin);
  }
  return match;
}

std::vector<RegexMatch> Regex::FindAll(std::string_view text) const {
  std::vector<RegexMatch> matches;
  size_t from = 0;
  while (std::optional<RegexMatch> match = Find(text, from)) {
    from = NextStart(text, *match);
    matches.push_back(std::move(*match));
  }
  return matches;
}

std::string Regex::Replace(std::string_view text, std::string_view replacement) const {
  // A lambda doesn't convert to a string_view, so this picks the other Replace and doesn't call
  // itself.
  return Replace(text, [&](const RegexMatch&) { return std::string(replacement); });
}

std::string Regex::Replace(std::string_view text,
                           const std::function<std::string(const RegexMatch&)>& replacement) const {
  std::string result;
  size_t done = 0;
  for (const RegexMatch& match : FindAll(text)) {
    // First the untouched text between two matches, then the replacement. With "#" for "[0-9]+" in
    // "a1b22" this adds "a", "#", "b", "#", and the rest behind the last match is empty.
    result += text.substr(done, match.position - done);
    result += replacement(match);
    done = match.End();
  }
  return result += text.substr(done);
}

}  // namespace Engine
