#pragma once

namespace Mokura::Interactions {

// Part of RegisterLibraryObjectComponents.
void RegisterMachines();

}  // namespace Mokura::Interactions
