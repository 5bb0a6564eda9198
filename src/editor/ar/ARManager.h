#pragma once
#include <vector>

#include "editor/ar/IEditorAR.h"
#include "viewer/modes/ARSwitch.h"

namespace Engine {
class App;
}

namespace Mokura::Editor {

// Shows the edited project in 3D or in AR.
class ARManager final : public Viewer::ARSwitch, public IEditorAR {
 public:
  std::vector<Ref<SceneObject>> ObjectView3D;  // there only in the 3D view: its camera, ground and gestures

  void SwitchMode(bool isAR) override { SwitchTo(isAR ? State::AR : State::ThreeD); }
  void RepositionAR() override;

 private:
  void EnterAR(const Viewer::IARSystem::View& view) override;
  void LeaveAR() override;
  void OnPlaced() override;
  const char* NameOf(State state) const override { return state == State::AR ? "edit_ar" : "edit_3d"; }

  PerLife<Subscription> hidden_;  // ObjectView3D, in AR
};

}  // namespace Mokura::Editor
