#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/math/Color.h"

namespace Engine {
class UIRect;
}

namespace Mokura {

class AnnotationPanel;

// Shows the texts of annotations, and lets them be edited where there is an editor. It tells the manager that
// it is there; see AnnotationManager::MenuController.
class IAnnotationMenu {
 public:
  virtual ~IAnnotationMenu() = default;

  virtual void ShowViewPanel(const std::string& text) = 0;
  virtual void HideViewPanel() = 0;
  virtual void ShowEditPanel(const std::string& /*text*/, const std::string& /*label*/) {}
  virtual void HideEditPanel() {}
  virtual void SetInitialColor(Color) {}

  // What is to be kept beside the selected point; null: there is none.
  virtual AnnotationPanel* ViewPanel() const = 0;
  virtual AnnotationPanel* EditPanel() const { return nullptr; }
  virtual UIRect* CloseButtonFrame() const { return nullptr; }  // of the view panel
};

}  // namespace Mokura
