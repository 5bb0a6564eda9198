#pragma once
#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "site/ServerApi.h"
#include "support/TestServer.h"

namespace Mokura {

// The app's servers, answering from a folder and from nowhere else (see ServerApi), and misbehaving on
// request: at certain paths, as the folder's behaviour.json has it: {"/api/v2/creations/demo": {"delay": 3,
// "status": 500}} Only this machine can reach it.
class LocalService {
 public:
  struct Behaviour {
    double delay = 0;       // seconds before the answer
    int status = 0;         // 0: as it would be
    std::string body;       // with `status`
    bool isHalf = false;    // breaks off in the middle of the body
    bool isSilent = false;  // never answers; with `isHalf`: from the middle on
    int times = -1;         // then as usual; -1: always
  };

  explicit LocalService(const std::string& folder, int port = 0);  // 0: any free one
  ~LocalService() { isStopping_ = true; }

  std::string At(const std::string& path) const { return server_.At(path); }
  void Tell(const std::string& path, const Behaviour& behaviour);
  void BehaveWell();

  std::vector<std::string> Requests() const;  // "GET /api/...", since the last call of ForgetRequests
  void ForgetRequests();

 private:
  using Request = httplib::Request;
  using Response = httplib::Response;

  void ReadBehaviour(const std::string& path);
  Behaviour TakeBehaviour(const std::string& path);
  httplib::Server::HandlerResponse Misbehave(const Request& request, Response& response);

  Site::ServerApi api_;
  mutable std::mutex lock_;
  std::map<std::string, Behaviour> behaviours_;
  std::vector<std::string> requests_;
  std::atomic<bool> isStopping_{false};
  TestServer server_;  // last: its threads use the others
};

}  // namespace Mokura
