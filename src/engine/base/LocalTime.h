#pragma once
#include <ctime>
#include <string>

namespace Engine {

// The wall clock's time here and now, as strftime writes it.
std::string LocalTimeText(const char* format = "%Y-%m-%d %H:%M:%S");
// The same of another moment.
std::string LocalTimeText(std::time_t moment, const char* format = "%Y-%m-%d %H:%M:%S");

}  // namespace Engine
