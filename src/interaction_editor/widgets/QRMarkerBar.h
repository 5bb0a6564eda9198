#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// The project's QR code. Whoever hears GetQRMarker draws it into the picture.
class QRMarkerBar final : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<Image> qrImage{"qrImage"};
  Wired<Button> downloadButton{"downloadButton"}, generateButton{"generateButton"};

  void GenerateQRMarker();
  void SetQRImageSprite(const TexturePtr& texture) { qrImage->sprite = MakeSprite(texture); }
  void SetLabel(const std::string& text) { label->text = text; }

  void OnComponentCreated() override;
};

}  // namespace Mokura::InteractionEditor::Widgets
