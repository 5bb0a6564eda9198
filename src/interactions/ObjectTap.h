#pragma once
#include "core/Engine.h"
#include "engine/input/GestureKinds.h"

namespace Mokura::Interactions {

// A tap on an object of the project. What counts is the object that was below the finger when it went down:
// it may move away meanwhile.
class ObjectTap final : public TapGesture {
 public:
  ObjectTap() {
    reportsBegan = true;
    tolerance = PanGesture().threshold;  // what moves farther turns the view
    RunWithAll();
  }
};

}  // namespace Mokura::Interactions
