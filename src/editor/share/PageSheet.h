#pragma once
#include <string>

#include "editor/menus/EditorMenu.h"

namespace Mokura::Editor {

// A page of the web application over the editor, as large as the page can use.
struct PageSheet {
  SceneObject& page;  // its place
  Button& closeButton;
};
PageSheet AddPageSheet(EditorMenu& menu, const std::string& name, const std::string& title);

}  // namespace Mokura::Editor
