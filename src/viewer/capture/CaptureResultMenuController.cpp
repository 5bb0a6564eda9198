/*
 * Builds the menu for the last photo and runs it. Opening takes the picture from the recorder,
 * makes a sprite of it and fits its frame to the menu's size, which is done again whenever that
 * size changes. Sharing asks the recorder to keep the picture and passes the resulting path to the
 * sharing service. AddCaptureResultMenu() creates the elements and fills the fields that the
 * methods rely on.
 */
#include "viewer/capture/CaptureResultMenuController.h"

#include <algorithm>

#include "backend/IFileSharing.h"
#include "backend/PictureNames.h"
#include "backend/analytics/Analytics.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Viewer {

void CaptureResultMenuController::OnComponentCreated() {
  shareButton->Clicked.Subscribe(*this, [this] { ShareButton_OnClick(); });
  closeButton->Clicked.Subscribe(*this, [this] { Manager().Back(); });
  GetComponent<UIRect>()->Resized.Subscribe(*this, [this] { FitImage(); });
}

void CaptureResultMenuController::OnOpen(bool isImmediate) {
  // The container goes on before the panel is shown, and in OnClose() it goes off after the panel
  // is hidden.
  parentContainer->SetActive(true);
  SetResultImage(MokuraUtility::ConvertTexture2DToSprite(recordManager_->LastCapturedImage));
  if (panel) panel->Show(isImmediate);
}

void CaptureResultMenuController::OnClose(bool) {
  // Hidden at once, whatever the caller asked for: the container is switched off right after, so a
  // transition couldn't be seen.
  if (panel) panel->Hide(true);
  parentContainer->SetActive(false);
}

void CaptureResultMenuController::SetResultImage(SpritePtr sprite) {
  resultImage->sprite = std::move(sprite);
  FitImage();
}

// As wide as the sheet, unless that leaves too little of the screen.
void CaptureResultMenuController::FitImage() {
  constexpr float widest = 560, mostOfHeight = 0.6f, besideImage = 38;
  // A change of size can come before the first photo, when there is no sprite to measure.
  if (!resultImage->sprite) return;
  Vec2 screen = GetComponent<UIRect>()->Size(), size = resultImage->sprite->Size();
  float width = std::min(widest, screen.x) - besideImage;
  // On a screen of 400 by 800 the width is 362. A photo twice as high as wide would need 724 and
  // is held to 480, while a square one gets 362.
  resultImage->Frame().Prefer({-1, std::min(width * size.y / size.x, screen.y * mostOfHeight)});
}

void CaptureResultMenuController::ShareButton_OnClick() {
  Analytics::LogEvent("simple_editor", {{"action", "share_capture_image"}});
  recordManager_->KeepForSharing(recordManager_->LastCapturedImage, [](const std::string& path) {
    // Looked up only when the path arrives; if no service is bound, nothing is shared.
    if (auto* sharing = App::Current().Bindings().Find<IFileSharing>())
      sharing->Share(path, NameForPicture(".png"));
  });
}

CaptureResultMenuController& AddCaptureResultMenu(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "CaptureResultMenu").Fill().Owner();
  auto& menu = object.AddComponent<CaptureResultMenuController>();
  menu.MenuId = MenuIds::CaptureResultMenu;
  menu.IsBlockOther = false;  // it lies over what took the photo

  SceneObject& container = AddElement(object, "Result").Fill().Owner();
  container.SetActive(false);
  menu.parentContainer = container;
  AddVeil(container);
  FloatingSheet sheet = AddFloatingSheet(container, "Photo", "Your photo", true);
  menu.panel = sheet.panel;
  menu.closeButton = sheet.closeButton;
  auto& picture = AddPicture(*sheet.content, nullptr, CurrentTheme().radius);
  // Where the height was cut, the frame is too wide for the photo, which must not be stretched to
  // fill it.
  picture.preserveAspect = true;
  menu.resultImage = picture;
  menu.shareButton = AddButton(*sheet.content, "Share", ButtonLook::Primary, Icon::Share);
  return menu;
}

}  // namespace Mokura::Viewer
