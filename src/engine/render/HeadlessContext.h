#pragma once
#include <memory>

#include "engine/base/Result.h"

namespace Engine {

// An OpenGL context without any display: for tests, benchmarks and pictures drawn by commands.
class HeadlessContext {
 public:
  static Result<std::shared_ptr<HeadlessContext>> Create();
  ~HeadlessContext();
  HeadlessContext(const HeadlessContext&) = delete;

  void MakeCurrent();

 private:
  HeadlessContext() = default;
  void* display_ = nullptr;
  void* context_ = nullptr;
};

}  // namespace Engine
