#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "interaction_editor/widgets/InputItem.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// A caption and input items side by side. While its lock is on, all items follow the first one.
class InputRow : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<InputItem> inputItemTemplate{"inputItemTemplate"};
  Wired<Button> lockButton{"lockButton"};
  Wired<Image> lockImage{"lockImage"}, unlockImage{"unlockImage"};
  Ref<UIRect> body;                    // the items and the lock: beside the caption, several below it
  Signal<bool> onUniformInputToggled;  // by the user

  InputItem& CreateInputItem(const std::string& text = "");
  int GetInputCount() const { return static_cast<int>(inputItems_->size()); }
  InputItem& GetInputItem(int index) const { return *inputItems_->at(index); }

  void SetLabel(const std::string& text);  // none: the items take its place
  void SetHeight(float height) { Frame().Prefer({-1, height}); }
  void SetUniformable(bool isUniformable) { lockButton->Owner().SetActive(isUniformable); }
  bool IsUniformInput() const { return isUniformInput_; }
  void SetUniformInput(bool isUniform);
  void SetUniformInput(InputItem& item) { *defaultUniformInput_ = item; }  // whom the others follow

  void OnComponentCreated() override;

 protected:
  virtual void SetUp(InputItem& item, const std::string& text) { item.SetLabelValue(text); }

 private:
  void FollowDefault();

  bool isUniformInput_ = false;
  PerLife<std::vector<Ref<InputItem>>> inputItems_;
  PerLife<Ref<InputItem>> defaultUniformInput_;
};

class MultiInputBar final : public InputRow {};

}  // namespace Mokura::InteractionEditor::Widgets
