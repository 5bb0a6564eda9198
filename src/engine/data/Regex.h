#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"

namespace Engine {

struct RegexMatch {
  size_t position = 0;              // in bytes
  std::vector<std::string> groups;  // the whole match, then each group; "" for one that took no part

  const std::string& Text() const { return groups[0]; }
  size_t End() const { return position + groups[0].size(); }
};

enum class RegexMode {
  Plain,   // "." stops at a newline
  DotAll,  // "." matches a newline too
};

// A regular expression in Perl's syntax over UTF-8 text. A search that takes far too many steps is given up,
// which is logged and counts as no match.
class Regex {
 public:
  static Result<Regex> Compile(std::string_view pattern, RegexMode mode = RegexMode::Plain);

  bool Matches(std::string_view text) const { return Find(text).has_value(); }
  std::optional<RegexMatch> Find(std::string_view text, size_t from = 0) const;
  std::vector<RegexMatch> FindAll(std::string_view text) const;
  // Puts `replacement` as it stands in the place of every match; "$1" means nothing special.
  std::string Replace(std::string_view text, std::string_view replacement) const;
  std::string Replace(std::string_view text,
                      const std::function<std::string(const RegexMatch&)>& replacement) const;

 private:
  struct Code;
  explicit Regex(std::shared_ptr<const Code> code) : code_(std::move(code)) {}

  std::shared_ptr<const Code> code_;
};

}  // namespace Engine
