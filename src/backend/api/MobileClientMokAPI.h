/*
 * Declares the client and holds its state: the shared headers, the processor and the environment.
 * Construct has to come before the first request, since Send uses the processor. SetToken and
 * SetEnvironment affect what is asked after them; a request that has been sent keeps its address
 * and headers.
 */
#pragma once
#include "backend/api/IMokuraAPI.h"
#include "core/state/AsyncProcessor.h"
#include "engine/net/Http.h"

namespace Mokura {

// The API client of this app: bound once for the process. Its requests run on the AsyncProcessor.
class MobileClientMokAPI : public IMokuraAPI {
 public:
  explicit MobileClientMokAPI(APIEnvironment environment) : environment_(environment) {}
  void Construct(AsyncProcessor& asyncProcessor) { asyncProcessor_ = asyncProcessor; }

  std::string GetBackendUrl() override;
  std::string GetDjangoBaseUrl() override;
  void Logout(const std::function<void()>& logoutResponse) override;
  void CheckMokFileExist(const std::string& mokPath, const std::function<void()>& onSuccess,
                         const OnText& onError) override;

  // An empty text doesn't remove the entry: later requests still get the header, with no value.
  void SetToken(const std::string& authBearer) override { authHeader_["Authorization"] = authBearer; }
  std::string GetToken() override;
  // Refers to authHeader_ itself, so whatever a caller adds to it goes along with later requests
  // too.
  Header& GetHeader(RequestContentType contentType) override;

  void SetEnvironment(APIEnvironment environment) override { environment_ = environment; }
  APIEnvironment GetEnvironment() override { return environment_; }

  // Remembers the answers on this device, for good.
  void GetProjectURL(const std::string& shortURL, const OnText& onSuccess, const OnText& onError) override;
  void GetShortenLink(const std::string& projectId, const OnText& onSuccess, const OnText& onError) override;
  void GetShortenLinkFromUrl(const std::string& url, const OnText& onSuccess, const OnText& onError) override;

  // A copy: changing it leaves the client as it is.
  UserProfile GetCurrentLoggedInUserProfile() override { return currentUserProfile_; }
  void GetDownloadUrl(const std::string& filename, const std::string& uid,
                      const std::function<void(const BaseResponse&)>& onSuccess,
                      const OnText& onError) override;
  void SearchUser(const std::string& query,
                  const std::function<void(const std::vector<UserProfileResults>&)>& onSuccess,
                  const OnText& onError) override;
  void GetUserProfile(const std::string& uid, const std::function<void(const UserProfileResults&)>& onSuccess,
                      const OnText& onError) override;
  void GetGeneratedToken(const std::string&, const OnText&, const OnText&) override {}

 private:
  // `done` gets failed replies as well and has to look at Ok() itself.
  void Send(HttpRequest request, std::function<void(HttpResponse&)> done);
  // Posts {askedKey: value} and reports the text that the reply has under `answerKey`.
  void AskShortLinks(const std::string& path, const std::string& askedKey, const std::string& value,
                     const std::string& answerKey, const OnText& onSuccess, const OnText& onError);

  UserProfile currentUserProfile_;  // nobody signs in through this client
  // The token from SetToken, and the content type of the latest GetHeader, if it had one.
  Header authHeader_;
  Ref<AsyncProcessor> asyncProcessor_;
  // Read anew for each address, so it may change between calls.
  APIEnvironment environment_;
};

}  // namespace Mokura
