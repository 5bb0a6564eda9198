#pragma once
#include "ui/popups/WidgetRoot.h"

namespace Mokura::Widget {

// Owns the popup layer's canvas.
class WidgetProxyHolder final : public Component {
 public:
  Ref<WidgetRoot> widgetRoot;

  void OnComponentCreated() override;
  void OnComponentDestroyed() override;
};

// The way to the popup layer from anywhere: WidgetProxy::Root().ShowSpinner(0, 0, "Loading", true).
class WidgetProxy {
 public:
  static WidgetProxy& Instance();
  static WidgetRoot& Root() { return Instance().GetRoot(); }  // made by the first call
  WidgetRoot& GetRoot() const { return *widgetProxyHolder_->widgetRoot; }

 private:
  WidgetProxy();
  Ref<WidgetProxyHolder> widgetProxyHolder_;
};

}  // namespace Mokura::Widget
