#pragma once
#include <map>
#include <string>
#include <vector>

#include "backend/records/RoomDB.h"
#include "backend/records/UserInfo.h"

// What the servers answer, as JSON. Most replies are a BaseResponse whose `results` has a type of its own.
namespace Mokura {

struct BaseResponse {
  bool isError = false;
  std::string errorCode, errorMessage, errorCustomMessage;
  int code = 0;
  std::string results;
  bool success = false;
  RECORD_FIELDS(isError, errorCode, errorMessage, errorCustomMessage, code, results, success)
};

// --- Sign-in and users

struct UserProfile : BaseResponse {
  std::string AuthID, Name, Username, ProfilePictureURL;
  RECORD_FIELDS_AFTER(BaseResponse, AuthID, Name, Username, ProfilePictureURL)

  void ConvertFromUserInfo(const UserInfo& info) {
    AuthID = info.AuthID;
    Name = info.Name;
    Username = info.Username;
    ProfilePictureURL = info.ProfilePictureURL;
  }
};

struct UserProfileResults : BaseResponse {
  UserProfile results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

// --- Uploads and downloads

struct SignedPolicyResponse {
  std::string url;
  std::map<std::string, std::string> fields;
  RECORD_FIELDS(url, fields)
};

struct SignedUrlResponse {
  SignedPolicyResponse result;
  RECORD_FIELDS(result)
};

}  // namespace Mokura
