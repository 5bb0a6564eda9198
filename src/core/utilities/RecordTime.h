#pragma once
#include <ctime>
#include <optional>
#include <string>

namespace Mokura {

// Local time, as records have it: "2024-03-05 14:30:00", also with a "T" or without the time.
std::optional<std::time_t> ReadRecordTime(const std::string& text);

}  // namespace Mokura
