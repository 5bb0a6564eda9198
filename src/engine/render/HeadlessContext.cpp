/*
 * Opens an OpenGL 3.3 core context through EGL on Mesa's surfaceless platform. Create takes the
 * steps in the order EGL needs (display, API, configuration, context), returns a Failure at the
 * first that doesn't work and makes the finished context current on the calling thread. It has no
 * surface, so drawing has to go into framebuffer objects.
 */
#include "engine/render/HeadlessContext.h"

#include <epoxy/egl.h>

namespace Engine {

Result<std::shared_ptr<HeadlessContext>> HeadlessContext::Create() {
  if (!epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) {
    return Failure{"EGL can't draw without a display here"};
  }
  EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  // eglBindAPI decides what eglCreateContext makes; without it that would be OpenGL ES.
  if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_API)) {
    return Failure{"EGL didn't start"};
  }
  const EGLint configWishes[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_BIT,
                                 EGL_NONE};
  EGLConfig config;
  EGLint count = 0;
  // The call also succeeds when nothing matches, hence the look at the count.
  if (!eglChooseConfig(display, configWishes, &config, 1, &count) || count == 0) {
    return Failure{"EGL has no configuration for OpenGL"};
  }
  const EGLint contextWishes[] = {EGL_CONTEXT_MAJOR_VERSION,
                                  3,
                                  EGL_CONTEXT_MINOR_VERSION,
                                  3,
                                  EGL_CONTEXT_OPENGL_PROFILE_MASK,
                                  EGL_CONTEXT_OPENGL_CORE_PROFILE_BIT,
                                  EGL_NONE};
  EGLContext context = eglCreateContext(display, config, EGL_NO_CONTEXT, contextWishes);
  if (context == EGL_NO_CONTEXT) return Failure{"No OpenGL 3.3 here"};

  std::shared_ptr<HeadlessContext> made(new HeadlessContext());
  made->display_ = display;
  made->context_ = context;
  made->MakeCurrent();
  return made;
}

HeadlessContext::~HeadlessContext() {
  if (!context_) return;
  // EGL puts off destroying a context while it is current, so it is released first.
  eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
  eglDestroyContext(display_, context_);
}

void HeadlessContext::MakeCurrent() { eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, context_); }

}  // namespace Engine
