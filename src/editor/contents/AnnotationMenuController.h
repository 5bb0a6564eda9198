/*
 * Declares the sheet for the selected note; its overrides tell ContentMenu what is edited and how
 * to fill the widgets in. The wired widgets must be set before OnFirstFrame, which ties them.
 */
#pragma once
#include "editor/contents/ColorChoice.h"
#include "editor/contents/ContentMenu.h"

namespace Mokura {
class AnnotationManager;
class AnnotationPoint;
}  // namespace Mokura

namespace Mokura::Editor {

// A note's number, text and colour.
class AnnotationMenuController final : public ContentMenu {
 public:
  Wired<TextInput> numberField{"numberField"}, textField{"textField"};
  Wired<Label> takenHint{"takenHint"};  // another note has the number
  Wired<ColorChoice> colors{"colors"};

  void Constructor(CreationManager& creationManager, AnnotationManager& manager);

  void OnFirstFrame() override;

 private:
  Component* Edited() const override;
  bool IsRead() const override { return false; }
  // Gets the keyboard on a desktop when the sheet opens.
  TextInput* Letters() const override { return textField.Get(); }
  void Fill() override;
  void OnShow() override;
  void OnHide() override;
  AnnotationPoint& Note() const;
  // Another note may be selected while the sheet is open.
  void OnObjectSelected(const BuildModeEvents::ObjectSelectedEvent&) { Refresh(); }

  Ref<AnnotationManager> manager_;
};

}  // namespace Mokura::Editor
