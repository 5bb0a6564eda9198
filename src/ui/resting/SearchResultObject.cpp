/*
 * Writes the user's name with an @ in front into the label and keeps the ID for later.
 */
#include "ui/resting/SearchResultObject.h"

namespace Mokura {

void SearchResultObject::SetUsername(const std::string& username, const std::string& userID) {
  Username->text = "@" + username;
  UserID = userID;
}

}  // namespace Mokura
