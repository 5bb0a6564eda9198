#pragma once
#include <string>

namespace Mokura {

// The ways to projects that a page can't lead to by itself. Bound in the app's container by who knows it.
class IProjectEditing {
 public:
  virtual ~IProjectEditing() = default;
  virtual void CreateProject() = 0;
  virtual void EditProject(const std::string& id) = 0;
  virtual void ChooseFile() = 0;  // by the user, from anywhere
};

}  // namespace Mokura
