/*
 * Loads the translation tables when the single instance is first asked for, and switches the
 * locale by a stored preference.
 */
#include "core/utilities/I18n.h"

#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

I18n::I18n() {
  if (auto loaded = LoadFolder(Resources::Path("locales")); !loaded) Logger::Error(loaded.Error());
}

void I18n::TakeLanguage() {
  bool isIndonesian = App::Current().Service<Preferences>().GetText("GameLanguage") == "Indonesian";
  // Any stored text other than "Indonesian" selects en-US.
  SetLocale(locales[isIndonesian ? 1 : 0]);
}

I18n& I18n::Instance() {
  static I18n instance;
  return instance;
}

}  // namespace Mokura
