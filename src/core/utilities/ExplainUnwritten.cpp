#include "core/utilities/ExplainUnwritten.h"

#include "core/Engine.h"
#include "engine/base/Logger.h"

namespace Mokura {

std::string ExplainUnwritten(const std::string& what, const Failure& failure, const std::string& otherwise) {
  Logger::Error(what + " " + failure.message);
  switch (failure.cause) {
    case Cause::HeldByOther:
    case Cause::ChangedByOther:
      return what + " " + failure.message;
    case Cause::Missing:
      return what + " It isn\u2019t on this device any more.";
    default:
      return what + " " + otherwise;
  }
}

}  // namespace Mokura
