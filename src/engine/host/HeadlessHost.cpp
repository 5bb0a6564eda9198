/*
 * Sets the app up to draw without a window: it creates a GL context, gives Device and Screen the
 * size and dpi of the profile, and hands Graphics an OpenGL device. If there is no context, it
 * fails before any service is touched.
 */
#include "engine/host/HeadlessHost.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"

namespace Engine {

Result<void> OpenHeadless(App& app, const HostOptions& options) {
  auto context = HeadlessContext::Create();
  if (!context) return context.AsFailure();
  const DeviceProfile& profile = options.profile;
  app.Service<Device>().SetProfile(profile);
  app.Service<Screen>().Set(profile.width, profile.height, profile.dpi,
                            profile.SafeArea(profile.width, profile.height));
  app.Service<Graphics>().UseDevice(
      OpenGlDevice::Create(options.shaderFolder, [context = *context] { context->MakeCurrent(); }));
  return {};
}

}  // namespace Engine
