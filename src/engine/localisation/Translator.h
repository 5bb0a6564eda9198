#pragma once
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Result.h"
#include "engine/data/Json.h"

namespace Engine {

// The app's texts in the user's language. A folder holds one table for each locale, such as "en-US.json":
//   {"Label_Ago": "ago", "Label_Link": "{0} in {1}", "Label_Day": {"one": "day", "other": "days"}}
class Translator {
 public:
  static constexpr const char* DefaultLocale = "en-US";

  // Adds to what was loaded before. A damaged table fails and leaves the others usable.
  Result<void> LoadFolder(const std::string& folder);

  const std::string& Locale() const { return locale_; }
  void SetLocale(std::string locale) { locale_ = std::move(locale); }

  // The text with {0}, {1}, ... replaced by the arguments; the first number among them chooses between "one"
  // and "other". What the locale lacks comes from the default one, and a key that is nowhere is its own text.
  std::string Translate(std::string_view key, std::initializer_list<Json> arguments = {}) const;

 private:
  const Json* Find(std::string_view key) const;

  std::map<std::string, Json, std::less<>> tables_;  // by locale
  std::string locale_ = DefaultLocale;
};

}  // namespace Engine
