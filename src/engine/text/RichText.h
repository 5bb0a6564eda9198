#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "engine/render/Texture.h"
#include "engine/text/TextLayout.h"

namespace Engine {

// Pictures for texts: `<sprite name="box">`, or `<sprite="icons" name="box">` for one of a named sheet, which
// is registered as "icons/box" (or "box" for all sheets). As high as a line's letters. Texts laid out before
// keep the picture that they have.
namespace TextSprites {
void Register(std::string name, Picture picture);
const Picture* Find(std::string_view name);  // null for an unknown name
}  // namespace TextSprites

// What the tags in a text ask for, for a range of the text without them.
struct TextSpan {
  size_t begin = 0, end = 0;
  bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
  std::optional<Color> color;
  float size = 0;      // 0: the text's own
  std::string sprite;  // stands in place of the range, which is one object character

  bool LooksLike(const TextSpan& other) const;
};

struct TextAlignmentSpan {
  size_t begin = 0;                        // up to the next one
  std::optional<TextAlignment> alignment;  // none: the text's own
};

struct RichText {
  std::string text;
  std::vector<TextSpan> spans;  // in order, only where something differs from plain text
  std::vector<TextAlignmentSpan> alignments;
};

// Tags: <b> <i> <u> <s> <color=#RRGGBB|name> <size=20|150%|+4|-4|1.5em> <align=left|center|right|justified>
// <br> <sprite="sheet" name="box" color=#RRGGBB>. <#RRGGBB> is short for a colour. An unclosed tag holds to
// the end of the text; a closing tag without an opening one does nothing; anything else in angle brackets is
// text.
RichText ParseRichText(std::string_view source, float size);

}  // namespace Engine
