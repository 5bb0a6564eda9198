#pragma once
#include <epoxy/gl.h>

#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace Engine {

enum class GlKind { Buffer, Texture, VertexArray, Framebuffer, Renderbuffer };

// Names whose owners have ended, on whatever thread and while whatever context was current. The device
// deletes them when it draws next. It also tells whose a resource is: each device has its own.
class GlReleases {
 public:
  void Add(GlKind kind, GLuint name);
  void DeleteAll();

 private:
  std::mutex mutex_;
  std::vector<std::pair<GlKind, GLuint>> names_;
};
using GlReleasesPtr = std::shared_ptr<GlReleases>;

// Owns one GL object.
class GlObject {
 public:
  GlObject() = default;
  GlObject(GlKind kind, GlReleasesPtr releases);
  ~GlObject() { Release(); }
  GlObject(GlObject&& other) noexcept
      : kind_(other.kind_), name_(std::exchange(other.name_, 0)), releases_(std::move(other.releases_)) {}
  GlObject& operator=(GlObject&& other) noexcept {
    Release();
    kind_ = other.kind_;
    name_ = std::exchange(other.name_, 0);
    releases_ = std::move(other.releases_);
    return *this;
  }

  operator GLuint() const { return name_; }

 private:
  void Release() {
    if (name_) releases_->Add(kind_, name_);
    name_ = 0;
  }

  GlKind kind_ = GlKind::Buffer;
  GLuint name_ = 0;
  GlReleasesPtr releases_;
};

// A buffer that is written anew for each view.
class GlStream {
 public:
  GlStream(GLenum target, GlReleasesPtr releases)
      : target_(target), buffer_(GlKind::Buffer, std::move(releases)) {}
  void Write(const void* data, size_t size) {
    glBindBuffer(target_, buffer_);
    glBufferData(target_, size, data, GL_STREAM_DRAW);
  }
  GLuint Name() const { return buffer_; }

 private:
  GLenum target_;
  GlObject buffer_;
};

}  // namespace Engine
