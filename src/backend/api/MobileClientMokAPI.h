#pragma once
#include "backend/api/IMokuraAPI.h"
#include "core/state/AsyncProcessor.h"
#include "engine/net/Http.h"

namespace _modules::Mobile::Utils::MokuraAPI::Implementations {

// The API client of this app: bound once for the process. Its requests run on the AsyncProcessor.
class MobileClientMokAPI : public Mokura::API::IMokuraAPI {
 public:
  using APIEnvironment = Mokura::API::APIEnvironment;
  using RequestContentType = Mokura::API::RequestContentType;

  explicit MobileClientMokAPI(APIEnvironment environment) : environment_(environment) {}
  void Construct(AsyncProcessor& asyncProcessor) { asyncProcessor_ = asyncProcessor; }

  std::string GetBackendUrl() override;
  std::string GetDjangoBaseUrl() override;
  void Logout(const std::function<void()>& logoutResponse) override;
  void CheckMokFileExist(const std::string& mokPath, const std::function<void()>& onSuccess,
                         const OnText& onError) override;

  void SetToken(const std::string& authBearer) override { authHeader_["Authorization"] = authBearer; }
  std::string GetToken() override;
  Header& GetHeader(RequestContentType contentType) override;

  void SetEnvironment(APIEnvironment environment) override { environment_ = environment; }
  APIEnvironment GetEnvironment() override { return environment_; }

  // Remembers the answers on this device, for good.
  void GetProjectURL(const std::string& shortURL, const OnText& onSuccess, const OnText& onError) override;
  void GetShortenLink(const std::string& projectId, const OnText& onSuccess, const OnText& onError) override;
  void GetShortenLinkFromUrl(const std::string& url, const OnText& onSuccess, const OnText& onError) override;

  Mokura::API::Response::UserProfile GetCurrentLoggedInUserProfile() override { return currentUserProfile_; }
  void GetDownloadUrl(const std::string& filename, const std::string& uid,
                      const std::function<void(const Mokura::API::Response::BaseResponse&)>& onSuccess,
                      const OnText& onError) override;
  void SearchUser(
      const std::string& query,
      const std::function<void(const std::vector<Mokura::API::Response::UserProfileResults>&)>& onSuccess,
      const OnText& onError) override;
  void GetUserProfile(const std::string& uid,
                      const std::function<void(const Mokura::API::Response::UserProfileResults&)>& onSuccess,
                      const OnText& onError) override;
  void GetGeneratedToken(const std::string&, const OnText&, const OnText&) override {}

 private:
  void Send(HttpRequest request, std::function<void(HttpResponse&)> done);
  // Posts {askedKey: value} and reports the text that the reply has under `answerKey`.
  void AskShortLinks(const std::string& path, const std::string& askedKey, const std::string& value,
                     const std::string& answerKey, const OnText& onSuccess, const OnText& onError);

  Mokura::API::Response::UserProfile currentUserProfile_;  // nobody signs in through this client
  Header authHeader_;
  Ref<AsyncProcessor> asyncProcessor_;
  APIEnvironment environment_;
};

}  // namespace _modules::Mobile::Utils::MokuraAPI::Implementations
