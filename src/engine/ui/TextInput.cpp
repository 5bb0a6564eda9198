/*
 * Connects a TextEdit, which holds the text and its rules, with a label, the keyboard, the
 * pointer, the clipboard and the focus. Getting the focus begins the editing; losing it, Return or
 * being disabled ends it through Finish. Whatever alters text, caret or composition calls Show,
 * which fills the label and moves it until the caret is seen, and only then are changes reported.
 * The label's layout counts places in the shown text, so they pass through ToShown and FromShown
 * on the way. TextCursor reads the input's state and draws caret, selection and composition.
 */
#include "engine/ui/TextInput.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Clipboard.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextCursor.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UIPainter.h"

namespace Engine {

namespace {

constexpr double DoublePressSeconds = 0.35;
constexpr double BlinkSeconds = 0.53;
// FollowCaret counts it in, so that a caret behind the last letter still fits into the window.
constexpr float CaretWidth = 2;

}  // namespace

// Below the text, since the selection is drawn with it, and in the same place.
void TextInput::MakeCursor() {
  const SceneObject& text = textLabel->Owner();
  SceneObject& object = CreateObject("Cursor", text.Parent());
  object.SetLayer(text.GetLayer());
  object.SetSiblingIndex(text.SiblingIndex());
  const UIRect& frame = textLabel->Frame();
  auto& place = object.AddComponent<UIRect>();
  // The position isn't copied here: FollowCaret sets it each time it moves the text.
  place.SetAnchors(frame.AnchorMin(), frame.AnchorMax());
  place.SetPivot(frame.Pivot());
  place.SetSizeDelta(frame.SizeDelta());
  auto& cursor = object.AddComponent<TextCursor>();
  cursor.input = *this;
  cursor_ = cursor;
}

void TextInput::OnComponentDisabled() {
  Control::OnComponentDisabled();
  if (*isEditing_) Finish(false);
}

// The text that is already there isn't filtered again; the new rules hold from the next change on.
// Show is needed since dots may come or go.
void TextInput::SetContentType(ContentType type) {
  edit_.contentType = type;
  Show();
}

void TextInput::Set(const std::string& text, bool doesReport) {
  std::string old = edit_.Text();
  // lineType can be set at any time without notice, so it is passed on before each change of the
  // text, here and in Type.
  edit_.isMultiLine = lineType == LineType::MultiLineNewLine;
  edit_.SetText(text);
  Show();
  // Compares what was let in, not what was asked for: letters set into an empty number field
  // report nothing.
  if (doesReport && edit_.Text() != old) Report();
}

void TextInput::Report() {
  Ref<TextInput> self(this);  // a listener may destroy it
  // Listeners get a copy, which stays as it is when one of them changes the text.
  ValueChanged.Raise(std::string(Text()));
  if (self) OnValueChanged.Invoke(Text());
}

void TextInput::SelectAll() {
  edit_.Select(0, Text().size());
  Show();
}

void TextInput::MoveToEnd() {
  edit_.MoveCaret(Text().size());
  Show();
}

// The label shows what is typed and, at the caret, what an input method is composing.
void TextInput::Show(bool isAtLineEnd) {
  isAtLineEnd_ = isAtLineEnd;
  // Starts the blinking anew, so the caret is lit right after each key or press.
  caretSince_ = Owner().GetApp().Time().RealNow();
  if (placeholder) placeholder->SetEnabled(Text().empty() && composition_.empty());
  if (!textLabel) return;
  textLabel->isRich = false;
  textLabel->wraps = lineType != LineType::SingleLine;
  if (lineType != LineType::SingleLine) textLabel->verticalAlignment = VerticalAlignment::Top;
  // Because the composition is part of the label's text but not of edit_, whoever looks for the
  // drawn caret has to add its length.
  textLabel->text = edit_.Shown().insert(edit_.ToShown(edit_.Caret()), composition_);
  FollowCaret();
}

// Moves the text in its rectangle so that the caret is seen.
void TextInput::FollowCaret() {
  UIRect& frame = textLabel->Frame();
  const UIRect* window = textLabel->Owner().Parent()->GetComponent<UIRect>();
  if (!window) return;
  // While editing, it starts from the present shift, so the text stays where it is as long as the
  // caret is in view. Otherwise it goes back to its beginning.
  Vec2 shift = *isEditing_ ? frame.AnchoredPosition() : Vec2(0);
  auto layout = textLabel->Layout();
  Rect caret = layout->CaretAt(edit_.ToShown(edit_.Caret()) + composition_.size(), isAtLineEnd_);
  Vec2 corner = textLabel->TopLeft(*layout) - frame.Area().Min();
  Vec2 low = corner + caret.Min(), high = corner + caret.Max() + Vec2(CaretWidth, 0), room = window->Size();
  Vec2 textSize = layout->Size() + Vec2(CaretWidth, 0);
  room_ = room;
  for (int axis : {0, 1}) {
    bool isAlongLine = axis == 0;
    // A single line moves only sideways, several lines only up and down, and neither when the text
    // fits.
    if (isAlongLine != (lineType == LineType::SingleLine) || textSize[axis] <= room[axis]) {
      shift[axis] = 0;
      continue;
    }
    if (!*isEditing_) continue;
    // In a window 100 wide, a caret ending at 130 gives a shift of -30. If it then goes back to
    // 10, it would stand at -20, so the next line makes the shift -10.
    if (high[axis] + shift[axis] > room[axis]) shift[axis] = room[axis] - high[axis];
    if (low[axis] + shift[axis] < 0) shift[axis] = -low[axis];
  }
  frame.SetAnchoredPosition(glm::round(shift));
  if (cursor_) cursor_->Frame().SetAnchoredPosition(frame.AnchoredPosition());
}

size_t TextInput::PlaceAt(Vec2 screenPoint) const {
  if (!textLabel) return 0;
  auto layout = textLabel->Layout();
  Vec2 point = textLabel->Frame().FromScreen(screenPoint) - textLabel->TopLeft(*layout);
  return edit_.FromShown(layout->IndexAt(point));
}

void TextInput::HandlePointerDown(PointerEvent& event) {
  Control::HandlePointerDown(event);
  if (!IsInteractable()) return;
  double now = GetApp().Time().RealNow();
  size_t place = PlaceAt(event.position);
  const double formerPress = std::exchange(lastPress_, now);
  // Finish sets lastPress_ to -1, so a negative time means the first press of this editing.
  if (formerPress < 0 && edit_.contentType == ContentType::DecimalNumber) {
    edit_.Select(0, Text().size());  // who enters a number mostly wants another one
  } else if (now - formerPress < DoublePressSeconds && textLabel) {
    auto layout = textLabel->Layout();
    // Forward to the end of a word first and back from there, so that both ends are searched from
    // one place.
    size_t end = layout->NextWord(edit_.ToShown(place));
    edit_.Select(edit_.FromShown(layout->PreviousWord(end)), edit_.FromShown(end));
  } else {
    edit_.MoveCaret(place);
  }
  Show();
}

// Along the line it selects; across, it moves the form around, unless there are lines to select.
void TextInput::HandleDragBegin(PointerEvent& event) {
  Vec2 moved = glm::abs(event.position - event.pressPosition);
  if (moved.x >= moved.y || (lineType != LineType::SingleLine && !Text().empty())) return;
  ScrollView* form = ScrollView::Around(Owner(), 1);
  if (!form) return;
  // The focus goes before the drag does, so the editing is over when the form begins to move.
  GetApp().Service<EventSystem>().SetFocus(nullptr);
  event.HandDragTo(form->Owner());
}

void TextInput::HandleDrag(PointerEvent& event) {
  if (!*isEditing_) return;
  // The anchor stays where the press put it, and the selection grows from there.
  edit_.MoveCaret(PlaceAt(event.position), true);
  Show();
}

void TextInput::OnFocusChange(bool hasFocus, bool isByKey) {
  ShowRing(hasFocus);
  if (!hasFocus) {
    // Comes before Deselected, whose listeners thus get the finished text, with exponents written
    // out.
    Finish(false);
    return Deselected.Raise(std::string(Text()));
  }
  if (textLabel && !cursor_) MakeCursor();
  *isEditing_ = true;
  // Has to be kept before anything is typed, as CancelEditing sets it again.
  before_ = Text();
  // Moving the caret to where it is drops a selection left from before.
  if (isByKey) edit_.MoveCaret(edit_.Caret());  // several lines are too much to lose by the next key
  // Needs isEditing_ to be set already, or FollowCaret would show the beginning instead of the
  // caret.
  Show();
  if (isByKey && lineType != LineType::MultiLineNewLine) SelectAll();  // ready to be written over
  Selected.Raise(std::string(Text()));
}

void TextInput::Finish(bool isSubmitted) {
  // Taking the focus away below leads back here through OnFocusChange. The flag is already down
  // then, so EndEdit is raised once for each editing.
  if (!std::exchange(*isEditing_, false)) return;
  composition_.clear();
  lastPress_ = -1;
  if (!App::IsRunning()) return;  // nobody waits for it any more
  const std::string typed = Text();
  edit_.Finish();
  Show();
  Ref<TextInput> self(this);
  // A number may have been rewritten, 1.5e3 to 1500, which is a change like any other.
  if (Text() != typed) Report();
  if (isSubmitted) Submitted.Raise(std::string(Text()));
  if (self) EndEdit.Raise(std::string(Text()));
  if (self) OnEndEdit.Invoke(Text());
  // If a listener has already moved the focus elsewhere, it stays there.
  if (self && isSubmitted && HasFocus()) GetApp().Service<EventSystem>().SetFocus(nullptr);
}

// Going back is reported as a change if the text differs. Losing the focus then raises EndEdit,
// but not Submitted.
void TextInput::CancelEditing() {
  SetText(before_);
  GetApp().Service<EventSystem>().SetFocus(nullptr);
}

// Only Tab is left to others; any other key counts as used, even if it does nothing here. The
// order matters: copying and moving come before the test for readOnly, so they work in a text that
// can't be changed.
bool TextInput::HandleKey(const KeyPress& press) {
  if (press.key == "Tab") return false;
  if (press.key == "Escape") {
    // Several lines are too much to lose by a key.
    bool isLong = lineType == LineType::MultiLineNewLine;
    isLong ? GetApp().Service<EventSystem>().SetFocus(nullptr) : CancelEditing();
    return true;
  }
  if (press.control && UseClipboard(press)) return true;
  if (MoveByKey(press)) return true;
  if (readOnly) return true;
  if (press.key == "Return" || press.key == "KP_Enter") {
    if (lineType == LineType::MultiLineNewLine) {
      Type("\n");
    } else {
      Finish(true);
    }
  } else if (!EraseByKey(press) && !press.text.empty()) {
    Type(press.text);
  }
  return true;
}

// An empty text just erases the selection, which is how cutting works.
void TextInput::Type(const std::string& text) {
  std::string old = Text();
  edit_.isMultiLine = lineType == LineType::MultiLineNewLine;
  edit_.Insert(text);
  Show();
  // Writing a letter over the same selected letter changes nothing and isn't reported.
  if (Text() != old) Report();
}

bool TextInput::EraseByKey(const KeyPress& press) {
  bool isBackwards = press.key == "BackSpace";
  if ((!isBackwards && press.key != "Delete") || !textLabel) return false;
  size_t begin = edit_.SelectionBegin(), end = edit_.SelectionEnd();
  // A selection is erased as it is, with or without Control. Otherwise the layout finds the other
  // end: in a password, Backspace at shown place 6 leads to 3, which is one character back.
  if (!edit_.HasSelection()) {
    auto layout = textLabel->Layout();
    size_t place = edit_.ToShown(edit_.Caret());
    if (isBackwards) {
      begin = edit_.FromShown(press.control ? layout->PreviousWord(place) : layout->BackspaceIndex(place));
    } else {
      end = edit_.FromShown(press.control ? layout->NextWord(place) : layout->NextIndex(place));
    }
  }
  // At the edge of the text there is nothing to erase, but the key is still used up.
  if (begin == end) return true;
  edit_.Erase(begin, end);
  Show();
  Report();
  return true;
}

bool TextInput::MoveByKey(const KeyPress& press) {
  if (!textLabel) return false;
  auto layout = textLabel->Layout();
  size_t place = edit_.ToShown(edit_.Caret());
  // Looks one caret height above or below the middle of the caret. The y axis points up, so -1 is
  // the line above.
  auto lineStep = [&](float lines) {
    Rect caret = layout->CaretAt(place, isAtLineEnd_);
    return layout->IndexAt({caret.x, caret.Center().y - lines * caret.height});
  };
  const size_t line = layout->LineAt(place, isAtLineEnd_);
  bool isAtLineEnd = false;
  if (press.key == "Left" || press.key == "Right") {
    // In a line that runs from right to left, Left leads forward.
    const bool isForward = (press.key == "Right") != layout->Lines()[line].isRightToLeft;
    // Without Shift, an arrow key first only leaves the selection, at the end it points to.
    if (edit_.HasSelection() && !press.shift)
      place = edit_.ToShown(isForward ? edit_.SelectionEnd() : edit_.SelectionBegin());
    else if (isForward)
      place = press.control ? layout->NextWord(place) : layout->NextIndex(place);
    else
      place = press.control ? layout->PreviousWord(place) : layout->PreviousIndex(place);
  } else if (press.key == "Home") {
    place = press.control ? 0 : layout->Lines()[line].begin;
  } else if (press.key == "End") {
    place = press.control ? layout->Text().size() : layout->Lines()[line].end;
    // The end of a wrapped line and the beginning of the next can be the same place; this flag
    // tells on which of the two lines the caret is drawn.
    isAtLineEnd = true;
    // What is written there stays on the line: it goes before the space at which the line is wrapped.
    const bool isWrapped = !press.control && layout->LineAt(place) > line;
    if (isWrapped && !press.shift && layout->Text()[place - 1] == ' ') place = layout->PreviousIndex(place);
  } else if (press.key == "Up") {
    place = lineType == LineType::SingleLine ? 0 : lineStep(-1);
  } else if (press.key == "Down") {
    place = lineType == LineType::SingleLine ? layout->Text().size() : lineStep(1);
  } else {
    return false;
  }
  // With Shift the anchor stays, so the selection is extended.
  edit_.MoveCaret(edit_.FromShown(place), press.shift);
  Show(isAtLineEnd);
  return true;
}

bool TextInput::UseClipboard(const KeyPress& press) {
  auto& clipboard = GetApp().Service<Clipboard>();
  if (press.key == "a") {
    SelectAll();
  } else if (press.key == "c" || press.key == "x") {
    // Hidden text never reaches the clipboard, though the key counts as used.
    if (!edit_.HasSelection() || edit_.IsHidden()) return true;
    clipboard.SetText(edit_.SelectedText());
    if (press.key == "x" && !readOnly) Type("");
  } else if (press.key == "v") {
    if (!readOnly) Type(clipboard.Text());
  } else {
    // Other keys with Control go back to HandleKey, which needs them for moving and erasing by
    // words.
    return false;
  }
  return true;
}

void TextInput::OnLateUpdate() {
  if (!*isEditing_) return;
  auto* window = textLabel ? textLabel->Owner().Parent()->GetComponent<UIRect>() : nullptr;
  // Calls FollowCaret rather than Show, so that a window changing its size doesn't restart the
  // blinking.
  if (window && window->Size() != room_) FollowCaret();
  const std::string& composed = GetApp().Service<Input>().Composition();
  // Without this return, Show would run in each frame and the caret would never go dark.
  if (composed == composition_ || readOnly) return;
  composition_ = composed;
  Show();
}

Rect TextInput::Caret() const {
  if (!textLabel) return {};
  auto layout = textLabel->Layout();
  // Leaves out the length of the composition, so this is where the composing begins, not where the
  // caret is drawn.
  Rect caret = layout->CaretAt(edit_.ToShown(edit_.Caret()), isAtLineEnd_);
  const UIRect& frame = textLabel->Frame();
  const Canvas* canvas = frame.FindCanvas();
  Vec2 corner = textLabel->TopLeft(*layout);
  auto toScreen = [&](Vec2 point) {
    Vec3 world = frame.Owner().ToWorld(Vec3(corner + point, 0));
    return canvas ? canvas->ToScreen(world) : Vec2(world);
  };
  Vec2 min = toScreen(caret.Min()), max = toScreen(caret.Max());
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Graphic::Change TextCursor::TakeOwnChange() {
  Look now;
  if (input && *input->isEditing_ && input->textLabel) {
    const TextEdit& edit = input->edit_;
    double since = GetApp().Time().RealNow() - input->caretSince_;
    now = {edit.SelectionBegin(),
           edit.SelectionEnd(),
           edit.Caret(),
           input->textLabel->text,
           std::fmod(since, 2 * BlinkSeconds) < BlinkSeconds,
           input->isAtLineEnd_};
  }
  bool isOther = !(now == seen_);
  seen_ = std::move(now);
  return {isOther, false};
}

void TextCursor::Draw(UIPainter& painter, Rect) const {
  if (!input || !*input->isEditing_ || !input->textLabel) return;
  const Theme& theme = CurrentTheme();
  const TextEdit& edit = input->edit_;
  auto layout = input->textLabel->Layout();
  Vec2 corner = input->textLabel->TopLeft(*layout);
  auto box = [&](Rect area, Color color) {
    painter.Box({corner.x + area.x, corner.y + area.y, area.width, area.height}, color);
  };
  size_t composed = input->composition_.size();
  // Behind the composition, so caret - composed below is where it begins.
  size_t caret = edit.ToShown(edit.Caret()) + composed;
  if (edit.HasSelection()) {
    size_t begin = edit.ToShown(edit.SelectionBegin()), end = edit.ToShown(edit.SelectionEnd());
    for (Rect area : layout->SelectionAreas(begin, end)) box(area, theme.accent.WithAlpha(0.25f));
  }
  if (composed > 0) {
    for (Rect area : layout->SelectionAreas(caret - composed, caret)) {
      // A thin line along the lower edge, since y points up.
      box({area.x, area.y, area.width, 1.5f}, theme.accent);
    }
  }
  // Uses the state that TakeOwnChange compared, not the clock, so that what is drawn matches what
  // was noticed. A selection takes the caret's place.
  if (!seen_.isLit || edit.HasSelection()) return;
  Rect at = layout->CaretAt(caret, input->isAtLineEnd_);
  box({at.x, at.y, CaretWidth, at.height}, theme.accent);
}

}  // namespace Engine
