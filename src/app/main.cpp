#include <cstdio>

#include "app/Arguments.h"
#include "app/Composition.h"
#include "app/ProjectOpener.h"
#include "core/state/Resources.h"
#include "engine/host/WindowHost.h"
#include "engine/scene/App.h"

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
