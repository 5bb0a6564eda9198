/*
 * Turns the clicks on two buttons into events; the request to generate carries the bar's own
 * image, for the code to be drawn into.
 */
#include "interaction_editor/widgets/QRMarkerBar.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"

namespace Mokura::InteractionEditor::Widgets {

void QRMarkerBar::OnComponentCreated() {
  generateButton->Clicked.Subscribe(*this, [this] { GenerateQRMarker(); });
  downloadButton->Clicked.Subscribe(*this, [] { Raise(BuildModeEvents::DownloadQRMarker()); });
}

void QRMarkerBar::GenerateQRMarker() { Raise(BuildModeEvents::GetQRMarker{qrImage.Get()}); }

}  // namespace Mokura::InteractionEditor::Widgets
