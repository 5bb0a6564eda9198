/*
 * Opens a media file on a web server with FFmpeg and makes it readable at any place. If the server
 * can't jump, KeepWhatArrives sets up a second reader: its Read takes bytes from a temporary file,
 * which Receive fills from the server as far as needed. arrived_ says how much that file holds,
 * at_ where the second reader goes on.
 */
#include "engine/media/RemoteFile.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>

namespace Engine {
namespace {

constexpr int64_t NetworkTimeout = 15'000'000;  // microseconds
constexpr int64_t LargestKept = 1 << 30;
constexpr int BufferSize = 64 * 1024;

// FFmpeg itself knows "http_proxy" alone.
void UseProxyForHttps(AVDictionary** options) {
  for (const char* name : {"https_proxy", "HTTPS_PROXY", "all_proxy", "ALL_PROXY"}) {
    const char* proxy = std::getenv(name);
    if (proxy && std::string_view(proxy).starts_with("http://"))
      av_dict_set(options, "http_proxy", proxy, AV_DICT_DONT_OVERWRITE);
  }
}

}  // namespace

Result<std::unique_ptr<RemoteFile>> RemoteFile::Open(const std::string& address,
                                                     const std::atomic<bool>& isCancelled) {
  // FFmpeg asks this while it waits for the network and gives up on a result other than 0. It
  // keeps the address of the flag, so isCancelled must outlive the reader.
  AVIOInterruptCB interrupt{
      [](void* flag) { return int(static_cast<const std::atomic<bool>*>(flag)->load()); },
      const_cast<std::atomic<bool>*>(&isCancelled)};
  AVDictionary* options = nullptr;
  av_dict_set(&options, "protocol_whitelist", "http,https,httpproxy,tcp,tls", 0);
  av_dict_set(&options, "tls_verify", "1", 0);
  bool isEncrypted = address.starts_with("https:");
  if (isEncrypted) UseProxyForHttps(&options);
  av_dict_set_int(&options, "rw_timeout", NetworkTimeout, 0);
  av_dict_set(&options, "reconnect", "1", 0);
  av_dict_set(&options, "headers", "Origin: null\r\n", 0);  // as HttpRequest::origin
  AVIOContext* server = nullptr;
  int error = avio_open2(&server, address.c_str(), AVIO_FLAG_READ, &interrupt, &options);
  // FFmpeg leaves the options it didn't use in the dictionary, so it is freed after success and
  // failure alike.
  av_dict_free(&options);
  if (error < 0) {
    bool isDoubtful = isEncrypted && error == AVERROR(EIO);  // such as a certificate that proves nothing
    return Failure{"can't open the media file: " +
                   (isDoubtful ? "there is no safe connection to its server" : MediaError(error))};
  }

  std::unique_ptr<RemoteFile> file(new RemoteFile(ServerPtr(server)));
  if (server->seekable & AVIO_SEEKABLE_NORMAL) return file;
  if (auto prepared = file->KeepWhatArrives(); !prepared) return prepared.AsFailure();
  return file;
}

Result<void> RemoteFile::KeepWhatArrives() {
  kept_.reset(std::tmpfile());
  if (!kept_) return Failure{"no temporary file for what the server sends"};
  auto* buffer = static_cast<uint8_t*>(av_malloc(BufferSize));
  // The reader keeps `this` for its callbacks, so the object must stay at its address.
  again_.reset(avio_alloc_context(buffer, BufferSize, 0, this, Read, nullptr, Seek));
  // With a Seek function FFmpeg marks the reader as seekable; this takes it back until AllowJumps.
  again_->seekable = 0;
  return {};
}

int RemoteFile::Receive() {
  uint8_t piece[BufferSize];
  int count = avio_read_partial(server_.get(), piece, BufferSize);
  if (count <= 0) return count < 0 ? count : AVERROR_EOF;
  // Tested before writing, so the temporary file never grows beyond LargestKept.
  if (arrived_ + count > LargestKept) return AVERROR(EFBIG);
  if (pwrite(fileno(kept_.get()), piece, size_t(count), arrived_) != count) return AVERROR(EIO);
  arrived_ += count;
  return count;
}

int RemoteFile::Read(void* self, uint8_t* to, int wanted) {
  RemoteFile& file = *static_cast<RemoteFile*>(self);
  // After a jump ahead, everything up to there must arrive first: from 0 to place 200000 that
  // takes four full pieces of 65536 bytes.
  while (file.arrived_ <= file.at_) {
    if (int result = file.Receive(); result < 0) return result;
  }
  auto length = size_t(std::min<int64_t>(wanted, file.arrived_ - file.at_));
  ssize_t count = pread(fileno(file.kept_.get()), to, length, file.at_);
  if (count <= 0) return AVERROR(EIO);
  file.at_ += count;
  return int(count);
}

int64_t RemoteFile::Seek(void* self, int64_t offset, int from) {
  RemoteFile& file = *static_cast<RemoteFile*>(self);
  int64_t size = avio_size(file.server_.get());
  // This asks for the size alone, so it has to be answered before at_ is changed.
  if (from & AVSEEK_SIZE) return size;
  if (from == SEEK_END && size < 0) return size;
  int64_t place = offset + (from == SEEK_CUR ? file.at_ : from == SEEK_END ? size : 0);
  if (place < 0) return AVERROR(EINVAL);
  // Nothing is fetched yet. A place behind arrived_ is made up for by the next Read.
  return file.at_ = place;
}

}  // namespace Engine
