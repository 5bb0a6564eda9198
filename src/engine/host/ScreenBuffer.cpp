/*
 * Keeps a framebuffer of its own, with colour and depth, that outlasts the redraws of the window.
 * Bind makes it the target and CopyTo brings its colours to another framebuffer.
 */
#include "engine/host/ScreenBuffer.h"

#include <epoxy/gl.h>

namespace Engine {

void ScreenBuffer::Bind(int width, int height) {
  if (width != width_ || height != height_) {
    // A new size means new storage, and the old picture is lost. At first the names are 0, which
    // GL ignores when deleting.
    Release();
    width_ = width;
    height_ = height;
    glGenRenderbuffers(1, &color_);
    glBindRenderbuffer(GL_RENDERBUFFER, color_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glGenRenderbuffers(1, &depth_);
    glBindRenderbuffer(GL_RENDERBUFFER, depth_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
    // New storage has undefined content, so it starts as opaque black.
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
  glViewport(0, 0, width, height);
}

void ScreenBuffer::CopyTo(unsigned framebuffer, int width, int height) const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
  // A scissor left over from drawing would cut the copy.
  glDisable(GL_SCISSOR_TEST);
  bool isSameSize = width == width_ && height == height_;
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                    isSameSize ? GL_NEAREST : GL_LINEAR);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

void ScreenBuffer::Release() {
  glDeleteFramebuffers(1, &framebuffer_);
  glDeleteRenderbuffers(1, &color_);
  glDeleteRenderbuffers(1, &depth_);
  // Makes the next Bind build everything anew, even for the same size.
  width_ = height_ = 0;
}

}  // namespace Engine
