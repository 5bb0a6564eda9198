#include "backend/projects/StoredProject.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "core/project/ReadProjectFile.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"

namespace Mokura {

using std::filesystem::last_write_time;

namespace {

struct MoveNote {
  std::string id;
  RECORD_FIELDS(id)
};

// What is left of it is only to be cleared away, so the change before holds.
void Clear(const std::string& path) {
  if (auto deleted = Files::Delete(path); !deleted) Logger::Warning(deleted.Error());
}

Result<Bytes> Encode(PmokLoader::PMOKData& project, PmokLoader::MetaData metadata) {
  project.metadata = std::make_shared<PmokLoader::MetaData>(std::move(metadata));
  return PmokLoader::EncodePmok(project.pmokversion, project);
}

}  // namespace

// --- Which there are

StoredProject StoredProject::Find(const std::string& id, const Locations& where) {
  return StoredProject(StoredProject(id, where).WhereMoved().value_or(id), where);
}

Result<std::vector<StoredProject>> StoredProject::All(const Locations& where) {
  std::string folder = where.SaveData() + "DBrooms";
  if (!Files::Exists(folder)) return Failure{"there is no folder " + folder};
  std::vector<StoredProject> all;
  for (const std::string& path : Files::List(folder)) {
    std::filesystem::path record = path;
    if (record.extension() == ".mokura") all.emplace_back(record.stem(), where);
  }
  return all;
}

// --- Reading

Result<RoomDBPtr> StoredProject::Record() const {
  auto path = where_.ProjectRecord(id_);
  if (!path) return path.AsFailure();
  if (!Files::Exists(*path)) return Failure{"data local not exist"};
  auto text = Files::ReadText(*path);
  if (!text) return text.AsFailure();
  if (text->empty()) return Failure{"DBroom data is null"};
  auto record = std::make_shared<RoomDB>();
  if (auto read = ReadJson(*text, *record); !read) return read.AsFailure();
  return record;
}

Result<PmokLoader::PMOKDataPtr> StoredProject::Read() const {
  auto file = where_.ProjectFile(id_);
  return file ? ReadProjectFile(*file) : file.AsFailure();
}

bool StoredProject::IsChangedHere() const {
  auto record = Record();
  return record && !(*record)->Sync && HasFile();
}

std::string StoredProject::Version() const {
  std::error_code isMissing;
  auto time = last_write_time(File(), isMissing);
  return isMissing ? "" : std::to_string(time.time_since_epoch().count());
}

std::optional<std::string> StoredProject::WhereMoved() const {
  std::set<std::string> passed;  // notes may lead in a circle
  StoredProject place = *this;
  while (!place.HasFile() && !place.Folder().empty() && passed.insert(place.id_).second) {
    auto text = Files::ReadText(place.NoteOfMove());
    auto note = text ? FromJson<MoveNote>(*text) : text.AsFailure();
    if (!note) break;
    place.id_ = note->id;
  }
  return place.id_ == id_ ? std::nullopt : std::optional(place.id_);
}

// --- Writing

// One for all projects: it is held for moments only.
Result<FolderLock> StoredProject::Lock() const {
  if (auto file = where_.ProjectFile(id_); !file) return file.AsFailure();
  return FolderLock::Take(where_.SaveData());
}

Result<void> StoredProject::PutRecord(const RoomDB& record) {
  return Files::Write(*where_.ProjectRecord(id_), ToJson(record));
}

// Its time is its version: also two writings within one tick of the clock have different ones.
Result<void> StoredProject::PutFile(const Bytes& file) {
  std::error_code isNew, ignored;
  auto before = last_write_time(File(), isNew);
  auto written = Files::Write(File(), file);
  if (written && !isNew && last_write_time(File(), ignored) <= before)
    last_write_time(File(), before + std::chrono::nanoseconds(1), ignored);
  return written;
}

Result<void> StoredProject::Put(const Contents& contents) {
  Result<void> done;
  const std::optional<RoomDB>& record = contents.record;
  // The servers' file can't take the place of one whose record says that it was changed here. A record from
  // there without its file would look up to date.
  bool isRecordFirst = record && !record->Sync;
  if (isRecordFirst) done = PutRecord(*record);
  if (done) done = PutFile(contents.file);
  if (done && record && !isRecordFirst) done = PutRecord(*record);
  if (!done || !contents.lastView) return done;
  std::string lastView = *where_.ProjectLastView(id_);
  auto shown =
      contents.lastView->empty() ? Files::Delete(lastView) : Files::Write(lastView, *contents.lastView);
  if (!shown) Logger::Warning(shown.Error());  // the project itself is there
  return done;
}

Result<std::string> StoredProject::Write(const Contents& contents, const std::string& knownVersion) {
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  if (Version() != knownVersion) return std::string();
  Contents written = contents;
  auto known = Record();
  if (written.record && !written.record->Sync && known) written.record->Name = (*known)->Name;
  auto put = Put(written);
  return put ? Result<std::string>(Version()) : put.AsFailure();
}

Result<void> StoredProject::WriteRecord(const RoomDB& record) {
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  return record.Sync && IsChangedHere() ? Result<void>() : PutRecord(record);
}

Result<void> StoredProject::Rename(const std::string& name) {
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  auto record = Record();
  if (!record) return record.AsFailure();
  (*record)->Name = name;
  (*record)->Sync = false;  // else the servers' record takes its place
  return PutRecord(**record);
}

// --- Copies

Result<void> StoredProject::TakeIn(PmokLoader::PMOKData& project, const RoomDB& record) {
  auto encoded = Encode(project, {.projectId = id_, .hostId = record.HostID});
  if (!encoded) return encoded.AsFailure();
  auto lock = Lock();
  return lock ? Put({record, encoded.Take(), Bytes()}) : lock.AsFailure();
}

// --- Moving and deleting

std::vector<std::string> StoredProject::Elsewhere() const {
  return {*where_.Thumbnail(id_), *where_.ThumbnailMark(id_), *where_.Thumbnail("captured" + id_),
          *where_.Screenshot(id_)};
}

// The project file with the record's id.
Result<Bytes> StoredProject::FileFor(const RoomDB& record) const {
  auto project = Read();
  if (!project) return project.AsFailure();
  auto& known = (*project)->metadata;
  std::string owner = known && !known->hostId.empty() ? known->hostId : record.HostID;
  return Encode(**project, {.projectId = record.ID, .hostId = owner});
}

// With all that lies in this project's, files that go by its id under the new one.
Result<void> StoredProject::FillFolder(const std::string& folder, const std::string& newId,
                                       const Bytes& file) const {
  Result<void> done = Files::MakeFolder(folder);
  for (const std::string& path : Files::List(Folder())) {
    std::string name = std::filesystem::path(path).filename();
    bool isReplaced = path == File() && !file.empty();
    if (isReplaced || path == NoteOfMove() || !done) continue;
    if (name.starts_with(id_ + ".")) name.replace(0, id_.size(), newId);
    done = Files::Share(path, folder + "/" + name);
  }
  if (!done || file.empty()) return done;
  std::string written = folder + "/" + newId + ".pmok";
  done = Files::Write(written, file);
  std::error_code ignored;
  if (done) last_write_time(written, last_write_time(File(), ignored), ignored);
  return done;
}

Result<void> StoredProject::CopyTo(StoredProject& target, const RoomDB& record, const Bytes& file) const {
  std::string prepared = Files::TemporaryFor(target.Folder());
  auto done = FillFolder(prepared, target.id_, file);
  if (done) done = Files::Delete(target.Folder());  // what a deleted project has left there
  if (done) done = Files::Move(prepared, target.Folder());
  if (!done) Clear(prepared);
  return done ? target.PutRecord(record) : done;
}

void StoredProject::MoveElsewhere(const StoredProject& target) const {
  auto from = Elsewhere(), to = target.Elsewhere();
  for (size_t i = 0; i < from.size(); ++i) {
    if (Files::Exists(to[i])) {
      Clear(from[i]);
    } else if (Files::Exists(from[i])) {
      if (auto moved = Files::Move(from[i], to[i]); !moved) Logger::Warning(moved.Error());
    }
  }
}

Result<RoomDBPtr> StoredProject::MoveTo(const std::string& newId, bool isRewritten) {
  StoredProject target(newId, where_);
  auto lock = Lock();
  auto newRecord = where_.ProjectRecord(newId);
  if (!lock || !newRecord) return lock ? newRecord.AsFailure() : lock.AsFailure();
  auto record = Record();
  if (!record) return record;
  if (target.HasFile() || Files::Exists(*newRecord))
    return Failure{"there is another project with the id " + newId};
  (*record)->ID = newId;
  auto file = isRewritten ? FileFor(**record) : Bytes();
  if (!file) return file.AsFailure();

  auto done = CopyTo(target, **record, *file);
  if (done) done = Remove(isRewritten);
  if (!done) {
    Clear(target.Folder());
    Clear(*newRecord);
    return done.AsFailure();
  }
  MoveElsewhere(target);
  if (auto noted = Files::Write(NoteOfMove(), ToJson(MoveNote{newId})); !noted)
    Logger::Warning(noted.Error());
  return record;
}

Result<void> StoredProject::Remove(bool withRecord) {
  std::string removed = Files::TemporaryFor(Folder());
  bool hasFolder = Files::Exists(Folder());
  auto done = hasFolder ? Files::Move(Folder(), removed) : Result<void>();
  if (done && withRecord) {
    done = Files::Delete(*where_.ProjectRecord(id_));
    if (!done && hasFolder) (void)Files::Move(removed, Folder());
  }
  if (done) Clear(removed);
  return done;
}

Result<void> StoredProject::Delete() {
  auto lock = Lock();
  auto deleted = lock ? Remove(true) : lock.AsFailure();
  if (deleted) std::ranges::for_each(Elsewhere(), Clear);
  return deleted;
}

Result<void> StoredProject::SetFileAside() {
  auto lock = Lock();
  if (!lock || !HasFile()) return lock ? Result<void>() : lock.AsFailure();
  if (Read()) return Failure{"the project file can be read after all"};
  std::string damaged = File() + ".damaged";
  for (int number = 2; Files::Exists(damaged); ++number)
    damaged = File() + ".damaged" + std::to_string(number);
  Logger::Error("the project file can't be read and is kept as " + damaged);
  return Files::Move(File(), damaged);
}

}  // namespace Mokura
