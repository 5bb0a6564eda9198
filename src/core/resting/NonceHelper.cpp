/*
 * Makes random text by mapping each random byte to one character.
 */
#include "core/resting/NonceHelper.h"

#include <stdexcept>

namespace Mokura {

std::string NonceHelper::GenerateRandomString(int length) {
  if (length <= 0) throw std::invalid_argument("Expected nonce to have positive length");
  // Has no capital W; adding it would make 65 characters and break the assertion.
  constexpr std::string_view alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
  static_assert(alphabet.size() == 64, "so that every character is as likely as the others");
  std::string text;
  // 256 byte values over 64 characters give each exactly four; byte 200 gives index 8, the "8".
  for (uint8_t byte : RandomBytes(size_t(length))) text += alphabet[byte % alphabet.size()];
  return text;
}

}  // namespace Mokura
