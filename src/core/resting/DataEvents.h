/*
 * Plain messages about rooms, saving, textures and preferences; they hold data and no behaviour. A
 * message without fields says all by its type.
 */
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

namespace Engine {
class Component;
}

namespace Mokura {

struct RoomDB;

// Requests for data and preferences, and notices of what became of them.
namespace DataEvents {

struct AnalyticsEvent {
  std::string Category;
  std::string Action;
  // Has no default, so the sender must set it.
  int64_t Value;
};

struct CheckAssetBundleVersion {};
struct CreateRoomFinishedEvent {};
struct CreateRoomStartedEvent {};
struct DestroyThisComponentEvent {
  // A plain pointer: the message doesn't keep the component alive.
  Engine::Component* Component;
};

struct DownloadMarkerDataEvent {
  std::string ResultDate;
};

struct FetchTextureEvent {
  std::string Url;
  std::string User;
};

struct FinishSaveEvent {};
struct LoadLoadingSceneEvent {};
struct NewTemplateRoomCreatedEvent {
  // Shares ownership, so the room record lives at least as long as the message. The forward
  // declaration above is enough for this pointer.
  std::shared_ptr<RoomDB> NewRoomDB;
};

struct PlayerPrefsSetInt {
  std::string Key;
  int Value;
};

struct PlayerPrefsSetString {
  std::string Key;
  std::string Value;
};

struct RenameRoomEvent {
  std::string RoomID;
  std::string NewName;
};

struct RoomDeletedEvent {
  std::string RoomID;
};

struct StartSaveEvent {};

}  // namespace DataEvents

}  // namespace Mokura
