/*
 * Joins a component to the app around it: routines, timers, waking and sleeping go through the
 * owner to the app, and questions about the class go to the shared type record. Both pointers are
 * null while a constructor runs, so these methods work only once the engine has set them.
 * Subscriptions lie in belongings made on first use, where StopAllRoutines also looks for its
 * runs.
 */
#include "engine/scene/Component.h"

#include <cxxabi.h>

#include <cstdlib>
#include <stdexcept>

#include "engine/scene/App.h"
#include "engine/scene/ComponentBelongings.h"
#include "engine/scene/RoutineScheduler.h"

namespace Engine {

std::string ReadableTypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  std::string text = status == 0 ? name.get() : type.name();
  // Cuts off the namespaces: Engine::Camera becomes Camera. Without a colon, npos + 1 is 0 and the
  // whole name stays.
  return text.substr(text.rfind(':') + 1);
}

void Component::CheckWiredFields(WiringCheck& check) const {
  // The whole object, not its base: the fields count from there.
  if (const char* field = type_->wiredFields.FindEmpty(dynamic_cast<const void*>(this)))
    check.Need(field, false);
}

void WiringCheck::Missing(const char* field) const {
  throw std::logic_error(component_ + ": the builder left \"" + field + "\" unwired");
}

Component::Component() = default;
// Only the enabled flag comes along; owner, type, belongings and the stations of life start
// afresh.
Component::Component(const Component& other) : Object(other), isEnabled_(other.isEnabled_) {}
Component::~Component() = default;

App& Component::GetApp() const { return owner_->GetApp(); }
const char* Component::TypeName() const { return type_->name.c_str(); }

bool Component::IsActiveAndEnabled() const { return isEnabled_ && !IsDestroyed() && owner_->IsActive(); }

void Component::SetEnabled(bool enabled) {
  if (isEnabled_ == enabled) return;
  isEnabled_ = enabled;
  // Before creation the changed flag is all that is needed: there is nothing to wake or put to
  // sleep yet.
  if (!wasCreated_ || IsDestroyed()) return;
  if (enabled) {
    GetApp().Wake({Ref<Component>(*this)});
  } else {
    GetApp().Sleep(*this);
  }
}

Component::Belongings& Component::GetBelongings() {
  if (!belongings_) belongings_ = std::make_unique<Belongings>();
  return *belongings_;
}

void* ComponentType::Allocate() const {
  // With a default of 16, a class aligned to 32 needs the aligned form of new.
  bool isOrdinary = alignment <= __STDCPP_DEFAULT_NEW_ALIGNMENT__;
  return isOrdinary ? ::operator new(size) : ::operator new(size, std::align_val_t(alignment));
}

void Component::Own(Subscription subscription) {
  GetBelongings().subscriptions.push_back(std::move(subscription));
}

RoutineHandle Component::StartRoutine(Routine routine) {
  return GetApp().Routines().Start(*this, std::move(routine));
}

void Component::StopAllRoutines() {
  if (!belongings_) return;
  // Goes through a copy, so that stopping a run may change the list.
  for (auto& run : std::vector(belongings_->routines)) GetApp().Routines().Stop(run);
}

RoutineHandle Component::After(double seconds, std::function<void()> action) {
  return GetApp().Routines().StartTimer(*this, seconds, -1, std::move(action));
}

RoutineHandle Component::Every(double firstAfter, double interval, std::function<void()> action) {
  return GetApp().Routines().StartTimer(*this, firstAfter, interval, std::move(action));
}

bool Component::CallOperation(std::string_view name, const OperationArgument& argument) {
  return type_->operations.Call(*this, name, argument);
}

}  // namespace Engine
