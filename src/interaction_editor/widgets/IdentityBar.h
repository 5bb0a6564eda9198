#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextInput.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// An icon and a name that can be edited in its place. Whoever accepts the new name sets it.
class IdentityBar final : public BaseUI {
 public:
  Wired<Image> itemIcon{"itemIcon"};
  Wired<Engine::Label> itemName{"itemName"};
  Wired<TextInput> inputField{"inputField"};
  Wired<Button> editButton{"editButton"};
  Signal<const std::string&> OnEndEdit;  // without line breaks

  void SetItemName(const std::string& name);
  void SetIcon(SpritePtr sprite);
  void SetIcon(SpritePtr sprite, Color color);
  bool Editable() const { return isEditable_; }
  void SetEditable(bool isEditable);
  void Notify(float duration) override;  // the name can be typed at once

  void OnComponentCreated() override;
  void OnLateUpdate() override;

 private:
  void ShowField(bool isShown);
  void Finish(std::string name);

  bool isEditable_ = true;
};

}  // namespace Mokura::InteractionEditor::Widgets
