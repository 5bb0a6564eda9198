/*
 * Turns the names in a script's call into objects by asking the runner of the given project, with
 * null as soon as a step finds nothing, so callers need a single test. The lookups by alias and
 * uid go through the instance to its owner; the raw one asks the runner directly.
 */
#include "interactions/host_functions/BaseInteraction.h"

#include <algorithm>

#include "engine/scene/App.h"

namespace Mokura::Interactions {

namespace {

SceneObject* ObjectOf(CreationInstance* instance) { return instance ? &instance->Owner() : nullptr; }

}  // namespace

CreationInstance* BaseInteraction::Instance(Text projectId, Text aliasName) {
  LuaRunner* runner = Runner(projectId);
  return runner ? runner->FindObject(aliasName) : nullptr;
}

CreationInstance* BaseInteraction::InstanceUID(Text projectId, Text uid) {
  LuaRunner* runner = Runner(projectId);
  return runner ? runner->FindObjectUID(uid) : nullptr;
}

SceneObject* BaseInteraction::ByAlias(Text projectId, Text aliasName) {
  return ObjectOf(Instance(projectId, aliasName));
}

SceneObject* BaseInteraction::ByUID(Text projectId, Text uid) {
  return ObjectOf(InstanceUID(projectId, uid));
}

SceneObject* BaseInteraction::ByRawName(Text projectId, Text name) {
  LuaRunner* runner = Runner(projectId);
  return runner ? runner->FindObjectRawName(name) : nullptr;
}

// At 10, after 3 seconds of waiting, this gives 7. A negative wait counts as 0, so the result is
// never in the future.
double BaseInteraction::TimeBefore(double waited) {
  return Machine().GetApp().Time().Now() - std::max(waited, 0.0);
}

}  // namespace Mokura::Interactions
