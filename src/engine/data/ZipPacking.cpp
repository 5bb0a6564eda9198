/*
 * Compresses entries with zlib on several threads and hands the results to libzip as ready-made
 * deflate data. Pack fills one PackedEntry per content, in the same order. MakeSource then wraps
 * an entry in a libzip source whose callback, Answer, serves the stored bytes and reports size,
 * checksum and method, so that libzip copies them without compressing again. A source only points
 * to its entry, so the entry must stay in place until libzip is done.
 */
#include "engine/data/ZipPacking.h"

#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <new>
#include <thread>

namespace Engine {
namespace {

PackedEntry Pack(ByteView content) {
  PackedEntry packed{.size = content.size()};
  packed.checksum = crc32_z(0, reinterpret_cast<const Bytef*>(content.data()), content.size());
  z_stream stream{};
  // A negative window size makes zlib write bare deflate data without its own header and checksum,
  // as a zip entry needs it.
  constexpr int withoutHeader = -15, memory = 8;
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, withoutHeader, memory, Z_DEFAULT_STRATEGY) !=
      Z_OK)
    throw std::bad_alloc();
  packed.content.resize(deflateBound(&stream, content.size()));
  constexpr size_t most = 1 << 30;  // zlib counts with 32 bits
  size_t taken = 0, made = 0;
  for (int state = Z_OK; state != Z_STREAM_END;) {
    // Content of 2.5 GiB goes in as pieces of 1, 1 and 0.5 GiB. Only a piece that reaches the end
    // is sent with Z_FINISH.
    size_t in = std::min(most, content.size() - taken), out = std::min(most, packed.content.size() - made);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<uint8_t*>(content.data())) + taken;
    stream.avail_in = in;
    stream.next_out = reinterpret_cast<Bytef*>(packed.content.data()) + made;
    stream.avail_out = out;
    state = deflate(&stream, taken + in == content.size() ? Z_FINISH : Z_NO_FLUSH);
    // zlib may leave some of a piece unread, so only what it really took and made is counted, and
    // the next round goes on from there.
    taken += in - stream.avail_in;
    made += out - stream.avail_out;
  }
  deflateEnd(&stream);
  packed.content.resize(made);
  return packed;
}

struct Reading {
  const PackedEntry* entry;
  size_t place = 0;
};

zip_int64_t Answer(void* user, void* data, zip_uint64_t length, zip_source_cmd_t command) {
  auto* reading = static_cast<Reading*>(user);
  const PackedEntry& entry = *reading->entry;
  switch (command) {
    case ZIP_SOURCE_OPEN:
      // Starts over, so the source can be opened and read more than once.
      reading->place = 0;
      return 0;
    case ZIP_SOURCE_READ: {
      // Gives 0 once all is read, which tells libzip that the content has ended.
      size_t count = std::min<size_t>(length, entry.content.size() - reading->place);
      std::memcpy(data, entry.content.data() + reading->place, count);
      reading->place += count;
      return count;
    }
    case ZIP_SOURCE_CLOSE:
      return 0;
    case ZIP_SOURCE_STAT: {
      auto& stat = *static_cast<zip_stat_t*>(data);
      zip_stat_init(&stat);
      stat.size = entry.size;
      stat.comp_size = entry.content.size();
      stat.comp_method = ZIP_CM_DEFLATE;
      stat.crc = entry.checksum;
      // These flags say which fields count. With the method marked as known, libzip sees that the
      // bytes are deflated already.
      stat.valid = ZIP_STAT_SIZE | ZIP_STAT_COMP_SIZE | ZIP_STAT_COMP_METHOD | ZIP_STAT_CRC;
      return sizeof(stat);
    }
    case ZIP_SOURCE_ERROR:
      return 2 * sizeof(int);
    case ZIP_SOURCE_FREE:
      delete reading;
      return 0;
    case ZIP_SOURCE_SUPPORTS:
      return zip_source_make_command_bitmap(ZIP_SOURCE_OPEN, ZIP_SOURCE_READ, ZIP_SOURCE_CLOSE,
                                            ZIP_SOURCE_STAT, ZIP_SOURCE_ERROR, ZIP_SOURCE_FREE, -1);
    default:
      return -1;
  }
}

}  // namespace

zip_source_t* PackedEntry::MakeSource() const {
  auto* reading = new Reading{this};
  zip_source_t* source = zip_source_function_create(Answer, reading, nullptr);
  // Without a source, libzip will never send the ZIP_SOURCE_FREE that deletes this.
  if (!source) delete reading;
  return source;
}

std::vector<PackedEntry> Pack(const std::vector<ByteView>& contents) {
  // Has its full length from the start, so the threads can write to different elements without a
  // lock.
  std::vector<PackedEntry> packed(contents.size());
  std::atomic<size_t> next = 0;
  auto work = [&] {
    // The atomic counter gives an index to just one thread, and a thread that is done early simply
    // takes the next.
    for (size_t i; (i = next++) < contents.size();) packed[i] = Pack(contents[i]);
  };
  size_t total = 0;
  for (ByteView content : contents) total += content.size();
  constexpr size_t worthAThread = 100'000;
  // The calling thread counts as one of them. With 3 contents of 250'000 bytes in all and 8
  // processors this is 2, so one more thread starts. With 0, the calling thread does it all.
  size_t helpers =
      std::min<size_t>({total / worthAThread, contents.size(), std::thread::hardware_concurrency()});
  std::vector<std::jthread> threads;
  for (size_t i = 1; i < helpers; ++i) threads.emplace_back(work);
  work();
  // Has to happen before the return, while packed and next are still in use by the threads.
  threads.clear();  // waits for them
  return packed;
}

}  // namespace Engine
