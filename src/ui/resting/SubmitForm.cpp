/*
 * Listens to the fields that are listed at the first frame and raises OnSubmit for text that isn't
 * empty.
 */
#include "ui/resting/SubmitForm.h"

namespace Mokura {

void SubmitForm::OnFirstFrame() {
  for (auto& field : InputFields) {
    field->Submitted.Subscribe(*this, [this](const std::string& text) {
      if (!text.empty()) OnSubmit.Raise();
    });
  }
}

}  // namespace Mokura
