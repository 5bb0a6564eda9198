#pragma once
#include "core/utilities/TextArguments.h"

namespace Mokura {

// How the viewer shows a project, and in AR: what pages, links and host apps ask for. It stands in the
// preferences until the viewer starts. Each function that takes what was sent ends at the first value that
// can't be read, with false; what came before it is written.
namespace ViewerOptions {

void Reset();  // all but "onlyAR"
// All of them, and the font and the logo that a host app has brought.
void ForgetHost();
bool Write(const TextArguments& sent);
// How AR looks for surfaces; 2: until it has seen `minimumareascanned` square metres.
bool WriteSurfaceSearch(const TextArguments& sent);
bool WriteForScanner(const TextArguments& sent);

// The way to the viewer for the "projectId" that was sent, and back home from there: all but the opening
// itself, which is MokInterface::ViewProject.
bool PrepareViewer(const TextArguments& sent);

}  // namespace ViewerOptions

}  // namespace Mokura
