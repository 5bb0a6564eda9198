#pragma once
#include <sys/types.h>

#include <functional>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/isolation/OpenFile.h"

namespace Engine {

// Starts a program, by its path and its arguments. It gets the file, as that number of its own. -1 when it
// can't be started.
pid_t StartProgram(std::vector<std::string> command, const OpenFile& file, int number);

// Lets a program read the file and returns what that made of it. For libraries that may crash, hang or eat
// all memory on a malicious file: then this is a failure like any other.
Result<Bytes> RunIsolated(std::vector<std::string> command, ByteView file, int seconds = 10);

// The program's part: does the work, without rights (`Confine`), and ends. An exception is a failure, too.
[[noreturn]] void AnswerIsolated(const std::function<Bytes(ByteView file)>& work,
                                 size_t memory = 1536ull << 20);

}  // namespace Engine
