#pragma once
#include <vector>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

namespace Engine {

struct DropdownOption {
  std::string text;
  SpritePtr image = nullptr;
};

// One of several options. Reports real changes, also those made from code. Its open list is a copy of `list`,
// named "Dropdown List", below this object; the first toggle in it is copied for each option, as
// "Item <index>: <text>". It lies over everything else, and a blocker behind it closes it.
class Dropdown : public Control, public ClickHandler {
 public:
  std::vector<DropdownOption> options;
  Signal<int> ValueChanged;
  CallbackList OnValueChanged;

  Ref<Label> caption;  // shows the option that is chosen
  Ref<Image> captionImage;
  Ref<UIRect> list;  // inactive

  static constexpr int NothingChosen = -1;  // until the user takes one

  int Value() const { return value_; }
  void SetValue(int value) { Set(value, true); }
  void SetValueQuietly(int value) { Set(value, false); }
  std::string SelectedText() const;  // "" when there is no such option
  void AddOptions(const std::vector<std::string>& texts);
  void ClearOptions();
  void RefreshShownValue();  // after changes to `options`

  bool IsOpen() const { return bool(openList_); }
  void Show();
  void Hide();

  void HandleClick(PointerEvent&) override;
  bool HandleKey(const KeyPress& press) override;
  bool TakesKeys() const override { return IsOpen(); }
  void OnFirstFrame() override { RefreshShownValue(); }
  void OnComponentDisabled() override;

 protected:
  virtual void OnCancel() { Hide(); }  // by the Escape key
  // Once the list stands. The blocker covers the whole canvas.
  virtual SceneObject* CreateBlocker(SceneObject& canvas);
  virtual void DestroyBlocker(SceneObject& blocker);

 private:
  void Set(int value, bool doesReport);
  void Choose(int index);
  void AddItems(SceneObject& list);
  void PlaceList(UIRect& list);
  void Close(bool isImmediate);

  int value_ = 0;
  Ref<SceneObject> openList_, blocker_;
};

}  // namespace Engine
