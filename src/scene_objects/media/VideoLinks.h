#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"

namespace Mokura {

// Videos are given by the address of their file or by a link to a page of the video-sharing site. A service
// tells which files stand behind such a link.
namespace VideoLinks {

bool IsDirect(std::string address);      // of a file
bool IsOnWeb(std::string_view address);  // projects are strangers' work: no other address is opened

std::string ExtractYouTubeVideoId(const std::string& link);  // empty when the link has none
std::string ThumbnailOf(const std::string& address);         // the picture's address; empty: there is none

struct Format {
  int height = 0;      // in pixels
  std::string acodec;  // the sound's, such as "mp4a.40.2"
  std::string url;
  RECORD_FIELDS(height, acodec, url)
};
struct Info {
  std::vector<Format> formats;
  RECORD_FIELDS(formats)
};
// The service's reply.
struct VideoJsonData {
  std::vector<Info> info;  // one for each video
  RECORD_FIELDS(info)
};

std::string QuestionFor(const std::string& link);  // the service's address for it
// The smallest stream with sound that still looks good on a surface in the world.
Result<std::string> ChooseStream(std::string_view reply);

}  // namespace VideoLinks

}  // namespace Mokura
