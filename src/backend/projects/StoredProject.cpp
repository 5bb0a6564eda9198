/*
 * Keeps a project as a file in its own folder with a record apart from it, and changes them under
 * one lock that the windows share. New content is prepared beside its place and then put there;
 * several steps take back what came before when they fail. A move to another id notes the target
 * in the old folder: Find and WhereMoved follow such notes, and FinishMoves completes what was
 * broken off. The write time of the file is its version, by which Write notices other writers and
 * IsCopiedTo recognizes a copy.
 */
#include "backend/projects/StoredProject.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "backend/FromApp.h"
#include "backend/PictureNames.h"
#include "core/project/ReadProjectFile.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"

namespace Mokura {

using std::filesystem::last_write_time;

namespace {

// What is left of it is only to be cleared away, so the change before holds.
void Clear(const std::string& path) {
  if (auto deleted = Files::Delete(path); !deleted) Logger::Warning(deleted.Error());
}

// Replaces the metadata in the caller's project as a whole; fields that aren't given fall back to
// their defaults.
Result<Bytes> Encode(PmokLoader::PMOKData& project, PmokLoader::MetaData metadata) {
  project.metadata = std::make_shared<PmokLoader::MetaData>(std::move(metadata));
  return PmokLoader::EncodePmok(project.pmokversion, project);
}

}  // namespace

// --- Which there are

StoredProject StoredProject::Find(const std::string& id, const Locations& where) {
  // Without a move the id stays as it is, whether or not something is stored under it.
  return StoredProject(StoredProject(id, where).WhereMoved().value_or(id), where);
}

Result<std::vector<StoredProject>> StoredProject::All(const Locations& where) {
  auto paths = Files::ReadFolder(where.SaveData() + "DBrooms");
  if (!paths) return paths.AsFailure();
  std::vector<StoredProject> all;
  for (const std::filesystem::path record : *paths) {
    // The records decide what is listed: "abc.mokura" stands for the project "abc", and a folder
    // without a record doesn't show up.
    if (record.extension() == ".mokura") all.emplace_back(record.stem(), where);
  }
  return all;
}

std::string StoredProject::FreeName(const std::string& name) {
  std::set<std::string> taken;
  for (const StoredProject& project : All().ValueOr({})) {
    auto record = project.Record();
    // Records without a time of update, of another account or without a project file leave their
    // name free.
    bool isMeant = record && !(*record)->UpdatedTime.empty() && !IsOfAnotherAccount(**record);
    if (isMeant && project.HasFile()) taken.insert((*record)->Name);
  }
  std::string free = name;
  // With "Room" and "Room 2" taken, number 2 gives a taken name again and number 3 gives "Room 3".
  for (int number = 2; taken.contains(free); ++number) free = name + " " + std::to_string(number);
  return free;
}

RoomDB StoredProject::NewRecord(const std::string& id, const std::string& name, const std::string& hostId) {
  RoomDB record(name, hostId);
  record.ID = id;
  // FreeName passes over records in which this is empty.
  record.UpdatedTime = record.CreatedTime;
  record.BuildMode = RoomDB::SIMPLE_MODE_ID;
  return record;
}

// --- Reading

Result<RoomDBPtr> StoredProject::Record() const {
  auto path = where_.ProjectRecord(id_);
  if (!path) return path.AsFailure();
  // The cause tells a record that isn't there from one that can't be read.
  if (!Files::Exists(*path)) return Failure{"data local not exist", Cause::Missing};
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
  // A record that can't be read, or one without a project file, doesn't count as changed.
  return record && !(*record)->Sync && HasFile();
}

std::string StoredProject::Version() const {
  std::error_code isMissing;
  auto time = last_write_time(File(), isMissing);
  // A missing file has the version "", so a caller of Write that passes "" expects that there is
  // none yet.
  return isMissing ? "" : std::to_string(time.time_since_epoch().count());
}

std::optional<StoredProject::Move> StoredProject::NotedMove() const {
  // An unusable id or an unreadable note counts as no move.
  auto text = Folder().empty() ? Failure{"no place"} : Files::ReadText(NoteOfMove());
  auto note = text ? FromJson<Move>(*text) : text.AsFailure();
  return note ? std::optional(*note) : std::nullopt;
}

std::optional<std::string> StoredProject::WhereMoved() const {
  std::set<std::string> passed;  // notes may lead in a circle
  StoredProject place = *this;
  // Stops at the first place with a file: with notes from a to b and from b to c, and a file in c
  // alone, the result is c. When b leads back to a, the second insert of a fails, the search ends
  // where it began, and there is no result. A trail that ends without a file still gives its last
  // id.
  while (!place.HasFile() && passed.insert(place.id_).second) {
    auto next = place.NotedMove();
    if (!next) break;
    place.id_ = next->id;
  }
  return place.id_ == id_ ? std::nullopt : std::optional(place.id_);
}

// --- Writing

// One for all projects: it is held for moments only.
Result<FolderLock> StoredProject::Lock() const {
  // The writing methods use the paths of this id without asking again, so an id that gives none
  // has to fail here.
  if (auto file = where_.ProjectFile(id_); !file) return file.AsFailure();
  auto lock = FolderLock::Take(where_.SaveData());
  // Other failures pass unchanged. The new wording below keeps its cause, since ChangeStored tells
  // by it that the change has to wait.
  if (!lock.Is(Cause::HeldByOther)) return lock;
  return Failure{
      "Another window is writing to your projects and doesn\u2019t finish. Close it, or try again.",
      Cause::HeldByOther};
}

Result<void> StoredProject::PutRecord(const RoomDB& record) {
  return Files::Write(*where_.ProjectRecord(id_), ToJson(record));
}

// Its time is its version: also two writings within one tick of the clock have different ones.
Result<void> StoredProject::PutFile(const std::string& prepared) {
  std::error_code isNew, ignored;
  // Has to be read before the new file takes the place.
  auto before = last_write_time(File(), isNew);
  auto put = Files::PutInPlace(prepared, File());
  // If the former time was 500 and the new file has 500 too, or less after the clock was set back,
  // it gets 500 plus one nanosecond.
  if (put && !isNew && last_write_time(File(), ignored) <= before)
    last_write_time(File(), before + std::chrono::nanoseconds(1), ignored);
  return put;
}

Result<void> StoredProject::Put(const Contents& contents) {
  const std::optional<RoomDB>& record = contents.record;
  // The servers' file can't take the place of one whose record says that it was changed here. A record from
  // there without its file would look up to date.
  bool isRecordFirst = record && !record->Sync;
  // Read before anything is written, to be put back if the file can't take its place.
  auto former = Record();
  std::string prepared = Files::TemporaryFor(File());  // first what needs room
  auto done = Files::Write(prepared, contents.file);
  if (done && isRecordFirst) done = PutRecord(*record);
  // The project file in place is still the former one here.
  if (!done) {
    Clear(prepared);
    return done;
  }
  done = PutFile(prepared);
  // The record went ahead of a file that didn't follow: the former one returns, or the new one
  // goes if there was none to read. The first failure is the one that is told.
  if (!done && isRecordFirst)
    (void)(former ? PutRecord(**former) : Files::Delete(*where_.ProjectRecord(id_)));
  if (done && record && !isRecordFirst) done = PutRecord(*record);
  // Without a last view the stored one stays; an empty one deletes it.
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
  // Compared under the lock, so that no other window can write between this check and Put.
  if (Version() != knownVersion)
    return Failure{"Another window has written or deleted the project.", Cause::ChangedByOther};
  Contents written = contents;
  auto known = Record();
  // Another window may have renamed the project while this one worked on it, so the stored name
  // wins over the caller's. A record with Sync set brings its own.
  if (written.record && !written.record->Sync && known) written.record->Name = (*known)->Name;
  auto put = Put(written);
  // Read while the lock is still held, so it is the version of this very writing, for the caller
  // to pass next time.
  return put ? Result<std::string>(Version()) : put.AsFailure();
}

Result<void> StoredProject::WriteRecord(const RoomDB& record) {
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  // Leaving out a record with Sync set, because the project was changed here, counts as success.
  return record.Sync && IsChangedHere() ? Result<void>() : PutRecord(record);
}

Result<void> StoredProject::Rename(const std::string& name, const std::optional<RoomDB>& unsaved) {
  if (auto known = Record(); known && (*known)->Name == name) return {};  // it waits for nobody
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  // Read again, as it may have changed while this waited for the lock.
  auto record = Record();
  // Lets a project be renamed that has no readable record yet; without `unsaved` the failure to
  // read is returned.
  if (!record && unsaved) record = std::make_shared<RoomDB>(*unsaved);
  if (!record) return record.AsFailure();
  (*record)->Name = name;
  (*record)->Sync = false;  // else the servers' record takes its place
  return PutRecord(**record);
}

// --- Copies

// Those that it lacks; `added` gets their paths.
Result<void> StoredProject::AddPicturesOf(const StoredProject& other, std::vector<std::string>& added) {
  auto pictures = Files::ReadFolder(other.Folder() + "/images");
  // Without a folder of pictures there is nothing to add, which is no failure.
  auto done = pictures || pictures.Is(Cause::Missing) ? Result<void>() : pictures.AsFailure();
  for (const std::string& picture : pictures.ValueOr({})) {
    std::string place = Folder() + "/images/" + std::filesystem::path(picture).filename().string();
    if (!done || Files::Exists(place)) continue;
    // Noted before the copy is made, so that the caller also clears what a failed one leaves.
    added.push_back(place);
    done = Files::Share(picture, place);
  }
  return done;
}

Result<void> StoredProject::TakeIn(PmokLoader::PMOKData& project, const RoomDB& record,
                                   const std::string& guestId, const Bytes& lastView) {
  // Encoded before the lock is taken, to keep the time short in which others wait.
  auto encoded = Encode(project, {.projectId = id_, .hostId = record.HostID});
  if (!encoded) return encoded.AsFailure();
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  std::vector<std::string> added;
  // The pictures come before the project file, so the file isn't put in place without them.
  auto done = AddPicturesOf(StoredProject(guestId, where_), added);
  if (done) done = Put({record, encoded.Take(), lastView});
  if (done) return done;
  // Pictures that were here before aren't in `added` and stay.
  std::ranges::for_each(added, Clear);
  std::error_code isInUse;
  // A folder that still holds something can't be removed this way and stays; the inner one has to
  // go first.
  for (const std::string& folder : {Folder() + "/images", Folder()}) std::filesystem::remove(folder, isInUse);
  return done;
}

// --- Moving and deleting

std::vector<std::string> StoredProject::Elsewhere() const {
  // MoveElsewhere pairs the paths of two projects by their position, so the order has to be the
  // same for both.
  return {*where_.Thumbnail(id_), *where_.ThumbnailMark(id_), *where_.Thumbnail(NameOfCapture(id_)),
          *where_.Screenshot(id_), *where_.Sounds(id_)};
}

// The project file with the record's id.
Result<Bytes> StoredProject::FileFor(const RoomDB& record) const {
  auto project = Read();
  if (!project) return project.AsFailure();
  auto& known = (*project)->metadata;
  // The owner named in the file goes before the one in the record.
  std::string owner = known && !known->hostId.empty() ? known->hostId : record.HostID;
  return Encode(**project, {.projectId = record.ID, .hostId = owner});
}

// With all that lies in this project's, files that go by its id under the new one.
Result<void> StoredProject::FillFolder(const std::string& folder, const std::string& newId,
                                       const Bytes& file) const {
  auto paths = Files::ReadFolder(Folder());
  auto done = paths ? Files::MakeFolder(folder) : paths.AsFailure();
  for (const std::string& path : paths.ValueOr({})) {
    std::string name = std::filesystem::path(path).filename();
    // An empty `file` means that the project file goes along as it is; otherwise the new one is
    // written below.
    bool isReplaced = path == File() && !file.empty();
    // The note tells where this folder's project went, and would mislead in the new one.
    if (isReplaced || path == NoteOfMove() || !done) continue;
    // From "a1" to "b2", "a1.pmok" becomes "b2.pmok", while "a1 (conflict).pmok" keeps its name,
    // as no dot follows the id.
    if (name.starts_with(id_ + ".")) name.replace(0, id_.size(), newId);
    done = Files::Share(path, folder + "/" + name);
  }
  if (!done || file.empty()) return done;
  std::string written = folder + "/" + newId + ".pmok";
  done = Files::Write(written, file);
  std::error_code ignored;
  // With the same time the rewritten file has the version of this one, by which IsCopiedTo knows
  // it after a break.
  if (done) last_write_time(written, last_write_time(File(), ignored), ignored);
  return done;
}

bool StoredProject::IsCopiedTo(const StoredProject& target) const {
  auto move = NotedMove();
  // As this project has a file, its version isn't empty, so an equal one means that the target has
  // a file too.
  return move && move->id == target.id_ && HasFile() && target.Version() == Version();
}

// Not so what an app that ended in the middle has left there: a part of a project, or a copy of this one.
bool StoredProject::IsAnother(const StoredProject& target) const {
  return target.HasFile() && Files::Exists(*where_.ProjectRecord(target.id_)) && !IsCopiedTo(target);
}

// The note holds as soon as this project has no file any more.
Result<void> StoredProject::CopyTo(StoredProject& target, const RoomDB& record, const Bytes& file) const {
  // The folder is filled beside its place and moved there whole, so a break in between leaves no
  // half-filled target.
  std::string prepared = Files::TemporaryFor(target.Folder());
  auto done = FillFolder(prepared, target.id_, file);
  // Written before the target appears: if the app ends after the move below, FinishMoves
  // recognizes the copy by it. Until this project's file goes, WhereMoved doesn't follow it.
  if (done) done = Files::Write(NoteOfMove(), ToJson(Move{target.id_, !file.empty()}));
  // MoveTo has made sure with IsAnother that this is no other complete project.
  if (done) done = Files::Delete(target.Folder());  // what was left there
  if (done) done = Files::Move(prepared, target.Folder());
  if (!done) {
    Clear(prepared);
    return done;
  }
  done = target.PutRecord(record);
  // The project file is still in the old folder, so the copy can go.
  if (!done) Clear(target.Folder());
  return done;
}

// The target has the project already: an earlier move was broken off, or an old file came back here since.
// Then it may have more by now, such as pictures, and all of it stays.
Result<void> StoredProject::Complete(StoredProject& target, const RoomDB& record) const {
  std::vector<std::string> added;
  // MoveTo deletes the file here afterwards, so the one in the target has to prove readable first.
  auto file = target.Read();
  auto done = file ? target.AddPicturesOf(*this, added) : file.AsFailure();
  // A record that the target has already is kept.
  return done && !target.Record() ? target.PutRecord(record) : done;
}

void StoredProject::MoveElsewhere(const StoredProject& target) const {
  auto from = Elsewhere(), to = target.Elsewhere();
  for (size_t i = 0; i < from.size(); ++i) {
    // What the target has already wins, and the one here is deleted.
    if (Files::Exists(to[i])) {
      Clear(from[i]);
    } else if (Files::Exists(from[i])) {
      if (auto moved = Files::Move(from[i], to[i]); !moved) Logger::Warning(moved.Error());
    }
  }
  ClearFolderOfSounds();
}

// The one around it, which holds nothing else; one that does stays.
void StoredProject::ClearFolderOfSounds() const {
  std::error_code isInUse;
  std::filesystem::remove(std::filesystem::path(*where_.Sounds(id_)).parent_path(), isInUse);
}

// What is left here once the target has the project.
void StoredProject::ClearAway(const StoredProject& target, bool isRewritten) const {
  for (const std::filesystem::path path : Files::List(Folder())) {
    std::string name = path.filename();  // others aren't the app's, such as "<id> (conflict).pmok"
    if (name.starts_with(id_ + ".") || name == "images") Clear(path);
  }
  // Without a rewrite the record under the old id stays.
  if (isRewritten) Clear(*where_.ProjectRecord(id_));
  MoveElsewhere(target);
}

Result<void> StoredProject::MoveTo(const std::string& newId, bool isRewritten) {
  StoredProject target(newId, where_);
  auto lock = Lock();
  auto newRecord = where_.ProjectRecord(newId);
  // A new id that gives no path ends the move before anything has changed.
  if (!lock || !newRecord) return lock ? newRecord.AsFailure() : lock.AsFailure();
  auto record = Record();
  if (!record) return record.AsFailure();
  if (IsAnother(target)) return Failure{"Another project has its place already.", Cause::ChangedByOther};
  (*record)->ID = newId;
  // Reading and encoding can fail, so they come before the first change on the disk.
  auto file = isRewritten ? FileFor(**record) : Bytes();
  if (!file) return file.AsFailure();

  // Asked before CopyTo, which writes the note and the copy and so would make the answer true.
  bool wasCopied = IsCopiedTo(target);
  auto copied = wasCopied ? Complete(target, **record) : CopyTo(target, **record, *file);
  if (!copied) return copied;
  // The turning point: once the file is gone, WhereMoved leads to the target. Failures to clear up
  // after that are logged and don't undo the move.
  if (auto left = Files::Delete(File()); !left) {
    // A copy made just now is taken back; one from an earlier attempt stays, as it may hold more
    // by now.
    if (!wasCopied) Clear(*newRecord);
    if (!wasCopied) Clear(target.Folder());
    return left;
  }
  ClearAway(target, isRewritten);
  return {};
}

void StoredProject::FinishMoves(const Locations& where) {
  for (StoredProject& project : All(where).ValueOr({})) {
    auto move = project.NotedMove();
    if (!move) continue;
    StoredProject target(move->id, where);
    Result<void> done;
    // The copy was finished but the file here wasn't deleted. MoveTo takes the lock itself and
    // goes on from there.
    if (project.IsCopiedTo(target)) {
      done = project.MoveTo(move->id, move->isRewritten);
    } else if (move->isRewritten && !project.HasFile() && target.HasFile()) {
      auto lock = project.Lock();
      if (lock) project.ClearAway(target, true);
      if (!lock) done = lock.AsFailure();
    }
    if (!done) Logger::Warning(done.Error());  // the next start tries it again
  }
}

Result<void> StoredProject::Delete() {
  auto lock = Lock();
  if (!lock) return lock.AsFailure();
  // The folder is first moved aside in one step, so that it can come back whole if the record
  // can't be deleted.
  std::string removed = Files::TemporaryFor(Folder());
  bool hasFolder = Files::Exists(Folder());
  if (auto moved = hasFolder ? Files::Move(Folder(), removed) : Result<void>(); !moved) return moved;
  if (auto deleted = Files::Delete(*where_.ProjectRecord(id_)); !deleted) {
    if (hasFolder) (void)Files::Move(removed, Folder());
    return deleted;
  }
  // The project is gone by now, so what can't be cleared from here on is logged and the result is
  // still success.
  Clear(removed);
  std::ranges::for_each(Elsewhere(), Clear);
  ClearFolderOfSounds();
  return {};
}

Result<void> StoredProject::SetFileAside() {
  if (!HasFile()) return {};  // a new project waits for nobody
  auto lock = Lock();
  // Asked again under the lock, as another window may have moved or deleted the file meanwhile.
  if (!lock || !HasFile()) return lock ? Result<void>() : lock.AsFailure();
  // Another window may have put a good file here since the caller failed to read it; that one has
  // to stay in place.
  if (Read()) return Failure{"the project file can be read after all"};
  std::string damaged = File() + ".damaged";
  // Earlier damaged files are kept: if ".damaged" is taken, ".damaged2" is tried next.
  for (int number = 2; Files::Exists(damaged); ++number)
    damaged = File() + ".damaged" + std::to_string(number);
  Logger::Error("the project file can't be read and is kept as " + damaged);
  // Without a project file here, WhereMoved would follow an old note and lead to another project.
  Clear(NoteOfMove());  // of a project that was here before
  return Files::Move(File(), damaged);
}

}  // namespace Mokura
