#pragma once
#include <cmath>

#include "engine/input/GestureKinds.h"

namespace Mokura::Interactions {

// A tap on an object of the project, however long the finger rests there. What counts is the object that was
// below it when the tap began: it may move away meanwhile.
class ObjectTap final : public TapGesture {
 public:
  ObjectTap() {
    reportsBegan = true;
    longestPress = INFINITY;
    tolerance = PanGesture().threshold;  // what moves farther turns the view
    RunWithAll();
  }
};

}  // namespace Mokura::Interactions
