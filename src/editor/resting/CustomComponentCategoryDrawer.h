#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

// For an object library that lists the users' own objects: with a heading, and a hint while there are none.
class CustomComponentCategoryDrawer final : public UIComponent {
 public:
  Wired<SceneObject> customCategoryHeader{"customCategoryHeader"};
  Wired<SceneObject> noContentAvailableObject{"noContentAvailableObject"};
  Wired<Button> velkButton{"velkButton"};  // opens `velkURL`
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

// The way to the studio's page, where users' own objects are made.
class CustomComponentInfo final : public Component {
 public:
  void OnLearnMoreBtnClicked();
  static void DescribeOperations(OperationTable& table) {
    table.Add("OnLearnMoreBtnClicked", &CustomComponentInfo::OnLearnMoreBtnClicked);
  }
};

}  // namespace Mokura::Editor
