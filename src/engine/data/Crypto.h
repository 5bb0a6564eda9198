#pragma once
#include <string>
#include <string_view>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"

namespace Engine {

std::string ToHex(ByteView bytes);  // lower case

Bytes Md5(ByteView bytes);
Bytes Sha256(ByteView bytes);
inline std::string Md5Hex(ByteView bytes) { return ToHex(Md5(bytes)); }
inline std::string Md5Hex(std::string_view text) { return Md5Hex(AsBytes(text)); }
inline std::string Sha256Hex(ByteView bytes) { return ToHex(Sha256(bytes)); }
inline std::string Sha256Hex(std::string_view text) { return Sha256Hex(AsBytes(text)); }

// Ciphers work on blocks: 16 bytes for AES, 8 for TripleDES. Without padding the text must fill its blocks.
enum class Padding { Pkcs7, None };

// CBC mode. The key has 16, 24 or 32 bytes, the initialisation vector 16.
Result<Bytes> EncryptAes(ByteView plain, ByteView key, ByteView vector, Padding padding = Padding::Pkcs7);
Result<Bytes> DecryptAes(ByteView cipher, ByteView key, ByteView vector, Padding padding = Padding::Pkcs7);

// Two keys: `key` has 16 bytes. CBC mode with an initialisation vector of 8 bytes, ECB mode with an empty
// one.
Result<Bytes> EncryptTripleDes(ByteView plain, ByteView key, ByteView vector = {},
                               Padding padding = Padding::Pkcs7);
Result<Bytes> DecryptTripleDes(ByteView cipher, ByteView key, ByteView vector = {},
                               Padding padding = Padding::Pkcs7);

std::string ToBase64(ByteView bytes);
// Tolerant: also without the closing "=", with white space anywhere, and with "-" and "_" for "+" and "/".
enum class Base64Reading { Strict, Tolerant };
Result<Bytes> FromBase64(std::string_view text, Base64Reading reading = Base64Reading::Strict);

// Unpredictable, fit for keys.
Bytes RandomBytes(size_t count);
// A new random id such as "3f2b8c1e-5d47-4a90-b1e6-0c9d7f3a2e58".
std::string NewGuid();

}  // namespace Engine
