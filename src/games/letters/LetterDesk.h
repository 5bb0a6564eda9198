#pragma once
#include "core/Engine.h"
#include "engine/ui/UIRect.h"
#include "games/letters/TracingHandler.h"

namespace Mokura::Games {

// The desk of the letters game: a tap on the book opens it, and its page lies between the bars of the screen.
class LetterDesk final : public Component {
 public:
  Wired<Camera> eye{"eye"};
  Wired<TracingHandler> game{"game"};  // inactive while the book is closed
  Wired<SceneObject> sun{"sun"}, book{"book"}, deskPanel{"deskPanel"}, gamePanel{"gamePanel"};
  Wired<UIRect> pageArea{"pageArea"};

  void Show(bool isOpen);  // the book, or the desk
  void OpenBook() { Show(true); }
  void CloseBook();
  void Back();  // from the book to the desk, from the desk to where the user came from
  void ChooseLetter(int index);

  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnComponentDestroyed() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("OpenBook", &LetterDesk::OpenBook);
    table.Add("Back", &LetterDesk::Back);
    table.Add("ChooseLetter", &LetterDesk::ChooseLetter);
  }

 private:
  void TapDesk(Vec2 point);
  void FitPage();
};

}  // namespace Mokura::Games
