#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/ui/TextInput.h"

namespace Mokura {

// Lets Return in any of its fields submit the whole form, once for each press. An empty field submits
// nothing.
class SubmitForm final : public UIComponent {
 public:
  Signal<> OnSubmit;
  std::vector<Ref<TextInput>> InputFields;
  void OnFirstFrame() override;
};

}  // namespace Mokura
