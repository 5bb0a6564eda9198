// What texts, pictures, videos and notes hold: changed by touches, saved, and there again.
#include "app/Editing.h"
#include "backend/Backend.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "editor/contents/AnnotationMenuController.h"
#include "editor/contents/ImageMenuController.h"
#include "editor/contents/TextMenuController.h"
#include "editor/contents/VideoMenuController.h"
#include "engine/device/FileDialogs.h"
#include "engine/storage/Files.h"
#include "scene_objects/annotations/AnnotationPoint.h"
#include "scene_objects/images/ImageObjectLoader.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura {

namespace {

// Fills a project with a text, a picture, a video and a note through their sheets, leaves it,
// opens it again and compares what the new components hold. A second test saves by key while a
// field is being written in. Add has to come before Sheet, since the sheet opens by itself when
// the thing is placed, and Close comes before the next Add. Values that are compared across the
// reopening are kept as copies or written out, as the components go with their scene.
class EditingContents : public Editing {
 protected:
  // The button only chooses the kind; the tap on the ground then sets it there. The time that
  // follows lets the sheet open, which Sheet expects without waiting.
  void Add(const std::string& what, Vec3 place) {
    TapNamed("Add");
    TapButton(what);
    Tap(PointOf(place));
    app.Run(1.5, 0.1f);
  }
  // The menu has to exist in the scene already, since it is used at once. A closed panel is noted
  // as a failure, but the test goes on.
  template <class Menu>
  Menu& Sheet() {
    auto& menu = *app.FindComponent<Menu>();
    EXPECT_TRUE(menu.panels.front()->IsShow()) << "it is open as soon as the thing stands there";
    return menu;
  }
  void Close(const Editor::EditorMenu& menu) {
    Tap(Middle(*menu.panels.front()->Owner().FindChild("Head")->GetComponentInChildren<Button>()));
    app.Run(1, 0.1f);
    EXPECT_FALSE(menu.panels.front()->IsShow());
  }
  // Control and A select what the field holds, so the text replaces it instead of being added to
  // it. The tap comes first because keys go to the field that has the focus.
  void Write(const Ref<TextInput>& field, const std::string& text) {
    Tap(Middle(*field));
    auto& input = app.Service<Input>();
    input.PostKey({.key = "a", .control = true}, true);
    input.PostKey({.text = text}, true);
    app.Run(0.2);
  }
  // The index counts the children of the object with the ColorChoice from 0, so 2 taps the third.
  void TapColor(const Component& sheet, size_t index) {
    Tap(Middle(*sheet.Owner()
                    .GetComponentInChildren<Editor::ColorChoice>()
                    ->Owner()
                    .Child(index)
                    ->GetComponent<Button>()));
  }
  template <class T>
  T& The() {
    return *app.FindComponent<T>();
  }
};

}  // namespace

TEST_F(EditingContents, AllContentsAreThereAgainWhenTheProjectIsOpenedAgain) {
  auto& opener = app.Service<ProjectOpener>();
  opener.CreateProject();
  ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
  app.Run(1, 0.1f);
  TapButton("Use this name");

  Add("Text", {0, 0, 0});
  auto& texts = Sheet<Editor::TextMenuController>();
  Write(texts.inputField, "Halo\nDunia");
  TapColor(texts, 2);
  Tap(Middle(*texts.fonts));
  app.Run(0.5, 0.1f);
  TapButton("Nunito Sans Bold");
  Rect depth = texts.depth->Frame().ScreenArea();
  // Three quarters along the slider, which is why a depth above 0.6 is expected after reopening.
  Tap({depth.x + depth.width * 0.75f, depth.Center().y});
  Close(texts);
  // A copy, to compare with after reopening. It must differ from white, or a tap that changed
  // nothing would go unnoticed.
  Color red = The<TextBase>().SelectedColor;
  EXPECT_NE(red, Color::White);

  Add("Picture", {-2, 0, 2});
  Picture green(40, 20);
  // A pixel takes four bytes. Starting at 1, each round sets bytes 1 and 3 of a pixel, its green
  // and its alpha, and the step of 4 leads to the next pixel.
  for (size_t i = 1; i < green.pixels.size(); i += 4) green.pixels[i] = green.pixels[i + 2] = 255;
  std::string file = home.Path() + "/green.png";
  ASSERT_TRUE(Files::Write(file, EncodePng(green)));
  // The answer is laid ready before the tap that asks for a file, so no real dialog has to be
  // served.
  app.Service<FileDialogs>().Script(file);
  TapButton("Choose a file");
  ASSERT_TRUE(RunUntil([&] { return !The<ImageObjectLoader>().GetImageHash().empty(); }));
  Close(Sheet<Editor::ImageMenuController>());

  Add("Video", {2, 0, -2});
  auto& videos = Sheet<Editor::VideoMenuController>();
  Write(videos.youtubeUrlInputField, "app://Videos/missing.mp4");
  TapButton("Play again and again");
  TapButton("Green screen");
  Write(videos.sensitivityGreenScreenInputText, "0.50");
  Close(videos);

  Add("Note", {-2, 0, -2});
  auto& notes = Sheet<Editor::AnnotationMenuController>();
  Write(notes.numberField, "7");
  Write(notes.textField, "A harbour");
  TapColor(notes, 4);
  Close(notes);

  TapNamed("Menu");
  TapButton("Exit");
  TapButton("Save and exit");
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  app.Run(0.5, 0.1f);
  // The project that was just left is still the current one, which gives its ID without a search
  // through the list.
  opener.EditProject(Backend::Instance().GameDataModule->CurrentRoom()->ID);
  ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));

  auto& text = The<TextBase>();
  EXPECT_EQ(text.GetRenderText(), "Halo\nDunia");
  EXPECT_EQ(HtmlRgb(text.SelectedColor), HtmlRgb(red));
  EXPECT_EQ(text.GetFontName(), "NunitoSans-Bold");
  EXPECT_GT(text.GetDepth(), 0.6f);
  auto& picture = The<ImageObjectLoader>();
  // The texture comes some time after the scene, so this waits. A width of 40 tells that it is the
  // picture written above.
  EXPECT_TRUE(RunUntil([&] { return picture.LoadedTexture() && picture.LoadedTexture()->Width() == 40; }));
  auto& video = The<YoutubeSimplifiedController>();
  EXPECT_EQ(video.url(), "app://Videos/missing.mp4");
  EXPECT_TRUE(video.IsLooping());
  EXPECT_FALSE(video.autoPlayARMode());
  EXPECT_TRUE(video.greenScreenVideo);
  EXPECT_NEAR(video.GetSensitivityGreenScreen(), 0.45f, 0.001f);
  auto& note = The<AnnotationPoint>();
  EXPECT_EQ(note.Number(), "7");
  EXPECT_EQ(note.Annotation, "A harbour");
  EXPECT_EQ(HtmlRgb(note.Color), HtmlRgb(ParseAnnotationColor(AnnotationColor::Red)));
}

TEST_F(EditingContents, WhoSavesByKeyGoesOnWriting) {
  MakeProject();
  auto& input = app.Service<Input>();
  const KeyPress save{.key = "s", .control = true};
  Add("Text", {0, 0, 0});
  auto& texts = Sheet<Editor::TextMenuController>();
  Tap(Middle(*texts.inputField));
  // The caret goes to the end, the project is saved, and writing goes on. "Text" becomes "Text 2"
  // only if the save leaves both focus and caret alone; a lost focus would leave "Text".
  for (const KeyPress& press : {KeyPress{.key = "End"}, save, {.text = " 2"}}) {
    app.Run(0.2);
    input.PostKey(press, true);
    input.PostKey(press, false);
  }
  app.Run(0.2);
  EXPECT_EQ(texts.inputField->Text(), "Text 2");
  // The file alone isn't enough: while the ring is shown it would take the tap with which Close
  // shuts the sheet.
  ASSERT_TRUE(RunUntil([&] { return StoredProject(CurrentProject().ID).HasFile() && !IsBusy(); }));
  Close(texts);

  Add("Video", {2, 0, 0});
  auto& field = *Sheet<Editor::VideoMenuController>().youtubeUrlInputField;
  Write(field, "app://Videos/missing.mp4");
  // The field is neither left nor confirmed before this, so the save itself has to hand the
  // written address to the video.
  input.PostKey(save, true);
  app.Run(0.2);
  EXPECT_EQ(The<YoutubeSimplifiedController>().url(), field.Text()) << "what was written is saved, too";
  EXPECT_TRUE(field.HasFocus());
}

}  // namespace Mokura
