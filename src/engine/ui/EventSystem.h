#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/input/Input.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

class Canvas;
class Control;

// Brings touches, mouse and keys to UI elements. An app service. Touches that begin on an element are marked
// as its own in `Input`.
class EventSystem {
 public:
  explicit EventSystem(App& app);

  // Elements below a point of the screen that catch touches, the topmost first.
  std::vector<SceneObject*> FindAllAt(Vec2 point) const;
  SceneObject* FindAt(Vec2 point) const;
  bool IsOverUI(Vec2 point) const { return FindAt(point) != nullptr; }
  bool IsPointerOverUI() const;  // the first touch, else the mouse

  // The control that gets the keys.
  Control* Focused() const { return focused_.Get(); }
  void SetFocus(Control* control, bool isByKey = false);
  // Who begins with the Tab key begins there. Without an answer: with the canvas's first control.
  std::function<const SceneObject*(const SceneObject& canvas)> FindTopMenu;

  void HandDragTo(int pointer, SceneObject& receiver);

 private:
  struct Pointer {
    PointerEvent event;
    double pressTime = 0;
    bool isDown = false;
    bool mayClick = false;
    bool mayLongPress = false;
    Ref<SceneObject> pressReceiver, clickReceiver;
    std::vector<Ref<SceneObject>> hovered;  // the hit object and its ancestors
  };

  struct Click {
    double time = -1;
    Vec2 place{0};
    Ref<SceneObject> receiver;
  };

  void Update();
  void Follow(Touch& touch);
  void Press(Pointer& pointer, Touch& touch);
  bool IsSecondOfDoubleClick(Vec2 place, const SceneObject* receiver) const;
  bool IsDragged(const SceneObject* receiver) const;
  bool IsPressed(const SceneObject* receiver) const;
  void Move(Pointer& pointer, Vec2 position);
  void Hold(Pointer& pointer);
  void Release(Pointer& pointer, bool isCanceled);
  void EndPress(Pointer& pointer);
  void Hover(Pointer& pointer, SceneObject* hit);
  void FollowMouse();
  void HandOutKeys();
  bool IsWithinReach(const Control& control) const;
  std::vector<Control*> FindFocusable(const Canvas& canvas) const;
  std::vector<Control*> FindTopmostFocusable() const;
  void FocusNext(bool isBackwards);
  float DragStart() const;

  App& app_;
  Input& input_;
  std::map<int, Pointer> pointers_;
  Click lastClick_;
  Vec2 lastMouse_{0};
  bool hasMouse_ = false;
  Ref<Control> focused_;
  Subscription frame_;
};

}  // namespace Engine
