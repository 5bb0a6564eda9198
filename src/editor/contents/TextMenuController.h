/*
 * Declares the sheet for one text: its controls, which are wired up when the menu is built, and
 * the way to the text they change. The text itself isn't kept here but asked of the manager each
 * time, so a new selection counts at once.
 */
#pragma once
#include "core/events/TransformEvents.h"
#include "editor/contents/ColorChoice.h"
#include "editor/contents/ContentMenu.h"

namespace Mokura {
class TextBase;
class WorldTextManager;
}  // namespace Mokura

namespace Mokura::Editor {

// A text's letters and their looks.
class TextMenuController final : public ContentMenu {
 public:
  Wired<TextInput> inputField{"inputField"};
  Wired<Dropdown> fonts{"fonts"};
  Wired<ColorChoice> colors{"colors"};
  Wired<Slider> depth{"depth"};

  void Constructor(CreationManager& creationManager, WorldTextManager& manager);

  void OnFirstFrame() override;

 private:
  Component* Edited() const override;
  TextInput* Letters() const override { return inputField.Get(); }
  void Fill() override;
  TextBase& Text() const;
  Routine OfferSample();
  void SetLetters(const std::string& letters);
  void SetFont(const std::string& name);
  void OnEditText(const TransformEvents::EditTextEvent&) { Refresh(); }

  Ref<WorldTextManager> manager_;
  // When writing last ended with letters that aren't blank; -1 until then.
  double writtenAt_ = -1;
};

}  // namespace Mokura::Editor
