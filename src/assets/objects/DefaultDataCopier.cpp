/*
 * Copies the files that "filelist.txt" names from the app's resources to "localFiles" and notes
 * the app's version when that has worked. CopyListed runs in the background and tells the app's
 * files from the user's by a note of MD5 hashes, which grows with each new file that the app
 * brings. The routine then logs a failure, if there was one, and calls onFinish in both cases.
 */
#include "assets/objects/DefaultDataCopier.h"

#include <sstream>

#include "backend/Backend.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

// A file that isn't as it came from the app is the user's.
Result<void> CopyListed(const std::string& from, const std::string& to) {
  auto list = Files::ReadText(from + "filelist.txt");
  if (!list) return list.AsFailure();
  const std::string noteFile = to + ".copied";  // the hashes of all that came from the app
  auto before = Files::ReadText(noteFile);
  std::string note = before.ValueOr("");
  // The hashes have the same length and stand on lines of their own, so a plain text search can't
  // match across two of them.
  auto isNoted = [&](const Bytes& file) { return note.find(Md5Hex(file)) != note.npos; };
  std::istringstream names(*list);
  for (std::string name; std::getline(names, name);) {
    if (name.empty()) continue;
    std::string place = to + name;
    auto file = Files::Read(from + name), present = Files::Read(place);
    if (!file) return file.AsFailure();
    if (!present || *present != *file) {
      // With a note, a file of unknown hash has been made or changed by the user and stays. One
      // that equals what an earlier version brought is replaced.
      if (present && before && !isNoted(*present)) continue;
      // Without a note nobody can tell, so the present file is first kept as ".old". If that copy
      // fails, the file isn't overwritten.
      auto done = present && !before ? Files::Copy(place, place + ".old") : Result<void>();  // whose is it?
      if (done) done = Files::Write(place, *file);
      if (!done) return done;
    }
    // Also done for files that were equal already. Former hashes stay in the note, so a file from
    // several versions ago is still recognised.
    if (!isNoted(*file)) note += Md5Hex(*file) + "\n";
  }
  return note == before.ValueOr("") ? Result<void>() : Files::Write(noteFile, note);
}

}  // namespace

Routine DefaultDataCopier::CopySampleProjects(std::function<void()> onFinish) {
  std::string from = Resources::Path("AssetData/localFiles/");
  std::string to = Backend::Instance().saveDataPath + "localFiles/";
  Result<void> copied = co_await InBackground([from, to] { return CopyListed(from, to); });
  if (copied) {
    App::Current().Service<Preferences>().SetText("SampleProject", Settings::Text("appVersion"));
  } else {
    Logger::Error("the sample files can't be copied: " + copied.Error());
  }
  if (onFinish) onFinish();
}

}  // namespace Mokura
