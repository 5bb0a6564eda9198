#pragma once
#include <string>

#include "core/Engine.h"
#include "core/state/AppScenes.h"
#include "engine/ui/Label.h"

namespace Mokura {

// The first thing on the screen: sets the app up for this device, shows its version and goes on to the home
// screen.
class Splashscreen final : public Component {
 public:
  Wired<Label> appVersion{"appVersion"};
  std::string nextScene = AppScenes::Home;

  void SetVersion();
  void NextScene();
  void Disagree();  // quits

  static void DescribeOperations(OperationTable& table) { table.Add("Disagree", &Splashscreen::Disagree); }
  void OnComponentCreated() override;
  void OnFirstFrame() override;

 private:
  void SetLogLevel();
  void SetOrientations();
  Routine IECheckProcess();
};

}  // namespace Mokura
