#pragma once
#include <string>

#include "core/project/PmokLoader.h"

namespace Mokura {

// The viewer's project loader, for what lies below it: a component of the viewer's app scene.
class IEditorManager {
 public:
  using PMOKDataPtr = PmokLoader::PMOKDataPtr;

  bool loadingData = false;  // whoever starts a load sets it, the loader clears it at the end

  virtual ~IEditorManager() = default;
  virtual void LoadGame(const std::string& roomId) = 0;
  virtual void OnLoadData(const std::string& roomID, PMOKDataPtr data) = 0;  // a file that was read already
};

}  // namespace Mokura
