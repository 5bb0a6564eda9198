/*
 * Looks a setting up in layers: first the values set in this process, then the environment, then
 * the JSON file. Text builds on that lookup and fills in references between settings. Number and
 * Flag only interpret what Text returns, so references work for them too.
 */
#include "core/state/Settings.h"

#include <cstdlib>
#include <map>

#include "core/Engine.h"
#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/math/Math.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

const Json& File() {
  // The language runs this initialiser once, even if several threads arrive together. Later edits
  // of the file show only after a restart.
  static const Json file = [] {
    std::string path = Resources::Path("settings.json");
    auto text = Files::ReadText(path);
    auto read = text ? Json::Parse(*text) : Result<Json>(text.AsFailure());
    if (!read) Logger::Error("Settings: " + path + ": " + read.Error());
    return read.ValueOr({});
  }();
  return file;
}

// std::less<> lets find take a string_view without building a string.
std::map<std::string, std::string, std::less<>>& OwnValues() {
  static std::map<std::string, std::string, std::less<>> values;
  return values;
}

// "" for an unknown one.
std::string Value(std::string_view name) {
  if (auto own = OwnValues().find(name); own != OwnValues().end()) return own->second;
  const Json* setting = File().Find(name);
  // Logged even when the environment supplies the value: the file is expected to list each
  // setting.
  if (!setting) Logger::Error("There is no setting \"" + std::string(name) + "\"");
  const char* given = std::getenv(("MOKURA_" + std::string(name)).c_str());
  return given ? given : setting ? setting->ToText() : "";
}

}  // namespace

void Settings::Set(const std::string& name, const std::string& value) { OwnValues()[name] = value; }

std::string Settings::Text(std::string_view name) {
  std::string text = Value(name);
  // {name} stands for another setting.
  size_t start = text.find('{'), end = text.find('}', start);
  if (start == std::string::npos || end == std::string::npos) return text;
  return text.substr(0, start) + Text(text.substr(start + 1, end - start - 1)) + text.substr(end + 1);
}

int Settings::Number(std::string_view name) {
  int number = 0;
  std::string text = Text(name);
  if (!ParseInteger(text, number))
    Logger::Error("The setting \"" + std::string(name) + "\" is no number: " + text);
  return number;
}

bool Settings::Flag(std::string_view name) {
  std::string text = Text(name);
  return text == "true" || text == "1";
}

}  // namespace Mokura
