/*
 * Turns script calls into routines that move, turn, scale or fade an object after a delay, and
 * starts the scripts' own routines. A tween call packs its arguments into an Order, and Start
 * checks them and hands a coroutine to the machine. That coroutine owns its motion and ends it
 * when it ends itself, while a fade runs on without its routine. Room is checked before a routine
 * is started.
 */
#include "interactions/host_functions/TweenFunctions.h"

#include "engine/base/Logger.h"

namespace Mokura::Interactions {

using Text = std::string_view;

// The names are copied into strings because the order outlives the call, and the script's views
// may not. The change must match exactly: "Relative" and "1" add to the present value, while
// "relative" or an empty text means an absolute target.
TweenInteraction::Order::Order(Text projectId, Text name, Vector vector, float duration, float delay,
                               Text ease, Text change)
    : projectId(projectId),
      name(name),
      vector(vector),
      duration(duration),
      delay(delay),
      ease(ParseEase(ease)),
      isRelative(change == "Relative" || change == "1") {}

int TweenInteraction::Start(Motions::Kind kind, InstanceFinder find, Order order, float readyAfter) {
  LuaRunner* runner = Runner(order.projectId);
  if (!runner) return 0;
  runner->engineRoutines.CheckRoom();
  if (order.vector) {
    // Without readyAfter the object is looked up now and the routine holds a reference to it. With
    // 0.1 and a delay of 0.5, both waits pass before the lookup.
    Machine().RunEngineRoutine(order.projectId, {readyAfter, order.delay},
                               readyAfter > 0 ? IEFindAndTween(kind, find, order)
                                              : IETween(kind, find(order.projectId, order.name), order));
  } else {
    Logger::Error("no motion of " + order.name + ": a table of three numbers expected");
  }
  return 0;
}

// Takes the order by value, so that it lives in the coroutine's frame through the waits.
Routine TweenInteraction::IEFindAndTween(Motions::Kind kind, InstanceFinder find, Order order) {
  co_await IETween(kind, find(order.projectId, order.name), order);
}

Routine TweenInteraction::IETween(Motions::Kind kind, Ref<CreationInstance> instance, Order order) {
  // The object may have gone during the delay, or a late lookup may have found none.
  if (!instance || instance->IsDestroyed()) co_return;
  Tween motion = instance->Move(kind, *order.vector, order.isRelative, order.duration).SetEase(order.ease);
  // Must stay a named local ahead of the wait. It kills the motion when the frame goes, so a
  // routine stopped halfway does not leave its object moving.
  Subscription end([motion]() mutable { motion.Kill(); });  // with this routine
  co_await EndOf(motion);
}

int TweenPosition::Mokura_TweenPosition(Text projectId, Text name, Vector to, float duration, float delay,
                                        Text ease, Text change) {
  return Start(Motions::Place, Instance, {projectId, name, to, duration, delay, ease, change});
}
int TweenRotation::Mokura_TweenRotation(Text projectId, Text name, Vector to, float duration, float delay,
                                        Text ease, Text change) {
  return Start(Motions::Turn, Instance, {projectId, name, to, duration, delay, ease, change});
}
int TweenScale::Mokura_TweenScale(Text projectId, Text name, Vector to, float duration, float delay,
                                  Text ease, Text change) {
  return Start(Motions::Size, Instance, {projectId, name, to, duration, delay, ease, change});
}
int TweenPositionUID::Mokura_TweenPositionUID(Text projectId, Text uid, Vector to, float duration,
                                              float delay, Text ease, Text change) {
  return Start(Motions::Place, InstanceUID, {projectId, uid, to, duration, delay, ease, change});
}
int TweenRotationUID::Mokura_TweenRotationUID(Text projectId, Text uid, Vector to, float duration,
                                              float delay, Text ease, Text change) {
  return Start(Motions::Turn, InstanceUID, {projectId, uid, to, duration, delay, ease, change});
}
int TweenScaleUID::Mokura_TweenScaleUID(Text projectId, Text uid, Vector to, float duration, float delay,
                                        Text ease, Text change) {
  // The one tween here with a late lookup: an object that does not exist yet at the call can still
  // be scaled if it is there after the waits.
  return Start(Motions::Size, InstanceUID, {projectId, uid, to, duration, delay, ease, change}, 0.1f);
}

int FadeInteraction::Fade(float alpha, Text projectId, Text uid, float duration, float delay, Text ease) {
  // Looked up at the call and not after the delay, so an object made in the meantime is not faded.
  Ref<CreationInstance> instance = InstanceUID(projectId, uid);
  if (!instance) return 0;
  Runner(projectId)->engineRoutines.CheckRoom();
  Machine().RunEngineRoutine(std::string(projectId), {delay},
                             IEFade(instance, alpha, duration, ParseEase(ease)));
  return 0;
}

// Starts the fade and ends at once, so stopping the routine later does not stop the fade. The
// co_return is what makes this function a coroutine.
Routine FadeInteraction::IEFade(Ref<CreationInstance> instance, float alpha, float duration, Ease ease) {
  if (instance) instance->FadeTo(alpha, duration, 0, ease);
  co_return;
}

int TweenShowUID::Mokura_TweenShowUID(Text projectId, Text uid, float duration, float delay, Text ease) {
  return Fade(1, projectId, uid, duration, delay, ease);
}
int TweenHideUID::Mokura_TweenHideUID(Text projectId, Text uid, float duration, float delay, Text ease) {
  return Fade(0, projectId, uid, duration, delay, ease);
}

int StartCoroutine::Mokura_StartCoroutine(Text projectId, LuaValue function, LuaValue argumentTable) {
  LuaRunner* runner = Runner(projectId);
  if (!runner) return 0;
  // Script routines are counted apart from the engine routines that tweens and fades use.
  runner->routines.CheckRoom();
  LuaArguments arguments;
  // The table's items become the function's arguments in their order.
  for (LuaValue& item : argumentTable.ListItems(250)) arguments.push_back(std::move(item));
  Machine().RunRoutine(std::string(projectId), function, arguments);
  return 0;
}

}  // namespace Mokura::Interactions
