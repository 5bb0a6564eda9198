/*
 * Runs the frame loop and carries components through their lives. Step fixes the order of hooks
 * and phases. Wake creates and enables components and enters them in the lists that RunFirstFrames
 * and RunHooks go through. Flags on each component record how far it has come, and the stages
 * check them again before a hook, since an earlier hook may have changed them. Destroy only marks
 * and queues; RunDestruction later runs the last hooks and frees the memory, so the raw pointers
 * in the lists stay valid while a frame's hooks run.
 */
#include "engine/scene/App.h"

#include <unistd.h>

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/scene/ComponentBelongings.h"
#include "engine/scene/RoutineScheduler.h"
#include "engine/scene/TreeWalk.h"

namespace Engine {
namespace {

App* currentApp = nullptr;

}  // namespace

App::App() : routines_(std::make_unique<RoutineScheduler>(*this)) {
  assert(!currentApp && "one app at a time");
  currentApp = this;
  keptScene_ = std::make_unique<AppScene>(*this, "Kept");
  templateScene_ = std::make_unique<AppScene>(*this, "Templates");
  scenes_.push_back(std::make_unique<AppScene>(*this, "Start"));
  activeScene_ = scenes_.back().get();
}

App::~App() {
  // Set first, so that IsRunning is already false for the hooks below, while Current works until
  // the last line.
  isQuitting_ = true;
  Guarded("app", "quitting", [&] { Quitting.Raise(); });
  for (SceneObject* root : AllRoots()) {
    for (auto& component : ComponentsBelow(*root)) {
      if (!component || !component->wasCreated_) continue;
      Guarded(component->TypeName(), "quitting", [&] { component->OnAppQuit(); });
    }
  }
  RunDestruction();  // what was destroyed since the last frame
  for (auto& scene : scenes_) Unload(*scene);
  Unload(*keptScene_);
  Unload(*templateScene_);
  scenes_.clear();
  bindings_.Clear();
  // Services are let go in reverse order of their making: after A, then B, first B goes and then
  // A, which B may have asked for. Both the map and serviceOrder_ hold each one, so both must drop
  // it.
  while (!serviceOrder_.empty()) {
    std::erase_if(services_, [&](auto& entry) { return entry.second == serviceOrder_.back(); });
    serviceOrder_.pop_back();
  }
  routines_.reset();
  currentApp = nullptr;
}

App& App::Current() {
  assert(currentApp && "no app is running");
  // On Linux the thread id equals the process id only on the main thread.
  assert(gettid() == getpid() && "other threads have no app: they get what they need from it beforehand");
  return *currentApp;
}
bool App::IsRunning() { return currentApp && !currentApp->isQuitting_; }

Subscription App::On(Phase phase, std::function<void()> action) {
  return phases_[phase].Subscribe([action = std::move(action)] { Guarded("engine", "frame", action); });
}

void App::Step(float seconds) {
  clock_.Advance(seconds);
  auto posted = mainThread_->Take();
  for (auto& action : posted) Guarded("main thread", "posted action", action);

  phases_[Phase::Input].Raise();
  phases_[Phase::Gestures].Raise();
  RunPhysicsSteps();
  RunFirstFrames();
  RunHooks(updateList_, &Component::OnUpdate);
  routines_->RunFrame();
  phases_[Phase::Tweens].Raise();
  RunHooks(lateUpdateList_, &Component::OnLateUpdate);
  phases_[Phase::Layout].Raise();
  phases_[Phase::Drawing].Raise();
  routines_->RunEndOfFrame();
  RunDestruction();
  RunSceneChanges();
}

void App::RunPhysicsSteps() {
  constexpr int mostSteps = 10;  // making up for all of a long stop would make the next frame late too
  constexpr double tolerance = 1e-5;
  double step = clock_.PhysicsStep();
  // With a step of 0.02, a delta of 0.05 runs two steps and leaves 0.01 for the next frame; a
  // delta of 1 is cut to 0.2, which is ten steps. The tolerance lets a step run when rounding has
  // left the sum slightly short.
  physicsRest_ = std::min(physicsRest_ + clock_.Delta(), mostSteps * step);
  for (; physicsRest_ >= step - tolerance; physicsRest_ -= step) {
    RunHooks(physicsStepList_, &Component::OnPhysicsStep);
    phases_[Phase::Physics].Raise();
  }
}

void App::Run(double seconds, float frame) {
  // With frames of 1/60, 0.04 seconds become two full frames and one of about 0.0067. `frame` must
  // be above zero, or `rest` would never shrink.
  for (double rest = seconds; rest > 1e-6 && !quitRequested_; rest -= frame) {
    Step(std::min(frame, static_cast<float>(rest)));
  }
}

void App::RunFirstFrames() {
  // Grows while it runs: what a first frame creates has its own in this frame too.
  for (size_t i = 0; i < firstFrameList_.size(); ++i) {
    Component* component = firstFrameList_[i].Get();
    if (!component || component->hadFirstFrame_ || !component->isRunning_ || component->IsDestroyed())
      continue;
    // Set before the hook, so a component that the hook disables and enables again is not listed a
    // second time.
    component->hadFirstFrame_ = true;
    Guarded(component->TypeName(), "first frame", [&] { component->OnFirstFrame(); });
  }
  firstFrameList_.clear();
}

void App::RunHooks(HookList& list, void (Component::*method)()) {
  size_t count = list.size();  // what is added meanwhile has its turn in the next frame
  // Goes by index, because a hook may wake components and so make the list grow and move. Disabled
  // components stay listed and are passed over.
  for (size_t i = 0; i < count; ++i) {
    Component* component = list[i];
    if (!component->isRunning_ || !component->hadFirstFrame_ || component->IsDestroyed()) continue;
    Guarded(component->TypeName(), "frame", [&] { (component->*method)(); });
  }
}

SceneObject& App::CreateObject(std::string name, SceneObject* parent) {
  return (parent ? parent->GetScene() : SceneForNewObjects()).CreateObject(std::move(name), parent);
}

void App::Inject(Component& component) {
  component.type_->inject(component, component.owner_->scene_->Bindings());
  component.wasInjected_ = true;
}

void App::Wake(SceneObject& object) { Wake(ComponentsBelow(object)); }

// Two passes, so that the components given here have had their creation hooks before the first of
// them is enabled. A disabled component is still created; it is enabled by a later call.
void App::Wake(std::vector<Ref<Component>> components) {
  auto canRun = [](const Ref<Component>& component) {
    return component && component->wasInjected_ && component->owner_->isActive_ && !component->IsDestroyed();
  };
  for (auto& component : components) {
    if (!canRun(component) || component->wasCreated_) continue;
    component->wasCreated_ = true;
    const ComponentType& type = *component->type_;
    if (type.hasPhysicsStep) physicsStepList_.push_back(component.Get());
    if (type.hasUpdate) updateList_.push_back(component.Get());
    if (type.hasLateUpdate) lateUpdateList_.push_back(component.Get());
    Guarded(component->TypeName(), "creation", [&] { component->OnComponentCreated(); });
  }
  for (auto& component : components) {
    if (!canRun(component) || component->isRunning_ || !component->isEnabled_) continue;
    component->isRunning_ = true;
    if (!component->hadFirstFrame_) firstFrameList_.push_back(component);
    Guarded(component->TypeName(), "enabling", [&] { component->OnComponentEnabled(); });
  }
}

void App::Sleep(SceneObject& object) {
  for (auto& component : ComponentsBelow(object)) {
    // The caller must have cleared isActive_ beforehand, as components of active objects are
    // skipped.
    if (!component || component->owner_->isActive_) continue;
    component->StopAllRoutines();
    Sleep(*component);
  }
}

void App::Sleep(Component& component) {
  if (!component.isRunning_) return;
  component.isRunning_ = false;
  Guarded(component.TypeName(), "disabling", [&] { component.OnComponentDisabled(); });
}

// Only the top of a destroyed tree is queued; its children stay attached and are released with it.
// A child destroyed earlier has left its parent's list, so it is not released twice.
void App::Destroy(SceneObject& object) {
  if (object.isDestroyed_) return;
  // It still knows its parent, and so its place, to the end of the frame.
  std::erase(object.Siblings(), &object);
  MarkDestroyed(object);
  destroyedObjects_.push_back(&object);
}

void App::MarkDestroyed(SceneObject& object) {
  object.isDestroyed_ = true;
  for (Component* component : object.components_) component->isDestroyed_ = true;
  for (SceneObject* child : object.children_) MarkDestroyed(*child);
}

void App::Destroy(Component& component) {
  if (component.isDestroyed_) return;
  component.isDestroyed_ = true;
  // Off the owner's list, so that Release does not delete it a second time.
  std::erase(component.owner_->components_, &component);
  destroyedComponents_.push_back(&component);
}

void App::RunDestruction() {
  // The hooks may destroy more, and add to what is on its way out.
  while (!destroyedObjects_.empty() || !destroyedComponents_.empty()) {
    auto objects = std::exchange(destroyedObjects_, {});
    auto single = std::exchange(destroyedComponents_, {});
    EndLife(single);
    // Repeats until a round finds nothing new, since the hooks may add components to objects that
    // are on their way out.
    for (bool isNew = true; isNew;) {
      std::vector<Component*> going;
      for (SceneObject* object : objects) {
        for (auto& component : ComponentsBelow(*object)) {
          if (!component->hasEnded_) going.push_back(component.Get());
        }
      }
      EndLife(going);
      isNew = !going.empty();
    }
    auto hasEnded = [](Component* component) { return component->hasEnded_; };
    // Must come before the deletes, or the lists would keep pointers to freed components.
    for (HookList* list : {&physicsStepList_, &updateList_, &lateUpdateList_}) std::erase_if(*list, hasEnded);
    for (Component* component : single) delete component;
    for (SceneObject* object : objects) Release(*object);
  }
}

// Disables all of the given components before the first destruction hook runs. hasEnded_ is set up
// front, which lets the loop in RunDestruction come to an end.
void App::EndLife(const std::vector<Component*>& components) {
  for (Component* component : components) {
    component->hasEnded_ = true;
    Sleep(*component);
  }
  for (Component* component : components) {
    if (component->wasCreated_) {
      Guarded(component->TypeName(), "destruction", [&] { component->OnComponentDestroyed(); });
    }
    component->StopAllRoutines();
    // Taken out first: what a subscription's end calls may look at the component.
    if (component->belongings_) auto subscriptions = std::move(component->belongings_->subscriptions);
  }
}

void App::Release(SceneObject& object) {
  // Children and components go first, because the lists that name them belong to the object.
  for (SceneObject* child : object.children_) Release(*child);
  for (Component* component : object.components_) delete component;
  delete &object;
}

}  // namespace Engine
