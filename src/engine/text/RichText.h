#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/images/Picture.h"
#include "engine/math/Color.h"
#include "engine/text/TextLayout.h"

namespace Engine {

// Pictures for texts: `<sprite name="box">`, or `<sprite="icons" name="box">` for one of a named sheet, which
// is registered as "icons/box" (or as "box", for all sheets). Shown as high as a line's letters. Main thread
// only.
namespace TextSprites {
void Register(const std::string& name, Picture picture);
std::shared_ptr<const Picture> Find(const std::string& name);  // null for an unknown name
}  // namespace TextSprites

// A range of the shown text that tags gave a look of its own.
struct TextSpan {
  size_t begin = 0, end = 0;
  bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
  std::optional<Color> color;
  std::optional<float> size;
  std::string sprite;  // stands in place of the range, which holds one object character
};

// For lines that start here or later, up to the next one. None: the alignment of the whole text.
struct AlignmentChange {
  size_t begin = 0;
  std::optional<TextAlignment> alignment;
};

struct RichText {
  std::string text;             // without the tags
  std::vector<TextSpan> spans;  // in order; ranges that look as usual have none
  std::vector<AlignmentChange> alignments;
};

// Tags: <b> <i> <u> <s> <color=#RRGGBB|name> <#RRGGBB> <size=20|150%|1.5em|+4|-4> <align=left|center|right>
// <br> <sprite="sheet" name="box" color=#RRGGBB>. An unclosed tag holds to the end of the text; a closing tag
// without an opening one does nothing; anything else in angle brackets is text. `size` is that of the whole
// text. With `hasOneSize` a <size> is text, too.
RichText ParseRichText(std::string_view source, float size, bool hasOneSize = false);

// For names and other texts of users within a text with tags: theirs are shown as they stand.
std::string WithoutTags(std::string_view text);

}  // namespace Engine
