/*
 * Offers an interface for showing and hiding a message, and a component that does it by switching
 * its own object on and off.
 */
#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace Mokura {

class IPopupLoading {
 public:
  // Virtual, so that deleting through the interface destroys the whole object.
  virtual ~IPopupLoading() = default;
  virtual void Show(const std::string& message) = 0;
  virtual void Hide() = 0;
};

// A plain message box inside an app scene.
class PopupLoading final : public Component, public IPopupLoading {
 public:
  Wired<Label> messageText{"messageText"};

  void Show(const std::string& message) override {
    Owner().SetActive(true);
    messageText->text = message;
  }
  void Hide() override { Owner().SetActive(false); }
};

}  // namespace Mokura
