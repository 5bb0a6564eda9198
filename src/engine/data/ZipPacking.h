#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Bytes.h"

struct zip_source;

namespace Engine {

// An archive's entry, compressed before the archive is written. libzip would do it one by one.
struct PackedEntry {
  Bytes content;
  uint64_t size = 0;      // before it was compressed
  uint32_t checksum = 0;  // of all that

  // For libzip, which frees it. The entry must outlive it. Null: out of memory.
  zip_source* MakeSource() const;
};

// On all processors, if it is worth it.
std::vector<PackedEntry> Pack(const std::vector<ByteView>& contents);

}  // namespace Engine
