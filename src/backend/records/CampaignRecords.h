#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/data/Record.h"

// Who plays a campaign's game, with the names that its servers have for it.
namespace Mokura {

struct TarvoUser {  // of the treasure hunt
  std::string email;
  int score = 0;
  std::string session, telp, username, id;
  RECORD_FIELDS(email, score, session, telp, username, id)
};

struct CollectorUser : TarvoUser {};  // of the AR collector

}  // namespace Mokura
