/*
 * Checks that a report holds the whole log and a picture of the screen, that a failed export is
 * told to the user, and that the view of the log copes with a very long text. The report tool is
 * reached through the widget proxy, as in the app. Its window and its archive are made over
 * several frames, so the tests run the app until they appear. File dialogs are answered from a
 * script that must be filled before the export asks.
 */
#include "devtools/report/ReportTool.h"

#include <thread>

#include "devtools/RegisterDevTools.h"
#include "engine/base/Logger.h"
#include "engine/data/Zip.h"
#include "engine/device/FileDialogs.h"
#include "engine/images/Picture.h"
#include "engine/storage/Files.h"
#include "engine/ui/TestScreen.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "ui/RegisterWidgets.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::DevTools {

namespace {

class Reports : public TestScreen {
 protected:
  Reports() {
    RegisterWidgets(app);
    RegisterDevTools(app);
    // The tool's scene object is looked up after this call, which has to bring it up first.
    WidgetProxy::Root().ShowReportTool();
    tool = WidgetProxy::Root().ReportToolSceneObject->GetComponent<ReportTool>();
  }
  // Hides the engine's function of the same name, which is why that one is called with its
  // namespace.
  bool RunUntil(const std::function<bool()>& condition) { return Engine::RunUntil(app, condition); }
  TemporaryHome home;
  Ref<ReportTool> tool;
};

TEST_F(Reports, HoldEveryLineAndAPicture) {
  // Two threads write at once, to show that no line is lost or broken by another.
  std::thread other([] {
    for (int i = 0; i < 1000; ++i) Logger::Info("other " + std::to_string(i));
  });
  for (int i = 0; i < 1000; ++i) Logger::Warning("main " + std::to_string(i));
  tool->ShowReport();
  // A second call while the first is at work must do no harm. The window isn't open directly after
  // either call.
  tool->ShowReport();
  EXPECT_FALSE(tool->reportWindow->IsActive());
  ASSERT_TRUE(RunUntil([&] { return tool->reportWindow->IsActive(); }));
  other.join();

  std::string path = home.Path() + "/report.zip";
  // The answers are used in order: the first export meets a canceled dialog, the second gets the
  // path.
  app.Service<FileDialogs>().Script(std::nullopt);
  app.Service<FileDialogs>().Script(path);
  tool->ExportReport();
  app.Run(0.2);
  EXPECT_FALSE(Files::Exists(path)) << "canceled";
  tool->ExportReport();
  ASSERT_TRUE(RunUntil([&] { return Files::Exists(path); }));
  auto archive = ZipReader::OpenFile(path);
  ASSERT_TRUE(archive) << archive.Error();
  Bytes file = *archive->Read("Player.log");
  std::string log(file.begin(), file.end());
  for (int i = 0; i < 1000; ++i) {
    // The text behind the number is part of the search, so that "other 1" isn't found within
    // "other 10".
    EXPECT_NE(log.find("[Log] other " + std::to_string(i) + " : \n"), log.npos);
    EXPECT_NE(log.find("[Warning] main " + std::to_string(i) + " : \n"), log.npos);
  }
  EXPECT_TRUE(DecodePicture(*archive->Read("Screencap.png")));
}

TEST_F(Reports, ThatCantBeSavedSaySo) {
  // The folder doesn't exist, so the file can't be written.
  app.Service<FileDialogs>().Script(home.Path() + "/no such folder/report.zip");
  tool->ExportReport();
  auto& popup = WidgetProxy::Root().popupMessage;
  // The popup may not exist until it is first needed, so the reference is tested before it is
  // used.
  EXPECT_TRUE(RunUntil([&] { return popup && popup->IsShown(); }));
}

TEST_F(Reports, ShowOfALongLogOnlyWhatIsInSight) {
  std::string text;
  for (int i = 0; i < 100000; ++i) text += "Line " + std::to_string(i) + "\n";
  LogView& view = AddLogView(AddElement(*canvas, "Area").Pin(Anchor::Center, {300, 170}).Owner());
  view.Frame().Fill();
  // A frame lays out the view, so that it has its size before the text arrives.
  Frame();
  view.SetText(text);
  Frame();
  EXPECT_EQ(view.LineCount(), 100000u);
  EXPECT_TRUE(view.ShownText().ends_with("Line 99998\nLine 99999\n")) << view.ShownText();
  // Labels exist for the lines in sight and not for all 100000. The view starts at the end of the
  // text, where the newest lines are.
  EXPECT_LE(view.Owner().GetComponentsInChildren<Label>().size(), 12u);
  view.SetText(
      "The text of one line that is much too long for the width of the view, which has three hundred units");
  Frame();
  // Lines are counted after wrapping: this text has no line break and still fills three.
  EXPECT_EQ(view.LineCount(), 3u);
}

}  // namespace

}  // namespace Mokura::DevTools
