#pragma once
#include <string>

#include "core/Engine.h"
#include "core/utilities/TextArguments.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Mokura::Web {

class IHostApp;

// Runs the app scene "NativeBridge": does what the host app asks for when that has started this app, and
// hands back to it when the user returns.
class NativeBridgeScene final : public Component {
 public:
  Wired<Label> textNativeData{"textNativeData"};  // what the host app sent
  Ref<Button> closeButton;

  void StartActivity();
  void UpdateNativeData();
  void OnCloseButtonPressed();
  void ResetPlayerPrefsSettings();
  void OpenScanner();
  void OnApplicationFocus(bool hasFocus);
  void DestroyAllPersistentObjects();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  IHostApp* Host() const;
  void Scan(const std::string& config);
  void View(const std::string& config);

  bool isFirstTime = true;  // the first change of focus belongs to the start
};

}  // namespace Mokura::Web
