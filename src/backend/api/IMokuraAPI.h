#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "backend/api/ApiResponses.h"

namespace Mokura {

enum class APIEnvironment {
  PRODUCTION,
  LOCAL_PRODUCTION,
  LOCAL_DEV,
  DEV,
  V2_DEV,
  V2_PRODUCTION,
  V2_LOCAL_DEV,
  V2_LOCAL_PRODUCTION
};
enum class RequestContentType { NONE, JSON, OCTET_STREAM };

// The client of the site's REST API and of the cloud functions. Each operation with callbacks calls exactly
// one of them, once, unless it says otherwise; callbacks may be absent.
class IMokuraAPI {
 public:
  using OnText = std::function<void(const std::string&)>;
  using Header = std::map<std::string, std::string>;

  virtual ~IMokuraAPI() = default;

  virtual std::string GetBackendUrl() = 0;                               // of the cloud functions
  virtual std::string GetDjangoBaseUrl() = 0;                            // of the site; ends in "/"
  virtual void Logout(const std::function<void()>& logoutResponse) = 0;  // silent while nobody is signed in
  // Not offered here: throws NotImplementedError.
  virtual void CheckMokFileExist(const std::string& mokPath, const std::function<void()>& onSuccess,
                                 const OnText& onError) = 0;

  virtual void SetToken(const std::string& authBearer) = 0;  // the whole "Authorization" value
  virtual std::string GetToken() = 0;
  virtual Header& GetHeader(RequestContentType contentType) = 0;  // one for all: good until the next call

  // What a short link leads to.
  virtual void GetProjectURL(const std::string& shortURL, const OnText& onSuccess, const OnText& onError) = 0;

  virtual void SetEnvironment(APIEnvironment environment) = 0;
  virtual APIEnvironment GetEnvironment() = 0;

  virtual UserProfile GetCurrentLoggedInUserProfile() = 0;
  // A signed address of a stored file, in `results`.
  virtual void GetDownloadUrl(const std::string& filename, const std::string& uid,
                              const std::function<void(const BaseResponse&)>& onSuccess,
                              const OnText& onError) = 0;
  virtual void SearchUser(const std::string& query,
                          const std::function<void(const std::vector<UserProfileResults>&)>& onSuccess,
                          const OnText& onError) = 0;
  virtual void GetUserProfile(const std::string& uid,
                              const std::function<void(const UserProfileResults&)>& onSuccess,
                              const OnText& onError) = 0;

  // The last segment of a short link to a project, or to any address.
  virtual void GetShortenLink(const std::string& projectId, const OnText& onSuccess,
                              const OnText& onError) = 0;
  virtual void GetShortenLinkFromUrl(const std::string& url, const OnText& onSuccess,
                                     const OnText& onError) = 0;

  // Never answers.
  virtual void GetGeneratedToken(const std::string& authKey, const OnText& onSuccess,
                                 const OnText& onError) = 0;
};

}  // namespace Mokura
