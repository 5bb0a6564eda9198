#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"
#include "engine/base/Result.h"
#include "engine/storage/Storage.h"

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

namespace Mokura::Site {

// What the app asks its servers for, answered from files:
//   storage/...   what the object storage holds, by its path; uploads arrive here too
//   api/...       the REST API's answers, with ".json" added: api/v2/creations/<project id>.json
// In the latter, {server} stands for the address under which it was asked.
class ServerApi {
 public:
  using FindFile = std::function<Result<std::string>(const std::string& name)>;

  // `find` may know a file that lies elsewhere; names are as above.
  explicit ServerApi(const std::string& folder, FindFile find = {});

  void AddTo(httplib::Server& server);  // which must end before this

 private:
  using Request = httplib::Request;
  using Response = httplib::Response;

  Result<std::string> PathOf(const std::string& name) const;
  void SendStored(const Request& request, Response& response) const;
  void SendAnswer(const Request& request, Response& response) const;
  void SearchUsers(const Request& request, Response& response) const;
  void ShortenLink(const Request& request, Response& response) const;
  void ResolveLink(const Request& request, Response& response) const;
  void FollowLink(const Request& request, Response& response) const;
  void ResizeTexture(const Request& request, Response& response) const;
  void SignDownload(const Request& request, Response& response) const;
  void SignUpload(const Request& request, Response& response) const;
  void Upload(const Request& request, Response& response) const;

  Storage files_;
  FindFile find_;
};

}  // namespace Mokura::Site
