/*
 * Records that carry a request or notice from a raiser to its listeners, each derived from the
 * common event base. Those with a payload take it whole in the constructor, by value, and move it
 * into place, so they hold their own strings. The bus picks listeners by the type that Raise is
 * instantiated with. Raise each record as its own type, therefore: through a reference to the
 * base, listeners of the derived struct aren't reached.
 */
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "core/events/Event.h"

struct RoomDB;

namespace Engine {
class Component;
}

// Data and preferences requests; only the save notices and the two preferences writes have listeners.
namespace DataEvents {

struct AnalyticsEvent : Qvx::Events::Event {
  std::string Category;
  std::string Action;
  int64_t Value;

  // The parameters bear the members' names. In an initializer the inner name is the parameter; in
  // a constructor body it would be the moved-from parameter, not the member.
  AnalyticsEvent(std::string Category, std::string Action, int64_t Value)
      : Category(std::move(Category)), Action(std::move(Action)), Value(Value) {}
};

struct CheckAssetBundleVersion : Qvx::Events::Event {};
struct CreateRoomFinishedEvent : Qvx::Events::Event {};
struct CreateRoomStartedEvent : Qvx::Events::Event {};
struct DestroyThisComponentEvent : Qvx::Events::Event {
  // Borrowed: the record doesn't keep the component alive.
  Engine::Component* Component;

  explicit DestroyThisComponentEvent(Engine::Component* Component) : Component(Component) {}
};

struct DownloadMarkerDataEvent : Qvx::Events::Event {
  std::string ResultDate;

  explicit DownloadMarkerDataEvent(std::string ResultDate) : ResultDate(std::move(ResultDate)) {}
};

struct FetchTextureEvent : Qvx::Events::Event {
  std::string Url;
  std::string User;

  FetchTextureEvent(std::string Url, std::string User) : Url(std::move(Url)), User(std::move(User)) {}
};

struct FinishSaveEvent : Qvx::Events::Event {};
struct LoadLoadingSceneEvent : Qvx::Events::Event {};
struct NewTemplateRoomCreatedEvent : Qvx::Events::Event {
  // Shared, so the data lives at least as long as this record. A forward declaration of the type
  // is enough to hold it.
  std::shared_ptr<::RoomDB> NewRoomDB;

  explicit NewTemplateRoomCreatedEvent(std::shared_ptr<::RoomDB> NewRoomDB)
      : NewRoomDB(std::move(NewRoomDB)) {}
};

struct PlayerPrefsSetInt : Qvx::Events::Event {
  std::string Key;
  int Value;

  PlayerPrefsSetInt(std::string Key, int Value) : Key(std::move(Key)), Value(Value) {}
};

struct PlayerPrefsSetString : Qvx::Events::Event {
  std::string Key;
  std::string Value;

  PlayerPrefsSetString(std::string Key, std::string Value) : Key(std::move(Key)), Value(std::move(Value)) {}
};

struct RenameRoomEvent : Qvx::Events::Event {
  std::string RoomID;
  std::string NewName;

  RenameRoomEvent(std::string RoomID, std::string NewName)
      : RoomID(std::move(RoomID)), NewName(std::move(NewName)) {}
};

struct RoomDeletedEvent : Qvx::Events::Event {
  std::string RoomID;

  // Explicit, so that a bare string can't turn into a deletion notice unnoticed.
  explicit RoomDeletedEvent(std::string RoomID) : RoomID(std::move(RoomID)) {}
};

struct StartSaveEvent : Qvx::Events::Event {};

}  // namespace DataEvents
