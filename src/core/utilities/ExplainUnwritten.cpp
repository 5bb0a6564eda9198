/*
 * Logs the failure's own message, then chooses a sentence for the user by the failure's cause.
 */
#include "core/utilities/ExplainUnwritten.h"

#include "core/Engine.h"
#include "engine/base/Logger.h"

namespace Mokura {

std::string ExplainUnwritten(const std::string& what, const Failure& failure, const std::string& otherwise) {
  Logger::Error(what + " " + failure.message);
  switch (failure.cause) {
    // These two causes show the user the failure's own message; the cases below replace it with
    // fixed text.
    case Cause::HeldByOther:
    case Cause::ChangedByOther:
      return what + " " + failure.message;
    case Cause::Missing:
      return what + " It isn\u2019t on this device any more.";
    case Cause::Unreadable:
      return what + " It can\u2019t be read.";
    case Cause::Protected:
      return what + " The folder may not be written to.";
    case Cause::RefusedName:
      return what +
             " The disk doesn\u2019t take this name. Try a shorter one, without signs such as \u201c?\u201d.";
    case Cause::Unreachable:
      return what + " Is the disk still connected?";
    default:
      // Causes without a case of their own end with the caller's hint.
      return what + " " + otherwise;
  }
}

}  // namespace Mokura
