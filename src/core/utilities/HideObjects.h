#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Until it ends. What was hidden before stays so.
Subscription HideObjects(const std::vector<Ref<SceneObject>>& objects);

}  // namespace Mokura
