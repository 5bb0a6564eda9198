#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/data/Json.h"

namespace Engine {

// Ends the reading of a model. Never leaves ReadModel.
struct BadModel : std::runtime_error {
  explicit BadModel(const std::string& message, Cause cause = Cause::Other)
      : std::runtime_error(message), cause(cause) {}
  Cause cause;
};

// What one file may unpack to in memory; a small file can claim any size.
class MemoryBudget {
 public:
  void Take(uint64_t bytes) {
    if (bytes > left_) throw BadModel("the model needs too much memory");
    left_ -= bytes;
  }
  uint64_t Left() const { return left_; }

 private:
  uint64_t left_ = 512ull << 20;
};

// The two halves of a GLB file and its accessors: typed arrays somewhere in the binary half. All sizes and
// offsets in the file are checked; what doesn't fit throws BadModel.
class GlbFile {
 public:
  explicit GlbFile(ByteView file);  // keeps a view
  static bool IsGlb(ByteView file);

  const Json& Root() const { return json_; }
  // An element of a top-level list such as "nodes"; throws for an index that is not there.
  const Json& Element(const char* list, const Json& index) const;
  int Index(const char* list, const Json& index) const;  // the same check; -1 when none is given

  // Numbers in the order of the file, `components` for each element; normalized integers become fractions.
  std::vector<float> Floats(const Json& accessor, int components);
  std::vector<uint32_t> Integers(const Json& accessor, int components = 1);
  int ComponentsOf(const Json& accessor) const;  // 1 to 16
  ByteView View(const Json& bufferView) const;
  MemoryBudget& Budget() { return budget_; }

 private:
  struct Layout {
    const uint8_t* data = nullptr;  // null: all zero
    size_t count, stride;
    int componentType;
    bool isNormalized;
  };
  Layout LayoutOf(const Json& accessor, int components) const;
  Layout LayoutOf(const Json& accessor, const Json& place, size_t count, int components) const;
  template <class T>
  std::vector<T> Numbers(const Json& accessor, int components);

  Json json_;
  ByteView binary_;
  MemoryBudget budget_;
};

}  // namespace Engine
