#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "markers/qr/QRMarkerDesign.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::Markers {

// Lets the user make a QR marker of the open project: plain, or over what they see of it. In the editor, over
// all of its interface.
class GenerateMarkerQR final : public Component {
 public:
  Wired<QRMarkerDesign> design{"design"};
  Wired<UIPanel> panelSelectFrame{"panelSelectFrame"};          // plain or over the view?
  Wired<SceneObject> panelCaptureMarker{"panelCaptureMarker"};  // aims at the view
  Wired<UIPanel> panelMarker{"panelMarker"};                    // the result
  Wired<SceneObject> veil{"veil"};                              // behind the two panels
  Wired<Image> qrSpritePreview{"qrSpritePreview"};
  Wired<Label> textInfoTitle{"textInfoTitle"};  // "FileName" in it gives way to the marker's name

  Wired<Button> plainButton{"plainButton"}, viewButton{"viewButton"}, shutter{"shutter"},
      saveButton{"saveButton"};
  std::vector<Ref<Button>> closeButtons;

  std::string projectId, markerName;
  TexturePtr qrPreview;  // the last marker

  void SelectDefaultQRMarker();
  void SelectCaptureQRMarker();
  void GenerateMarkerImage();
  void ClearCode();
  void ShareQRMarker();  // into the user's pictures
  void CloseGenerateMarker();
  void testCapture();  // for whoever changes the design: writes "testCapture.png" into the app's folder

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnComponentDestroyed() override;

 private:
  void AskForLink();
  Routine Render(bool captureBackground);
  Routine Save();
  Routine WriteTest();
  void PhotographView();

  bool isCodeThere_ = false;
};

// On the button that opens it.
class GenerateQR final : public Component {
 public:
  void GenerateImageQR();
  static void DescribeOperations(OperationTable& table) {
    table.Add("GenerateImageQR", &GenerateQR::GenerateImageQR);
  }
};

void BuildMarkerMaker(SceneObject& root);  // the template "QR/QRGenerator"

}  // namespace Mokura::Markers
