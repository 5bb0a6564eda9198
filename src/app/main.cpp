#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "app/Arguments.h"
#include "app/CommandLineHost.h"
#include "app/Composition.h"
#include "app/ProjectOpener.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/MokuraRuntimeSettings.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/host/WindowHost.h"
#include "engine/scene/App.h"
#include "engine/storage/Storage.h"
#include "project/ViewerOptions.h"
#include "site/SiteProcess.h"

using namespace Mokura;

namespace {

constexpr int wrongArguments = 2, cannotOpen = 1;

int Fail(int status, const std::string& message) {
  std::fprintf(stderr, "mokura: %s\n", message.c_str());
  return status;
}

// What comes in place of the home page.
void SetStart(App& app, const Arguments& arguments, ProjectOpener::PMOKDataPtr project) {
  using Kind = Arguments::Kind;
  auto& opener = app.Service<ProjectOpener>();
  const std::string& value = arguments.value;
  if (arguments.kind == Kind::File)
    opener.atStart = [&opener, value, project] { opener.OpenFile(value, project); };
  if (arguments.kind == Kind::Project) opener.atStart = [&opener, value] { opener.ViewProject(value); };
  if (arguments.kind != Kind::Host) return ViewerOptions::ForgetHost();
  app.Bindings().Bind<Web::IHostApp>().ToShared(
      std::make_shared<CommandLineHost>(Web::HostIntent{"", value, arguments.config}));
  opener.atStart = [&app] {
    GameStatic::NextScene = "";  // it was just started
    app.LoadScene(AppScenes::HostApp);
  };
}

}  // namespace

int main(int count, char** words) {
  auto arguments = Arguments::Parse({words + 1, words + count});
  if (!arguments) return Fail(wrongArguments, arguments.Error() + "\nTry ./run --help");
  if (arguments->kind == Arguments::Kind::Help) return std::fputs(Arguments::Usage().c_str(), stdout) < 0;

  MokuraRuntimeSettings::isDevStart = arguments->isForDevelopers;
  ProjectOpener::PMOKDataPtr project;
  if (arguments->kind == Arguments::Kind::File) {
    auto read = ProjectOpener::ReadFile(arguments->value);
    if (!read) return Fail(cannotOpen, read.Error());
    project = *read;
  }

  // Before there are other threads. A file that the user has chosen counts.
  setenv("ALSOFT_CONF", Resources::Path("openal.conf").c_str(), false);
  Site::SiteProcess site;
  App app;
  const bool hasOwnSite = Settings::Text("server").empty();
  if (hasOwnSite) {
    auto address = site.Start(app.Service<Storage>().Root());
    if (!address) Logger::Error("The home page can't be shown: " + address.Error());
    if (address) Settings::Set("server", *address);
  }
  auto siteCare = app.On(Phase::Input, [&site] { site.KeepRunning(); });
  HostOptions options;
  options.shaderFolder = Resources::Path("shaders");
  options.beginsWithPage = arguments->kind == Arguments::Kind::Home;
  options.remembersPages = !hasOwnSite;  // whoever had this address before may have left something there
  auto host = WindowHost::Open(app, options);
  if (!host) return Fail(cannotOpen, host.Error());
  if (hasOwnSite) UseSite(app, site);
  ComposeApp(app);
  SetStart(app, *arguments, project);
  app.LoadScene(AppScenes::Start);
  (*host)->Run();
  // What is still being written has time to end. A share that keeps silent would hold the process, and with it the
  // address of the home page, long after the window has gone.
  constexpr unsigned longestEnd = 60;  // seconds
  alarm(longestEnd);
}
