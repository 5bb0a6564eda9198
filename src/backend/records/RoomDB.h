#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/LocalTime.h"
#include "engine/data/Record.h"

namespace Mokura {

// A project as the server lists it. The same JSON is kept on the device for each project that was opened.
struct RoomDB {
  enum PlayMode { Personal, Collaboration };
  enum EditorMode { ClassicMode, SimpleMode, StudioSimpleMode };
  static constexpr const char* CLASSIC_MODE_ID = "0";
  static constexpr const char* SIMPLE_MODE_ID = "1";
  static constexpr const char* STUDIO_SIMPLE_MODE_ID = "2";

  std::string ID;
  std::string Name;
  std::string HostID;  // the owner; part of the project file's address
  PlayMode Mode = Personal;
  int ModeInt = 0;
  std::string CreatedTime;  // local, "yyyy-MM-dd HH:mm:ss"
  std::string thumbnail;    // address
  bool Published = false;
  std::string Description;
  std::vector<std::string> Categories;
  bool IsLocallyDeleted = false;
  bool IsUploadedToCloud = false;
  std::string UpdatedTime;   // as the server gives it
  std::string BuildMode;     // the editor that made the project, one of the ids above; empty: classic
  std::string ViewerConfig;  // JSON, as the server gives it
  bool Sync = false;         // true for every record that came from the server

  RECORD_FIELDS(ID, Name, HostID, Mode, ModeInt, CreatedTime, thumbnail, Published, Description, Categories,
                IsLocallyDeleted, IsUploadedToCloud, UpdatedTime, BuildMode, ViewerConfig, Sync)

  RoomDB() = default;
  explicit RoomDB(std::string id) : ID(std::move(id)) {}
  RoomDB(std::string name, std::string hostID, PlayMode mode = Personal)  // a new project, made now
      : Name(std::move(name)),
        HostID(std::move(hostID)),
        Mode(mode),
        ModeInt(mode),
        CreatedTime(LocalTimeText()) {}

  std::string Title() const { return Name.find_first_not_of(' ') == Name.npos ? "Untitled" : Name; }

  void Copy(const RoomDB& other) {  // all but `Sync`
    bool sync = Sync;
    *this = other;
    Sync = sync;
  }
};
using RoomDBPtr = std::shared_ptr<RoomDB>;

}  // namespace Mokura
