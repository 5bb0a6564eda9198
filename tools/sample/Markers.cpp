#include "Markers.h"

#include "Paints.h"
#include "Prints.h"
#include "backend/records/ListMarkerData.h"
#include "engine/codes/QRCode.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace Mokura {

namespace {

// Pictures and records side by side, as the scanner keeps them.
class MarkerFolder {
 public:
  explicit MarkerFolder(const std::string& resources) : resources_(resources) {}

  Result<void> Add(const std::string& id, const std::string& project, const Print& print, bool isCombined) {
    list_.marker_id.push_back(id);
    list_.path.push_back(id + ".mokura");
    list_.create_time.push_back("");
    list_.update_time.push_back("1");
    list_.title.push_back(print.title);
    list_.project_id.push_back(project);
    list_.marker_bundle_id.push_back("MokuraMarker");
    list_.base_rotation.push_back("y");
    list_.fixed_layout.push_back(false);
    list_.multi_marker.push_back(isCombined);
    return Files::Write(PathOf(id), EncodeJpeg(print.Draw(resources_), 86));
  }
  Result<void> Finish() { return Files::Write(PathOf("MokuraMarkerMarkerData"), ToJson(list_)); }

 private:
  std::string PathOf(const std::string& name) const { return resources_ + "/Markers/" + name + ".mokura"; }

  const std::string& resources_;
  ListMarkerData list_;
};

// A code in the middle of a sheet, its modules in whole pixels.
Result<Picture> DrawCode(const std::string& text) {
  Result<Picture> modules = MakeQRCode(text);
  if (!modules) return modules;
  Picture sheet(Print::viewWidth, Print::viewHeight, Color::White);
  int scale = sheet.height / (modules->height + 6), side = modules->width * scale;
  int left = (sheet.width - side) / 2, bottom = (sheet.height - side) / 2;
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) sheet.Set(left + x, bottom + y, modules->At(x / scale, y / scale));
  }
  return sheet;
}

}  // namespace

Result<void> MakeMarkers(const PmokLoader::PMOKData& harbour, const Harbour::Toys& toys,
                         const std::string& resources) {
  MarkerFolder folder(resources);
  Picture large = Harbour::DrawPoster(harbour, toys, resources, Print::viewWidth * 2, Print::viewHeight * 2);
  Picture view = Resized(large, Print::viewWidth, Print::viewHeight);
  Print poster{"Little Harbour", "Point your camera here and watch it wake up", 0x379FA6, 0xE0523F, 1, view};
  if (auto added = folder.Add(Harbour::projectId, Harbour::projectId, poster, false); !added) return added;

  Result<Picture> code = DrawCode(Harbour::projectId);
  if (!code) return code.AsFailure();
  Print qr{"QR marker", "The code says which project stands here", 0x9DB6E4, 0x2F4A6D, 7, *code};
  if (auto added = folder.Add("markerqr02", "markerqr02", qr, false); !added) return added;
  return folder.Finish();
}

}  // namespace Mokura
