#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Where an app that this one is built into gets in. Its texts come as that app has them.
class LoadViewer final : public Component {
 public:
  // `slamsetting`: how AR looks for surfaces; 2: once it has seen `minimumareascanned` square metres.
  void OpenProject(const std::string& projectID, const std::string& slamsetting,
                   const std::string& minimumareascanned, const std::string& UID);
  void OpenScanScene();

  static void DescribeOperations(OperationTable& table) {
    table.Add("OpenScanScene", &LoadViewer::OpenScanScene);
  }
};

}  // namespace Mokura
