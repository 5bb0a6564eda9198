/*
 * Shows a long text in a scroll view with labels for just the lines in sight. SetText stores the
 * text, and Split cuts it into byte ranges whose number sets the content's height. OnLateUpdate
 * works out from the scroll position which ranges are visible, and ShowLines puts them on labels
 * that it reuses. The ranges point into text_, so the text must not change without a new split.
 */
#include "devtools/report/LogView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura::DevTools {

namespace {

constexpr float textSize = 12, lineHeight = 17;
constexpr float letterWidth = 6.4f;  // so much that hardly any line is wider

}  // namespace

// A width of 330 gives 330 / 6.4 = 51 columns, rounded down. The minimum of 20 matters while the
// frame has no size yet: with 0 columns Split would never get past a line.
size_t LogView::ColumnsThatFit() const { return size_t(std::max(Frame().Size().x / letterWidth, 20.0f)); }

void LogView::SetText(std::string text) {
  text_ = std::move(text);
  Split();
  GetComponent<ScrollView>()->SetVerticalPosition(0);
}

// Lines are broken after so many letters as surely fit.
void LogView::Split() {
  columns_ = ColumnsThatFit();
  lines_.clear();
  for (size_t start = 0; start < text_.size();) {
    // Without a further line break, find returns the largest size_t; min makes that the text's
    // size, and next then lies beyond it and ends the loop.
    const size_t next = std::min(text_.find('\n', start), text_.size()) + 1;
    size_t end = next - 1;
    while (end > start && text_[end - 1] == ' ') --end;
    // Runs at least once, so that an empty line keeps its place. With 20 columns, 45 plain letters
    // become pieces of 20, 20 and 5.
    do {
      size_t length = std::min(end - start, columns_);
      while (length < end - start && (text_[start + length] & 0xC0) == 0x80) ++length;  // within a letter
      lines_.push_back({start, length});
      start += length;
    } while (start < end);
    start = next;
  }
  GetComponent<ScrollView>()->content->SetSizeDelta({0, float(lines_.size()) * lineHeight});
  isChanged_ = true;
}

void LogView::OnLateUpdate() {
  if (ColumnsThatFit() != columns_ && !text_.empty()) Split();
  float top = std::max(GetComponent<ScrollView>()->content->AnchoredPosition().y, 0.0f);
  size_t first = std::min(size_t(top / lineHeight), lines_.size());
  // One more than fits, since the top line may be half out of sight: a height of 170 holds 10
  // lines but can touch 11.
  size_t count = std::min(size_t(std::ceil(Frame().Size().y / lineHeight)) + 1, lines_.size() - first);
  // The exchange stands first so that the mark is cleared whatever the comparisons say.
  if (!std::exchange(isChanged_, false) && first == first_ && count == count_) return;
  ShowLines(first, count);
}

void LogView::ShowLines(size_t first, size_t count) {
  first_ = first;
  count_ = count;
  while (labels_.size() < count) {
    labels_.emplace_back(
        Instantiate(lineTemplate->Owner(), lineTemplate->Owner().Parent()).GetComponent<Label>());
  }
  for (size_t i = 0; i < labels_.size(); ++i) {
    labels_[i]->Owner().SetActive(i < count);
    if (i >= count) continue;
    auto [start, length] = lines_[first + i];
    labels_[i]->text = text_.substr(start, length);
    labels_[i]->Frame().SetAnchoredPosition({0, -float(first + i) * lineHeight});
  }
}

std::string LogView::ShownText() const {
  std::string text;
  for (size_t i = 0; i < count_; ++i) text += labels_[i]->text + "\n";
  return text;
}

LogView& AddLogView(SceneObject& parent) {
  ScrollView& view = AddScrollView(parent, "Log");
  // ShowLines positions the labels and Split sets the content's height; a layout or a fitted size
  // would undo both.
  Destroy(*view.content->GetComponent<VerticalLayout>());
  view.content->FitContent(false, false);
  Label& line = AddLabel(*view.content, "", TextLook::Small);
  line.size = textSize;
  line.color = CurrentTheme().text;
  line.wraps = false;
  line.isRich = false;
  line.Frame().Dock(Edge::Top, lineHeight).SetPivot(Anchor::TopLeft);
  line.Owner().SetActive(false);
  return view.Owner().AddComponent<LogView>([&](LogView& log) { log.lineTemplate = line; });
}

}  // namespace Mokura::DevTools
