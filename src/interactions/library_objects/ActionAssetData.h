#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/project/ObjectActions.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/data/Record.h"
#include "interactions/library_objects/AnimatorsOwner.h"

namespace Mokura::Interactions {

// Moves, sounds and shows parts of an object while the project plays. Other components, taps and scripts call
// its operations by name.
class ActionAssetData : public AnimatorsOwner, public IPlayable {
 public:
  enum ParameterType : int { None, Boolean, Trigger, Float, Integer };

  std::vector<Ref<AudioSource>> audios;     // like `anim`: all of the object's own unless set
  std::vector<AudioClipPtr> audioClipData;  // for PlayAudioClip

  std::string floatParameterName, intParameterName;  // that the two forms of SetAnimationFloat set

  // The animators' parameter that tells them that the project plays, and its value then.
  ParameterType defaultType = None;
  std::string defaultParameterName;
  bool startBoolValue = false;
  float startFloatValue = 0;
  int startIntValue = 0;

  RECORD_FIELDS(floatParameterName, intParameterName, defaultType, defaultParameterName, startBoolValue,
                startFloatValue, startIntValue)

  std::vector<Ref<SceneObject>> objectsToEnable;  // while the project plays
  std::vector<Ref<SceneObject>> objectList;       // for ActivateObjPos and DeactivateObjPos

  // The parameter's value as the animators had it at the start.
  bool defaultBoolValue = false;
  float defaultFloatValue = 0;
  int defaultIntValue = 0;

  void StartAnimation();
  void RestartAnimation();  // back to how it was before the start

  void SetAnimationBoolTrue(const std::string& booleanName) { SetAnimationBool(booleanName, true); }
  void SetAnimationBoolFalse(const std::string& booleanName) { SetAnimationBool(booleanName, false); }
  void SetAnimationFloatParameterName(const std::string& name) { floatParameterName = name; }
  void SetAnimationIntegerParameterName(const std::string& name) { intParameterName = name; }
  void SetAnimationFloat(float value) { SetParameter(floatParameterName, value); }
  void SetAnimationFloat(int value) { SetParameter(intParameterName, value); }
  void PlayCustomAnimation(ClipPlayer* animation);
  void StopCustomAnimation(ClipPlayer* animation);

  void PlayAudio();
  void StopAudio();
  void PlayAudioPos(int pos);
  void StopAudioPos(int pos);
  void PlayAudioClip(int posAudioClip);  // on the first source
  void PlayCustomAudio(AudioSource* audio);
  void StopCustomAnimation(AudioSource* audio);

  void ActivateObjPos(int pos);
  void DeactivateObjPos(int pos);
  void OpenLink(const std::string& linkUrl);

  // Of the current project.
  void NextSlide();
  void PrevSlide();
  void ChangeScene(const std::string& sceneName);
  void ChangeSceneIndex(int posScene);

  void HideMenuPanel(const std::string& menu);
  void ShowMenuPanel(const std::string& menu);

  static void DescribeOperations(OperationTable& table);
  void OnFirstFrame() override;

 private:
  void OnPlayMode(const BuildModeEvents::PlayModeEvent& event);
  void OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&) { RestartAnimation(); }
  void ReadDefaults();
  void SetPlayParameter(bool boolValue, float floatValue, int intValue);
};

}  // namespace Mokura::Interactions
