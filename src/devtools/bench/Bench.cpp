/*
 * Lists the tools as buttons, builds a tool when it is first chosen and hides the one before it.
 * `choices_` runs parallel to `tools`, so one index serves both. Log lines take another path: a
 * logger hook collects them under a lock, and OnUpdate() moves them into the label once a frame.
 */
#include "devtools/bench/Bench.h"

#include <mutex>

#include "core/state/AppScenes.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

// The hook keeps a pointer to this object, so it must stay in one place until the destructor has
// removed the hook. Nothing may be logged while `lock` is held, because the hook takes the same
// lock.
struct Bench::Lines {
  std::mutex lock;
  std::vector<std::string> fresh;
  int hook;

  Lines() {
    hook = Logger::AddHook([this](LogLevel, const std::string& line) {
      std::lock_guard guard(lock);
      fresh.push_back(line);
    });
  }
  ~Lines() { Logger::RemoveHook(hook); }
};

void Bench::OnFirstFrame() {
  lines_ = std::make_shared<Lines>();
  for (size_t i = 0; i < tools.size(); ++i) {
    Button& button = AddButton(*list, tools[i].name, ButtonLook::Plain);
    button.Frame().Prefer({-1, 34});
    button.Owner().GetComponentInChildren<Label>()->color = CurrentTheme().text;
    auto& row = *button.GetComponent<HorizontalLayout>();
    row.alignment = Anchor::Left;
    row.padding = {10, 0};
    button.Clicked.Subscribe(*this, [this, i] { Choose(i); });
    choices_.push_back({.button = button});
  }
  if (!tools.empty()) Choose(0);
}

void Bench::Choose(size_t index) {
  // The last tool is put to sleep before anything else, even if it is the one chosen again; it is
  // then woken or rebuilt below.
  Choice& last = choices_[chosen_];
  last.button->GetComponent<RoundedRect>()->color = Color::Clear;
  if (last.object) last.object->SetActive(false);
  if (last.controls) last.controls->Owner().SetActive(false);

  chosen_ = index;
  Choice& choice = choices_[index];
  const BenchTool& tool = tools[index];
  choice.button->GetComponent<RoundedRect>()->color = CurrentTheme().field;
  help->text = tool.help;
  shown_.clear();
  log->text = "";
  if (tool.worksAtStart && choice.object) {
    Destroy(*choice.object);
    Destroy(choice.controls->Owner());
    choice.object = nullptr;
  }
  if (choice.object) {
    choice.object->SetActive(true);
    choice.controls->Owner().SetActive(true);
    return;
  }
  // `chosen_` and the column have to be set before the builder runs, since it reaches its column
  // through Controls().
  choice.controls = AddColumn(*controls, tool.name);
  choice.object = CreateObject(tool.name);
  tool.build(*this, *choice.object);
}

void Bench::OnUpdate() {
  constexpr size_t mostLines = 5, longestLine = 90;
  std::vector<std::string> fresh;
  {
    // Held for the swap only, so that a thread that logs never waits for the layout of the text.
    std::lock_guard guard((*lines_)->lock);
    fresh.swap((*lines_)->fresh);
  }
  if (fresh.empty()) return;
  for (const std::string& line : fresh) shown_.push_back(line.substr(0, longestLine));
  // With 3 lines shown and 4 fresh ones there are 7, and the oldest 2 go.
  if (shown_.size() > mostLines) shown_.erase(shown_.begin(), shown_.end() - mostLines);
  std::string text;
  for (const std::string& line : shown_) text += (text.empty() ? "" : "\n") + line;
  log->text = text;
}

void Bench::Leave() { GetApp().LoadScene(AppScenes::Home); }

}  // namespace Mokura::DevTools
