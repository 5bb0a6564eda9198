#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "devtools/report/LogView.h"
#include "engine/base/Bytes.h"
#include "engine/ui/Button.h"

namespace Mokura::DevTools {

// Keeps every line of the log from its start on, and saves them together with a picture of the screen.
class ReportTool final : public UIComponent {
 public:
  Wired<SceneObject> reportWindow{"reportWindow"};
  Wired<LogView> reportText{"reportText"};
  Wired<Button> saveButton{"saveButton"}, closeButton{"closeButton"};

  void ShowReport();  // once a picture has been taken
  void HideReport() { reportWindow->SetActive(false); }
  void ExportReport();  // asks where to
  std::string GetLog() const;

  // Throws std::invalid_argument, with the name of what is missing.
  static std::string CombinePaths(const char* first, const std::vector<std::string>* others);

  void OnComponentCreated() override;
  void OnComponentDestroyed() override;
  void OnLateUpdate() override;

 private:
  struct Log;
  Routine Capture();
  Routine Save();

  PerLife<std::shared_ptr<Log>> log_;
  PerLife<int> hook_;
  Bytes screenCapFile_;  // a PNG file; empty before the first picture
  bool capturing_ = false;
};

// The template "Widgets/ReportTool".
void BuildReportTool(SceneObject& root);

}  // namespace Mokura::DevTools
