#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/data/Record.h"

namespace Mokura::Interactions {

// Listens for a few seconds and then says what it heard. When it is switched off meanwhile, it lets go of the
// microphone and is idle again.
class Repeater final : public Component {
 public:
  std::vector<Ref<Animator>> animator;  // all are told the same
  Ref<AudioSource> audioSource;         // its own
  int recordLength = 5;                 // seconds
  int recordingFrequency = 44100;
  RECORD_FIELDS(recordLength)
  std::string animIdle = "Idle", animListen = "Listen", animTalk = "Talk";
  RoutineHandle listeningRoutine, talkingRoutine;

  void Idle();
  void Listen();
  void Talk();

  void OnFirstFrame() override;
  void OnComponentDisabled() override;
  static void DescribeOperations(OperationTable& table);

 private:
  Routine IEListen();
  Routine IETalk();
  void Show(const std::string& trigger);
  void EndRecording();

  PerLife<bool> isRecording_;  // the microphone may be somebody else's
};

}  // namespace Mokura::Interactions
