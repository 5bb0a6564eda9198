#pragma once
#include "core/Engine.h"
#include "engine/localisation/Translator.h"

namespace Mokura {

// The app's texts: I18n::Instance().Translate("Label_Day", {2}). The tables are in resources/locales.
class I18n : public Translator {
 public:
  static constexpr const char* locales[] = {"en-US", "id-ID"};
  static I18n& Instance();
  void TakeLanguage();  // that a page has chosen: "GameLanguage" of the preferences

 private:
  I18n();
};

}  // namespace Mokura
