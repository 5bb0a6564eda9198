/*
 * Talks to the servers for short links, signed download addresses and user profiles. Requests go
 * out through Send, on the AsyncProcessor, and each reply is read in a lambda that holds copies of
 * the callbacks, because the calling method has returned by then. Short links and downloads carry
 * the shared headers; the user requests add none of them. The download address follows the
 * environment, while the others come from Locations.
 */
#include "backend/api/MobileClientMokAPI.h"

#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/NotImplementedError.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

struct Servers {
  const char* functions;  // settings
  const char* site;
};

Servers ServersOf(APIEnvironment environment) {
  switch (environment) {
    case APIEnvironment::LOCAL_PRODUCTION:
      return {"localProductionFunctions", "productSite"};
    case APIEnvironment::LOCAL_DEV:
      return {"localDevelopmentFunctions", "productSite"};
    case APIEnvironment::DEV:
    case APIEnvironment::V2_DEV:
      return {"developmentFunctions", "developmentSite"};
    // PRODUCTION and V2_PRODUCTION come here, as does every value without a case of its own.
    default:
      return {"productionFunctions", "productSite"};
  }
}

}  // namespace

std::string MobileClientMokAPI::GetBackendUrl() {
  if (environment_ == APIEnvironment::PRODUCTION) Logger::Warning("OBSOLETE PRODUCTION URL");
  std::string address = Settings::Text(ServersOf(environment_).functions);
  // The V2 values stand together at the end of the enum, so one comparison finds them: DEV and
  // V2_DEV read the same setting, and only V2_DEV adds "/app/v2". A new value that isn't V2 has to
  // go before V2_DEV.
  return environment_ >= APIEnvironment::V2_DEV ? address + "/app/v2" : address;
}

std::string MobileClientMokAPI::GetDjangoBaseUrl() {
  std::string address = Settings::Text(ServersOf(environment_).site);
  return address.ends_with('/') ? address : address + "/";
}

void MobileClientMokAPI::Logout(const std::function<void()>& logoutResponse) {
  if (currentUserProfile_.AuthID.empty()) return Logger::Info("Current User Data Is Null");
  Call(logoutResponse);
}

void MobileClientMokAPI::CheckMokFileExist(const std::string&, const std::function<void()>&, const OnText&) {
  throw NotImplementedError("CheckMokFileExist");
}

std::string MobileClientMokAPI::GetToken() {
  // Uses find, since operator[] would add an empty "Authorization" that later requests would take
  // along.
  auto token = authHeader_.find("Authorization");
  return token == authHeader_.end() ? "" : token->second;
}

MobileClientMokAPI::Header& MobileClientMokAPI::GetHeader(RequestContentType contentType) {
  // The map is shared, so the type of the previous request has to go first: after a call with
  // JSON, one with NONE must not return "application/json".
  authHeader_.erase("Content-Type");
  if (contentType == RequestContentType::JSON) authHeader_["Content-Type"] = "application/json";
  if (contentType == RequestContentType::OCTET_STREAM)
    authHeader_["Content-Type"] = "application/octet-stream";
  return authHeader_;
}

void MobileClientMokAPI::Send(HttpRequest request, std::function<void(HttpResponse&)> done) {
  SendRequest(*asyncProcessor_, FromApp(std::move(request)), std::move(done));
}

// --- Short links

void MobileClientMokAPI::AskShortLinks(const std::string& path, const std::string& askedKey,
                                       const std::string& value, const std::string& answerKey,
                                       const OnText& onSuccess, const OnText& onError) {
  std::string body = Json::Object({{askedKey, value}}).Write();
  Logger::Info(body);
  auto request = HttpRequest::Post(Locations::Instance().Api(path), body, "application/json");
  // NONE, because Post has been given the content type already.
  for (auto& [name, text] : GetHeader(RequestContentType::NONE)) request.headers.push_back({name, text});
  Send(request, [answerKey, onSuccess, onError](HttpResponse& reply) {
    // A body that isn't JSON becomes an empty value here and ends as the missing key below, not as
    // a failure of its own. When the request itself failed, this text isn't used.
    std::string answer = Json::Parse(reply.Text()).ValueOr({})[answerKey].AsText();
    if (reply.Ok() && !answer.empty()) return Call(onSuccess, answer);
    std::string problem = reply.Ok() ? "The reply has no \"" + answerKey + "\"" : reply.error;
    Logger::Error(problem);
    Call(onError, problem);
  });
}

void MobileClientMokAPI::GetProjectURL(const std::string& shortURL, const OnText& onSuccess,
                                       const OnText& onError) {
  // Without a slash rfind gives npos, and npos + 1 is 0, so a bare hash stays whole: "site/ab12"
  // and "ab12" both give "ab12".
  std::string hash = shortURL.substr(shortURL.rfind('/') + 1);
  auto file = Locations::Instance().ShortLink(hash);
  if (!file) return Call(onError, file.Error());
  // An empty or unreadable file counts as no answer, so the server is asked again and the file is
  // written anew.
  auto known = Files::Exists(*file) ? Files::ReadText(*file) : Failure{};
  if (known && !known->empty()) return Call(onSuccess, *known);

  auto remember = [file = *file, onSuccess](const std::string& address) {
    // A failed write only means asking again next time; the caller gets the address all the same.
    if (auto written = Files::Write(file, address); !written) Logger::Error(written.Error());
    Call(onSuccess, address);
  };
  AskShortLinks("/api/shorten_link/get_data", "url_hash", hash, "url", remember, onError);
}

// The scanner takes the last segment of the address, without its query, as the project's id.
void MobileClientMokAPI::GetShortenLink(const std::string& projectId, const OnText& onSuccess,
                                        const OnText& onError) {
  // For the id "p1" the link leads to mainHostAddress + "/Viewer/p1?action=scan". The id is
  // encoded so that a "?" in it isn't taken for the start of the query.
  const std::string& webApp = Backend::Instance().Config.mainHostAddress;
  GetShortenLinkFromUrl(webApp + "/Viewer/" + UrlEncode(projectId) + "?action=scan", onSuccess, onError);
}

void MobileClientMokAPI::GetShortenLinkFromUrl(const std::string& url, const OnText& onSuccess,
                                               const OnText& onError) {
  // The reverse of GetProjectURL: the address is sent and its hash comes back. Nothing is stored
  // on the device here.
  AskShortLinks("/api/shorten_link/", "url", url, "url_hash", onSuccess, onError);
}

// --- Files

void MobileClientMokAPI::GetDownloadUrl(const std::string& filename, const std::string& uid,
                                        const std::function<void(const BaseResponse&)>& onSuccess,
                                        const OnText& onError) {
  auto request = HttpRequest::PostForm(GetBackendUrl() + "/studio/signedurl/download",
                                       {{"filename", filename}, {"uid", uid}});
  for (auto& [name, text] : GetHeader(RequestContentType::NONE)) request.headers.push_back({name, text});
  Send(request, [filename, onSuccess, onError](HttpResponse& reply) {
    // `answer` takes in three kinds of failure in turn: a failed request, a body that can't be
    // read, and a readable reply with isError set. One test then decides which callback is called.
    auto answer = reply.Ok() ? FromJson<BaseResponse>(reply.Text()) : Failure{reply.error};
    if (reply.Ok() && !answer) answer = Failure{"Custom components data can't be parsed"};
    if (answer && answer->isError) answer = Failure{answer->errorMessage};
    if (answer) return Call(onSuccess, *answer);
    Logger::Error("Exception for" + filename + answer.Error());
    Call(onError, answer.Error());
  });
}

// --- Users

void MobileClientMokAPI::GetUserProfile(const std::string& uid,
                                        const std::function<void(const UserProfileResults&)>& onSuccess,
                                        const OnText& onError) {
  HttpRequest request(Locations::Instance().Api("/api/user-profile/") + UrlEncode(uid));
  Send(request, [uid, onSuccess, onError](HttpResponse& reply) {
    if (!reply.Ok()) {
      Logger::Error("error get data user profile " + uid);
      return Call(onError, reply.error);
    }
    Json answer = Json::Parse(reply.Text()).ValueOr({});
    // The reply has these fields at its top level; they go into `results`, where callers look for
    // them.
    UserProfileResults profile;
    profile.results.Name = answer["Name"].ToText();
    profile.results.Username = answer["Username"].ToText();
    profile.results.ProfilePictureURL = answer["ProfilePictureURL"].ToText();
    Call(onSuccess, profile);
  });
}

void MobileClientMokAPI::SearchUser(
    const std::string& query, const std::function<void(const std::vector<UserProfileResults>&)>& onSuccess,
    const OnText& onError) {
  HttpRequest request(Locations::Instance().Api("/api/user-profile/search/?q=") + UrlEncode(query));
  Send(request, [onSuccess, onError](HttpResponse& reply) {
    if (!reply.Ok()) return Call(onError, reply.error);
    std::vector<UserProfile> found;
    // An empty body isn't an error: onSuccess gets an empty list.
    if (!reply.body.empty()) {
      if (auto read = ReadJson(reply.Text(), found); !read) return Call(onError, read.Error());
    }
    std::vector<UserProfileResults> profiles;
    // Wraps each profile, so that a search gives callers the same type as GetUserProfile.
    for (UserProfile& profile : found) profiles.emplace_back().results = std::move(profile);
    Call(onSuccess, profiles);
  });
}

}  // namespace Mokura
