/*
 * Drives the viewer's two reading menus, the one that explains interactive objects and the one
 * that shows annotation texts, by taps and events. The fixture builds the scene they need: a
 * camera, the annotation manager, a loader with its world, and a menu manager above both menus.
 * Machines announce themselves by events when they are enabled or disabled, and the information
 * menu follows those events, so a test only has to create, switch off or destroy one.
 */
#include "engine/animation/Animator.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/annotations/AnnotationController.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"
#include "viewer/ViewerScreen.h"
#include "viewer/loader/EditorManager.h"
#include "viewer/menus/AnnotationViewerMenuController.h"
#include "viewer/menus/ObjectInformationMenuController.h"

namespace Mokura::Viewer {

namespace {

// Steps as library objects do: round and round.
class Machine : public Component, public IInteractiveObject {
 public:
  bool isAutoStart = false;
  // 0 means that no step was taken yet; the steps themselves count from 1 to 3.
  int index = 0;
  bool IsAutoStart() const override { return isAutoStart; }
  int CurrentActionIndex() const override { return index; }
  int ActionCount() const override { return 3; }
  // Goes from 0 to 1, then 2 and 3, and from 3 back to 1, since 3 % 3 + 1 is 1.
  std::string NextStep() override {
    index = index % 3 + 1;
    return "step " + std::to_string(index);
  }
  // Both 0 and 1 lead to 3, so going back before the first step starts at the end.
  std::string PreviousStep() override {
    index = index > 1 ? index - 1 : 3;
    return "step " + std::to_string(index);
  }
  void OnComponentEnabled() override { Raise(BuildModeEvents::InteractiveObjectInstantiatedEvent(this)); }
  void OnComponentDisabled() override { Raise(BuildModeEvents::InteractiveObjectDestroyedEvent(this)); }
};

class ViewerMenus : public ViewerScreen {
 protected:
  void SetUp() override {
    RegisterSceneObjectTemplates(app);
    Open([this](AppScene& scene) {
      auto& eye = scene.CreateObject("Camera");
      eye.SetTag("MainCamera");
      eye.AddComponent<Camera>();
      annotations = &scene.CreateObject("Annotations").AddComponent<AnnotationManager>();
      annotations->AnnotationParent = scene.CreateObject("Holder");
      scene.Bindings().Bind<AnnotationManager>().ToInstance(*annotations);
      scene.CreateObject("Controller").AddComponent<AnnotationController>();
      auto& packages = scene.CreateObject("Packages").AddComponent<CustomComponentController>();
      scene.Bindings().Bind<CustomComponentController>().ToInstance(packages);
      auto& loader = scene.CreateObject("Loader").AddComponent<EditorManager>();
      loader.TheWorld = scene.CreateObject("World");
      loader.creationHolder = scene.CreateObject("Creations", loader.TheWorld.Get());
      SceneObject& menus = AddElement(*canvas, "Menus").Fill().Owner();
      menus.AddComponent<MenuManager>();
      information = &AddObjectInformationMenu(menus);
      texts = &AddAnnotationViewerMenu(menus);
    });
  }

  // Plain pointers to components of the opened scene, which SetUp fills in; the fixture doesn't
  // own them.
  AnnotationManager* annotations = nullptr;
  ObjectInformationMenuController* information = nullptr;
  AnnotationViewerMenuController* texts = nullptr;
};

TEST_F(ViewerMenus, InteractiveObjectsAreExplainedStepByStep) {
  auto& menu = *information;
  EXPECT_FALSE(menu.mainContent->IsActive());
  EXPECT_TRUE(menu.playModeToggle->Owner().IsActive());
  auto& first = app.CreateObject("First").AddComponent<Machine>();
  Frame();
  // An interactive object takes the place of the switch for playing.
  EXPECT_FALSE(menu.playModeToggle->Owner().IsActive());
  EXPECT_FALSE(menu.maximizeContent->IsActive()) << "there is nothing to read yet";
  Tap(*menu.minNextButton);
  std::string seen;
  // Reads the index before each tap. The tap above led to step 1, so four readings give 1, 2, 3,
  // 1, and the fourth tap leaves the machine at step 2.
  for (int i = 0; i < 4; ++i) {
    seen += menu.indexText->text + " ";
    Frame();
    Tap(*menu.nextButton);
  }
  EXPECT_EQ(seen, "1/3 2/3 3/3 1/3 ");
  EXPECT_EQ(menu.informationText->text, "step 2");
  Tap(*menu.hideButton);

  first.isAutoStart = true;
  auto& second = app.CreateObject("Second").AddComponent<Machine>();
  // The newest machine takes over the menu, and it hasn't taken a step yet.
  EXPECT_EQ(menu.indexText->text, "0/3");
  Frame();
  Tap(*menu.minNextButton);
  EXPECT_EQ(second.index, 1);
  second.Owner().SetActive(false);
  // The first machine was left at step 2. Coming back to it with isAutoStart set takes one step,
  // which makes 3.
  EXPECT_EQ(menu.indexText->text, "3/3") << "the first one goes on by itself";
  EXPECT_TRUE(menu.minimizeContent->IsActive()) << "as the user left it";
  Destroy(first.Owner());
  Frame();
  EXPECT_FALSE(menu.mainContent->IsActive());
  // Placing something in AR must not open the menu once the last machine is gone.
  Raise(AREvents::ARPlaceObjectEvent(nullptr, Zero));
  EXPECT_FALSE(menu.mainContent->IsActive()) << "there is nothing to explain";
}

TEST_F(ViewerMenus, TheInformationCanBeClosedAndOpenedAgain) {
  auto& menu = *information;
  app.CreateObject("Machine").AddComponent<Machine>();
  MenuManager& manager = menu.Manager();
  // Another menu is opened first, so the information is closed while the manager has a second one
  // to deal with.
  manager.Open(texts->MenuId);
  manager.Open(menu.MenuId);
  manager.Close(menu.MenuId);
  EXPECT_FALSE(menu.mainContent->IsActive());
  Frame();
  // The manager closed the menu, not the toggle. If the toggle still counted as on, this tap would
  // merely turn it off and a second one would be needed.
  Tap(*menu.objectInfoToggle);
  EXPECT_TRUE(menu.mainContent->IsActive());
  manager.Close(menu.MenuId);
  Frame();
  Tap(*menu.objectInfoToggle);
  EXPECT_TRUE(menu.mainContent->IsActive()) << "with one touch each time";
}

TEST_F(ViewerMenus, WhatCanPlayHasASwitchForIt) {
  EditorManager& loader = *app.FindComponent<EditorManager>();
  SceneObject& toggle = information->playModeToggle->Owner();
  auto& animator = app.CreateObject("Windmill", loader.creationHolder.Get()).AddComponent<Animator>();
  // One parameter in the table is enough for the object to count as something that can play.
  animator.table = std::make_shared<AnimatorTable>(AnimatorTable{.parameters = {{"idle"}}});
  Raise(BuildModeEvents::FinishLoadProjectEvent("project"));
  EXPECT_TRUE(toggle.IsActive());
  Heard<BuildModeEvents::PlayModeEvent> play;
  Tap(*information->playModeToggle);
  // Asserted, because the next line reads the first event.
  ASSERT_EQ(play.Count(), 1u);
  EXPECT_TRUE(play.events[0].IsPlaying);
  EXPECT_TRUE(information->playModeToggle->IsOn());
  Raise(BuildModeEvents::PhysicsInactiveEvent());  // as after a change between 3D and AR
  EXPECT_FALSE(information->playModeToggle->IsOn()) << "nothing plays any more";
  // Without its table the animator has nothing to play, which the menu notices at the next
  // finished load.
  animator.table = nullptr;
  Raise(BuildModeEvents::FinishLoadProjectEvent("project"));
  EXPECT_FALSE(toggle.IsActive());
}

TEST_F(ViewerMenus, TheTextOfATappedAnnotationIsShown) {
  EXPECT_EQ(annotations->Mode(), AnnotationMode::View);
  AnnotationManager::Records records;
  records.push_back(std::make_shared<AnnotationData>());
  records[0]->text = "An apple tree.";
  annotations->LoadData(records, true, nullptr);
  app.Run(0.1);
  // Raises the event of a tapped annotation directly, so no touch has to hit it on the screen. The
  // annotation is looked up at each call.
  auto tap = [&] { Raise(AnnotationEvents::ShowAnnotation(annotations->Annotations[0].Get())); };
  auto isShown = [&] { return texts->AnnotationPanelView->panel->IsShow(); };
  tap();
  EXPECT_TRUE(isShown());
  EXPECT_EQ(texts->AnnotationPanelView->annotation->text, "An apple tree.");
  texts->CloseButton->Click();
  EXPECT_FALSE(isShown());
  tap();
  EXPECT_TRUE(isShown());
  // Leaving the view mode has to close the panel even though nobody touched its button.
  annotations->ChangeMode(AnnotationMode::None);
  EXPECT_FALSE(isShown());
}

}  // namespace

}  // namespace Mokura::Viewer
