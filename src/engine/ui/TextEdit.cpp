/*
 * Edits a UTF-8 text together with its caret and selection, without drawing anything. New text
 * comes in through Insert, which takes it character by character and asks Accepts about each, so
 * the rules of the content type hold for typed, pasted and set text alike. Places given from
 * outside are moved to the beginning of a character before they are kept. Hidden texts are shown
 * as dots, and ToShown and FromShown translate between places in the two.
 */
#include "engine/ui/TextEdit.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <iterator>

namespace Engine {

namespace {

constexpr std::string_view Dot = "\u2022";

// In UTF-8, each byte of a character after its first has the form 10xxxxxx.
bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

size_t CharacterLength(std::string_view text, size_t at) {
  size_t end = at + 1;
  while (end < text.size() && ContinuesCharacter(text[end])) ++end;
  return end - at;
}

int CountCharacters(std::string_view text) {
  return int(std::count_if(text.begin(), text.end(), [](char byte) { return !ContinuesCharacter(byte); }));
}

// The mask leaves the payload of the first byte, six more bits come from each further one. For the
// two bytes C3 A9, C3 & 1F is 3, and 3 << 6 | 29 gives E9, which is é.
char32_t Decode(std::string_view character) {
  auto first = static_cast<unsigned char>(character[0]);
  if (first < 0x80) return first;
  char32_t value = first & (0x7F >> character.size());
  for (char byte : character.substr(1)) value = value << 6 | (byte & 0x3F);
  return value;
}

bool IsDigit(char32_t character) { return character >= '0' && character <= '9'; }
// Setting bit 32 turns A to Z into a to z. From U+00C0 on, every character counts as a letter.
bool IsLetter(char32_t character) {
  return (character | 32) >= 'a' ? (character | 32) <= 'z' || character >= 0xC0 : false;
}

size_t AtCharacter(std::string_view text, size_t place) {
  place = std::min(place, text.size());
  while (place > 0 && place < text.size() && ContinuesCharacter(text[place])) --place;
  return place;
}

}  // namespace

void TextEdit::SetText(std::string text) {
  text_.clear();
  caret_ = anchor_ = 0;
  Insert(text);
}

std::string TextEdit::SelectedText() const {
  return text_.substr(SelectionBegin(), SelectionEnd() - SelectionBegin());
}

void TextEdit::MoveCaret(size_t place, bool isSelecting) {
  caret_ = AtCharacter(text_, place);
  if (!isSelecting) anchor_ = caret_;
}

void TextEdit::Select(size_t begin, size_t end) {
  anchor_ = AtCharacter(text_, begin);
  caret_ = AtCharacter(text_, end);
}

void TextEdit::Erase(size_t begin, size_t end) {
  begin = AtCharacter(text_, begin);
  end = AtCharacter(text_, end);
  if (begin < end) text_.erase(begin, end - begin);
  // Also when nothing was erased: the caret goes to the beginning and the selection ends.
  caret_ = anchor_ = begin;
}

// 1.5e3 becomes 1500, and what was begun after the "e" goes.
void TextEdit::Finish() {
  const size_t exponent = text_.find('e');
  if (contentType != ContentType::DecimalNumber || exponent == text_.npos) return;
  double value = 0;
  char plain[400];
  const char* end = text_.data() + text_.size();
  // "12e" is read only up to the "e", so what stands before it stays: "12". The same goes for
  // numbers too large to write out.
  if (std::from_chars(text_.data(), end, value).ptr != end || std::abs(value) > 1e30)
    return SetText(text_.substr(0, exponent));
  SetText({plain, std::to_chars(plain, std::end(plain), value, std::chars_format::fixed).ptr});
}

void TextEdit::Insert(std::string_view typed) {
  // Lives outside the block because typed goes on pointing into it.
  std::string number;
  if (contentType == ContentType::DecimalNumber && typed.find(',') != typed.npos) {
    number = typed;
    // Without a point the comma is taken for one: "1,5" becomes 1.5, while "1,234.5" becomes
    // 1234.5.
    if (typed.find('.') == typed.npos)
      std::ranges::replace(number, ',', '.');
    else
      std::erase(number, ',');  // between thousands
    typed = number;
  }
  // Comes before the counting, so that what is replaced makes room under the limit.
  EraseSelection();
  int free = characterLimit > 0 ? characterLimit - CountCharacters(text_) : INT32_MAX;
  for (size_t at = 0; at < typed.size() && free > 0;) {
    std::string_view character = typed.substr(at, CharacterLength(typed, at));
    at += character.size();
    // Each character is judged against the text as it has grown so far: of "1.2.3", 1.23 is left.
    // What is refused doesn't count towards the limit.
    if (character == "\r" || !Accepts(Decode(character), caret_)) continue;
    bool startsName = contentType == ContentType::Name && (caret_ == 0 || text_[caret_ - 1] == ' ');
    std::string added(character);
    // Finish and AcceptsInNumber look for the small letter only.
    if (contentType == ContentType::DecimalNumber && character == "E") added = "e";
    // toupper works on single bytes, so longer characters stay as they were typed.
    if (startsName && character.size() == 1) added[0] = char(std::toupper(added[0]));
    text_.insert(caret_, added);
    caret_ += added.size();
    --free;
  }
  anchor_ = caret_;
}

bool TextEdit::Accepts(char32_t character, size_t place) const {
  if (character == '\n') return isMultiLine;
  if (character < 32 && character != '\t') return false;
  bool isSign = character == '-' && place == 0 && !text_.starts_with('-');
  switch (contentType) {
    case ContentType::Standard:
    case ContentType::Password:
      return true;
    case ContentType::IntegerNumber:
      return isSign || IsDigit(character);
    case ContentType::DecimalNumber:
      return AcceptsInNumber(character, place) || isSign;
    case ContentType::Alphanumeric:
      return IsDigit(character) || IsLetter(character);
    case ContentType::Name:
      return IsLetter(character) || character == ' ' || character == '\'' || character == '-' ||
             character == '.';
    case ContentType::EmailAddress: {
      constexpr std::string_view others = "!#$%&'*+-/=?^_`{|}~.";
      if (character == '@') return text_.find('@') == text_.npos;
      return IsDigit(character) || IsLetter(character) ||
             (character < 128 && others.find(char(character)) != others.npos);
    }
    case ContentType::Pin:
      return IsDigit(character);
  }
  return true;
}

bool TextEdit::AcceptsInNumber(char32_t character, size_t place) const {
  const size_t exponent = text_.find('e');
  // Without an exponent, npos is larger than any place, so the point may stand anywhere; otherwise
  // only before the "e".
  if (character == '.') return text_.find('.') == text_.npos && place <= exponent;
  if (character == 'e' || character == 'E')
    return exponent == text_.npos && place > 0 && IsDigit(text_[place - 1]);
  // This is the sign of the exponent; the one before the number is judged by Accepts.
  if (character == '-' || character == '+') return exponent != text_.npos && place == exponent + 1;
  return IsDigit(character);
}

std::string TextEdit::Shown() const {
  if (!IsHidden()) return text_;
  std::string dots;
  for (int i = CountCharacters(text_); i > 0; --i) dots += Dot;
  return dots;
}

// In a hidden "né", place 3 lies behind two characters and becomes 6, as a dot has three bytes.
// FromShown(6) walks over two characters, one and two bytes long, and comes back to 3.
size_t TextEdit::ToShown(size_t place) const {
  return IsHidden() ? CountCharacters(std::string_view(text_).substr(0, place)) * Dot.size() : place;
}

size_t TextEdit::FromShown(size_t place) const {
  if (!IsHidden()) return place;
  size_t at = 0;
  for (size_t count = place / Dot.size(); count > 0 && at < text_.size(); --count)
    at += CharacterLength(text_, at);
  return at;
}

}  // namespace Engine
