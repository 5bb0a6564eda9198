/*
 * Looks up one named text at a time and turns it into a number or a truth value. A missing name
 * counts as success and leaves the caller's variable alone, so a default set beforehand survives.
 * Only a text that is there but can't be read gives false.
 */
#include "core/utilities/TextArguments.h"

#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/math/Math.h"

namespace Mokura {

namespace {

bool Refuse(const std::string& name, const std::string& text) {
  Engine::Logger::Error("the argument \"" + name + "\" can't be read: " + text);
  return false;
}

template <class Number>
bool ReadNumber(const TextArguments& sent, const std::string& name, Number& value,
                bool (*parse)(std::string_view, Number&)) {
  auto found = sent.find(name);
  // Parsing goes into this local first, so a text that fails can't leave a half-read number in
  // `value`.
  Number read = 0;
  if (found == sent.end()) return true;
  if (!parse(found->second, read)) return Refuse(name, found->second);
  value = read;
  return true;
}

}  // namespace

bool ReadArgument(const TextArguments& sent, const std::string& name, int& value) {
  return ReadNumber<int>(sent, name, value, Engine::ParseInteger);
}

bool ReadArgument(const TextArguments& sent, const std::string& name, float& value) {
  return ReadNumber<float>(sent, name, value, Engine::ParseNumber);
}

bool ReadArgument(const TextArguments& sent, const std::string& name, bool& value) {
  auto found = sent.find(name);
  if (found == sent.end()) return true;
  // On refusal the log shows this lowered text: "Yes" is reported as "yes".
  std::string text = Engine::LowerCase(found->second);
  if (text != "true" && text != "false") return Refuse(name, text);
  value = text == "true";
  return true;
}

std::string TextArgument(const TextArguments& sent, const std::string& name) {
  auto found = sent.find(name);
  return found == sent.end() ? "" : found->second;
}

}  // namespace Mokura
