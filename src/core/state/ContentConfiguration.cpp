/*
 * Fills the configuration from settings whose keys equal the field names.
 */
#include "core/state/ContentConfiguration.h"

#include "core/state/Settings.h"

namespace Mokura {

ContentConfiguration ContentConfiguration::FromSettings() {
  // Designated initializers must follow the order in which the struct declares its fields.
  return {.PWAAddress = Settings::Text("PWAAddress"),
          .DjangoAPIAddress = Settings::Text("DjangoAPIAddress"),
          .IsEducation = Settings::Flag("IsEducation"),
          .Library3DPWAAddress = Settings::Text("Library3DPWAAddress"),
          .Library2DPWAAddress = Settings::Text("Library2DPWAAddress")};
}

}  // namespace Mokura
