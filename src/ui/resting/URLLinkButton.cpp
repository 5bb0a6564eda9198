/*
 * Connects the button on the same object with OpenPage; URL is read at each click.
 */
#include "ui/resting/URLLinkButton.h"

#include "core/utilities/MokuraUtility.h"

namespace Mokura {

void URLLinkButton::OnFirstFrame() {
  GetComponent<Button>()->Clicked.Subscribe(*this, [this] { MokuraUtility::OpenPage(URL); });
}

}  // namespace Mokura
