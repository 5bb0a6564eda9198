// What the editor hears: events, and taps by its state. Selecting, placing and copying have files of their
// own.
#include "editor/CreationManager.h"

#include <cstdio>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/PictureEvents.h"
#include "core/events/TransformEvents.h"
#include "editor/gizmo/SelectionBounds.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Editor {

using BuildModeEvents::CreationStateEvent;
using MenuEvents::MenuOpenEvent;

void CreationManager::Construct(WorldTextManager& textManager, AnnotationManager& annotationManager,
                                ImageManager& imageManager, VideoManager& videoManager,
                                Object3DManager& object3DManager,
                                std::shared_ptr<CreationConfig> creationConfig,
                                SceneProjectDataManager& sceneDataManager) {
  textManager_ = textManager;
  annotationManager_ = annotationManager;
  imageManager_ = imageManager;
  videoManager_ = videoManager;
  object3DManager_ = object3DManager;
  creationConfig_ = std::move(creationConfig);
  sceneDataManager_ = sceneDataManager;
}

void CreationManager::OnFirstFrame() {
  // A camera that was set before this frame stays; the main one only fills the gap.
  if (!activeCamera_) activeCamera_ = Camera::Main(GetApp());
  Marquee.SetMainCamera(Camera::Main(GetApp()));
  Marquee.RestrictedTags.insert("theWorld");

  Listen(*this, &CreationManager::OnState);
  Listen(*this, &CreationManager::OnCameraMoved);
  // The highlight must not show in the picture. Only the look changes: the selection stays, and
  // PictureEndEvent gives its objects the highlight back.
  Own(Listen<PictureEvents::PictureBeginEvent>([this](auto&) {
    for (SceneObject* object : Selection()) ResetHighlightObject(object);
  }));
  Own(Listen<PictureEvents::PictureEndEvent>([this](auto&) {
    for (SceneObject* object : Selection()) HighlightObject(*object);
  }));
  Listen(*this, &CreationManager::OnCreationType);
  Listen(*this, &CreationManager::OnLibraryObject);
  Listen(*this, &CreationManager::OnViewCamera);
  Listen(*this, &CreationManager::OnAllowSelection);
  using namespace TransformEvents;
  Listen(*this, &CreationManager::OnTransformStart<TransformMoveStartEvent>);
  Listen(*this, &CreationManager::OnTransformStart<TransformRotateStartEvent>);
  Listen(*this, &CreationManager::OnTransformStart<TransformScaleStartEvent>);
  Listen(*this, &CreationManager::OnTransformStart<TransformLiftStartEvent>);
  // The objects, which write themselves back then, were made later and hear these later.
  Listen(*this, &CreationManager::OnTransformFinish<TransformMoveFinishEvent>);
  Listen(*this, &CreationManager::OnTransformFinish<TransformRotateFinishEvent>);
  Listen(*this, &CreationManager::OnTransformFinish<TransformScaleFinishEvent>);
  Listen(*this, &CreationManager::OnTransformFinish<TransformLiftFinishEvent>);

  // When the rectangle is switched off, what is selected decides: with an anchor the editor goes
  // on to Transform, without one to Select.
  MarqueeSelection.SubscribeToChanges(*this, [this](bool isOn) {
    Raise(CreationStateEvent{isOn             ? CreationState::RectangleSelect
                             : AnchorObject() ? CreationState::Transform
                                              : CreationState::Select});
  });
  MSelectManager.Count.SubscribeToChanges(*this, [this](int) { UpdateSelectedObject(); });
}

// Empty while there is no project scene; callers have to expect that, as RecordSelection does.
std::string CreationManager::CurrentFileId() const {
  auto project = sceneDataManager_->GetProjectScene();
  return project ? project->currentSceneFileId : "";
}

// Three digits are the minimum, not the limit: 7 gives "_id007" and 1000 gives "_id1000". The
// longest int needs 15 characters with the closing zero, so 24 are enough.
std::string CreationManager::NextIdCreation() {
  char id[24];
  std::snprintf(id, sizeof id, "_id%03d", idCreation_++);
  return id;
}

void CreationManager::CancelEdit() {
  Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
  DeselectAllObject();
}

void CreationManager::ResetCamera() {
  if (!activeCamera_) return;
  activeCamera_->Owner().SetPosition(DEFAULT_CAMERA_POSITION);
  activeCamera_->Owner().SetEulerAngles(DEFAULT_CAMERA_ROTATION);
}

int CreationManager::ObjectCount() const {
  // Starting at -1 makes up for the "TextTemplate" that AddCreationManager puts among the texts:
  // with two placed objects the loop counts three, and the result is 2.
  int count = -1;  // the template that lies in one of the holders
  for (SceneObject* holder : Holders()) {
    for (SceneObject* child : holder->Children()) {
      // What was deleted everywhere is there for one more frame.
      auto* placed = child->GetComponent<CreationInstance>();
      // A child without a CreationInstance counts too, which is how the template gets in. One
      // whose list of scenes is empty doesn't.
      if (!placed || !placed->SceneOwnerFileIds.empty()) ++count;
    }
  }
  return count;
}

// ObjectCount and TouchRotateGestureEnded go through these without a check, so every manager has
// to have its holder by then.
CreationManager::Objects CreationManager::Holders() const {
  return {creationHolder.Get(), textManager_->textParent.Get(), imageManager_->imageHolder.Get(),
          videoManager_->videoHolder.Get(), annotationManager_->AnnotationParent.Get()};
}

// --- States

void CreationManager::ChangeState(CreationState state) {
  auto& annotations = *annotationManager_;
  if (state == CreationState::Preview) {
    annotations.ChangeMode(AnnotationMode::View);
    annotations.UnfadeAnnotations();
  }
  // state_ still holds the old state here, which is how the way back from playing is recognised.
  // This has to stay ahead of the assignment below.
  if (state_ == CreationState::Preview && state == CreationState::Select) {
    if (annotations.SelectedPoint) annotations.HideViewAnnotation();
    annotations.ChangeMode(AnnotationMode::None);
    annotations.FadeAnnotations();
  }
  // Comes after the annotations were dealt with, so asking for Preview a second time sets their
  // mode again but takes no second picture.
  if (state == state_) return;
  state_ = state;
  if (state == CreationState::Preview) {
    DeselectAllObject();
    sceneDataManager_->TakeNewPicture();  // playing may lead on to another scene
  }
  sceneDataManager_->isPreviewing = state == CreationState::Preview;
}

// Objects of the library come with an event of their own, once one is chosen.
void CreationManager::OnCreationType(const BuildModeEvents::ChangeCreationTypeEvent& event) {
  creationType_ = event.Type;
  if (event.Type != CreationType::Object) DeselectAllObject();
}

void CreationManager::OnLibraryObject(const BuildModeEvents::ObjectLibrarySelectedEvent& event) {
  DeselectAllObject();
  // In this state TapExecuted sends taps to TapGround, which places something instead of
  // selecting.
  Raise(CreationStateEvent{CreationState::Create});
  selectedTemplate_ = event.SelectedObject;
}

void CreationManager::RecordSelection() {
  EndPunches();
  std::string scene = CurrentFileId();
  // Nothing is recorded without an anchor or outside a project scene, as the record belongs to a
  // scene's file id.
  if (AnchorObject() && !scene.empty()) ActivityManager->RecordTransformActivity(Selection(), scene);
}

// --- Taps

void CreationManager::TapBegan(Vec2 tapPosition) {
  EndPunches();
  // The first corner of the rectangle. RotateGestureExecuting moves the opposite one, and
  // TouchRotateGestureEnded selects what lies within.
  if (state_ == CreationState::RectangleSelect) Marquee.SetDownInput(tapPosition);
  UpdateSelectedObject();  // numbers that are entered later turn it from here
}

void CreationManager::TapExecuted(Vec2 tapPosition) {
  // Who clicks twice doesn't mean what the first click has placed.
  const bool isSecondHalf = GetApp().Time().Now() - placedAt_ < doubleClick;
  // placedAt_ is set by TapGround alone, so the pause applies after placing and doesn't slow down
  // selecting.
  if (!SelectionAllowed || !activeCamera_ || isSecondHalf) return;
  Ray ray = activeCamera_->ScreenRay(tapPosition);
  switch (state_) {
    case CreationState::Select:
    case CreationState::Transform:
      return TapObject(ray);
    case CreationState::Create:
      return TapGround(ray);
    case CreationState::Annotation:
      return TapAnnotation(ray);
    default:
      return;  // the project plays, or a menu or the rectangle has the user's attention
  }
}

// A tap on a selected object goes to MultiSelectObject if MSelectManager counts any. A tap on
// nothing, or on the anchor outside of Select, clears the selection and returns to the simple
// menu. Any other object replaces the anchor. In Select, a tap on the anchor keeps it and goes
// straight on to the selection menu.
void CreationManager::TapObject(const Ray& ray) {
  SceneObject* hit = GetHitObject(ray, ObjectLayer);
  SceneObject* anchor = AnchorObject();
  if (hit && IsSelected(*hit) && MSelectManager.Count > 0) {
    MultiSelectObject(*hit);  // the others stay selected
  } else if (!hit || (hit == anchor && state_ != CreationState::Select)) {
    DeselectAllObject();
    return Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
  } else if (hit != anchor) {  // else it was just placed: selected, but without its handles
    if (anchor) DeselectAllObject();
    SelectAnchorObject(*hit);
  }
  // Asked afresh, because the steps above may have changed the anchor or left none; the local
  // variable is from before.
  if (AnchorObject()) Raise(MenuOpenEvent{MenuIds::SelectionMenu});
}

// On the thing that was tapped, else on the ground. A steep side leads to the top, in the middle; only notes
// stick to it.
std::optional<Vec3> CreationManager::FindPlace(const Ray& ray) const {
  constexpr uint32_t things = Layer::Mask(Layer::Default);
  // Compared with the upward part of the normal. As 0.5 is the cosine of 60 degrees, a face tilted
  // by less than 60 degrees from level is built on where it was tapped.
  constexpr float steep = 0.5f;
  // The ground's layer is included so that landscape in front of a thing is hit first and the
  // thing behind it isn't chosen.
  auto hit = PickRenderer(ray, things | CreationLayer);
  if (const SceneObject* thing = hit ? GetHitObject(*hit, things) : nullptr) {
    if (creationType_ == CreationType::Annotation || hit->normal.y > steep) return hit->point;
    const Bounds bounds = BoundsOf(*thing);
    const Vec3 top(bounds.Center().x, bounds.max.y, bounds.Center().z);
    // Looks down from 1 cm above the top for the real surface, which in a bowl lies below the top
    // of the bounds. For bounds from 0 to 2 the ray runs from 2.01 to 0.01. Over a hole it may
    // meet nothing, and the top of the bounds is used.
    auto middle = PickRenderer(Ray{top + Up * 0.01f, -Up}, things, bounds.Size().y);
    return middle ? middle->point : top;
  }
  // This asks the colliders and not what is drawn, since PlacementGround has a collider but
  // nothing to see. The grid applies only here; places on things stay where they were found.
  auto ground =
      GetApp().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited, {.layers = CreationLayer});
  if (!ground) return std::nullopt;
  return Snap ? SnapToGrid(ground->point) : ground->point;
}

void CreationManager::TapGround(const Ray& ray) {
  auto place = FindPlace(ray);
  if (!place) return;
  // Without a configuration objects are placed in the Mobile way.
  bool isDesktop =
      creationConfig_ && creationConfig_->CurrentCreationMode == CreationConfig::CreationMode::Desktop;
  isDesktop ? CreationDesktop(creationType_, *place) : CreationMobile(creationType_, *place);
  // Starts the pause that TapExecuted checks. A tap that found no place has returned before, so it
  // delays nothing.
  placedAt_ = GetApp().Time().Now();
  Raise(BuildModeEvents::RecordActivityEvent());
  OnPlaced.Raise();
}

void CreationManager::TapAnnotation(const Ray& ray) {
  PhysicsFilter points{.layers = Layer::Mask(Layer::Annotation)};
  if (auto hit = GetApp().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited, points)) {
    // The collider may belong to a part of the note. The body it is attached to leads to the
    // object to be selected; without a body it is the collider's own.
    RigidBody* body = hit->collider->AttachedBody();
    SelectAnchorObject(body ? body->Owner() : hit->collider->Owner());
    Raise(MenuOpenEvent{MenuIds::SelectionMenu});
  } else if (AnchorObject()) {
    // A miss keeps the selected note and moves on to Transform. There taps go to TapObject, so the
    // next miss deselects it.
    Raise(MenuOpenEvent{MenuIds::SelectionMenu});
    Raise(CreationStateEvent{CreationState::Transform});
  } else {
    DeselectAnchorObject();
    Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
  }
}

bool CreationManager::LongPressExecuted(Vec2 tapPosition) {
  // A long press only extends a selection: without an anchor, or while the camera moves, nothing
  // is looked up and the result is false.
  SceneObject* held = isCameraMoving_ || !AnchorObject() ? nullptr : FindObject(tapPosition);
  if (!held || IsSelected(*held)) return false;  // what is selected may be about to be pulled
  MultiSelectObject(*held);
  return IsSelected(*held);
}

void CreationManager::RotateGestureExecuting(Vec2 tapPosition) { Marquee.SetExecutingInput(tapPosition); }

void CreationManager::TouchRotateGestureEnded() {
  // Outside of RectangleSelect the end of a gesture just clears the rectangle and selects nothing.
  if (state_ != CreationState::RectangleSelect) return Marquee.ResetRectSelection();
  for (SceneObject* holder : Holders()) RectangularObjectSelection(*holder);
  if (AnchorObject()) {
    // Also sets off the subscription from OnFirstFrame, which chooses Transform as well, because
    // there is an anchor.
    MarqueeSelection = false;
    Raise(CreationStateEvent{CreationState::Transform});
    Raise(MenuOpenEvent{MenuIds::SelectionMenu});
  } else {
    Raise(CreationStateEvent{CreationState::RectangleSelect});  // it held nothing, or only what was selected
  }
  // Reset only now, after all holders have been compared with the rectangle.
  Marquee.ResetRectSelection();
}

}  // namespace Mokura::Editor
