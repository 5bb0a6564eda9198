/*
 * Runs a guided lesson as one coroutine: StorySequences awaits a table of steps, and a typical
 * step shows a card, unlocks a few gestures or handles and waits in Reaches until its goal holds.
 * Closing the card only sets isClosed_, which ends that wait and then the sequence. Update works
 * beside it, holding the field of view and the selection. Init and PassData have to come first, as
 * the steps use the editor's services without asking whether they are there. Steps build on the
 * ghost, handles and axes left by the one before, so their order matters. Welcome notes the user's
 * settings, EnterRoom brings in the room, and Destroy takes both back.
 */
#include "tutorials/editor_story/SimpleBuildOnboardStory.h"

#include <cmath>

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/project/NameUtility.h"
#include "editor/CreationManager.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/selection/ComponentHolderManager.h"
#include "editor/transform/TransformTool.h"
#include "engine/device/Screen.h"
#include "engine/images/ReadPicture.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/tasks/Background.h"
#include "engine/ui/Theme.h"
#include "project/ProjectManager.h"
#include "tutorials/OnboardingManager.h"
#include "tutorials/editor_story/SkipDialog.h"
#include "ui/menus/MenuIds.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Tutorials {

namespace {

// Has to equal what GetItemID makes of the laptop's name in the room's file: FindLaptop,
// SelectLaptop and the list of allowed components all go by it.
const char* const laptopId = "11_furnitures_17_laptop-01";
constexpr float laptopGrowth = 3;  // seen from the tutorial's places, the library's laptop is a speck

// Adds no separator after saveDataPath, so that path has to end with one.
std::string LocalFile(const std::string& name) {
  return Backend::Instance().saveDataPath + "localFiles/" + name;
}

void Log(const char* step) { Analytics::LogEvent("tutorial1", {{"step", step}}); }

// The same laptop with larger looks: its own scale stays the one that the steps speak of.
void Enlarge(SceneObject& laptop) {
  // Offsets grow with the sizes, or the parts would sink into each other: one at 0.1 from the
  // middle goes to 0.3.
  for (SceneObject* part : laptop.Children()) {
    part->SetLocalPosition(part->LocalPosition() * laptopGrowth);
    part->SetLocalScale(part->LocalScale() * laptopGrowth);
  }
  // The box is measured in the laptop's own space, which the children's scale doesn't touch, so it
  // has to grow by itself to go on enclosing them.
  if (auto* box = laptop.GetComponent<BoxCollider>()) {
    box->center *= laptopGrowth;
    box->size *= laptopGrowth;
  }
}

}  // namespace

// --- For the OnboardingManager

void SimpleBuildOnboardStory::Init(OnboardingManager& manager) {
  // Has to be set first, since the next line starts the routine through it. The icons load beside
  // the story; ZoomOut is the first step whose card takes one.
  manager_ = manager;
  loading_ = manager_->StartRoutine(LoadIcons());
}

Routine SimpleBuildOnboardStory::LoadIcons() {
  using Story = SimpleBuildOnboardStory;
  // Pairs a file with the member that receives its sprite, so that one loop serves all four.
  struct Icon {
    const char* file;
    SpritePtr Story::*place;
  };
  static constexpr Icon icons[] = {{"pan_icon.png", &Story::panIcon_},
                                   {"tap_icon.png", &Story::tapIcon_},
                                   {"pinch_icon.png", &Story::pinchIcon_},
                                   {"lift_icon.png", &Story::liftIcon_}};
  for (const Icon& icon : icons) {
    std::string file = LocalFile(icon.file);
    // The job holds its own copy of the path and touches no member; the sprite is only made after
    // the wait, back in the routine.
    Result<Picture> picture = co_await InBackground([file] { return ReadPicture(file); });
    // A picture that can't be read leaves its icon null, and the loop goes on with the next.
    if (picture) this->*icon.place = MakeSprite(std::make_shared<Texture>(std::move(*picture), file));
  }
}

void SimpleBuildOnboardStory::PassData(std::string_view key, Component& value) {
  // The cast goes to whatever type the Ref holds, so a component of another type under a known key
  // leaves that Ref null. Unknown keys are ignored.
  auto take = [&value](auto& service) { service = dynamic_cast<decltype(service.Get())>(&value); };
  if (key == "PROJECT_MANAGER") take(projectManager_);
  if (key == "CREATION_MANAGER") take(creationManager_);
  if (key == "TRANSFORM_TOOL") take(transformTool_);
  if (key == "GESTURES_MANAGER") take(gesturesManager_);
  if (key == "COMPONENT_HOLDER_MANAGER") take(componentHolderManager_);
}

void SimpleBuildOnboardStory::Update() {
  // Before EnterRoom the camera and the selection are still the user's. Destroy clears the flag
  // before it restores the field of view, or the next frame would overwrite it.
  if (!hasRoom_) return;
  UpdateFieldOfView();
  // A tap elsewhere may drop the selection, while the handles and several goals need it; it is
  // back with the next update.
  if (keepsSelection_ && laptop_ && !Selected()) creationManager_->SelectAnchorObject(*laptop_);
}

Routine SimpleBuildOnboardStory::StorySequences() {
  using Story = SimpleBuildOnboardStory;
  // Without a name a stage isn't logged, as with the first two.
  struct Stage {
    Step step;
    const char* name;  // of what has been done with it, for the analytics
  };
  static constexpr Stage stages[] = {{&Story::Welcome, nullptr},
                                     {&Story::EnterRoom, nullptr},
                                     {&Story::ExplainMission, "introduction"},
                                     {&Story::ZoomOut, "zoom"},
                                     {&Story::LookAround, "swipe"},
                                     {&Story::PanView, "pan"},
                                     {&Story::SelectLaptop, "selectObject"},
                                     {&Story::LiftLaptop, "lift"},
                                     {&Story::MoveLaptop, "move"},
                                     {&Story::TurnUpright, "rotate1"},
                                     {&Story::LookFromAbove, "moveCameraToTop"},
                                     {&Story::TurnToChair, "rotate2"},
                                     {&Story::EnlargeLaptop, "scale"},
                                     {&Story::Finish, "finish"}};
  for (const Stage& stage : stages) {
    co_await (this->*stage.step)();
    // Asked before isClosed_: EnterRoom has already told the user with a popup, so no rejection
    // follows.
    if (isBroken_) co_return;
    // Also catches a card closed during the pause after a goal. The stage is then not logged,
    // though its goal was reached.
    if (isClosed_) {
      manager_->StartRoutine(RejectSequences());
      co_return;
    }
    if (stage.name) Log(stage.name);
  }
}

// --- The steps

Routine SimpleBuildOnboardStory::Welcome() {
  Raise(MenuEvents::HideMenu{});
  Raise(BuildModeEvents::DisableInputEvent{});
  creationManager_->DeselectAllObject();
  Raise(MenuEvents::MenuCloseEvent{MenuIds::ProjectMenu});
  Camera& camera = *creationManager_->GetCurrentCamera();
  // Has to be noted before the lines below change snapping, outline and gesture; otherwise Destroy
  // would bring back the tutorial's values as the user's.
  former_ = {CameraObject().Position(),
             CameraObject().EulerAngles(),
             camera.fieldOfView,
             creationManager_->Snap,
             gesturesManager_->transformGesture,
             creationManager_->highlightMaterial->GetColor("_OutlineColor")};
  creationManager_->Snap = false;  // goals lie between its steps
  creationManager_->highlightMaterial->SetColor("_OutlineColor", CurrentTheme().accent);  // unlike the goals'
  gesturesManager_->transformGesture = false;

  PopupButton later("LATER", ParseHtmlColor("#03286BFF").value_or(Color::Black), Color::White);
  PopupButton start("LET’S START");
  ShowCard({.title = "Welcome to the Simple Editor! Let's get started with the basics.",
            .message = "Don't worry, you can quit this tutorial anytime you want.",
            .style = TutorialCard::Style::Announcement,
            .height = 185,
            .buttons = {later, start}});
  co_await Reaches([later, start] { return later.Clicked() || start.Clicked(); });
  // Or-ed in, because closing the card has set the flag already and a plain assignment would clear
  // it again.
  isClosed_ |= later.Clicked();
}

Routine SimpleBuildOnboardStory::EnterRoom() {
  Raise(MenuEvents::MenuCloseEvent{MenuIds::ProjectMenu});
  componentHolderManager_->EncapsulateCreation();
  creationManager_->ActivityManager->IsRecordingActivity = false;
  // Set before the load, so that a Destroy in the middle of it also clears what has arrived by
  // then.
  hasRoom_ = true;
  co_await EndOf(projectManager_->LoadLocalData(LocalFile("sbuildTutorialData.pmok")));
  // The later steps dereference laptop_ unasked, so a room without it must end the story here.
  isBroken_ = !FindLaptop();
  if (isBroken_) {
    WidgetProxy::Root().ShowPopup("The tutorial's room can't be opened.", {PopupButton("OK")});
  }
}

// Takes the first active match and enlarges it on the spot. A second call would enlarge the same
// laptop again, to nine times its size.
bool SimpleBuildOnboardStory::FindLaptop() {
  for (SceneObject* object : componentHolderManager_->GetObjectsInHolder()) {
    if (!object->IsActiveSelf() || NameUtility::GetItemID(object->Name()) != laptopId) continue;
    Enlarge(*object);
    laptop_ = object;
    return true;
  }
  return false;
}

Routine SimpleBuildOnboardStory::ExplainMission() {
  creationManager_->AllowedComponentNames = {laptopId};
  transformTool_->SetGlobalGizmoActive(false);
  Allow(CameraGestures{});
  CameraObject().SetPosition({1.078f, 1.397f, 0.123f});
  // -450 is a full turn beyond -90, so the camera looks the same way as with -90.
  CameraObject().SetRotation(FromEuler({18.008f, -450, 0}));
  PopupButton next("Next");
  ShowCard({.title = "MISSION",
            .message = "Alright! We're going to put a misplaced laptop into the right place, on top of this "
                       "table.",
            .height = 156.8f,
            .buttons = {next}});
  co_await Reaches([next] { return next.Clicked(); });
}

Routine SimpleBuildOnboardStory::ZoomOut() {
  Allow(CameraGestures{.zoom = true});
  marks_.ShowZoomOutMark();
  ShowCard({.title = "ZOOM",
            .message = "Can't find the laptop? Let's try to zoom out your view by pinching your screen.",
            .withMouse = "Mouse: turn the wheel towards you.",
            .icon = pinchIcon_});
  const Vec3 target(7.6f, 3.5f, 0.123f);
  // Taken once, before the user zooms. The goal is reached when the camera crosses the plane
  // through the target at right angles to this way. At the start the product is about 47; at (8,
  // 3.6, 0.123), just beyond the target, it is about -2.8. So a fast pinch that jumps past the one
  // metre around the target still counts.
  Vec3 way = CameraObject().Position() - target;  // back to where it begins
  bool isReached = co_await Reaches([this, target, way] {
    return glm::dot(CameraObject().Position() - target, way) < 0 || DistanceOfCamera(target) < 1;
  });
  if (!isReached) co_return;
  Allow(CameraGestures{.orbit = true});
  // PosHit fits the places of the camera: the target here and the one of LookAround are both 3.5
  // high and about 6.9 from it on the ground. A turn around it that keeps height and distance thus
  // leads from one to the other; move one of the three and the others have to follow.
  gesturesManager_->CameraOverrider = {.IsOverriding = true,
                                       .PosHit = {0.699f, 1.215f, 0.255f},
                                       .RotateAroundX = false,
                                       .AllowFocusToAnchor = false};
  marks_.HideGestureMark();
  GlideCamera(target);
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::LookAround() {
  marks_.ShowSwipeMark(true);
  ShowCard({.title = "ROTATE VIEW",
            .message = "Still can't see it? Swipe your screen with one finger to turn around.",
            .withMouse = "Mouse: drag beside the furniture.",
            .icon = tapIcon_});
  const Vec3 target(0.547f, 3.5f, -6.645f);
  // Who has gone past it, or round the other way, is shown the short way.
  bool isReached = co_await Reaches([this, target, wasToRight = true]() mutable {
    // Folds the angle into -180 to 180: 350 becomes -10, so the mark points right, while 10 makes
    // it point left. The lesson starts at -90, which agrees with the mark shown first.
    bool isToRight = std::remainder(CameraObject().EulerAngles().y, 360.0f) <= 0;
    // Only a change of side shows the mark anew; the goal is asked again and again, and would
    // otherwise restart it each time.
    if (std::exchange(wasToRight, isToRight) != isToRight) marks_.ShowSwipeMark(isToRight);
    return DistanceOfCamera(target) < 2;
  });
  if (!isReached) co_return;
  marks_.HideGestureMark();
  // Locked before the glide, so that a finger still on the screen doesn't pull against it.
  Allow(CameraGestures{});
  // The goal allows two metres of error and says nothing of the angle, so the glide sets the
  // direction as well.
  GlideCamera(target, true);
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::PanView() {
  marks_.ShowPanMark();
  Allow(CameraGestures{.pan = true});
  auto& overrider = gesturesManager_->CameraOverrider;
  // The target differs from the last one only in x, by about 1.28, so sideways panning is enough
  // to reach it.
  overrider.PanX = true;
  overrider.PanY = false;
  ShowCard({.title = "PAN VIEW",
            .message =
                "Great job! You found it. You know, you can also pan your screen to get better view by "
                "swiping your screen with two fingers. Try it!",
            .withMouse = "Mouse: drag with the right button.",
            .icon = panIcon_});
  const Vec3 target(-0.73f, 3.5f, -6.645f);
  if (!co_await Reaches([this, target] { return DistanceOfCamera(target) < 0.5f; })) co_return;
  Allow(CameraGestures{});
  // The card's own call, not the story's ShowDone: the pause of a second comes at the end, after
  // the fingers are up.
  TutorialCard::ShowDone();
  marks_.HideGestureMark();
  GlideCamera(target);
  // The fingers may still be down: what comes next is a tap.
  auto areFingersUp = [this] {
    GestureState state = gesturesManager_->panGesture->State();
    return state != GestureState::Began && state != GestureState::Executing;
  };
  if (!co_await Reaches(areFingersUp)) co_return;
  Allow(CameraGestures{.zoom = true, .orbit = true, .pan = true});
  // Stays so until LookFromAbove turns both on again.
  overrider.RotateAroundX = overrider.RotateAroundY = false;
  Allow(Handles{});
  co_await Seconds(1);
}

Routine SimpleBuildOnboardStory::SelectLaptop() {
  marks_.ShowWorldArrow(laptop_->Position());
  ShowCard({.title = "PAN VIEW", .message = "Okay, back to our mission! Now tap on the laptop."});
  bool isSelected = co_await Reaches([this] {
    // Selects by hand where the editor's own tap doesn't; either way the goal below looks only at
    // what is selected.
    if (IsLaptopTapped()) creationManager_->SelectAnchorObject(*laptop_);
    return Selected() && NameUtility::GetItemID(Selected()->Name()) == laptopId;
  });
  if (!isSelected) co_return;
  GlideCamera({0, 3.5f, -6.64f});
  // Only now, as before this Update would select the laptop by itself and the step would be over
  // without a tap.
  keepsSelection_ = true;
  marks_.HideWorldArrow();
  co_await ShowDone();
}

// It lies there like a tent: who taps into its opening means it, too.
bool SimpleBuildOnboardStory::IsLaptopTapped() const {
  const TapGesture& tap = *gesturesManager_->tapGesture;
  // The gesture is asked for the moment at which it ends; while it is still possible or has
  // failed, nothing is tapped.
  if (tap.State() != GestureState::Ended) return false;
  Ray ray = creationManager_->GetCurrentCamera()->ScreenRay(tap.StartFocus());
  auto hit = manager_->GetApp().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited,
                                                             {.layers = Layer::Mask(laptop_->GetLayer())});
  // Other objects can share the laptop's layer, so what was hit must belong to it.
  return hit && hit->collider->Owner().IsChildOf(*laptop_);
}

namespace {

// Where the laptop belongs, and how it lies on the way there.
constexpr Vec3 onTable{1.387f, 1.132f, 0.033f}, upsideDown{35, 270, 180}, atChair{0, -39.12f, 0};
// The ghost's scale up to TurnToChair; EnlargeLaptop then asks for 1.
constexpr Vec3 small(0.58f);

}  // namespace

// Who lets go nearly there sees no difference: that counts, too.
bool SimpleBuildOnboardStory::Faces(Vec3 direction) const {
  // The product of two unit vectors is the cosine of the angle between them, so direction must
  // have length 1. At 10 degrees off it is about 0.985: too little while the handle is held,
  // enough once it is let go.
  constexpr float sixDegrees = 0.995f, seventeenDegrees = 0.955f;  // their cosines
  float enough = transformTool_->IsTransforming ? sixDegrees : seventeenDegrees;
  return laptop_ && glm::dot(laptop_->ForwardDirection(), direction) >= enough;
}

// A quick hand goes beyond it.
bool SimpleBuildOnboardStory::IsAsLargeAs(float scale) const {
  // For a scale of 1, more than 0.94 is needed during the drag and more than 0.85 after it. Only x
  // is compared, and there is no upper limit, so 1.3 passes as well.
  float missing = transformTool_->IsTransforming ? 0.06f : 0.15f;
  return Selected() && Selected()->LocalScale().x > scale - missing;
}

Routine SimpleBuildOnboardStory::LiftLaptop() {
  ShowTarget({{-1.698f, onTable.y, 0.033f}, upsideDown, small});
  Allow(Handles{.lift = true});
  gesturesManager_->RotateCameraEnabled = false;
  ShowCard({.title = "LIFT OBJECT",
            .message = "Lift the object by dragging the topmost button.",
            .icon = liftIcon_});
  // Only the height counts, whatever x and z are: with the table at 1.132, the step ends once the
  // laptop is above 0.632.
  bool isHigh = co_await Reaches(
      [this] { return Selected() && std::abs(Selected()->Position().y - onTable.y) < 0.5f; });
  if (!isHigh) co_return;
  // Takes the handle out of the hand before the place is read; a drag that went on would fight the
  // glide.
  Allow(Handles{});
  gesturesManager_->RotateCameraEnabled = true;
  Vec3 place = Selected()->Position();
  Settle(Tween::Position(*Selected(), {place.x, onTable.y, place.z}, 0.2f));
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::MoveLaptop() {
  GlideCamera({-0.0614f, 3.5f, -6.643f}, true);
  Allow(Handles{.move = true});
  ShowTarget({onTable, upsideDown, small});
  ShowCard({.title = "MOVE OBJECT",
            .message = "Now move the laptop to that space on the table. Simply drag it to the marked area."});
  bool isThere = co_await Reaches(
      [this] { return Selected() && glm::distance(Selected()->Position(), onTable) < 0.5f; });
  if (!isThere) co_return;
  // TurnUpright doesn't allow any handles itself and relies on this one.
  Allow(Handles{.rotate = true});
  Settle(Tween::Position(*Selected(), onTable, 0.5f));
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::TurnUpright() {
  auto& axes = Gizmo().EnabledAxisSetting;
  axes.SetAll(false);
  // Leaves one axis to turn about, in both directions, so the laptop can't be tipped over some
  // other way.
  axes.ZAxis = axes.ZReverseAxis = true;
  ShowTarget({onTable, {0, 90, 0}, small});
  Gizmo().SetRotateButtonAlpha(1);
  ShowCard({.title = "ROTATE",
            .message = "Perfect! Just a little more steps to fix that upside-down laptop. Drag the rotate "
                       "button to adjust the position."});
  bool isUpright = co_await Reaches([this] { return Faces(Right); });
  // Before the check, so that the button is dimmed again when the card was closed, too.
  Gizmo().SetRotateButtonAlpha(0.5f);
  if (!isUpright) co_return;
  Allow(Handles{});
  // Only x comes from the ghost, y and z stay as the user left them. It has to be read before the
  // ghost is destroyed below.
  Vec3 angles = laptop_->LocalEulerAngles();
  angles.x = marks_.Ghost()->LocalEulerAngles().x;
  Settle(Tween::LocalRotation(*laptop_, angles, 0.5f));
  marks_.DestroyTargetGhost();
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::LookFromAbove() {
  marks_.ShowCameraTopMark();
  Allow(Handles{});
  auto& overrider = gesturesManager_->CameraOverrider;
  overrider.IsOverriding = true;
  overrider.RotateAroundX = overrider.RotateAroundY = overrider.PanX = overrider.PanY = true;
  Gizmo().EnabledAxisSetting.SetAll(false);
  Gizmo().EnabledAxisSetting.YAxis = true;
  ShowTarget({onTable, atChair, small});
  ShowCard({.title = "ROTATE",
            .message = "Alright! Now swipe down with one finger to see the laptop from above.",
            .withMouse = "Mouse: drag down beside the furniture."});
  // Asks the gizmo and not the camera's angle: the step is over as soon as the axis that
  // TurnToChair needs is the current one, from either end.
  bool isAbove = co_await Reaches(
      [this] { return Gizmo().CurrentAxis == Axis::Y || Gizmo().CurrentAxis == Axis::Yreverse; });
  if (!isAbove) co_return;
  marks_.HideGestureMark();
  // Stays on for TurnToChair, which only waits for the turn.
  Allow(Handles{.rotate = true});
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::TurnToChair() {
  ShowCard({.title = "ROTATE", .message = "Rotate the laptop once again so it faces the chair."});
  // Compares with the ghost that LookFromAbove put up, so that one must not be destroyed in
  // between.
  bool isTurned = co_await Reaches([this] { return Faces(marks_.Ghost()->ForwardDirection()); });
  if (!isTurned) co_return;
  Allow(Handles{});
  Settle(Tween::LocalRotation(*laptop_, marks_.Ghost()->LocalEulerAngles(), 0.5f));
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::EnlargeLaptop() {
  Allow(Handles{.scale = true});
  Gizmo().EnabledAxisSetting.SetAll(true);
  ShowTarget({onTable, atChair, Vec3(1)});
  ShowCard(
      {.title = "SCALE", .message = "Almost done! Drag the resize button outside to enlarge the laptop."});
  bool isFilled = co_await Reaches([this] { return IsAsLargeAs(1); });
  if (!isFilled) co_return;
  // Not Allow, as in the other steps: the drag ends, but the scale handle stays until Finish shows
  // them all.
  LetGo();
  Settle(Tween::LocalScale(*laptop_, Vec3(1), 0.5f));
  marks_.DestroyTargetGhost();
  co_await ShowDone();
}

Routine SimpleBuildOnboardStory::Finish() {
  // From here on the user may select something else or nothing.
  keepsSelection_ = false;
  Allow(Handles{true, true, true, true});
  PopupButton done("DONE");
  ShowCard({.message = "Congratulations! You've finished our Simple Editor tutorial. Time to show off your "
                       "new acquired skills!",
            .height = 185,
            .buttons = {done}});
  // A closed card ends the wait as well, but then the menu stays shut and StorySequences rejects
  // the story.
  if (co_await Reaches([done] { return done.Clicked(); })) {
    Raise(MenuEvents::MenuOpenEvent{MenuIds::SimpleBuildMenu});
  }
}

// --- What they are made of

void SimpleBuildOnboardStory::ShowCard(const TutorialCard::Text& text) {
  // Nothing is torn down here: the step that waits finds the flag at its next look and returns by
  // itself.
  TutorialCard::Show(text, [this] { isClosed_ = true; });
}

// isClosed_ is asked first, so a goal isn't evaluated any more once the card is closed. The
// pointer lets await_resume read the flag at the moment of resuming; a goal reached just as the
// card closes therefore counts as not reached.
SimpleBuildOnboardStory::GoalWait SimpleBuildOnboardStory::Reaches(std::function<bool()> goal) {
  return {Until([this, goal = std::move(goal)] { return isClosed_ || goal(); }), &isClosed_};
}

Routine SimpleBuildOnboardStory::ShowDone() {
  TutorialCard::ShowDone();
  co_await Seconds(1);
}

void SimpleBuildOnboardStory::Allow(CameraGestures gestures) {
  gesturesManager_->ZoomCameraEnabled = gestures.zoom;
  gesturesManager_->RotateCameraEnabled = gestures.orbit;
  gesturesManager_->PanCameraEnabled = gestures.pan;
}

void SimpleBuildOnboardStory::Allow(Handles handles) {
  // Comes before the switches, so that no drag outlives the handle it began on.
  LetGo();
  Gizmo().SetScaleGizmoEnabled(handles.scale);
  Gizmo().SetLiftGizmoEnabled(handles.lift);
  Gizmo().SetGlobalRotateGizmoEnabled(handles.rotate);
  Gizmo().SetMovementGizmoEnabled(handles.move);
}

void SimpleBuildOnboardStory::LetGo() {
  if (!transformTool_->IsTransforming) return;
  // Off and on again breaks off the gestures in progress. Without a drag the method returns above,
  // since this would also cut short a camera gesture.
  gesturesManager_->SetEnabled(false);
  gesturesManager_->SetEnabled(true);
}

SceneObject& SimpleBuildOnboardStory::CameraObject() const {
  return creationManager_->GetCurrentCamera()->Owner();
}

void SimpleBuildOnboardStory::GlideCamera(Vec3 place, bool looksAhead) {
  constexpr float seconds = 0.5f;
  SceneObject& camera = CameraObject();
  // Lasts as long as the move below, whose events thus cover the turn, too.
  if (looksAhead) Tween::LocalRotation(camera, {18, -0.16f, 0}, seconds);
  Tween::Position(camera, place, seconds)
      .OnUpdate([] { Raise(CameraEvents::CameraMovedEvent{true}); })
      .OnComplete([] { Raise(CameraEvents::CameraMovedEvent{false}); });
}

// So that 5.2 m are seen at a distance of 7 m, however the screen is shaped.
void SimpleBuildOnboardStory::UpdateFieldOfView() {
  Vec2 screen = manager_->GetApp().Service<Screen>().Size();
  // Half the width over the distance is the tangent of half the horizontal angle; height over
  // width makes it the vertical one. At 1080 x 1920 that is 0.371 * 1.778 = 0.66, so about 67
  // degrees. At 1920 x 1080 it would be about 24, and the limit raises it to 40, which shows more
  // than the 5.2 m.
  float degrees = 2 * ToDegrees(std::atan(5.2f / 7 / 2 * screen.y / screen.x));
  creationManager_->GetCurrentCamera()->fieldOfView = std::clamp(degrees, 40.0f, 80.0f);
}

Editor::GizmoController& SimpleBuildOnboardStory::Gizmo() const { return *transformTool_->globalGizmo; }

SceneObject* SimpleBuildOnboardStory::Selected() const { return creationManager_->AnchorObject(); }

void SimpleBuildOnboardStory::Settle(Tween glide) {
  // Holds its own Ref instead of this, because the glide may end after the story has; the Ref is
  // asked again at that time.
  glide.OnComplete([manager = creationManager_] {
    if (manager) manager->UpdateSelectedObject();
  });
}

// --- The way back

void SimpleBuildOnboardStory::Destroy() {
  // First, as the routine writes into members of this story.
  loading_.Stop();
  TutorialCard::Hide();
  marks_.Clear();
  // Before the check below, so that menu and input come back even when parts of the editor are
  // gone.
  Raise(MenuEvents::UnhideMenu{});
  Raise(BuildModeEvents::EnableInputEvent{});
  bool isEditorThere = creationManager_ && gesturesManager_ && transformTool_ && componentHolderManager_;
  if (!isEditorThere) return;  // it is being left
  // Has to precede the deselection, or Update could select the laptop again.
  keepsSelection_ = false;
  creationManager_->AllowedComponentNames.clear();
  creationManager_->DeselectAllObject();
  creationManager_->Snap = former_.snap;
  creationManager_->highlightMaterial->SetColor("_OutlineColor", former_.outline);
  gesturesManager_->transformGesture = former_.transformGesture;
  Allow(CameraGestures{true, true, true});
  gesturesManager_->CameraOverrider = {};
  Allow(Handles{true, true, true, true});
  Gizmo().EnabledAxisSetting.SetAll(true);
  // Clears only what EnterRoom brought in: a story left at the welcome card has no room, and the
  // holder would still have the user's objects. For the same reason it comes before
  // DecapsulateCreation.
  if (std::exchange(hasRoom_, false)) componentHolderManager_->ClearCreationHolder();
  componentHolderManager_->DecapsulateCreation();
  // Only after the room is cleared, so that its removal isn't recorded as something the user did.
  creationManager_->ActivityManager->IsRecordingActivity = true;
  if (Camera* camera = creationManager_->GetCurrentCamera()) {
    // A glide still under way would otherwise go on moving the camera away from the place restored
    // here.
    Tween::KillAllOf(camera->Owner());
    camera->Owner().SetPosition(former_.cameraPosition);
    camera->Owner().SetRotation(FromEuler(former_.cameraRotation));
    camera->fieldOfView = former_.fieldOfView;
  }
  // Comes after Allow and the axes, which set up the gizmo's parts; with nothing selected, the
  // whole of it is then put away.
  transformTool_->SetGlobalGizmoActive(false);
}

}  // namespace Mokura::Tutorials
