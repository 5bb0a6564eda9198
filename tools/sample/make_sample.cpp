// make_sample RESOURCES SCRIPTS: makes the sample projects among the app's resources, with all that they need
// without a network. The scripts are the harbour's.
#include <iostream>

#include "Film.h"
#include "Harbour.h"
#include "Markers.h"
#include "Sounds.h"
#include "Workshop.h"
#include "engine/models/ModelBuilder.h"
#include "engine/storage/Files.h"
#include "objects/Portrait.h"

using namespace Engine;

using namespace Mokura;

namespace {

// Writes a package with a portrait for each toy and stops at the first that fails. One app serves
// all of them and ends on return, before the film and the pictures are made.
Result<void> WriteToys(const Harbour::Toys& toys, const std::string& resources) {
  App app;
  PortraitStudio studio(app, resources + "/shaders");
  for (auto& [id, toy] : toys) {
    SceneObject& object = BuildModel(toy.Finish());
    // The objects stay in this app until it ends, so each is switched off and left to the portrait
    // studio to show.
    object.SetActive(false);
    Result<void> written = toy.Write(resources + "/AssetData/objects/harbour", id, studio.Draw(object));
    if (!written) return written;
  }
  return {};
}

Result<void> Make(const std::string& resources, const std::string& scripts) {
  Harbour::Toys toys = Harbour::MakeToys();
  if (Result<void> written = WriteToys(toys, resources); !written) return written;
  std::string media = resources + "/AssetData/media/" + Harbour::projectId;
  // Both are made before either is checked. If both fail, the error of the sounds is the one
  // reported.
  Result<void> sounds = MakeSounds(media), film = MakeFilm(resources, media);
  if (!sounds || !film) return sounds ? film : sounds;
  PmokLoader::PMOKData project = Harbour::MakeProject(scripts);
  // The thumbnails go into the project itself, so they have to be there before it is packed at the
  // end.
  Harbour::DrawThumbnails(project, toys, resources);
  std::string file = resources + "/sampleProjects/Little Harbour";
  Picture poster = Harbour::DrawPoster(project, toys, resources, 1440, 900);
  if (auto written = Files::Write(file + ".jpg", EncodeJpeg(poster, 88)); !written) return written;
  if (auto written = MakeMarkers(project, toys, resources); !written) return written;
  return PmokLoader::CreatePmok(project.pmokversion, project, file + ".pmok");
}

}  // namespace

int main(int count, char** arguments) {
  // The program's own name counts too, so two arguments make three.
  if (count != 3) {
    std::cerr << "make_sample: say where the resources and the project's scripts are\n";
    return 1;
  }
  try {
    Result<void> made = Make(arguments[1], arguments[2]);
    // The second project is made only if the first succeeded, and its result then takes the place
    // of the first.
    if (made) made = Workshop::Make(arguments[1]);
    if (made) return 0;
    std::cerr << "make_sample: " << made.Error() << "\n";
  } catch (const std::exception& failure) {
    // Some failures arrive as exceptions and not as a Result, such as a Studio that can't get a
    // context. Both kinds end with exit code 1.
    std::cerr << "make_sample: " << failure.what() << "\n";
  }
  return 1;
}
