#pragma once
#include "interactions/host_functions/BaseInteraction.h"

// Move objects over time, and start routines. Times in seconds. Eases go by their names. How motions of one
// object go together says Motions. What a script gets wrong here is logged and ends nothing.
namespace Mokura::Interactions {

class TweenInteraction : public BaseInteraction {
 protected:
  using Vector = std::optional<Vec3>;  // none: it was no vector
  using InstanceFinder = CreationInstance* (*)(Text projectId, Text name);

  struct Order {
    std::string projectId, name;
    Vector vector;
    float duration, delay;
    Ease ease;
    bool isRelative;

    Order(Text projectId, Text name, Vector vector, float duration, float delay, Text ease, Text change);
  };
  // The object is found at once, or when `readyAfter` and the delay are over.
  static int Start(Motions::Kind kind, InstanceFinder find, Order order, float readyAfter = 0);

 private:
  static Routine IETween(Motions::Kind kind, Ref<CreationInstance> instance, Order order);
  static Routine IEFindAndTween(Motions::Kind kind, InstanceFinder find, Order order);
};

struct TweenPosition : TweenInteraction {
  int Mokura_TweenPosition(Text projectId, Text name, Vector to, float duration, float delay, Text ease,
                           Text change);
};
struct TweenRotation : TweenInteraction {
  int Mokura_TweenRotation(Text projectId, Text name, Vector to, float duration, float delay, Text ease,
                           Text change);
};
struct TweenScale : TweenInteraction {
  int Mokura_TweenScale(Text projectId, Text name, Vector to, float duration, float delay, Text ease,
                        Text change);
};
struct TweenPositionUID : TweenInteraction {
  int Mokura_TweenPositionUID(Text projectId, Text uid, Vector to, float duration, float delay, Text ease,
                              Text change);
};
struct TweenRotationUID : TweenInteraction {
  int Mokura_TweenRotationUID(Text projectId, Text uid, Vector to, float duration, float delay, Text ease,
                              Text change);
};
struct TweenScaleUID : TweenInteraction {
  int Mokura_TweenScaleUID(Text projectId, Text uid, Vector to, float duration, float delay, Text ease,
                           Text change);
};

class FadeInteraction : public BaseInteraction {
 protected:
  static int Fade(float alpha, Text projectId, Text uid, float duration, float delay, Text ease);

 private:
  static Routine IEFade(Ref<CreationInstance> instance, float alpha, float duration, Ease ease);
};
struct TweenShowUID : FadeInteraction {
  int Mokura_TweenShowUID(Text projectId, Text uid, float duration, float delay, Text ease);
};
struct TweenHideUID : FadeInteraction {
  int Mokura_TweenHideUID(Text projectId, Text uid, float duration, float delay, Text ease);
};

struct StartCoroutine : BaseInteraction {
  int Mokura_StartCoroutine(Text projectId, LuaValue function, LuaValue argumentTable);
};

}  // namespace Mokura::Interactions
