#pragma once

namespace Mokura::Editor {

// How objects are placed: by touch or in the way of a desktop.
struct CreationConfig {
  enum class CreationMode { Mobile, Desktop };
  CreationMode CurrentCreationMode = CreationMode::Mobile;
};

}  // namespace Mokura::Editor
