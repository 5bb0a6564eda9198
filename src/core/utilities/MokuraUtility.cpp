/*
 * Gathers mostly independent helpers for text, numbers, layers, stored names, memory, frame rate
 * and web pages. The text helpers take UTF-8 and share one loop, ChangeCase, which decodes,
 * changes and encodes a character at a time. FrameRate is an app service that measures frames:
 * WatchFrameRate asks for it early, and WaitForStableFps polls it.
 */
#include "core/utilities/MokuraUtility.h"

#include <malloc.h>

#include <array>
#include <charconv>
#include <cmath>
#include <cwctype>
#include <limits>

#include "core/project/VectorValue.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/device/AddressOpener.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

// UTF-8 continuation bytes have the form 10xxxxxx, so counting the others counts code points: "é"
// has two bytes but one start.
bool IsCharacterStart(char byte) { return (byte & 0xC0) != 0x80; }

// Letter case of all languages, whatever the user's settings are.
std::string ChangeCase(std::string_view text, const std::function<wint_t(wint_t, locale_t)>& change) {
  static locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  // mbrtowc and wcrtomb follow the calling thread's locale. It is switched for the loop and must
  // be put back before returning, or later code on this thread would run with it.
  locale_t previous = uselocale(unicode);
  std::string changed;
  std::mbstate_t reading{}, writing{};
  while (!text.empty()) {
    wchar_t letter = 0;
    size_t length = std::mbrtowc(&letter, text.data(), text.size(), &reading);
    // mbrtowc reports invalid and cut-off sequences as huge size_t values, greater than the text's
    // size, and a NUL byte as 0. Copying one byte and resetting the state keeps the loop moving
    // forward.
    if (length == 0 || length > text.size()) {  // no valid text: the byte stays
      reading = {};
      length = 1;
      changed += text[0];
    } else {
      std::array<char, 16> bytes;
      changed.append(bytes.data(),
                     std::wcrtomb(bytes.data(), wchar_t(change(wint_t(letter), unicode)), &writing));
    }
    text.remove_prefix(length);
  }
  uselocale(previous);
  return changed;
}

std::string WithUnit(double value, double step, const char* unit) {
  return FixedNumberText(value / step, 2) + unit;
}

// The lengths of the last frames.
class FrameRate {
 public:
  explicit FrameRate(App& app)
      : frames_(app.On(Phase::Input,
                       [this, &app] { seconds_[frame_++ % seconds_.size()] = app.Time().RealDelta(); })) {}

  // Also when waiting has brought nothing: this device is as slow as that. Once it draws faster, waiting
  // makes sense again.
  bool IsStable() {
    constexpr double enough = 20;  // frames a second
    double sum = 0;
    for (float seconds : seconds_) sum += seconds;
    // Ten frames at 20 a second last 0.5 seconds, so a sum up to that is fast. Until ten frames
    // are measured, the empty slots would make the sum too small, hence the first condition.
    bool isFast = frame_ >= seconds_.size() && double(seconds_.size()) >= sum * enough;
    if (isFast) isSlowDevice_ = false;
    return isFast || isSlowDevice_;
  }
  void GiveUp() { isSlowDevice_ = true; }

 private:
  // A ring: the frame counter's remainder picks the slot, so the eleventh frame overwrites the
  // first.
  std::array<float, 10> seconds_{};
  size_t frame_ = 0;
  bool isSlowDevice_ = false;
  // Declared last and so destroyed first, while the array that its callback writes to still
  // exists.
  Subscription frames_;
};

}  // namespace

namespace MokuraUtility {

int CharacterCount(std::string_view text) {
  return int(std::count_if(text.begin(), text.end(), IsCharacterStart));
}

std::string CutText(std::string_view text, int length) {
  int count = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    // True at the start of the first character too many, so the cut can't split a UTF-8 sequence.
    // "abc" at 3 never gets there and returns without dots. A negative length counts as 0.
    if (IsCharacterStart(text[at]) && count++ == std::max(length, 0))
      return std::string(text.substr(0, at)) + "...";
  }
  return std::string(text);
}

std::string TitleCase(std::string_view text) {
  bool isInWord = false;
  return ChangeCase(text, [&](wint_t letter, locale_t locale) {
    bool startsWord = !isInWord;
    // An apostrophe within a word doesn't end it, so "DON'T" becomes "Don't" and not "Don'T".
    // Digits belong to words too: "3D" becomes "3d".
    isInWord = iswalnum_l(letter, locale) || (isInWord && letter == L'\'');
    return startsWord ? towupper_l(letter, locale) : towlower_l(letter, locale);
  });
}

std::string UsernameFormatter(std::string_view value) {
  std::string name = ChangeCase(value, towlower_l);
  std::erase(name, ' ');
  return name;
}

std::string ShortenedNumeric(int64_t number) {
  // 1000 itself stays "1000" and 1001 gives "1.0k". Negative numbers are written in full.
  return number <= 1000 ? std::to_string(number) : FixedNumberText(double(number) / 1000, 1) + "k";
}

float ConvertShortFLoat(float number) {
  if (!std::isfinite(number)) return number;
  // Rounds by way of decimal text, so the result is the float read from the short form. Infinity
  // and NaN have left before this.
  ParseNumber(NumberText(number, 3), number);
  return number;
}

int ConvertBaseUnit(std::string_view text) {
  size_t start = text.find_first_of("0123456789");
  if (start == text.npos) return 0;
  int64_t number = 0;
  const char* end = text.data() + text.size();
  auto read = std::from_chars(text.data() + start, end, number);
  // The unit is all that follows the digits and must match exactly: "5 MB" has the unit " MB" and
  // gives 0. Text before the first digit, including a minus sign, is skipped.
  std::string_view unit(read.ptr, size_t(end - read.ptr));
  int64_t factor = unit == "MB" ? 1000000 : unit == "K" ? 1000 : 0;
  int64_t most = std::numeric_limits<int>::max();
  // Dividing the limit avoids overflow in the product: for "3000MB", 3000 exceeds 2147483647 /
  // 1000000 = 2147, so the largest int is returned. Digits beyond int64_t leave number at 0, which
  // is why the error code is checked as well.
  if (factor > 0 && (read.ec != std::errc() || number > most / factor)) return int(most);
  return int(number * factor);
}

std::string ConvertBytesMetric(double bytes) {
  return bytes < 1000 ? NumberText(bytes, 0) + "B" : ConvertToMetric(bytes) + "B";
}

std::string ConvertToMetric(double value) {
  if (value < 1e3) return NumberText(value, 2);
  if (value < 1e6) return WithUnit(value, 1e3, "K");
  if (value < 1e9) return WithUnit(value, 1e6, "M");
  return WithUnit(value, 1e9, "G");
}

Vec3 RemoveNanValue(Vec3 vector) {
  for (int axis = 0; axis < 3; ++axis) {
    if (std::isnan(vector[axis])) vector[axis] = 0;
  }
  return vector;
}

VectorValue RemoveNanVectorValue(const VectorValue& vector) {
  VectorValue cleaned = vector;
  for (std::string* component : {&cleaned.x, &cleaned.y, &cleaned.z}) {
    if (ChangeCase(*component, towlower_l) == "nan") *component = "0";
  }
  return cleaned;
}

void SetLayerRecursively(SceneObject& object, int layer) {
  object.SetLayer(layer);
  for (SceneObject* child : object.Children()) {
    if (child->GetLayer() != layer) SetLayerRecursively(*child, layer);
  }
}

std::string MD5Encryption(std::string_view inputData) {
  // MD5 only derives the key from a setting; the text itself is encrypted with triple DES and
  // written as Base64. Another pass phrase yields other names, so preferences stored under the
  // earlier ones would no longer be found.
  Bytes key = Md5(AsBytes(Settings::Text("preferencePassPhrase")));
  return ToBase64(*EncryptTripleDes(AsBytes(inputData), key));
}

void CleanManagedHeap() {
  Logger::Info("CleanManagedHeap");
  // A glibc call that frees no objects; it returns heap pages that are already free.
  malloc_trim(0);
}

void WatchFrameRate() { App::Current().Service<FrameRate>(); }

Routine WaitForStableFps() {
  App& app = App::Current();
  auto& frameRate = app.Service<FrameRate>();
  double latest = app.Time().RealNow() + 1;
  auto isOver = [&app, &frameRate, latest] { return frameRate.IsStable() || app.Time().RealNow() >= latest; };
  co_await Until(isOver);
  // After a timeout this makes IsStable true, so the next call passes at once instead of spending
  // another second.
  if (!frameRate.IsStable()) frameRate.GiveUp();
}

void OpenPage(const std::string& address) {
  // A failure goes to the log alone; the caller learns nothing of it.
  if (auto opened = App::Current().Service<AddressOpener>().Open(address); !opened)
    Logger::Error(opened.Error());
}

void OpenStudioUpdatesLink() { OpenPage(Settings::Text("productSite") + "/studio-updates"); }
void OpenLearningResourcesLink() { OpenPage(Settings::Text("productSite") + "/learning-resources"); }
void OpenAccountLink() { OpenPage(Settings::Text("accountSite")); }
void OpenCommunityLink() { OpenPage(Settings::Text("communityPage")); }

}  // namespace MokuraUtility

}  // namespace Mokura
