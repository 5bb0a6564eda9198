// make_objects FOLDER: makes the app's built-in objects, each as a bundle <category>/<id>.mokura in that
// folder.
#include <iostream>

#include "Architecture.h"
#include "Furniture.h"
#include "engine/bundles/Bundle.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace {

Result<void> Write(const SceneObject& object, const std::string& folder) {
  BundleWriter bundle;
  bundle.AddObject(object);
  Result<Bytes> file = bundle.Write();
  if (!file) return file.AsFailure();
  const std::string& id = object.Name();
  size_t start = id.find('_') + 1;
  std::string category = id.substr(start, id.find('_', start) - start);
  return Files::Write(folder + "/" + category + "/" + id + ".mokura", *file);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "make_objects: say which folder to fill\n";
    return 1;
  }
  App app;
  for (auto& objects : {MakeArchitecture(), MakeFurniture()}) {
    for (SceneObject* object : objects) {
      Result<void> written = Write(*object, arguments[1]);
      if (written) continue;
      std::cerr << "make_objects: " << object->Name() << ": " << written.Error() << "\n";
      return 1;
    }
  }
}
