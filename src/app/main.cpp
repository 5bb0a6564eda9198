#include <cstdio>
#include <cstdlib>

#include "app/Arguments.h"
#include "app/Composition.h"
#include "app/ProjectOpener.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/host/WindowHost.h"
#include "engine/scene/App.h"
#include "engine/storage/Storage.h"
#include "site/SiteProcess.h"

using namespace Mokura;

namespace {

constexpr int wrongArguments = 2, cannotOpen = 1;

int Fail(int status, const std::string& message) {
  std::fprintf(stderr, "mokura: %s\n", message.c_str());
  return status;
}

}  // namespace

int main(int count, char** words) {
  auto arguments = Arguments::Parse({words + 1, words + count});
  if (!arguments) return Fail(wrongArguments, arguments.Error() + "\nTry ./run --help");
  if (arguments->kind == Arguments::Kind::Help) return std::fputs(Arguments::Usage(), stdout) < 0;

  std::string path = arguments->value;
  if (arguments->kind == Arguments::Kind::Sample) {
    auto samples = ProjectOpener::Samples();
    if (samples.empty()) return Fail(cannotOpen, "the sample project is missing");
    path = samples[0];
  }
  ProjectOpener::PMOKDataPtr project;
  if (arguments->kind != Arguments::Kind::Project) {
    auto read = ProjectOpener::ReadFile(path);
    if (!read) return Fail(cannotOpen, read.Error());
    project = *read;
  }

  App app;
  Site::SiteProcess site;
  if (Settings::Text("server").empty()) {
    auto address = site.Start(app.Service<Storage>().Root());
    if (!address) Logger::Error("The home page can't be shown: " + address.Error());
    if (address) setenv("MOKURA_server", address->c_str(), true);
  }
  HostOptions options;
  options.shaderFolder = Resources::Path("shaders");
  auto host = WindowHost::Open(app, options);
  if (!host) return Fail(cannotOpen, host.Error());
  ComposeApp(app);
  auto& opener = app.Service<ProjectOpener>();
  opener.atStart = [&] { project ? opener.OpenFile(path, project) : opener.OpenProject(path); };
  app.LoadScene("Splashscreen");
  (*host)->Run();
}
