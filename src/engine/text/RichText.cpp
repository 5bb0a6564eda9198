/*
 * Turns text with tags into plain text, ranges with a look of their own and changes of alignment,
 * in one pass from left to right. The parser holds the open tags as counters and stacks. Before a
 * tag changes the look, the text since the last change is stored as a span, so that offsets count
 * bytes of the text without tags. What can't be read as a tag leaves its '<' in the text, and
 * reading goes on right behind it. Spans hold just the names of sprites; their pictures lie in a
 * separate registry and are looked up there by name.
 */
#include "engine/text/RichText.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "engine/base/LowerCase.h"

namespace Engine {
namespace {

constexpr std::string_view ObjectCharacter = "\uFFFC";
constexpr float MaxSize = 2000;

// `name="value" other=value`; the first pair may stand without spaces: `sprite="icons" name=box`.
std::map<std::string, std::string> ReadAttributes(std::string_view tag) {
  // Names are lowered, values keep their case, and a repeated name takes the last value.
  // `sprite="Icons" name=box` gives sprite: Icons and name: box.
  std::map<std::string, std::string> attributes;
  size_t at = 0;
  while (at < tag.size()) {
    size_t start = tag.find_first_not_of(' ', at);
    if (start == std::string_view::npos) break;
    size_t nameEnd = std::min(tag.find_first_of("= ", start), tag.size());
    std::string name = LowerCase(tag.substr(start, nameEnd - start));
    if (nameEnd >= tag.size() || tag[nameEnd] == ' ') {
      // A name without a value still gets an entry, with an empty string.
      attributes[name];
      at = nameEnd;
      continue;
    }
    size_t valueStart = nameEnd + 1;
    char quote = valueStart < tag.size() ? tag[valueStart] : ' ';
    bool isQuoted = quote == '"' || quote == '\'';
    if (isQuoted) ++valueStart;
    // Without a closing quote the value runs to the end of the tag.
    size_t valueEnd = std::min(tag.find(isQuoted ? quote : ' ', valueStart), tag.size());
    attributes[name] = tag.substr(std::min(valueStart, tag.size()), valueEnd - valueStart);
    at = valueEnd + 1;
  }
  return attributes;
}

std::optional<float> ReadSize(std::string_view value, float inherited, float whole) {
  bool isStep = value.starts_with('+') || value.starts_with('-');
  // from_chars reads a minus but no plus, so the plus is cut off first.
  std::string_view digits = value.starts_with('+') ? value.substr(1) : value;
  float number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  if (error != std::errc()) return {};
  std::string_view unit = digits.substr(end - digits.data());
  // Shares refer to the whole text's size, steps to the size around the tag. With 20 for the whole
  // and 30 around, "150%" and "1.5em" give 30, "-4" gives 26. A sign before a share makes no step
  // of it.
  if (unit == "%")
    number = whole * number / 100;
  else if (unit == "em")
    number = whole * number;
  else if (!unit.empty() && unit != "px")
    return {};
  else if (isStep)
    number += inherited;
  // Written this way round, the test turns down NaN as well as zero and negative sizes.
  if (!(number > 0)) return {};
  return std::min(number, MaxSize);
}

std::optional<TextAlignment> ReadAlignment(std::string_view value) {
  if (value == "left") return TextAlignment::Left;
  if (value == "center") return TextAlignment::Center;
  if (value == "right") return TextAlignment::Right;
  return {};
}

// Good for one call of Parse, which moves the result out. The source is only viewed and must
// outlive the parser.
class Parser {
 public:
  Parser(std::string_view source, float size, bool hasOneSize)
      : source_(source), size_(size), hasOneSize_(hasOneSize) {}

  RichText Parse() {
    size_t at = 0;
    while (at < source_.size()) {
      size_t open = std::min(source_.find('<', at), source_.size());
      result_.text += source_.substr(at, open - at);
      if (open == source_.size()) break;
      // A second '<' before any '>' shows that the first one is text. In "a < b <i>" the first is
      // copied alone, and the search then finds <i>.
      size_t close = std::min(source_.find_first_of("<>", open + 1), source_.size());
      bool isClosed = close < source_.size() && source_[close] == '>';
      if (isClosed && ReadTag(source_.substr(open + 1, close - open - 1))) {
        at = close + 1;
      } else {
        result_.text += '<';
        at = open + 1;
      }
    }
    // Stores the rest of the text with the look of the tags that are still open.
    EndSpan();
    return std::move(result_);
  }

 private:
  bool ReadTag(std::string_view tag) {
    if (tag.empty() || tag.front() == ' ') return false;
    // Position 0 is an opening tag, 1 a closing one with its slash; npos is larger than both.
    if (hasOneSize_ && LowerCase(tag).find("size") <= 1) return false;
    if (tag.front() == '/') return Close(LowerCase(tag.substr(1)));
    if (tag.front() == '#') return OpenColor(tag);
    auto attributes = ReadAttributes(tag);
    // The slash ends the name as well, so that <br/> works like <br>.
    std::string name = LowerCase(tag.substr(0, tag.find_first_of("= /")));
    const std::string& value = attributes[name];
    if (name == "br") return Add("\n");
    if (name == "sprite") return AddSprite(attributes);
    if (name == "color") return OpenColor(value);
    if (name == "size") return OpenSize(LowerCase(value));
    if (name == "align") return OpenAlignment(LowerCase(value));
    // These tags take no attributes: <b> counts, <b x> stays text.
    int* depth = tag.size() == 1 ? DepthOf(name) : nullptr;
    if (!depth) return false;
    EndSpan();
    ++*depth;
    return true;
  }

  // The span must end before the state changes, or the text before the tag would get the look
  // after it. With nothing open the tag is still swallowed, and counters stay at 0.
  bool Close(const std::string& name) {
    EndSpan();
    if (int* depth = DepthOf(name)) {
      *depth = std::max(0, *depth - 1);
    } else if (name == "color") {
      if (!colors_.empty()) colors_.pop_back();
    } else if (name == "size") {
      if (!sizes_.empty()) sizes_.pop_back();
    } else if (name == "align") {
      if (!alignments_.empty()) alignments_.pop_back();
      NoteAlignment();
    } else {
      return false;
    }
    return true;
  }

  int* DepthOf(const std::string& name) {
    if (name == "b") return &bold_;
    if (name == "i") return &italic_;
    if (name == "u") return &underlined_;
    if (name == "s") return &struck_;
    return nullptr;
  }

  bool Add(std::string_view text) {
    result_.text += text;
    return true;
  }

  bool OpenColor(std::string_view value) {
    auto color = ParseHtmlColor(value);
    if (!color) return false;
    EndSpan();
    colors_.push_back(*color);
    return true;
  }

  bool OpenSize(std::string_view value) {
    // Steps add up when nested: in a text of 20, two <size=+4> within each other give 24 and then
    // 28.
    auto size = ReadSize(value, sizes_.empty() ? size_ : sizes_.back(), size_);
    if (!size) return false;
    EndSpan();
    sizes_.push_back(*size);
    return true;
  }

  bool OpenAlignment(std::string_view value) {
    auto alignment = ReadAlignment(value);
    if (!alignment) return false;
    alignments_.push_back(*alignment);
    NoteAlignment();
    return true;
  }

  // Closing a tag brings back the alignment around it, or none. Several changes may share one
  // offset; the last of them holds. Spans go on across them, as alignment is no part of a look.
  void NoteAlignment() {
    std::optional<TextAlignment> now;
    if (!alignments_.empty()) now = alignments_.back();
    result_.alignments.push_back({result_.text.size(), now});
  }

  bool AddSprite(std::map<std::string, std::string>& attributes) {
    const std::string& sheet = attributes["sprite"];
    const std::string& name = attributes["name"];
    if (sheet.empty() && name.empty()) return false;
    EndSpan();
    TextSpan span = Look();
    // Replaces the colour that Look() took from the tags around: a sprite is tinted by its own
    // attribute alone.
    span.color = ParseHtmlColor(attributes["color"]);
    span.sprite = name.empty() ? sheet : sheet.empty() ? name : sheet + "/" + name;
    span.begin = result_.text.size();
    result_.text += ObjectCharacter;
    // The next span starts behind the object character, so that the sprite's range isn't covered
    // twice.
    span.end = spanBegin_ = result_.text.size();
    result_.spans.push_back(std::move(span));
    return true;
  }

  TextSpan Look() const {
    TextSpan span;
    span.isBold = bold_ > 0;
    span.isItalic = italic_ > 0;
    span.isUnderlined = underlined_ > 0;
    span.isStruck = struck_ > 0;
    if (!colors_.empty()) span.color = colors_.back();
    if (!sizes_.empty()) span.size = sizes_.back();
    return span;
  }

  // In "a<b>bc</b>d" this drops 0 to 1 as plain, stores 1 to 3 as bold and drops 3 to 4. A second
  // call at the same place finds an empty range and adds nothing.
  void EndSpan() {
    TextSpan span = Look();
    span.begin = spanBegin_;
    span.end = spanBegin_ = result_.text.size();
    bool isPlain =
        !span.isBold && !span.isItalic && !span.isUnderlined && !span.isStruck && !span.color && !span.size;
    if (!isPlain && span.begin < span.end) result_.spans.push_back(std::move(span));
  }

  std::string_view source_;
  float size_;
  bool hasOneSize_;
  RichText result_;
  size_t spanBegin_ = 0;
  // Counters, not flags: in <b><b>x</b>y</b> the y is still bold.
  int bold_ = 0, italic_ = 0, underlined_ = 0, struck_ = 0;
  std::vector<Color> colors_;
  std::vector<float> sizes_;
  std::vector<TextAlignment> alignments_;
};

std::map<std::string, std::shared_ptr<const Picture>>& Sprites() {
  static std::map<std::string, std::shared_ptr<const Picture>> sprites;
  return sprites;
}

}  // namespace

RichText ParseRichText(std::string_view source, float size, bool hasOneSize) {
  return Parser(source, size, hasOneSize).Parse();
}

// A name registered again gets the new picture; whoever holds the old one keeps it alive.
void TextSprites::Register(const std::string& name, Picture picture) {
  Sprites()[name] = std::make_shared<const Picture>(std::move(picture));
}

std::shared_ptr<const Picture> TextSprites::Find(const std::string& name) {
  auto found = Sprites().find(name);
  // "icons/box" falls back to "box". Without a slash, rfind gives npos, which plus one is 0, and
  // the whole name is looked up again.
  if (found == Sprites().end()) found = Sprites().find(name.substr(name.rfind('/') + 1));
  return found == Sprites().end() ? nullptr : found->second;
}

std::string WithoutTags(std::string_view text) {
  std::string result;
  for (char c : text) {
    result += c;
    if (c == '<') result += "\u200B";  // has no width, and begins no tag
  }
  return result;
}

}  // namespace Engine
