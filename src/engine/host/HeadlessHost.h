#pragma once
#include "engine/base/Result.h"
#include "engine/host/HostOptions.h"

namespace Engine {

class App;

// The same app without any display: it draws into memory (see Graphics::ReadScreen) and whoever calls
// `App::Step` drives it. The services of the desktop are the ones that do without a window. Fails when the
// machine can't draw.
Result<void> OpenHeadless(App& app, const HostOptions& options);

}  // namespace Engine
