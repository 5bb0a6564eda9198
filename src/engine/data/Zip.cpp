/*
 * Reads and writes zip archives in memory or in files through libzip. A reader lists the names and
 * claimed sizes once, when it opens, and holds them against its limits; Read then unpacks single
 * entries and holds them against those claims. A writer only collects entries until Write or
 * WriteFile hands a target to WriteTo, which compresses them all with Pack before libzip puts the
 * archive together. Much of the care goes into ownership: libzip takes over a source only when a
 * call succeeds, so the smart pointers let go only after that.
 */
#include "engine/data/Zip.h"

#include <zip.h>

#include <algorithm>

#include "engine/data/ZipPacking.h"

namespace Engine {
namespace {

struct Closer {
  // Discarding closes an archive without writing anything, so an early return while writing leaves
  // the target as it was.
  void operator()(zip_t* archive) const { zip_discard(archive); }
  void operator()(zip_file_t* entry) const { zip_fclose(entry); }
  void operator()(zip_source_t* source) const { zip_source_free(source); }
};
using ArchivePointer = std::unique_ptr<zip_t, Closer>;
using EntryPointer = std::unique_ptr<zip_file_t, Closer>;
using SourcePointer = std::unique_ptr<zip_source_t, Closer>;

constexpr const char* notAnArchive = "Cannot read that as a ZipFile";

Result<Bytes> ReadAll(zip_t* archive, size_t index, uint64_t size) {
  EntryPointer entry(zip_fopen_index(archive, index, 0));
  if (!entry) return Failure{zip_strerror(archive)};
  Bytes content;
  while (true) {  // in steps: the size that the archive claims may be a lie
    size_t before = content.size();
    // Asks for one byte more than should be left, to notice an entry that is too long. With a size
    // of 10, the first step is 11 and gives 10 bytes; the next step is 1 and gives 0, which ends
    // the loop. The subtraction can't wrap, because a longer content has already failed below.
    size_t step = std::min<uint64_t>(size - before, 4 << 20) + 1;
    content.resize(before + step);
    zip_int64_t count = zip_fread(entry.get(), content.data() + before, step);
    if (count < 0) return Failure{zip_file_strerror(entry.get())};
    content.resize(before + count);
    if (count == 0) break;
    if (content.size() > size) return Failure{"the entry is longer than the archive says"};
  }
  if (content.size() < size) return Failure{"the entry is shorter than the archive says"};
  return content;
}

}  // namespace

// Copies of a reader share this block, and with it the one libzip handle.
struct ZipReader::Archive {
  ArchivePointer handle;
  ZipLimits limits;
  std::vector<std::string> names;
  std::vector<uint64_t> sizes;
};

Result<ZipReader> ZipReader::Open(ByteView bytes, ZipLimits limits) {
  return Open(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), limits);
}

Result<ZipReader> ZipReader::OpenFile(const std::string& path, ZipLimits limits) {
  return Open(zip_source_file_create(path.c_str(), 0, -1, nullptr), limits);
}

Result<ZipReader> ZipReader::Open(zip_source_t* unopened, ZipLimits limits) {
  // Frees the source on the early returns below, until the archive has taken it over.
  SourcePointer source(unopened);
  auto archive = std::make_shared<Archive>();
  zip_stat_t whole;
  // libzip would open an empty file as an archive without entries; here it counts as no archive.
  bool hasContent = source && zip_source_stat(source.get(), &whole) == 0 && whole.size > 0;
  if (hasContent) archive->handle.reset(zip_open_from_source(source.get(), ZIP_RDONLY, nullptr));
  if (!archive->handle) return Failure{notAnArchive};
  source.release();  // the archive owns it now

  zip_t* handle = archive->handle.get();
  size_t count = zip_get_num_entries(handle, 0);
  if (count > limits.entries) return Failure{"the archive has too many entries"};
  uint64_t total = 0;
  for (size_t i = 0; i < count; ++i) {
    zip_stat_t entry;
    if (zip_stat_index(handle, i, 0, &entry) != 0 || !(entry.valid & ZIP_STAT_NAME))
      return Failure{notAnArchive};
    archive->names.emplace_back(entry.name);
    // An entry without a stated size counts as 0, so ReadAll fails for it as soon as it yields a
    // byte.
    archive->sizes.push_back(entry.valid & ZIP_STAT_SIZE ? entry.size : 0);
    // A single oversized entry counts only up to its limit, so it doesn't shut out the whole
    // archive; Read refuses it later. By default, an entry that claims 5 TiB adds 256 MiB here.
    // Four such entries just reach the total limit and pass. The cap also keeps the sum from
    // overflowing.
    total += std::min(archive->sizes.back(), limits.entryBytes);
  }
  if (total > limits.totalBytes) return Failure{"the archive's content is too large"};
  archive->limits = limits;
  return ZipReader(std::move(archive));
}

const std::vector<std::string>& ZipReader::Names() const { return archive_->names; }

// The try covers the whole body, because an entry within the limits can still be more than the
// memory holds.
Result<Bytes> ZipReader::Read(size_t index) const try {
  if (index >= archive_->names.size()) return Failure{"the archive has no such entry"};
  const std::string& name = archive_->names[index];
  if (archive_->sizes[index] > archive_->limits.entryBytes) return Failure{"\"" + name + "\" is too large"};
  Result<Bytes> content = ReadAll(archive_->handle.get(), index, archive_->sizes[index]);
  if (!content) return Failure{"\"" + name + "\" cannot be read: " + content.Error()};
  return content;
} catch (const std::bad_alloc&) {
  return Failure{"the archive needs too much memory"};
}

Result<Bytes> ZipReader::Read(std::string_view name) const {
  const std::vector<std::string>& names = Names();
  // For an unknown name, find gives the end, so the index equals the number of names and the other
  // Read refuses it.
  return Read(std::find(names.begin(), names.end(), name) - names.begin());
}

Result<void> ZipWriter::Check(ZipLimits limits) const {
  if (entries_.size() > limits.entries) return Failure{"the archive has too many entries"};
  uint64_t total = 0;
  for (const Entry& entry : entries_) {
    if (entry.content.size() > limits.entryBytes) return Failure{"\"" + entry.name + "\" is too large"};
    // Needs no cap as in Open, since a too large entry has already returned.
    total += entry.content.size();
  }
  return total > limits.totalBytes ? Failure{"the archive's content is too large"} : Result<void>();
}

Result<Bytes> ZipWriter::Write(ZipLimits limits) const {
  // Checks before anything is compressed, as that is the costly part.
  if (Result<void> checked = Check(limits); !checked) return checked.AsFailure();
  SourcePointer target(zip_source_buffer_create(nullptr, 0, 0, nullptr));
  if (!target) return Failure{"out of memory"};
  if (Result<void> written = WriteTo(target.get()); !written) return written.AsFailure();

  // The target holds the finished archive only after WriteTo has closed it, so its size is asked
  // for now.
  zip_stat_t written;
  if (zip_source_stat(target.get(), &written) != 0 || zip_source_open(target.get()) != 0) {
    return Failure{zip_error_strerror(zip_source_error(target.get()))};
  }
  Bytes archive(written.size);
  zip_int64_t count = zip_source_read(target.get(), archive.data(), archive.size());
  zip_source_close(target.get());
  // A read error is -1 and fails this comparison too.
  if (count != static_cast<zip_int64_t>(archive.size())) return Failure{"the archive cannot be read back"};
  return archive;
}

Result<void> ZipWriter::WriteFile(const std::string& path) const {
  SourcePointer target(zip_source_file_create(path.c_str(), 0, -1, nullptr));
  if (!target) return Failure{"cannot write " + path};
  return WriteTo(target.get());
}

Result<void> ZipWriter::WriteTo(zip_source_t* target) const {
  // libzip writes no file at all for an archive without entries, so this is told as a failure.
  if (entries_.empty()) return Failure{"an archive needs at least one entry"};
  zip_error_t error;
  zip_error_init(&error);
  ArchivePointer archive(zip_open_from_source(target, ZIP_CREATE | ZIP_TRUNCATE, &error));
  if (!archive) return Failure{zip_error_strerror(&error)};
  // The archive owns one reference to the target, and closing or discarding gives it up. The
  // caller's SourcePointer needs its own, and Write still reads from the target afterwards.
  zip_source_keep(target);  // closing the archive gives its share back
  std::vector<ByteView> contents;
  for (const Entry& entry : entries_) contents.emplace_back(entry.content);
  // Must stay alive until zip_close, which is when libzip reads the compressed bytes through the
  // sources.
  std::vector<PackedEntry> packed = Pack(contents);
  for (size_t i = 0; i < entries_.size(); ++i) {
    const Entry& entry = entries_[i];
    SourcePointer content(packed[i].MakeSource());
    if (!content || zip_file_add(archive.get(), entry.name.c_str(), content.get(), ZIP_FL_ENC_UTF_8) < 0) {
      return Failure{"\"" + entry.name + "\" cannot be added: " + zip_strerror(archive.get())};
    }
    // Only a successful zip_file_add takes the source over; after a failed one the pointer still
    // has to free it.
    content.release();
  }
  if (zip_close(archive.get()) != 0) return Failure{zip_strerror(archive.get())};
  // A successful zip_close has freed the handle. After a failed one it is still open, and the
  // pointer discards it.
  archive.release();
  return {};
}

}  // namespace Engine
