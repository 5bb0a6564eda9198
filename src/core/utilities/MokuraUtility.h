#pragma once
#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/Engine.h"
#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/data/Crypto.h"
#include "engine/images/Picture.h"
#include "engine/math/Math.h"
#include "engine/render/Texture.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Sprite.h"

namespace Engine {
class SceneObject;
}

namespace Mokura {

struct VectorValue;

// Small helpers that many modules share.
namespace MokuraUtility {

// Texts. Lengths count characters.
int CharacterCount(std::string_view text);
std::string CutText(std::string_view text, int length);  // "abcdef" at 3: "abc..."
std::string TitleCase(std::string_view text);
std::string UsernameFormatter(std::string_view value);  // no spaces, lower case

// Numbers.
std::string ShortenedNumeric(int64_t number);  // 1500: "1.5k"
float ConvertShortFLoat(float number);         // at most three decimals
int ConvertBaseUnit(std::string_view text);    // "5MB": 5000000, "12K": 12000; 0 for other units
std::string ConvertBytesMetric(double bytes);  // "500B", "1.50KB", "2.00MB"
std::string ConvertToMetric(double value);     // "500", "1.50K", "2.00M"
Vec3 RemoveNanValue(Vec3 vector);              // 0 in place of each NaN
VectorValue RemoveNanVectorValue(const VectorValue& vector);

// Moments, by the device's clock and time zone.
using Moment = std::chrono::system_clock::time_point;
Moment ConvertUnixTimestampToLocalDateTime(double totalSeconds);
Moment ConvertUnixTimestampToLocalDateTime(std::string_view totalSeconds);  // now when it is no whole number
std::string ConvertLocalDateTimeToUtc(Moment dateTime);                     // seconds since 1970
std::string ConvertUnixTimestampToLocal(std::string_view totalSeconds);     // "2024-03-01 14:05:00"
std::optional<Moment> ConvertStringtoDateTime(std::string_view editTime);   // "20240301": its first moment
std::string CalculateTime(Moment time);                                     // "3 days ago"
std::string RelativeElapsedTime(Moment targetTime);                         // the same in the user's language

// Sets the layer of the object and of all below it. A child that is already on the layer is left out with all
// that is below it.
void SetLayerRecursively(SceneObject& object, int layer);

// The name under which a preference is stored whose key must not be readable as a word.
std::string MD5Encryption(std::string_view inputData);

// Gives memory that nothing uses any more back to the system.
void CleanManagedHeap();
// Ends as soon as the app draws at least 20 frames a second, after a second at the latest. Costs no frame
// when the rate is steady already.
Routine WaitForStableFps();
void WatchFrameRate();  // at the start: else the first who waits does so until enough frames are known

// Pages in the user's browser. An address that may not be opened is logged.
void OpenPage(const std::string& address);
void OpenStudioUpdatesLink();
void OpenLearningResourcesLink();
void OpenAccountLink();
void OpenCommunityLink();

// Pictures. How large they may be depends on the device's level, and for some on how much the project holds.
struct PictureSize {
  int width, height;
  bool operator==(const PictureSize&) const = default;
};
int GetMaxSizeMeshTexture(bool isMainTexture);  // longest edge of a model's texture
PictureSize RecommendTextureSize(int deviceSpec, int width, int height, bool is3dObject);

// Hands over a copy whose longer edge has 1024 pixels, also of smaller pictures. Works on another thread.
Routine ResizeTexture(Picture source, std::function<void(Picture)> onFinish);
Picture ResampleAndCrop(const Picture& source, int targetWidth, int targetHeight);  // the middle of it
// In place. Large pictures hold up the frame: resize them in a background job before making the texture.
void ResizeTextureRuntime(Texture& texture, int targetX, int targetY);

// The identity of an image file: its MD5 in hexadecimal digits.
inline std::string GetImageHash(ByteView imageData) { return Md5Hex(imageData); }
inline SpritePtr ConvertTexture2DToSprite(TexturePtr texture) { return MakeSprite(std::move(texture)); }
// Writes the picture that the user is about to share into the app's folder, on any thread. Returns its path.
Result<std::string> SaveTemporaryTexture2D(const Picture& picture, const std::string& folder);

}  // namespace MokuraUtility

}  // namespace Mokura
