#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Button.h"

namespace Mokura {

// Opens a page in the user's browser.
class URLLinkButton final : public UIComponent {
 public:
  std::string URL;
  void OnFirstFrame() override;
};

}  // namespace Mokura
