#include "core/utilities/I18n.h"

#include "core/state/Resources.h"
#include "engine/base/Logger.h"

namespace Mokura {

I18n::I18n() {
  if (auto loaded = LoadFolder(Resources::Path("locales")); !loaded) Logger::Error(loaded.Error());
}

I18n& I18n::Instance() {
  static I18n instance;
  return instance;
}

}  // namespace Mokura
