#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Geometry.h"
#include "engine/render/Overlay.h"

namespace Engine {

enum class TextAlignment { Left, Center, Right, Justified };  // right-to-left paragraphs swap left and right
enum class TextOverflow { Visible, Ellipsis, Clip };

struct TextStyle {
  std::string font;       // a name that Fonts knows; empty: the default font
  float size = 16;        // of the em, in the caller's units
  float lineSpacing = 1;  // times the font's own distance between lines
  TextAlignment alignment = TextAlignment::Left;
  TextOverflow overflow = TextOverflow::Visible;
  bool wraps = true;        // at the box's width
  bool isRich = true;       // tags are obeyed; see RichText.h; off, the text is shown as it stands
  bool hasOneSize = false;  // but not those for the letters' size

  bool operator==(const TextStyle&) const = default;
};

struct TextLine {
  Rect area;
  float baseline = 0;         // its y
  size_t begin = 0, end = 0;  // in Text()
  bool isRightToLeft = false;
};

// Where a text is drawn in an overlay list.
struct TextPlacement {
  Matrix4 toList{1};  // from the text's space to the list's
  // Of the list, on the screen: glyphs are made for that size and set on whole pixels.
  float pixelsPerUnit = 1;
  Color color = Color::White;  // of all that has no colour tag; its alpha fades everything
  std::optional<Rect> clip;    // in the list's space
  std::optional<Rect> sight;   // the same; what lies outside of it may be left out of long texts
};

// A laid-out text. Its space: (0, 0) is the top left corner of the box it was laid out in, y grows upwards,
// so everything lies below 0. Indices are byte positions in Text(), always between whole characters. Needs no
// graphics card. Unchanging and shared: asking again for the same text is cheap. Main thread only.
class TextLayout {
 public:
  // A width or height of 0 is unlimited. An ellipsis needs a width, and more than one line with it a height.
  static std::shared_ptr<const TextLayout> Of(std::string_view text, const TextStyle& style,
                                              Vec2 box = {0, 0});
  ~TextLayout();
  TextLayout(const TextLayout&) = delete;

  const std::string& Text() const;             // as shown: without tags
  Vec2 Size() const;                           // of the text itself, whatever the box: the preferred size
  const std::vector<TextLine>& Lines() const;  // at least one, also for an empty text
  bool IsShortened() const;                    // there is an ellipsis

  // For text inputs. Steps go from character to character as a reader counts them, not code points.
  // The end of a wrapped line is the start of the next one: `isAtEnd` means the upper one.
  Rect CaretAt(size_t index, bool isAtEnd = false) const;   // of width 0
  size_t LineAt(size_t index, bool isAtEnd = false) const;  // the number of the caret's line
  size_t IndexAt(Vec2 point) const;                         // the nearest place for the caret
  size_t NextIndex(size_t index) const;
  size_t PreviousIndex(size_t index) const;
  size_t BackspaceIndex(size_t index) const;  // some scripts lose one sign of a character at a time
  size_t NextWord(size_t index) const;        // the end of this or the next word
  size_t PreviousWord(size_t index) const;    // the start of this or the previous word
  std::vector<Rect> SelectionAreas(size_t begin, size_t end) const;

  // Adds the text to the list, to its last batch where that fits. All texts share few textures. False: parts
  // out of sight were left out.
  bool AppendTo(OverlayList& list, const TextPlacement& placement) const;

  struct Content;  // the glyphs, for 3D texts; see TextContent.h
  const Content& GetContent() const { return *content_; }

 private:
  explicit TextLayout(std::unique_ptr<Content> content);
  std::unique_ptr<Content> content_;
};

using TextLayoutPtr = std::shared_ptr<const TextLayout>;

}  // namespace Engine
