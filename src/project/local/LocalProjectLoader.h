#pragma once
#include "engine/device/FileDialogs.h"
#include "project/IEditorManager.h"
#include "project/ProjectManager.h"

namespace Mokura {

FileDialog OpenProjectDialog();  // where the user chooses a project file

// Opens project files from any folder into the editor, and saves its project to any folder.
class LocalProjectLoader final : public Component {
 public:
  Wired<ProjectManager> projectManager{"projectManager"};

  void OpenPmok();
  void CreatePmok();
  void ReloadScene();
};

// The same for the viewer, which only opens.
class ViewerLocalProjectLoader final : public Component {
 public:
  Wired<IEditorManager> editorManager{"editorManager"};

  void OpenPmok();
  void ReloadScene();  // only where nothing but the viewer is used
};

}  // namespace Mokura
