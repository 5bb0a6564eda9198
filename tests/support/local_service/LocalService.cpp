#include "support/local_service/LocalService.h"

#include <algorithm>
#include <chrono>

#include "engine/data/Crypto.h"
#include "engine/images/Picture.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr const char* json = "application/json";

void Send(httplib::Response& response, const Json& answer) { response.set_content(answer.Write(), json); }

void Refuse(httplib::Response& response, int status, const std::string& reason) {
  response.status = status;
  Send(response, Json::Object({{"details", reason}}));
}

Json BodyOf(const httplib::Request& request) { return Json::Parse(request.body).ValueOr({}); }

bool Contains(const Json& text, const std::string& part) {
  return text.AsText().find(part) != std::string::npos;
}

}  // namespace

LocalService::LocalService(const std::string& folder, int port) : files_(folder), server_(port) {
  ReadBehaviour();
  server_.set_keep_alive_max_count(1);  // so that an answer that breaks off ends
  server_.set_pre_routing_handler(
      [this](auto& request, auto& response) { return Misbehave(request, response); });
  server_.set_post_routing_handler([](auto&, auto& response) {
    if (response.has_header("X-Half")) response.body.resize(response.body.size() / 2);
  });

  auto with = [this](auto method) {
    return [this, method](const Request& request, Response& response) { (this->*method)(request, response); };
  };
  server_.Get("/api/user-profile/search/", with(&LocalService::SearchUsers));
  server_.Get("/storage/.+",
              [this](auto& request, auto& response) { SendFile(request.path.substr(1), response); });
  server_.Get("/api/.+", [this](auto& request, auto& response) {
    std::string name = request.path.substr(1);
    if (name.ends_with('/')) name.pop_back();
    SendFile(name + ".json", response);
  });
  server_.Post("/api/shorten_link/", with(&LocalService::ShortenLink));
  server_.Post("/api/shorten_link/get_data", with(&LocalService::ResolveLink));
  server_.Post("/api/v2/creations/auto-resize/", with(&LocalService::ResizeTexture));
  server_.Post("/api/storage/upload/", with(&LocalService::SignUpload));
  server_.Post("/upload", with(&LocalService::Upload));
  server_.Post("(/app(/v2)?)?/studio/signedurl/download", with(&LocalService::SignDownload));
  server_.Post("(/app)?/v2/download", [](auto&, auto& response) { Send(response, Json::Object()); });
}

// --- Misbehaving

void LocalService::ReadBehaviour() {
  auto text = Files::ReadText(files_.Root() + "/behaviour.json");
  if (!text) return;
  Json paths = Json::Parse(*text).ValueOr({});
  for (auto& [path, told] : paths.Members()) {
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
  if (told->second.times > 0) --told->second.times;
  return told->second;
}

httplib::Server::HandlerResponse LocalService::Misbehave(const Request& request, Response& response) {
  {
    std::lock_guard guard(lock_);
    requests_.push_back(request.method + " " + request.path);
  }
  using Clock = std::chrono::steady_clock;
  Behaviour behaviour = TakeBehaviour(request.path);
  auto start = Clock::now();
  std::chrono::duration<double> delay(behaviour.delay);
  while (!isStopping_ && (behaviour.isSilent || Clock::now() - start < delay)) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  if (behaviour.isHalf) response.set_header("X-Half", "yes");
  if (behaviour.status == 0) return httplib::Server::HandlerResponse::Unhandled;
  response.status = behaviour.status;
  response.set_content(behaviour.body, "text/plain");
  return httplib::Server::HandlerResponse::Handled;
}

// --- Answering

void LocalService::SendFile(const std::string& name, Response& response) const {
  auto path = files_.NestedPath(name);
  auto file = path ? Files::Read(*path) : path.AsFailure();
  if (!file) return Refuse(response, 404, "not found");
  response.set_content(std::string(AsText(*file)),
                       name.ends_with(".json") ? json : "application/octet-stream");
}

void LocalService::SearchUsers(const Request& request, Response& response) const {
  std::string query = request.get_param_value("q");
  Json found = Json::Array();
  for (const std::string& path : Files::List(files_.Root() + "/api/user-profile")) {
    Json user = Json::Parse(Files::ReadText(path).ValueOr("")).ValueOr({});
    if (Contains(user["Name"], query) || Contains(user["Username"], query)) found.Add(user);
  }
  Send(response, found);
}

void LocalService::ShortenLink(const Request& request, Response& response) const {
  std::string address = BodyOf(request)["url"].AsText();
  std::string hash = Md5Hex(address).substr(0, 8);
  auto path = files_.Path({"short_links", hash});
  if (auto written = Files::Write(*path, address); !written) return Refuse(response, 500, written.Error());
  Send(response, Json::Object({{"url_hash", hash}}));
}

void LocalService::ResolveLink(const Request& request, Response& response) const {
  auto path = files_.Path({"short_links", BodyOf(request)["url_hash"].AsText()});
  auto address = path ? Files::ReadText(*path) : path.AsFailure();
  if (!address) return Refuse(response, 404, "not found");
  Send(response, Json::Object({{"url", *address}}));
}

// "<folders>/wood.png" with "max_size" 512: makes "<folders>/wood-512.png".
void LocalService::ResizeTexture(const Request& request, Response& response) const {
  Json asked = BodyOf(request);
  int size = asked["max_size"].AsInt();
  auto path = files_.NestedPath("storage/" + asked["path"].AsText());
  auto file = path ? Files::Read(*path) : path.AsFailure();
  auto picture = file ? DecodePicture(*file) : file.AsFailure();
  if (!picture || size < 1) return Refuse(response, 404, "not found");
  double scale = std::min(1.0, double(size) / std::max(picture->width, picture->height));
  Picture copy =
      Resized(*picture, std::max(1, int(picture->width * scale)), std::max(1, int(picture->height * scale)));
  std::string copyPath = path->substr(0, path->rfind('.')) + "-" + std::to_string(size) + ".png";
  if (auto written = Files::Write(copyPath, EncodePng(copy)); !written)
    return Refuse(response, 500, written.Error());
  Send(response, Json::Object({{"success", true}}));
}

void LocalService::SignDownload(const Request& request, Response& response) const {
  std::string name =
      "/storage/UserComponents/" + request.get_param_value("uid") + "/" + request.get_param_value("filename");
  Send(response, Json::Object({{"isError", false}, {"results", At(name)}, {"success", true}}));
}

void LocalService::SignUpload(const Request& request, Response& response) const {
  std::string path = BodyOf(request)["path"].AsText();
  Json fields = Json::Object(
      {{"key", path}, {"AWSAccessKeyId", "local"}, {"policy", "local"}, {"signature", Md5Hex(path)}});
  Send(response, Json::Object({{"result", Json::Object({{"url", At("/upload")}, {"fields", fields}})}}));
}

void LocalService::Upload(const Request& request, Response& response) const {
  std::string key = request.get_file_value("key").content;
  if (request.get_file_value("signature").content != Md5Hex(key)) return Refuse(response, 403, "not signed");
  auto path = files_.NestedPath("storage/" + key);
  auto written = path ? Files::Write(*path, request.get_file_value("file").content) : path.AsFailure();
  if (!written) return Refuse(response, 500, written.Error());
  response.status = 204;
}

}  // namespace Mokura
