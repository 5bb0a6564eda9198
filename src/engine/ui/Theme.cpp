/*
 * Holds the one shared theme, made on the first call and changeable through the reference.
 */
#include "engine/ui/Theme.h"

namespace Engine {

Theme& CurrentTheme() {
  static Theme theme;
  return theme;
}

}  // namespace Engine
