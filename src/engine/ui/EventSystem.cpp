/*
 * Turns touches, the mouse and keys into calls on the handlers of UI elements, once in each input
 * phase. Update follows the mouse, then each touch, drops the pointers whose touch is gone, and
 * hands out the keys last. Press looks up who receives the press, the click and the drag and
 * stores them in the touch's entry in pointers_; Move, Hold and Release work from that entry and
 * withdraw the click or long press when the gesture turns into something else. The focus is shared
 * by both halves: a press moves it, and keys go to the control that has it.
 */
#include "engine/ui/EventSystem.h"

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/HitTest.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UISystem.h"
#include "engine/ui/Veil.h"

namespace Engine {

namespace {

constexpr int MousePointer = -1;  // while no button is held
constexpr double LongPressSeconds = 0.5;
constexpr double DoubleClickSeconds = 0.3;
constexpr float DragStartInches = 0.06f;

template <class Handler>
SceneObject* FindReceiver(SceneObject* from) {
  // The nearest object wins, beginning with the element itself: a press on a label inside a button
  // reaches the button.
  for (SceneObject* object = from; object; object = object->Parent()) {
    for (Component* component : object->Components()) {
      if (component->IsActiveAndEnabled() && dynamic_cast<Handler*>(component)) return object;
    }
  }
  return nullptr;
}

// Every handler of the receiver hears of it; one that fails doesn't keep it from the others.
template <class Handler>
void Tell(const Ref<SceneObject>& receiver, void (Handler::*method)(PointerEvent&), PointerEvent& event) {
  if (!receiver) return;
  for (Handler* handler : receiver->GetComponents<Handler>()) {
    auto* component = dynamic_cast<Component*>(handler);
    // Asked again for each handler, because an earlier one may have disabled it.
    if (!component->IsActiveAndEnabled()) continue;
    Guarded(component->TypeName(), "pointer event", [&] { (handler->*method)(event); });
  }
}

}  // namespace

void PointerEvent::HandDragTo(SceneObject& receiver) const {
  App::Current().Service<EventSystem>().HandDragTo(id, receiver);
}

EventSystem::EventSystem(App& app) : app_(app), input_(app.Service<Input>()) {
  frame_ = app.On(Phase::Input, [this] { Update(); });
}

std::vector<SceneObject*> EventSystem::FindAllAt(Vec2 point) const {
  return FindElementsAt(app_.Service<UISystem>().Canvases(), point);
}

SceneObject* EventSystem::FindAt(Vec2 point) const {
  auto all = FindAllAt(point);
  return all.empty() ? nullptr : all.front();
}

bool EventSystem::IsPointerOverUI() const {
  auto& touches = input_.Touches();
  return IsOverUI(touches.empty() ? input_.MousePosition() : touches.front().position);
}

float EventSystem::DragStart() const {
  const auto& screen = app_.Service<Screen>();
  // In pixels, the larger of 4 points and 0.06 inches: at 2 pixels per point and 300 dpi that is
  // max(8, 18) = 18.
  return std::max(4 * screen.pixelsPerPoint, screen.Dpi() * DragStartInches);
}

void EventSystem::Update() {
  // Before the touches: when a button goes down, the mouse's pointer leaves the element first and
  // the touch enters it afterwards. The other way round, the late exit would clear the hovering
  // that the touch has just set.
  FollowMouse();
  // The handlers may post input, which changes the list only in the next frame.
  for (size_t i = 0; i < input_.Touches().size(); ++i) Follow(*input_.FindTouch(input_.Touches()[i].id));
  // The mouse's entry has no touch behind it and must stay.
  std::erase_if(pointers_, [this](auto& entry) {
    return entry.first != MousePointer && !input_.FindTouch(entry.first);
  });
  // After the pointers, so that keys already go to the control that was pressed in this frame.
  HandOutKeys();
}

void EventSystem::Follow(Touch& touch) {
  if (touch.phase == TouchPhase::Began) {
    pointers_[touch.id] = {};
    return Press(pointers_[touch.id], touch);
  }
  auto found = pointers_.find(touch.id);
  // A touch that met nothing, or was turned away by Press, never became down; the rest of it is
  // ignored.
  if (found == pointers_.end() || !found->second.isDown) return;
  Pointer& pointer = found->second;
  // Who holds a list still while another finger moves it taps nothing there.
  if (!pointer.event.isDragging && IsDragged(pointer.event.dragged.Get())) {
    pointer.mayClick = pointer.mayLongPress = false;
  }
  // Before the release, so that the click is judged and the drag ends at the final position.
  if (touch.position != pointer.event.position) Move(pointer, touch.position);
  if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
    Release(pointer, touch.phase == TouchPhase::Canceled);
  } else {
    Hold(pointer);
  }
}

// Who clicks twice doesn't mean what the first click has brought below the pointer.
bool EventSystem::IsSecondOfDoubleClick(Vec2 place, const SceneObject* receiver) const {
  // Only a press on another receiver, or on none, is held back. Fast clicks on the same button all
  // count.
  return app_.Time().RealNow() - lastClick_.time < DoubleClickSeconds &&
         glm::distance(place, lastClick_.place) < DragStart() &&
         (!receiver || receiver != lastClick_.receiver.Get());
}

bool EventSystem::IsDragged(const SceneObject* receiver) const {
  return receiver && std::ranges::any_of(pointers_, [&](auto& entry) {
           return entry.second.event.isDragging && entry.second.event.dragged == receiver;
         });
}

bool EventSystem::IsPressed(const SceneObject* receiver) const {
  return receiver &&
         std::ranges::any_of(pointers_, [&](auto& entry) { return entry.second.pressReceiver == receiver; });
}

void EventSystem::Press(Pointer& pointer, Touch& touch) {
  PointerEvent& event = pointer.event;
  event.id = touch.id;
  event.position = event.pressPosition = touch.position;
  SceneObject* hit = FindAt(touch.position);
  // What one finger presses is left alone by the others.
  if (IsSecondOfDoubleClick(touch.position, FindReceiver<ClickHandler>(hit)) ||
      IsPressed(FindReceiver<PressHandler>(hit))) {
    // The touch is marked as the UI's though nobody is told of it. As isDown stays false, Follow
    // skips it until it ends.
    touch.isOnControl = true;
    return;
  }
  // A press beside all controls takes the focus away.
  SetFocus(hit ? hit->GetComponentInParent<Control>() : nullptr);
  if (!hit) return;

  pointer.pressReceiver = FindReceiver<PressHandler>(hit);
  pointer.clickReceiver = FindReceiver<ClickHandler>(hit);
  pointer.mayClick = bool(pointer.clickReceiver);
  pointer.mayLongPress = FindReceiver<LongPressHandler>(hit) != nullptr;
  pointer.pressTime = app_.Time().RealNow();
  pointer.isDown = true;
  event.hit = hit;
  event.pressed = pointer.pressReceiver ? pointer.pressReceiver : event.hit;
  event.dragged = FindReceiver<DragHandler>(hit);
  touch.isOnControl = true;
  touch.element = hit;
  // Entering comes before the press, as controls show as pressed only while they are hovered.
  Hover(pointer, hit);
  Tell(event.dragged, &DragHandler::HandleDragPrepare, event);
  Tell(pointer.pressReceiver, &PressHandler::HandlePointerDown, event);
}

void EventSystem::Move(Pointer& pointer, Vec2 position) {
  PointerEvent& event = pointer.event;
  event.delta = position - event.position;
  event.position = position;
  SceneObject* hit = FindAt(position);
  event.hit = hit;
  Hover(pointer, hit);
  if (!event.isDragging && glm::distance(position, event.pressPosition) > DragStart()) {
    // Moving too far ends the long press even where nothing can be dragged; the click is kept
    // there, and Release decides by what lies below the finger.
    pointer.mayLongPress = false;
    if (!event.dragged) return;
    pointer.mayClick = false;
    // A button inside a list is let go when the list begins to move. A receiver that takes both
    // press and drag, such as a slider's handle might, stays pressed.
    if (pointer.pressReceiver != event.dragged) EndPress(pointer);
    // isDragging is still false, so later moves try again and the drag begins once the other
    // finger has let go.
    if (IsDragged(event.dragged.Get())) return;  // by another finger, which has it until it is lifted
    event.isDragging = true;
    Tell(event.dragged, &DragHandler::HandleDragBegin, event);
  }
  // The move that begins a drag is also its first step. Its delta covers that move alone, not the
  // whole way since the press.
  if (event.isDragging) Tell(event.dragged, &DragHandler::HandleDrag, event);
  event.delta = Vec2(0);  // whoever takes the drag over later
}

void EventSystem::Hold(Pointer& pointer) {
  if (!pointer.mayLongPress || app_.Time().RealNow() - pointer.pressTime < LongPressSeconds) return;
  // Cleared before the call, so that the handler hears of it once per press and lifting the finger
  // doesn't click as well.
  pointer.mayLongPress = pointer.mayClick = false;
  Tell(FindReceiver<LongPressHandler>(pointer.event.hit.Get()), &LongPressHandler::HandleLongPress,
       pointer.event);
}

void EventSystem::EndPress(Pointer& pointer) {
  // Emptying the receiver makes sure it hears of the release once: after a drag has ended the
  // press, the call in Release reaches nobody. It also lets other fingers press it again.
  Tell(std::exchange(pointer.pressReceiver, {}), &PressHandler::HandlePointerUp, pointer.event);
}

void EventSystem::Release(Pointer& pointer, bool isCanceled) {
  PointerEvent& event = pointer.event;
  pointer.isDown = false;
  EndPress(pointer);
  // The finger has to be lifted over the same receiver that it went down on, though not over the
  // same element in it.
  bool isClick = pointer.mayClick && !isCanceled && pointer.clickReceiver &&
                 FindReceiver<ClickHandler>(event.hit.Get()) == pointer.clickReceiver.Get();
  if (isClick) {
    // Noted before the handler runs, since that may change or destroy what was clicked.
    lastClick_ = {app_.Time().RealNow(), event.position, pointer.clickReceiver};
    Tell(pointer.clickReceiver, &ClickHandler::HandleClick, event);
  }
  if (event.isDragging) {
    Tell(event.dragged, &DragHandler::HandleDragEnd, event);
    event.isDragging = false;
  }
  Hover(pointer, nullptr);
}

void EventSystem::HandDragTo(int id, SceneObject& receiver) {
  auto found = pointers_.find(id);
  if (found == pointers_.end() || !found->second.isDown) return;
  PointerEvent& event = found->second.event;
  if (event.dragged == &receiver) return;
  if (event.isDragging) Tell(event.dragged, &DragHandler::HandleDragEnd, event);
  // Asked while event.dragged still names the old receiver, so that this pointer doesn't count
  // itself. If another finger drags the new one, this pointer waits, and Move begins the drag
  // later.
  event.isDragging = event.isDragging && !IsDragged(&receiver);
  event.dragged = receiver;
  event.isHandedOver = true;
  if (event.isDragging) Tell(event.dragged, &DragHandler::HandleDragBegin, event);
}

void EventSystem::Hover(Pointer& pointer, SceneObject* hit) {
  std::vector<Ref<SceneObject>> now;
  // An element is hovered together with all its ancestors. Going from a button's label to the
  // button's edge makes only the label hear an exit, while the button stays hovered.
  for (SceneObject* object = hit; object; object = object->Parent()) now.emplace_back(object);
  // Stored before anyone is told; the loops run over their own copies, whatever the handlers do to
  // the pointer.
  auto before = std::exchange(pointer.hovered, now);
  auto isIn = [](auto& list, auto& object) {
    return std::find(list.begin(), list.end(), object) != list.end();
  };
  for (auto& object : before) {
    if (object && !isIn(now, object)) Tell(object, &HoverHandler::HandlePointerExit, pointer.event);
  }
  for (auto& object : now) {
    if (!isIn(before, object)) Tell(object, &HoverHandler::HandlePointerEnter, pointer.event);
  }
}

// What lies below the mouse while it isn't held down: its button makes a touch, which hovers for itself.
void EventSystem::FollowMouse() {
  Vec2 position = input_.MousePosition();
  bool isMoved = position != std::exchange(lastMouse_, position);
  // Nothing is hovered until the mouse has moved for the first time.
  hasMouse_ |= isMoved;
  if (!hasMouse_) return;
  Pointer& mouse = pointers_[MousePointer];
  mouse.event.id = MousePointer;
  mouse.event.position = position;
  bool isHeld = !input_.Touches().empty();
  // For this pointer isDown means that something was held in the last frame. It makes the hovering
  // return after a release even if the mouse rests.
  if (isHeld || isMoved || mouse.isDown) {
    SceneObject* hit = isHeld ? nullptr : FindAt(position);
    mouse.event.hit = hit;
    Hover(mouse, hit);
  }
  mouse.isDown = isHeld;

  if (input_.Scroll() == Vec2(0) && input_.Pinch() == 1) return;
  mouse.event.scroll = input_.Scroll();
  SceneObject* hit = FindAt(position);
  if (!hit) return;
  SceneObject* receiver = FindReceiver<ScrollHandler>(hit);
  bool isLabel = !receiver && hit->GetComponentInParent<Canvas>()->Root().space == CanvasSpace::World;
  if (isLabel) return;  // a part of the picture, which the wheel moves
  // Over a canvas that isn't in the world the wheel is used up even when nobody takes it, so that
  // it doesn't act on what lies behind.
  input_.UseScroll();
  Tell(receiver, &ScrollHandler::HandleScroll, mouse.event);
}

void EventSystem::SetFocus(Control* control, bool isByKey) {
  if (control && !control->IsInteractable()) control = nullptr;
  if (focused_ == control) return;
  // The new focus stands before either control is told, so HasFocus answers rightly inside
  // OnFocusChange.
  Ref<Control> before = std::exchange(focused_, Ref<Control>(control));
  if (before) before->OnFocusChange(false, isByKey);
  // The control that lost the focus may have moved it elsewhere in its callback; then this one
  // never had it.
  if (control && focused_ == control) control->OnFocusChange(true, isByKey);
}

void EventSystem::HandOutKeys() {
  if (focused_ && !focused_->IsActiveAndEnabled()) SetFocus(nullptr);
  // What has been covered, or is fading away, isn't pressed by keys either.
  bool areNew = !input_.KeyPresses().empty();
  // Checked only when keys have arrived. A control that takes all keys is exempt and keeps the
  // focus.
  if (areNew && focused_ && !focused_->TakesKeys() && !IsWithinReach(*focused_)) SetFocus(nullptr);
  // Settled before the keys are handed out: one that closes a list isn't for anybody else in this frame.
  bool areTaken = focused_ && focused_->TakesKeys();
  input_.SetKeysTaken(areTaken);
  // Walks through a copy, because handlers may post input. The focus is read anew for each press,
  // so keys after a Tab go to the next control.
  for (const KeyPress& press : std::vector(input_.KeyPresses())) {
    if (focused_ && focused_->HandleKey(press)) continue;
    if (press.key == "Tab") FocusNext(press.shift);
  }
  if (focused_ && focused_->TakesKeys()) input_.SetCaret(focused_->Caret());
}

// Whether a tap gets there, perhaps after a list was scrolled.
bool EventSystem::IsWithinReach(const Control& control) const {
  auto isHit = [this](const SceneObject& element) {
    // Tests the centre alone; a hit on a descendant counts as well.
    SceneObject* hit = FindAt(element.GetComponent<UIRect>()->ScreenArea().Center());
    return hit && hit->IsChildOf(element);
  };
  auto* list = control.Owner().GetComponentInParent<ScrollView>();
  // A control scrolled out of view counts if the centre of its list can be hit, as FocusNext
  // scrolls it into view.
  return isHit(control.Owner()) || (list && isHit(list->Owner()));
}

// In the order of the tree.
std::vector<Control*> EventSystem::FindFocusable(const Canvas& canvas) const {
  auto controls = canvas.Owner().GetComponentsInChildren<Control>();
  std::erase_if(controls, [this](Control* control) {
    return !control->CanFocus() || !control->IsInteractable() || control->GetComponent<Veil>() ||
           !IsWithinReach(*control);
  });
  return controls;
}

// Round the canvas that has the focus, else with the topmost menu's first control.
void EventSystem::FocusNext(bool isBackwards) {
  auto rootOf = [](const Control& control) -> const Canvas& { return control.Frame().FindCanvas()->Root(); };
  auto controls = focused_ ? FindFocusable(rootOf(*focused_)) : std::vector<Control*>();
  auto next = std::ranges::find(controls, focused_.Get());
  // Nothing has the focus, or its control can't be reached any more: begin anew, whatever the
  // direction.
  if (next == controls.end()) {
    controls = FindTopmostFocusable();
    if (controls.empty()) return;
    const SceneObject* menu = FindTopMenu ? FindTopMenu(rootOf(*controls[0]).Owner()) : nullptr;
    next =
        std::ranges::find_if(controls, [menu](auto* each) { return menu && each->Owner().IsChildOf(*menu); });
    if (next == controls.end()) next = controls.begin();
  } else if (isBackwards) {
    // Backwards from the first of three controls leads to the third.
    next = (next == controls.begin() ? controls.end() : next) - 1;
  } else if (++next == controls.end()) {
    next = controls.begin();
  }
  constexpr float neighbourhood = 40;  // that is seen, too
  if (auto* list = (*next)->Owner().GetComponentInParent<ScrollView>())
    list->ScrollTo((*next)->Frame(), neighbourhood);
  // Marked as done by key, which makes the control show its ring.
  SetFocus(*next, true);
}

std::vector<Control*> EventSystem::FindTopmostFocusable() const {
  auto canvases = app_.Service<UISystem>().Canvases();
  std::erase_if(canvases, [](const Canvas* canvas) { return !canvas->IsOnScreen(); });
  // Highest order first; canvases of equal order keep the sequence in which they were listed.
  std::ranges::stable_sort(canvases, std::greater(), [](const Canvas* canvas) { return canvas->order; });
  for (const Canvas* canvas : canvases) {
    // A canvas without any reachable control is passed over for the next one below.
    if (auto controls = FindFocusable(*canvas); !controls.empty()) return controls;
  }
  return {};
}

}  // namespace Engine
