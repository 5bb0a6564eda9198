// Draws the simulated room as it is seen from several places: draw_room FOLDER [ROOM.glb]
#include <iostream>

#include "engine/ar/ARCamera.h"
#include "engine/ar/Posters.h"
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
  // Holds its own copy of the folder. A picture that can't be written is reported and the others
  // still follow.
  auto save = [folder = std::string(arguments[1])](const std::string& name, const Picture& picture) {
    auto written = Files::Write(folder + "/" + name + ".png", EncodePng(picture));
    if (!written) std::cerr << written.Error() << "\n";
  };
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
  // The session needs its device before it runs. A room file on the command line replaces the
  // built-in one.
  session.UseDevice(
      std::make_unique<SimulatedRoom>(count > 2 ? arguments[2] : MOKURA_RESOURCES "/Room/room.glb"));
  // Held until main ends, as the session has to run for all the pictures. The loop after it waits
  // for the first camera picture.
  Subscription running = session.Run();
  while (!session.Frame().picture) stage.app.Step(0.02f);
  for (const Look& look : looks) {
    session.Room()->MoveCamera(look.from, look.at);
    // The step lets the session take in the new place of the camera before the snapshot.
    stage.app.Step(0.02f);
    save(look.name, session.TakeSnapshot().picture);
  }

  // What an app shows: its own things in front of the room, and prints in it; on a phone.
  std::vector<RoomPrint> prints{RoomPrint::OnSideboard(std::make_shared<Texture>(MakePoster(3)))};
  // The table gets posters 0 to 7, each at the place of its number; poster 3 is thus in the room
  // twice.
  for (int i = 0; i < 8; ++i)
    prints.push_back(RoomPrint::OnTable(std::make_shared<Texture>(MakePoster(i)), i));
  session.Room()->SetPrints(prints);
  SceneObject& origin = stage.app.CreateObject("Origin");
  // One metre of the room is 20 units for the app, so places in the room are multiplied by 20
  // below.
  origin.SetLocalScale(Vec3(20));
  stage.camera->Owner().SetParent(&origin, false);
  stage.camera->Owner().AddComponent<ARCamera>();
  stage.AddSun();
  // Lands at (4, 3, 30). Its side of 6 is 0.3 metres in the room, and half of it is its height of
  // 3, so it stands on the floor.
  stage.Add(Shapes::Cube(), Painted({0.9f, 0.5f, 0.2f}), Vec3(0.2f, 0.15f, 1.5f) * 20.0f, Vec3(6));
  // Raised by half its side, to stand on the print.
  stage.Add(Shapes::Cube(), Painted({0.2f, 0.5f, 0.8f}), prints[0].pose.position * 20.0f + Vec3(0, 1, 0),
            Vec3(2));
  for (const Look& look : {Look{"things", {0, 1.6f, 0}, {0.1f, 0.4f, 2}},
                           Look{"prints", {-0.5f, 1.7f, 1.2f}, {-1.6f, 0.7f, 1.2f}}}) {
    session.Room()->MoveCamera(look.from, look.at);
    for (bool isPhone : {false, true}) {
      // Each view is drawn wide and upright; the step after it lets the app follow the new size.
      stage.app.Service<Screen>().Set(isPhone ? 540 : 1280, isPhone ? 1170 : 720, 96);
      stage.app.Step(0.02f);
      save(std::string(look.name) + (isPhone ? "-phone" : ""), stage.Draw());
    }
  }
  return 0;
}
