#pragma once
#include "editor/menus/EditorMenu.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

// Changes the open project's name.
class RenameMenuController final : public EditorMenu {
 public:
  Wired<TextInput> inputField{"inputField"};

  void Constructor(ProjectManager& projectManager);

  void Rename();
  void OnOpen(bool isImmediate) override;

 private:
  Ref<ProjectManager> projectManager_;
};

// Makes a further project like the open one, which stays open.
class DuplicateMenuController final : public EditorMenu {
 public:
  Wired<TextInput> inputField{"inputField"};

  void Constructor(ProjectManager& projectManager);

  void Duplicate();
  void OnOpen(bool isImmediate) override;

 private:
  Ref<ProjectManager> projectManager_;
};

// Proposes a name for a project that is new: it opens by itself while there is no file of it.
class SetNameMenuController final : public EditorMenu {
 public:
  Wired<TextInput> inputField{"inputField"};

  void Constructor(ProjectManager& projectManager);

  void Rename();
  void OnOpen(bool isImmediate) override;

  void OnFirstFrame() override;

 private:
  Ref<ProjectManager> projectManager_;
};

void AddNamingMenus(SceneObject& parent);

}  // namespace Mokura::Editor
