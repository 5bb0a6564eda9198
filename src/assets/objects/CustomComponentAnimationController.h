#pragma once
#include <optional>
#include <string>

#include "assets/package/MokRecords.h"
#include "engine/animation/ClipPlayer.h"

namespace Mokura {

namespace BuildModeEvents {
struct PlayModeEvent;
}  // namespace BuildModeEvents

// Plays the clips of an opened 3D object by their purpose: "default", "idle", "animation_1", ...
class CustomComponentAnimationController : public Component {
 public:
  // Takes a copy, in which "animation_1" always stands for something when there is a default.
  void SetAnimationData(const Mokura::AnimationData& animations);
  const std::optional<Mokura::AnimationData>& AnimationData() const { return animationData_; }

  // Fades over to the clip of that purpose; without a purpose to the default one, again and again. For an
  // unknown purpose: the clip of that name, else the first. A model without a list goes on with its default
  // clip.
  void PlayAnimation(std::string animationPurpose, WrapMode wrapMode, float speed);
  // The same at once and in the player's present mode, as when a preview starts.
  void PlayAnimation(const std::string& targetAnimationName);
  void DelayPlayAnimation(std::string animationPurpose, WrapMode wrapMode, float speed, float delayTime);
  void PlayStartAnimation();  // makes ready; nothing plays by itself here

  bool HasList() const { return animationData_ && !animationData_->list.empty(); }
  bool CheckIsPlayingAnimation();
  void StopAnimation();
  void StopAnim();              // shows the present pose
  void StopCurrentAnimation();  // shows the first pose

  static void DescribeOperations(OperationTable& table);
  void OnFirstFrame() override;

 private:
  ClipPlayer* Player();  // null for an object without clips
  Routine InitializeAtEndOfFrame();
  void Initialize();
  void PlayNow(const std::string& clip);
  void Rest();

  std::optional<Mokura::AnimationData> animationData_;
  Ref<ClipPlayer> customAnimation_;
  std::string currentPlayingAnimationName_;
  bool initialized_ = false;
  bool isChosen_ = false;  // a scene or a script has said what it does
};

}  // namespace Mokura
