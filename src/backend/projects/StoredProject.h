#pragma once
#include <optional>
#include <string>
#include <vector>

#include "backend/Locations.h"
#include "backend/records/RoomDB.h"
#include "core/project/PmokLoader.h"
#include "engine/storage/FolderLock.h"

namespace Mokura {

// A project on this device: its record, the project file and all that lies beside it. It is changed whole or
// not at all, also when the app ends in the middle, and by one window at a time. Any thread, once it is made.
class StoredProject {
 public:
  explicit StoredProject(std::string id) : StoredProject(std::move(id), Locations::Instance()) {}
  StoredProject(std::string id, Locations where) : id_(std::move(id)), where_(std::move(where)) {}

  // To which `id` leads: it may be from before the project was moved, or from a page of another window.
  static StoredProject Find(const std::string& id, const Locations& where = Locations::Instance());
  // All that have a record here, by their ids. Some have no file: they were only heard of.
  static Result<std::vector<StoredProject>> All(const Locations& where = Locations::Instance());
  // "Volcano 2", where there is a "Volcano". Another account's doesn't count, nor one that was only looked at,
  // as samples are.
  static std::string FreeName(const std::string& name);
  static RoomDB NewRecord(const std::string& id, const std::string& name, const std::string& hostId);

  const std::string& Id() const { return id_; }
  bool HasFile() const { return !Version().empty(); }
  Result<RoomDBPtr> Record() const;
  Result<PmokLoader::PMOKDataPtr> Read() const;
  bool IsChangedHere() const;  // since the servers gave it; they don't know it like this
  // Another text after each writing of the project file, and the same after a move; empty when there is none.
  std::string Version() const;

  struct Contents {
    std::optional<RoomDB> record;  // absent: it stays, as the last view does
    Bytes file;
    std::optional<Bytes> lastView;  // JPEG; empty: there is none any more
  };
  // Over the version that the writer knows; returns the new one. When another window has written or deleted
  // the project since, it stays so: Cause::ChangedByOther. What is changed here keeps the name that it has on
  // the device.
  Result<std::string> Write(const Contents& contents, const std::string& knownVersion);
  // One from the servers doesn't take the place of one that was changed here.
  Result<void> WriteRecord(const RoomDB& record);
  // `unsaved`: its record, for a project that has none here yet.
  Result<void> Rename(const std::string& name, const std::optional<RoomDB>& unsaved = {});

  // A project from anywhere takes this place, and gets the id and owner of `record`. Its pictures are those
  // that a GuestProject has brought, and the ones that lie here.
  Result<void> TakeIn(PmokLoader::PMOKData& project, const RoomDB& record, const std::string& guestId,
                      const Bytes& lastView = {});

  // Another project's place is never taken. Unless the file is rewritten, it goes on naming the old id, and
  // the old record stays, too.
  Result<void> MoveTo(const std::string& newId, bool isRewritten = true);
  // Those of an app that ended in the middle of a move; both places had the project then.
  static void FinishMoves(const Locations& where = Locations::Instance());
  std::optional<std::string> WhereMoved() const;  // its new id, for windows that still have it open

  Result<void> Delete();
  // A file that can't be read may still be rescued: it makes room for a new one under another name.
  Result<void> SetFileAside();

 private:
  struct Move {
    std::string id;  // the new one
    bool isRewritten = true;
    RECORD_FIELDS(id, isRewritten)
  };

  std::string File() const { return where_.ProjectFile(id_).ValueOr(""); }
  std::string Folder() const { return where_.ProjectFolder(id_).ValueOr(""); }
  std::string NoteOfMove() const { return Folder() + "/moved"; }
  std::optional<Move> NotedMove() const;
  bool IsCopiedTo(const StoredProject& target) const;  // by a move that isn't finished
  bool IsAnother(const StoredProject& target) const;
  std::vector<std::string> Elsewhere() const;  // files and folders of its own that don't lie in its folder
  Result<FolderLock> Lock() const;
  Result<void> PutRecord(const RoomDB& record);
  Result<void> PutFile(const std::string& prepared);
  Result<void> Put(const Contents& contents);
  Result<void> AddPicturesOf(const StoredProject& other, std::vector<std::string>& added);
  Result<Bytes> FileFor(const RoomDB& record) const;
  Result<void> FillFolder(const std::string& folder, const std::string& newId, const Bytes& file) const;
  Result<void> CopyTo(StoredProject& target, const RoomDB& record, const Bytes& file) const;
  Result<void> Complete(StoredProject& target, const RoomDB& record) const;
  void MoveElsewhere(const StoredProject& target) const;
  void ClearFolderOfSounds() const;
  void ClearAway(const StoredProject& target, bool isRewritten) const;

  std::string id_;
  Locations where_;
};

}  // namespace Mokura
