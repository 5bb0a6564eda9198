// Draws the simulated room as it is seen from several places: draw_room FOLDER [ROOM.glb]
#include <iostream>

#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/render/Stage.h"
#include "engine/storage/Files.h"
#include "engine/tasks/TaskPool.h"

using namespace Engine;

int main(int count, char** arguments) {
  if (count < 2) {
    std::cerr << "draw_room: say where the pictures go\n";
    return 1;
  }
  struct Look {
    const char* name;
    Vec3 from, at;
  };
  const Look looks[] = {{"start", {0, 1.5f, 0}, {0, 1, 2}},
                        {"floor", {0.2f, 1.5f, 0.4f}, {0, 0, 1.7f}},
                        {"sideboard", {0.3f, 1.45f, 1.5f}, {0.2f, 0.85f, 2.8f}},
                        {"table", {-0.4f, 1.45f, 1.2f}, {-1.6f, 0.7f, 1.1f}},
                        {"window", {-1, 1.5f, 0.3f}, {2.2f, 1.1f, 1.4f}},
                        {"sofa", {0.6f, 1.4f, 2.3f}, {-0.2f, 0.6f, -1.5f}},
                        {"low", {-0.3f, 0.3f, 0}, {0.5f, 0.4f, 3}}};
  Stage stage(1280, 720, MOKURA_RESOURCES "/shaders");
  auto& session = stage.app.Service<ARSession>();
  session.UseDevice(
      std::make_unique<SimulatedRoom>(count > 2 ? arguments[2] : MOKURA_RESOURCES "/Room/room.glb"));
  Subscription running = session.Run();
  while (!session.Frame().picture) stage.app.Step(0.02f);
  for (const Look& look : looks) {
    session.Room()->MoveCamera(look.from, look.at);
    stage.app.Step(0.02f);
    Bytes png = EncodePng(session.TakeSnapshot().picture);
    auto written = Files::Write(std::string(arguments[1]) + "/" + look.name + ".png", png);
    if (!written) std::cerr << written.Error() << "\n";
  }
  return 0;
}
