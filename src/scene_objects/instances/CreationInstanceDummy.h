#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace _scripts::BuildMode {

// Marks the objects of projects from before there were scenes. They keep the place that their loader gave
// them.
class CreationInstanceDummy : public Mokura::BuildMode::CreationInstance {};

}  // namespace _scripts::BuildMode
