#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/render/Texture.h"

namespace Mokura {

// The signed-in user.
struct UserInfo {
  std::string AuthID;  // at the sign-in service
  std::string FacebookID;
  std::string Name, Email;
  TexturePtr ProfilePicture;
  std::string Username, Bio;
  bool AgreementPrivacyPolicy = true;
  std::string Level = "Free";
  std::string CoverLink, Website, AssetCategory, ProfilePictureURL;
};

}  // namespace Mokura
