/*
 * Checks the strip of scene buttons and the popup with a scene's name and description. Tests
 * change the project model or tap buttons, let simulated time pass, and then look at the buttons,
 * the current scene and what is visible. A change of scene is followed by a pause in which taps
 * are ignored, so Choose waits it out before a test goes on. The later tests turn or resize the
 * screen to see how strip, sheet, camera picture and other menus share the room.
 */
#include "core/events/BuildModeEvents.h"
#include "scene_objects/instances/CreationInstanceDummy.h"
#include "ui/menus/MenuManager.h"
#include "viewer/ViewerScreen.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/menus/ObjectInformationMenuController.h"
#include "viewer/scenes/SceneInfoPopup.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura::Viewer {

namespace {

using NavMode = SceneScrollRect::SceneNavMode;

class SceneStrip : public ViewerScreen {
 protected:
  void OpenStrip() {
    Open([&](AppScene&) { strip = &AddSceneStrip(canvas->Owner()); });
  }
  // Lists the visible buttons in order, with a space after each name, so "A B " means two buttons.
  // On the way it checks that each button's sibling index really leads to that button.
  std::string Names() const {
    std::string names;
    for (SceneButton* button : strip->GetSceneButtons()) {
      if (!button->Owner().IsActive()) continue;
      names += button->SceneInfoData()->SceneInfo->sceneAlias + " ";
      EXPECT_EQ(button->Owner().Parent()->Child(button->Owner().SiblingIndex()), &button->Owner());
    }
    return names;
  }
  // Gives an empty string when there is no current scene.
  std::string CurrentName() const {
    auto scene = model->GetProjectScene("project")->CurrentScene();
    return scene ? scene->SceneInfo->sceneAlias : "";
  }
  void Choose(const ScenePtr& scene) {
    model->SetCurrentScene(scene, false);
    app.Run(0.7);
  }

  SceneScrollRect* strip = nullptr;
};

TEST_F(SceneStrip, FollowsTheOrderOfTheScenes) {
  OpenStrip();
  AddScene("A");
  ScenePtr hidden = MakeScene("hidden");
  hidden->SceneInfo->thumbnailVisibility = false;
  model->AddScene("project", hidden, false);
  ScenePtr b = AddScene("B");
  AddScene("C");
  // The index counts hidden scenes too: after A and hidden comes 2, which puts the new scene right
  // before B.
  model->InsertScene("project", 2, MakeScene("new"), false);
  EXPECT_EQ(Names(), "A new B C ");
  model->InsertScene("project", 0, MakeScene("first"), false);
  EXPECT_EQ(Names(), "first A new B C ");
  Choose(b);
  // One place to the left of new, the scene before it.
  model->Move(b, SceneMoveDirection::Left, false);
  EXPECT_EQ(Names(), "first A B new C ");
  model->RemoveScene(b, false, false);
  EXPECT_EQ(Names(), "first A new C ");
  // The first button of the list also has to be the first child, or what is seen would differ from
  // what is counted.
  EXPECT_EQ(strip->content->Owner().Child(0), &strip->GetSceneButtons()[0]->Owner());
  model->AddScene("other", MakeScene("elsewhere"), false);
  model->AddScene("other", MakeScene("far"), false);
  EXPECT_EQ(Names(), "elsewhere far ") << "one project at a time";
  // The strip stays with the project it showed last and doesn't go back to the one before.
  model->ClearData("other");
  EXPECT_EQ(Names(), "") << "it is about to be loaded again";
  model->ClearData();
  EXPECT_EQ(Names(), "");
  EXPECT_FALSE(strip->sceneInspectorContainer->Owner().IsActive());
}

TEST_F(SceneStrip, ATapLeadsToTheSceneAndBringsItsButtonToTheMiddle) {
  OpenStrip();
  ScenePtr first = AddScene("A");
  AddScene("B");
  AddScene("C");
  Choose(first);
  SceneButton& second = *strip->GetSceneButtons()[1];
  Tap(second);
  EXPECT_EQ(CurrentName(), "B");
  // Comes within the pause after the first tap, so it must have no effect.
  Tap(*strip->GetSceneButtons()[2]);
  EXPECT_EQ(CurrentName(), "B") << "the objects are still on their way";
  app.Run(0.7);
  // The middle of a screen 1080 wide.
  EXPECT_NEAR(CenterOf(second).x, 540, 2);
  EXPECT_TRUE(second.currentEditMark->Owner().IsActive());

  auto& fading = app.CreateObject("Fading").AddComponent<CreationInstanceDummy>();
  // While an object in this set is still fading, a tap must not change the scene. The entry is
  // never taken out here; destroying its object has to be enough.
  model->TweeningCreations.insert(Ref<PlacedObject>(fading));
  Tap(*strip->GetSceneButtons()[0]);
  EXPECT_EQ(CurrentName(), "B");
  Destroy(fading.Owner());
  Tap(*strip->GetSceneButtons()[0]);
  EXPECT_EQ(CurrentName(), "A") << "an object that has gone doesn't hold it up";
}

TEST_F(SceneStrip, IsAliveAfterItWasSwitchedOffDuringItsPause) {
  OpenStrip();
  AddScene("A");
  ScenePtr second = AddScene("B");
  model->SetCurrentScene(second, false);
  // Switched off right after a change, while the pause is still running. If the pause could only
  // end while the strip is active, later taps would be ignored for good.
  strip->Owner().SetActive(false);
  // The scene changes while the strip can't follow, so it has to catch up with the mark when it is
  // switched on again.
  model->SetSceneIndex("project", 0);
  app.Run(1);
  strip->Owner().SetActive(true);
  app.Run(0.7);
  EXPECT_TRUE(strip->GetSceneButtons()[0]->currentEditMark->Owner().IsActive());
  Tap(*strip->GetSceneButtons()[1]);
  EXPECT_EQ(CurrentName(), "B");
}

// A lone scene whose texts are single characters gives nothing to choose or read, so the strip is
// off. "ä" is one character though it has two bytes in UTF-8, while "AB" has two and brings the
// strip back.
TEST_F(SceneStrip, ShowsWhatThereIsToChooseAndToRead) {
  struct {
    std::vector<const char*> names, descriptions;
    NavMode mode;
    bool strip, thumbnails, steps, texts;
  } cases[] = {
      {{"A"}, {"A"}, NavMode::Thumbnail, false, true, false, false},
      {{""}, {"ä"}, NavMode::Thumbnail, false, true, false, false},
      {{""}, {"AB"}, NavMode::Thumbnail, true, true, false, true},
      {{"", ""}, {"", ""}, NavMode::Thumbnail, true, true, false, false},
      {{"", "B"}, {"", ""}, NavMode::PrevNext, true, false, true, true},
      {{"A", "B"}, {"", ""}, NavMode::None, true, false, false, false},
  };
  for (auto& expected : cases) {
    SCOPED_TRACE(&expected - cases);
    // Opens a new screen for each row, so no scenes of the last one are left and strip points to
    // the new strip.
    OpenStrip();
    model->GetOrCreateProjectScene("project")->SceneSettings.navMode = expected.mode;
    for (size_t i = 0; i < expected.names.size(); ++i) AddScene(expected.names[i], expected.descriptions[i]);
    EXPECT_EQ(strip->sceneInspectorContainer->Owner().IsActive(), expected.strip);
    // Looks at the list's own alpha, whether or not the container is active; that is why the first
    // two rows expect thumbnails without a strip.
    EXPECT_EQ(strip->scrollView->alpha == 1, expected.thumbnails);
    EXPECT_EQ(strip->nextButton->Owner().IsActiveSelf(), expected.steps);
    EXPECT_EQ(strip->sceneInfoContainer->Owner().IsActive() && strip->sceneInfoContainer->alpha == 1,
              expected.texts);
  }
}

TEST_F(SceneStrip, StepsThroughTheScenes) {
  OpenStrip();
  model->GetOrCreateProjectScene("project")->SceneSettings.navMode = NavMode::PrevNext;
  ScenePtr first = AddScene("A");
  AddScene("B");
  Choose(first);
  // The steps don't go round: there is no way back from the first scene and none onward from the
  // last.
  EXPECT_FALSE(strip->prevButton->interactable);
  Tap(*strip->nextButton);
  EXPECT_EQ(CurrentName(), "B");
  EXPECT_FALSE(strip->nextButton->interactable);
  // Waits out the pause, as the next tap would be ignored otherwise.
  app.Run(0.7);
  Tap(*strip->prevButton);
  EXPECT_EQ(CurrentName(), "A");
}

TEST_F(SceneStrip, TellsTheSurroundingsOfASceneItsSkyAndItsCamera) {
  OpenStrip();
  ScenePtr scene = AddScene("A");
  Heard<BuildModeEvents::SetSkyGradientEvent> gradient;
  Heard<BuildModeEvents::SetSkyPlainEvent> plain;
  Heard<BuildModeEvents::SetCameraPositionAndTarget> camera;
  scene->SceneData->cameraBackgroudColor = Color::Red;
  scene->SceneData->cameraPosition = {0, 2, 5};
  Choose(scene);
  // A scene's colour counts only once the project has one as well; until then the sky is a
  // gradient, even though this scene is red.
  EXPECT_EQ(gradient.Count(), 1u) << "the project has no colour";
  EXPECT_EQ(camera.Count(), 0u) << "the target isn't set";
  model->GetProjectScene()->SceneSettings.cameraBackgroudColor = Color::Blue;
  scene->SceneData->cameraTarget = {0, 1, 0};
  Choose(scene);
  // A clear colour means that the scene has none of its own, so the project's blue takes its
  // place.
  scene->SceneData->cameraBackgroudColor = Color::Clear;
  Choose(scene);
  ASSERT_EQ(plain.Count(), 2u);
  EXPECT_EQ(plain.events[0].color, Color::Red);
  EXPECT_EQ(plain.events[1].color, Color::Blue);
  ASSERT_EQ(camera.Count(), 2u);
  EXPECT_EQ(camera.events[0].cameraPosition, Vec3(0, 2, 5));
}

// --- The popup with a scene's texts

TEST_F(SceneStrip, TextsOfASceneCanBePutAway) {
  OpenStrip();
  std::string longName = "The thirty-six characters of a näme.";
  ScenePtr scene = AddScene(longName, "text");
  ScenePtr other = AddScene("B", "");
  ScenePtr empty = AddScene("", "");
  Choose(scene);
  SceneInfoPopup& popup = *strip->infoPopup;
  SceneObject &sheet = popup.mainLayoutGroup->Owner(), &button = popup.viewInfoButton->Owner();
  EXPECT_TRUE(sheet.IsActive());
  // The name has 36 characters but 37 bytes. Dropping the full stop leaves 35 before the dots,
  // which holds only if characters are counted and not bytes.
  EXPECT_EQ(popup.sceneAliasSmallButton->text, longName.substr(0, longName.size() - 1) + "...");
  popup.Close();
  app.Run(0.3);
  EXPECT_FALSE(sheet.IsActive());
  EXPECT_TRUE(button.IsActive());
  Choose(other);
  EXPECT_FALSE(sheet.IsActive()) << "it stays closed";
  EXPECT_EQ(popup.sceneAliasSmallButton->text, "B");
  Choose(empty);
  // With nothing to read there is no button either, though the sheet is still put away.
  EXPECT_FALSE(button.IsActive());
  Choose(other);
  Tap(*popup.viewInfoButton);
  app.Run(0.3);
  EXPECT_TRUE(sheet.IsActive());
  EXPECT_FALSE(button.IsActive());
}

TEST_F(SceneStrip, OnAPhoneOnItsSideTheSheetTakesThePlaceOfTheStrip) {
  OpenStrip();
  // The comma adds both scenes and passes on the second, so B is chosen.
  Choose((AddScene("A", "text"), AddScene("B", "text")));
  SceneInfoPopup& popup = *strip->infoPopup;
  CanvasGroup& group = *strip->sceneInspectorContainer->GetComponent<CanvasGroup>();
  // Each half waits 0.3 seconds for the sheet to finish moving before the next step.
  auto reopen = [&] {
    popup.Close();
    app.Run(0.3);
    popup.ViewInfoButton_OnClick();
    app.Run(0.3);
  };
  reopen();
  EXPECT_EQ(group.alpha, 1);
  app.Service<Screen>().Set(2340, 1080, 440);
  // Wider than high, as a phone on its side. The strip gives way only when the sheet is opened
  // after this, not at the turn itself.
  app.Run(0.1);
  EXPECT_EQ(group.alpha, 1) << "turning it changes nothing";
  reopen();
  EXPECT_EQ(group.alpha, 0);
  popup.Close();
  app.Run(0.3);
  EXPECT_EQ(group.alpha, 1);
}

TEST_F(SceneStrip, OnAPhoneOnItsSideThePictureMakesRoomForTheOpenSheetOnly) {
  Camera* camera = nullptr;
  Open([&](AppScene& scene) {
    camera = &BuildViewerCamera(scene);
    strip = &AddSceneStrip(canvas->Owner());
  });
  app.Service<Screen>().Set(2340, 1080, 440);
  Choose(AddScene("A", "text"));
  const Bounds thing{{-1, 0, -1}, {1, 2, 1}};
  camera->GetComponent<GesturesManager>()->ShowWhole({thing});
  // Tells whether the thing fits into the left half of the picture. It must be seen whole in any
  // case, so that is checked at each call.
  auto isAside = [&] {
    app.Run(0.3);
    EXPECT_TRUE(camera->ShowsWhole(thing));
    return camera->ShowsWhole(thing, {0, 0, 0.5f, 1});
  };
  EXPECT_TRUE(isAside());
  strip->infoPopup->Close();
  EXPECT_FALSE(isAside());
  strip->infoPopup->ViewInfoButton_OnClick();
  EXPECT_TRUE(isAside());
}

TEST_F(SceneStrip, ThePictureLeavesRoomForItOnlyWhileItIsThere) {
  Camera* camera = nullptr;
  Open([&](AppScene& scene) {
    camera = &BuildViewerCamera(scene);
    strip = &AddSceneStrip(canvas->Owner());
  });
  const Bounds thing{{-1, 0, -1}, {1, 2, 1}};
  Choose(AddScene("A"));
  camera->GetComponent<GesturesManager>()->ShowWhole({thing});
  // The height of the thing's centre in the picture, from 0 to 1, once the camera has settled.
  auto height = [&] {
    app.Run(0.3);
    return camera->WorldToViewport(thing.Center()).y;
  };
  EXPECT_NEAR(height(), 0.5f, 0.05f);
  // The second scene brings the strip, and the picture has to move away from the middle to make
  // room.
  AddScene("B");
  EXPECT_GT(height(), 0.55f);
}

TEST_F(SceneStrip, TheSheetHidesOnlyWhatItCovers) {
  ObjectInformationMenuController* menu = nullptr;
  Open([&](AppScene&) {
    strip = &AddSceneStrip(canvas->Owner());
    canvas->Owner().AddComponent<MenuManager>();
    menu = &AddObjectInformationMenu(canvas->Owner());
  });
  Choose((AddScene("A", "text"), AddScene("B", "text")));
  // References to the live groups, so each check below reads the alpha of that moment.
  const CanvasGroup& play = *menu->playModeToggle->GetComponent<CanvasGroup>();
  const CanvasGroup& information = *menu->mainContent->GetComponent<CanvasGroup>();
  EXPECT_EQ(play.alpha, 0) << "the sheet is as wide as a phone";
  app.Service<Device>().SetProfile(*DeviceProfile::Named("desktop"));
  app.Service<Screen>().Set(1280, 800, 96);
  app.Run(0.1);
  // On a wide screen the sheet no longer reaches the play switch but still covers the information,
  // so only one of the two comes back.
  EXPECT_EQ(play.alpha, 1);
  EXPECT_EQ(information.alpha, 0);
  strip->infoPopup->Close();
  app.Run(0.3);
  EXPECT_EQ(information.alpha, 1);
  // The information has to begin beyond the far edge of the popup's button, so that the two don't
  // overlap.
  EXPECT_GT(menu->mainContent->GetComponent<UIRect>()->ScreenArea().y,
            strip->infoPopup->viewInfoButton->Frame().ScreenArea().Max().y);
}

TEST_F(SceneStrip, TheSheetCanBeReadInASmallWindow) {
  OpenStrip();
  Choose((AddScene("A", "text"), AddScene("B", "text")));
  app.Service<Device>().SetProfile(*DeviceProfile::Named("desktop"));
  app.Service<Screen>().Set(360, 300, 96);
  app.Run(0.1);
  const UIRect& sheet = strip->infoPopup->mainLayoutGroup->Frame();
  // Even in a window only 300 high the sheet must keep enough height to read in.
  EXPECT_GT(sheet.Size().y, 60);
  // Neither edge may stick out: for a width of 360 the sheet has to lie between 0 and 360. The
  // same sheet is measured again after each change of size.
  for (Vec2 size : {Vec2(360, 300), Vec2(390, 844)}) {
    app.Service<Screen>().Set(int(size.x), int(size.y), 96);
    app.Run(0.1);
    EXPECT_GE(sheet.ScreenArea().x, 0) << size.x;
    EXPECT_LE(sheet.ScreenArea().Max().x, size.x);
  }
}

}  // namespace

}  // namespace Mokura::Viewer
