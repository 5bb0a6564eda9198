/*
 * Carries packets and open files between processes over a pair of Unix sockets. The socket type
 * keeps the bounds of packets, so one send matches one receive, and a packet can be split again
 * into the struct and the bytes behind it. Those bytes stay in one buffer of the channel, which
 * the next Receive overwrites. Open files take a separate way, as control data beside a single
 * byte.
 */
#include "engine/isolation/Channel.h"

#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace Engine {
namespace {

// Files go along with a byte.
struct FilesPacket {
  // Also the limit for SendFiles, whose control data is written into a buffer of this size.
  static constexpr size_t MostFiles = 2;
  char byte = 0;
  iovec content{&byte, 1};
  alignas(cmsghdr) char files[CMSG_SPACE(MostFiles * sizeof(int))] = {};
  // Points into this same object, which therefore must not be copied or moved.
  msghdr head{.msg_iov = &content, .msg_iovlen = 1, .msg_control = files, .msg_controllen = sizeof files};
};

ssize_t ReceivePacket(int socket, msghdr& packet) {
  // Files that arrive are marked to be closed when this process starts another program.
  return TEMP_FAILURE_RETRY(recvmsg(socket, &packet, MSG_CMSG_CLOEXEC));
}

}  // namespace

OpenFile::~OpenFile() {
  if (number_ >= 0) close(number_);
}

std::pair<OpenFile, OpenFile> Channel::MakeEnds() {
  // If no pair can be made, these stay -1 and both ends are empty.
  int ends[2] = {-1, -1};
  (void)socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends);
  return {OpenFile(ends[0]), OpenFile(ends[1])};
}

// Without `sendmsg`, which could send open files, too: who is confined may not call it.
bool Channel::Send(ByteView head, ByteView more) const {
  Bytes packet(head.begin(), head.end());
  packet.insert(packet.end(), more.begin(), more.end());
  // Without the flag, a vanished other end would raise SIGPIPE and by default end this process.
  return TEMP_FAILURE_RETRY(send(Socket(), packet.data(), packet.size(), MSG_NOSIGNAL)) > 0;
}

bool Channel::Receive(std::span<uint8_t> head) {
  iovec parts[] = {{head.data(), head.size()}, {more_.get(), MostBytes}};
  msghdr packet{.msg_iov = parts, .msg_iovlen = 2};
  ssize_t size = ReceivePacket(Socket(), packet);
  // Zero bytes mean that the other end is closed. Setting `errno` keeps an old EAGAIN from passing
  // for a time limit.
  if (size >= 0 && size < ssize_t(head.size())) errno = ECONNRESET;
  if (size < ssize_t(head.size())) return false;
  moreSize_ = size_t(size) - head.size();
  return true;
}

bool Channel::SendFiles(std::initializer_list<int> files) const {
  FilesPacket packet;
  // Only the room in use may be announced, not that for the most files.
  packet.head.msg_controllen = CMSG_SPACE(files.size() * sizeof(int));
  cmsghdr* sent = CMSG_FIRSTHDR(&packet.head);
  *sent = {
      .cmsg_len = CMSG_LEN(files.size() * sizeof(int)), .cmsg_level = SOL_SOCKET, .cmsg_type = SCM_RIGHTS};
  std::memcpy(CMSG_DATA(sent), files.begin(), files.size() * sizeof(int));
  return TEMP_FAILURE_RETRY(sendmsg(Socket(), &packet.head, MSG_NOSIGNAL)) > 0;
}

std::vector<OpenFile> Channel::ReceiveFiles() const {
  FilesPacket packet;
  std::vector<OpenFile> files;
  if (ReceivePacket(Socket(), packet.head) <= 0) return files;
  for (cmsghdr* got = CMSG_FIRSTHDR(&packet.head); got; got = CMSG_NXTHDR(&packet.head, got)) {
    if (got->cmsg_level != SOL_SOCKET || got->cmsg_type != SCM_RIGHTS) continue;
    // CMSG_LEN counts the header. With a header of 16 bytes, two files make 24: the checks see 20,
    // then 24, and stop at 28.
    for (size_t at = 0; CMSG_LEN(at + sizeof(int)) <= got->cmsg_len; at += sizeof(int)) {
      int number;
      std::memcpy(&number, CMSG_DATA(got) + at, sizeof number);
      files.emplace_back(number);
    }
  }
  return files;
}

}  // namespace Engine
