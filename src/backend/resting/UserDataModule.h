#pragma once
#include "backend/records/DataModule.h"
#include "backend/records/UserInfo.h"

namespace Mokura {

// Who is signed in. The app has nobody sign in by itself (the web page does), so there is none yet.
class UserDataModule : public DataModule {
 public:
  UserInfo CurrentUserInfo;

  void Initialize() override { CurrentUserInfo = {}; }
  // Push messages are not offered here.
  void SetMessagingToken(const std::string&) {}
  void SaveMessagingToken(const std::string&) {}
  void RemoveMessagingToken(const std::string&) {}
};

}  // namespace Mokura
