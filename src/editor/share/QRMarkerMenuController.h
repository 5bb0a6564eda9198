#pragma once
#include "editor/menus/EditorMenu.h"

namespace Mokura::Editor {

// The project's QR marker, to look at and to save. Open it when the project has been saved.
class QRMarkerMenuController final : public EditorMenu {
 public:
  Wired<Image> QRSprite{"QRSprite"};

  void DownloadMarkerBtn_OnClick();

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;

 protected:
  void OnShow() override;
};

void AddQRMarkerMenu(SceneObject& parent);

}  // namespace Mokura::Editor
