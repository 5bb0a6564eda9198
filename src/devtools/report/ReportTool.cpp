/*
 * Collects the app's log and saves it as a zip file together with a picture of the screen. A hook
 * on the logger fills a Log that it shares with the component, from the component's creation until
 * its destruction. ShowReport starts Capture, which reads the screen before the window opens, lays
 * the web pages over it and keeps the result as PNG bytes. Save asks for a path and then packs
 * those bytes with the log as it stands by then.
 */
#include "devtools/report/ReportTool.h"

#include <filesystem>
#include <mutex>
#include <optional>
#include <stdexcept>

#include "core/utilities/Photographer.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Logger.h"
#include "engine/data/Zip.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "engine/ui/Widgets.h"
#include "engine/web/WebView.h"
#include "ui/menus/BackKey.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::DevTools {

namespace {

// Indexed by the number of the level, so the names have to follow the order of LogLevel, from 0 to
// 3.
const char* KindName(LogLevel level) {
  constexpr const char* names[] = {"Log", "Warning", "Error", "Exception"};
  return names[int(level)];
}

// Refs instead of plain pointers, because Capture waits between the pages and one may be gone by
// its turn.
std::vector<Ref<WebView>> ShownPages(App& app) {
  std::vector<Ref<WebView>> pages;
  for (WebView* view : app.FindComponents<WebView>()) {
    if (view->IsShown() && view->IsActiveAndEnabled()) pages.emplace_back(*view);
  }
  return pages;
}

// As it is seen: pages may be see-through.
void LayOver(Picture& screen, const Picture& page, Rect area) {
  if (page.IsEmpty()) return;
  int left = int(area.x), bottom = int(area.y);
  Picture sized = Resized(page, int(area.width), int(area.height));
  // The limits leave out what lies off the screen: a page 400 wide at 800 on a screen of 1000 is
  // copied for x from 0 to 199.
  for (int y = std::max(0, -bottom); y < std::min(sized.height, screen.height - bottom); ++y) {
    for (int x = std::max(0, -left); x < std::min(sized.width, screen.width - left); ++x) {
      const uint8_t* from = sized.Row(y) + x * 4;
      uint8_t* to = screen.Row(bottom + y) + (left + x) * 4;
      // Blends by the page's alpha: 255 takes the page, 0 keeps the screen. With an alpha of 51, a
      // page value of 200 over 100 gives (200 * 51 + 100 * 204) / 255 = 120. The screen's own
      // alpha stays untouched.
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
    }
  }
}

}  // namespace

// Lines come from any thread.
struct ReportTool::Log {
  std::mutex lock;
  std::vector<std::string> lines;
};

void ReportTool::OnComponentCreated() {
  reportWindow->SetActive(false);
  *log_ = std::make_shared<Log>();
  // The hook holds the log itself and not the component, so a line that another thread is just
  // writing still has a place to go while the component is destroyed.
  hook_ = Logger::AddHook([log = *log_](LogLevel level, const std::string& message) {
    std::lock_guard guard(log->lock);
    log->lines.push_back("[" + std::string(KindName(level)) + "] " + message +
                         " : ");  // without a stack trace
  });
  saveButton->Clicked.Subscribe(*this, [this] { ExportReport(); });
  closeButton->Clicked.Subscribe(*this, [this] { HideReport(); });
}

void ReportTool::OnComponentDestroyed() { Logger::RemoveHook(*hook_); }

void ReportTool::OnLateUpdate() {
  // Checked in every frame, so that siblings added later don't end up above the report.
  if (Owner().SiblingIndex() + 1 < Owner().Parent()->ChildCount()) Owner().MoveToFront();
}

std::string ReportTool::GetLog() const {
  std::lock_guard guard((*log_)->lock);
  std::string text;
  for (const std::string& line : (*log_)->lines) text += line + "\n";
  return text;
}

void ReportTool::ShowReport() {
  // A call during a running capture is dropped; Capture clears the flag as its last step.
  if (!capturing_) StartRoutine(Capture());
}

Routine ReportTool::Capture() {
  capturing_ = true;
  co_await EndOfFrame();
  Picture picture = GetApp().Service<Photographer>().ReadScreen();
  for (Ref<WebView> view : ShownPages(GetApp())) {
    constexpr double patience = 3;  // a page may hang
    if (!view) continue;
    Rect area = view->Area();
    // Shared with the callback, so that an answer after the deadline still has somewhere to go,
    // though it is no longer used.
    auto page = std::make_shared<std::optional<Picture>>();
    view->TakePicture([page](Picture taken) { *page = std::move(taken); });
    // Goes on as soon as the picture is there, or after 3 seconds of real time; such a page is
    // then left out. The pages take their turns, so two that hang cost 6 seconds.
    co_await Until([page, latest = GetApp().Time().RealNow() + patience] {
      return *page || App::Current().Time().RealNow() > latest;
    });
    if (*page) LayOver(picture, **page, area);
  }
  screenCapFile_ = co_await InBackground([picture = std::move(picture)] { return EncodePng(picture); });
  reportWindow->SetActive(true);
  reportText->SetText(GetLog());
  capturing_ = false;
}

void ReportTool::ExportReport() { StartRoutine(Save()); }

Routine ReportTool::Save() {
  co_await EndOfFrame();
  struct Choice {
    bool isMade = false;
    std::optional<std::string> path;
  };
  // The dialog answers through a callback. isMade tells a cancelled dialog, which has an answer
  // but no path, from one that is still open.
  auto choice = std::make_shared<Choice>();
  FileDialog dialog{.kind = FileDialog::Kind::Save,
                    .title = "Save Report",
                    .name = LocalTimeText("%d-%B-%Y_%H-%M-%S") + ".zip",
                    .filters = {{"Archive", {"zip"}}}};
  GetApp().Service<FileDialogs>().Show(dialog, [choice](auto path) { *choice = {true, std::move(path)}; });
  co_await Until([choice] { return choice->isMade; });
  if (!choice->path) co_return;
  ZipWriter archive;
  archive.Add("Player.log", GetLog());
  // Before the first capture there is no picture, and the archive holds just the log.
  if (!screenCapFile_.empty()) archive.Add("Screencap.png", screenCapFile_);
  Result<void> saved = co_await InBackground(
      [archive = std::move(archive), path = *choice->path] { return archive.WriteFile(path); });
  if (!saved) WidgetProxy::Root().ShowNotice("The report can't be saved: " + saved.Error());
}

std::string ReportTool::CombinePaths(const char* first, const std::vector<std::string>* others) {
  if (!first) throw std::invalid_argument("path1");
  if (!others) throw std::invalid_argument("paths");
  std::filesystem::path path = first;
  // With this operator an absolute part replaces everything before it: on POSIX systems "/a" with
  // "b" and "/c" gives "/c".
  for (const std::string& part : *others) path /= part;
  return path.string();
}

void BuildReportTool(SceneObject& root) {
  root.SetLayer(Layer::UI);
  root.AddComponent<UIRect>().Fill();
  SceneObject& window = AddElement(root, "ReportWindow").Fill().Owner();
  AddVeil(window).Frame().Fill(-500);  // also below notches and system bars
  VerticalLayout& panel = AddPanel(window, "Report");
  panel.Frame().Fill(16);
  HorizontalLayout& head = AddRow(panel);
  AddLabel(head, "Report", TextLook::Title).Frame().Grow();
  Button& save = AddButton(head, "Save Report", ButtonLook::Primary, Icon::Save);
  Button& close = AddIconButton(head, Icon::Close);
  window.AddComponent<ClosedByBackKey>().wayOut = close;
  LogView& log = AddLogView(panel.Owner());
  log.Frame().Prefer({-1, 0}).Grow(0, 1);
  root.AddComponent<ReportTool>([&](ReportTool& tool) {
    tool.reportWindow = window;
    tool.reportText = log;
    tool.saveButton = save;
    tool.closeButton = close;
  });
}

}  // namespace Mokura::DevTools
