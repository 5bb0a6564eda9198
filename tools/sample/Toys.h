#pragma once
#include "ToyModel.h"

namespace Mokura {

// Everything in the harbour. Heights count from the sea, lengths are metres.
ToyModel MakeIsland();  // with the sea around it, its quay and its houses
ToyModel MakeLighthouse();
ToyModel MakeBoat();
ToyModel MakeWhale(TimeOfDay time);
ToyModel MakeGull();
ToyModel MakeClouds();
ToyModel MakeSun();  // at night: the moon
ToyModel MakeCinema();

constexpr float seaRadius = 4, seaHeight = 0.62f;  // of the sea above the table

}  // namespace Mokura
