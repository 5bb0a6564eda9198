/*
 * Produces what the scanner needs for its markers: the stands as bundles, a project file for each
 * entry of the table, a picture for each marker and the list that names them. MakeMarkers first
 * writes the stands, because the projects need their measured heights, then makes projects and
 * prints, and finally lets MarkerFolder store the pictures. Failures travel back as a Result and
 * end the work before the list is written, while files written earlier stay behind.
 */
#include "Markers.h"

#include <map>

#include "MarkerStands.h"
#include "Paints.h"
#include "Prints.h"
#include "SceneWriter.h"
#include "backend/records/AppMarkers.h"
#include "backend/records/ListMarkerData.h"
#include "engine/bundles/Bundle.h"
#include "engine/codes/QRCode.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/text/Fonts.h"

using namespace Engine;

namespace Mokura {

namespace {

// Pictures and records side by side, as the scanner keeps them.
class MarkerFolder {
 public:
  // Keeps only a reference, so the string has to outlive the folder.
  explicit MarkerFolder(const std::string& resources) : resources_(resources) {}

  Result<void> Add(const std::string& id, const Print& print) {
    // The vectors run in parallel: entry i of each describes marker i. A new field has to be
    // filled here for each marker, or the lengths no longer agree.
    list_.marker_id.push_back(id);
    list_.path.push_back(id + ".mokura");
    list_.create_time.push_back("");
    list_.update_time.push_back("1");
    list_.title.push_back(print.title);
    list_.project_id.push_back(id);
    list_.marker_bundle_id.push_back("MokuraMarker");
    list_.base_rotation.push_back("y");
    list_.fixed_layout.push_back(false);
    list_.multi_marker.push_back(id.starts_with("harbour-"));  // seen together with others
    return Files::Write(PathOf(id), EncodeJpeg(print.Draw(resources_), 86));
  }
  Result<void> Finish() { return Files::Write(PathOf("MokuraMarkerMarkerData"), ToJson(list_)); }

 private:
  std::string PathOf(const std::string& name) const { return resources_ + "/Markers/" + name + ".mokura"; }

  const std::string& resources_;
  ListMarkerData list_;
};

// A code in the middle of a sheet, its modules in whole pixels.
Result<Picture> DrawCode(const std::string& text) {
  Result<Picture> modules = MakeQRCode(text);
  if (!modules) return modules;
  Picture sheet(Print::viewWidth, Print::viewHeight, Color::White);
  // Whole division leaves at least three modules of white above and below: 27 modules on a sheet
  // 660 high give a scale of 20 and a side of 540. A sheet with fewer rows than modules plus 6
  // would give a scale of 0 and no code.
  int scale = sheet.height / (modules->height + 6), side = modules->width * scale;
  int left = (sheet.width - side) / 2, bottom = (sheet.height - side) / 2;
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) sheet.Set(left + x, bottom + y, modules->At(x / scale, y / scale));
  }
  return sheet;
}

// --- The projects that are only on markers

struct MarkerProject {
  std::string id;
  const char *title, *line;  // of the print
  int ground, accent, sky;
  // One of MarkerStands::ids, since MakeProject looks its height up with at, which throws for
  // others.
  std::string stand;
  std::string toy;  // of the harbour; may be empty
  Place place;      // of the toy, above the stand
  const char* clip;
};
// The order counts: each entry takes the next pattern number, so a new one in between changes the
// prints of those after it.
const MarkerProject projects[] = {
    {AppMarkers::key,
     "The golden key",
     "Lay it beside the night light",
     0xF7C765,
     0xC8604C,
     0xF6E7C8,
     MarkerStands::ids[4],
     "",
     {},
     ""},
    {AppMarkers::lamp,
     "Night light",
     "It shines until somebody finds the key",
     0x54708C,
     0xF59A2F,
     0x1A2148,
     MarkerStands::ids[3],
     "lighthouse",
     {{0, 0.45f, 0}, Zero, 1.55f},
     "night"},
    {AppMarkers::whale,
     "The whale",
     "Perhaps she is the answer",
     0x9DB6E4,
     0x217C8C,
     0xD6EEF6,
     MarkerStands::ids[1],
     "whale",
     {{0, 0.1f, 0}, {0, 286, 0}, 2.1f},
     "day"},
    {AppMarkers::question,
     "Who sings?",
     "The answer lies on another print",
     0xF0907A,
     0x2F6FB0,
     0xBFE7F0,
     MarkerStands::ids[0],
     "",
     {},
     ""},
    {AppMarkers::gull,
     "Finn the gull",
     "Perhaps he is the answer",
     0x96CFC0,
     0xE0523F,
     0xFBDCC4,
     MarkerStands::ids[2],
     "gull",
     {{0.5f, 2.2f, 0}, {0, 300, -12}, 6},
     "day"},
};

// The lantern of the lighthouse, where there is one.
constexpr const char* script = R"(require "Mokura"

local turn = 0
function Loop()
  Update.add(function(seconds)
    turn = (turn + seconds * 40) % 360
    SceneRaw.setRotation("Lantern", {0, turn, 0})
  end)
end
)";

using Heights = std::map<std::string, float>;  // of the middles of the stands

PmokLoader::PMOKData MakeProject(const MarkerProject& marker, const Heights& heights, float size) {
  PmokLoader::PMOKData project;
  project.pmokversion = PmokLoader::DefaultPMOKVersion;
  project.metadata->projectId = marker.id;
  project.sceneSettings->skyDome = false;
  SceneWriter scene(marker.id + "-scene", marker.title, marker.line, marker.sky, 0);
  scene.LookFrom({0.4f, 3.6f, -8.5f}, {0, 1.6f, 0});
  // An object is placed by its middle, so half its height brings the foot of the stand to 0.
  scene.Object(marker.id + "-stand", "Stand", marker.stand,
               {{0, heights.at(marker.stand) * size, 0}, Zero, size});
  if (!marker.toy.empty()) {
    Place place = marker.place;
    // The place is given above the sea at size 1, so the sea's height is added before scaling: the
    // whale's 0.1 becomes (0.1 + 0.4) * 1.5 = 0.75 in the project file.
    place.at = (place.at + Up * MarkerStands::height) * size;
    place.scale *= size;
    scene.Object(marker.id + "-toy", marker.title, "2_harbour_1_mokf-" + marker.toy, place).animation = {
        marker.clip, "Loop"};
  }
  if (marker.toy == "lighthouse") {
    auto file = std::make_shared<PmokLoader::ScriptFile>();
    file->fileId = "Main.lua";
    file->script = script;
    project.scriptList.files.push_back(file);
  }
  scene.AddTo(project);
  // Only after AddTo is there a scene 0 to take the colour from.
  project.sceneSettings->cameraBackgroudColor = project.sceneList.scenes[0]->data->cameraBackgroudColor;
  return project;
}

Result<Heights> WriteStands(const std::string& resources) {
  App app;
  // Needed before Make, as the question's stand builds a letter from a font.
  Fonts::AddFolder(resources + "/fonts");
  Heights heights;
  for (const char* id : MarkerStands::ids) {
    SceneObject& stand = *MarkerStands::Make(id);
    // Half of the box is how high the middle lies when the stand's foot is at 0.
    heights[id] = stand.GetComponent<BoxCollider>()->size.y / 2;
    BundleWriter bundle;
    bundle.AddObject(stand);
    Result<Bytes> file = bundle.Write();
    std::string path = resources + "/AssetData/objects/markers/" + id + ".mokura";
    Result<void> written = file ? Files::Write(path, *file) : file.AsFailure();
    if (!written) return written.AsFailure();
  }
  return heights;
}

}  // namespace

Result<void> MakeMarkers(const PmokLoader::PMOKData& harbour, const Harbour::Toys& toys,
                         const std::string& resources) {
  Result<Heights> heights = WriteStands(resources);
  Result<Picture> code = DrawCode(Harbour::projectId);
  if (!heights || !code) return heights ? Result<void>(code.AsFailure()) : heights.AsFailure();
  auto draw = [&](const PmokLoader::PMOKData& project) {
    // Drawn twice as large and then made smaller, which smooths the edges.
    Picture large = Harbour::DrawPoster(project, toys, resources, Print::viewWidth * 2, Print::viewHeight * 2,
                                        &MarkerStands::Make);
    return Resized(large, Print::viewWidth, Print::viewHeight);
  };
  std::map<std::string, Print> prints;
  prints[Harbour::projectId] = {
      "Little Harbour", "Point your camera here and watch it wake up", 0x379FA6, 0xE0523F, 1, draw(harbour)};
  prints[AppMarkers::code] = {"QR marker", "The code says which project stands here", 0x9DB6E4, 0x2F4A6D, 7,
                              *code};
  uint32_t pattern = 41;  // with these the tracker takes none for another
  for (const MarkerProject& marker : projects) {
    constexpr float sizeOnPrint = 1.5f;
    // The same project twice: view at size 1 for the pictures, project at 1.5 for the file. The
    // camera is the same in both, so the larger one would fill the pictures differently; that is
    // why the thumbnails are drawn from view and copied over.
    PmokLoader::PMOKData view = MakeProject(marker, *heights, 1),
                         project = MakeProject(marker, *heights, sizeOnPrint);
    Harbour::DrawThumbnails(view, toys, resources, &MarkerStands::Make);
    project.imageList = view.imageList;
    project.sceneSettings->sceneInfos[0]->imageThumbnail = view.sceneSettings->sceneInfos[0]->imageThumbnail;
    auto made = PmokLoader::CreatePmok(project.pmokversion, project,
                                       resources + "/markerProjects/" + marker.id + ".pmok");
    if (!made) return made;
    prints[marker.id] = {marker.title, marker.line, marker.ground, marker.accent, ++pattern, draw(view)};
  }

  // In the simulated room the last ones lie in front.
  MarkerFolder folder(resources);
  // A missing print makes at throw, so each id here needs an entry in the map above.
  for (const char* id : {AppMarkers::key, AppMarkers::lamp, AppMarkers::code, AppMarkers::question,
                         Harbour::projectId, AppMarkers::gull, AppMarkers::whale}) {
    if (auto added = folder.Add(id, prints.at(id)); !added) return added;
  }
  return folder.Finish();
}

}  // namespace Mokura
