/*
 * Opens the sheets for texts, pictures, videos, notes and media in a whole editor and checks what
 * they write into the scene's records, how many undo steps they leave and where they take the
 * camera. Add chooses a type, opens the creation menu and places an object, after which the sheet
 * of that type must be on top. The tests then work its fields by touch and keys and compare
 * Stored, Steps and Undo with what the sheet shows. Files are read while the app goes on, so tests
 * that need one wait for it with RunUntil.
 */
#include "core/events/MenuEvents.h"
#include "core/events/PictureEvents.h"
#include "core/project/FilesBeingRead.h"
#include "editor/EditorScreen.h"
#include "editor/contents/AnnotationMenuController.h"
#include "editor/contents/ImageMenuController.h"
#include "editor/contents/TextMenuController.h"
#include "editor/contents/VideoMenuController.h"
#include "editor/gizmo/SelectionBounds.h"
#include "editor/resting/MediaMenuController.h"
#include "engine/device/Clipboard.h"
#include "engine/device/FileDialogs.h"
#include "engine/storage/Files.h"
#include "scene_objects/annotations/Billboard.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "ui/RegisterWidgets.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

namespace {

struct Home {
  TemporaryHome home;  // before the app
};

// Home has to be the first base: bases are built from left to right and destroyed in reverse, so
// the temporary home is there before EditorScreen makes the app and is still there when the app
// goes.
class ContentMenus : protected Home, public EditorScreen {
 protected:
  ContentMenus() {
    RegisterWidgets(app);
    SceneObject& safeArea = AddElement(*canvas, "SafeArea").Fill().Owner();
    AddMenus(safeArea);
    // AddMenus must have run before, because this callback looks among the children of the safe
    // area for the menu to begin with.
    menus = &safeArea.AddComponent<MenuManager>([&](MenuManager& all) {
      for (auto* menu : safeArea.GetComponentsInChildren<MenuController>(true)) {
        if (menu->MenuId == MenuIds::SimpleBuildMenu) all.initialOpenedMenus = {*menu};
      }
    });
    app.Run(0.5, 0.1f);
  }

  template <class Menu>
  Menu& Add(CreationType type) {
    // The type is raised before anything is placed, and a second of frames passes before the sheet
    // is looked for. The result of FindComponent is used without a check, so a type whose sheet
    // AddMenus doesn't make can't be asked for.
    Raise(BuildModeEvents::ChangeCreationTypeEvent{type});
    OpenMenu(MenuIds::CreationMenu);
    manager->CreationMobile(type, {0, 0, 0});
    app.Run(1, 0.1f);
    auto& menu = *app.FindComponent<Menu>();
    EXPECT_EQ(menus->GetTopMenu(), &menu);
    return menu;
  }
  void Write(const Ref<TextInput>& field, const std::string& text) {
    Tap(*field);
    // Control and A selects what is in the field, so the first letter replaces the old text. The
    // letters arrive one by one, and whoever listens to the field sees "H", "Ha" and "Hal" before
    // "Halo".
    Press("a", false, true);
    for (char letter : text) Type(std::string(1, letter));
  }
  size_t Steps() { return manager->ActivityManager->UndoData().size(); }
  void Undo() {
    Raise(BuildModeEvents::UndoEvent());
    app.Run(0.5, 0.1f);
  }
  // The only record of the scene that is of this kind.
  template <class Record>
  Record Stored() {
    // The record is found by its type and returned as a copy, so call this again after a change
    // instead of keeping the result. If there were several of the kind, the first would be
    // returned.
    for (auto& record : manager->DataManager().GetSceneByFileId("1")->SceneData->GetAllInstantiables()) {
      if (auto* found = dynamic_cast<Record*>(record.get())) return *found;
    }
    // A fatal assertion can't stand in a function that returns a value, so the test is marked as
    // failed and goes on with an empty record.
    ADD_FAILURE() << "there is no record";
    return {};
  }

  MenuManager* menus = nullptr;
};

}  // namespace

TEST_F(ContentMenus, WritingIsOneStepAndLeavingATextAsItWasIsNone) {
  auto& menu = Add<TextMenuController>(CreationType::Text);
  size_t steps = Steps();
  Write(menu.inputField, "Halo");
  EXPECT_EQ(Stored<WorldTextData>().text, "Halo") << "while it is written";
  // One tap leads to two steps: it leaves the text field, which ends the writing, and it sets the
  // slider to its middle, 0.5.
  Tap(*menu.depth);
  EXPECT_EQ(Steps(), steps + 2);
  EXPECT_NEAR(Stored<WorldTextData>().extrude, 0.5f, 0.05f);

  Write(menu.inputField, "Hal");
  // The text passes through "Hal" and ends as "Halo" again. What counts is the text at the
  // beginning and at the end of the writing, not what it was in between.
  Type("o");
  Tap(*menu.depth->handle);
  EXPECT_EQ(Steps(), steps + 2) << "both are as they were";

  // The first undo takes back the depth, the second the text. The widgets have to follow as well
  // as the record, hence both are compared.
  Undo();
  Undo();
  EXPECT_EQ(Stored<WorldTextData>().text, "Text");
  EXPECT_EQ(menu.inputField->Text(), "Text") << "the sheet follows";
  EXPECT_EQ(menu.depth->Value(), 0.25f);
  Write(menu.inputField, " ");
  Tap(*menu.fonts);
  EXPECT_EQ(Stored<WorldTextData>().text, "Text") << "nobody could tap a text without letters";
}

TEST_F(ContentMenus, WhoHasAKeyboardWritesAtOnce) {
  Add<TextMenuController>(CreationType::Text);
  // No field was tapped. The result is "Halo" and not "TexHalo", so the sheet must open with its
  // text both focused and selected, and Escape must keep what was written.
  Press("BackSpace");
  Type("Halo");
  Press("Escape");
  EXPECT_EQ(Stored<WorldTextData>().text, "Halo");
}

TEST_F(ContentMenus, NeitherFurtherLinesNorCommasSinkIntoTheGround) {
  auto& menu = Add<TextMenuController>(CreationType::Text);
  SceneObject& text = *manager->AnchorObject();
  // The foot is measured from the bounds and not from the position, since a comma or a further
  // line reaches lower while the position stays. To keep the foot, the object has to rise, for
  // three lines by more than 0.8.
  auto foot = [&] { return BoundsOf(text).min.y; };
  Vec3 place = text.Position();
  float before = foot();
  for (const char* letters : {"Text,", "Text\nText\nText"}) {
    menu.inputField->SetText(letters);
    EXPECT_NEAR(foot(), before, 0.01f) << letters;
  }
  EXPECT_GT(text.Position().y, place.y + 0.8f);
  // The place was changed by the sheet and not by the user, yet it has to come back together with
  // the letters.
  Undo();
  EXPECT_NEAR(glm::distance(text.Position(), place), 0, 0.001f);
}

TEST_F(ContentMenus, ShowFromNearAndFromTheFrontWhatIsEdited) {
  SceneObject& eye = camera->Owner();
  const Rect screen = camera->PixelArea();
  Vec3 before = eye.Position();
  auto& menu = Add<TextMenuController>(CreationType::Text);
  SceneObject& text = *manager->AnchorObject();
  // This points from the text to the eye. Before, the eye was about 15 metres from the origin, so
  // now it must be nearer than about 7.5, and a product above 0.8 means less than 37 degrees from
  // the text's front.
  Vec3 way = eye.Position() - text.Position();
  EXPECT_LT(glm::length(way), glm::length(before) / 2);
  EXPECT_GT(glm::dot(glm::normalize(way), text.ForwardDirection()), 0.8f);
  Vec3 near = eye.Position();
  // The note turns to the camera by itself. No frame runs between the events and the checks, so
  // its rotation has to follow the eye's jump at once.
  SceneObject& note = CreateObject("note").AddComponent<Billboard>().Owner();
  Raise(PictureEvents::PictureBeginEvent{});
  EXPECT_EQ(eye.Position(), before) << "pictures of the project show what the user saw";
  EXPECT_EQ(note.Rotation(), eye.Rotation());
  Raise(PictureEvents::PictureEndEvent{});
  EXPECT_EQ(eye.Position(), near);
  EXPECT_EQ(note.Rotation(), eye.Rotation());
  // With the focus in the text field, Delete would go to the field and the check would say nothing
  // about the scene's keys.
  app.Service<EventSystem>().SetFocus(nullptr);
  Press("Delete");
  EXPECT_EQ(manager->AnchorObject(), &text) << "the key isn't for what the sheet is about";
  Tap(*menu.inputField);
  Press("a", false, true);
  Press("BackSpace");
  app.Run(1, 0.1f);
  EXPECT_EQ(manager->AnchorObject()->GetComponent<TextBase>()->GetRenderText(), "");
  EXPECT_EQ(eye.Position(), near) << "a text without letters has no place to go to";
  // Two wide letters are added in each round, up to 24. The camera has to draw back in time, so
  // that both corners of the bounds stay on the screen.
  for (int i = 0; i < 12; ++i) {
    Type("MM");
    app.Run(1, 0.1f);
    Bounds bounds = BoundsOf(text);
    for (Vec3 end : {bounds.min, bounds.max}) {
      EXPECT_TRUE(screen.Contains(camera->WorldToScreen(end))) << "letters: " << 2 * i + 2;
    }
  }
  menus->Back();
  app.Run(1, 0.1f);
  EXPECT_LT(glm::distance(eye.Position(), before), 0.01f);

  // A text of version 1 has its front on the other side, so the same product must now be below
  // -0.8 instead of above 0.8.
  text.GetComponent<TextBase>()->SetVersion(1);
  manager->SelectAnchorObject(text);
  OpenMenu(MenuIds::TextMenu);
  app.Run(1, 0.1f);
  EXPECT_LT(glm::dot(glm::normalize(eye.Position() - text.Position()), text.ForwardDirection()), -0.8f)
      << "texts of older projects look the other way";
}

TEST_F(ContentMenus, GiveTheViewBackAlsoWhenOneOpensAfterTheOther) {
  SceneObject& eye = camera->Owner();
  const Vec3 before = eye.Position();
  Add<TextMenuController>(CreationType::Text);
  Add<ImageMenuController>(CreationType::Image);  // while the camera is on its way back
  const Vec3 near = eye.Position();
  EXPECT_NE(near, before);
  // The second sheet opened before the camera was back. A picture must still be taken from the
  // very first view, not from the place on the way where the second sheet found the eye.
  Raise(PictureEvents::PictureBeginEvent{});
  EXPECT_EQ(eye.Position(), before);
  Raise(PictureEvents::PictureEndEvent{});
  EXPECT_EQ(eye.Position(), near);
  menus->Back();
  app.Run(0.2, 0.1f);
  const Vec3 elsewhere(0, 30, 0), onItsWay = eye.Position();
  // The eye is moved by hand in the middle of its way back. A picture must leave it there, and
  // once it is put back on its way, the rest of the way must still lead to the first view.
  eye.SetPosition(elsewhere);  // from where another scene was seen
  Raise(PictureEvents::PictureBeginEvent{});
  EXPECT_EQ(eye.Position(), elsewhere);
  Raise(PictureEvents::PictureEndEvent{});
  eye.SetPosition(onItsWay);
  app.Run(1, 0.1f);
  EXPECT_LT(glm::distance(eye.Position(), before), 0.01f);
}

TEST_F(ContentMenus, StayOpenWhenADoubleClickPlacesTheirObject) {
  const Vec2 place = PointOf(Place({0, 0, 0}));
  OpenMenu(MenuIds::CreationMenu);
  Raise(BuildModeEvents::ChangeCreationTypeEvent{CreationType::Annotation});
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Create});
  app.Run(0.5, 0.1f);
  Tap(place);
  app.Run(0.1);
  ASSERT_EQ(menus->GetTopMenu()->MenuId, MenuIds::AnnotationMenu);
  // The second tap comes 0.1 seconds later and 30 pixels away, like the second half of a double
  // click. The sheet that the first tap opened must not take it for a tap beside the object.
  Tap(place + Vec2(0, 30));
  app.Run(0.5);
  EXPECT_EQ(menus->GetTopMenu()->MenuId, MenuIds::AnnotationMenu);
}

TEST_F(ContentMenus, SayWhenOtherScenesChangeToo) {
  // The labels are searched anew at each call, and one that has the text but is inactive doesn't
  // count.
  auto isSaid = [&] {
    return std::ranges::any_of(app.FindComponents<Label>(), [](Label* label) {
      return label->text == "It changes in all its scenes." && label->Owner().IsActive();
    });
  };
  Add<TextMenuController>(CreationType::Text);
  EXPECT_FALSE(isSaid());
  auto& model = manager->DataManager();
  model.AddNewScene("", false);
  model.SetCurrentSceneByFileId("", "1", true);
  app.Run(1, 0.1f);
  // The scene was left and opened again in between, so the text is looked up afresh and selected
  // before its sheet opens.
  SceneObject& text = app.FindComponent<TextBase>()->Owner();
  manager->SelectAnchorObject(text);
  OpenMenu(MenuIds::TextMenu);
  app.Run(0.5, 0.1f);
  EXPECT_FALSE(isSaid());
  // The copy goes into the scene added last. No frame runs before the check, so the open sheet has
  // to hear of the copy itself.
  model.DuplicateCreationsToScene("1", model.GetSceneInfoDataList()->back()->SceneInfo->fileId, true,
                                  {&text});
  EXPECT_TRUE(isSaid()) << "while the sheet is open";
}

TEST_F(ContentMenus, EachSwitchOfAVideoIsRecordedBeforeItIsTurned) {
  auto& menu = Add<VideoMenuController>(CreationType::Video);
  struct Case {
    const char* name;
    Ref<Toggle> toggle;
    bool VideoObjectData::*field;
  };
  // A pointer to a member ties each switch to its field in the record, so one loop can try all
  // three.
  const Case cases[] = {{"loop", menu.loopPlay, &VideoObjectData::loop},
                        {"autoplay", menu.autoPlay, &VideoObjectData::autoPlay},
                        {"green screen", menu.greenScreenVideo, &VideoObjectData::greenScreen}};
  for (auto& [name, toggle, field] : cases) {
    size_t steps = Steps();
    Tap(*toggle);
    EXPECT_TRUE(Stored<VideoObjectData>().*field) << name;
    EXPECT_EQ(Steps(), steps + 1) << name;
    // If the step were recorded after the switch was turned, it would hold the new value, and the
    // undo would leave the field true.
    Undo();
    EXPECT_FALSE(Stored<VideoObjectData>().*field) << name;
    EXPECT_FALSE(toggle->IsOn()) << name;
  }
  EXPECT_FALSE(menu.greenScreenSetting->IsActive());
  Tap(*menu.greenScreenVideo);
  EXPECT_TRUE(menu.greenScreenSetting->IsActive());
  auto& video = *app.FindComponent<YoutubeSimplifiedController>();
  EXPECT_EQ(video.targetRender->GetMaterial()->Shader(), "Mokura/Chromakey");

  size_t steps = Steps();
  app.Run(0.5, 0.1f);
  // The first text is accepted and makes the one step counted below. The other two are refused,
  // and the field shows "0.50" again; "inf" is tried because number parsers commonly accept it.
  for (const char* text : {"0.50", "x", "inf"}) {
    Write(menu.sensitivityGreenScreenInputText, text);
    Press("Return");
    EXPECT_NEAR(video.GetSensitivityGreenScreen(), 0.45f, 1e-4f) << text;
    EXPECT_EQ(menu.sensitivityGreenScreenInputText->Text(), "0.50");
  }
  EXPECT_EQ(Steps(), steps + 1);
}

TEST_F(ContentMenus, AVideosSheetSaysWhatItsLinkIsGoodFor) {
  auto& menu = Add<VideoMenuController>(CreationType::Video);
  // All three states go into one string, so a comparison also fails when something is visible that
  // shouldn't be.
  auto shown = [&] {
    Frame();
    return std::string(menu.pasteBtn->Owner().IsActive() ? "paste " : "") +
           (menu.invalidUrl->Owner().IsActive() ? "invalid " : "") +
           (menu.previewBtn->Owner().IsActive() ? "preview " : "");
  };
  EXPECT_EQ(shown(), "paste ");
  app.Service<Clipboard>().SetText("file:///etc/clip.mp4");
  size_t steps = Steps();
  Tap(*menu.pasteBtn);
  EXPECT_EQ(Steps(), steps + 1);
  EXPECT_EQ(Stored<VideoObjectData>().videoURL, "file:///etc/clip.mp4");
  EXPECT_EQ(shown(), "preview ");
  // The link is taken as good at first and found invalid by a check that needs time, hence the
  // wait.
  EXPECT_TRUE(RunUntil(app, [&] { return shown() == "invalid "; })) << "videos are on the web";

  YoutubeSimplifiedController& first = *app.FindComponent<YoutubeSimplifiedController>();
  menu.OnBackPressed();
  EXPECT_EQ(menus->GetTopMenu()->MenuId, MenuIds::SimpleBuildMenu) << "not where it was being placed";
  Add<VideoMenuController>(CreationType::Video);
  steps = Steps();
  // menu is still the reference from the first Add, as the same sheet now serves the second video.
  // It must have dropped the link of the first.
  EXPECT_EQ(menu.youtubeUrlInputField->Text(), "");
  // The sheet fills its widgets from the other video here. That must not be taken for input, or
  // looking at a video would add a step.
  Raise(BuildModeEvents::EditVideoEvent{&first});
  EXPECT_EQ(menu.youtubeUrlInputField->Text(), "file:///etc/clip.mp4");
  EXPECT_EQ(Steps(), steps) << "to look at another video changes nothing";

  Raise(BuildModeEvents::EditVideoEvent{nullptr});
  menu.loopPlay->SetIsOn(!menu.loopPlay->IsOn());
  EXPECT_EQ(Steps(), steps) << "there is none";
}

TEST_F(ContentMenus, TwoNotesCantHaveTheSameNumber) {
  Add<AnnotationMenuController>(CreationType::Annotation);
  menus->Back();
  EXPECT_EQ(menus->GetTopMenu()->MenuId, MenuIds::SimpleBuildMenu);
  auto& menu = Add<AnnotationMenuController>(CreationType::Annotation);
  EXPECT_EQ(menu.numberField->Text(), "2");
  size_t steps = Steps();
  // While "1" is in the field, the hint says that it is taken. The tap on the other field ends the
  // writing, which brings "2" back without a step.
  Write(menu.numberField, "1");
  EXPECT_TRUE(menu.takenHint->Owner().IsActive());
  Tap(*menu.textField);
  EXPECT_FALSE(menu.takenHint->Owner().IsActive());
  EXPECT_EQ(menu.numberField->Text(), "2");
  EXPECT_EQ(Steps(), steps);
}

TEST_F(ContentMenus, AWidePictureStandsWhereTheSquareOneStood) {
  auto& menu = Add<ImageMenuController>(CreationType::Image);
  SceneObject& picture = app.FindComponent<ImageObjectLoader>()->Owner();
  Bounds before = BoundsOf(picture);
  std::string path = testing::TempDir() + "wide.png";
  // Twice as wide as high, so the picture gets lower than the square one. With a fixed centre its
  // foot would then hang above the ground, so the object has to move too.
  ASSERT_TRUE(Files::Write(path, EncodePng(Picture(3000, 1500, Color::Red))));
  app.Service<FileDialogs>().Script(path);
  menu.ChooseFile();
  auto isReading = [&] { return app.Service<FilesBeingRead>().AreThereAny(); };
  // First wait until the reading has begun, then until it is over. Waiting for the end alone could
  // succeed before anything was read.
  ASSERT_TRUE(RunUntil(app, isReading));
  ASSERT_TRUE(RunUntil(app, [&] { return !isReading(); }));
  EXPECT_NE(Stored<ImageObjectData>().imgHash, "") << "what is saved now names it";
  EXPECT_LT(BoundsOf(picture).Size().y, 0.6f * before.Size().y);
  EXPECT_NEAR(BoundsOf(picture).min.y, before.min.y, 0.001f);
  // The record must have the corrected height as well, or the picture would stand elsewhere when
  // the project is loaded.
  EXPECT_NEAR(VectorValueExtension::ToVector3(Stored<ImageObjectData>().position).y, picture.Position().y,
              0.001f);
  Undo();
  EXPECT_NEAR(BoundsOf(picture).min.y, before.min.y, 0.001f);
  EXPECT_NEAR(BoundsOf(picture).max.y, before.max.y, 0.001f);
}

TEST_F(ContentMenus, APictureThatIsDeletedWhileItsFileIsReadLeavesNothingToUndo) {
  auto& menu = Add<ImageMenuController>(CreationType::Image);
  std::string path = testing::TempDir() + "small.png";
  ASSERT_TRUE(Files::Write(path, EncodePng(Picture(4, 4, Color::Red))));
  app.Service<FileDialogs>().Script(path);
  menu.ChooseFile();
  auto isReading = [&] { return app.Service<FilesBeingRead>().AreThereAny(); };
  ASSERT_TRUE(RunUntil(app, isReading));
  // This is real time and no frame runs in it, so the result can be ready while the app hasn't
  // taken it up.
  std::this_thread::sleep_for(std::chrono::milliseconds(300));  // it is read, and nobody knows yet
  manager->SelectAnchorObject(app.FindComponent<ImageObjectLoader>()->Owner());
  manager->DeleteObject();
  // Counted after the deletion, whose own step is thus included. The late result must not add
  // another.
  size_t steps = Steps();
  ASSERT_TRUE(RunUntil(app, [&] { return !isReading(); }));
  EXPECT_EQ(Steps(), steps);
}

TEST_F(ContentMenus, AFileThatIsNoPictureChangesNothing) {
  auto& menu = Add<ImageMenuController>(CreationType::Image);
  size_t steps = Steps();
  app.Service<FileDialogs>().Script(std::string("/etc/passwd"));
  menu.ChooseFile();
  auto isTold = [&] {
    auto labels = app.FindComponents<Label>();
    return std::ranges::any_of(labels,
                               [](auto* label) { return label->text.starts_with("This file can't"); });
  };
  // The message tells that the attempt is over, so the record and the steps are compared only
  // after it.
  EXPECT_TRUE(RunUntil(app, isTold));
  EXPECT_EQ(Stored<ImageObjectData>().imgHash, "");
  EXPECT_EQ(Steps(), steps);
}

TEST_F(ContentMenus, TheMediaSheetBeginsWithPhotosAndIsAsHighAsItsTab) {
  SceneObject& object = AddElement(*canvas, "MediaMenu").Fill().Owner();
  auto addPanel = [&](const char* name) -> UIPanel& {
    return AddElement(object, name).Owner().AddComponent<UIPanel>();
  };
  // This sheet is put together by hand from two panels, two tabs and a button, all assigned in the
  // callback that gets the component.
  auto& menu = object.AddComponent<MediaMenuController>([&](MediaMenuController& media) {
    media.MenuId = "MediaMenu";
    media.bottomPanel = addPanel("Bottom");
    media.photoPanel = addPanel("Photos");
    media.videoPanel = addPanel("Videos");
    media.hideButton = AddButton(object, "Hide");
    auto& tabs = AddTabs(object, {"Photo", "Video"});
    media.photoToggle = tabs.Toggles()[0];
    media.videoToggle = tabs.Toggles()[1];
  });
  Frame();
  menu.videoToggle->SetIsOn(true);
  app.Run(1, 0.1f);
  EXPECT_TRUE(menu.videoPanel->IsShow());
  EXPECT_NEAR(menu.bottomPanel->Frame().Size().y, 140, 0.1f);
  // Opened again while the video tab is chosen, the sheet must go back to photos, and its height
  // from 140 to 238.
  menu.OnOpen(false);
  app.Run(1, 0.1f);
  EXPECT_TRUE(menu.photoPanel->IsShow());
  EXPECT_FALSE(menu.videoPanel->IsShow());
  EXPECT_NEAR(menu.bottomPanel->Frame().Size().y, 238, 0.1f);
}

}  // namespace Mokura::Editor
