/*
 * Answers HTTP requests from a folder and misbehaves on chosen paths: late, with another status,
 * cut in half or silent. Misbehave sees each request first, notes it and either answers or leaves
 * it to the API; two response headers carry the rest of its orders to the later hooks. The
 * behaviours and the list of requests are shared with the caller's thread and guarded by one lock.
 */
#include "support/local_service/LocalService.h"

#include <chrono>

#include "engine/data/Json.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace Mokura {

namespace {

void Rest() { std::this_thread::sleep_for(std::chrono::milliseconds(5)); }

}  // namespace

LocalService::LocalService(const std::string& folder, int port) : api_(folder), server_(port) {
  ReadBehaviour(folder + "/behaviour.json");
  server_.set_keep_alive_max_count(1);  // so that an answer that breaks off ends
  server_.set_pre_routing_handler(
      [this](auto& request, auto& response) { return Misbehave(request, response); });
  server_.set_post_routing_handler([](auto&, auto& response) {
    // An odd length rounds down: 7 bytes become 3.
    if (response.has_header("X-Half")) response.body.resize(response.body.size() / 2);
  });
  server_.set_logger([this](auto&, auto& response) {  // before the connection is closed
    while (!isStopping_ && response.has_header("X-Silent")) Rest();
  });
  api_.AddTo(server_);
}

void LocalService::ReadBehaviour(const std::string& path) {
  auto text = Files::ReadText(path);
  if (!text) return;
  // Text that can't be parsed counts as no behaviours at all.
  Json paths = Json::Parse(*text).ValueOr({});
  for (auto& [path, told] : paths.Members()) {
    // Without "times" the count is -1, which never runs out.
    behaviours_[path] = {told["delay"].AsDouble(), told["status"].AsInt(),    told["body"].AsText(),
                         told["isHalf"].AsBool(),  told["isSilent"].AsBool(), told["times"].AsInt(-1)};
  }
}

void LocalService::Tell(const std::string& path, const Behaviour& behaviour) {
  std::lock_guard guard(lock_);
  behaviours_[path] = behaviour;
}

void LocalService::BehaveWell() {
  std::lock_guard guard(lock_);
  behaviours_.clear();
}

std::vector<std::string> LocalService::Requests() const {
  std::lock_guard guard(lock_);
  return requests_;
}

void LocalService::ForgetRequests() {
  std::lock_guard guard(lock_);
  requests_.clear();
}

LocalService::Behaviour LocalService::TakeBehaviour(const std::string& path) {
  std::lock_guard guard(lock_);
  auto told = behaviours_.find(path);
  if (told == behaviours_.end() || told->second.times == 0) return {};
  // With times 2, the first two requests get the behaviour and the third a default one; a negative
  // count stays.
  if (told->second.times > 0) --told->second.times;
  return told->second;
}

httplib::Server::HandlerResponse LocalService::Misbehave(const Request& request, Response& response) {
  {
    // The lock ends with this block, because TakeBehaviour takes it again and the wait below must
    // not block other requests.
    std::lock_guard guard(lock_);
    requests_.push_back(request.method + " " + request.path);
  }
  using Clock = std::chrono::steady_clock;
  Behaviour behaviour = TakeBehaviour(request.path);
  auto start = Clock::now();
  std::chrono::duration<double> delay(behaviour.delay);
  // Silence alone holds the request until the service stops; with isHalf, the half goes out first
  // and the logger holds the connection.
  bool isDead = behaviour.isSilent && !behaviour.isHalf;
  while (!isStopping_ && (isDead || Clock::now() - start < delay)) Rest();
  if (behaviour.isHalf) response.set_header("X-Half", "yes");
  if (behaviour.isSilent) response.set_header("X-Silent", "yes");
  // Status 0 leaves the answer to the API, with the headers already set.
  if (behaviour.status == 0) return httplib::Server::HandlerResponse::Unhandled;
  response.status = behaviour.status;
  response.set_content(behaviour.body, "text/plain");
  return httplib::Server::HandlerResponse::Handled;
}

}  // namespace Mokura
