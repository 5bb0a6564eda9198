// The helpers of MokuraUtility that deal with pictures.
#include <algorithm>
#include <cmath>

#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace MokuraUtility {
namespace {

// A very long and thin picture keeps at least one pixel each way.
PictureSize Scaled(int width, int height, int longerEdge) {
  // 4000 x 2000 with a longer edge of 1024 gives the scale 0.256 and so 1024 x 512; 3000 x 1 would
  // round to a height of 0 and gets 1. Smaller pictures are enlarged. One edge must be above 0, as
  // the longer one divides.
  double scale = double(longerEdge) / std::max(width, height);
  auto edge = [&](int length) { return std::max(int(std::nearbyint(length * scale)), 1); };
  return {edge(width), edge(height)};
}

bool HoldsLittle(const Preferences& preferences) {
  // Unless both counts are stored, the project doesn't count as small.
  if (!preferences.Has("totalobject3d") || !preferences.Has("totalobjectimage")) return false;
  int objects = preferences.GetInt("totalobject3d"), images = preferences.GetInt("totalobjectimage");
  // Two objects with five images pass by the first case and three with two by the last; three with
  // three fail.
  return (objects <= 2 && images < 6) || (objects < 2 && images <= 7) || (objects <= 3 && images <= 2);
}

// The longest edge of a picture for each device level.
std::array<int, 3> Caps(bool is3dObject) {
  // The result is indexed by device level, 0 to 2. On iOS, pictures outside 3D objects get lower
  // caps at levels 1 and 2 unless the project holds little.
  App& app = App::Current();
  bool isIos = app.Service<Device>().platform == Platform::Ios;
  if (is3dObject) return {isIos ? 256 : 512, 1024, 2048};
  if (isIos && !HoldsLittle(app.Service<Preferences>())) return {512, 512, 1024};
  return {512, 1024, 2048};
}

}  // namespace

int GetMaxSizeMeshTexture(bool isMainTexture) {
  App& app = App::Current();
  // A device without a stored level counts as level 1. Levels other than 0 and 1 share the largest
  // size.
  int level = app.Service<Preferences>().GetInt("DeviceLevel", 1);
  if (isMainTexture) return level == 0 ? 256 : level == 1 ? 512 : 1024;
  int lowest = app.Service<Device>().platform == Platform::Ios ? 64 : 128;
  return level == 0 ? lowest : level == 1 ? 256 : 512;
}

PictureSize RecommendTextureSize(int deviceSpec, int width, int height, bool is3dObject) {
  // An unknown level leaves the size as it is, and this also guards the array index below.
  if (deviceSpec < 0 || deviceSpec > 2) return {width, height};
  int cap = Caps(is3dObject)[size_t(deviceSpec)];
  // Only shrinks: at level 1, a 1500 x 3000 texture of a 3D object exceeds 1024 and becomes 512 x
  // 1024.
  return std::max(width, height) <= cap ? PictureSize{width, height} : Scaled(width, height, cap);
}

Routine ResizeTexture(Picture source, std::function<void(Picture)> onFinish) {
  // For an empty picture the routine ends without calling onFinish.
  if (source.IsEmpty()) co_return;
  // The job takes the pixels with it, so the other thread doesn't depend on the caller's picture.
  auto resize = [source = std::move(source)] {
    PictureSize size = Scaled(source.width, source.height, 1024);
    return Resized(source, size.width, size.height);
  };
  Picture resized = co_await InBackground(resize);
  if (onFinish) onFinish(std::move(resized));
}

Picture ResampleAndCrop(const Picture& source, int targetWidth, int targetHeight) {
  if (source.IsEmpty() || targetWidth <= 0 || targetHeight <= 0) return {};
  double aspect = double(targetWidth) / targetHeight;
  // Finds the largest area of the target's shape; the clamps keep it inside the source. For 1600 x
  // 900 to 300 x 300, both edges become 900 and the crop starts at x = (1600 - 900) / 2 = 350, y =
  // 0.
  int width = std::clamp(int(std::lround(source.height * aspect)), 1, source.width);
  int height = std::clamp(int(std::lround(source.width / aspect)), 1, source.height);
  Picture middle = Cropped(source, (source.width - width) / 2, (source.height - height) / 2, width, height);
  return Resized(middle, targetWidth, targetHeight);
}

void ResizeTextureRuntime(Texture& texture, int targetX, int targetY) {
  // Resizing needs the pixels in memory; a texture without them stays unchanged.
  if (texture.Pixels().IsEmpty()) {
    Logger::Error("Read/Write is not enabled on texture " + texture.name);
    return;
  }
  texture.SetPixels(Resized(texture.Pixels(), targetX, targetY));
}

Result<std::string> SaveTemporaryTexture2D(const Picture& picture, const std::string& folder) {
  // The name is fixed, so calls with the same folder share one path.
  std::string path = folder + "/shareImage.png";
  Result<void> written = Files::Write(path, EncodePng(picture));
  return written ? Result(path) : written.AsFailure();
}

}  // namespace MokuraUtility

}  // namespace Mokura
