/*
 * Turns the saved scenes of a project into pictures: a square thumbnail for each scene and a
 * poster of the first one. DrawScene does the work for both. It rebuilds the scene's records in a
 * fresh Studio, taking toys from a map by id and asking the caller's maker for other objects. The
 * thumbnails are added to the project's image list, so they have to be drawn before the project is
 * packed.
 */
#include <map>

#include "Harbour.h"
#include "Paints.h"
#include "Studio.h"
#include "core/project/VectorValue.h"
#include "core/utilities/MokuraUtility.h"

using namespace Engine;

namespace Mokura {

using VectorValueExtension::ToVector3;

namespace Harbour {
namespace {

constexpr int edge = 200;  // pixels

void Place(SceneObject& object, const Instantiable& record) {
  object.SetPosition(ToVector3(record.position));
  object.SetEulerAngles(ToVector3(record.rotation));
  object.SetLocalScale(ToVector3(record.scale));
}

Picture DrawScene(const GameSaveManager& scene, const std::map<std::string, const ToyModel*>& toys,
                  const std::string& resources, const Maker& makeOther, int width = edge, int height = edge) {
  Studio studio(resources, width, height);
  studio.camera.background = scene.cameraBackgroudColor;
  studio.camera.fieldOfView = 42;
  // The places are given as seen from the front, and FromFront negates x and z: the camera ends up
  // at (-0.4, 3.6, 8.5).
  studio.camera.Owner().SetPosition(FromFront({0.4f, 3.6f, -8.5f}));
  studio.camera.Owner().LookAt(FromFront({0.35f, 1.75f, 0}));
  for (auto& record : scene.object3DData) {
    auto toy = toys.find(record->nameObject);
    if (toy != toys.end()) {
      SceneObject& object = studio.Show(*toy->second);
      Place(object, *record);
      // Show keeps the toy from playing by itself, so its clip is set to the first moment here.
      // The record has to name a clip that the toy has.
      Studio::Pose(object, record->animation.name, 0);
    } else if (SceneObject* other = makeOther ? makeOther(record->nameObject) : nullptr) {
      Place(*other, *record);
    }
  }
  for (auto& record : scene.worldTextData) {
    // A colour that can't be parsed becomes white.
    Color color = ParseHtmlColor("#" + record->color).value_or(Color::White);
    auto paint = std::make_shared<Material>("Standard");
    paint->SetColor(color);
    Place(studio.ShowText(record->text, record->extrude, paint), *record);
  }
  return studio.Draw();
}

// The map points into the toys, which have to outlive it.
std::map<std::string, const ToyModel*> ById(const Toys& toys) {
  std::map<std::string, const ToyModel*> byId;
  for (auto& [id, toy] : toys) byId[id] = &toy;
  return byId;
}

}  // namespace

void DrawThumbnails(PmokLoader::PMOKData& project, const Toys& toys, const std::string& resources,
                    const Maker& makeOther) {
  auto byId = ById(toys);
  for (auto& info : project.sceneSettings->sceneInfos) {
    auto file = project.sceneList.GetSceneFileWithFileId(info->fileId);
    auto image = std::make_shared<PmokLoader::ImageFile>();
    image->pngFile = EncodePng(DrawScene(*file->data, byId, resources, makeOther));
    // The hash of the PNG is both the id of the image and the scene's reference to it, so the two
    // can't differ.
    image->fileId = info->imageThumbnail = MokuraUtility::GetImageHash(image->pngFile);
    project.imageList.files.push_back(image);
  }
}

Picture DrawPoster(const PmokLoader::PMOKData& project, const Toys& toys, const std::string& resources,
                   int width, int height, const Maker& makeOther) {
  return DrawScene(*project.sceneList.scenes.front()->data, ById(toys), resources, makeOther, width, height);
}

}  // namespace Harbour

}  // namespace Mokura
