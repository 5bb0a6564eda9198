/*
 * Looks up texts by key and locale and fills in arguments. LoadFolder merges JSON files into one
 * table per locale, named after the file. Translate asks Find for the entry, chooses a form if it
 * is not a plain text, and has the places filled.
 */
#include "engine/localisation/Translator.h"

#include <algorithm>
#include <charconv>

#include "engine/storage/Files.h"

namespace Engine {
namespace {

// In one pass: braces inside an argument are not looked at.
std::string Filled(std::string_view text, std::initializer_list<Json> arguments) {
  std::string filled;
  while (!text.empty()) {
    size_t open = std::min(text.find('{'), text.size());
    filled += text.substr(0, open);
    text.remove_prefix(open);
    // The text now starts with the open brace, or is empty; then no closing one is found and the
    // loop ends.
    size_t index = 0, close = text.find('}');
    if (close == text.npos) break;
    auto number = std::from_chars(text.data() + 1, text.data() + close, index);
    // The number must fill the braces and belong to an argument. Otherwise only the open brace is
    // copied and the search goes on behind it: "{{0}" becomes a brace and the first argument.
    bool isPlace = number.ec == std::errc() && number.ptr == text.data() + close && index < arguments.size();
    filled += isPlace ? arguments.begin()[index].ToText() : "{";
    text.remove_prefix(isPlace ? close + 1 : 1);
  }
  return filled.append(text);
}

}  // namespace

Result<void> Translator::LoadFolder(const std::string& folder) {
  Result<void> result;
  for (const std::string& path : Files::List(folder)) {
    if (!path.ends_with(".json")) continue;
    auto text = Files::ReadText(path);
    auto table = text ? Json::Parse(*text) : Result<Json>(text.AsFailure());
    if (!table) {
      // Loading goes on after a failure, and the last one is returned.
      result = Failure{path + ": " + table.Error()};
      continue;
    }
    // Without a slash, `npos + 1` is 0 and the name starts at the beginning. "texts/en-US.json"
    // gives "en-US".
    size_t name = path.rfind('/') + 1;
    Json& known = tables_[path.substr(name, path.size() - name - std::string_view(".json").size())];
    for (auto& [key, value] : table->Members()) known.Set(key, value);
  }
  return result;
}

// The pointer goes into the tables, so it shouldn't be kept across a LoadFolder.
const Json* Translator::Find(std::string_view key) const {
  for (std::string_view locale : {std::string_view(locale_), std::string_view(DefaultLocale)}) {
    auto table = tables_.find(locale);
    const Json* text = table == tables_.end() ? nullptr : table->second.Find(key);
    if (text) return text;
  }
  return nullptr;
}

std::string Translator::Translate(std::string_view key, std::initializer_list<Json> arguments) const {
  const Json* text = Find(key);
  if (!text) return std::string(key);
  if (text->IsText()) return Filled(text->AsText(), arguments);
  auto count =
      std::find_if(arguments.begin(), arguments.end(), [](const Json& value) { return value.IsNumber(); });
  // Without a number the form is "one"; 0 and 1.5 take "other". A missing form falls back to the
  // key.
  bool isOne = count == arguments.end() || count->AsDouble() == 1;
  return Filled((*text)[isOne ? "one" : "other"].AsText(key), arguments);
}

}  // namespace Engine
