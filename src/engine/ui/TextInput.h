#pragma once
#include <string>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextEdit.h"

namespace Engine {

enum class LineType {
  SingleLine,        // Return ends the editing
  MultiLineSubmit,   // wraps; Return ends the editing
  MultiLineNewLine,  // Return begins a new line
};

// A text that people write. Changes are reported, also those made from code.
class TextInput final : public Control, public DragHandler {
 public:
  Signal<const std::string&> ValueChanged;
  Signal<const std::string&> Submitted;             // by Return
  Signal<const std::string&> EndEdit;               // after Submitted, or when the focus goes
  Signal<const std::string&> Selected, Deselected;  // it got or lost the focus
  CallbackList OnValueChanged, OnEndEdit;           // calls wired by a template's builder

  Ref<Label> textLabel;    // in a rectangle that clips it
  Ref<Label> placeholder;  // seen while there is no text
  LineType lineType = LineType::SingleLine;
  bool readOnly = false;

  const std::string& Text() const { return edit_.Text(); }
  void SetText(const std::string& text) { Set(text, true); }
  void SetTextQuietly(const std::string& text) { Set(text, false); }
  void SetContentType(ContentType type);
  void SetCharacterLimit(int limit) { edit_.characterLimit = limit; }

  void SelectAll();
  void MoveToEnd();

  void HandlePointerDown(PointerEvent& event) override;
  void HandleDragBegin(PointerEvent& event) override;
  void HandleDrag(PointerEvent& event) override;
  bool HandleKey(const KeyPress& press) override;
  bool TakesKeys() const override { return true; }
  Rect Caret() const override;
  void OnFocusChange(bool hasFocus, bool isByKey) override;

  void OnFirstFrame() override { Show(); }
  void OnComponentDisabled() override;
  void OnLateUpdate() override;

 private:
  friend class TextCursor;

  void MakeCursor();
  void Set(const std::string& text, bool doesReport);
  void Report();
  void Show(bool isAtLineEnd = false);
  void FollowCaret();
  size_t PlaceAt(Vec2 screenPoint) const;
  bool MoveByKey(const KeyPress& press);
  bool EraseByKey(const KeyPress& press);
  bool UseClipboard(const KeyPress& press);
  void Type(const std::string& text);
  void Finish(bool isSubmitted);
  void CancelEditing();

  TextEdit edit_;
  Ref<Graphic> cursor_;
  bool isAtLineEnd_ = false;  // the caret, behind the last letter of a wrapped line
  std::string composition_;   // not typed yet
  std::string before_;        // what Escape brings back
  PerLife<bool> isEditing_;
  double lastPress_ = -1, caretSince_ = 0;
  Vec2 room_{0};  // for which the text was last moved
};

}  // namespace Engine
