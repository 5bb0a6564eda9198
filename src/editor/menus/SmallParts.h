#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Widgets.h"

// Single-purpose parts of the editor's screens.
namespace Mokura::Editor {

// Slides panels out of the way while something is being transformed.
class AdditionalUI final : public UIComponent {
 public:
  struct SlidingPanel {
    Ref<UIRect> panel;
    Vec2 hidden{0}, shown{0};  // anchored positions
  };
  std::vector<SlidingPanel> HideShowPanels;

  void TransformModeToggle(bool on) { on ? HidePanel() : ShowPanel(); }
  void HidePanel() { Slide(&SlidingPanel::hidden, Ease::InQuart, 0); }
  void ShowPanel() { Slide(&SlidingPanel::shown, Ease::OutQuart, 0.15f); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("TransformModeToggle", &AdditionalUI::TransformModeToggle);
  }

 private:
  void Slide(Vec2 SlidingPanel::*target, Ease ease, float delay);

  PerLife<std::vector<Tween>> slides_;
};

// The users' own objects in a list: with a heading, and a hint while there are none.
class CustomComponentCategoryDrawer final : public UIComponent {
 public:
  Wired<SceneObject> customCategoryHeader{"customCategoryHeader"};
  Wired<SceneObject> noContentAvailableObject{"noContentAvailableObject"};
  Wired<Button> velkButton{"velkButton"};  // to the page of the desktop edition
  std::string velkURL;
  Wired<GridLayout> componentLayout{"componentLayout"};
  float customComponentTopPadding = 0;  // leaves room for the heading

  int TotalComponentCount() const { return totalComponentCount_; }
  void OpenCustomComponentCategory(int objectCount);
  void CloseCustomComponentCategory();

  void OnFirstFrame() override;

 private:
  int totalComponentCount_ = 0;
  float defaultTopPadding_ = 0;
};

// The way to what the desktop edition is.
class CustomComponentInfo final : public Component {
 public:
  void OnLearnMoreBtnClicked();
  static void DescribeOperations(OperationTable& table) {
    table.Add("OnLearnMoreBtnClicked", &CustomComponentInfo::OnLearnMoreBtnClicked);
  }
};

// A row of an inventory.
class ItemInventoryObject final : public UIComponent {
 public:
  Wired<Image> objectImage{"objectImage"};
  Wired<Label> objectName{"objectName"}, objectQuantity{"objectQuantity"};

  void SetImage(SpritePtr sprite) { objectImage->sprite = std::move(sprite); }
  void SetData(const std::string& name, const std::string& quantity);
};

}  // namespace Mokura::Editor
