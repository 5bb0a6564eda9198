/*
 * Reads the fields with sscanf, checks the date and lets mktime convert them as local time.
 */
#include "core/utilities/RecordTime.h"

#include <cstdio>

namespace Mokura {

std::optional<std::time_t> ReadRecordTime(const std::string& text) {
  std::tm time{.tm_mday = 0};
  // The starred separator is read but not counted, so a date alone gives 3 and its time stays at
  // midnight.
  int found = std::sscanf(text.c_str(), "%4d-%2d-%2d%*1[ T]%2d:%2d:%2d", &time.tm_year, &time.tm_mon,
                          &time.tm_mday, &time.tm_hour, &time.tm_min, &time.tm_sec);
  if (found < 3 || time.tm_mon < 1 || time.tm_mon > 12 || time.tm_mday < 1 || time.tm_mday > 31) return {};
  time.tm_year -= 1900;
  time.tm_mon -= 1;
  time.tm_isdst = -1;
  return std::mktime(&time);
}

}  // namespace Mokura
