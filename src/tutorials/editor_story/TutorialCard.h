#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Sprite.h"
#include "ui/popups/PopupButton.h"

// The card at the top of the screen on which the editor's tutorial speaks.
namespace Mokura::Tutorials::TutorialCard {

enum class Style { Announcement, Information };

struct Text {
  std::string title, message;
  std::string withMouse = "";  // how it is done on a desktop
  SpritePtr icon = nullptr;
  Style style = Style::Information;
  float height = 150;  // at least
  std::vector<PopupButton> buttons = {};
};

void Show(const Text& text, std::function<void()> onClose);
void ShowDone();
void Hide();

}  // namespace Mokura::Tutorials::TutorialCard
