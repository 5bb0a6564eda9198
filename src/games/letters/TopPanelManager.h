#pragma once
#include "core/Engine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Mokura::Games {

// What lies above the page of the letters game: the instruction at the beginning, and the switch of the
// music.
class TopPanelManager final : public UIComponent {
 public:
  inline static Ref<TopPanelManager> Instance;

  Wired<UIRect> Tutorial{"Tutorial"};
  Wired<Image> Overlay{"Overlay"};  // darkens the page behind it

  void HideTutorial();
  void ShowCanvasGroup(CanvasGroup& group);
  void HideCanvasGroup(CanvasGroup& group);
  void ToggleBGM(bool isOn);

  void OnComponentCreated() override { Instance = *this; }
  static void DescribeOperations(OperationTable& table) {
    table.Add("HideTutorial", &TopPanelManager::HideTutorial);
    table.Add("ToggleBGM", &TopPanelManager::ToggleBGM);
  }
};

}  // namespace Mokura::Games
