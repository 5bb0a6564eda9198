/*
 * Gets the parts a project needs besides its file and keeps copies on the device. Packages and
 * textures are looked up there first, and the server is asked for what is missing; the built-in
 * marker list is stored too, but requested each time. Textures go through a routine that reads and
 * decodes in the background and tries two sources in turn. Marker lists arrive in two shapes, and
 * both reach the caller as one object of columns.
 */
#include <algorithm>

#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/records/ListMarkerData.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Json.h"
#include "engine/images/ReadPicture.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura {

// What projects are built from, apart from the project file: packages and textures of objects, lists of
// markers.
namespace {

// The server sends some texts with quotes inside, and flags as texts.
std::string MarkerText(const Json& value) {
  std::string text = value.ToText();
  std::erase(text, '"');
  return text;
}

// The text "True" with quotes inside loses them, becomes "true" in lower case and counts as set.
// Other texts, such as "1" or an empty one, count as not set.
bool MarkerFlag(const Json& value) { return LowerCase(MarkerText(value)) == "true"; }

// Not so a page of a network that wants a login first, nor {"detail": "Not found."}.
bool IsMarkerList(const Json& reply, bool hasColumns) {
  // In {"detail": "Not found."} the member is a text and no object, so the reply is refused. An
  // object without members passes, as a bundle that has no markers.
  auto isMarker = [](auto& member) { return member.second.IsObject(); };
  return hasColumns ? reply["marker_id"].IsArray()
                    : reply.IsObject() && std::ranges::all_of(reply.Members(), isMarker);
}

// From an object with one member for each marker.
ListMarkerData ReadMarkers(const Json& markers) {
  // The columns belong together by position: entry 3 of each describes the same marker. So each
  // marker must add exactly one entry to each column filled here, even where the server left a
  // member out.
  ListMarkerData list;
  for (auto& [id, marker] : markers.Members()) {
    list.marker_id.push_back(id);
    for (auto [key, column] : {std::pair{"path", &list.path},
                               {"create_time", &list.create_time},
                               {"update_time", &list.update_time},
                               {"title", &list.title},
                               {"project_id", &list.project_id},
                               {"marker_bundle_id", &list.marker_bundle_id},
                               {"base_rotation", &list.base_rotation}}) {
      column->push_back(MarkerText(marker[key]));
    }
    list.fixed_layout.push_back(MarkerFlag(marker["fixed_layout"]));
    list.multi_marker.push_back(MarkerFlag(marker["multi_marker"]));
  }
  return list;
}

// Decodes away from the main thread. The cache keeps the picture as it came.
Result<Picture> DecodeAndKeep(const Bytes& file, const std::string& path) {
  auto picture = DecodePicture(file);
  // Written after decoding has succeeded, so that a broken reply doesn't end up in the cache. If
  // the write fails, the picture is still used, and the next request has to load it again.
  if (picture && !path.empty()) {
    if (auto written = Files::Write(path, file); !written) Logger::Error(written.Error());
  }
  return picture;
}

}  // namespace

void Backend::DownloadCustomComponent(const std::string& objectId) {
  Logger::Info("DownloadCustomComponent " + objectId);
  auto path = Locations::Instance().Package(objectId);
  auto address = Locations::Instance().PackageAddress(objectId);
  // Reports the path's error if there is one, else the address's.
  if (!path || !address) return Logger::Error((path ? address : path).Error());
  if (Files::Exists(*path)) return;
  auto fail = [](const std::string&) { Logger::Error("Data not exist!"); };
  // Holds its own copy of the path, because the reply comes after this method has returned. An
  // empty body counts as a failure and leaves no file, so a later call asks again.
  auto finish = [path = *path, fail](HttpResponse& reply) {
    if (reply.body.empty()) return fail("");
    if (auto written = Files::Write(path, reply.body); !written) Logger::Error(written.Error());
  };
  StartRoutine(GetRequest(*address, finish, fail));
}

bool Backend::checkLocalItemExist(const std::string& itemID) {
  return Locations::Instance().HasObject(itemID, Files::Exists);
}

Routine Backend::RequestTextureBaseOnQuality(std::string textureName, std::string mokId, int maxSize, int,
                                             OnTexture onSuccess, OnText onError, bool useOriginalTexture,
                                             bool fallbackError) {
  // Size 0 stands for the original. The size is part of both the cache path and the address, so
  // the two must be given the same one.
  int size = useOriginalTexture ? 0 : maxSize;
  auto path = Locations::Instance().Texture(mokId, textureName, size);
  if (!path) {
    Logger::Error(path.Error());
    Call(onError, path.Error());
    co_return;
  }

  // Starts as a failure, so that there is an error to report whichever way the steps below end.
  Result<Picture> picture = Failure{"not in the cache"};
  // A cached file that can't be read leaves a failure here, and the servers are asked as if there
  // were none; a good download then replaces it.
  if (Files::Exists(*path)) picture = co_await InBackground([path = *path] { return ReadPicture(path); });

  using Source = Locations::TextureSource;
  // The library comes first, the main source second. A picture from the cache or the library skips
  // what is left, and `fallbackError` leaves out the library.
  for (Source source : {Source::Library, Source::Main}) {
    if (picture || (fallbackError && source == Source::Library)) continue;
    auto address = Locations::Instance().TextureAddress(source, mokId, textureName, size);
    Bytes file;
    std::string error;
    OnReply take = [&](HttpResponse& reply) { file = std::move(reply.body); };
    OnText fail = [&](const std::string& message) { error = message; };
    co_await GetRequest(*address, take, fail);
    if (!error.empty()) {
      // Replaces the error of the source before, so when both fail, the caller hears of the last
      // one.
      picture = Failure{error};
      continue;
    }
    // Takes the bytes along by moving them and the path as a copy, so the background work shares
    // nothing with this routine.
    auto decode = [file = std::move(file), path = *path] { return DecodeAndKeep(file, path); };
    picture = co_await InBackground(decode);
  }
  if (picture) {
    onSuccess(std::make_shared<Texture>(picture.Take(), textureName));
  } else {
    Call(onError, picture.Error());
  }
}

void Backend::GenerateTextureBaseOnQuality(const std::string& pathurl, int maxSizeTexture, int qualityTexture,
                                           OnText onSuccess, OnText onError) {
  Json body = Json::Object({{"path", pathurl}, {"quality", qualityTexture}, {"max_size", maxSizeTexture}});
  HttpRequest request = HttpRequest::Post(Locations::Instance().Api("/api/v2/creations/auto-resize/"),
                                          body.Write(), "application/json");
  request.headers.push_back({"Cache-Control", "no-cache"});
  request.timeLimit = 5 * 60;
  SendRequest(*this, FromApp(request), [pathurl, onSuccess, onError](HttpResponse& reply) {
    // Success needs both a good status and a body. The text of the body is passed on unchanged.
    if (reply.Ok() && !reply.body.empty()) return Call(onSuccess, std::string(reply.Text()));
    Logger::Error("The server made no copy of " + pathurl + ": " + reply.error);
    Call(onError, "access " + pathurl + "error!");
  });
}

void Backend::GetMarkerData(const std::string& markeBundlerName, OnText OnFinished, OnText OnError) {
  StartRoutine(IEGetMarkerData(markeBundlerName, OnFinished, OnError));
}

Routine Backend::IEGetMarkerData(std::string bundle, OnText OnFinished, OnText OnError) {
  co_await EndOfFrame();
  // The built-in list comes in columns already, so it is checked by another rule, stored and
  // passed on as it came. Other bundles have one member for each marker and are rearranged first.
  bool isBuiltIn = bundle == "MokuraMarker";
  auto address = Locations::Instance().MarkerListAddress(bundle);
  // Replaces the address above together with any error in it, so the check below can't fail for
  // the built-in list.
  if (isBuiltIn) address = Locations::ProductionApi("/api/marker/default/marker/data/");
  if (!address) {
    Call(OnError, address.Error());
    co_return;
  }
  OnReply finish = [&](HttpResponse& reply) {
    Json markers = Json::Parse(reply.Text()).ValueOr({});
    if (!IsMarkerList(markers, isBuiltIn)) return Call(OnError, "the reply is no list of markers");
    if (!isBuiltIn) return Call(OnFinished, ToJson(ReadMarkers(markers)));
    if (auto written = Files::Write(*Locations::Instance().MarkerList(bundle), reply.body); !written)
      Logger::Error(written.Error());
    Call(OnFinished, std::string(reply.Text()));
  };
  OnText fail = [&](const std::string& message) { Call(OnError, message); };
  co_await GetRequest(FromApp(*address), finish, fail);
}

}  // namespace Mokura
