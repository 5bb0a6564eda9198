/*
 * Gives a project file that is being viewed a fresh id with a prefix, locks its folder for the
 * lifetime of the object, and deletes the place at the end. DeleteAbandoned finds leftovers by the
 * prefix, and takes a lock that is free as the sign that no window uses them.
 */
#include "backend/projects/GuestProject.h"

#include <filesystem>

#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

constexpr std::string_view prefix = "guest-";

void Delete(StoredProject& place) {
  if (auto deleted = place.Delete(); !deleted) Logger::Warning(deleted.Error());
}

}  // namespace

GuestProject::GuestProject() : place_(std::string(prefix) + NewGuid()) {
  auto lock = FolderLock::Take(*Locations::Instance().ProjectFolder(Id()));
  // A failure is logged and the object goes on without a lock.
  if (lock)
    lock_ = lock.Take();
  else
    Logger::Warning(lock.Error());
}

GuestProject::~GuestProject() { Delete(place_); }

void GuestProject::DeleteAbandoned(const Locations& where) {
  for (const std::filesystem::path folder : Files::List(where.SaveData() + "Creations")) {
    StoredProject place(folder.filename(), where);
    // A user's project may be called so, too.
    if (!place.Id().starts_with(prefix) || place.HasFile() || place.Record()) continue;
    // The lock is held until Delete has returned.
    if (auto lock = FolderLock::TakeIfFree(folder)) Delete(place);
  }
}

}  // namespace Mokura
