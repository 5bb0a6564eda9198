#pragma once
#include "scene_objects/media/YoutubeSimplifiedController.h"

// On the object of the video player, which is active while the video is in sight: only then can the video be
// touched, and one that plays without a tap begins.
class VideoState : public Component {
 public:
  Ref<Collider> parentCollider;
  Ref<YoutubeSimplifiedController> youtubeSimplified;
  Ref<VideoPlayer> vp;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override { parentCollider->SetEnabled(false); }
  void OnCheckWiring(WiringCheck& check) const override;
};
