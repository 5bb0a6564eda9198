#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Bytes.h"
#include "engine/data/Json.h"
#include "engine/data/Record.h"
#include "engine/storage/Storage.h"

namespace Mokura::Site {

// With the names that the REST API has for them.
struct Account {
  std::string AuthID, Name, Username, ProfilePictureURL;
  RECORD_FIELDS(AuthID, Name, Username, ProfilePictureURL)
};

// The people who use the app on this computer. They have no passwords: whoever can open the app can also open
// its files. One of them is the current one, or nobody.
class Accounts {
 public:
  explicit Accounts(const std::string& folder) : files_(folder) {}

  std::vector<Account> All() const;
  std::optional<Account> Find(const std::string& id) const;
  std::optional<Account> Current() const;
  Result<void> Choose(const std::string& id);  // "": nobody

  Result<Account> Add(const std::string& name);
  Result<Account> Rename(const std::string& id, const std::string& name);
  Result<Account> SetPicture(const std::string& id, ByteView picture);
  Result<Bytes> PictureOf(const std::string& id) const;

  // Tells the app who is signed in. As there is no password, it is not signed and proves nothing.
  static std::string TokenOf(const Account& account);

 private:
  Result<std::string> FileOf(const std::string& id) const;
  Result<Account> Save(const Account& account) const;

  Storage files_;
};

}  // namespace Mokura::Site
