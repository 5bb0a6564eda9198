#include "interactions/host_functions/TweenFunctions.h"

#include <cmath>

#include "engine/base/Logger.h"

namespace Mokura::Interactions {

using Text = std::string_view;

const TweenInteraction::Motion TweenInteraction::position{
    &Tween::LocalPosition, [](SceneObject& object, Vec3 by, float seconds) {
      return Tween::LocalPosition(object, object.LocalPosition() + by, seconds);
    }};
const TweenInteraction::Motion TweenInteraction::scale{
    &Tween::LocalScale, [](SceneObject& object, Vec3 by, float seconds) {
      return Tween::LocalScale(object, object.LocalScale() + by, seconds);
    }};
// The shortest way, but for whole turns, which would end before they began.
const TweenInteraction::Motion TweenInteraction::rotation{
    [](SceneObject& object, Vec3 to, float seconds) { return Tween::LocalRotation(object, to, seconds); },
    [](SceneObject& object, Vec3 by, float seconds) {
      bool goesRound = false;
      for (int axis = 0; axis < 3; ++axis) {
        goesRound = goesRound || (by[axis] != 0 && std::fmod(by[axis], 360.0f) == 0);
      }
      return Tween::LocalRotation(object, object.LocalEulerAngles() + by, seconds,
                                  goesRound ? RotateMode::AllTurns : RotateMode::ShortestWay);
    }};

TweenInteraction::Order::Order(Text projectId, Text name, Vector vector, float duration, float delay,
                               Text ease, Text change)
    : projectId(projectId),
      name(name),
      vector(vector),
      duration(duration),
      delay(delay),
      ease(ParseEase(ease)),
      isRelative(change == "Relative" || change == "1") {}

int TweenInteraction::Start(const Motion& motion, Finder find, Order order, float readyAfter) {
  LuaRunner* runner = Runner(order.projectId);
  if (!runner) return 0;
  runner->engineRoutines.CheckRoom();
  runner->tweens.CheckRoom();
  if (order.vector) {
    Machine().RunEngineRoutine(order.projectId, IETween(motion, find, order, readyAfter));
  } else {
    Logger::Error("no motion of " + order.name + ": a table of three numbers expected");
  }
  return 0;
}

Routine TweenInteraction::IETween(const Motion& motion, Finder find, Order order, float readyAfter) {
  if (readyAfter > 0) co_await Seconds(readyAfter);
  Ref<SceneObject> object = find(order.projectId, order.name);
  if (!object) co_return;
  if (order.delay > 0) co_await Seconds(order.delay);
  LuaRunner* runner = Runner(order.projectId);
  if (!object || !runner) co_return;
  Motion::Start start = order.isRelative ? motion.by : motion.to;
  runner->tweens.Add(start(*object, *order.vector, order.duration).SetEase(order.ease));
}

int TweenPosition::Mokura_TweenPosition(Text projectId, Text name, Vector to, float duration, float delay,
                                        Text ease, Text change) {
  return Start(position, ByAlias, {projectId, name, to, duration, delay, ease, change});
}
int TweenRotation::Mokura_TweenRotation(Text projectId, Text name, Vector to, float duration, float delay,
                                        Text ease, Text change) {
  return Start(rotation, ByAlias, {projectId, name, to, duration, delay, ease, change});
}
int TweenScale::Mokura_TweenScale(Text projectId, Text name, Vector to, float duration, float delay,
                                  Text ease, Text change) {
  return Start(scale, ByAlias, {projectId, name, to, duration, delay, ease, change});
}
int TweenPositionUID::Mokura_TweenPositionUID(Text projectId, Text uid, Vector to, float duration,
                                              float delay, Text ease, Text change) {
  return Start(position, ByUID, {projectId, uid, to, duration, delay, ease, change});
}
int TweenRotationUID::Mokura_TweenRotationUID(Text projectId, Text uid, Vector to, float duration,
                                              float delay, Text ease, Text change) {
  return Start(rotation, ByUID, {projectId, uid, to, duration, delay, ease, change});
}
int TweenScaleUID::Mokura_TweenScaleUID(Text projectId, Text uid, Vector to, float duration, float delay,
                                        Text ease, Text change) {
  return Start(scale, ByUID, {projectId, uid, to, duration, delay, ease, change}, 0.1f);
}

int TweenShowUID::Mokura_TweenShowUID(Text projectId, Text uid, float duration, float delay, Text ease) {
  if (auto* instance = InstanceUID(projectId, uid)) instance->FadeTo(1, duration, delay, ParseEase(ease));
  return 0;
}
int TweenHideUID::Mokura_TweenHideUID(Text projectId, Text uid, float duration, float delay, Text ease) {
  if (auto* instance = InstanceUID(projectId, uid)) instance->FadeTo(0, duration, delay, ParseEase(ease));
  return 0;
}

int StartCoroutine::Mokura_StartCoroutine(Text projectId, LuaValue function, LuaValue argumentTable) {
  LuaRunner* runner = Runner(projectId);
  if (!runner) return 0;
  runner->routines.CheckRoom();
  LuaArguments arguments;
  for (LuaValue& item : argumentTable.ListItems(250)) arguments.push_back(std::move(item));
  Machine().RunRoutine(std::string(projectId), function, arguments);
  return 0;
}

}  // namespace Mokura::Interactions
