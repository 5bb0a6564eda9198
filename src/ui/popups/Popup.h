#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIRect.h"

namespace Mokura {

// The coming and going of a popup. It lets touches through from the moment in which it is hidden; its object
// stays active until it has faded.
class Popup : public Component {
 public:
  bool IsShown() const { return isShown_; }

  Wired<UIRect> ContainerPopup{"ContainerPopup"};  // the box; grows a little as it appears

  void OnUpdate() override;

 protected:
  void Open();
  void Close();
  virtual Button* WayOut() const { return nullptr; }  // what Escape presses

  // A copy of an inactive original, below what its parent holds already. It goes when the popup is hidden.
  SceneObject& AddPart(const SceneObject& original);
  template <class T>
  T& AddPart(const Ref<T>& original) {
    return *AddPart(original->Owner()).template GetComponent<T>();
  }

 private:
  bool IsBehindAnswerable() const;
  void FadeTo(float alpha, float scale, float seconds);
  void FinishClosing();
  void RemoveParts();

  bool isShown_ = false;
  bool isClosing_ = false;
  PerLife<Tween> fade_;
  std::vector<Ref<SceneObject>> instantiatedProps_;
};

}  // namespace Mokura
