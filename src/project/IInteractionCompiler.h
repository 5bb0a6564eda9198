#pragma once
#include <string>

namespace Mokura {

// The interaction editor, as far as saving a project needs it: a component of the editor's app scene.
class IInteractionCompiler {
 public:
  virtual ~IInteractionCompiler() = default;
  // Puts the project's main script together from those of its objects and scenes, and starts anew with it.
  virtual void ParseAndLoadTriggers(const std::string& projectId) = 0;
};

}  // namespace Mokura
