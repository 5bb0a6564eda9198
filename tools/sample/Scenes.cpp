/*
 * Builds the sample project: four scenes of one harbour, the models they show and the scripts that
 * go with them. MakeProject has AddScenes fill one Scene after the other and add it to the
 * project, and the order of these additions sets the scenes' indexes. Scene extends SceneWriter
 * with what the scenes share, such as the time of day that picks a toy's animation. Scene::Toy and
 * MakeToys both form their ids with IdOf, so a toy's short name must be the same in both.
 */
#include <cstdio>

#include "Harbour.h"
#include "SceneWriter.h"
#include "Toys.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace Mokura {

namespace Harbour {
namespace {

// An object keeps its uid in all scenes: so it moves from place to place. The scripts know some of them.
const char* const island = "f8db6ff0-f9f0-4a44-b2b1-e7fd96670cf8";
const char* const lighthouse = "8cc2e512-8696-4e67-95b7-5e008a7c7a71";
const char* const boat = "17ba8c45-877e-44c7-a72e-869af50b38b4";
const char* const whale = "1c01477e-1cdf-4fa7-bd58-fb267f18cf05";
const char* const sun = "36b37f1f-6951-4f62-becf-f7e127d8d567";
const char* const gull = "0a4d7706-56ac-4171-a3fb-8d62bdb21436";
const char* const clouds = "1fc7916e-7543-4012-bc8d-e67a9ffc88cc";
const char* const raft = "300a9e73-651b-45f9-891c-3d4a0014a93b";
const char* const title = "62456336-64a1-487b-8a96-28011033dbde";
const char* const poster = "d462ba6b-7e21-416b-bbdd-a833c15915b2";
const char* const film = "50db5153-ef1b-433f-af44-198e1dbe1b6c";
const char* const surf = "0e4f5fa5-136c-412a-9103-0be70fea4aa3";
// Not the uid of the whale at noon, so the two count as different objects and neither moves to the
// other's place.
const char* const sleepyWhale = "0d6d4452-d037-4a5b-9b9a-2311cbcf8b56";

// Turns a short name into the id of a library object: "boat" becomes "2_harbour_1_mokf-boat".
std::string IdOf(const char* toy) { return std::string("2_harbour_1_mokf-") + toy; }

// A scene at one time of day, with the sea as its floor: a toy at y = 0 sits at sea level.
class Scene : public SceneWriter {
 public:
  Scene(std::string id, std::string name, std::string description, TimeOfDay time, int sky)
      : SceneWriter(std::move(id), std::move(name), std::move(description), sky, seaHeight), time_(time) {}

  void Toy(const char* uid, const char* name, const char* toy, const Place& place) {
    // The scene's time names the first part of the animation, so one boat model serves day, dusk
    // and night. Morning and noon both use the day.
    Object(uid, name, IdOf(toy), place).animation = {NameOf(time_), "Loop"};
  }
  void Title(int color) {
    // Letters look towards -z.
    SceneWriter::Title(title, "Little Harbour", color, {{0.62f, 1.5f, 2.02f}, {0, 180, 0}, 0.42f});
  }
  void Picture(const Place& place) {
    // Poster and film have uids of their own. They take the same kind of place, from OnScreen, and
    // no scene has both.
    Add<ImageObjectData>(data_->imageData, poster, "Poster", place).imageURL = MediaAddress("poster.png");
  }
  void Film(const Place& place) {
    auto& record = Add<VideoObjectData>(data_->videoData, film, "Film", place);
    record.videoURL = MediaAddress("film.mp4");
    record.loop = record.autoPlay = true;
    record.sensGreenScreen = 1;
  }
  void Sound(const char* uid, const char* name, const char* file, float volume) {
    // Stands at the origin of the scene, at sea level.
    auto& record = Add<AudioObjectData>(data_->audioData, uid, name, {Zero});
    record.audioURL = MediaAddress(file);
    record.loop = record.autoPlay = true;
    record.volume = volume;
  }

 private:
  TimeOfDay time_;
};

// On the cloth of the cinema, from edge to edge.
Place OnScreen(const Place& raft) {
  // The cloth's offset is given for an unturned raft of scale 1, so it has to be turned and scaled
  // along with the raft. At scale 0.88 the cloth sits 0.74 * 0.88 = 0.65 above the raft's origin,
  // and turning the raft about the upright axis doesn't alter that.
  Vec3 cloth = FromEuler(raft.turn) * Vec3(0, 0.74f, 0.17f) * raft.scale;
  // The picture takes over the raft's turn and grows with it: a raft of scale 0.9 gives 1.52 * 0.9
  // = 1.37.
  return {raft.at + cloth, raft.turn, 1.52f * raft.scale};
}

// What is there at any time. The sun's rod leans to the left in the morning.
void AddHarbour(Scene& scene, float sunLean, float wind) {
  scene.Toy(island, "Island", "island", {Zero});
  scene.Toy(lighthouse, "Lighthouse", "lighthouse", {{2.15f, 0.62f, 1.2f}});
  // Stands behind the harbour with its foot below the water. The lean goes from 28 degrees in the
  // morning over 4 at noon to -31 in the evening, which carries the sun across the sky. At night
  // the same rod holds the moon.
  scene.Toy(sun, "Sun", "sun", {{0, -0.3f, 4}, {0, 0, sunLean}});
  // The wind only shifts the clouds sideways, from 0.5 at noon to -0.5 in the evening.
  scene.Toy(clouds, "Clouds", "clouds", {{wind, 0, 0}});
  scene.Sound(surf, "Surf", "surf.ogg", 35);
  // Lamps from the library light the quay.
  const char* const lamps[] = {"19be5bee-c3ac-43a2-8166-a3502daf7956",
                               "7a160c99-1cd7-4505-96e4-7108767ddbcc"};
  for (int i : {0, 1}) {
    // The lamps stand 1.6 apart, at x = -1.95 and -0.35.
    scene.Object(lamps[i], "Lamp", "11_furnitures_05_lamp-01",
                 {{-1.95f + 1.6f * i, 0.54f, -0.42f}, {0, 90, 0}, 0.38f});
  }
}

// Morning and noon call this with the same uids, so the furniture stays where it is between them.
// The chairs stand 0.23 to either side of the table and are turned half a circle from each other.
void AddCafe(Scene& scene) {
  scene.Object("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f01", "Table", "11_furnitures_03_table-01",
               {{-1.15f, 0.305f, -0.3f}, Zero, 0.2f});
  scene.Object("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f02", "Chair", "11_furnitures_04_chair-01",
               {{-1.38f, 0.315f, -0.3f}, {0, 270, 0}, 0.22f});
  scene.Object("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f03", "Chair", "11_furnitures_04_chair-01",
               {{-0.92f, 0.315f, -0.3f}, {0, 90, 0}, 0.22f});
  scene.Object("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f04", "Plant", "11_furnitures_06_plant-01",
               {{-0.5f, 0.35f, -0.12f}, Zero, 0.25f});
}

void AddScenes(PmokLoader::PMOKData& project) {
  // The four scenes are added in the order of the day, which gives them the indexes 0 to 3. The
  // first has a second role: MakeProject takes the project's background colour from it.
  Scene morning("a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d01", "Morning",
                "The Marigold is ready to sail. Tap her, and off she goes.", TimeOfDay::Day, 0xFBDCC4);
  morning.LookFrom({0.5f, 4.1f, -8.6f}, {0.3f, 1.0f, 0});
  AddHarbour(morning, 28, 0.15f);
  AddCafe(morning);
  morning.Title(0xE0523F);
  morning.Toy(boat, "Marigold", "boat", {{0.98f, 0, -1.35f}});
  morning.Toy(gull, "Gull", "gull", {Zero});
  morning.Line("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f11", {0.98f, 0.8f, -1.5f}, 0, "Marigold",
               "Tap the boat: she casts off and takes you to noon.");
  morning.Note("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f12", {2.15f, 2.1f, 0.9f}, 0xEC3939,
               "The lighthouse. Its lamp turns all day, because nobody has found the switch.");
  morning.AddTo(project);

  Scene noon("a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d02", "Noon",
             "Out at sea, somebody wants to play. Tap the whale!", TimeOfDay::Day, 0xBFE7F0);
  noon.LookFrom({0.2f, 3.9f, -8.6f}, {0.2f, 1.0f, 0});
  AddHarbour(noon, 4, 0.5f);
  AddCafe(noon);
  noon.Title(0x2F6FB0);
  // The same uid as in the morning, at a new place and turned by 60 degrees: the boat has left the
  // quay.
  noon.Toy(boat, "Marigold", "boat", {{1.45f, 0, -1.5f}, {0, 60, 0}});
  noon.Toy(gull, "Gull", "gull", {Zero});
  noon.Toy(whale, "Whale", "whale", {{-0.45f, 0, -2.75f}, {0, 282, 0}, 1.1f});
  // Kept in a variable because the poster's place is worked out from the raft's. Changing it moves
  // both.
  Place farOut{{-2.75f, 0, -1.1f}, {0, 340, 0}, 0.9f};
  noon.Toy(raft, "Cinema", "cinema", farOut);
  noon.Picture(OnScreen(farOut));
  noon.Note("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f13", {-1.15f, 0.6f, -0.4f}, 0xECA539,
            "The smallest café in the world. Breakfast until eleven, two guests at a time.");
  noon.AddTo(project);

  Scene evening("a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d03", "Evening",
                "The Marigold is home, and the cinema has come by raft. Tap the sun to let it set.",
                TimeOfDay::Dusk, 0xF7B08C);
  evening.LookFrom({-0.2f, 3.8f, -8.6f}, {0.12f, 1.05f, 0});
  AddHarbour(evening, -31, -0.5f);
  evening.Title(0xB8424E);
  evening.Toy(boat, "Marigold", "boat", {{0.98f, 0, -1.5f}, {0, 180, 0}});
  evening.Toy(gull, "Gull", "gull", {Zero});
  // Used for the evening and again for the night, so the raft stays put between the two while the
  // film takes the place of the poster.
  Place inHarbour{{-0.98f, 0, -2.0f}, {0, 6, 0}, 0.88f};
  evening.Toy(raft, "Cinema", "cinema", inHarbour);
  evening.Picture(OnScreen(inHarbour));
  evening.Line("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f31", {2.05f, 2.4f, 0.9f}, 0, "Lights on",
               "From dusk on the lamp shows everybody the way home. Tap the lighthouse to ring its bell.");
  evening.AddTo(project);

  Scene night("a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d04", "Night",
              "Film night. Tonight: The Whale Who Loved the Moon. Tap the moon for a new day.",
              TimeOfDay::Night, 0x1A2148);
  night.LookFrom({-0.2f, 3.4f, -8.4f}, {0.12f, 1.1f, 0});
  AddHarbour(night, 14, 0.2f);
  night.Title(0xFFD98A);
  night.Toy(boat, "Marigold", "boat", {{0.98f, 0, -1.4f}, {0, 180, 0}});
  night.Toy(raft, "Cinema", "cinema", inHarbour);
  night.Film(OnScreen(inHarbour));
  // Her own model as well as her own uid: MakeToys builds the night whale separately.
  night.Toy(sleepyWhale, "Sleepy whale", "night-whale", {{0.75f, 0, -2.75f}, {0, 120, 0}});
  night.Note("6cbe1a52-3a5c-4f7a-9e63-0c2e7a7b9f21", {1.15f, 0.5f, -2.7f}, 0x9839EC,
             "Front row. She comes every night, and she still cries at the end.");
  night.AddTo(project);
}

}  // namespace

// Pairs each model with the id that the scenes use for it. The whale is built twice, once for the
// day and once for the night.
Toys MakeToys() {
  return {{IdOf("island"), MakeIsland()},
          {IdOf("lighthouse"), MakeLighthouse()},
          {IdOf("boat"), MakeBoat()},
          {IdOf("whale"), MakeWhale(TimeOfDay::Day)},
          {IdOf("night-whale"), MakeWhale(TimeOfDay::Night)},
          {IdOf("gull"), MakeGull()},
          {IdOf("clouds"), MakeClouds()},
          {IdOf("sun"), MakeSun()},
          {IdOf("cinema"), MakeCinema()}};
}

// Puts the whole project together. The scripts come from scriptFolder; the models are not part of
// the result and come from MakeToys.
PmokLoader::PMOKData MakeProject(const std::string& scriptFolder) {
  PmokLoader::PMOKData project;
  project.pmokversion = PmokLoader::DefaultPMOKVersion;
  project.metadata->projectId = projectId;
  project.sceneSettings->skyDome = false;
  AddScenes(project);
  // Needs AddScenes to have run, as it reads the first scene.
  project.sceneSettings->cameraBackgroudColor = project.sceneList.scenes[0]->data->cameraBackgroudColor;
  project.sceneSettings->BGM->path = MediaAddress("music.ogg");
  project.sceneSettings->BGM->aliasName = "Harbour waltz";
  project.sceneSettings->BGM->volume = 40;
  for (const std::string& path : Files::List(scriptFolder)) {
    auto script = std::make_shared<PmokLoader::ScriptFile>();
    // Keeps what follows the last slash: "scripts/boat.js" becomes "boat.js". Without a slash,
    // rfind gives npos, and adding 1 wraps it to 0, so the whole path stays.
    script->fileId = path.substr(path.rfind('/') + 1);
    // A file that can't be read doesn't stop the project: it is still listed, with the fallback
    // text.
    script->script = Files::ReadText(path).ValueOr("");
    project.scriptList.files.push_back(script);
  }
  return project;
}

}  // namespace Harbour

}  // namespace Mokura
