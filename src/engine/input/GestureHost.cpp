/*
 * Hands each frame's touches to the gesture recognizers. Add gives each one its host and a fresh
 * id, by which recognizers later find one another through Find. RunFrame first settles which
 * touches belong to controls, then updates the recognizers, with or without those touches.
 */
#include "engine/input/GestureHost.h"

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/scene/App.h"

namespace Engine {

GestureHost::GestureHost(App& app) : app_(app), input_(app.Service<Input>()) {
  frame_ = app.On(Phase::Gestures, [this] { RunFrame(); });
}

void GestureHost::Add(std::shared_ptr<GestureRecognizer> recognizer, Component& owner) {
  recognizer->host_ = this;
  recognizer->id_ = ++lastId_;
  // Captures the id, not the recognizer: if it has already been removed, Remove finds nothing and
  // does nothing.
  owner.Own(Subscription([this, id = recognizer->id_] { Remove(id); }));
  recognizers_.push_back(std::move(recognizer));
}

void GestureHost::Remove(int id) {
  std::erase_if(recognizers_, [id](auto& recognizer) { return recognizer->id_ == id; });
}

GestureRecognizer* GestureHost::Find(int id) const {
  for (auto& recognizer : recognizers_) {
    if (recognizer->id_ == id) return recognizer.get();
  }
  return nullptr;
}

bool GestureHost::IsKeptByControl(const Touch& touch) const {
  if (!touch.isOnControl) return false;
  if (!touch.element || !DoesControlKeepTouch) return true;
  return DoesControlKeepTouch(*touch.element).value_or(true);
}

void GestureHost::RunFrame() {
  const std::vector<Touch>& all = input_.Touches();
  // Forgets touches that are gone, so the set doesn't grow.
  std::erase_if(keptTouches_, [&](int id) {
    return std::none_of(all.begin(), all.end(), [id](auto& touch) { return touch.id == id; });
  });
  std::vector<Touch> free;
  for (const Touch& touch : all) {
    // Decided only when a touch begins: a finger that slides off its control stays kept until it
    // is lifted.
    if (touch.phase == TouchPhase::Began && IsKeptByControl(touch)) keptTouches_.insert(touch.id);
    if (!keptTouches_.contains(touch.id)) free.push_back(touch);
  }
  auto recognizers = recognizers_;  // handlers may add and remove some
  for (auto& recognizer : recognizers) {
    // The copied list keeps a removed recognizer alive, but it must get no more updates.
    if (!Find(recognizer->id_)) continue;
    Guarded("gesture", "update",
            [&] { recognizer->Update(recognizer->takesTouchesOnControls ? all : free); });
  }
}

}  // namespace Engine
