/*
 * Shows and hides the custom category's heading, its hint for an empty list and the padding above
 * the layout. OnFirstFrame has to run before the first opening or closing, because it saves the
 * padding that closing restores.
 */
#include "editor/resting/CustomComponentCategoryDrawer.h"

#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"

namespace Mokura::Editor {

void CustomComponentCategoryDrawer::OnFirstFrame() {
  defaultTopPadding_ = componentLayout->padding.top;
  velkButton->Clicked.Subscribe(*this, [this] { MokuraUtility::OpenPage(velkURL); });
}

void CustomComponentCategoryDrawer::OpenCustomComponentCategory(int objectCount) {
  // Counts add up until the category is closed: opening with 3 and then with 2 gives 5.
  totalComponentCount_ += objectCount;
  customCategoryHeader->SetActive(true);
  noContentAvailableObject->SetActive(objectCount <= 0);
  componentLayout->padding.top = customComponentTopPadding;
}

void CustomComponentCategoryDrawer::CloseCustomComponentCategory() {
  totalComponentCount_ = 0;
  customCategoryHeader->SetActive(false);
  noContentAvailableObject->SetActive(false);
  componentLayout->padding.top = defaultTopPadding_;
}

void CustomComponentInfo::OnLearnMoreBtnClicked() {
  MokuraUtility::OpenPage(Settings::Text("productSite") + "/studio");
}

}  // namespace Mokura::Editor
