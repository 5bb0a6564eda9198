/*
 * Makes a target of whatever flat thing the user frames, and keeps the project standing on it. An
 * event with the project wakes it; a press on the button takes a photo, writes it to a file, reads
 * that back in the background and gives it to the tracker. The tracker's first sighting places the
 * project, and later ones move it. `isAwake_` without `isPlaced_` means that the search is on.
 * When no sighting comes in time, the search starts again with another hint.
 */
#include "markers/flat/ImageTargetManager.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/ar/ARCamera.h"
#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/images/ReadPicture.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "engine/ui/Widgets.h"
#include "viewer/ar/ARGestures.h"

namespace Mokura::Markers {

namespace {

constexpr const char* invitation =
    "Fill the frame with something flat that has much to see: a picture, a cover, a card.";
constexpr const char* tooPlain = "There is too little to see on this. Try something with more detail.";
constexpr float distance = 0.6f;  // metres, at which the picture is taken to be
constexpr double patience = 4;    // seconds until a picture counts as too plain

}  // namespace

void ImageTargetManager::OnFirstFrame() {
  Listen(*this, &ImageTargetManager::OnContentParent);
  Listen(*this, &ImageTargetManager::OnReset);
  Listen(*this, &ImageTargetManager::OnViewMode);
  captureButton->Clicked.Subscribe(*this, [this] { SetTarget(); });
  Tracker->Found.Subscribe(*this, [this](const TrackedImage& image) { Follow(image); });
  Tracker->Moved.Subscribe(*this, [this](const TrackedImage& image) { Follow(image); });
  Tracker->Lost.Subscribe(*this, [this](const TrackedImage&) {
    // A camera that doesn't move in the world can't leave the project where it stands.
    bool staysThere = GetApp().Service<ARSession>().TracksMotion();
    // Scale zero hides it without switching it off; Follow sets the scale to 1 at the next
    // sighting.
    if (isAwake_ && !staysThere) modes->arControl->objectEdit->SetLocalScale(Vec3(0));
  });
  // Starts with the tracker off and the controls hidden, until a project arrives.
  Sleep();
}

// --- Awake and asleep

void ImageTargetManager::OnContentParent(const AREvents::SetARContentParent& event) {
  // The same event serves the other kinds of AR, so it counts only in this mode and with a project
  // in it.
  if (modes->modeAR != Viewer::ModeAR::userdefinetarget || !event.objectAR) return;
  objectAR = *event.objectAR;
  objectAR->ResetLocalPlacement();
  // Keeps the project out of sight until Place puts it down.
  objectAR->SetLocalScale(Vec3(0));
  isAwake_ = true;
  Tracker->SetEnabled(true);
  BeginSearch(invitation);
}

void ImageTargetManager::OnReset(const ScanAREvent::ResetTargetOnFlyEvent&) {
  if (isAwake_) BeginSearch(invitation);
}

void ImageTargetManager::OnViewMode(const CameraEvents::ChangeViewModeEvent& event) {
  if (event.ViewMode == int(Viewer::ARSwitch::State::ThreeD)) Sleep();
}

void ImageTargetManager::BeginSearch(const char* text) {
  // The files have to go as well as the targets: LoadTarget takes every picture in the folder, so
  // an old one would become a target again.
  pathManager->ClearTexture();
  ClearAllTarget();
  isPlaced_ = false;
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", false));
  scanUI->HideUI();
  if (scanUI->roomNote) scanUI->roomNote->SetActive(GetApp().Service<ARSession>().Room() != nullptr);
  hint->text = text;
  captureButton->interactable = true;
  floorButton->Owner().SetActive(modes->CanFindSurfaces());
  panel->SetActive(true);
  frame->Owner().SetActive(true);
}

void ImageTargetManager::Sleep() {
  // A MakeTarget that still waits would otherwise call BeginSearch when its time is up, and open
  // the panel again.
  StopAllRoutines();
  isAwake_ = isPlaced_ = false;
  imageTargets_.clear();
  Tracker->SetTargets({});
  Tracker->SetEnabled(false);
  panel->SetActive(false);
  frame->Owner().SetActive(false);
}

void ImageTargetManager::ClearAllTarget() {
  if (objectAR) {
    // Out of the content that Follow moves, so the project stays hidden until it is placed anew.
    objectAR->SetParent(nullptr);
    objectAR->SetLocalScale(Vec3(0));
  }
  Tracker->SetTargets({});
  // Each photo has the same file name, and LoadTarget passes over names that it knows. Without
  // this the next photo would never reach the tracker.
  imageTargets_.clear();
}

// --- A new target

void ImageTargetManager::SetTarget() {
  if (isAwake_ && !pathManager->isWriting) StartRoutine(MakeTarget());
}

Routine ImageTargetManager::MakeTarget() {
  auto photo = Photograph();
  // The camera may have no picture yet. The button stays usable for another try.
  if (!photo) co_return;
  captureButton->interactable = false;
  hint->text = "Hold still …";
  // A routine of its own: it ends also when the user leaves meanwhile.
  co_await EndOf(pathManager->StartRoutine(pathManager->TakePhoto(photo)));
  LoadTarget();
  double end = GetApp().Time().Now() + patience;
  // The time covers reading the file as well as finding the picture. Place ends the wait early by
  // setting `isPlaced_`.
  co_await Until([this, end] { return isPlaced_ || GetApp().Time().Now() > end; });
  if (!isPlaced_) BeginSearch(tooPlain);
}

// What the camera shows in the frame, without anything that the app draws over it.
std::shared_ptr<const Picture> ImageTargetManager::Photograph() {
  ARSnapshot snapshot = GetApp().Service<ARSession>().TakeSnapshot();
  if (snapshot.picture.IsEmpty()) return nullptr;
  Vec2 screen = GetApp().Service<Screen>().Size(), size = snapshot.lens.size;
  // The larger ratio, since the camera's picture fills the screen and is cut off where it is too
  // long. A screen of 1080 x 2400 and a picture of 1440 x 1920 give 0.75 and 1.25, so 1.25.
  float pixels = std::max(screen.x / size.x, screen.y / size.y);  // of the screen, for each of the camera's
  Rect seen = frame->ScreenArea();
  // Measured from the middle, which screen and picture share. With the 1.25 from above, a frame of
  // 750 x 750 at (165, 825) becomes a part of 600 x 600 at (420, 660).
  Vec2 corner = (seen.Min() - screen * 0.5f) / pixels + size * 0.5f, part = seen.Size() / pixels;
  // One photo can't tell how large a thing is, so the assumed distance decides: 600 pixels at a
  // focal length of 1500 make 600 / 1500 * 0.6 = 0.24 m.
  printWidth_ = part.x / snapshot.lens.focalLength.x * distance;
  // The lens as if it had taken only the part: a centre at (720, 960) moves to (300, 300), while
  // the focal length stays.
  lens_ = {part, snapshot.lens.focalLength, snapshot.lens.center - corner};
  return std::make_shared<const Picture>(
      Cropped(snapshot.picture, int(corner.x), int(corner.y), int(part.x), int(part.y)));
}

void ImageTargetManager::LoadTarget() {
  for (auto& [name, path] : pathManager->GetDirectoryName_FileDic()) {
    // The name is noted before the reading starts, so a second call meanwhile doesn't load the
    // same picture twice.
    if (!imageTargets_.insert(name).second) continue;
    RunInBackground(
        *this, [path] { return ReadPicture(path); },
        [this, name](Result<Picture> picture) {
          if (!picture) return Logger::Error("the picture to stand on: " + picture.Error());
          if (!imageTargets_.contains(name)) return;  // there was a reset meanwhile
          Tracker->AddTarget({.name = name,
                              .picture = std::make_shared<const Picture>(picture.Take()),
                              .width = printWidth_,
                              .takenWith = lens_});
        });
  }
}

// --- The project on it

Quaternion StandOnPicture(const Quaternion& picture, float photoLean, bool isUpKnown) {
  constexpr float fromAbove = 36, onPicture = 90;  // degrees; the first as in the 3D view
  Quaternion asIn3D = picture * FromEuler({-fromAbove, 0, 0});
  if (isUpKnown) {
    Vec3 front = asIn3D * Forward;
    // Only the heading is kept. Without its height, the front is level and the project stands
    // upright however the picture is tilted.
    return LookRotation({front.x, 0, front.z});
  }
  // The limit is (90 - 36) / 2 = 27 degrees: at a lean of 20 the project is seen from above, at 30
  // it stands on the picture.
  bool isNearer = photoLean > (onPicture - fromAbove) / 2;
  return isNearer ? picture * FromEuler({-onPicture, 0, 0}) : asIn3D;
}

void ImageTargetManager::Follow(const TrackedImage& image) {
  if (!isAwake_ || !modes->arControl) return;
  Viewer::ARGestures& control = *modes->arControl;
  SceneObject& content = *control.objectEdit;
  // "Place" has to be a child of the control's object, as it is used without a check.
  SceneObject& place = *control.Owner().FindChild("Place");
  ARPose pose = control.cam->GetComponent<ARCamera>()->ToWorld(image.pose);
  place.SetPosition(pose.position);
  place.SetRotation(
      StandOnPicture(pose.rotation, image.photoLean, GetApp().Service<ARSession>().TracksMotion()));
  content.SetLocalScale(Vec3(1));
  if (!isPlaced_) Place();
}

void ImageTargetManager::Place() {
  isPlaced_ = true;
  // The project becomes part of the content and follows it from here on. The reset after it clears
  // any offset it brought along.
  objectAR->SetParent(modes->arControl->objectEdit.Get(), false);
  objectAR->ResetLocalPlacement();
  panel->SetActive(false);
  frame->Owner().SetActive(false);
  Raise(AREvents::ARPlaceObjectEvent{nullptr, Zero});
  Raise(AREvents::ARFinishScanEvent());
}

// --- Its look

namespace {

// Clear of the controls: above them, or beside them where they stand at the side.
void FitFrame(UIRect& room, const UIRect& screen, const UIRect& controls) {
  constexpr float top = 72, edge = 12;
  Rect taken = controls.AreaInParent();
  // Controls whose left anchor is at 1 stand at the right side. If they start at x = 560 on a
  // screen 800 wide, the right margin is 800 - 560 + 12 = 252; controls that reach up to y = 200
  // give a bottom margin of 212.
  bool isAbove = controls.AnchorMin().x < 1;
  float right = isAbove ? edge : screen.Size().x - taken.x + edge;
  room.Fill({edge, right, top, isAbove ? taken.Max().y + edge : edge});
}

}  // namespace

ImageTargetManager& AddFlatTargets(SceneObject& safeArea, Viewer::ARSwitch& modes,
                                   Viewer::ARKitUIController& scanUI) {
  SceneObject& object = safeArea.GetScene().CreateObject("Targets on the fly");
  auto& manager = object.AddComponent<ImageTargetManager>();
  manager.pathManager = object.AddComponent<FilesManager>();
  manager.Tracker = object.AddComponent<Engine::ImageTracker>();
  manager.modes = modes;
  manager.scanUI = scanUI;

  UIRect& room = AddElement(safeArea, "Frame of the target");
  UIRect& screen = *safeArea.GetComponent<UIRect>();
  UIRect& controls = *scanUI.GetComponent<UIRect>();
  // Both sizes go into the margins, so a change of either fits the frame again.
  for (UIRect* changing : {&screen, &controls}) {
    changing->Resized.Subscribe(manager, [&] { FitFrame(room, screen, controls); });
  }
  auto& frame = AddElement(room, "TargetFrame").Fill().Owner().AddComponent<RoundedRect>();
  frame.borderWidth = 3;
  frame.radius = 18;
  frame.color = Color::White;
  frame.catchesTouches = false;
  auto& square = frame.Owner().AddComponent<AspectFitter>();
  square.mode = AspectMode::FitInParent;
  manager.frame = frame.Frame();

  VerticalLayout& panel = AddPanel(scanUI, "Picture");
  panel.Frame().Prefer({scanUI.tipsParent->GetComponent<LayoutElement>()->preferredWidth, -1});
  panel.Owner().SetSiblingIndex(0);
  panel.padding = {18, 14};
  manager.panel = panel.Owner();
  manager.hint = AddLabel(panel, invitation);
  manager.captureButton = AddButton(panel, "Place here", ButtonLook::Primary, Icon::Pin);
  Button& floor = AddButton(panel, "Stand it on the floor", ButtonLook::Quiet, Icon::Down);
  floor.Clicked.Subscribe(floor, [modes = Ref(modes)] { modes->SwitchARToSurfaces(); });
  manager.floorButton = floor;

  // This one goes among the tips of the other kinds of AR, as the way in here; the floor button
  // above is the way back.
  Button& other = AddButton(*scanUI.tipsParent, "Stand it on a picture", ButtonLook::Quiet, Icon::Picture);
  other.Clicked.Subscribe(other, [modes = Ref(modes)] { modes->SwitchARUserDefineTarget(); });
  return manager;
}

}  // namespace Mokura::Markers
