#include "engine/net/PrivateAddress.h"

#include <arpa/inet.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <optional>

namespace Engine {
namespace {

using IPv6 = std::array<uint8_t, 16>;

constexpr IPv6 mapped{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0xff}, translated{0, 0x64, 0xff, 0x9b};

// IPv4 ones as those that are mapped to them, also as proxies read them: "10.5", "0x0a.5".
std::optional<IPv6> Read(std::string address) {
  address.resize(std::min(address.find('%'), address.size()));  // the network card follows
  IPv6 read = mapped;
  if (in_addr given; inet_aton(address.c_str(), &given)) {
    std::memcpy(&read[12], &given, sizeof given);
    return read;
  }
  if (inet_pton(AF_INET6, address.c_str(), read.data()) == 1) return read;
  return std::nullopt;
}

bool IsPrivateIPv4(const uint8_t* bytes) {
  struct Range {
    uint32_t first;
    int bits;  // that all its addresses share
  };
  constexpr Range ranges[] = {{0x00000000, 8},   // this computer
                              {0x0a000000, 8},   // 10.*
                              {0x64400000, 10},  // 100.64.* and on, behind a provider's router
                              {0x7f000000, 8},   // 127.*
                              {0xa9fe0000, 16},  // 169.254.*
                              {0xac100000, 12},  // 172.16.* to 172.31.*
                              {0xc0000000, 24},  // 192.0.0.*
                              {0xc0a80000, 16},  // 192.168.*
                              {0xe0000000, 3}};  // to many at once, or reserved
  uint32_t address = uint32_t(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
  return std::ranges::any_of(
      ranges, [&](const Range& range) { return (address ^ range.first) >> (32 - range.bits) == 0; });
}

}  // namespace

bool IsPrivateAddress(const std::string& address, const std::string& own) {
  auto read = Read(address), here = Read(own);
  if (!read) return false;
  auto beginsLike = [&](const IPv6& other, size_t bytes) {
    return std::equal(read->begin(), read->begin() + bytes, other.begin());
  };
  if (here && *read == *here) return true;
  if (beginsLike(mapped, 12) || beginsLike(translated, 12)) return IsPrivateIPv4(&(*read)[12]);
  if ((*read)[0] == 0x20 && (*read)[1] == 0x02) return IsPrivateIPv4(&(*read)[2]);  // carries an IPv4 one
  // All of a home have public ones, which begin alike.
  return ((*read)[0] & 0xe0) != 0x20 || (here && beginsLike(*here, 8));
}

}  // namespace Engine
