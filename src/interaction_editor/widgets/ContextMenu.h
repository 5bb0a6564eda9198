#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::InteractionEditor {

struct ContextMenuButton {
  std::string Text;
  SpritePtr Icon;
  Engine::Color IconColor = Engine::Color::White, Color = Engine::Color::Clear,
                TextColor = Engine::Color::White;
  std::function<void()> OnClick;
  std::vector<ContextMenuButton> submenuButtons;  // stand below it
};

struct ContextMenuPreferences {
  float TopOffset = 0, BottomOffset = 0;  // more room above and below the entries
  Ref<UIRect> Parent;                     // what it belongs to and hangs below
  Ref<UIRect> Boundary;                   // it stays within; none: the whole canvas
  bool TriangleVisible = true;            // points to the parent
  Color BackgroundColor = Color::Black;
  SpritePtr TopImageSprite;
};

// The view of one entry.
class CMButtonController final : public UIComponent {
 public:
  Wired<Image> Icon{"Icon"};
  Wired<Label> Text{"Text"};
  Wired<Graphic> ButtonGraphic{"ButtonGraphic"};
  Wired<SceneObject> SubMenuParent{"SubMenuParent"};

  void SetText(const std::string& text, Color color);
  void SetIcon(SpritePtr sprite);  // none: hidden
  void SetIconColor(Color color) { Icon->color = color; }
  void SetColor(Color color) { ButtonGraphic->color = color; }
};

// A menu for one thing, until an entry or a place beside it is clicked. It ends with its parent.
class ContextMenu final : public UIComponent {
 public:
  static ContextMenu& Show(const std::vector<ContextMenuButton>& buttons,
                           const ContextMenuPreferences& preferences);
  void Hide();

  void OnUpdate() override;

 private:
  void AddEntries(SceneObject& parent, const std::vector<ContextMenuButton>& buttons);
  void Place(UIRect& sheet) const;

  ContextMenuPreferences preferences_;
};

}  // namespace Mokura::InteractionEditor
