#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/ui/Label.h"

namespace Mokura {

// Asks all localised labels for their texts in the present language.
struct LanguageChangeEvent {
  std::string LocaleId;
};

// Which font takes the place of another one in a language that it has no letters for.
struct Texti8nFonts {
  struct Font {
    std::string fontName, languageId, fontAsset;
    RECORD_FIELDS(fontName, languageId, fontAsset)
  };
  std::vector<Font> fonts;
  RECORD_FIELDS(fonts)

  const Font* GetFont(const std::string& languageId, const std::string& fontName) const;
  static const Texti8nFonts& Shared();  // resources/locales/Texti8nFonts; empty without that file
};

// Fills the label on the same object with a text of the user's language.
class Texti18n final : public Component {
 public:
  std::string LanguageKey;  // empty: only the font follows the language

  void OnComponentCreated() override;

 private:
  void OnLanguageChanged(const LanguageChangeEvent&) { Show(); }
  void Show();

  Ref<Label> text_;
  std::string initialFontName_;
};

}  // namespace Mokura
