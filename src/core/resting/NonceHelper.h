#pragma once
#include <string>
#include <string_view>

#include "core/Engine.h"
#include "engine/data/Crypto.h"

namespace Mokura {

// One-time values for signing in.
namespace NonceHelper {

// Letters, digits and "-._", unpredictable. Throws for a length below 1.
std::string GenerateRandomString(int length);
inline std::string GenerateSHA256NonceFromRawNonce(std::string_view rawNonce) { return Sha256Hex(rawNonce); }

}  // namespace NonceHelper

}  // namespace Mokura
