#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

namespace Mokura::DevTools {

// On a scroll view: a long log, of which only the lines in sight are laid out.
class LogView final : public UIComponent {
 public:
  Wired<Label> lineTemplate{"lineTemplate"};  // in the view's content, which has no layout

  void SetText(std::string text);  // and scrolls to its end
  size_t LineCount() const { return lines_.size(); }
  std::string ShownText() const;

  void OnLateUpdate() override;

 private:
  size_t ColumnsThatFit() const;
  void Split();
  void ShowLines(size_t first, size_t count);

  std::string text_;
  struct Line {  // as it is shown
    size_t start, length;
  };
  std::vector<Line> lines_;
  size_t columns_ = 0;  // for which the text was split
  std::vector<Ref<Label>> labels_;
  size_t first_ = 0, count_ = 0;
  bool isChanged_ = false;
};

// As high as its layout lets it.
LogView& AddLogView(SceneObject& parent);

}  // namespace Mokura::DevTools
