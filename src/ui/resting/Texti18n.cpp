/*
 * Gives a label its translated text and a font that suits the locale. The table of fonts is read
 * once, at its first use; each label consults it when it is created and again at each
 * LanguageChangeEvent.
 */
#include "ui/resting/Texti18n.h"

#include "core/events/EventManager.h"
#include "core/state/Resources.h"
#include "core/utilities/I18n.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/text/Fonts.h"

namespace Mokura {

const Texti8nFonts& Texti8nFonts::Shared() {
  static const Texti8nFonts table = [] {
    auto text = Files::ReadText(Resources::Path("locales/Texti8nFonts"));
    // A file that is missing or can't be parsed gives an empty table, and labels then keep their
    // own fonts.
    return text ? FromJson<Texti8nFonts>(*text).ValueOr({}) : Texti8nFonts();
  }();
  return table;
}

const Texti8nFonts::Font* Texti8nFonts::GetFont(const std::string& languageId,
                                                const std::string& fontName) const {
  for (const Font& font : fonts) {
    if (font.languageId == languageId && font.fontName == fontName) return &font;
  }
  return nullptr;
}

void Texti18n::OnComponentCreated() {
  text_ = GetComponent<Label>();
  if (!text_) return;
  // Kept apart, because Show overwrites the label's font and each lookup has to start from the
  // original name.
  initialFontName_ = text_->font.empty() ? Fonts::Default() : text_->font;
  Listen(*this, &Texti18n::OnLanguageChanged);
  Show();
}

void Texti18n::Show() {
  const auto& texts = I18n::Instance();
  if (!LanguageKey.empty()) text_->text = texts.Translate(LanguageKey);
  const auto* font = Texti8nFonts::Shared().GetFont(texts.Locale(), initialFontName_);
  text_->font = font ? font->fontAsset : initialFontName_;
}

}  // namespace Mokura
