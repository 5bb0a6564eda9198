/*
 * Records from the microphone and plays the recording back, with animators following along. Listen
 * starts IEListen, which after recordLength seconds calls Talk; that starts IETalk, which after
 * the same time returns to Idle. At most one of the two routines should run, so Listen and Talk
 * stop both before starting their own.
 */
#include "interactions/sounds/Repeater.h"

#include "engine/audio/Microphone.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

void Repeater::OnFirstFrame() {
  audioSource = GetComponent<AudioSource>();
  Idle();
}

void Repeater::OnComponentDisabled() {
  listeningRoutine.Stop();
  talkingRoutine.Stop();
  Idle();
}

void Repeater::Show(const std::string& trigger) {
  ForEachLiving(animator, [&](Animator& living) {
    // Clearing all three first keeps a trigger that hasn't been used yet from acting after the new
    // one.
    for (const std::string* other : {&animIdle, &animListen, &animTalk}) living.ResetTrigger(*other);
    living.SetTrigger(trigger);
  });
}

void Repeater::EndRecording() {
  // Ends the microphone only if this Repeater started it, and only once, so Idle, Listen and
  // IETalk can call this in any state.
  if (std::exchange(*isRecording_, false)) GetApp().Service<Microphone>().End();
}

void Repeater::Idle() {
  Show(animIdle);
  EndRecording();
  if (audioSource) audioSource->SetClip(nullptr);
}

void Repeater::Listen() {
  if (!audioSource || !IsActiveAndEnabled()) return;
  listeningRoutine.Stop();
  talkingRoutine.Stop();
  EndRecording();
  listeningRoutine = StartRoutine(IEListen());
}

Routine Repeater::IEListen() {
  Show(animListen);
  audioSource->SetClip(GetApp().Service<Microphone>().Start(float(recordLength), recordingFrequency));
  *isRecording_ = true;
  co_await Seconds(recordLength);
  Talk();
}

void Repeater::Talk() {
  if (!audioSource || !IsActiveAndEnabled()) return;
  listeningRoutine.Stop();
  talkingRoutine.Stop();
  audioSource->Stop();
  talkingRoutine = StartRoutine(IETalk());
}

Routine Repeater::IETalk() {
  Show(animTalk);
  EndRecording();
  // The source still holds the clip that IEListen gave it, so this plays what was just recorded.
  audioSource->Play();
  co_await Seconds(recordLength);
  Idle();
}

void Repeater::DescribeOperations(OperationTable& table) {
  table.Add("Idle", &Repeater::Idle);
  table.Add("Listen", &Repeater::Listen);
  table.Add("Talk", &Repeater::Talk);
}

}  // namespace Mokura::Interactions
