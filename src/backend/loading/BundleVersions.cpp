#include "backend/loading/BundleVersions.h"

#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

// An object; empty when there is no file or no such text in it. False when the file is there but can't be
// read.
bool ReadVersions(const std::string& path, Json& versions) {
  versions = Json::Object();
  if (!Files::Exists(path)) return true;
  auto text = Files::ReadText(path);
  if (!text) {
    Logger::Error(": Error: " + text.Error());
    return false;
  }
  if (auto read = Json::Parse(*text); read && read->IsObject()) versions = read.Take();
  return true;
}

}  // namespace

BundleVersions::BundleVersions(const Locations& where) : path_(where.BundleVersions(true)) {
  ReadVersions(where.BundleVersions(false), latest_);
  canSave_ = ReadVersions(path_, onDevice_);
}

bool BundleVersions::IsCurrent(const std::string& inventoryId) const {
  const Json *latest = latest_.Find(inventoryId), *here = onDevice_.Find(inventoryId);
  return !latest || !here || *latest == *here;
}

void BundleVersions::MarkDownloaded(const std::string& inventoryId) {
  if (const Json* latest = latest_.Find(inventoryId)) onDevice_.Set(inventoryId, *latest);
}

void BundleVersions::Save() const {
  if (!canSave_) return;  // it would forget what the file says
  if (auto written = Files::Write(path_, onDevice_.Write()); !written) Logger::Error(written.Error());
}

}  // namespace Mokura
