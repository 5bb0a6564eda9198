#pragma once

namespace Mokura::Editor {

// Shows the edited project in AR: a component, absent where that can't be done.
class IEditorAR {
 public:
  virtual ~IEditorAR() = default;
  virtual void SwitchMode(bool isAR) = 0;  // ChangeViewModeEvent tells when it is done
  virtual void RepositionAR() = 0;         // looks for another place
};

}  // namespace Mokura::Editor
