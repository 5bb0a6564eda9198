#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Viewer {

// A band with the project's name and who made it, where the project's page on the web allows it.
class WatermarkController final : public UIComponent {
 public:
  Wired<UIRect> topGroup{"topGroup"};  // makes room for the band
  Wired<SceneObject> watermarkGroup{"watermarkGroup"};
  Wired<Label> projectNameText{"projectNameText"}, creatorNameText{"creatorNameText"};
  Wired<RawImage> thumbnailImage{"thumbnailImage"};
  Wired<Button> createProjectButton{"createProjectButton"};

  void ShowWatermark(bool isShowing);
  void BackToMainMenu();

  void OnFirstFrame() override { Init(); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("BackToMainMenu", &WatermarkController::BackToMainMenu);
  }

 private:
  void Init();
  void GetProfileName(const std::string& hostId);
  void GetThumbnail(const std::string& thumbnailPath);

  float yPosOriginalTop_ = 0;
};

// Along the upper edge of the parent; hidden.
WatermarkController& AddWatermark(SceneObject& parent, UIRect& topGroup);

}  // namespace Mokura::Viewer
