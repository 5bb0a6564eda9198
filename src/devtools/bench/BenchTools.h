/*
 * Declares one function, which returns a list of BenchTool by value.
 */
#pragma once
#include <vector>

#include "devtools/bench/Bench.h"

namespace Mokura::DevTools {

std::vector<BenchTool> AllBenchTools();

}  // namespace Mokura::DevTools
