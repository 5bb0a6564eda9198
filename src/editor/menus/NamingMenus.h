#pragma once
#include "editor/menus/EditorMenu.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

// A dialog with one line for a name.
class NamingMenu : public EditorMenu {
 public:
  Wired<TextInput> inputField{"inputField"};

  void Constructor(ProjectManager& projectManager);

 protected:
  Ref<ProjectManager> projectManager_;
};

// Changes the open project's name.
class RenameMenuController final : public NamingMenu {
 public:
  void Rename();
  void OnOpen(bool isImmediate) override;
};

// Makes a further project like the open one, which stays open.
class DuplicateMenuController final : public NamingMenu {
 public:
  void Duplicate();
  void OnOpen(bool isImmediate) override;
};

// Proposes a name for a project that is new: it opens by itself while there is no file of it.
class SetNameMenuController final : public NamingMenu {
 public:
  void Rename();
  void OnOpen(bool isImmediate) override;

  void OnFirstFrame() override;
};

void AddNamingMenus(SceneObject& parent);

}  // namespace Mokura::Editor
