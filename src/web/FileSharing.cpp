/*
 * Shares a file by letting the user save a copy of it. The dialog answers later, the copying runs
 * in the background, and a notice appears only on failure.
 */
#include "web/FileSharing.h"

#include <filesystem>

#include "core/Engine.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/ShowBusy.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"
#include "engine/tasks/Background.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Web {

namespace {

bool IsPicture(const std::filesystem::path& path) {
  return path.extension() == ".png" || path.extension() == ".jpg";
}

}  // namespace

void FileSharing::Share(const std::string& path, const std::string& name) {
  App& app = App::Current();
  // Without a name, the file's own is suggested.
  FileDialog dialog{.kind = FileDialog::Kind::Save,
                    .title = "Save a copy",
                    .name = name.empty() ? std::filesystem::path(path).filename().string() : name};
  if (IsPicture(path)) dialog.folder = app.Service<UserFolders>().pictures;
  app.Service<FileDialogs>().Show(dialog, [path](std::optional<std::string> copy) {
    // No path means that the user closed the dialog without choosing.
    if (!copy) return;
    // Both paths are held by value, since Share has long returned when this runs.
    auto save = [path, copy = *copy] {
      // A failure of the folder is passed on as the result, and nothing is copied then.
      auto folder = Files::CheckFolderOf(copy);
      return folder ? Files::Copy(path, copy) : folder;
    };
    // The busy display starts here, before the work does, and moves into the callback, which ends
    // it before any notice.
    auto tell = [busy = ShowBusy("Saving the file")](const Result<void>& saved) mutable {
      busy.End();
      if (saved) return;
      WidgetProxy::Root().ShowNotice(ExplainUnwritten("The copy can't be saved.", saved.AsFailure()));
    };
    RunInBackground(WidgetProxy::Root(), save, std::move(tell));
  });
}

}  // namespace Mokura::Web
