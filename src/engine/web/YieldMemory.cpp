// A library of its own, which the browser loads into each process that shows pages. When memory runs out, the
// system ends one of those, which come back, rather than the app with its unsaved work.
#include <fstream>

extern "C" void webkit_web_process_extension_initialize(void*) {
  std::ofstream("/proc/self/oom_score_adj") << 1000;  // before all others
}
