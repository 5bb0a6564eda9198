// How the editor's project is saved.
#include <atomic>
#include <map>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "core/project/FilesBeingRead.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/ShowBusy.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"
#include "engine/text/RichText.h"
#include "project/ProjectManager.h"
#include "project/files/SceneCompiling.h"
#include "scene_objects/images/ImageObjectLoader.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

using ProjectFile_V0::CompileGameSaveManager;

namespace {

// Made from text alone, so the cause of `reason` isn't passed on. WriteToDevice therefore leaves a
// ChangedByOther failure unwrapped, for IESaveGame to recognise it.
Failure CannotWrite(const Failure& reason) {
  return Failure{"Error Compress\n" + ExplainUnwritten("The project can't be written.", reason)};
}

// Takes the pointer and not a copy of the records: what changes in them before encoding ends up in
// the file.
void AddScene(PmokLoader::PMOKData& file, std::string fileId, GameSaveManagerPtr records) {
  file.sceneList.scenes.push_back(
      std::make_shared<PmokLoader::SceneFile>(PmokLoader::SceneFile{std::move(fileId), std::move(records)}));
}

void AddThumbnails(PmokLoader::PMOKData& file, const SceneThumbnailManager& thumbnails) {
  for (auto& image : thumbnails.Images()) {
    file.imageList.files.push_back(std::make_shared<PmokLoader::ImageFile>(
        PmokLoader::ImageFile{EncodePng(image.texture->Pixels()), image.hash}));
  }
}

}  // namespace

PmokLoader::PMOKDataPtr ProjectManager::CompilePMOKData(int pmokVersion) {
  auto file = std::make_shared<PmokLoader::PMOKData>();
  file->pmokversion = pmokVersion;
  // Version 0 has a single scene, gathered from the managers in settings_, and goes without
  // scripts, metadata and thumbnails.
  if (pmokVersion <= 0) {
    AddScene(*file, NewGuid(), CompileGameSaveManager(settings_));
    return file;
  }
  auto project = Model().GetProjectScene();
  // The file has no scenes then, which EncodeProject turns into a failure.
  if (!project) return file;
  // Has to run before Scripts are taken below, as it puts the main script together.
  if (interactions_) interactions_->ParseAndLoadTriggers(project->ProjectId);

  *file->sceneSettings = project->SceneSettings;
  // Filled anew in the loop, so that the infos match the scenes in number and order.
  file->sceneSettings->sceneInfos.clear();
  Model().RelabelIndices();
  for (auto& scene : project->SceneInfoList) {
    // The new id is set in the model's own info, so the scene keeps it in later savings.
    if (scene->SceneInfo->fileId.empty()) scene->SceneInfo->fileId = NewGuid();
    AddScene(*file, scene->SceneInfo->fileId, scene->SceneData);
    file->sceneSettings->sceneInfos.push_back(scene->SceneInfo);
  }
  file->scriptList.files = project->Scripts;
  *file->metadata = {.projectId = RoomData().ID, .hostId = RoomData().HostID};
  AddThumbnails(*file, Model().ThumbnailManager());
  return file;
}

// Exceptions from compiling or encoding become failures too, so callers have one way to check. A
// project without scenes is refused, and so an empty file can't replace a full one.
Result<Bytes> ProjectManager::EncodeProject(int pmokVersion) try {
  if (pmokVersion > PmokLoader::DefaultPMOKVersion) {
    return Failure{"PMOK Version not supported. : " + std::to_string(pmokVersion)};
  }
  auto file = CompilePMOKData(pmokVersion);
  if (file->sceneList.scenes.empty()) return Failure{"there is no project to save"};
  return PmokLoader::EncodePmok(pmokVersion, *file);
} catch (const std::exception& failure) {
  return Failure{failure.what()};
}

std::function<Result<ProjectPictures::PackedFile>()> ProjectManager::PackProject() {
  // EncodeProject runs here, while the lambda is made, since it reads the model. The lambda holds
  // the bytes, the id and a copy of the locations, and touches nothing of this component when it
  // runs on another thread.
  return [file = EncodeProject(PmokLoader::DefaultPMOKVersion), id = RoomData().ID,
          where = Locations::Instance()]() -> Result<ProjectPictures::PackedFile> {
    return file ? ProjectPictures::Pack(*file, id, where) : file.AsFailure();
  };
}

// Shared by the packing routine, the writing routine and the ring's cancel action, and alive as
// long as one of them holds it. isCancelled is atomic because the background thread reads it while
// the user may set it.
struct ProjectManager::UserFile {
  std::string path;
  RoutineHandle routine;  // that packs or writes it
  std::atomic<bool> isCancelled = false;
};

void ProjectManager::SaveAsFile(const std::string& path) {
  auto file = std::make_shared<UserFile>(path);
  // The old saving_ is passed as the one to wait for before the new handle replaces it. The handle
  // is kept in the file as well, for cancelling.
  file->routine = saving_ = StartRoutine(IESaveAsFile(saving_, file));
}

Routine ProjectManager::IESaveAsFile(RoutineHandle previous, std::shared_ptr<UserFile> file) {
  co_await EndOf(previous);
  co_await EndOf(writing_);  // of another file: there is one ring
  isSaved_ = false;
  // Stopping the routine doesn't end a write that already runs in the background. That one reads
  // isCancelled, so the flag is set before the stop.
  Subscription ring = ShowWaiting("Saving the file", [this, file] {
    isSaved_ = false;
    file->isCancelled = true;
    file->routine.Stop();
  });
  co_await NextFrame();  // packing takes a moment in which nothing is drawn
  Result<void> prepared;
  co_await PreparePictures(&prepared);
  // PackProject encodes on this thread; what it returns does the rest in the background.
  auto packed = prepared ? co_await InBackground(PackProject()) : prepared.AsFailure();
  if (!packed) {
    ring.End();
    co_return TellOfFile(ExplainUnwritten("The project can't be saved as a file.", packed.AsFailure()));
  }
  // Counts as saved once it is packed; TellOfFile takes that back if the writing fails. The
  // writing is a routine of its own, so this one ends here and later savings needn't wait for the
  // disk.
  isSaved_ = true;
  // From here on, cancelling has to stop the writing, so the file's handle is replaced. The ring
  // moves along and stays until the writing ends.
  file->routine = writing_ = StartRoutine(IEWriteFile(file, packed.Take(), std::move(ring)));
}

Routine ProjectManager::IEWriteFile(std::shared_ptr<UserFile> file, ProjectPictures::PackedFile packed,
                                    Subscription ring) {
  // The content goes to a temporary file first, so a failed or cancelled write leaves an earlier
  // file at the path as it was. A cancel that comes after the check of isCancelled no longer keeps
  // the new file from being put in place. Just the content is moved in here: the names in tooLarge
  // are needed afterwards.
  auto write = [file, content = std::move(packed.content)]() -> Result<void> {
    if (auto there = Files::CheckFolderOf(file->path); !there) return there;
    std::string prepared = Files::TemporaryFor(file->path);
    auto written = Files::Write(prepared, content);
    if (written && !file->isCancelled) return Files::PutInPlace(prepared, file->path);
    (void)Files::Delete(prepared);
    return written;
  };
  Result<void> written = co_await InBackground(std::move(write), true);
  ring.End();
  if (!written) {
    TellOfFile(ExplainUnwritten("The project can't be saved as a file.", written.AsFailure()));
  } else if (!packed.tooLarge.empty()) {
    // Still told as a problem, as the file lacks something: TellOfFile resets isSaved_, and an
    // action waiting in AfterSaving isn't run.
    std::string message = "The file is saved, but these pictures are too large for it and are missing there:";
    for (auto& name : packed.tooLarge) message += "\n" + WithoutTags(name);
    TellOfFile(message);
  }
}

void ProjectManager::TellOfFile(const std::string& message) {
  isSaved_ = false;
  // A file's writing can end while IESaveGame is at work, which would set isSaved_ again. It
  // compares this count with the one from its start to notice that.
  ++toldOfFiles_;
  if (auto* popups = GetApp().Bindings().Find<IPopupLayer>()) popups->ShowNotice(message);
}

Routine ProjectManager::PreparePictures(Result<void>* prepared) {
  // One on a share that keeps silent is never read. The project doesn't name it yet.
  constexpr double longestReading = 30;
  // Goes on as soon as no file is being read, or when the time is up: begun at 100, it waits until
  // the clock is past 130 at the latest.
  co_await Until([this, latest = GetApp().Time().Now() + longestReading] {
    return !GetApp().Service<FilesBeingRead>().AreThereAny() || GetApp().Time().Now() > latest;
  });
  // Copying comes first, so that RestorePictures has to write just what is still missing under the
  // project's id.
  co_await CopyPictures();
  co_await RestorePictures(prepared);
  co_await TakeNewPictures();
}

Routine ProjectManager::CopyPictures() {
  auto project = Model().GetProjectScene();
  // Nothing to copy when the pictures already lie under this project's id, or when the file named
  // no project.
  if (!project || origin_.projectId.empty() || origin_.projectId == RoomData().ID) co_return;
  std::set<std::string> hashes;
  for (auto& scene : project->SceneInfoList) hashes.merge(ProjectPictures::Of(*scene->SceneData));
  PmokLoader::MetaData from = origin_;
  // A file that names no host is taken to have the same host as the current room.
  if (from.hostId.empty()) from.hostId = RoomData().HostID;
  Result<void> copied;
  co_await ProjectPictures::Copy(from, RoomData().ID, hashes, &copied);
  // Not passed on as a failure: RestorePictures runs next and writes missing pictures from the
  // textures that are loaded.
  if (!copied) Logger::Warning(copied.Error());
}

// What couldn't be copied, or was deleted by another window, is still to be seen here.
Routine ProjectManager::RestorePictures(Result<void>* restored) {
  // Keyed by path, so a picture that several objects show is written once.
  std::map<std::string, TexturePtr> missing;  // by their paths
  for (auto* image : GetApp().FindComponents<ImageObjectLoader>()) {
    // Pictures with a URL and placeholders are left out, and so are those not loaded yet, which
    // have no pixels to write.
    bool isOwn = image->GetImageURL().empty() && !image->IsPlaceholder && image->LoadedTexture();
    auto path = Locations::Instance().ProjectPicture(RoomData().ID, image->GetImageHash());
    if (isOwn && path && !Files::Exists(*path)) missing[*path] = image->LoadedTexture();
  }
  for (auto& [path, texture] : missing) {
    auto write = [path = path, picture = texture->Pixels()] {
      return Files::Write(path, EncodePng(picture));
    };
    Result<void> written = co_await InBackground(std::move(write));
    // The loop goes on after a failure, so the other pictures are still rescued, and a later
    // success doesn't erase the failure.
    if (!written) *restored = written;
  }
}

// The pictures in the strip of scenes.
Routine ProjectManager::TakeNewPictures() {
  constexpr double longestWait = 1.5;  // for what still fades in
  double latest = GetApp().Time().Now() + longestWait;
  // Without a picture to take there is no wait at all. Otherwise it lasts until nothing fades any
  // more, but no longer than the limit.
  co_await Until([this, latest] {
    bool isDue = Model().NeedsNewPicture() || Model().NeedsPicturesOfOthers();
    return !isDue || !Model().AreCreationsTweening() || GetApp().Time().Now() > latest;
  });
  Model().TakeNewPicture();
  Model().TakePicturesOfOthers();
  Model().KeepPictures();
}

// --- Another window may have the same project

void ProjectManager::KnowFile() { knownVersion_ = StoredProject(RoomData().ID).Version(); }

// True when the file's version differs from the one noted at opening or after the last saving. A
// file that was deleted meanwhile counts as changed too; AskWhichToKeep tells the two apart.
bool ProjectManager::IsChangedElsewhere() {
  FollowCurrentProject();
  return StoredProject(RoomData().ID).Version() != knownVersion_;
}

void ProjectManager::AskWhichToKeep(const std::function<void()>& save) {
  // Taking the file's present version as the known one lets the repeated saving pass
  // IsChangedElsewhere. If the file changes yet again before that, the question comes back.
  auto replace = [self = Ref(*this), save] {
    if (!self) return;
    self->KnowFile();
    save();
  };
  if (!StoredProject(RoomData().ID).HasFile()) {
    WidgetProxy::Root().ShowPopup("Another window has deleted this project meanwhile.",
                                  {PopupButton("Save it again", replace), PopupButton("Cancel")});
    return;
  }
  auto keepBoth = [self = Ref(*this), save] {
    if (!self) return;
    // Set while RoomData still has the old id. The saving that follows finds origin_ different
    // from the new id, and CopyPictures brings the pictures over.
    self->origin_ = {.projectId = self->RoomData().ID, .hostId = self->RoomData().HostID};
    ChangeCurrentProject([](RoomDB& project) {
      project.ID = NewGuid();
      project.Name = StoredProject::FreeName(project.Name);
      project.CreatedTime = LocalTimeText();
      project.Published = false;
    });
    // There is no file under the new id yet, so no version is known.
    self->knownVersion_.clear();
    self->OnRoomDataUpdated.Raise();
    save();
  };
  WidgetProxy::Root().ShowPopup(
      "Another window has changed this project meanwhile. Saving would replace what was done there.",
      {PopupButton("Keep both", keepBoth), PopupButton("Replace it", replace), PopupButton("Cancel")});
}

// Home shows the project as its maker saw it last. Empty where nothing draws, where there is nothing to see,
// and where things still fade: then the picture from before says more.
Picture ProjectManager::TakeLastView() const {
  return Model().SeesThings() && !Model().AreCreationsTweening() ? Model().Photograph(480, 360) : Picture();
}

void ProjectManager::SaveGame(Done onComplete, const std::string& popupText, int pmokSaveVersion) {
  // The handle of the previous saving goes in before it is replaced, which makes a chain: savings
  // don't overlap, and each packs the project as it is when its turn comes.
  saving_ = StartRoutine(IESaveGame(saving_, pmokSaveVersion, std::move(onComplete), popupText));
}

Routine ProjectManager::IEAfterSaving(Done next) {
  auto isRunning = [this] { return saving_.IsRunning() || writing_.IsRunning(); };
  // Noted before waiting. When nothing was under way, `next` runs whatever isSaved_ says, so a
  // failure from earlier doesn't keep the user from leaving.
  bool isUnderWay = isRunning();
  // Packing a file for the user starts writing_ as it ends, so both are checked again after each
  // round.
  while (isRunning()) {  // another one may have followed
    co_await EndOf(saving_);
    co_await EndOf(writing_);
  }
  if (!isUnderWay || isSaved_) next();
}

// Fills `version` with the new file's version or a failure. A ChangedByOther failure leads to
// another round if IsChangedElsewhere finds the file's version as it was known; the project is
// then packed again with the current record. If the file did change, the failure is left for the
// caller, who asks the user.
Routine ProjectManager::WriteToDevice(int pmokVersion, Result<std::string>* version) {
  do {  // again where the project was published meanwhile
    auto file = EncodeProject(pmokVersion);
    if (!file) {
      *version = Failure{"Error Compress: " + file.Error()};
      co_return;
    }
    StoredProject::Contents contents{RoomData(), file.Take()};
    // Changes just the record that is written. The current project gets these values in
    // TakeRecord, after the write has succeeded.
    contents.record->UpdatedTime = LocalTimeText();
    contents.record->Sync = false;
    // The known version goes along, so that a change made since the check in IESaveGame is still
    // noticed at the write. The view is taken here and encoded in the background.
    auto write = [project = StoredProject(RoomData().ID), contents = std::move(contents),
                  view = TakeLastView(), known = knownVersion_]() mutable {
      if (!view.IsEmpty()) contents.lastView = EncodeJpeg(view);
      return project.Write(contents, known);
    };
    *version = co_await InBackground(std::move(write));
    if (*version) co_return;
    if (!version->Is(Cause::ChangedByOther)) {
      *version = CannotWrite(version->AsFailure());
      co_return;
    }
  } while (!IsChangedElsewhere());
}

Routine ProjectManager::IESaveGame(RoutineHandle previous, int pmokVersion, Done onComplete,
                                   std::string popupText) {
  co_await EndOf(previous);
  isSaved_ = false;
  const int told = toldOfFiles_;
  Ref<IPopupLayer> popups = GetApp().Bindings().Find<IPopupLayer>();
  auto show = [&](float posY, const char* usualText) {
    if (popups) popups->ShowSpinner(0, posY, popupText.empty() ? usualText : popupText, true);
  };
  // It goes in any case, also when the app scene is left meanwhile.
  Subscription spinner([popups] {
    if (popups) popups->HideSpinner();
  });
  // Starts the whole saving again with the same arguments once the user has chosen. With Cancel,
  // nothing is written and onComplete doesn't run.
  auto ask = [self = Ref(*this), onComplete, popupText, pmokVersion] {
    self->AskWhichToKeep([self, onComplete, popupText, pmokVersion] {
      if (self) self->SaveGame(onComplete, popupText, pmokVersion);
    });
  };
  // Asked before the work of packing begins; the check after WriteToDevice covers what happens
  // during it.
  if (IsChangedElsewhere()) co_return ask();
  show(-40, "Saving data");
  co_await NextFrame();  // packing takes a moment in which nothing is drawn
  show(0, "Compressing Project");
  co_await NextFrame();
  Result<void> prepared;
  co_await PreparePictures(&prepared);
  // The empty version is a mere start value that WriteToDevice replaces. If the preparing failed,
  // the failure stands here and nothing is written.
  Result<std::string> version = prepared ? Result<std::string>("") : CannotWrite(prepared.AsFailure());
  if (prepared) co_await WriteToDevice(pmokVersion, &version);
  // Ended before a question or notice appears, so that the spinner doesn't stay over it.
  spinner.End();
  if (version.Is(Cause::ChangedByOther)) co_return ask();
  if (!version) {
    Logger::Error("the project can't be saved: " + version.Error());
    if (popups) popups->HidePopup();
    if (popups) popups->ShowNotice(version.Error());
    co_return;
  }
  // Without this, the next saving would take this one's file for the work of another window.
  knownVersion_ = *version;
  // If a file's writing failed meanwhile, toldOfFiles_ went from 0 to 1 while `told` is still 0.
  // isSaved_ then stays false although the project was saved, and what waits in AfterSaving
  // doesn't run.
  isSaved_ = told == toldOfFiles_;
  if (auto stored = StoredProject(RoomData().ID).Record()) TakeRecord(**stored);
  if (onComplete) onComplete();
}

// Another window may have renamed it.
void ProjectManager::TakeRecord(const RoomDB& stored) {
  // Compared before the record is replaced, as both names would be equal afterwards.
  bool isRenamed = RoomData().Name != stored.Name;
  ChangeCurrentProject([&](RoomDB& project) { project = stored; });
  if (isRenamed) OnRoomDataUpdated.Raise();
}

// The name is the device's; the servers learn of it when the project is uploaded.
void ProjectManager::RenameProject(const std::string& name, Done onFinish, Done onFail) {
  auto finish = [self = Ref(*this), onFinish] {
    if (!self) return;
    self->OnRoomDataUpdated.Raise();
    if (onFinish) onFinish();
  };
  // Uses App::Current() and nothing of this component, which may be gone when the answer comes.
  // onFail and the notice thus happen in any case, whereas `finish` does nothing without the
  // component.
  auto fail = [onFail](const std::string& message) {
    if (onFail) onFail();
    auto* popups = App::Current().Bindings().Find<IPopupLayer>();
    if (popups) popups->ShowNotice(message);
  };
  FollowCurrentProject();
  Backend::Instance().UpdateLocalProjectName(RoomData().ID, name, finish, fail, RoomData());
}

}  // namespace Mokura
