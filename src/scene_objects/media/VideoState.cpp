/*
 * Ties a video's collider to its player being enabled, and shortly afterwards starts a watched
 * auto-play video unless it already plays.
 */
#include "scene_objects/media/VideoState.h"

namespace Mokura {

void VideoState::OnComponentEnabled() {
  parentCollider->SetEnabled(true);
  After(1, [this] {
    auto& video = *youtubeSimplified;
    if (video.PreviewMode && video.autoPlayARMode() && !vp->IsPlaying()) video.PlayVideo();
  });
}

}  // namespace Mokura
