/*
 * Answers requests from files below one folder: a handler turns the request's path, parameters or
 * body into a file name, reads or writes that file, and replies with its content, JSON or a
 * redirect. What one handler leaves for another lies on the disk, not in memory. A short link is a
 * file named by a hash, written once and read when the link is resolved or followed. An upload
 * takes two requests: the first hands out a signature for a path, the second has to bring both
 * back with the content.
 */
#include "site/ServerApi.h"

#include <algorithm>

#include "engine/base/ReplaceAll.h"
#include "engine/data/Crypto.h"
#include "engine/data/FoldCase.h"
#include "engine/images/Picture.h"
#include "engine/storage/Files.h"
#include "site/Replies.h"

namespace Mokura::Site {

namespace {

// `folded` has to be folded by the caller. An empty one is found in every name, so an empty search
// lists all users.
bool Contains(const Json& name, const std::string& folded) {
  return FoldCase(name.AsText()).find(folded) != std::string::npos;
}

std::string Addressed(const std::string& text, const httplib::Request& request) {
  return ReplaceAll(text, "{server}", AddressOf(request));
}

}  // namespace

ServerApi::ServerApi(const std::string& folder, FindFile find) : files_(folder), find_(std::move(find)) {}

void ServerApi::AddTo(httplib::Server& server) {
  auto with = [this](auto method) {
    return [this, method](const Request& request, Response& response) { (this->*method)(request, response); };
  };
  // The server takes the first pattern that matches, in the order of registration. After "/api/.+"
  // this one would never be reached.
  server.Get("/api/user-profile/search/", with(&ServerApi::SearchUsers));
  server.Get("/storage/.+", with(&ServerApi::SendStored));
  server.Get("/api/.+", with(&ServerApi::SendAnswer));
  server.Post("/api/shorten_link/", with(&ServerApi::ShortenLink));
  server.Post("/api/shorten_link/get_data", with(&ServerApi::ResolveLink));
  server.Get("/s/([^/]+)", with(&ServerApi::FollowLink));
  server.Post("/api/v2/creations/auto-resize/", with(&ServerApi::ResizeTexture));
  server.Post("/api/storage/upload/", with(&ServerApi::SignUpload));
  server.Post("/upload", with(&ServerApi::Upload));
  server.Post("(/app(/v2)?)?/studio/signedurl/download", with(&ServerApi::SignDownload));
  server.Post("(/app)?/v2/download", [](auto&, auto& response) { Send(response, Json::Object()); });
}

Result<std::string> ServerApi::PathOf(const std::string& name) const {
  // Without a function to ask, a failure takes the place of its answer, so both cases fall back to
  // the own folder. A file that `find_` knows wins over one of the same name here.
  auto found = find_ ? find_(name) : Failure{"it lies here"};
  return found ? found : files_.NestedPath(name);
}

void ServerApi::SendStored(const Request& request, Response& response) const {
  auto path = PathOf(request.path.substr(1));
  auto file = path ? Files::Read(*path) : path.AsFailure();
  if (!file) return Refuse(response, 404, "not found");
  response.set_content(std::string(AsText(*file)), "application/octet-stream");
}

void ServerApi::SendAnswer(const Request& request, Response& response) const {
  std::string name = request.path.substr(1);
  // "/api/v2/x/" and "/api/v2/x" both read api/v2/x.json.
  if (name.ends_with('/')) name.pop_back();
  auto path = PathOf(name + ".json");
  auto text = path ? Files::ReadText(*path) : path.AsFailure();
  if (!text) return Refuse(response, 404, "not found");
  response.set_content(Addressed(*text, request), "application/json");
}

void ServerApi::SearchUsers(const Request& request, Response& response) const {
  std::string query = FoldCase(request.get_param_value("q"));
  // For nothing but spaces the search gives npos, and adding 1 wraps to 0: the whole query is
  // erased.
  query.erase(query.find_last_not_of(' ') + 1);  // the keyboards of phones add one
  Json found = Json::Array();
  for (const std::string& path : Files::List(files_.Root() + "/api/user-profile")) {
    Json user = Json::Parse(Addressed(Files::ReadText(path).ValueOr(""), request)).ValueOr({});
    // The user "abc" counts in abc.json only. The same content in "abc copy.json" would list the
    // user twice.
    if (!path.ends_with("/" + user["AuthID"].AsText() + ".json")) continue;  // a copy, as in Accounts::All
    if (Contains(user["Name"], query) || Contains(user["Username"], query)) found.Add(user);
  }
  Send(response, found);
}

void ServerApi::ShortenLink(const Request& request, Response& response) const {
  std::string address = BodyOf(request)["url"].AsText();
  // The same address gets the same name each time, so shortening it again only rewrites its file.
  std::string hash = Md5Hex(address).substr(0, 8);
  auto path = files_.Path({"short_links", hash});
  if (auto written = Files::Write(*path, address); !written) return Refuse(response, 500, written.Error());
  Send(response, Json::Object({{"url_hash", AddressOf(request) + "/s/" + hash}}));
}

void ServerApi::ResolveLink(const Request& request, Response& response) const {
  auto path = files_.Path({"short_links", BodyOf(request)["url_hash"].AsText()});
  auto address = path ? Files::ReadText(*path) : path.AsFailure();
  if (!address) return Refuse(response, 404, "not found");
  Send(response, Json::Object({{"url", *address}}));
}

void ServerApi::FollowLink(const Request& request, Response& response) const {
  auto path = files_.Path({"short_links", request.matches[1].str()});
  auto address = path ? Files::ReadText(*path) : path.AsFailure();
  address ? response.set_redirect(*address) : Refuse(response, 404, "not found");
}

// "<folders>/wood.png" with "max_size" 512: makes "<folders>/wood-512.png".
void ServerApi::ResizeTexture(const Request& request, Response& response) const {
  Json asked = BodyOf(request);
  int size = asked["max_size"].AsInt();
  auto path = files_.NestedPath("storage/" + asked["path"].AsText());
  auto file = path ? Files::Read(*path) : path.AsFailure();
  auto picture = file ? DecodePicture(*file) : file.AsFailure();
  // A failure of the path, the reading or the decoding is handed on to `picture`, so this one
  // check covers all three.
  if (!picture || size < 1) return Refuse(response, 404, "not found");
  // At most 1, so nothing is enlarged. 2048 x 1024 with a size of 512 gives 0.25, thus 512 x 256.
  // Below, a thin side is kept from becoming 0: 2000 x 3 would otherwise end as 512 x 0.
  double scale = std::min(1.0, double(size) / std::max(picture->width, picture->height));
  Picture copy =
      Resized(*picture, std::max(1, int(picture->width * scale)), std::max(1, int(picture->height * scale)));
  std::string copyPath = path->substr(0, path->rfind('.')) + "-" + std::to_string(size) + ".png";
  if (auto written = Files::Write(copyPath, EncodePng(copy)); !written)
    return Refuse(response, 500, written.Error());
  Send(response, Json::Object({{"success", true}}));
}

// Nothing is looked up or signed: the result is a plain address that SendStored answers, with a
// 404 if the file isn't there.
void ServerApi::SignDownload(const Request& request, Response& response) const {
  std::string name =
      "/storage/UserComponents/" + request.get_param_value("uid") + "/" + request.get_param_value("filename");
  Send(response,
       Json::Object({{"isError", false}, {"results", AddressOf(request) + name}, {"success", true}}));
}

void ServerApi::SignUpload(const Request& request, Response& response) const {
  std::string path = BodyOf(request)["path"].AsText();
  // The shape of a signed form for S3: the client posts these fields together with the file to the
  // address given. Upload uses only the key and the signature of them.
  Json fields = Json::Object(
      {{"key", path}, {"AWSAccessKeyId", "local"}, {"policy", "local"}, {"signature", Md5Hex(path)}});
  Send(response,
       Json::Object(
           {{"result", Json::Object({{"url", AddressOf(request) + "/upload"}, {"fields", fields}})}}));
}

void ServerApi::Upload(const Request& request, Response& response) const {
  std::string key = request.get_file_value("key").content;
  // The key has to be the very path that SignUpload was asked for: its hash is computed again and
  // compared. A missing signature is empty and never matches.
  if (request.get_file_value("signature").content != Md5Hex(key)) return Refuse(response, 403, "not signed");
  auto path = files_.NestedPath("storage/" + key);
  auto written = path ? Files::Write(*path, request.get_file_value("file").content) : path.AsFailure();
  if (!written) return Refuse(response, 500, written.Error());
  // What S3 answers to such a form by default: done, without content.
  response.status = 204;
}

}  // namespace Mokura::Site
