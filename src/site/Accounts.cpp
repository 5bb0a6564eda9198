/*
 * Keeps each account as a JSON file named by its id, the pictures in a folder of their own, and
 * the id of the current account in a small file. Nothing is cached: lookups read the disk, and
 * Rename and SetPicture load the account, change it and write the whole record back. Steps that
 * can fail hand on a Result, so the first failure is what the caller gets.
 */
#include "site/Accounts.h"

#include <algorithm>

#include "engine/data/Crypto.h"
#include "engine/images/Photo.h"
#include "engine/storage/Files.h"

namespace Mokura::Site {

namespace {

constexpr int longestName = 60;  // letters; the pages let nobody write more
constexpr int pictureSize = 256;

// Gives the name without the white space around it, or the reason why it can't be used.
Result<std::string> Checked(const std::string& name) {
  size_t first = name.find_first_not_of(" \t\r\n"), last = name.find_last_not_of(" \t\r\n");
  // With one visible character found, the search from the end finds one too, so the length below
  // can't underflow.
  if (first == name.npos) return Failure{"Please enter a name."};
  std::string trimmed = name.substr(first, last - first + 1);
  // In UTF-8 the bytes after the first of a character look like 10xxxxxx. Leaving them out counts
  // characters: "é" has two bytes but counts once.
  auto beginsLetter = [](char byte) { return (byte & 0xC0) != 0x80; };
  if (std::ranges::count_if(trimmed, beginsLetter) > longestName) return Failure{"This name is too long."};
  return trimmed;
}

// The form of Base64 that JWT uses: "-" and "_" for "+" and "/", and no "=" at the end. Without
// padding find gives npos, and substr keeps everything.
std::string UrlBase64(std::string_view text) {
  std::string encoded = ToBase64(AsBytes(text));
  std::replace(encoded.begin(), encoded.end(), '+', '-');
  std::replace(encoded.begin(), encoded.end(), '/', '_');
  return encoded.substr(0, encoded.find('='));
}

}  // namespace

Result<std::string> Accounts::FileOf(const std::string& id) const {
  return files_.Path({"api", "user-profile", id + ".json"});
}

std::vector<Account> Accounts::All() const {
  std::vector<Account> accounts;
  for (const std::string& file : Files::List(files_.Root() + "/api/user-profile")) {
    auto account = FromJson<Account>(Files::ReadText(file).ValueOr(""));
    // Programs that synchronise folders leave copies under other names.
    if (account && file.ends_with("/" + account->AuthID + ".json")) accounts.push_back(*account);
  }
  std::sort(accounts.begin(), accounts.end(), [](auto& a, auto& b) { return a.Name < b.Name; });
  return accounts;
}

std::optional<Account> Accounts::Find(const std::string& id) const {
  auto file = FileOf(id);
  // A bad path, an unreadable file and broken JSON all end as nullopt; callers can't tell them
  // apart.
  auto text = file ? Files::ReadText(*file) : file.AsFailure();
  auto account = text ? FromJson<Account>(*text) : text.AsFailure();
  return account ? std::optional(*account) : std::nullopt;
}

std::optional<Account> Accounts::Current() const {
  auto id = Files::ReadText(files_.Root() + "/current-account");
  // An id whose account is gone gives nobody, not an error.
  return id ? Find(*id) : std::nullopt;
}

Result<void> Accounts::Choose(const std::string& id) {
  if (!id.empty() && !Find(id)) return Failure{"There is no such account."};
  return Files::Write(files_.Root() + "/current-account", id);
}

Result<Account> Accounts::Save(const Account& account) const {
  auto file = FileOf(account.AuthID);
  auto written = file ? Files::Write(*file, ToJson(account)) : file.AsFailure();
  return written ? Result<Account>(account) : written.AsFailure();
}

Result<Account> Accounts::Add(const std::string& name) {
  auto checked = Checked(name);
  if (!checked) return checked.AsFailure();
  return Save({.AuthID = NewGuid(), .Name = *checked, .Username = *checked});
}

Result<Account> Accounts::Rename(const std::string& id, const std::string& name) {
  // Both are looked up first, but a bad name is reported before an unknown account.
  auto checked = Checked(name);
  auto account = Find(id);
  if (!checked) return checked.AsFailure();
  if (!account) return Failure{"There is no such account."};
  account->Name = account->Username = *checked;
  return Save(*account);
}

Result<Account> Accounts::SetPicture(const std::string& id, ByteView picture) {
  auto account = Find(id);
  if (!account) return Failure{"There is no such account."};
  auto decoded = DecodePhoto(picture);
  if (!decoded)
    return Failure{decoded.Is(Cause::TooLarge) ? "This picture is too large." : "This is no picture."};
  // The largest square from the middle: of 1000 x 600 pixels it takes 600 x 600, starting 200 from
  // the left and 0 from the edge above or below.
  int side = std::min(decoded->width, decoded->height);
  Picture square =
      Resized(Cropped(*decoded, (decoded->width - side) / 2, (decoded->height - side) / 2, side, side),
              pictureSize, pictureSize);
  // Written before the record, so that a failure here leaves the account with its earlier address.
  auto written = Files::Write(*files_.Path({"pictures", id + ".jpg"}), EncodeJpeg(square));
  if (!written) return written.AsFailure();
  // A new address, so that nobody shows the old picture.
  account->ProfilePictureURL = "{server}/picture/account/" + id + "?" + NewGuid().substr(0, 8);
  return Save(*account);
}

Result<Bytes> Accounts::PictureOf(const std::string& id) const {
  auto file = files_.Path({"pictures", id + ".jpg"});
  return file ? Files::Read(*file) : file.AsFailure();
}

std::string Accounts::TokenOf(const Account& account) {
  Json content = Json::Object({{"sub", account.AuthID}, {"name", account.Name}});
  // Header, content and signature are joined by dots; the last dot stays although the signature
  // after it is empty.
  return UrlBase64(R"({"alg":"none","typ":"JWT"})") + "." + UrlBase64(content.Write()) + ".";
}

}  // namespace Mokura::Site
