// make_objects RESOURCES: makes the app's built-in objects, each as a bundle <category>/<id>.mokura; for each
// category a bundle with their pictures; the catalogue with their names; and the bundle of materials.
#include <algorithm>
#include <cctype>
#include <iostream>
#include <stdexcept>

#include "Architecture.h"
#include "Furniture.h"
#include "Machines.h"
#include "Materials.h"
#include "ObjectBuilder.h"
#include "Palette.h"
#include "Portrait.h"
#include "Toys.h"
#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace {

// The name has to equal what CategoryOf cuts out of the objects' names, because MakeAll compares
// the two; it also names the bundle of pictures and is the category's key in the catalogue.
struct Category {
  std::string name, title;
  // Counts from 0 in the order in which the objects are made: 2 takes the third building. If a
  // category has too few objects, the catalogue gets no picture for it.
  size_t face;  // which of its objects stands for it
};
const Category categories[] = {{"basicgeometry", "Shapes", 0},
                               {"furnitures", "Furniture", 0},
                               {"architectural", "Buildings", 2},
                               {"mechanical", "Machines", 0},
                               {"toys", "Toys", 0}};

// Failing to build the bytes and failing to write the file end alike, in an exception that starts
// with the path; main prints it and gives up.
void Write(const std::string& path, const BundleWriter& bundle) {
  Result<Bytes> file = bundle.Write();
  Result<void> written = file ? Files::Write(path, *file) : file.AsFailure();
  if (!written) throw std::runtime_error(path + ": " + written.Error());
}

// Takes what lies between the first two underscores: in "11_furnitures_01_armchair-01" start is 3
// and the next underscore is at 13, so ten letters remain, "furnitures". Without a second
// underscore, the rest of the name is taken.
std::string CategoryOf(const SceneObject& object) {
  const std::string& id = object.Name();
  size_t start = id.find('_') + 1;
  return id.substr(start, id.find('_', start) - start);
}

// "11_furnitures_01_armchair-01": "Armchair"; "14_toys_03_music-box": "Music box"
std::string TitleOf(const SceneObject& object) {
  std::string title = object.Name().substr(object.Name().rfind('_') + 1);
  // Must come before hyphens turn into spaces: "armchair-01" loses its last three characters here,
  // while "armchair 01" would keep a space at its end.
  title.resize(title.find_last_not_of("-0123456789") + 1);
  std::ranges::replace(title, '-', ' ');
  title[0] = char(std::toupper(title[0]));
  return title;
}

// Stands for the objects that users make themselves.
SceneObject& Parcel() {
  ObjectBuilder parcel("Parcel");
  parcel.Use(Colors().Oak).Box({1, 0.8f, 0.8f}, 0.03f);
  // The bands are 0.01 larger than the box across their direction, so they stand out by 0.005 on
  // either side instead of lying in the same plane as the oak.
  parcel.Use(Colors().Coral).Box({0.18f, 0.81f, 0.81f}, 0.03f);
  parcel.Box({1.01f, 0.81f, 0.16f}, 0.03f);
  return parcel.Finish();
}

// One shape with its material, for the developers' bench.
BundleWriter SampleShape(App& app) {
  SceneObject& root = app.CreateObject("basicGeometry");
  root.AddComponent<ComponentRecord>().json =
      Json::Object({{"kind", "AssetBundleManager"}, {"component", Json::Array({"Cube"})}});
  auto& shape = app.CreateObject("Cube", &root).AddComponent<MeshRenderer>();
  shape.mesh = Shapes::Cube();
  shape.SetMaterial(Colors().Coral);
  BundleWriter bundle;
  bundle.AddObject(root);
  root.SetActive(false);
  return bundle;
}

// Names the bundles that are copied to the device: those that the app doesn't find among its resources.
void WriteList(const std::string& folder, const std::vector<std::string>& names) {
  std::string text;
  for (const std::string& name : names) {
    text += name + "\n";
    // Beside each listed bundle goes a small file that holds nothing but the bundle's name.
    if (auto written = Files::Write(folder + name + ".manifest", name); !written)
      throw std::runtime_error(written.Error());
  }
  BundleWriter list;
  list.AddText("AssetBundleManifest", text);
  Write(folder + "AssetBundleManifest", list);
}

void MakeAll(App& app, const std::string& resources) {
  std::vector<SceneObject*> objects = MakeArchitecture();
  // The order counts: together with the architecture before it, it decides which object of a
  // category is the one that face picks.
  for (auto make : {&MakeFurniture, &MakeMachines, &MakeToys, &MakeGardenToys}) {
    for (SceneObject* object : make()) objects.push_back(object);
  }
  SceneObject& parcel = Parcel();
  for (SceneObject* object : objects) {
    BundleWriter bundle;
    bundle.AddObject(*object);
    Write(resources + "/AssetData/objects/" + CategoryOf(*object) + "/" + object->Name() + ".mokura", bundle);
    // By the time the studio is made, all objects and the parcel are switched off, so none is
    // still active in the scene when the first picture is drawn.
    object->SetActive(false);
  }
  parcel.SetActive(false);

  PortraitStudio studio(app, resources + "/shaders");
  Json items = Json::Object();
  BundleWriter catalogue;
  for (const Category& category : categories) {
    BundleWriter buttons;
    size_t count = 0;
    for (SceneObject* object : objects) {
      // An object whose category isn't in the table still has its own bundle from the loop above,
      // but gets neither picture nor title.
      if (CategoryOf(*object) != category.name) continue;
      Texture picture(studio.Draw(*object));
      buttons.AddTexture(object->Name(), picture);
      if (count++ == category.face) catalogue.AddTexture(category.name, picture);
      items.Set(object->Name(), Json::Object({{"DisplayName", TitleOf(*object)}}));
    }
    items.Set(category.name, Json::Object({{"DisplayName", category.title}}));
    Write(resources + "/AssetData/button/" + category.name + ".mokura", buttons);
  }
  // The parcel has only a picture and a title; no bundle is written for it.
  catalogue.AddTexture("CUSTOM_COMPONENT", Texture(studio.Draw(parcel)));
  items.Set("CUSTOM_COMPONENT", Json::Object({{"DisplayName", "My Objects"}}));
  catalogue.AddText("items", items.Write());
  Write(resources + "/AssetData/catalogue.mokura", catalogue);

  BundleWriter materials;
  for (const MaterialPtr& material : MakeMaterials()) materials.AddMaterial(*material);
  Write(resources + "/AssetData/materials.mokura", materials);
  // The name in the list has to be the one under which the next line writes the file.
  WriteList(resources + "/AssetData/", {"basicGeometry22.mokura"});
  Write(resources + "/AssetData/basicGeometry22.mokura", SampleShape(app));
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "make_objects: say where the resources are\n";
    return 1;
  }
  try {
    App app;
    MakeAll(app, arguments[1]);
    return 0;
  } catch (const std::exception& failure) {
    std::cerr << "make_objects: " << failure.what() << "\n";
    return 1;
  }
}
