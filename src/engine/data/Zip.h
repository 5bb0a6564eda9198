#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"

struct zip_source;  // of libzip

namespace Engine {

// What an archive may unpack to. Archives come from other people, and a few kilobytes can claim terabytes.
struct ZipLimits {
  size_t entries = 65536;
  uint64_t entryBytes = 256ull << 20;
  uint64_t totalBytes = 1024ull << 20;
};

// A zip archive opened for reading. Entries keep the archive's order; folder entries end in "/" and are
// empty. Names are whatever the archive says: use them as data, never as a path.
class ZipReader {
 public:
  // The bytes must outlive the reader.
  static Result<ZipReader> Open(ByteView archive, ZipLimits limits = {});
  static Result<ZipReader> OpenFile(const std::string& path, ZipLimits limits = {});

  const std::vector<std::string>& Names() const;
  // A damaged entry fails alone: the others can still be read.
  Result<Bytes> Read(size_t index) const;
  Result<Bytes> Read(std::string_view name) const;  // the first entry of exactly this name

 private:
  struct Archive;
  explicit ZipReader(std::shared_ptr<Archive> archive) : archive_(std::move(archive)) {}
  static Result<ZipReader> Open(zip_source* source, ZipLimits limits);

  std::shared_ptr<Archive> archive_;
};

// Collects entries and writes them in this order. Two entries of the same name make the writing fail.
class ZipWriter {
 public:
  void Add(std::string name, Bytes content) { entries_.push_back({std::move(name), std::move(content)}); }
  void Add(std::string name, std::string_view content) { Add(std::move(name), ToBytes(content)); }

  // Fails for what a reader with these limits would refuse.
  Result<Bytes> Write(ZipLimits limits = {}) const;
  // A file that was there before is replaced only when the whole archive has been written.
  Result<void> WriteFile(const std::string& path) const;

 private:
  struct Entry {
    std::string name;
    Bytes content;
  };
  Result<void> Check(ZipLimits limits) const;
  Result<void> WriteTo(zip_source* target) const;

  std::vector<Entry> entries_;
};

}  // namespace Engine
