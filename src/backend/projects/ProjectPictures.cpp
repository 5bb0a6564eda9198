/*
 * Finds the pictures that scenes name by hash, and carries them into and out of project files.
 * Pack copies the entries of a project file into a new archive and adds the pictures from the
 * device as far as the limits allow; Unpack writes them to the place of the receiving project. The
 * hash serves as the name in the archive and leads to the path on the device, which ties both ways
 * together.
 */
#include "backend/projects/ProjectPictures.h"

#include "core/project/ProjectEntries.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

const std::string folder = "ownpictures/";  // in a project file

// An image with an address doesn't count, even if it has a hash.
bool IsOwn(const ImageObjectData& image) { return image.imageURL.empty() && !image.imgHash.empty(); }

}  // namespace

std::set<std::string> ProjectPictures::Of(const GameSaveManager& scene) {
  std::set<std::string> hashes;
  for (auto& image : scene.imageData) {
    if (IsOwn(*image)) hashes.insert(image->imgHash);
  }
  return hashes;
}

std::set<std::string> ProjectPictures::Of(const PmokLoader::PMOKData& project) {
  std::set<std::string> hashes;
  for (auto& scene : project.sceneList.scenes) {
    if (scene->data) hashes.merge(Of(*scene->data));
  }
  return hashes;
}

Result<ProjectPictures::PackedFile> ProjectPictures::Pack(ByteView file, const std::string& id,
                                                          const Locations& where) {
  auto project = PmokLoader::Read(file);
  // A project that can't be read hands its failure on here, so one check serves both.
  auto archive = project ? ZipReader::Open(file, ProjectFileLimits) : project.AsFailure();
  if (!archive) return archive.AsFailure();
  ZipWriter packed;
  // The entries that the file has already use up part of the limits.
  size_t used = 0, count = archive->Names().size();
  for (size_t i = 0; i < count; ++i) {
    auto entry = archive->Read(i);
    if (!entry) return entry.AsFailure();
    used += entry->size();
    packed.Add(archive->Names()[i], entry.Take());
  }
  std::set<std::string> known, tooLarge;
  for (auto& scene : (*project)->sceneList.scenes) {
    for (auto& image : scene->data->imageData) {
      // A picture that several images show is packed once.
      if (!IsOwn(*image) || !known.insert(image->imgHash).second) continue;
      auto path = where.ProjectPicture(id, image->imgHash);
      auto picture = path ? Files::Read(*path) : path.AsFailure();
      if (!picture) {
        Logger::Warning("a picture isn't on this device: " + picture.Error());
        continue;
      }
      // Tested before adding, and a refused picture uses up nothing: with 10 bytes left, one of 12
      // stays out and one of 10 after it still goes in.
      if (picture->size() > ProjectFileLimits.entryBytes || count == ProjectFileLimits.entries ||
          used + picture->size() > ProjectFileLimits.totalBytes) {
        tooLarge.insert(image->aliasName.empty() ? image->imgHash : image->aliasName);
        continue;
      }
      used += picture->size();
      ++count;
      packed.Add(folder + image->imgHash, picture.Take());
    }
  }
  auto content = packed.Write(ProjectFileLimits);
  if (!content) return content.AsFailure();
  return PackedFile{content.Take(), tooLarge};
}

Result<void> ProjectPictures::Unpack(const std::string& file, const std::string& toId,
                                     const Locations& where) {
  auto archive = ZipReader::OpenFile(file, ProjectFileLimits);
  if (!archive) return archive.AsFailure();
  for (size_t i = 0; i < archive->Names().size(); ++i) {
    const std::string& name = archive->Names()[i];
    // "ownpictures/abc" gives the hash "abc"; the entry of the folder itself has none and is
    // passed over.
    if (!name.starts_with(folder) || name == folder) continue;
    auto path = where.ProjectPicture(toId, name.substr(folder.size()));
    // A name that gives no path ends the unpacking; pictures written before it stay.
    if (!path) return path.AsFailure();
    if (Files::Exists(*path)) continue;
    auto picture = archive->Read(i);
    auto written = picture ? Files::Write(*path, *picture) : picture.AsFailure();
    if (!written) return written;
  }
  return {};
}

}  // namespace Mokura
