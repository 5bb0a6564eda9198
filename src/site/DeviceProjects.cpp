/*
 * Gathers projects from two places, the store on this device and the sample files among the app's
 * resources, and gives both the same form. Lookups read them anew instead of keeping a list. Find
 * asks the device first, so a sample that the user has changed hides the one that came with the
 * app under the same id.
 */
#include "site/DeviceProjects.h"

#include <filesystem>

#include "backend/projects/StoredProject.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/Resources.h"
#include "engine/base/LocalTime.h"
#include "engine/storage/Files.h"

namespace Mokura::Site {

namespace {

constexpr const char* makerOfSamples = "samples";  // addresses of project files need an owner

Result<DeviceProject> ReadSample(const std::string& file) {
  auto project = ReadProjectFile(file);
  if (!project) return project.AsFailure();
  DeviceProject sample{.file = file};
  sample.record.Name = std::filesystem::path(file).stem();
  if ((*project)->metadata) {
    sample.record.ID = (*project)->metadata->projectId;
    sample.record.HostID = (*project)->metadata->hostId;
  }
  // Samples without an id go by their file name: "House.pmok" gets the id "House". Renaming such a
  // file therefore changes its id.
  if (sample.record.ID.empty()) sample.record.ID = sample.record.Name;
  if (sample.record.HostID.empty()) sample.record.HostID = makerOfSamples;
  sample.record.BuildMode = RoomDB::SIMPLE_MODE_ID;
  sample.record.CreatedTime = LocalTimeText();  // whoever opens it gets a copy of their own
  return sample;
}

std::vector<DeviceProject> SamplesIn(const char* folder) {
  std::vector<DeviceProject> samples;
  for (const std::string& file : Files::List(Resources::Path(folder))) {
    if (!file.ends_with(".pmok")) continue;
    // A sample that can't be read is left out, and the others still appear.
    if (auto sample = ReadSample(file)) samples.push_back(std::move(*sample));
  }
  return samples;
}

}  // namespace

std::vector<DeviceProject> DeviceProjects::Samples() const { return SamplesIn("sampleProjects"); }

std::vector<DeviceProject> DeviceProjects::OnDevice() const {
  std::vector<DeviceProject> projects;
  for (const StoredProject& stored : StoredProject::All(where_).ValueOr({})) {
    // This drops copies of samples that were only looked at, and also projects whose record can't
    // be read.
    if (auto project = FindOnDevice(stored.Id())) projects.push_back(std::move(*project));
  }
  return projects;
}

Result<DeviceProject> DeviceProjects::FindOnDevice(const std::string& id) const {
  StoredProject stored(id, where_);
  if (!stored.HasFile()) return Failure{"there is no project " + id};
  auto record = stored.Record();
  if (!record) return record.AsFailure();
  DeviceProject project{.record = **record, .file = *where_.ProjectFile(id), .isSample = false};
  // The id that was asked for replaces whatever the record says.
  project.record.ID = id;
  // A time of update is the sign that the user has changed the project. Without one, a project
  // whose host is "samples" is refused here, which makes Find go on to the sample itself.
  bool isChanged = !project.record.UpdatedTime.empty();
  if (project.record.HostID == makerOfSamples && !isChanged) return Failure{id + " is a sample"};
  return project;
}

Result<DeviceProject> DeviceProjects::Find(const std::string& id) const {
  auto project = FindOnDevice(id);
  if (project) return project;
  // Those for markers are seen in the scanner only.
  for (const char* folder : {"sampleProjects", "markerProjects"}) {
    for (DeviceProject& sample : SamplesIn(folder)) {
      if (sample.record.ID == id) return std::move(sample);
    }
  }
  // Still the failure from the device, as no sample matched either.
  return project;
}

Result<Bytes> DeviceProjects::PictureOf(const DeviceProject& project) {
  // A picture beside the project goes first, "a/House.jpg" for "a/House.pmok", since it saves
  // reading the whole project.
  std::string thumbnail = project.file.substr(0, project.file.rfind('.')) + ".jpg";
  if (Files::Exists(thumbnail)) return Files::Read(thumbnail);
  auto read = ReadProjectFile(project.file);
  if (!read) return read.AsFailure();
  const PmokLoader::PMOKData& data = **read;
  // Otherwise the thumbnail of the first scene is looked up among the project's images by its file
  // id.
  if (data.sceneSettings && !data.sceneSettings->sceneInfos.empty()) {
    for (auto& image : data.imageList.files) {
      if (image->fileId == data.sceneSettings->sceneInfos[0]->imageThumbnail) return image->pngFile;
    }
  }
  return Failure{"it has no picture"};
}

Result<void> DeviceProjects::Delete(const std::string& id) const {
  // Works on the store only. Once the user's changed copy of a sample is gone, Find leads to the
  // sample that came with the app.
  return StoredProject(id, where_).Delete();
}

}  // namespace Mokura::Site
