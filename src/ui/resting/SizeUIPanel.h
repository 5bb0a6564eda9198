#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// A panel that opens and closes by its size; what lies around it makes room.
class SizeUIPanel final : public UIComponent {
 public:
  struct SizeData {
    Vec2 sizeDelta{0};
    float time = 0.25f;  // seconds
  };
  SizeData showSizeData, hideSizeData;
  bool showAtStart = false;

  void Show(bool isImmediate) { ResizeTo(showSizeData, isImmediate); }
  void Hide(bool isImmediate) { ResizeTo(hideSizeData, isImmediate); }
  void ExecuteShow(bool value) { ResizeTo(value ? showSizeData : hideSizeData, false); }

  void OnFirstFrame() override { ResizeTo(showAtStart ? showSizeData : hideSizeData, true); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("ExecuteShow", &SizeUIPanel::ExecuteShow);
  }

 private:
  void ResizeTo(const SizeData& target, bool isImmediate);

  PerLife<Tween> resize_;
};

}  // namespace Mokura
