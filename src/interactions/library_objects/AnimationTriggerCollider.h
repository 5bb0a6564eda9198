#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/project/IObjectInformationMenu.h"
#include "engine/audio/AudioSource.h"
#include "engine/data/Record.h"
#include "interactions/library_objects/AnimatorsOwner.h"

namespace Mokura::Interactions {

// Does one thing whenever the object's collider is tapped.
class AnimationTriggerCollider : public AnimatorsOwner {
 public:
  enum PressType : int {
    Nothing,
    SetTrigger,  // on the animators, named by `parameterString`
    SetBool,
    SetFloat,
    SetInteger,
    PlayState,
    Unused,
    SetObjects,     // active, as `parameterBool` says
    ToggleObjects,  // the first time as `parameterBool` says
    SetSounds,
    ToggleSounds,
    NextStep,  // of the nearest interactive object
    PreviousStep
  };

  PressType defaultType = Nothing;
  std::string parameterString;
  int parameterInt = 0;
  float parameterFloat = 0;
  bool parameterBool = false;
  RECORD_FIELDS(defaultType, parameterString, parameterInt, parameterFloat, parameterBool)

  std::vector<Ref<AudioSource>> audio;
  Ref<IObjectInformationMenu> ObjectInfoController;  // looked for when it is needed
  bool boolActive = false, boolAudio = false;        // what the next press of the two toggles does
  std::vector<Ref<SceneObject>> objectEdit;

  void Press();

  void SetAnimationFloat(float value) { SetParameter(parameterString, value); }
  void SetAnimationInt(int value) { SetParameter(parameterString, value); }
  void PlayAudio(bool playType);
  void PlayAudioOnOff();
  void NextAnimation();
  void PrevAnimation();

  static void DescribeOperations(OperationTable& table);
  void OnFirstFrame() override { boolActive = boolAudio = parameterBool; }

 private:
  IObjectInformationMenu* FindInformationMenu();
};

}  // namespace Mokura::Interactions
