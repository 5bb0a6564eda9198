/*
 * Gives a list of labels the font named in the preferences. UpdateFonts takes the name as a single
 * font if it exists, and otherwise leaves it to UseFamily, which looks for a regular and a bold
 * one. AddTo collects the labels once, so those created later aren't covered.
 */
#include "ui/texts/CustomFontUpdater.h"

#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Fonts.h"

namespace Mokura {

namespace {

// "" when there is no such font.
std::string FindFont(const char* kind, const std::string& name) {
  if (Fonts::Has(name)) return name;
  Logger::Warning("Failed to load " + std::string(kind) + " Font: " + name);
  return "";
}

// Finds the word anywhere in the name, so "Some-SemiBold" counts as bold too.
bool IsBold(const std::string& fontName) { return LowerCase(fontName).find("bold") != std::string::npos; }

}  // namespace

void CustomFontUpdater::AddTo(SceneObject& root) {
  auto& updater = root.AddComponent<CustomFontUpdater>();
  for (Label* label : root.GetComponentsInChildren<Label>(true)) updater.textComponent.emplace_back(*label);
  updater.UpdateFonts();
}

void CustomFontUpdater::UpdateFonts() {
  std::string name = GetApp().Service<Preferences>().GetText("customfont");
  if (name.empty()) return;
  if (!Fonts::Has(name)) return UseFamily(name);
  for (auto& label : textComponent) label->font = name;
}

void CustomFontUpdater::UseFamily(const std::string& name) {
  std::string regular = FindFont("Regular", name + "-Regular");
  std::string bold = FindFont("Bold", name + "-Bold");
  for (auto& label : textComponent) {
    // A bold label gets the regular font when the family has no bold one. If the chosen name is
    // empty, the label keeps its font.
    const std::string& font = !bold.empty() && IsBold(label->font) ? bold : regular;
    if (!font.empty()) label->font = font;
  }
}

}  // namespace Mokura
