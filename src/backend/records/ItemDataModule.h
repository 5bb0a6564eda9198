#pragma once
#include <functional>

#include "backend/records/DataModule.h"
#include "core/Engine.h"
#include "core/project/ItemData.h"
#include "engine/render/Texture.h"
#include "engine/scene/Routine.h"

namespace Mokura {

// The item catalogue.
class ItemDataModule : public DataModule {
 public:
  static constexpr const char* LOCAL_COMPONENTS_FOLDER = "UserComponents";
  static constexpr const char* PUBLIC_COMPONENTS_FOLDER = "PublicComponents";
  static constexpr const char* PRIVATE_COMPONENTS_SERVER_FOLDER = "UserComponents/";
  static constexpr const char* PUBLIC_COMPONENTS_SERVER_FOLDER = "PublicComponents/";

  Mokura::ItemData ItemData;

  // After a second, so that a list of pictures doesn't delay what is shown first. Null when there is none.
  static Routine DownloadTextureFromURL(std::string url, std::function<void(TexturePtr)> onFinish);
};

}  // namespace Mokura
