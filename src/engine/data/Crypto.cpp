/*
 * Wraps OpenSSL's digests, ciphers, Base64 and random numbers in calls that take and give plain
 * bytes or text. The AES and TripleDES functions choose a cipher from the key or the vector and
 * leave the rest to RunCipher, which works in both directions. Input that does not fit comes back
 * as a Failure, while a digest or random source that the system cannot offer throws. No state is
 * kept here between calls.
 */
#include "engine/data/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <cctype>
#include <memory>
#include <stdexcept>

namespace Engine {
namespace {

Bytes Digest(const EVP_MD* algorithm, ByteView bytes) {
  Bytes digest(EVP_MD_get_size(algorithm));
  if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, algorithm, nullptr)) {
    throw std::runtime_error("this system's cryptography offers no such digest");
  }
  return digest;
}

// The order counts: as int these are the 0 and 1 by which EVP_CipherInit_ex knows decrypting and
// encrypting.
enum class Direction { Decrypt, Encrypt };

Result<Bytes> RunCipher(const EVP_CIPHER* cipher, Direction direction, ByteView input, ByteView key,
                        ByteView vector, Padding padding) {
  if (!cipher || key.size() != size_t(EVP_CIPHER_get_key_length(cipher)))
    return Failure{"the key has a wrong length"};
  if (vector.size() != size_t(EVP_CIPHER_get_iv_length(cipher))) {
    return Failure{"the initialisation vector has a wrong length"};
  }
  int blockSize = EVP_CIPHER_get_block_size(cipher);
  // OpenSSL takes lengths as int, and the output may be one block longer than the input.
  if (input.size() > size_t(INT_MAX - blockSize)) return Failure{"too much data for one call"};

  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  // Padding always adds something: 16 bytes of AES input grow by a whole block to 32.
  Bytes output(input.size() + blockSize);
  int written = 0, rest = 0;
  bool done = context &&
              EVP_CipherInit_ex(context.get(), cipher, nullptr, key.data(), vector.data(), int(direction)) &&
              EVP_CIPHER_CTX_set_padding(context.get(), padding == Padding::Pkcs7) &&
              EVP_CipherUpdate(context.get(), output.data(), &written, input.data(), int(input.size())) &&
              EVP_CipherFinal_ex(context.get(), output.data() + written, &rest);
  if (!done) {
    return Failure{direction == Direction::Encrypt ? "the data does not fill its last block"
                                                   : "the data is damaged or the key is wrong"};
  }
  // The buffer was an upper bound. 20 padded bytes under AES get 36; Update writes 16 and Final
  // 16, so 32 stay.
  output.resize(written + rest);
  return output;
}

const EVP_CIPHER* AesFor(ByteView key) {
  switch (key.size()) {
    case 16:
      return EVP_aes_128_cbc();
    case 24:
      return EVP_aes_192_cbc();
    case 32:
      return EVP_aes_256_cbc();
    default:
      return nullptr;
  }
}

// ECB takes no vector, so its expected length is 0 and the empty one passes the check in
// RunCipher.
const EVP_CIPHER* TripleDesFor(ByteView vector) {
  return vector.empty() ? EVP_des_ede_ecb() : EVP_des_ede_cbc();
}

bool IsBase64Digit(char character) {
  return std::isalnum(static_cast<unsigned char>(character)) || character == '+' || character == '/';
}

// Digits and "=" of the strict form.
std::string StrictBase64(std::string_view text) {
  std::string strict;
  for (char character : text) {
    if (std::isspace(static_cast<unsigned char>(character))) continue;
    strict += character == '-' ? '+' : character == '_' ? '/' : character;
  }
  while (strict.ends_with('=')) strict.pop_back();
  // "YWI" has 3 digits and gets one "=". A remainder of 1 gets three, which FromBase64 then
  // refuses.
  strict.append((4 - strict.size() % 4) % 4, '=');
  return strict;
}

}  // namespace

std::string ToHex(ByteView bytes) {
  static constexpr char digits[] = "0123456789abcdef";
  std::string hex;
  for (uint8_t byte : bytes) {
    hex += digits[byte >> 4];
    hex += digits[byte & 15];
  }
  return hex;
}

Bytes Md5(ByteView bytes) { return Digest(EVP_md5(), bytes); }
Bytes Sha256(ByteView bytes) { return Digest(EVP_sha256(), bytes); }

Result<Bytes> EncryptAes(ByteView plain, ByteView key, ByteView vector, Padding padding) {
  return RunCipher(AesFor(key), Direction::Encrypt, plain, key, vector, padding);
}
Result<Bytes> DecryptAes(ByteView cipher, ByteView key, ByteView vector, Padding padding) {
  return RunCipher(AesFor(key), Direction::Decrypt, cipher, key, vector, padding);
}
Result<Bytes> EncryptTripleDes(ByteView plain, ByteView key, ByteView vector, Padding padding) {
  return RunCipher(TripleDesFor(vector), Direction::Encrypt, plain, key, vector, padding);
}
Result<Bytes> DecryptTripleDes(ByteView cipher, ByteView key, ByteView vector, Padding padding) {
  return RunCipher(TripleDesFor(vector), Direction::Decrypt, cipher, key, vector, padding);
}

std::string ToBase64(ByteView bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // one more for the closing zero
  // The call returns the length without the closing zero, so this cuts it off.
  text.resize(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size())));
  return text;
}

Result<Bytes> FromBase64(std::string_view text, Base64Reading reading) {
  std::string strict = reading == Base64Reading::Tolerant ? StrictBase64(text) : std::string(text);
  size_t digits = std::find_if_not(strict.begin(), strict.end(), IsBase64Digit) - strict.begin();
  size_t padding = strict.size() - digits;
  // After this check the decoder meets only digits and at most two "=" at the end. Empty text
  // passes and gives no bytes.
  if (strict.size() % 4 != 0 || padding > 2 || strict.find_first_not_of('=', digits) != strict.npos) {
    return Failure{"the text is not Base64"};
  }
  Bytes bytes(strict.size() / 4 * 3);
  EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(strict.data()), int(strict.size()));
  // The decoder counts each "=" as a digit of value 0: "YWI=" first gives 3 bytes, and taking off
  // one leaves "ab".
  bytes.resize(bytes.size() - padding);
  return bytes;
}

Bytes RandomBytes(size_t count) {
  Bytes bytes(count);
  if (count > 0 && RAND_bytes(bytes.data(), int(count)) != 1) {
    throw std::runtime_error("the system gives no secure random numbers");
  }
  return bytes;
}

std::string NewGuid() {
  Bytes bytes = RandomBytes(16);
  bytes[6] = 0x40 | (bytes[6] & 0x0f);  // version 4: random
  // Sets the two top bits to 10, the variant of standard ids, so this digit is 8, 9, a or b.
  bytes[8] = 0x80 | (bytes[8] & 0x3f);
  std::string guid = ToHex(bytes);
  // Each place counts the hyphens already put in, so they must go from left to right.
  for (size_t place : {8, 13, 18, 23}) guid.insert(place, 1, '-');
  return guid;
}

}  // namespace Engine
