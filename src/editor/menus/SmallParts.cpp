/*
 * Small parts that slide panels aside, dress up a category of a list and fill in rows.
 * AdditionalUI keeps its tweens so that the next slide can stop them.
 * CustomComponentCategoryDrawer changes the list's top padding while its category is open, and
 * OnFirstFrame must have noted the normal padding before closing can restore it.
 */
#include "editor/menus/SmallParts.h"

#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/text/RichText.h"

namespace Mokura::Editor {

void AdditionalUI::Slide(Vec2 SlidingPanel::*target, Ease ease, float delay) {
  // Tweens left running would go on setting the same positions. The new ones start from wherever
  // the panels are now.
  for (Tween& slide : *slides_) slide.Kill();
  slides_->clear();
  for (const SlidingPanel& sliding : HideShowPanels) {
    UIRect& panel = *sliding.panel;
    slides_->push_back(Tween::Between(panel, panel.AnchoredPosition(), sliding.*target, 0.25f,
                                      [&panel](Vec2 place) { panel.SetAnchoredPosition(place); })
                           .SetEase(ease)
                           .SetDelay(delay));
  }
}

// --- The users' own objects

void CustomComponentCategoryDrawer::OnFirstFrame() {
  defaultTopPadding_ = componentLayout->padding.top;
  velkButton->Clicked.Subscribe(*this, [this] { MokuraUtility::OpenPage(velkURL); });
}

void CustomComponentCategoryDrawer::OpenCustomComponentCategory(int objectCount) {
  // Grows until closing resets it: opening with 3 and then with 2 gives 5.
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

void ItemInventoryObject::SetData(const std::string& name, const std::string& quantity) {
  objectName->text = WithoutTags(name);
  objectQuantity->text = quantity;
}

}  // namespace Mokura::Editor
