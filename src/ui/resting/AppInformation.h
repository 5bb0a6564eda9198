#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Label.h"

namespace Mokura {

// What screens show about the app itself, and the pages they lead to.

// Shows the message that tells users of work on the servers.
class MaintenanceStatus : public Component {
 public:
  Wired<Label> statusMaintenance{"statusMaintenance"};

  void OnFirstFrame() override;
};

// On a button: opens the app's page in the store.
class CheckUpdateApp : public Component {
 public:
  void OnFirstFrame() override;
  void OpenAppStore();
};

// Opens an address in the user's browser.
class SetChromeAsDefault : public Component {
 public:
  std::string url;  // empty: the education pages
  void OpenUrlInChrome();
  static void DescribeOperations(OperationTable& table) {
    table.Add("OpenUrlInChrome", &SetChromeAsDefault::OpenUrlInChrome);
  }
};

}  // namespace Mokura
