#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/ContactListener.h"
#include "engine/ui/Label.h"
#include "games/campaign/CampaignEvents.h"

namespace Mokura::Games {

// Shows what a piece was worth. Shared by all pieces, since these are gone by then.
class PointsShown final : public Component {
 public:
  Wired<Label> text{"text"};
  void Show(int points);
};

// A piece of a campaign's game: something to collect, or an enemy. It goes when the player touches it or when
// its time is up; whoever runs the game puts another one somewhere else.
class ObjectScript final : public Component, public ContactListener {
 public:
  std::vector<AudioClipPtr> idleSounds;
  Ref<AudioSource> idleSource;
  bool enemy = false;
  Ref<Animator> hit;  // gets the trigger "hit"
  Ref<PointsShown> pointPlus, pointMinus;
  float shuffleTime = 10;  // seconds until it goes by itself; enemies only when they fly like bullets
  float speed = 1;         // units a second
  int point = 0;
  bool playing = true;          // moves and counts
  bool moveLikeBullet = false;  // flies once, straight at where the player stood
  bool useCustomPoint = false;  // keeps its own points

  void SetPoint(int value) {
    if (!useCustomPoint) point = value;
  }
  void SpawnTreasure();  // elsewhere: this one goes

  void OnFirstFrame() override;
  void OnLateUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void OnPlay(const TreasureHuntEvent::SetPlay& event) { playing = event.canPlay; }
  void OnView(const CameraEvents::ChangeViewCameraEvent& event);
  void FacePlayer();
  void PlayIdleSound();
  void Go();

  Ref<SceneObject> player_;
  Vec3 direction_{0};  // of a bullet: from where it began to the player
  bool isLaunched_ = false, isGone_ = false;
};

}  // namespace Mokura::Games
