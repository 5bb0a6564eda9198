#include "markers/users/CustomMarkerMenus.h"

namespace Mokura::Markers {

void AddCustomMarkerMenus(SceneObject&) {}

}  // namespace Mokura::Markers
