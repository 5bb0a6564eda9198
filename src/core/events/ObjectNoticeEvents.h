#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "core/events/Event.h"

namespace Engine {
class Texture;
}

namespace Mokura::BuildMode {
class CreationInstanceVideo;
}

// Notices of 3D objects.
namespace BuildMode::Object3D::Events {

struct ComponentDownloaded : Qvx::Events::Event {
  std::string ComponentId;
  int64_t Size;

  ComponentDownloaded(std::string ComponentId, int64_t Size)
      : ComponentId(std::move(ComponentId)), Size(Size) {}
};

struct ObjectCreated : Qvx::Events::Event {
  std::string ObjectOriginId;

  explicit ObjectCreated(std::string ObjectOriginId) : ObjectOriginId(std::move(ObjectOriginId)) {}
};

struct ObjectDestroyed : Qvx::Events::Event {
  std::string ObjectOriginId;

  explicit ObjectDestroyed(std::string ObjectOriginId) : ObjectOriginId(std::move(ObjectOriginId)) {}
};

}  // namespace BuildMode::Object3D::Events

// Notices of image objects.
namespace BuildMode::Image::Events {

struct ImageTextureLoaded : Qvx::Events::Event {
  std::shared_ptr<Engine::Texture> texture;

  explicit ImageTextureLoaded(std::shared_ptr<Engine::Texture> texture) : texture(std::move(texture)) {}
};

}  // namespace BuildMode::Image::Events

// Notices of text objects.
namespace BuildMode::Text::Events {

struct TextRecalculated : Qvx::Events::Event {};

}  // namespace BuildMode::Text::Events

// Notices of video objects.
namespace BuildMode::Video::Events {

struct VideoDestroyed : Qvx::Events::Event {
  Mokura::BuildMode::CreationInstanceVideo* CreationInstanceVideo;

  explicit VideoDestroyed(Mokura::BuildMode::CreationInstanceVideo* CreationInstanceVideo)
      : CreationInstanceVideo(CreationInstanceVideo) {}
};

}  // namespace BuildMode::Video::Events
