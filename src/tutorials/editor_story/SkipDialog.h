#pragma once
#include "core/Engine.h"
#include "engine/scene/Routine.h"

namespace Mokura::Tutorials {

// Follows a tutorial that was left early: shows in the project menu where it can be started again. It
// outlives the story.
Routine RejectSequences();

}  // namespace Mokura::Tutorials
