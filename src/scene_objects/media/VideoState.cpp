#include "scene_objects/media/VideoState.h"

void VideoState::OnCheckWiring(WiringCheck& check) const {
  check.Need("parentCollider", parentCollider);
  check.Need("youtubeSimplified", youtubeSimplified);
  check.Need("vp", vp);
}

void VideoState::OnComponentEnabled() {
  parentCollider->SetEnabled(true);
  After(1, [this] {
    auto& video = *youtubeSimplified;
    if (video.PreviewMode && video.autoPlayARMode() && !vp->IsPlaying()) video.PlayVideo();
  });
}
