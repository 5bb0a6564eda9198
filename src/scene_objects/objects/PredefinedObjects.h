#pragma once
#include <functional>
#include <map>
#include <string>

#include "backend/Fetcher.h"
#include "engine/bundles/Bundle.h"

namespace Mokura {

// The app's built-in 3D objects. Each comes in a bundle of its own, which the device keeps and renews when
// the servers have a newer version. An object that was read once stays for the life of the app. An app
// service.
class PredefinedObjects {
 public:
  explicit PredefinedObjects(App& app) : app_(app) {}

  // The template for copies; null while it hasn't been loaded.
  SceneObject* Find(const std::string& name) const;
  bool IsOnDevice(const std::string& name) const;
  // Afterwards `Find` has the object, unless no bundle could be had. `onDownload` is called when one must be
  // fetched from the servers.
  Routine Load(std::string name, std::function<void()> onDownload = {}, Fetcher::OnProgress onProgress = {});

 private:
  Routine Renew(std::string path, std::string address, std::shared_ptr<bool> isDone,
                Fetcher::OnProgress onProgress);

  App& app_;
  std::map<std::string, Ref<SceneObject>> loaded_;
};

}  // namespace Mokura
