#pragma once
#include <string>

namespace Mokura {

// The ways into the editor. Bound in the app's container by who knows it.
class IProjectEditing {
 public:
  virtual ~IProjectEditing() = default;
  virtual void CreateProject() = 0;
  virtual void EditProject(const std::string& id) = 0;
};

}  // namespace Mokura
