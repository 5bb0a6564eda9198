// make_sample RESOURCES SCRIPTS: makes the sample project among the app's resources, with all that it needs
// without a network.
#include <iostream>

#include "Film.h"
#include "Harbour.h"
#include "Sounds.h"

using namespace Engine;

using namespace Mokura;

namespace {

Result<void> Make(const std::string& resources, const std::string& scripts) {
  Harbour::Toys toys = Harbour::MakeToys();
  for (auto& [id, toy] : toys) {
    Result<void> written = toy.Write(resources + "/AssetData/objects/harbour", id);
    if (!written) return written;
  }
  std::string media = resources + "/AssetData/media/" + Harbour::projectId;
  Result<void> sounds = MakeSounds(media), film = MakeFilm(resources, media);
  if (!sounds || !film) return sounds ? film : sounds;
  PmokLoader::PMOKData project = Harbour::MakeProject(scripts);
  Harbour::DrawThumbnails(project, toys, resources);
  return PmokLoader::CreatePmok(project.pmokversion, project,
                                resources + "/sampleProjects/Little Harbour.pmok");
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "make_sample: say where the resources and the project's scripts are\n";
    return 1;
  }
  try {
    Result<void> made = Make(arguments[1], arguments[2]);
    if (made) return 0;
    std::cerr << "make_sample: " << made.Error() << "\n";
  } catch (const std::exception& failure) {
    std::cerr << "make_sample: " << failure.what() << "\n";
  }
  return 1;
}
