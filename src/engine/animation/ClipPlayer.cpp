/*
 * Advances the enabled clips each frame, hands their poses to a mixer by weight, then switches off
 * those that have ended or faded out. Play and CrossFade only set weights and flags; the objects
 * move with the next update or a call of Sample. During a fade the clips run side by side, each
 * with its own time.
 */
#include "engine/animation/ClipPlayer.h"

#include <algorithm>

#include "engine/scene/App.h"

namespace Engine {

void ClipPlayer::AddClip(ClipPtr clip) {
  // The new state starts disabled at time 0, so a clip that was playing under this name stops.
  if (State* known = Find(clip->name)) {
    *known = State(std::move(clip));
  } else {
    states_.emplace_back(std::move(clip));
  }
}

ClipPlayer::State* ClipPlayer::Find(std::string_view name) {
  auto found =
      std::find_if(states_.begin(), states_.end(), [&](auto& state) { return state.Name() == name; });
  return found == states_.end() ? nullptr : &*found;
}

bool ClipPlayer::Play(std::string_view name) { return CrossFade(name, 0); }

// The next state keeps its time, so a clip that runs already goes on from where it is.
bool ClipPlayer::CrossFade(std::string_view name, float seconds) {
  if (name.empty()) name = defaultClip;
  State* next = name.empty() && !states_.empty() ? &states_.front() : Find(name);
  if (!next) return false;
  if (!IsPlaying()) seconds = 0;  // nothing to fade from
  for (State& state : states_) {
    bool isNext = &state == next;
    state.targetWeight_ = isNext ? 1 : 0;
    if (seconds > 0) {
      // A state that is still fading out turns around at its present weight instead of jumping to
      // 0.
      if (isNext && !state.isEnabled) state.weight = 0;
      state.fadeSpeed_ = 1 / seconds;
    } else {
      state.weight = state.targetWeight_;
      state.fadeSpeed_ = 0;
      if (!isNext) {
        state.isEnabled = false;
        state.time = 0;
      }
    }
  }
  next->isEnabled = true;
  return true;
}

void ClipPlayer::Stop() {
  for (State& state : states_) state.isEnabled = false;
  Rewind();
}

void ClipPlayer::Rewind() {
  for (State& state : states_) state.time = 0;
}

bool ClipPlayer::IsPlaying() const {
  return std::any_of(states_.begin(), states_.end(), [](auto& state) { return state.isEnabled; });
}

bool ClipPlayer::IsPlaying(std::string_view name) {
  State* state = Find(name);
  return state && state->isEnabled;
}

void ClipPlayer::Sample() {
  for (State& state : states_) {
    if (!state.isEnabled) continue;
    mixer_->Add(Owner(), state.clip, state.clip->TimeInside(state.time, ModeOf(state)), state.weight);
  }
  mixer_->Apply();
}

void ClipPlayer::OnFirstFrame() {
  if (playAutomatically && !IsPlaying()) Play();
}

void ClipPlayer::OnUpdate() {
  if (!IsPlaying()) return;
  for (State& state : states_) {
    if (state.isEnabled) Advance(state, GetApp().Time().Delta());
  }
  // Shown before the check below, so that a clip's last pose is seen before its time goes back to
  // 0.
  Sample();
  for (State& state : states_) {
    if (!state.isEnabled) continue;
    double time = state.time;
    // Backwards, a Once clip ends at 0, so its time must be set to the length before it plays.
    bool isOver =
        ModeOf(state) == WrapMode::Once && (state.speed < 0 ? time <= 0 : time >= state.clip->length);
    // Weight 0 alone isn't enough: a state that begins to fade in may have it too.
    bool isFadedOut = state.targetWeight_ == 0 && state.weight == 0;
    if (!isOver && !isFadedOut) continue;
    state.isEnabled = false;
    state.time = 0;
  }
}

void ClipPlayer::Advance(State& state, float seconds) {
  state.time += seconds * state.speed;
  if (state.fadeSpeed_ == 0) return;
  float change = state.fadeSpeed_ * seconds;
  // The last step is cut to what is left: from 0.9 to 1 with a change of 0.2 adds 0.1.
  state.weight += std::clamp(state.targetWeight_ - state.weight, -change, change);
  if (state.weight == state.targetWeight_) state.fadeSpeed_ = 0;
}

WrapMode ClipPlayer::ModeOf(const State& state) const {
  if (wrapMode != WrapMode::Default) return wrapMode;
  return state.clip->wrapMode == WrapMode::Default ? WrapMode::Once : state.clip->wrapMode;
}

void ClipPlayer::DescribeOperations(OperationTable& table) {
  table.Add("Play", &ClipPlayer::PlayNamed);
  table.Add("Stop", &ClipPlayer::Stop);
}

}  // namespace Engine
