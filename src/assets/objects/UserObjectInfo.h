#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/render/Texture.h"

namespace Mokura {

// A user's object as the object library lists it.
struct UserObjectInfoModel {
  std::string UserId, Id;
  std::string LastUpdated;  // milliseconds since 1970
  std::string MokPath, IconPath;
  std::string Category, Description, Nickname, SlotId, StudioVersion;
  int32_t ByteSize = 0, TrisCount = 0;
  RECORD_FIELDS(UserId, Id, LastUpdated, MokPath, IconPath, Category, Description, Nickname, SlotId,
                StudioVersion, ByteSize, TrisCount)
};
struct UserObjectInfoData {
  std::vector<UserObjectInfoModel> data;
  RECORD_FIELDS(data)
};

// What a button of the library shows of it.
struct UserObjectButtonModel {
  TexturePtr buttonTexture;
  std::string id;
  UserObjectInfoModel userObjectInfoModel;
};

}  // namespace Mokura
