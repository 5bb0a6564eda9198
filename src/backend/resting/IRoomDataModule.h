/*
 * The interface between code that shows projects and whatever stores or fetches them. Callers
 * start an operation through a virtual method; what comes of it can reach them as a return value,
 * through a callback, through the signals or in the public room lists. Rooms travel as shared
 * pointers throughout.
 */
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "backend/records/RoomDB.h"
#include "engine/events/Signal.h"
#include "engine/render/Texture.h"

namespace Mokura {

using GetRoomDataEvent = Signal<RoomDBPtr, bool /*isNewRoom*/>;
using GetRoomCompleteEvent = Signal<>;
using RoomDataEvent = Signal<>;
using GetPublishedProjects = Signal<const std::vector<RoomDBPtr>&, const std::vector<TexturePtr>&>;

// The lists of a user's projects: own ones, shared ones and invitations.
class IRoomDataModule {
 public:
  using Done = std::function<void()>;
  using OnRoom = std::function<void(RoomDBPtr)>;
  using Rooms = std::vector<RoomDBPtr>;

  // Lets an implementation be deleted through a pointer to this interface.
  virtual ~IRoomDataModule() = default;

  GetRoomDataEvent OnGetRoomDataEvent;
  GetRoomCompleteEvent OnGetRoomCompleteEvent;
  RoomDataEvent OnRoomDataEvent, OnRoomDetailEvent, OnInvitedRoomDataEvent;
  // Both lists are passed by reference, so a handler that needs them later has to keep copies.
  GetPublishedProjects OnGetPublishedProject;

  // Copying a list copies pointers, not projects: a name changed through one copy shows in the
  // other. The vectors are plain members, so changing them raises no signal by itself.
  Rooms HostedRooms, CollaborateRooms, InvitedRooms;
  virtual RoomDBPtr LastFetchedRoom() const = 0;

  virtual std::string Insert(RoomDBPtr room) = 0;
  virtual std::string InsertSinglePlayer(RoomDBPtr room) = 0;
  virtual std::string InsertMultiPlayer(RoomDBPtr room) = 0;
  virtual void Update(RoomDBPtr room) = 0;
  virtual void FetchRoomByUser(const std::string& userId) = 0;
  virtual void FetchRoomHostedByUser(const std::string& userId) = 0;
  virtual void GetRoomDetails(const std::string& id, OnRoom onGetRoom) = 0;
  // Both callbacks have the same type, so swapping them still compiles.
  virtual void InsertPersonalRoom(RoomDBPtr room, bool isNewRoom, OnRoom onSuccess, OnRoom onFailed) = 0;
  virtual void InsertCollabRoom(RoomDBPtr room, bool isNewRoom, OnRoom onSuccess, OnRoom onFailed) = 0;
  virtual void NewClonedRoom(RoomDBPtr room, const std::string& sourceId, bool isNewRoom, OnRoom onSuccess,
                             OnRoom onFailed) = 0;
  virtual void GetRoomsAsAdmin() = 0;
  virtual void GetRooms() = 0;
  virtual void DeleteRoom(RoomDBPtr room) = 0;
  virtual void RenameRoom(const std::string& id, const std::string& newName, const std::string& updateTime,
                          Done onComplete, Done onError) = 0;
  virtual void TransferLocalProject() = 0;
  virtual void GetAllRooms() = 0;
  virtual void TransferProject(const std::string& id, const std::string& targetUserId,
                               std::function<void(bool)> callback) = 0;
  virtual void SearchRoomID(const std::string& roomId) = 0;
  virtual void ResetRoomData() = 0;
};

}  // namespace Mokura
