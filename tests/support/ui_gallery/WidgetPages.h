#pragma once
#include <span>

#include "core/Engine.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

// The app's own widgets, each page on a canvas of its own.
struct WidgetPage {
  const char* name;
  void (*build)(Engine::Canvas& canvas);
};
std::span<const WidgetPage> WidgetPages();

}  // namespace Mokura
