#pragma once
#include <set>
#include <string>

#include "backend/Locations.h"
#include "core/project/PmokLoader.h"
#include "engine/scene/Routine.h"

namespace Mokura {

// Pictures that users took from the device lie beside their project, under its id.
namespace ProjectPictures {

std::set<std::string> Of(const GameSaveManager& scene);  // by their hashes
std::set<std::string> Of(const PmokLoader::PMOKData& project);

// Those of one project also become the other's: copied, or fetched where the device has none
// (CopyPictures.cpp). `copied` gets the failure when there is no room for one.
Routine Copy(PmokLoader::MetaData from, std::string toId, std::set<std::string> hashes, Result<void>* copied);

// All pictures of the project in a file, under the id that it gets here: from the file, else from the device
// or the servers.
Routine TakeIn(std::string file, std::shared_ptr<const PmokLoader::PMOKData> project, std::string toId,
               Result<void>* taken);

// Project files that go elsewhere hold the pictures too, where readers that don't know of them pass over
// them.
struct PackedFile {
  Bytes content;
  std::set<std::string> tooLarge;  // names of the pictures that had to stay out
};
// `id`: that of the project here, under which they lie.
Result<PackedFile> Pack(ByteView file, const std::string& id, const Locations& where = Locations::Instance());
// Those that the device doesn't have yet.
Result<void> Unpack(const std::string& file, const std::string& toId,
                    const Locations& where = Locations::Instance());

}  // namespace ProjectPictures

}  // namespace Mokura
