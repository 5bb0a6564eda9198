#pragma once
#include <string>

#include "engine/data/Record.h"

// What the servers can be asked, as JSON. The members have the names and the order that the servers expect.
namespace Mokura::Request {

struct PreUploadRequest {
  std::string path;
  RECORD_FIELDS(path)
};

}  // namespace Mokura::Request
