/*
 * Runs annotations in a small world with a camera, a holder object and one AnnotationManager.
 * Record and Line put records into scene 1, and Load then has the manager turn them into points,
 * so records come first. After that the tests move the camera, raise events or change scenes, and
 * let the app run before they look, because sizes, fades and pins are brought up to date as time
 * passes.
 */
#include "engine/device/Screen.h"
#include "engine/ui/Widgets.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/annotations/AnnotationController.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/annotations/AnnotationPanel.h"
#include "scene_objects/annotations/Billboard.h"
#include "scene_objects/annotations/LineAnnotationController.h"
#include "support/PlainAnnotationMenu.h"
#include "ui/menus/BackKey.h"

namespace Mokura {

namespace {

class AnnotationTest : public PlacedWorld {
 protected:
  AnnotationTest() {
    RegisterSceneObjectTemplates(app);
    camera = app.CreateObject("Camera").AddComponent<Camera>();
    camera->Owner().SetTag("MainCamera");
    camera->Owner().SetPosition({0, 0, -10});
    SceneObject& holder = app.CreateObject("holder");
    manager = holder.AddComponent<AnnotationManager>([&](auto& made) { made.AnnotationParent = holder; });
    // Code that asks the app for an AnnotationManager gets this one, with its points and its
    // selection.
    app.Bindings().Bind<AnnotationManager>().ToInstance(*manager);
  }

  // Tests go on changing the returned record after it has been stored, and rely on the scene's
  // data sharing it. Such changes have to be made before Load.
  std::shared_ptr<AnnotationData> Record(const std::string& uid, const std::string& label = "") {
    auto record = NewRecord<AnnotationData>(uid, "1");
    record->label = label;
    record->text = "text of " + uid;
    Scene(1)->SceneData->SetAnnotationData(record);
    return record;
  }
  std::shared_ptr<AnnotationData> Line(const std::string& uid) {
    auto record = Record(uid);
    record->type = "LINE";
    record->title = "A title of 21 letters";
    record->direction = 135;
    return record;
  }
  std::vector<AnnotationPoint*> Load() {
    manager->LoadData(Scene(1)->SceneData->annotationData, true, Scene(1));
    std::vector<AnnotationPoint*> points;
    for (auto& point : manager->Annotations) points.push_back(point.Get());
    return points;
  }
  SceneObject& Object3D(const std::string& uid) {
    SceneObject& object = app.CreateObject(uid);
    object.AddComponent<ComponentMetaData>().metaData.uid = uid;
    return object;
  }

  Ref<Camera> camera;
  Ref<AnnotationManager> manager;
};

}  // namespace

TEST_F(AnnotationTest, NewPointsGetTheLowestFreeNumber) {
  Record("a", "1");
  Record("b", "3");
  Record("c", "3");
  Record("d");
  auto points = Load();
  // The labels 1, 3 and 3 are taken, so the point without a label gets 2 and the next new one gets
  // 4.
  EXPECT_EQ(points[3]->Number(), "2");
  EXPECT_EQ(manager->Create({.SceneFileId = "1"}).Number(), "4");
  EXPECT_EQ(manager->SelectedPoint->Renderer->Owner().GetLayer(), Layer::Annotation);
  // Create has selected the new point, which has the number 4 itself. A point's own number counts
  // as available to it, while 3 belongs to others.
  EXPECT_TRUE(manager->IsLabelAvailable("4"));
  EXPECT_FALSE(manager->IsLabelAvailable("3"));

  // One of the two points numbered 3 goes. The other still holds the number, so 1 to 4 stay taken
  // and the next is 5.
  manager->SelectedPoint = points[1];
  manager->DeleteAnnotation();
  EXPECT_EQ(manager->Mode(), AnnotationMode::Add);
  EXPECT_EQ(manager->Create({}).Number(), "5") << "another point has that number too";
  manager->ClearData();
  EXPECT_EQ(manager->Create({}).Number(), "1");
}

TEST_F(AnnotationTest, PointsArePaleUnlessAnnotationsAreTheMatterAtHand) {
  Record("a")->nativeColor = Color::Red;
  Record("b");
  auto points = Load();
  app.Step(0.02f);
  // The material is fetched afresh at each call, because a change of mode may give the renderer
  // another one.
  auto texture = [&] { return points[0]->Renderer->GetMaterial()->MainTexture(); };
  auto pale = texture();
  EXPECT_EQ(pale, manager->MaterialData->DefaultTransparentMat->MainTexture());
  Raise(BuildModeEvents::PlayModeEvent(true));
  EXPECT_NE(texture(), pale);
  EXPECT_EQ(points[0]->Renderer->GetMaterial()->GetColor(), Color::Red);
  EXPECT_EQ(points[1]->Renderer->GetMaterial()->GetColor(), ParseAnnotationColor(AnnotationColor::LightBlue));
  Raise(BuildModeEvents::PlayModeEvent(false));
  EXPECT_EQ(texture(), pale);
}

TEST_F(AnnotationTest, APointKeepsItsSizeOnTheScreenAndItsRecordKeepsWhatItSays) {
  Record("a")->rotation = {"0", "90", "0"};
  SceneObject& point = Load()[0]->Owner();
  app.Run(1);
  // Measures from the point's position to a spot one world scale to its right, in viewport units.
  // The result therefore shrinks with distance unless the scale grows along with it.
  auto sizeOnScreen = [&] {
    Vec3 left = camera->WorldToViewport(point.Position());
    return camera->WorldToViewport(point.Position() + point.RightDirection() * point.WorldScale().x).x -
           left.x;
  };
  float near = sizeOnScreen();
  EXPECT_GT(near, 0);
  // The camera goes from 10 to 40 units away, so the point has to become about four times as large
  // in the world.
  camera->Owner().SetPosition({0, 0, -40});
  app.Run(2);
  EXPECT_NEAR(sizeOnScreen(), near, near * 0.02f);
  // A parent at a tenth of its size must be made up for by a local scale about ten times as large.
  manager->AnnotationParent->SetLocalScale(Vec3(0.1f));
  app.Run(2);
  EXPECT_NEAR(sizeOnScreen(), near, near * 0.02f);

  camera->Owner().SetEulerAngles({0, 30, 0});
  app.Run(0.1);
  EXPECT_NEAR(point.EulerAngles().y, 30, 0.01f);
  // The live point is now turned to 30 degrees and scaled for the camera, but the saved record
  // must keep the user's 90 degrees and scale of 1.
  Raise(TransformEvents::TransformMoveFinishEvent());
  auto written = Scene(1)->SceneData->annotationData.Find("a");
  EXPECT_EQ(written->rotation.y, "90");
  EXPECT_EQ(written->scale.x, "1");
}

TEST_F(AnnotationTest, APointFacesTheCameraOnceItsProjectHasAPlaceInTheRoom) {
  Record("a");
  SceneObject& point = Load()[0]->Owner();
  app.Run(0.1);
  Raise(CameraEvents::ChangeViewModeEvent{0});
  for (float turn : {180, 60, 300}) {
    app.Run(0.1);
    manager->AnnotationParent->SetEulerAngles({0, turn, 0});
    Raise(AREvents::ARPlaceObjectEvent(nullptr, Zero));
    app.Step(0.02f);
    // The camera has not been turned and looks along Forward, so a point that faces it has the
    // same forward direction, however its parent is turned. One step after the event has to be
    // enough.
    EXPECT_LT(AngleBetween(point.ForwardDirection(), Forward), 1) << turn;
  }
}

TEST_F(AnnotationTest, APinnedPointFollowsItsBone) {
  // Two objects share the uid "model", and the wrong one is made first, so FindBone has to tell
  // them apart by project.
  SceneObject& other = Object3D("model");
  other.AddComponent<CreationInstanceAnnotation>().ProjectId = "another project";
  SceneObject& object = Object3D("model");
  object.AddComponent<CreationInstanceAnnotation>().ProjectId = "p";
  SceneObject& body = app.CreateObject("body", &object);
  // This deeper "hand" would be met first by a search that follows each branch to its end. The one
  // directly below the object must win.
  app.CreateObject("hand", &body);
  SceneObject& hand = app.CreateObject("hand", &object);
  hand.SetPosition({5, 0, 0});
  EXPECT_EQ(AnnotationManager::FindBone("model", "hand", "p"), &hand);
  EXPECT_EQ(AnnotationManager::FindBone("model", "", "p"), &object);
  EXPECT_EQ(AnnotationManager::FindBone("model", "foot", "p"), nullptr);

  Record("a")->target = {"model", "hand", {1, 2, 3}};
  SceneObject& point = Load()[0]->Owner();
  app.Run(1);
  // The offset (1, 2, 3) is applied with x and z negated: the hand at (5, 0, 0) gives (5 - 1, 0 +
  // 2, 0 - 3).
  EXPECT_EQ(point.Position(), Vec3(4, 2, -3));
  hand.SetPosition({6, 0, 0});
  app.Step(0.02f);
  EXPECT_EQ(point.Position(), Vec3(5, 2, -3));
  // While the pinned object is inactive, the point stays where it was last, although the bone
  // moves on.
  object.SetActive(false);
  hand.SetPosition({9, 0, 0});
  app.Step(0.02f);
  EXPECT_EQ(point.Position(), Vec3(5, 2, -3));
}

TEST_F(AnnotationTest, OneLineAnnotationIsOpenAtATime) {
  Line("a");
  Line("b");
  Line("c")->text = "";
  auto points = Load();
  auto& a = *points[0]->Line();
  auto& b = *points[1]->Line();
  auto& c = *points[2]->Line();
  // Fading takes time, so this lets 0.3 seconds pass before it reads the opacity of both
  // annotations.
  auto alphas = [&] {
    app.Run(0.3);
    return std::vector{a.canvasGroupLineAnnotation->alpha, b.canvasGroupLineAnnotation->alpha};
  };
  EXPECT_FALSE(points[0]->roundMarker->IsActiveSelf());
  // While closed, the title is cut to its first 20 characters with three dots after them. Opening
  // the annotation shows all 21.
  EXPECT_EQ(a.lineAnnotationText->text, "A title of 21 letter...");
  alphas();
  a.bgLineAnnotation->GetComponent<Button>()->Click();
  EXPECT_EQ(a.lineAnnotationText->text, "A title of 21 letters");
  EXPECT_EQ(alphas(), (std::vector{1.0f, 0.5f}));
  // Opening b closes a without a call to a, and the two swap their opacity: the open one is at 1
  // and the other at 0.5.
  b.ShowDetailLineAnnotation();
  EXPECT_FALSE(a.IsShow());
  EXPECT_EQ(alphas(), (std::vector{0.5f, 1.0f}));
  c.ShowDetailLineAnnotation();
  EXPECT_FALSE(c.IsShow());
  app.CreateObject("Keys").AddComponent<BackKey>();
  app.Service<Input>().PostKey({.key = "Escape"}, true);
  // Once Escape has closed the open annotation, there is nothing to stand back for and both return
  // to 1.
  EXPECT_EQ(alphas(), (std::vector{1.0f, 1.0f}));
  EXPECT_FALSE(b.IsShow());
}

TEST_F(AnnotationTest, TheLineReachesItsBoxWhateverItsLength) {
  Line("a")->scale.x = "2";
  auto& line = *Load()[0]->Line();
  Vec2 box = line.bgLineAnnotation->Frame().AnchoredPosition();
  EXPECT_EQ(box, Vec2(256, 256));
  // The line starts at the point and must end at the box: for (256, 256) that is a length of about
  // 362 at an angle of 45 degrees.
  EXPECT_FLOAT_EQ(line.line->Frame().Size().x, glm::length(box));
  EXPECT_NEAR(line.line->Owner().LocalEulerAngles().z, 45, 0.01f);
}

TEST_F(AnnotationTest, ATappedPointShowsItsTextWithinTheScreenUntilTheSceneHidesIt) {
  app.Service<Screen>().Set(390, 844, 160);
  auto& menu = AddCanvas(app.CreateObject("Canvas")).Owner().AddComponent<PlainAnnotationMenu>();
  menu.view = AddAnnotationPanel(menu.Owner());
  menu.close = AddAnnotationCloseButton(*menu.view);
  manager->MenuController = menu;
  app.CreateObject("Controller").AddComponent<AnnotationController>();
  Record("a");
  AnnotationPoint& point = *Load()[0];
  app.Run(1);

  // The point is tried far to the left, near the middle and far to the right. The panel must stay
  // within the 390 pixels of width and its close button within 40 pixels of the point.
  for (float x : {-2.0f, 0.1f, 2.0f}) {
    point.Owner().SetPosition({x, 1, 0});
    Raise(AnnotationEvents::ShowAnnotation(&point));
    app.Run(0.5);
    Rect panel = menu.view->Frame().ScreenArea();
    EXPECT_GE(panel.x, 0) << x;
    EXPECT_LE(panel.x + panel.width, 390) << x;
    Vec2 seen = camera->WorldToScreen(point.Owner().Position());
    EXPECT_LT(glm::distance(menu.close->Frame().ScreenArea().Center(), seen), 40) << x;
  }
  EXPECT_EQ(menu.view->annotation->text, "text of a");

  GoTo(2);
  app.Run(0.5);
  EXPECT_FALSE(menu.view->panel->IsShow());
  EXPECT_FALSE(manager->SelectedPoint);
}

TEST_F(AnnotationTest, NumbersAndLinesFadeWithTheirAnnotation) {
  Record("a");
  Line("b");
  auto points = Load();
  app.Run(1);
  GoTo(2);
  app.Run(1);
  GoTo(1);
  app.Run(0.17);
  for (AnnotationPoint* point : points) {
    auto* canvas = point->Owner().GetComponentInChildren<Canvas>();
    // About half the opacity after 0.17 seconds means that the fade takes roughly a third of a
    // second. Numbers and lines sit on canvases, so their CanvasGroup has to fade.
    EXPECT_NEAR(canvas->GetComponent<CanvasGroup>()->alpha, 0.5f, 0.2f);
  }
  app.Run(1);
  for (AnnotationPoint* point : points) {
    EXPECT_EQ(point->Owner().GetComponentInChildren<CanvasGroup>()->alpha, 1);
  }
}

}  // namespace Mokura
