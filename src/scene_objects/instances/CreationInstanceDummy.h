#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

// Marks the objects of projects from before there were scenes. They keep the place that their loader gave
// them.
class CreationInstanceDummy : public CreationInstance {};

}  // namespace Mokura
