#include "web/FileSharing.h"

#include <filesystem>

#include "core/Engine.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Web {

void FileSharing::Share(const std::string& path) {
  FileDialog dialog{
      .kind = FileDialog::Kind::Save, .title = "Save a copy", .name = std::filesystem::path(path).filename()};
  App::Current().Service<FileDialogs>().Show(dialog, [path](std::optional<std::string> copy) {
    if (!copy) return;
    if (auto saved = Files::Copy(path, *copy); !saved) WidgetProxy::Root().ShowNotice(saved.Error());
  });
}

}  // namespace Mokura::Web
