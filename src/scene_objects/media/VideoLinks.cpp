/*
 * Sorts out video addresses and turns links into the addresses needed to show them. A link's id
 * gives its thumbnail; QuestionFor makes the request for the information service, and ChooseStream
 * reads the reply and picks one file from it. The functions keep no state of their own, and the
 * site and service addresses come from Settings.
 */
#include "scene_objects/media/VideoLinks.h"

#include <initializer_list>

#include "backend/loading/ProjectDownloads.h"
#include "core/state/Settings.h"
#include "engine/base/LowerCase.h"
#include "engine/net/Http.h"

namespace Mokura {

namespace {

// What stands behind the first of the marks, up to the next part of the address.
std::string PartBehind(std::string_view link, std::initializer_list<std::string> marks) {
  // The earliest place in the link wins, and an empty part is passed over. With the mark v=, the
  // text v=&v=abc&t=5 gives abc.
  for (size_t at = 0; at < link.size(); ++at) {
    std::string_view rest = link.substr(at);
    for (const std::string& mark : marks) {
      if (!rest.starts_with(mark)) continue;
      std::string_view part = rest.substr(mark.size());
      part = part.substr(0, part.find_first_of("?&/"));
      if (!part.empty()) return std::string(part);
    }
  }
  return "";
}

}  // namespace

bool VideoLinks::IsDirect(std::string address) {
  return LowerCase(address).find(".mp4") != std::string::npos;
}

bool VideoLinks::IsOnWeb(std::string_view address) {
  // Without :// the whole address is taken for the scheme, so a/clip.mp4 isn't on the web.
  std::string scheme = LowerCase(address.substr(0, address.find("://")));
  return scheme == "http" || scheme == "https";
}

std::string VideoLinks::ExtractYouTubeVideoId(const std::string& link) {
  std::string id =
      PartBehind(link, {Settings::Text("videoSite") + "/shorts/", Settings::Text("videoSiteShort") + "/"});
  return id.empty() ? PartBehind(link, {"v=", "v/", "embed/"}) : id;
}

std::string VideoLinks::ThumbnailOf(const std::string& address) {
  if (IsDirect(address)) {
    std::string picture = ProjectDownloads::ThumbnailOf(address);
    // An unchanged address means that there is no picture.
    return picture == address ? "" : picture;
  }
  std::string id = ExtractYouTubeVideoId(address);
  return id.empty() ? "" : Settings::Text("videoThumbnails") + "/vi/" + UrlEncode(id) + "/0.jpg";
}

std::string VideoLinks::QuestionFor(const std::string& link) {
  return Settings::Text("videoInfoService") + "/get_video_info?url=" + UrlEncode(link);
}

Result<std::string> VideoLinks::ChooseStream(std::string_view reply) {
  Result<VideoJsonData> data = FromJson<VideoJsonData>(reply);
  if (!data) return data.AsFailure();
  if (data->info.empty()) return Failure{"the video is unknown"};
  const Format* best = nullptr;
  for (const Format& format : data->info[0].formats) {
    // Of heights 144, 360, 720 and 1080 with the right sound, 360 is taken; of equal heights the
    // first stays.
    bool fits = format.acodec == "mp4a.40.2" && format.height > 144 && format.height <= 720;
    if (fits && IsOnWeb(format.url) && (!best || format.height < best->height)) best = &format;
  }
  if (!best) return Failure{"the video has no stream that fits"};
  return best->url;
}

}  // namespace Mokura
