#pragma once
#include "scene_objects/media/YoutubeSimplifiedController.h"

namespace Mokura {

// On the object of the video player, which is active while the video is in sight: only then can the video be
// touched, and one that plays without a tap begins.
class VideoState : public Component {
 public:
  Wired<Collider> parentCollider{"parentCollider"};
  Wired<YoutubeSimplifiedController> youtubeSimplified{"youtubeSimplified"};
  Wired<VideoPlayer> vp{"vp"};

  void OnComponentEnabled() override;
  void OnComponentDisabled() override { parentCollider->SetEnabled(false); }
};

}  // namespace Mokura
