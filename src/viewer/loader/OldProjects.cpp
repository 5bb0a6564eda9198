/*
 * Brings projects of the oldest format into the present viewer. SceneOf tells whether a project is
 * one of these; the other functions work on the scene it returns. Prepare has to run before the
 * objects are made and Furnish after, since it looks the made objects up by their ids to give them
 * materials and annotations. ShowSurroundings sets the sky and the landscape from the same scene.
 */
#include "viewer/loader/OldProjects.h"

#include <map>
#include <sstream>

#include "assets/model/MaterialManager.h"
#include "backend/records/AssetHolders.h"
#include "core/events/EventManager.h"
#include "core/project/NameUtility.h"
#include "core/project/PlacedObject.h"
#include "core/project/ProjectFile_V1.h"
#include "engine/base/LowerCase.h"
#include "engine/render/Renderer.h"
#include "interactions/library_objects/AnnotationBundleData.h"
#include "scene_objects/annotations/AnnotationManager.h"

namespace Mokura::Viewer::OldProjects {

namespace {

constexpr const char* usualMaterial = "01_bricks_bricks-payne-grey";

// "colors_picked_01_0.5_0.25_1": the colour stands in the fourth to the sixth segment.
MaterialPtr MakePickedColor(const std::string& name) {
  std::istringstream segments(name);
  std::string segment;
  // Starts at zero, so segments that are missing leave their part at 0. The name above gives red
  // 0.5, green 0.25 and blue 1; with only "colors_picked_01_0.5" the last two would be 0.
  float parts[6]{};
  for (float& part : parts) {
    if (std::getline(segments, segment, '_')) ParseNumber(segment, part);
  }
  auto material = std::make_shared<Material>("Standard", name);
  material->SetColor({parts[3], parts[4], parts[5], 1});
  material->enableInstancing = true;
  return material;
}

// Each is made once for a project.
class Materials {
 public:
  explicit Materials(std::shared_ptr<Bundle> bundle) : bundle_(std::move(bundle)) {}

  // Null when there is no such material.
  MaterialPtr Find(const std::string& name) {
    // A reference into the map, so what is found below is kept there. A name that isn't found
    // stays null and is looked for again next time.
    MaterialPtr& material = known_[name];
    if (!material && name.find("colors_picked") != std::string::npos) material = MakePickedColor(name);
    if (!material && bundle_) material = bundle_->LoadMaterial(name);
    return material;
  }

 private:
  std::shared_ptr<Bundle> bundle_;
  std::map<std::string, MaterialPtr> known_;
};

void Paint(SceneObject& object, std::string name, Materials& materials) {
  // Names without an underscore are not taken for material names and get the usual one.
  if (name.find('_') == std::string::npos) name = usualMaterial;
  name = NameUtility::RemoveInstance(name);
  MaterialPtr material = materials.Find(name);
  auto* renderer = object.GetComponentInChildren<Renderer>(true);
  if (!material || !renderer) return;
  // The first slot has to exist before it is set; further slots keep their materials.
  if (renderer->materials.empty()) renderer->materials.resize(1);
  renderer->materials[0] = material;
  object.GetOrAddComponent<AssetData>().MaterialName = name;
}

void OfferAnnotations(SceneObject& object) {
  auto* data = object.GetComponent<Interactions::AnnotationBundleData>();
  auto* manager = object.GetApp().FindComponent<AnnotationManager>();
  if (!data || !manager) return;
  std::vector<AnnotationPoint*> points;
  for (auto& point : data->AnnotationPoints) {
    if (point) points.push_back(point.Get());
  }
  manager->AddAnnotationFromObject(points);
}

}  // namespace

GameSaveManagerPtr SceneOf(const PmokLoader::PMOKData& project) {
  auto& scenes = project.sceneList.scenes;
  // Null means a newer project or one without scenes. In an old one only the first scene counts.
  return project.pmokversion > 0 || scenes.empty() ? nullptr : scenes[0]->data;
}

void Prepare(GameSaveManager& scene) {
  ProjectFile_V1::ConvertV0ToV1(scene);
  // Empties the list and fills it again in the same order without the helper records, whatever
  // their case: "TempTransform" goes too.
  auto records = std::exchange(scene.object3DData, {});
  for (auto& record : records) {
    if (LowerCase(record->nameObject) != "temptransform") scene.object3DData.push_back(record);
  }
}

void ShowSurroundings(const GameSaveManager& scene, LandscapeManager* landscapes, Skydome* skydome) {
  // A time of -1 leaves the landscape as it is. Otherwise the time is set before the landscape is
  // loaded.
  if (scene.dayTime != -1 && landscapes) {
    landscapes->dayTime = scene.dayTime;
    landscapes->LandscapeLoader(scene.landscapePos);
  }
  if (skydome) {
    skydome->useGradient = false;
    skydome->SetActive(scene.skyDome);
    if (!scene.skyDome) Raise(BuildModeEvents::SetSkyColorEvent(scene.cameraBackgroudColor));
  }
  // This build mode overrules the sky chosen above, so it has to come last.
  if (scene.BuildMode != "1") return;
  if (skydome) skydome->SetActive(false);
  Raise(BuildModeEvents::SetSkyGradientEvent());
}

Routine Furnish(GameSaveManagerPtr scene, std::string projectId) {
  auto& manager = App::Current().Service<MaterialManager>();
  // The bundle is read only after this wait; if it is null, picked colours can still be made.
  co_await manager.initializeMatBundle();
  Materials materials(manager.matBundle);
  auto everything = PlacedObjects::All();  // two markers may show the same project
  for (auto& placed : everything) {
    // Objects of other projects, and those without a record in this scene, are left alone.
    auto record = placed->ProjectId == projectId ? scene->object3DData.Find(placed->GetUID()) : nullptr;
    if (!record) continue;
    SceneObject& object = placed->GetSceneObject();
    if (NameUtility::isBasicOrArchitectural(record->nameObject))
      Paint(object, record->materialNameObject, materials);
    OfferAnnotations(object);
  }
}

}  // namespace Mokura::Viewer::OldProjects
