#include "web/FileSharing.h"

#include <filesystem>

#include "core/Engine.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Web {

namespace {

bool IsPicture(const std::filesystem::path& path) {
  return path.extension() == ".png" || path.extension() == ".jpg";
}

}  // namespace

void FileSharing::Share(const std::string& path, const std::string& name) {
  App& app = App::Current();
  FileDialog dialog{.kind = FileDialog::Kind::Save,
                    .title = "Save a copy",
                    .name = name.empty() ? std::filesystem::path(path).filename().string() : name};
  if (IsPicture(path)) dialog.folder = app.Service<UserFolders>().pictures;
  app.Service<FileDialogs>().Show(dialog, [path](std::optional<std::string> copy) {
    if (!copy) return;
    auto saved = Files::Copy(path, *copy);
    if (saved) return;
    WidgetProxy::Root().ShowNotice(ExplainUnwritten("The copy can't be saved.", saved.AsFailure()));
  });
}

}  // namespace Mokura::Web
