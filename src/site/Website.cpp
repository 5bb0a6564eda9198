/*
 * Handles the site's requests: pages from the app's resources, and JSON and pictures about
 * accounts, projects and publications. Each request is judged by its headers, path and sender
 * before a route sees it; without the app's cookie only a few kinds of GET get through. Publishing
 * gives a project a final id while the app may still have it under the draft's, so lookups go
 * through FindProject, which knows both. Publish and Delete ask Describe whether the project
 * belongs to the current account before they change anything.
 */
#include "site/Website.h"

#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <set>

#include "backend/PictureNames.h"
#include "core/project/ProjectEntries.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/data/Crypto.h"
#include "engine/images/Picture.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "site/Replies.h"
#include "site/SiteServer.h"

namespace Mokura::Site {

namespace {

constexpr const char* unpublished = "The project can't be published.";

const char* TypeOf(const std::string& file) {
  constexpr std::pair<const char*, const char*> types[] = {{".html", "text/html; charset=utf-8"},
                                                           {".css", "text/css; charset=utf-8"},
                                                           {".js", "text/javascript; charset=utf-8"},
                                                           {".svg", "image/svg+xml"},
                                                           {".png", "image/png"},
                                                           {".ttf", "font/ttf"}};
  for (auto& [ending, type] : types) {
    if (file.ends_with(ending)) return type;
  }
  return "application/octet-stream";
}

void SendResource(const std::string& folder, const std::string& name, httplib::Response& response) {
  auto path = Storage(Resources::Path(folder)).Path({name});
  auto file = path ? Files::ReadText(*path) : path.AsFailure();
  if (!file) return Refuse(response, 404, "not found");
  response.set_content(*file, TypeOf(name));
}

void SendPictureFile(const Result<Bytes>& picture, httplib::Response& response) {
  if (!picture) return Refuse(response, 404, picture.Error());
  // A PNG file starts with one other byte before these letters. Whatever isn't PNG is sent as
  // JPEG.
  bool isPng = AsText(*picture).substr(1, 3) == "PNG";
  // A changed picture has another address.
  response.set_header("Cache-Control", "max-age=31536000, immutable");
  response.set_content(std::string(AsText(*picture)), isPng ? "image/png" : "image/jpeg");
}

// Empty when all can be used. Those that are missing are made, except where the disk has gone.
std::string UnusableFolder(const Locations& where) {
  std::string home = where.Home(), data = where.SaveData();
  data.pop_back();
  for (const std::string& folder : {home, data, data + "/DBrooms", data + "/Creations"}) {
    // `errno` is looked at only after access has failed, so it is from that call. A missing
    // Creations folder is fine, a missing home is reported.
    bool isUsable = access(folder.c_str(), R_OK | W_OK | X_OK) == 0 || (errno == ENOENT && folder != home);
    if (!isUsable) return folder;
  }
  return "";
}

// Another text after each change, also of a file that is dated in the future.
std::string VersionOf(const std::string& file) {
  std::error_code isMissing;
  // In the clock's finest steps, so that two changes within a second differ. A missing file gives
  // an empty text, which Describe can still join to another.
  auto time = std::filesystem::last_write_time(file, isMissing);
  return isMissing ? "" : std::to_string(time.time_since_epoch().count());
}

// Which pictures its scenes have: their files are named by their hashes. The project's own picture also
// changes when it is only seen from elsewhere.
std::string MarkOfScenes(const DeviceProject& project) {
  // Sorted, so the order of the entries in the archive doesn't change the mark.
  std::set<std::string> names;
  // A file that can't be opened gives an empty mark, the same as one without images.
  if (auto archive = ZipReader::OpenFile(project.file, ProjectFileLimits)) {
    names.insert(archive->Names().begin(), archive->Names().end());
  }
  std::string mark;
  for (auto& name : names) {
    if (name.starts_with("images/")) mark += name + "\n";
  }
  return mark;
}

// What earlier versions marked it by.
std::string MarkOfPicture(const DeviceProject& project) {
  auto picture = DeviceProjects::PictureOf(project);
  return picture ? Sha256Hex(*picture) : "none";
}

Json Describe(const std::optional<Account>& account, const std::string& address) {
  if (!account) return {};
  std::string picture = account->ProfilePictureURL;
  // 8 is the length of "{server}". Only the beginning is replaced; other addresses stay as they
  // are.
  if (picture.starts_with("{server}")) picture.replace(0, 8, address);
  return Json::Object({{"id", account->AuthID}, {"name", account->Name}, {"picture", picture}});
}

}  // namespace

// The two functions given to members here hold `this`, so a copied or moved Website would still
// have them ask the old one.
Website::Website(const std::string& home, const std::string& cookie)
    : cookie_(cookie),
      files_(home + "/Site"),
      where_(home, "", nullptr),
      projects_(where_),
      accounts_(files_.Root()),
      publications_(files_.Root(), [this](const std::string& id) { return bool(projects_.Find(id)); }),
      api_(files_.Root(), [this](const std::string& name) { return FindFile(name); }) {}

void Website::AddTo(httplib::Server& server) {
  using Outcome = httplib::Server::HandlerResponse;
  server.set_pre_routing_handler([this](auto& request, auto& response) {
    // Comes before all routes. Handled sends the response as it is by then, Unhandled lets the
    // routes have the request.
    int refusal = RefusalOf(request);
    // Sets the status too. The text for browsers below replaces only the content, so they get the
    // same status.
    if (refusal != 0) Refuse(response, refusal, "This is for Mokura itself only.");
    // Somebody at a browser, or a link on a stranger's page.
    if (refusal != 0 && request.get_header_value("Accept").starts_with("text/html"))
      response.set_content("This page of Mokura opens in Mokura itself, not from elsewhere.", "text/plain");
    return refusal != 0 ? Outcome::Handled : Outcome::Unhandled;
  });
  AddPages(server);
  AddAccounts(server);
  AddProjects(server);
  AddCampaigns(server);
  AddMarkers(server);
  // Last, because its "/api/.+" would otherwise also take the addresses of creations and of the
  // campaigns' settings, and look for stored files instead.
  api_.AddTo(server);
}

// Before the request's body is read. 0: it is welcome.
int Website::RefusalOf(const Request& request) const {
  // Other web sites can send a browser here under a name of theirs that leads to this computer.
  std::string host = request.get_header_value("Host"), name = host.substr(0, host.rfind(':'));
  if (name != "127.0.0.1" && name != "localhost") return 403;
  if (request.has_header("Content-Encoding")) return 415;  // unpacked it could be of any size
  // With the cookie, any method and address is let through. Only requests without it are held
  // against the list of what is open.
  return IsFromApp(request) || IsForEverybody(request) ? 0 : 403;
}

// Cookies are the same for all ports of a computer: the page has to be from here, too.
bool Website::IsFromApp(const Request& request) const {
  std::string origin = request.get_header_value("Origin"), cookies = request.get_header_value("Cookie");
  // A request without an Origin passes this half, since browsers leave it out of many plain GETs.
  // The separators added on both sides make whole cookies match: "a=1; mokura=X" has the cookie
  // "mokura=X", but "mokura=XY" or "my-mokura=X" doesn't.
  return (origin.empty() || origin == AddressOf(request)) &&
         ("; " + cookies + ";").find("; " + cookie_ + ";") != cookies.npos;
}

bool Website::IsForEverybody(const Request& request) const {
  static const std::regex page("/(assets|fonts|s|Viewer)/[^/]+");
  static const std::regex cameWithTheApp("/storage/(assets-[^/]+|Asset)/.+");
  // The first group is the kind and the second the project's id:
  // "/storage/UserProject/u1/p7/p7.pmok" gives "storage/UserProject/u1" and "p7".
  static const std::regex content(
      "/(site/project|picture/project|api/v2/creations|storage/UserProject/[^/]+)/([^/]+)(/.+)?");
  std::smatch match;
  // Whatever changes something is a POST here, so it always needs the cookie.
  if (request.method != "GET") return false;
  if (std::regex_match(request.path, page) || std::regex_match(request.path, cameWithTheApp)) return true;
  if (!std::regex_match(request.path, match, content)) return false;
  std::string id = match[2];
  auto project = projects_.Find(id);
  auto publication = publications_.Find(id);
  // Samples need no publication; all others need one that is found under this very id.
  if (project && project->isSample) return true;
  // An id from before the publication may be another project's by now.
  if (!project || !publication || publication->id != id) return false;
  // A private one's link shows its owner in a browser where it leads, but gives nobody the project.
  bool isForLink = match[1] == "site/project" || match[1] == "picture/project";
  // For a private project p7, the user's own browser gets "/site/project/p7" without the cookie,
  // but "/api/v2/creations/p7" is refused. Another user of the computer gets neither.
  return !publication->isPrivate || (isForLink && IsFromSameUser(request));
}

void Website::AddPages(httplib::Server& server) {
  constexpr std::pair<const char*, const char*> pages[] = {
      {"/", "home.html"},
      {"/settings", "settings.html"},
      {"/account", "account.html"},
      {"/learning-resources", "learning.html"},
      {"/unity", "token.html"},
      {"/PublishOption/.+", "publish.html"},
      {"/Viewer/.+", "project.html"},
      {"/studio", "studio.html"},
      {"(/studio)?/(PublicProfile|Creation)/.+", "studio.html"}};
  for (auto& [address, page] : pages) {
    // The address is a pattern for the whole path. The page is the same for each id; what follows
    // in the path isn't looked at here.
    server.Get(address,
               [page = std::string(page)](auto&, auto& response) { SendResource("site", page, response); });
  }
  server.Get("/(assets|fonts)/([^/]+)", [](auto& request, auto& response) {
    SendResource(request.matches[1] == "fonts" ? "fonts" : "site", request.matches[2], response);
  });
}

// --- Accounts

void Website::AddAccounts(httplib::Server& server) {
  server.Get("/site/account", [this](auto& request, auto& response) {
    auto current = accounts_.Current();
    Json all = Json::Array();
    // Without `Site::` the name would mean the member function, which describes projects.
    for (const Account& account : accounts_.All()) all.Add(Site::Describe(account, AddressOf(request)));
    Send(response, Json::Object({{"current", Site::Describe(current, AddressOf(request))},
                                 {"token", current ? Accounts::TokenOf(*current) : ""},
                                 {"all", all}}));
  });
  auto answer = [](const Result<Account>& account, auto& request, auto& response) {
    if (!account) return Refuse(response, 400, account.Error());
    Send(response, Site::Describe(*account, AddressOf(request)));
  };
  // Without an id: a new one.
  server.Post("/site/account", [this, answer](auto& request, auto& response) {
    Json asked = BodyOf(request);
    std::string id = asked["id"].AsText(), name = asked["name"].AsText();
    answer(id.empty() ? accounts_.Add(name) : accounts_.Rename(id, name), request, response);
  });
  server.Post("/site/account/([^/]+)/picture", [this, answer](auto& request, auto& response) {
    // The body is the picture itself, not JSON.
    answer(accounts_.SetPicture(request.matches[1], AsBytes(request.body)), request, response);
  });
  server.Post("/site/current-account", [this](auto& request, auto& response) {
    auto chosen = accounts_.Choose(BodyOf(request)["id"].AsText());
    chosen ? Send(response, Json::Object()) : Refuse(response, 400, chosen.Error());
  });
}

// --- Projects

void Website::AddProjects(httplib::Server& server) {
  server.Get("/site/home", [this](auto&, auto& response) { Send(response, DescribeHome()); });
  server.Get("/site/problem", [this](auto&, auto& response) {
    std::string folder = UnusableFolder(where_);
    std::string problem = "Mokura can\u2019t use the folder with your projects, " + folder +
                          ". Is its disk there, and may you write to it?";
    // Always a success: an empty text says that there is no problem.
    Send(response, Json::Object({{"problem", folder.empty() ? "" : problem}}));
  });
  server.Get("/site/project/([^/]+)", [this](auto& request, auto& response) {
    // Not `projects_.Find`: a page that still has the draft's id is to get the published project.
    auto project = FindProject(request.matches[1]);
    project ? Send(response, Describe(*project)) : Refuse(response, 404, "not found");
  });
  server.Get("/api/v2/creations/([^/]+)/?", [this](auto& request, auto& response) {
    auto project = FindProject(request.matches[1]);
    if (!project) return Refuse(response, 404, "not found");
    // From the project's own record, so it holds for each project on the device without a stored
    // answer.
    response.set_content(ToJson(project->record), "application/json");
  });
  server.Post("/site/publish", [this](auto& request, auto& response) { Publish(request, response); });
  server.Post("/site/delete", [this](auto& request, auto& response) { Delete(request, response); });
  server.Post("/site/thumbnail/([^/]+)",
              [this](auto& request, auto& response) { TakeThumbnail(request, response); });
  // A name for the copy may follow.
  server.Get("/picture/(account|marker|project|sample|thumbnail)/([^/]+)(/[^/]+)?",
             [this](auto& request, auto& response) { SendPicture(request, response); });

  // What the pages show as chosen; the app has its own record of them.
  std::string settings = files_.Root() + "/settings.json";
  // Both handlers have their own copy of the path, as the variable is gone when they are called.
  server.Get("/site/settings", [settings](auto&, auto& response) {
    // No file, a broken one or one that holds something else all become an empty object, so the
    // pages needn't tell them apart.
    Json chosen = Json::Parse(Files::ReadText(settings).ValueOr("")).ValueOr({});
    Send(response, chosen.IsObject() ? chosen : Json::Object());
  });
  server.Post("/site/settings", [settings](auto& request, auto& response) {
    Json chosen = BodyOf(request);
    if (!chosen.IsObject()) return Refuse(response, 400, "these are no settings");
    // Replaces the whole file; nothing is merged. A page has to send all settings, not only the
    // changed one.
    auto written = Files::Write(settings, chosen.Write());
    written ? Send(response, Json::Object()) : Refuse(response, 500, written.Error());
  });
}

// --- The campaigns' games: players and scores are taken in and forgotten.

void Website::AddCampaigns(httplib::Server& server) {
  server.Get("/api/campaign/([^/]+)/settings", [](auto& request, auto& response) {
    SendResource("site/campaigns", request.matches[1].str() + ".json", response);
  });
  server.Post("/api/campaign/([^/]+)/(player|score)",
              [](auto&, auto& response) { Send(response, Json::Object()); });
}

// A project's file is the device's own; the sample's logo, the app's own markers and the built-in bundles
// with their list came with the app.
Result<std::string> Website::FindFile(const std::string& name) const {
  // Names come from ServerApi without the leading slash, and for the API with ".json" added.
  if (name == "api/marker/default/marker/data.json")
    return Resources::Path("Markers/MokuraMarkerMarkerData.mokura");
  if (name.starts_with("storage/Asset/CustomLoader/sample-")) return Resources::Path("site/sample-logo.png");
  // The list of bundles is the file that is named like its folder: "storage/assets-1/x/x" leads to
  // AssetData/AssetBundleManifest, while "storage/assets-1/x/basicGeometry2" leads to
  // AssetData/basicGeometry2. Other names don't match.
  static const std::regex bundle("storage/assets-[^/]+/([^/]+)/(\\1|basicGeometry[^/]*)");
  // Folder and file both have to carry the id, as in "storage/UserProject/u1/p7/p7.pmok". The part
  // before, here u1, isn't compared with anything.
  static const std::regex file("storage/UserProject/[^/]+/([^/]+)/\\1\\.pmok");
  std::smatch match;
  if (std::regex_match(name, match, bundle))
    return Resources::Path("AssetData/" + (match[1] == match[2] ? "AssetBundleManifest" : match[2].str()));
  // Not the end of the search: after a failure ServerApi looks in its own folder, where uploads
  // are.
  if (!std::regex_match(name, match, file)) return Failure{"no project"};
  auto project = FindProject(match[1]);
  return project ? Result<std::string>(project->file) : project.AsFailure();
}

// A published project has its new id as soon as the app has moved it.
Result<DeviceProject> Website::FindProject(const std::string& id) const {
  // A project that has the id now comes first. The publications are read only when there is none.
  auto project = projects_.Find(id);
  auto publication = project ? std::nullopt : publications_.FindByAnyId(id);
  if (!publication) return project;
  // Goes to the other id of the two. With draft d1 and final f1, asking for f1 before the move
  // finds d1, and asking for d1 after it finds f1.
  return projects_.Find(publication->id == id ? publication->draftId : publication->id);
}

// An empty path means that the id gives no usable file name; TakeThumbnail refuses on that.
std::string Website::ThumbnailOf(const std::string& id) const { return where_.Thumbnail(id).ValueOr(""); }

// The file holds no picture but the mark of the scenes for which the thumbnail was taken.
// PictureOf compares it.
std::string Website::ReplacedPictureOf(const std::string& id) const {
  return where_.ThumbnailMark(id).ValueOr("");
}

std::string Website::MarkerPictureOf(const std::string& id) const {
  return files_.Path({"markers", id + ".jpg"}).ValueOr("");
}

// Seconds since 1970, or 0 when the file can't be asked. The time computed after an error is
// meaningless and isn't returned.
int64_t Website::ChangeTime(const std::string& file) {
  std::error_code error;
  auto time = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file, error));
  return error ? 0 : std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

// `published` is handed in so that a list of many projects doesn't read all publications for each
// of them.
Json Website::Describe(const DeviceProject& project, const std::vector<Publication>& published) const {
  const std::string& id = project.record.ID;
  auto publication = publications_.FindAmong(published, id);
  auto owner = accounts_.Find(project.record.HostID), current = accounts_.Current();
  if (!owner && publication) owner = accounts_.Find(publication->publisherId);  // such as a changed sample
  // Part of the picture's address. Browsers may keep a picture for a year without asking, so each
  // change of the project or its thumbnail has to lead to a new address.
  std::string version = VersionOf(project.file) + VersionOf(ThumbnailOf(id));
  // `isMine` is false only when the owner and the current account are both known and differ.
  // `isPrivate` is true also for what was never published, so DescribeHome doesn't share it.
  return Json::Object({{"id", id},
                       {"name", project.record.Title()},
                       {"picture", "/picture/project/" + UrlEncode(id) + "?" + version},
                       {"changed", ChangeTime(project.file)},
                       {"owner", owner ? owner->Name : ""},
                       {"ownerId", owner ? owner->AuthID : ""},
                       // What was made before there were accounts belongs to all of them, and all to nobody.
                       {"isMine", !owner || !current || current->AuthID == owner->AuthID},
                       // A webcam, or a video in its place, doesn't find the floor for its picture.
                       {"standsInRoom", Settings::Text("camera").empty()},
                       {"isPublished", publication.has_value()},
                       {"isPrivate", !publication || publication->isPrivate}});
}

Json Website::DescribeHome() const {
  Json samples = Json::Array(), mine = Json::Array(), shared = Json::Array();
  std::vector<Publication> published = publications_.All();
  for (const DeviceProject& sample : projects_.Samples()) {
    Json described = Describe(sample, published);
    described.Set("logo", "sample");  // for the loading screens
    described.Set("picture", "/picture/sample/" + UrlEncode(sample.record.ID));
    samples.Add(described);
  }
  for (const DeviceProject& project : projects_.OnDevice()) {
    Json described = Describe(project, published);
    // The own projects are listed whether published or not. Those of another account appear only
    // when public; their private ones are left out of all three lists.
    if (described["isMine"].AsBool()) {
      mine.Add(described);
    } else if (!described["isPrivate"].AsBool()) {
      shared.Add(described);
    }
  }
  return Json::Object({{"samples", samples}, {"projects", mine}, {"shared", shared}});
}

void Website::Publish(const Request& request, Response& response) {
  Json asked = BodyOf(request);
  auto project = FindProject(asked["id"].AsText());
  if (!project) return Refuse(response, 404, "This project hasn't been saved yet.");
  // Checked before Publish, which would already write a publication.
  if (!Describe(*project)["isMine"].AsBool()) return Refuse(response, 403, "This project isn't yours.");
  auto current = accounts_.Current();
  // A request that doesn't say is taken as private.
  auto publication = publications_.Publish(project->record.ID, asked["isPrivate"].AsBool(true),
                                           current ? current->AuthID : "");
  if (!publication) return Refuse(response, 500, ExplainUnwritten(unpublished, publication.AsFailure()));
  // The captured picture lies under a name made from the id that the project has now. It is copied
  // to the final id, under which it will be looked for later.
  std::string thumbnail = ThumbnailOf(NameOfCapture(project->record.ID));
  if (asked["usingCapturedThumbnail"].AsBool() && Files::Exists(thumbnail)) {
    auto copied = Files::Copy(thumbnail, ThumbnailOf(publication->id));
    // After the copy, so that the mark never vouches for a picture that wasn't written. The
    // project's scenes are those of this moment.
    if (copied) copied = Files::Write(ReplacedPictureOf(publication->id), MarkOfScenes(*project));
    if (!copied) return Refuse(response, 500, ExplainUnwritten(unpublished, copied.AsFailure()));
  }
  KeepMarkerPicture(*publication);
  // The app may move the project only later, so the page learns both ids.
  Send(response, Json::Object({{"previousId", project->record.ID}, {"id", publication->id}}));
}

void Website::Delete(const Request& request, Response& response) {
  auto project = FindProject(BodyOf(request)["id"].AsText());
  // What is gone already counts as deleted, so asking twice is no error.
  if (!project) return Send(response, Json::Object());
  if (project->isSample || !Describe(*project)["isMine"].AsBool()) {
    return Refuse(response, 403, "This project isn't yours.");
  }
  const std::string& id = project->record.ID;
  // Fetched before anything is deleted: its final id is needed for the last two steps, and by then
  // the publication has ended.
  auto publication = publications_.Find(id);
  // Each further step runs only if the one before went well, and `deleted` keeps the first failure
  // for the answer.
  auto deleted = projects_.Delete(id);
  // What leads to it ends afterwards: as long as the project is there, links and prints find it.
  if (deleted) deleted = publications_.End(id);
  if (deleted && publication) deleted = Files::Delete(MarkerPictureOf(publication->id));
  // The picture that it was published with, where the app hasn't moved the project yet.
  if (deleted && publication) deleted = projects_.Delete(publication->id);
  deleted
      ? Send(response, Json::Object())
      : Refuse(response, 500,
               ExplainUnwritten("This project can't be deleted.", deleted.AsFailure(), "Please try again."));
}

void Website::SendPicture(const Request& request, Response& response) const {
  std::string kind = request.matches[1], id = request.matches[2];
  if (kind == "account") return SendPictureFile(accounts_.PictureOf(id), response);
  if (kind == "sample") {  // as it came with the app, whatever the user has made of it
    // An id that is no sample's falls through to the end and is treated as a project's.
    for (const DeviceProject& sample : projects_.Samples()) {
      if (sample.record.ID == id) return SendPictureFile(DeviceProjects::PictureOf(sample), response);
    }
  }
  if (kind == "marker") {
    auto publication = publications_.Find(id);
    if (!publication) return Refuse(response, 404, "This project isn't published.");
    KeepMarkerPicture(*publication);  // earlier versions made none
    return SendPictureFile(Files::Read(MarkerPictureOf(publication->id)), response);
  }
  // "thumbnail" sends the stored file as it is. The other kinds go through PictureOf, which first
  // checks whether that file still fits the project.
  SendPictureFile(kind == "thumbnail" ? Files::Read(ThumbnailOf(id)) : PictureOf(id), response);
}

Result<Bytes> Website::PictureOf(const std::string& id) const {
  auto project = FindProject(id);
  // A picture that was taken for publishing holds until the project's scenes look different.
  auto replaced = Files::ReadText(ReplacedPictureOf(id));
  // If the scenes have gained or lost an image since, neither mark fits and the project's own
  // picture is sent. The older kind of mark is tried last, as it has to read and hash that
  // picture.
  if (project && replaced && (*replaced == MarkOfScenes(*project) || *replaced == MarkOfPicture(*project)))
    return Files::Read(ThumbnailOf(id));
  return project ? DeviceProjects::PictureOf(*project) : project.AsFailure();
}

void Website::TakeThumbnail(const Request& request, Response& response) const {
  // Decoded and encoded anew: what is no picture is refused, and the stored file is JPEG whatever
  // format was sent.
  auto picture = DecodePicture(AsBytes(request.body));
  std::string file = ThumbnailOf(request.matches[1]);
  if (!picture || file.empty()) return Refuse(response, 400, "this is no picture of a project");
  auto written = Files::Write(file, EncodeJpeg(*picture));
  written ? Send(response, Json::Object())
          : Refuse(response, 500, ExplainUnwritten("The picture can't be stored.", written.AsFailure()));
}

}  // namespace Mokura::Site
