/*
 * Fills in the IRoomDataModule interface with no storage behind it. Apart from LastFetchedRoom,
 * each override passes its own name to Refuse, which throws, so the exception tells which
 * operation was reached. The callbacks handed in are dropped uncalled: a caller that waits for one
 * gets the exception instead.
 */
#pragma once
#include "backend/NotImplementedError.h"
#include "backend/resting/IRoomDataModule.h"

namespace Mokura {

// Stands in where something insists on a room module. The lists can be kept; all else throws
// NotImplementedError. Backend::RoomDataModule stays empty.
class RoomDataModuleDummyMobile final : public IRoomDataModule {
 public:
  // Nothing is fetched here, so the answer is null and a caller has to check it before use.
  RoomDBPtr LastFetchedRoom() const override { return nullptr; }

  // No return statement is needed in the methods that give a string, because Refuse never comes
  // back.
  std::string Insert(RoomDBPtr) override { Refuse("Insert"); }
  std::string InsertSinglePlayer(RoomDBPtr) override { Refuse("InsertSinglePlayer"); }
  std::string InsertMultiPlayer(RoomDBPtr) override { Refuse("InsertMultiPlayer"); }
  void Update(RoomDBPtr) override { Refuse("Update"); }
  void FetchRoomByUser(const std::string&) override { Refuse("FetchRoomByUser"); }
  void FetchRoomHostedByUser(const std::string&) override { Refuse("FetchRoomHostedByUser"); }
  void GetRoomDetails(const std::string&, OnRoom) override { Refuse("GetRoomDetails"); }
  void InsertPersonalRoom(RoomDBPtr, bool, OnRoom, OnRoom) override { Refuse("InsertPersonalRoom"); }
  void InsertCollabRoom(RoomDBPtr, bool, OnRoom, OnRoom) override { Refuse("InsertCollabRoom"); }
  void NewClonedRoom(RoomDBPtr, const std::string&, bool, OnRoom, OnRoom) override {
    Refuse("NewClonedRoom");
  }
  void GetRoomsAsAdmin() override { Refuse("GetRoomsAsAdmin"); }
  void GetRooms() override { Refuse("GetRooms"); }
  void DeleteRoom(RoomDBPtr) override { Refuse("DeleteRoom"); }
  void RenameRoom(const std::string&, const std::string&, const std::string&, Done, Done) override {
    Refuse("RenameRoom");
  }
  void TransferLocalProject() override { Refuse("TransferLocalProject"); }
  void GetAllRooms() override { Refuse("GetAllRooms"); }
  void TransferProject(const std::string&, const std::string&, std::function<void(bool)>) override {
    Refuse("TransferProject");
  }
  void SearchRoomID(const std::string&) override { Refuse("SearchRoomID"); }
  void ResetRoomData() override { Refuse("ResetRoomData"); }

 private:
  // `[[noreturn]]` tells the compiler that control ends here; without it the string methods above
  // would draw warnings about a missing return value.
  [[noreturn]] static void Refuse(const char* operation) { throw NotImplementedError(operation); }
};

}  // namespace Mokura
