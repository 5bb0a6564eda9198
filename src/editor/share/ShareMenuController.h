#pragma once
#include "editor/menus/EditorMenu.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

// What can be made of the project without the page for publishing: its QR marker and pictures.
class ShareMenuController final : public EditorMenu {
 public:
  Wired<Label> title{"title"};
  Wired<Label> publishState{"publishState"};
  Wired<Image> publishedImage{"publishedImage"};

  void Constructor(ProjectManager& projectManager);

  void ShowQRMarker();
  void Capture(bool record);  // asks where

  void OnFirstFrame() override;

 protected:
  void OnShow() override;

 private:
  void OnRoomDataUpdated();
  void ShowPicture(TexturePtr picture);

  Ref<ProjectManager> projectManager_;
  bool imageLoaded_ = false;
};

// Asks whether a picture is taken in 3D or in AR, and leads to the preview.
class ShortcutCaptureMenuController final : public EditorMenu {
 public:
  void Open(bool isAR);

  void OnFirstFrame() override;

 private:
  bool isRecordSelected_ = false;
};

void AddShareMenu(SceneObject& parent);
void AddShortcutCaptureMenu(SceneObject& parent);

}  // namespace Mokura::Editor
