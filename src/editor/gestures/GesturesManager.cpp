/*
 * Turns recognised gestures into changes of the selection, or into camera movement when they are
 * not on the gizmo. TouchGizmo() finds what lies below a finger and holds on to a handle until
 * ReleaseHandle(). target_ says what the running gesture works on, and the handlers check it
 * because they share it. A change of the selection goes from StartTransformation() through the
 * updates of one handler to EndTransformation(), which settles the history and raises the finish
 * event. Gestures that moved the camera finish with AnnounceRest().
 */
#include "editor/gestures/GesturesManager.h"

#include "backend/analytics/Analytics.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/TransformEvents.h"
#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/transform/TransformTool.h"
#include "engine/device/Screen.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

using namespace TransformEvents;

namespace {

// A part of the interface may say by its name whether touches on it are for the scene behind it.
std::optional<bool> DoesElementKeepTouch(const SceneObject& element) {
  if (element.Name().starts_with("PassThrough")) return false;
  if (element.Name().starts_with("NoPass")) return true;
  return std::nullopt;
}

void Log(const char* transform) { Analytics::LogEvent("simple_editor", {{"transform", transform}}); }

}  // namespace

void GesturesManager::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

template <class Gesture>
void GesturesManager::Add(std::shared_ptr<Gesture>& gesture, void (GesturesManager::*handler)()) {
  auto& host = GetApp().Service<GestureHost>();
  // The recogniser of an earlier call goes first, so SetTwoFingerGestures() can run again without
  // a gesture being handled twice.
  if (gesture) host.Remove(*gesture);
  gesture = host.Add<Gesture>(*this);
  gesture->Updated.Subscribe(*this, [this, handler](GestureRecognizer&) {
    // Updates that arrive while this component is disabled are dropped.
    if (IsActiveAndEnabled()) (this->*handler)();
  });
}

void GesturesManager::OnFirstFrame() {
  auto& host = GetApp().Service<GestureHost>();
  host.DoesControlKeepTouch = DoesElementKeepTouch;
  Own(Subscription([&host] { host.DoesControlKeepTouch = nullptr; }));

  Add(longPressGesture, &GesturesManager::LongPressGesture_Updated);
  longPressGesture->maximumTouches = 1;
  longPressGesture->RunWithAll();
  Add(rotateGesture, &GesturesManager::RotateGesture_Updated);
  rotateGesture->threshold = 0.01f;
  // Comes after rotateGesture is added, because SetSimultaneousAllGestures() at its end also
  // reaches through that pointer.
  SetTwoFingerGestures(true);
  Add(tapGesture, &GesturesManager::TapGesture_Updated);
  tapGesture->reportsBegan = true;
  // A finger that drags is no tap: the tap has to wait until the drag is ruled out.
  tapGesture->WaitForFailureOf(*rotateGesture);

  Listen(*this, &GesturesManager::OnCreationStateChanged);
  Listen(*this, &GesturesManager::OnCameraPlaced);
  creationManager_->OnAnchorChanged.Subscribe(*this,
                                              [this](SceneObject*) { isFocusToAnchorObject_ = false; });
}

void GesturesManager::SetTwoFingerGestures(bool allowSimultaneousExecution) {
  Add(twoFingersRotateGesture, &GesturesManager::TwoFingerRotateGesture_Updated);
  twoFingersRotateGesture->angleThreshold = 0.2f;
  Add(scaleGesture, &GesturesManager::ScaleGesture_Updated);
  scaleGesture->zoomSpeed = 13;
  Add(panGesture, &GesturesManager::PanGesture_Updated);
  panGesture->minimumTouches = panGesture->maximumTouches = 2;
  Add(oneTouchRotateGesture, &GesturesManager::OneTouchRotateGesture_Updated);
  // The recogniser asks for a centre with the finger's place, and gets none unless the finger is
  // on a rotate handle.
  oneTouchRotateGesture->FindCenter = [this](Vec2 finger) { return FindRotationCenter(finger); };
  oneTouchRotateGesture->RunWithAll();
  SetSimultaneousAllGestures(allowSimultaneousExecution);
}

void GesturesManager::SetSimultaneousAllGestures(bool allow) {
  // The one-touch rotation is not in this list. It goes on running with all others, even when a
  // transformation shuts these four off from each other.
  for (GestureRecognizer* gesture : std::initializer_list<GestureRecognizer*>{
           twoFingersRotateGesture.get(), panGesture.get(), scaleGesture.get(), rotateGesture.get()}) {
    allow ? gesture->RunWithAll() : gesture->ExcludeAll();
  }
}

void GesturesManager::OnCreationStateChanged(const BuildModeEvents::CreationStateEvent& event) {
  // A menu may ask for handles when what was selected has gone.
  bool isTransform = event.CreationState == CreationState::Transform && creationManager_->AnchorObject();
  // Whatever takes the editor out of Transform, or the anchor away, also ends a change in
  // progress, so no gesture goes on with a selection that is gone.
  if (!isTransform) EndTransformation();
  isTransform ? transformTool_->ShowRotateGizmo() : transformTool_->HideRotateGizmo();
  transformTool_->SetGlobalGizmoActive(isTransform);
}

void GesturesManager::OnComponentDisabled() {
  if (creationManager_ && transformTool_ && transformTool_->globalGizmo)
    EndTransformation();  // not at the end
}

// --- The selection

GesturesManager::GizmoHit GesturesManager::HitGizmo(Vec2 point) const {
  auto hits = GetApp().Service<PhysicsWorld>().CastAll(View().ScreenRay(point), PhysicsWorld::Unlimited,
                                                       {.layers = creationManager_->GizmoLayer});
  GizmoHit found;
  for (const PhysicsHit& hit : hits) {
    // A handle wins over the frame even when the frame was hit earlier in the list, so the frame's
    // point is only kept while the search goes on.
    auto* handle = hit.collider->Owner().GetComponentInParent<TransformButton>();
    if (handle) return {handle};
    if (!found.inFrame) found.inFrame = hit.point;
  }
  return found;
}

GizmoTouch GesturesManager::TouchGizmo(Vec2 point) {
  // Once a handle is held, the point no longer matters: each call reports that handle until
  // ReleaseHandle(). This keeps a drag on its handle after the finger has slid off it.
  if (!selectedTransformButton_) {
    GizmoHit hit = HitGizmo(point);
    // Only a touch inside the frame sets this. A move drags over a plane through it.
    if (hit.inFrame) startTouchPos_ = *hit.inFrame;
    if (!hit.handle) return {bool(hit.inFrame)};
    selectedTransformButton_ = *hit.handle;
    hit.handle->Triggered = true;
  }
  return {true, selectedTransformButton_->transformMode};
}

void GesturesManager::ReleaseHandle() {
  if (!selectedTransformButton_) return;
  selectedTransformButton_->ResetPosition();
  selectedTransformButton_->Triggered = false;
  selectedTransformButton_ = nullptr;
}

// Whether two fingers take the selection: one of them, or the middle between them, is on the gizmo.
bool GesturesManager::DoTouchGizmo(const GestureRecognizer& gesture) {
  if (IsTransforming() || !transformGesture || gesture.Touches().empty() ||
      creationManager_->CurrentState() != CreationState::Transform) {
    return false;
  }
  // The middle between the fingers is tried first, then each finger until one is on the gizmo.
  bool isOnGizmo = TouchGizmo(gesture.Focus()).isOnGizmo;
  for (const Touch& touch : gesture.Touches()) isOnGizmo = isOnGizmo || TouchGizmo(touch.position).isOnGizmo;
  // TouchGizmo() may have taken a handle during the test. Two fingers don't use one, and if it
  // stayed, the next touch would report it wherever it landed.
  ReleaseHandle();
  return isOnGizmo;
}

void GesturesManager::StartTransformation(GestureTarget target) {
  AnnounceStart(target);  // the listeners bring the selection to rest
  target_ = target;
  transformTool_->IsTransforming = true;
  creationManager_->MSelectManager.RefreshInitialProperties(creationManager_->AnchorObject());
  // From here to EndTransformation() the other gestures must not join in, or the camera would move
  // along with the selection.
  SetSimultaneousAllGestures(false);
  // Any other change breaks a row of rotations, which OneTouchRotateGesture_Updated() counts.
  if (target != GestureTarget::Rotate) hasRotatedBefore_ = false;
}

void GesturesManager::AnnounceStart(GestureTarget target) {
  switch (target) {
    case GestureTarget::Move:
      return Raise(TransformMoveStartEvent{});
    case GestureTarget::Lift:
      Log("lift");
      return Raise(TransformLiftStartEvent{});
    case GestureTarget::Scale:
    case GestureTarget::Pinch:
      return Raise(TransformScaleStartEvent{});
    case GestureTarget::Rotate:
    case GestureTarget::Twist:
      return Raise(TransformRotateStartEvent{});
    default:
      return;
  }
}

void GesturesManager::EndTransformation(bool wasMistaken) {
  // Done before the check below, since a handle can be held without a transformation, as after a
  // touch that led to nothing.
  ReleaseHandle();
  if (!IsTransforming()) return;
  auto& history = *creationManager_->ActivityManager;
  wasMistaken ? history.TakeBackLast() : history.CancelLastUnlessTransformed();
  // Kept aside because target_ is cleared before the finish event is raised, and the event depends
  // on it.
  GestureTarget target = std::exchange(target_, GestureTarget::Nothing);
  transformTool_->IsTransforming = false;
  SetSimultaneousAllGestures(true);
  transformTool_->globalGizmo->ResetRadialFillGizmo();
  if (SceneObject* anchor = creationManager_->AnchorObject()) {
    creationManager_->MSelectManager.RefreshInitialProperties(anchor);
    transformTool_->SetGlobalGizmoPosition(anchor->Position());
  }
  switch (target) {
    case GestureTarget::Move:
      return Raise(TransformMoveFinishEvent{});
    case GestureTarget::Lift:
      return Raise(TransformLiftFinishEvent{});
    case GestureTarget::Scale:
    case GestureTarget::Pinch:
      return Raise(TransformScaleFinishEvent{});
    case GestureTarget::Rotate:
    case GestureTarget::Twist:
      return Raise(TransformRotateFinishEvent{});
    default:
      return;
  }
}

// --- One finger

void GesturesManager::RotateGesture_Updated() {
  switch (rotateGesture->State()) {
    case GestureState::Began:
      return StartDrag();
    case GestureState::Executing:
      return Drag(rotateGesture->Delta());
    case GestureState::Failed:
      return AnnounceRest();
    case GestureState::Ended:
      break;
    default:
      return;
  }
  // Read before EndTransformation(), which clears target_.
  GestureTarget target = target_;
  bool wasMistaken = rotateGesture->WasMistaken();
  EndTransformation(wasMistaken);
  // EndTransformation() returns early for the camera and the rectangle and leaves target_ as it
  // was, so it is cleared here.
  target_ = GestureTarget::Nothing;
  if (target == GestureTarget::Rectangle) {
    wasMistaken ? creationManager_->Marquee.ResetRectSelection()
                : creationManager_->TouchRotateGestureEnded();
  }
  AnnounceRest();
  // Raised after camera turns, rectangles, lifts and scales too. A move is left out because
  // EndTransformation() has just raised it.
  if (target != GestureTarget::Move) Raise(TransformMoveFinishEvent{});
}

void GesturesManager::StartDrag() {
  if (IsTransforming()) return;
  GestureTarget target =
      TargetOfDrag(creationManager_->CurrentState(), TouchGizmo(rotateGesture->StartFocus()));
  if (target == GestureTarget::Rotate) return;  // which has its own gesture
  if (!IsOfSelection(target)) {
    target_ = target;
    if (target == GestureTarget::Camera) StartRotateCamera();
    return Drag(rotateGesture->Delta());
  }
  StartTransformation(target);
  // Must follow StartTransformation(), because DragPlane() reads target_ to tell a lift from a
  // move.
  drag_ = PlaneDrag(DragPlane(startTouchPos_));
  // From where the finger went down: when frames are slow it is far away by now.
  Vec2 start = rotateGesture->StartFocus();
  if (SceneObject* anchor = creationManager_->AnchorObject()) {
    // The result is not used. This first step fixes the offset between the finger's starting point
    // and the selection, so the Drag() below already covers the way the finger has gone since.
    drag_.Follow(View().ScreenRay(start), creationManager_->MSelectManager.GetCenterPoint(*anchor));
  }
  Drag((rotateGesture->Focus() - start) / GetApp().Service<Screen>().pixelsPerPoint);
}

// Lifts go up and down as the camera sees it. Moves are level, at the height where the finger took hold, or
// free on the side of the selection that the camera sees.
Plane GesturesManager::DragPlane(Vec3 touched) const {
  if (target_ == GestureTarget::Lift) {
    Vec3 forward = View().Owner().ForwardDirection();
    Vec3 level(forward.x, 0, forward.z);
    // A camera that looks straight down has no level direction, and normalizing a zero vector
    // would give no usable plane.
    if (glm::length(level) < 0.001f) level = Forward;
    return {glm::normalize(level), creationManager_->MSelectManager.CenterPoint()};
  }
  bool isLevel = transformTool_->MoveSetting == TransformTool::MoveMode::XZAxis;
  // The plane goes through the touched point, not the centre, so the spot under the finger stays
  // under it in perspective.
  return {isLevel ? Up : TransformTool::GetAxisNormal(transformTool_->globalGizmo->CurrentAxis), touched};
}

void GesturesManager::Drag(Vec2 delta) {
  GizmoController& gizmo = *transformTool_->globalGizmo;
  switch (target_) {
    case GestureTarget::Camera:
      return RotateCamera(delta);
    case GestureTarget::Rectangle:
      return creationManager_->RotateGestureExecuting(rotateGesture->Focus());
    case GestureTarget::Move:
    case GestureTarget::Lift:
      MoveSelection(rotateGesture->Focus());
      break;
    case GestureTarget::Scale:
      // Both directions add up: x = 50 and y = 20 points give 0.5, while x = 50 and y = -50 cancel
      // out.
      transformTool_->ScaleDelta((delta.x + delta.y) / 140);
      gizmo.AdjustScale();
      break;
    default:
      return;
  }
  if (SceneObject* anchor = creationManager_->AnchorObject()) gizmo.AdjustPosition(anchor->Position());
}

void GesturesManager::MoveSelection(Vec2 finger) {
  SceneObject* anchor = creationManager_->AnchorObject();
  if (!anchor) return;
  const MultiSelectManager& selection = creationManager_->MSelectManager;
  auto place = drag_.Follow(View().ScreenRay(finger), selection.GetCenterPoint(*anchor));
  // The finger points past the plane, for example above the horizon in a level move. The selection
  // stays where it is until the finger comes back.
  if (!place) return;
  const GizmoController& gizmo = *transformTool_->globalGizmo;
  if (target_ == GestureTarget::Move) {
    if (gizmo.MovementGizmoEnabled()) transformTool_->Move(*place);
  } else if (gizmo.LiftGizmoEnabled()) {
    Vec3 center = selection.CenterPoint();
    // A lift takes only the height from the finger; x and z stay those of the centre, so the
    // selection doesn't drift sideways.
    transformTool_->Move({center.x, place->y, center.z});
  }
}

// The point about which a finger turns the selection.
Vec3 GesturesManager::RotationPivot() const {
  // When the rotate gizmo is not inside the camera, the finger turns about a point 5 ahead of the
  // camera, in the middle of the view.
  return transformTool_->globalGizmo->IsRotateGizmoInsideCamera()
             ? creationManager_->MSelectManager.CenterPoint()
             : View().ViewportToWorld({0.5f, 0.5f, 5});
}

std::optional<Vec2> GesturesManager::FindRotationCenter(Vec2 finger) {
  // An empty handle never equals Rotate, so touches beside the gizmo or inside its frame give no
  // centre either. A handle that is found stays held after this call.
  if (TouchGizmo(finger).handle != TransformMode::Rotate) return std::nullopt;
  return Vec2(View().WorldToScreen(RotationPivot()));
}

void GesturesManager::OneTouchRotateGesture_Updated() {
  GizmoController& gizmo = *transformTool_->globalGizmo;
  GestureState state = oneTouchRotateGesture->State();
  if (state == GestureState::Began) {
    if (creationManager_->CurrentState() != CreationState::Transform) return;
    if (TouchGizmo(oneTouchRotateGesture->StartFocus()).handle != TransformMode::Rotate) return;
    StartTransformation(GestureTarget::Rotate);
    transformTool_->SetGlobalGizmoPosition(creationManager_->MSelectManager.CenterPoint());
    transformTool_->ResetDeltaRotation();
    gizmo.UpdateRadialFillGizmo();
    if (hasRotatedBefore_) Log("rotate_sequence");
    // Flips with each rotation, so a row is logged in pairs: the first sets it, the second logs
    // and clears it, the third sets it again.
    hasRotatedBefore_ = !hasRotatedBefore_;
  }
  if (target_ != GestureTarget::Rotate) return;
  if (state == GestureState::Ended) return EndTransformation(oneTouchRotateGesture->WasMistaken());
  if (!oneTouchRotateGesture->IsRunning() || !gizmo.GlobalRotateGizmoEnabled()) return;
  // The handle was taken by TouchGizmo() when the gesture began and stays held until
  // EndTransformation(), so it is there as long as target_ is Rotate.
  Vec3 axis = selectedTransformButton_->TransformNormal();
  float degrees = oneTouchRotateGesture->RotationDelta();
  if (gizmo.IsRotateGizmoInsideCamera()) {
    gizmo.Owner().RotateAround(RotationPivot(), axis, -degrees);
  } else {
    gizmo.RotateRotateButton(RotationPivot(), axis, -degrees);
  }
  transformTool_->RotateDelta(degrees, axis);
}

void GesturesManager::TapGesture_Updated() {
  if (multipleSelecting) return;
  Vec2 point = tapGesture->StartFocus();
  GestureState state = tapGesture->State();
  if (state == GestureState::Began) hasTakenAlong_ = false;
  if (state == GestureState::Began && !TouchGizmo(point).isOnGizmo) creationManager_->TapBegan(point);
  // A tap also fails because the finger began to drag. The handle then belongs to that
  // transformation and must stay held.
  if (state == GestureState::Failed && !IsTransforming()) ReleaseHandle();
  if (state != GestureState::Ended) return;
  hasRotatedBefore_ = false;
  // Copied first, because ReleaseHandle() clears the member.
  Ref<TransformButton> handle = selectedTransformButton_;
  ReleaseHandle();
  if (handle) return TapHandle(*handle);
  // The long press of this same touch has already dealt with the selection, so lifting the finger
  // must not select again.
  if (hasTakenAlong_) return;
  auto& input = GetApp().Service<Input>();
  bool isFurther = input.IsKeyDown("Shift_L") || input.IsKeyDown("Shift_R");
  if (isFurther && creationManager_->CurrentState() == CreationState::Transform) {
    creationManager_->SelectMultiple(point);
  } else {
    creationManager_->TapExecuted(point);
  }
}

void GesturesManager::TapHandle(TransformButton& handle) {
  if (handle.transformMode == TransformMode::Flip) {
    creationManager_->FlipObject(handle.transformDirection);
    transformTool_->Flip(handle.transformDirection);
  }
  // For handles other than Flip, a tap does no more than put the gizmo back at the anchor.
  if (SceneObject* anchor = creationManager_->AnchorObject()) {
    transformTool_->SetGlobalGizmoPosition(anchor->Position());
  }
}

void GesturesManager::LongPressGesture_Updated() {
  if (longPressGesture->State() != GestureState::Began || IsMovingCamera()) return;
  // A finger resting on a handle is about to use it, so it doesn't count as a long press on the
  // scene.
  if (IsTransforming() || selectedTransformButton_) return;
  hasTakenAlong_ = creationManager_->LongPressExecuted(longPressGesture->Focus());
}

// --- Two fingers

void GesturesManager::ScaleGesture_Updated() {
  GestureState state = scaleGesture->State();
  // Of what is too large to be seen whole, the fingers can't help touching the gizmo.
  if (state == GestureState::Began && DoTouchGizmo(*scaleGesture) &&
      !transformTool_->globalGizmo->IsObjectTooBig()) {
    StartTransformation(GestureTarget::Pinch);
    pinch_ = 1;
  }
  if (scaleGesture->IsRunning()) {
    float change = scaleGesture->ScaleMultiplier() - 1;
    if (target_ != GestureTarget::Pinch) {
      // Fingers spread to many times their distance; a wheel makes one small step after the other.
      float reach = GetApp().Service<Input>().Touches().empty() ? 3 : 1;
      // At a height of 10 metres a multiplier of 1.1 gives -0.1 * 1 * 2 = -0.2 with fingers down
      // and -0.6 without. Below 1 metre the height factor stays at 0.2.
      return ScaleCamera(-change * reach * std::max(0.2f, HeightOfCamera() / 5));
    }
    pinch_ += change;
    // What Scale() returns is taken off, and the rest waits for the next update. From 1, a change
    // of 0.1 makes 1.1; a return of 0.1 leads back to 1, a return of 0 leaves 1.1 to grow further.
    pinch_ -= transformTool_->Scale(pinch_);
    if (SceneObject* anchor = creationManager_->AnchorObject()) {
      transformTool_->SetGlobalGizmoPosition(anchor->Position());
    }
  }
  if (state != GestureState::Ended) return;
  AnnounceRest();
  if (target_ == GestureTarget::Pinch) return EndTransformation(scaleGesture->WasMistaken());
  // A pinch that only zoomed the camera raises this event as well; for the selection,
  // EndTransformation() has done it.
  Raise(TransformScaleFinishEvent{});
}

void GesturesManager::TwoFingerRotateGesture_Updated() {
  GestureState state = twoFingersRotateGesture->State();
  if (state == GestureState::Began && DoTouchGizmo(*twoFingersRotateGesture)) {
    StartTransformation(GestureTarget::Twist);
  }
  if (target_ != GestureTarget::Twist) return;
  if (state == GestureState::Ended) return EndTransformation(twoFingersRotateGesture->WasMistaken());
  if (!twoFingersRotateGesture->IsRunning()) return;
  float degrees = twoFingersRotateGesture->RotationDelta();
  GizmoController& gizmo = *transformTool_->globalGizmo;
  transformTool_->Rotate(degrees);
  // The gizmo turns by the negative of what the tool gets, as in the one-touch rotation. The two
  // signs belong together.
  gizmo.Owner().RotateAround(creationManager_->MSelectManager.CenterPoint(),
                             TransformTool::GetAxisNormal(gizmo.CurrentAxis), -degrees);
}

void GesturesManager::PanGesture_Updated() {
  // Two fingers that twist or pinch the selection also travel a little, which must not pan the
  // camera.
  if (panGesture->IsRunning() && !IsTransforming()) PanCamera(panGesture->Delta());
  if (panGesture->State() != GestureState::Ended) return;
  hasRotatedBefore_ = false;
  AnnounceRest();
}

}  // namespace Mokura::Editor
