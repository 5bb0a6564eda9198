#pragma once
#include <initializer_list>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/isolation/OpenFile.h"

namespace Engine {

// One end of a connection between two processes of this computer. It carries packets: a plain struct, and
// bytes that follow it; or open files.
class Channel {
 public:
  static constexpr size_t MostBytes = 64 * 1024;  // behind the struct

  explicit Channel(OpenFile socket) : socket_(std::move(socket)) {}
  static std::pair<OpenFile, OpenFile> MakeEnds();  // without numbers when the system has none left
  int Socket() const { return socket_.Number(); }

  // False when the other end has gone.
  template <class Message>
  bool Send(const Message& message, ByteView more = {}) const {
    return Send({reinterpret_cast<const uint8_t*>(&message), sizeof message}, more);
  }
  // Nothing when the other end has gone, or after a time limit of the socket: then `errno` is EAGAIN.
  template <class Message>
  std::optional<Message> Receive() {
    Message message;
    if (!Receive({reinterpret_cast<uint8_t*>(&message), sizeof message})) return {};
    return message;
  }
  ByteView More() const { return {more_.get(), moreSize_}; }  // what followed the last one

  bool SendFiles(std::initializer_list<int> files) const;
  std::vector<OpenFile> ReceiveFiles() const;

 private:
  bool Send(ByteView head, ByteView more) const;
  bool Receive(std::span<uint8_t> head);

  OpenFile socket_;
  std::unique_ptr<uint8_t[]> more_{new uint8_t[MostBytes]};
  size_t moreSize_ = 0;
};

}  // namespace Engine
