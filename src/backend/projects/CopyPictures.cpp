/*
 * Brings the pictures of one project under the id of another. Copy goes through the hashes one by
 * one, shares files that are on the device in the background, starts a fetch for the others, and
 * ends when each fetch has reported. TakeIn unpacks the project file first and then calls Copy,
 * which passes over what is there by then, so pictures from the file aren't fetched again.
 */
#include "backend/Fetcher.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "engine/images/ReadPicture.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

Result<void> CheckPicture(const std::string& path) {
  auto picture = ReadPicture(path);
  return picture ? Result<void>() : picture.AsFailure();
}

}  // namespace

Routine ProjectPictures::Copy(PmokLoader::MetaData from, std::string toId, std::set<std::string> hashes,
                              Result<void>* copied) {
  const Locations& places = Locations::Instance();
  // Shared by the callbacks and the wait below, so it lives as long as either needs it.
  auto missing = std::make_shared<int>(0);
  std::vector<Subscription> requests;
  for (auto& hash : hashes) {
    auto source = places.ProjectPicture(from.projectId, hash), target = places.ProjectPicture(toId, hash);
    if (!source || !target || Files::Exists(*target)) continue;
    if (Files::Exists(*source)) {
      auto copy = [source, target] { return Files::Share(*source, *target); };
      Result<void> one = co_await InBackground(copy);
      // The other pictures are still tried; of several failures the last one stays.
      if (!one) *copied = one;
    } else if (auto address = places.ProjectPictureAddress(from.hostId, from.projectId, hash)) {
      // Raised before the request, so that an answer within the call finds it counted.
      ++*missing;
      // A failed fetch counts as finished too, or the wait would not end.
      auto done = [missing](const Result<std::string>&) { --*missing; };
      auto& fetcher = App::Current().Service<Fetcher>();
      requests.push_back(fetcher.FetchFile({*target, {*address}}, CheckPicture, done));
    }
  }
  if (requests.empty()) co_return;
  std::function<bool()> haveArrived = [missing] { return *missing == 0; };
  co_await Until(haveArrived);
}

Routine ProjectPictures::TakeIn(std::string file, std::shared_ptr<const PmokLoader::PMOKData> project,
                                std::string toId, Result<void>* taken) {
  auto unpack = [file, toId, where = Locations::Instance()] { return Unpack(file, toId, where); };
  *taken = co_await InBackground(unpack);
  PmokLoader::MetaData from = project->metadata ? *project->metadata : PmokLoader::MetaData();
  if (!*taken || from.projectId.empty()) co_return;
  // The project may have been given another id here since the file was written; its pictures lie
  // under the present one.
  from.projectId = StoredProject::Find(from.projectId).Id();
  co_await Copy(from, toId, Of(*project), taken);
}

}  // namespace Mokura
