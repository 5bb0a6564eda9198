#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Editor {

// A card of the object library: a picture of the object above its name.
class ObjectButton final : public UIComponent {
 public:
  Wired<Engine::Button> Button{"Button"};
  Ref<Engine::Image> Image;                                   // the object's picture
  Wired<Engine::Image> DownloadProgress{"DownloadProgress"};  // a ring that fills
  Wired<Engine::Button> DownloadButton{"DownloadButton"};
  Wired<Label> TextInfo{"TextInfo"};
  Wired<UIRect> ButtonObjectHolder{"ButtonObjectHolder"};

  void SetButtonData(SceneObject& previewObject);  // it fills the holder
  void SetDisplayName(const std::string& text) { TextInfo->text = text; }
  void SetDownloading(bool isDownloading);
};

// The card itself, inactive, to be copied.
ObjectButton& AddObjectButton(SceneObject& parent);

}  // namespace Mokura::Editor
