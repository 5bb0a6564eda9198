#pragma once
#include <functional>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"

namespace Engine {

struct IsolationLimits {
  int seconds = 10;
  size_t memory = 1536ull << 20;  // beyond what this process already has
};

// Runs the work in a process of its own and returns what it made. For libraries that may crash, hang or eat
// all memory on a malicious file: then this is a failure like any other. An exception is one too.
Result<Bytes> RunIsolated(const std::function<Bytes()>& work, IsolationLimits limits = {});

}  // namespace Engine
