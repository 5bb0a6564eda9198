#pragma once
#include <string>

namespace Engine {

// The wall clock's time here and now, as strftime writes it.
std::string LocalTimeText(const char* format = "%Y-%m-%d %H:%M:%S");

}  // namespace Engine
