#pragma once
#include "ui/popups/WidgetRoot.h"

namespace Mokura {

// The way to the popup layer from anywhere: WidgetProxy::Root().ShowSpinner(0, 0, "Loading", true).
class WidgetProxy {
 public:
  static WidgetRoot& Root();  // made by the first call
};

}  // namespace Mokura
