#pragma once
#include <cstddef>
#include <initializer_list>

namespace Engine {

// For a process that will read strangers' files with a library that may have faults: whoever takes it over by
// such a file shall find nothing there. Takes its rights for good: afterwards it can calculate, with threads
// and `memory` more bytes than it has now, and read and write the open files that it keeps. It opens no
// others, makes no connections, starts no programs and reaches no other process; it ends with its parent.
// False where the system can't do that: then it must not read them.
bool Confine(std::initializer_list<int> keptFiles, size_t memory);

}  // namespace Engine
