/*
 * Edits the letters, font, depth and colour of the selected text. Letters and depth are tied to
 * their controls, while a font or a colour is one step of undoing by itself. New letters or
 * another font go through a change that keeps the text's foot in place, and then the camera is
 * asked to keep it in sight. Filling the controls goes the other way, from the text to the sheet,
 * and uses the quiet setters so that it changes nothing.
 */
#include "editor/contents/TextMenuController.h"

#include <algorithm>
#include <array>

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/contents/ContentMenus.h"
#include "editor/contents/Footing.h"

namespace Mokura::Editor {

namespace {

struct Font {
  const char *name, *file;
};
constexpr Font ownFonts[] = {
    {"Bangers", TextBase::defaultFontName},      {"Nunito Sans", "NunitoSans-Regular"},
    {"Nunito Sans Medium", "NunitoSans-Medium"}, {"Nunito Sans SemiBold", "NunitoSans-SemiBold"},
    {"Nunito Sans Bold", "NunitoSans-Bold"},     {"Nunito Sans ExtraBold", "NunitoSans-ExtraBold"},
    {"Nunito Sans Italic", "NunitoSans-Italic"}};

// Takes one byte for each part and divides it by 255: 0x2FA66A gives 47, 166 and 106, so about
// 0.18, 0.65 and 0.42.
constexpr Color Rgb(int rgb) {
  return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255};
}
constexpr std::array textColors{Rgb(0xFFFFFF), Rgb(0x1C2433), Rgb(0xE5484D), Rgb(0xF5853F),
                                Rgb(0xF7C948), Rgb(0x2FA66A), Rgb(0x2B7FEB), Rgb(0x9B51E0)};

constexpr float greatestDepth = 1;  // metres

// An empty text is blank too: nothing is found in it, which gives npos.
bool IsBlank(const std::string& text) { return text.find_first_not_of(" \n\t") == text.npos; }

}  // namespace

void TextMenuController::Constructor(CreationManager& creationManager, WorldTextManager& manager) {
  Use(creationManager);
  manager_ = manager;
}

Component* TextMenuController::Edited() const { return manager_->SelectedText.Get(); }
TextBase& TextMenuController::Text() const { return *manager_->SelectedText; }

void TextMenuController::OnFirstFrame() {
  ContentMenu::OnFirstFrame();
  Listen(*this, &TextMenuController::OnEditText);
  // Without letters it couldn't be tapped any more.
  inputField->EndEdit.Subscribe(*this, [this](const std::string& text) {
    if (IsBlank(text)) return inputField->SetText("Text");
    writtenAt_ = GetApp().Time().RealNow();
  });
  inputField->Selected.Subscribe(*this, [this](const std::string& text) {
    // Both times are read from the same clock, so they are equal only if the field is selected
    // again at the moment its editing ended. Then a "Text" the user wrote isn't taken for the
    // sample.
    bool goesOn = writtenAt_ == GetApp().Time().RealNow();  // after saving
    if (text == "Text" && !goesOn) StartRoutine(OfferSample());
  });
  Tie(*inputField,
      {[this] { return Text().GetRenderText(); }, [this](const std::string& text) { SetLetters(text); }});
  Tie(*depth, {[this] { return Text().GetDepth(); }, [this](float depth) { Text().SetDepth(depth, true); }});
  fonts->ValueChanged.Subscribe(*this, [this](int index) {
    // Fill() may add an eighth entry for a font from elsewhere. Its index 7 has no place among the
    // seven fonts here, so choosing it changes nothing; a negative index becomes huge as size_t
    // and ends here too.
    if (size_t(index) >= std::size(ownFonts)) return;
    ChangeAtOnce<std::string>(
        {[this] { return Text().GetFontName(); }, [this](const std::string& name) { SetFont(name); }},
        ownFonts[index].file);
  });
  colors->Chosen.Subscribe(*this, [this](Color color) {
    ChangeAtOnce<Color>(
        {[this] { return Text().SelectedColor; }, [this](Color chosen) { Text().SetColor(chosen, true); }},
        color);
    // Also when the text had this colour already and ChangeAtOnce() did nothing.
    colors->Show(color);
  });
}

// Who touches the sample wants other letters, not more.
Routine TextMenuController::OfferSample() {
  co_await NextFrame();  // by then the touch has set the caret
  if (inputField->Text() == "Text") inputField->SelectAll();
}

void TextMenuController::SetLetters(const std::string& letters) {
  // The letters are set and the text is moved before the second call, with true, so that it
  // already stands in its final place by then.
  KeepFooting(Text(), letters, Text().GetFontName());
  Text().SetRenderText(letters, true);
  StartRoutine(KeepInSight());
}

void TextMenuController::SetFont(const std::string& name) {
  KeepFooting(Text(), Text().GetRenderText(), name);
  Text().SetFontName(name, true);
  StartRoutine(KeepInSight());
}

void TextMenuController::Fill() {
  inputField->SetTextQuietly(Text().GetRenderText());
  depth->SetValueQuietly(Text().GetDepth());
  colors->Show(Text().SelectedColor);

  std::string name = Text().GetFontName();
  // The name is a std::string, so this compares the characters and not the pointers.
  auto known = std::ranges::find(ownFonts, name, &Font::file);
  // Cuts off the entry that a former text with a font from elsewhere may have left.
  fonts->options.resize(std::size(ownFonts));
  if (known == std::end(ownFonts)) fonts->options.push_back({name});  // from elsewhere
  // For a font from elsewhere the search ends at 7, which is just the index of the entry added
  // above.
  fonts->SetValueQuietly(int(known - ownFonts));
  fonts->RefreshShownValue();
}

void AddTextMenu(SceneObject& parent) {
  auto& menu = AddMenu<TextMenuController>(parent, MenuIds::TextMenu);
  Sheet sheet = AddSheet(menu.Owner(), "TextSheet", "Text");
  menu.panels = {sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::TextMenu));
  menu.inputField = AddTextArea(*sheet.content, "Write something", 78);
  menu.AddHint(*sheet.content);
  std::vector<std::string> names;
  // In the order of ownFonts, as the index chosen in the list is used as the index there.
  for (const Font& font : ownFonts) names.push_back(font.name);
  menu.fonts = AddDropdown(*sheet.content, names);
  menu.colors = AddColorChoice(*sheet.content, textColors);
  HorizontalLayout& row = AddRow(*sheet.content);
  AddLabel(row, "Depth");
  menu.depth = AddSlider(row, 0, greatestDepth);
  menu.depth->Frame().Grow();
}

}  // namespace Mokura::Editor
