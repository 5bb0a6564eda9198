/*
 * Keeps the selection's frame and handles in place, and shows only those that suit the current
 * gesture. Transform events set the gesture, which decides visibility, while OnUpdate fits frame
 * and handles to the selection every frame except during a turn. The order matters: the faced axis
 * determines the frame's size, and the size determines where the handles go. Handles that would be
 * covered or off the screen are moved along the frame.
 */
#include "editor/gizmo/GizmoController.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/gizmo/MovementGizmo.h"
#include "editor/gizmo/RadialFillGizmo.h"
#include "editor/gizmo/RotateGizmoController.h"
#include "editor/gizmo/SelectionBounds.h"
#include "editor/transform/TransformTool.h"
#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"

namespace Mokura::Editor {

namespace {

// A quarter metre on each side: a selection 2 high gets a box 2.5 high.
constexpr float margin = 0.5f;  // between the selection and the frame, on both sides together
constexpr float frameThickness = 0.15f;
constexpr float leastFrame = 3;       // in sizes of a handle
constexpr float restingAlpha = 0.3f;  // of a handle that can't be used now

}  // namespace

void GizmoController::EnabledAxisSettings::SetAll(bool isEnabled) {
  XAxis = YAxis = ZAxis = XReverseAxis = YReverseAxis = ZReverseAxis = isEnabled;
}

bool GizmoController::EnabledAxisSettings::IsEnabled(Axis axis) const {
  // The order must match the values of Axis, with the reverse axes three after their counterparts.
  // A value out of range counts as disabled.
  const bool enabled[] = {XAxis, YAxis, ZAxis, XReverseAxis, YReverseAxis, ZReverseAxis};
  return size_t(axis) < std::size(enabled) && enabled[size_t(axis)];
}

void GizmoController::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

// Not later: it sleeps from the first frame on, until something is selected.
void GizmoController::OnComponentCreated() {
  Listen(*this, &GizmoController::OnCameraMoved);
  Listen(*this, &GizmoController::OnScaleStart);
  Listen(*this, &GizmoController::OnMoveStart);
  Listen(*this, &GizmoController::OnLiftStart);
  Listen(*this, &GizmoController::OnRotateStart);
  Listen(*this, &GizmoController::OnScaleFinish);
  Listen(*this, &GizmoController::OnMoveFinish);
  Listen(*this, &GizmoController::OnLiftFinish);
  Listen(*this, &GizmoController::OnRotateFinish);
  Listen(*this, &GizmoController::OnUndo);
  Listen(*this, &GizmoController::OnRedo);
  DefaultGizmo.Subscribe(*this, [this](bool isDefault) {
    defaultGizmo->SetActive(isDefault);
    independentGizmo->SetActive(isDefault);
    flipGizmo->SetActive(!isDefault);
  });
  rotateGizmo->SetRodActive(false);
}

void GizmoController::SetGesture(Gesture gesture) {
  gesture_ = gesture;
  bool moves = gesture == Gesture::Move || gesture == Gesture::Lift;
  moves ? movementGizmo->Show() : movementGizmo->Hide();
  if (gesture == Gesture::Rotate) {
    // Set once, at the start: OnUpdate does nothing while the selection turns.
    rotateGizmo->Owner().SetPosition(creationManager_->MSelectManager.CenterPoint());
  }
  UpdateVisibility();
}

void GizmoController::UpdateVisibility() {
  // Any gesture hides the frame and its corner handles. The lift arrow alone stays, and only
  // during a lift.
  bool isAtRest = gesture_ == Gesture::None && EnabledAxisSetting.IsEnabled(CurrentAxis);
  globalRotate->Owner().SetActive(isAtRest);
  scaleButton->Owner().SetActive(isAtRest);
  liftButton->Owner().SetActive(isAtRest || gesture_ == Gesture::Lift);
  quadLineRenderer->Owner().SetActive(isAtRest);
  rotateGizmo->SetRodActive(gesture_ == Gesture::Rotate);
}

void GizmoController::SetScaleGizmoEnabled(bool isEnabled) {
  scaleGizmoEnabled_ = isEnabled;
  // The flag becomes an alpha of 1 or 0: a disabled handle stays active in the scene, but is
  // invisible and takes no touches.
  scaleButton->SetColor(Color::White.WithAlpha(isEnabled));
  scaleButton->Interactable = isEnabled;
}

void GizmoController::SetLiftGizmoEnabled(bool isEnabled) {
  // UpdateButtonPositions sets the arrow's alpha and Interactable again each time, but only while
  // this flag is set. Without the flag a disabled arrow would reappear.
  liftGizmoEnabled_ = isEnabled;
  liftButton->SetColor(Color::White.WithAlpha(isEnabled));
  liftButton->Interactable = isEnabled;
}

void GizmoController::SetGlobalRotateGizmoEnabled(bool isEnabled) {
  globalRotateGizmoEnabled_ = isEnabled;
  globalRotate->SetColor(Color::White.WithAlpha(isEnabled));
  globalRotate->Interactable = isEnabled;
  // From now on UpdateRadialFillGizmo returns at once, so a fill left here would stay as it was.
  if (!isEnabled) ResetRadialFillGizmo();
}

void GizmoController::SetMovementGizmoEnabled(bool isEnabled) {
  movementGizmoEnabled_ = isEnabled;
  movementGizmo->Owner().SetActive(isEnabled);
}

GizmoController::Side GizmoController::GetRelativeTopSide() const {
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!camera) return Side::Up;
  const SceneObject& eye = camera->Owner();
  // Takes the size towards which the frame grows, not its present scale, so the tween can't change
  // the side on its way.
  return TopSide(Owner().Position() - eye.Position(), eye.Rotation(), Vec2(frameSize_), Owner().Rotation());
}

void GizmoController::CalculateGizmoDirection() {
  if (!creationManager_->AnchorObject()) return;
  Axis axis = transformTool_->GetRotateAxis();
  if (EnabledAxisSetting.IsEnabled(axis)) {
    Owner().SetLocalEulerAngles(GizmoAngles(axis));
    // An axis and its reverse share a material: Xreverse is 3, and 3 % 3 gives X again.
    const MaterialPtr* materials[] = {&xMaterial, &yMaterial, &zMaterial};
    rotateGizmo->SetRodAxisMaterial(*materials[int(axis) % 3]);
    globalRotate->SetTransformDirection(axis);
    bool isNew = axis != CurrentAxis;
    // Must come before the two calls below, since both read CurrentAxis. On a disabled axis it
    // keeps its former value and the handles are hidden instead.
    CurrentAxis = axis;
    if (isNew) UpdateTransformPlaneGizmoSize();
    UpdateVisibility();
  } else {
    movementGizmo->Hide();
    for (auto* handle : {globalRotate.Get(), scaleButton.Get(), liftButton.Get()}) {
      handle->Owner().SetActive(false);
    }
    quadLineRenderer->Owner().SetActive(false);
  }
  if (!globalRotate->Triggered && !scaleButton->Triggered) UpdateButtonPositions();
}

void GizmoController::UpdateTransformPlaneGizmoSize() {
  Bounds bounds = SelectionBounds(*creationManager_);
  // With nothing to measure, the frame keeps its last place and size.
  if (bounds.IsEmpty()) return;
  boundingBox_ = bounds.Size() + Vec3(margin);
  Owner().SetPosition(bounds.Center());
  // Between the handles there is room for a finger, however small the selection looks.
  Vec2 least = Vec2(leastFrame * scaleButton->TargetSize());
  // The minimum holds for each side separately. With handles of size 0.5 it is 1.5, so a box of 1
  // by 2 gets a frame of 1.5 by 2.
  SetFrameSize(Vec3(glm::max(GizmoSize(boundingBox_, CurrentAxis), least), frameThickness));
  // The collider takes the bounds' size without the margin. It must stand upright in the world for
  // that size to fit, whatever way the gizmo is turned.
  selectionArea->Owner().SetRotation(Identity);
  selectionArea->size = bounds.Size();
}

void GizmoController::SetFrameSize(Vec3 size) {
  // This is called every frame, and without the check each call would kill the tween and begin
  // another. As frameSize_ stays unchanged here, slow growth adds up until it counts.
  if (glm::distance(size, frameSize_) < 0.001f) return;
  frameSize_ = size;
  growth_->Kill();
  growth_ = Tween::LocalScale(*transformQuad, size, 0.2f).SetEase(Ease::OutQuart);
}

void GizmoController::UpdateButtonPositions() {
  bool isFlat = LiesFlat(CurrentAxis);
  Side topSide = GetRelativeTopSide();
  // An upright frame uses its present scale, so the handles move outwards with it as it grows.
  Vec2 size = isFlat ? Vec2(frameSize_) : Vec2(transformQuad->LocalScale());
  GizmoCorners corners = CornersOf(size, topSide);
  independentGizmo->SetRotation(Identity);
  liftButton->InitializeRotation(isFlat ? Vec3(0, corners.angle, 0) : Owner().LocalEulerAngles());
  // The arrow goes first, because the other two handles are tested against its new place and its
  // Interactable flag. For a selection 2 high it stands at 1.5, half a metre above the top.
  PutWhereFree(*liftButton, {0, boundingBox_.y * 0.5f + 0.25f, 0});
  if (liftGizmoEnabled_) {
    bool canLift = !IsSeenFromAbove();
    liftButton->SetColor(Color::White.WithAlpha(canLift ? 1 : restingAlpha));
    liftButton->Interactable = canLift;
  }
  for (auto* handle : {globalRotate.Get(), scaleButton.Get()}) {
    // The rotation must be set before PutWhereFree, which uses it to find the middle of the touch
    // area.
    handle->InitializeRotation({0, 0, corners.angle});
  }
  PutWhereFree(*globalRotate, corners.rotate);
  PutWhereFree(*scaleButton, corners.scale);
  if (isFlat) movementGizmo->SetTopSide(topSide);
  if (!DefaultGizmo) UpdateFlipButtons(corners.angle);
  UpdateIsTooBig(corners.rotate, corners.scale);
}

// Or from below: then the arrow is too short for a finger, and leads towards the camera.
bool GizmoController::IsSeenFromAbove() const {
  constexpr float steepest = 65;  // degrees
  Camera* camera = creationManager_->GetCurrentCamera();
  Vec3 view = camera ? Owner().Position() - camera->Owner().Position() : Forward;
  // The difference from 90 is how steeply the view falls or rises. Straight down gives 180 and so
  // 90, which is too steep; 120 gives 30, which is not. Without a camera the view counts as level.
  return std::abs(90 - AngleBetween(view, Up)) > steepest;
}

// On the screen: a disc of that radius.
bool GizmoController::IsOverLiftArrow(const TransformButton& handle, Vec2 middle, float radius) const {
  const TransformButton& arrow = *liftButton;
  if (&handle == &arrow || !arrow.Interactable) return false;
  const Camera& camera = *creationManager_->GetCurrentCamera();
  // The arrow's touch area is treated as a line with a radius around it, so the line ends one
  // radius short of both ends.
  Vec3 half = Up * (arrow.touchHeight / 2 - arrow.touchRadius);
  Vec2 foot(camera.WorldToScreen(arrow.Owner().ToWorld(arrow.touchCenter - half)));
  Vec2 way = Vec2(camera.WorldToScreen(arrow.Owner().ToWorld(arrow.touchCenter + half))) - foot;
  // Finds the nearest point on that line. The minimum of 1 prevents a division by zero when the
  // arrow is seen end-on.
  float share = Clamp01(glm::dot(middle - foot, way) / std::max(glm::dot(way, way), 1.0f));
  // The arrow's radius on the screen is scaled from the handle's. With a disc of 20 and touch
  // radii of 0.25 and 0.5, they overlap below a distance of 30.
  return glm::distance(middle, foot + way * share) < radius * (1 + arrow.touchRadius / handle.touchRadius);
}

// Behind the interface or the arrow, or beyond the screen, nobody could touch the handle: it moves along the
// frame.
void GizmoController::PutWhereFree(TransformButton& handle, Vec3 corner) {
  const Vec3 former = handle.Owner().LocalPosition();
  handle.InitializePosition(corner);
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!camera) return;
  const auto& interface = GetApp().Service<EventSystem>();
  const Rect screen = camera->PixelArea();
  float size = handle.TargetSize();
  Vec3 halfHandle = camera->Owner().UpDirection() * (size * handle.touchHeight / 2);
  Vec3 toMiddle = handle.Owner().Rotation() * handle.touchCenter * size;
  auto isFree = [&](Vec3 place) {
    Vec3 point = handle.Owner().Parent()->ToWorld(place) + toMiddle, seen = camera->WorldToScreen(point);
    float radius = glm::distance(Vec2(camera->WorldToScreen(point + halfHandle)), Vec2(seen));
    // A point behind the camera can still get coordinates within the screen, so depth is checked
    // first.
    if (seen.z <= 0 || IsOverLiftArrow(handle, Vec2(seen), radius)) return false;
    // Tests the corners of the square around the disc, which is a little stricter than the disc
    // itself.
    for (Vec2 way : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)}) {
      Vec2 at = Vec2(seen) + way * radius;
      if (!screen.Contains(at) || interface.IsOverUI(at)) return false;
    }
    return true;
  };
  if (isFree(corner)) return;
  constexpr int steps = 20;
  for (int i = 1; i < steps; ++i) {
    for (int side : {1, 0}) {
      Vec3 place = corner;
      // The factor runs from 0.9 through 0 to -0.9, so the handle slides almost to the
      // neighbouring corner. Each step tries the height before the width, and the nearest free
      // place wins.
      place[side] *= 1 - 2.0f * i / steps;
      if (isFree(place)) return handle.InitializePosition(place);
    }
  }
  handle.InitializePosition(former);  // nobody can touch it now, such as behind an open list
}

// Each takes the look of the world's axis along which it lies.
void GizmoController::UpdateFlipButtons(float angle) {
  flipGizmo->SetLocalEulerAngles({0, 0, angle});
  Vec3 size = transformQuad->LocalScale() * 0.5f;
  xFlip->InitializePosition({size.x, 0, 0});
  yFlip->InitializePosition({0, size.y, 0});
  // The frame has hardly any depth, so the third handle borrows its height as the distance.
  zFlip->InitializePosition({0, 0, size.y});
  for (auto* handle : {xFlip.Get(), yFlip.Get(), zFlip.Get()}) {
    Vec3 way = glm::abs(handle->Owner().Position() - flipGizmo->Position());
    // The largest part of the offset decides. On a frame facing X, with an angle of 0, xFlip lies
    // along the world's Z and takes that look. A tie goes to Z.
    bool isX = way.x > way.z && way.x > way.y, isY = way.y > way.z && way.y > way.x;
    handle->SetMaterialTo(isX ? Axis::X : isY ? Axis::Y : Axis::Z);
  }
}

void GizmoController::UpdateIsTooBig(Vec3 corner, Vec3 oppositeCorner) {
  Camera* camera = creationManager_->GetCurrentCamera();
  auto isSeen = [&](Vec3 point) {
    Vec3 seen = camera->WorldToViewport(Owner().ToWorld(point));
    return seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1 && seen.z > 0;
  };
  // The camera is checked first because isSeen uses it. These are the intended corners, not the
  // places to which the handles may have moved.
  isObjectTooBig_ = camera && !(isSeen(corner) && isSeen(oppositeCorner));
}

void GizmoController::UpdateFrameWidth() {
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!camera) return;
  float distance = glm::distance(Owner().Position(), camera->Owner().Position());
  // The line looks about equally wide at any distance between the limits: 30 metres gives 0.1.
  // With the default limits it stops thinning below 3 metres and stops widening above 75.
  quadLineRenderer->SetWidth(std::clamp(distance / 300, minWidth, maxWidth));
}

void GizmoController::ForceUpdateGizmoSizes() {
  globalRotate->ForceUpdateSize();
  scaleButton->ForceUpdateSize();
  UpdateFrameWidth();
}

void GizmoController::SetGizmoPosition(Vec3) {
  CalculateGizmoDirection();
  AdjustScale();
}

void GizmoController::AdjustPosition(Vec3) { UpdateTransformPlaneGizmoSize(); }

void GizmoController::AdjustScale() {
  // Must come first: the handles are placed by the box and frame size that this sets.
  UpdateTransformPlaneGizmoSize();
  UpdateButtonPositions();
}

void GizmoController::Refresh() {
  ForceUpdateGizmoSizes();
  SetGizmoPosition({});
}

void GizmoController::UpdateRadialFillGizmo() {
  if (!globalRotateGizmoEnabled_) return;
  radialFillGizmo->UpdateRotation(globalRotate->Owner().Position(),
                                  RadialFillGizmo::InputType::WorldPosition);
}

void GizmoController::ResetRadialFillGizmo() { radialFillGizmo->Reset(); }

void GizmoController::RotateRotateButton(Vec3 anchorPoint, Vec3 rotateAxis, float degrees) {
  SceneObject& handle = globalRotate->Owner();
  handle.RotateAround(anchorPoint, rotateAxis, degrees);
  Quaternion view = creationManager_->GetCurrentCamera()->Owner().Rotation();
  // Turning about the anchor also tilts the handle, so it is set parallel to the picture again.
  // This needs a current camera.
  handle.LookAt(handle.Position() - view * Forward, view * Up);
}

// While the selection turns, the gizmo turns with the finger and keeps its size.
void GizmoController::OnUpdate() {
  if (gesture_ == Gesture::Rotate || !creationManager_->AnchorObject()) return;
  if (isCameraMoved_) {
    CalculateGizmoDirection();
    UpdateFrameWidth();
  }
  // Needed even when the camera rests, because the frame may still be growing and the interface
  // may have come to cover a handle.
  AdjustScale();
}

}  // namespace Mokura::Editor
