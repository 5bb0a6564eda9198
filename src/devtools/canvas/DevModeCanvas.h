#pragma once
#include "core/Engine.h"
#include "core/state/AppScenes.h"
#include "devtools/report/ReportTool.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::DevTools {

// Among the app's services: adds the developers' canvas when the app was started for them.
class DevModeCanvasSpawner final : public Component {
 public:
  void OnFirstFrame() override;
};

// The tab at the left edge of every screen, and the sheet with the developers' tools that it opens.
class DevModeCanvasController final : public UIComponent {
 public:
  Wired<Button> tab{"tab"}, closeButton{"closeButton"};
  Wired<UIPanel> sheet{"sheet"};
  Wired<SceneObject> veil{"veil"};
  Wired<SceneObject> bundles{"bundles"};  // the row that fetches them
  Wired<Label> bundleProgress{"bundleProgress"};
  Wired<SceneObject> scenes{"scenes"};  // the list of the app scenes, folded at first

  void Open();
  void Close();

  // What the rows do.
  void ShowReport();
  void OpenAddresses() { OpenScene(AppScenes::Addresses); }
  void ShowSettings();
  void FetchBundles();
  void OpenBench() { OpenScene(AppScenes::Bench); }
  void FoldScenes() { scenes->SetActive(!scenes->IsActiveSelf()); }
  void OpenScene(const std::string& name);

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  bool IsAnythingOpen() const;
  void KeepEdgeFree();

  Ref<ReportTool> report_;
};

// The template "DevModeCanvas".
void BuildDevModeCanvas(SceneObject& root);

}  // namespace Mokura::DevTools
