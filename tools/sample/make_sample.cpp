// make_sample RESOURCES SCRIPTS: makes the sample project among the app's resources, with all that it needs
// without a network.
#include <iostream>

#include "Harbour.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

Result<void> Make(const std::string& resources, const std::string& scripts) {
  for (auto& [name, toy] : Harbour::MakeToys()) {
    Result<void> written = toy.Write(resources + "/AssetData/objects/harbour", "2_harbour_1_mokf-" + name);
    if (!written) return written;
  }
  Harbour::PmokLoader::PMOKData project = Harbour::MakeProject(scripts);
  return Harbour::PmokLoader::CreatePmok(project.pmokversion, project,
                                         resources + "/sampleProjects/Little Harbour.pmok");
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "make_sample: say where the resources and the project's scripts are\n";
    return 1;
  }
  App app;
  Result<void> made = Make(arguments[1], arguments[2]);
  if (made) return 0;
  std::cerr << "make_sample: " << made.Error() << "\n";
  return 1;
}
