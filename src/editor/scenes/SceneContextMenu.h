#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Mokura::Editor {

// An entry of the menu below.
class ContextButton final : public Component {
 public:
  Wired<Label> LabelButton{"LabelButton"};
  Signal<> OnClick;

  void SetEnable(bool value);

  void OnFirstFrame() override;

 private:
  bool enabled = true;
};

// A small menu of text buttons that opens where the user pressed. A touch elsewhere closes it.
class SceneContextMenu final : public UIComponent {
 public:
  Wired<ContextButton> templateButton{"templateButton"};

  ContextButton& CreateButton(const std::string& label, bool enabled, std::function<void()> onClick);
  void Show(Vec3 position);
  void Hide();
  void HWindow_OnInvisible() { Hide(); }
  const std::vector<Ref<ContextButton>>& Buttons() const { return contextButtons; }

  void OnUpdate() override;

 private:
  std::vector<Ref<ContextButton>> contextButtons;
  PerLife<Subscription> backKey_;
};

SceneContextMenu& AddSceneContextMenu(SceneObject& parent);

}  // namespace Mokura::Editor
