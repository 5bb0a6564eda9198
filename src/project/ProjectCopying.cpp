// How the editor's project is duplicated.
#include "backend/projects/GuestProject.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "core/state/GameStatic.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/ShowBusy.h"
#include "engine/data/Crypto.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "engine/text/RichText.h"
#include "project/ProjectManager.h"

namespace Mokura {

// A wanted name that is empty or all spaces falls back to the title. If the open project "Garden"
// isn't stored, FreeName can return "Garden" itself; the copy would then bear the same name as its
// original, so "Garden 2" is tried instead.
std::string ProjectManager::NameForCopy(const std::string& wanted) const {
  std::string name = wanted.find_first_not_of(' ') == wanted.npos ? RoomData().Title() : wanted;
  std::string free = StoredProject::FreeName(name);
  // The open project may not be stored yet.
  return free == RoomData().Title() ? StoredProject::FreeName(name + " 2") : free;
}

Routine ProjectManager::IEDuplicate(RoutineHandle previous, std::string name) {
  // Savings and copies run one after the other, as each waits for the one before it.
  co_await EndOf(previous);
  isSaved_ = false;
  Subscription spinner = ShowBusy("Copying the project");
  co_await NextFrame();  // packing takes a moment in which nothing is drawn
  Result<void> done;
  // StoreCopy takes the pictures from under the open project's own id, so they have to be there
  // first. A failure here skips StoreCopy and ends in the same notice below.
  co_await PreparePictures(&done);
  const std::string& user = GameStatic::UserID;
  RoomDB copy =
      StoredProject::NewRecord(NewGuid(), NameForCopy(name), user.empty() ? RoomData().HostID : user);
  if (done) co_await StoreCopy(copy, &done);
  spinner.End();
  isSaved_ = bool(done);
  auto* popups = GetApp().Bindings().Find<IPopupLayer>();
  if (!popups) co_return;
  popups->ShowNotice(done ? "\u201c" + WithoutTags(copy.Name) + "\u201d is among your projects now."
                          : ExplainUnwritten("The copy can't be stored.", done.AsFailure()));
}

// The pictures first, so that there is no project without them.
Routine ProjectManager::StoreCopy(RoomDB record, Result<void>* stored) {
  // Encoding needs the model and happens at once. Reading the bytes back gives records of their
  // own, since those of CompilePMOKData are shared with the model and could be edited while the
  // background works on them.
  auto file = EncodeProject(PmokLoader::DefaultPMOKVersion);
  auto read = [file] { return file ? PmokLoader::Read(*file) : file.AsFailure(); };
  auto project = co_await InBackground(read);  // which shares nothing with the model
  if (!project) {
    *stored = project.AsFailure();
    co_return;
  }
  auto prepared = std::make_shared<GuestProject>();
  co_await ProjectPictures::Copy(*(*project)->metadata, prepared->Id(), ProjectPictures::Of(**project),
                                 stored);
  // The view is photographed while the lambda is made, and its JPEG is encoded in the background.
  // Holding `prepared` keeps it alive until TakeIn has run with its id.
  auto takeIn = [=, project = *project, place = StoredProject(record.ID), view = TakeLastView()]() mutable {
    return place.TakeIn(*project, record, prepared->Id(), view.IsEmpty() ? Bytes() : EncodeJpeg(view));
  };
  if (*stored) *stored = co_await InBackground(takeIn);
}

}  // namespace Mokura
