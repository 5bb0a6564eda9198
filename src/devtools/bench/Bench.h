#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura::DevTools {

class Bench;

// What the developers' tools are tried out with. Its builder makes all that the tool needs below an object of
// its own, when it is first chosen.
struct BenchTool {
  const char* name;
  const char* help;  // what to press, and what happens
  void (*build)(Bench& bench, SceneObject& tool);
  bool worksAtStart = false;  // each choice is a new start
};

// Shows the tools as a list and lets one of them work at a time, since many use the same keys.
class Bench final : public UIComponent {
 public:
  Wired<SceneObject> blocks{"blocks"};  // to work on
  Wired<Canvas> canvas{"canvas"};
  Wired<VerticalLayout> list{"list"};       // of the tools
  Wired<SceneObject> controls{"controls"};  // each tool's own are in a column of their own
  Wired<Label> help{"help"}, log{"log"};
  std::vector<BenchTool> tools;

  void Choose(size_t index);
  // For the tool that is being built.
  VerticalLayout& Controls() { return *choices_[chosen_].controls; }
  SceneObject* ToolObject(size_t index) const { return choices_[index].object.Get(); }
  void Leave();

  void OnFirstFrame() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table) { table.Add("Leave", &Bench::Leave); }

 private:
  struct Choice {
    Ref<Button> button;
    Ref<SceneObject> object;
    Ref<VerticalLayout> controls;
  };
  struct Lines;  // that the log has got since the last frame

  std::vector<Choice> choices_;
  size_t chosen_ = 0;
  PerLife<std::shared_ptr<Lines>> lines_;
  std::vector<std::string> shown_;
};

}  // namespace Mokura::DevTools
