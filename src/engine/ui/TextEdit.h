#pragma once
#include <string>
#include <string_view>

namespace Engine {

enum class ContentType {
  Standard,
  IntegerNumber,
  DecimalNumber,  // a comma typed for the point becomes one; exponents are written out at the end
  Alphanumeric,
  Name,  // letters, spaces and what joins names; each part begins with a capital
  EmailAddress,
  Password,  // anything, shown as dots
  Pin,       // digits, shown as dots
};

// A text that is being edited: what is in it, where the caret is and what is selected. Knows no screen.
// Places are byte positions between whole characters.
class TextEdit {
 public:
  ContentType contentType = ContentType::Standard;
  int characterLimit = 0;  // 0: none
  bool isMultiLine = false;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);  // what isn't allowed is left out; the caret goes to the end

  size_t Caret() const { return caret_; }
  size_t SelectionBegin() const { return caret_ < anchor_ ? caret_ : anchor_; }
  size_t SelectionEnd() const { return caret_ < anchor_ ? anchor_ : caret_; }
  bool HasSelection() const { return caret_ != anchor_; }
  std::string SelectedText() const;
  void MoveCaret(size_t place, bool isSelecting = false);
  void Select(size_t begin, size_t end);

  void Insert(std::string_view typed);  // in place of the selection
  void Erase(size_t begin, size_t end);
  void Finish();  // nothing more is typed
  void EraseSelection() { Erase(SelectionBegin(), SelectionEnd()); }

  // For passwords, every character as a dot; places are translated between the two.
  bool IsHidden() const { return contentType == ContentType::Password || contentType == ContentType::Pin; }
  std::string Shown() const;
  size_t ToShown(size_t place) const;
  size_t FromShown(size_t place) const;

 private:
  bool Accepts(char32_t character, size_t place) const;
  bool AcceptsInNumber(char32_t character, size_t place) const;

  std::string text_;
  size_t caret_ = 0, anchor_ = 0;
};

}  // namespace Engine
