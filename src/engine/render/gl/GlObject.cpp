/*
 * Makes GL objects and deletes them later from a queue. A GlObject that ends only hands its kind
 * and name to the GlReleases it shares, and DeleteAll, which needs the context current, makes the
 * GL calls.
 */
#include "engine/render/gl/GlObject.h"

namespace Engine {

void GlReleases::Add(GlKind kind, GLuint name) {
  std::lock_guard lock(mutex_);
  names_.emplace_back(kind, name);
}

void GlReleases::DeleteAll() {
  std::vector<std::pair<GlKind, GLuint>> names;
  {
    std::lock_guard lock(mutex_);
    // The lock is held just for the swap, so another thread's Add doesn't wait for the driver;
    // names added meanwhile stay for the next call.
    names.swap(names_);
  }
  for (auto [kind, name] : names) {
    switch (kind) {
      case GlKind::Buffer:
        glDeleteBuffers(1, &name);
        break;
      case GlKind::Texture:
        glDeleteTextures(1, &name);
        break;
      case GlKind::VertexArray:
        glDeleteVertexArrays(1, &name);
        break;
      case GlKind::Framebuffer:
        glDeleteFramebuffers(1, &name);
        break;
      case GlKind::Renderbuffer:
        glDeleteRenderbuffers(1, &name);
        break;
    }
  }
}

GlObject::GlObject(GlKind kind, GlReleasesPtr releases) : kind_(kind), releases_(std::move(releases)) {
  switch (kind) {
    case GlKind::Buffer:
      glGenBuffers(1, &name_);
      break;
    case GlKind::Texture:
      glGenTextures(1, &name_);
      break;
    case GlKind::VertexArray:
      glGenVertexArrays(1, &name_);
      break;
    case GlKind::Framebuffer:
      glGenFramebuffers(1, &name_);
      break;
    case GlKind::Renderbuffer:
      glGenRenderbuffers(1, &name_);
      break;
  }
}

}  // namespace Engine
