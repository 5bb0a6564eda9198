// The helpers of MokuraUtility that deal with time.
#include <algorithm>
#include <charconv>
#include <ctime>

#include "core/utilities/I18n.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/LocalTime.h"

using namespace std::chrono;

namespace Mokura {

namespace MokuraUtility {
namespace {

// A length of time with its text: an English suffix in CalculateTime, a translation key in
// RelativeElapsedTime.
struct Unit {
  int64_t seconds;
  const char* name;
};

// A moment of the future, as clocks that differ a little give it, counts as now.
int64_t SecondsSince(Moment time) {
  return std::max<int64_t>(duration_cast<seconds>(system_clock::now() - time).count(), 0);
}

bool Parse(std::string_view text, int64_t& number) {
  auto read = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must fill the whole text: "12a", " 12" and "" are all refused.
  return read.ec == std::errc() && read.ptr == text.data() + text.size();
}

}  // namespace

Moment ConvertUnixTimestampToLocalDateTime(double totalSeconds) {
  constexpr double furthest = 9e9;  // what the clock's type can hold, about the year 2255
  // Clamped before the cast, since converting a double that the integer type can't hold is
  // undefined. A value in milliseconds such as 1.7e12 ends at 9e9.
  return Moment(
      duration_cast<system_clock::duration>(duration<double>(std::clamp(totalSeconds, -furthest, furthest))));
}

Moment ConvertUnixTimestampToLocalDateTime(std::string_view totalSeconds) {
  int64_t number = 0;
  return Parse(totalSeconds, number) ? ConvertUnixTimestampToLocalDateTime(double(number))
                                     : system_clock::now();
}

std::string ConvertLocalDateTimeToUtc(Moment dateTime) {
  return std::to_string(system_clock::to_time_t(dateTime));
}

std::string ConvertUnixTimestampToLocal(std::string_view totalSeconds) {
  // Text that is no whole number shows the present time, because the conversion falls back to now.
  return LocalTimeText(system_clock::to_time_t(ConvertUnixTimestampToLocalDateTime(totalSeconds)));
}

std::optional<Moment> ConvertStringtoDateTime(std::string_view editTime) {
  int64_t number = 0;
  // from_chars accepts a minus sign, so "-2024030" would pass as eight characters without the
  // second test.
  if (editTime.size() != 8 || editTime[0] == '-' || !Parse(editTime, number)) return {};
  // 20240301 splits into day 1, month 3 - 1 = 2 and year 2024 - 1900 = 124, as std::tm counts
  // months from 0 and years from 1900.
  std::tm date{.tm_mday = int(number % 100),
               .tm_mon = int(number / 100 % 100) - 1,
               .tm_year = int(number / 10000) - 1900};
  // Leaves it to mktime to find out whether summer time applies on that day.
  date.tm_isdst = -1;
  std::tm real = date;
  std::time_t time = std::mktime(&real);  // turns "20240231" into the 2nd of March
  if (real.tm_mday != date.tm_mday || real.tm_mon != date.tm_mon) return {};
  return system_clock::from_time_t(time);
}

std::string CalculateTime(Moment time) {
  constexpr Unit units[] = {{86400, " day"}, {3600, " hour"}, {60, " minute"}, {1, " second"}};
  int64_t elapsed = SecondsSince(time);
  // The search stops before the last entry, which makes seconds the fallback even for 0. 200000
  // seconds match the day, and 200000 / 86400 gives "2 days ago".
  auto unit = std::find_if(std::begin(units), std::end(units) - 1,
                           [&](Unit unit) { return elapsed >= unit.seconds; });
  int64_t count = elapsed / unit->seconds;
  return std::to_string(count) + unit->name + (count > 1 ? "s ago" : " ago");
}

std::string RelativeElapsedTime(Moment targetTime) {
  constexpr int64_t day = 86400;
  // Months count as 30 days and years as 360, so 45 days are one month. The order from long to
  // short matters, because the first unit that fits is taken.
  constexpr Unit units[] = {{360 * day, "Label_Year"}, {30 * day, "Label_Month"}, {7 * day, "Label_Week"},
                            {day, "Label_Day"},        {3600, "Label_Hour"},      {60, "Label_Minute"}};
  const I18n& texts = I18n::Instance();
  std::string ago = " " + texts.Translate("Label_Ago");
  int64_t elapsed = SecondsSince(targetTime);
  // 36000 days are a hundred of these 360-day years.
  if (elapsed >= 36000 * day) return texts.Translate("Label_HundredYears") + ago;
  auto unit = std::find_if(std::begin(units), std::end(units) - 1,
                           [&](Unit unit) { return elapsed >= unit.seconds; });
  // Less than a minute falls back to the minute unit and would give 0; it is raised to 1.
  int64_t count = std::max<int64_t>(elapsed / unit->seconds, 1);
  return std::to_string(count) + " " + texts.Translate(unit->name, {count}) + ago;
}

}  // namespace MokuraUtility

}  // namespace Mokura
