/*
 * Fills a list with the projects that can be opened here and starts the chosen one. On the first
 * frame come the samples, then the last file, then the projects found in the device's saved
 * records. The rows carry two callbacks, one to open and one to edit, and these lead to
 * ProjectOpener. Files that can't be opened end in a popup with the error. Thumbnails arrive
 * later, since they are read in the background after their row exists.
 */
#include "app/scenes/ProjectList.h"

#include <algorithm>
#include <filesystem>

#include "app/ProjectOpener.h"
#include "backend/Backend.h"
#include "engine/images/Picture.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"
#include "project/local/LocalProjectLoader.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

constexpr float thumbnailSize = 72;

// Of the first scene; empty when the project has none.
Picture ReadThumbnail(const std::string& file) {
  auto project = ProjectOpener::ReadFile(file);
  if (!project || !(*project)->sceneSettings || (*project)->sceneSettings->sceneInfos.empty()) return {};
  const std::string& id = (*project)->sceneSettings->sceneInfos[0]->imageThumbnail;
  for (auto& image : (*project)->imageList.files) {
    // A picture that can't be decoded counts as no thumbnail, so the caller needs to test just for
    // an empty picture.
    if (image->fileId == id) return DecodePicture(image->pngFile).ValueOr({});
  }
  return {};
}

}  // namespace

void ProjectList::OnFirstFrame() {
  auto samples = ProjectOpener::Samples();
  for (auto& path : samples) AddFile(path, "Comes with the app");
  const std::string& last = GetApp().Service<ProjectOpener>().LastFile();
  // The last file may itself be one of the samples; without this test it would be listed twice.
  bool isSample = std::find(samples.begin(), samples.end(), last) != samples.end();
  if (!last.empty() && !isSample) AddFile(last, last);

  const Locations& where = Backend::Instance().Where();
  for (auto& record : Files::List(where.SaveData() + "DBrooms")) {
    // The record's file name without its extension is the project's id.
    std::string id = std::filesystem::path(record).stem();
    auto file = where.ProjectFile(id);
    // AddProject dereferences the same lookup without a test, so ids without a project file have
    // to be dropped here.
    if (file && Files::Exists(*file)) AddProject(id);
  }
}

void ProjectList::ChooseFile() {
  // The answer can come after the list is gone, so the callback holds a Ref and tests it beside
  // the path.
  GetApp().Service<FileDialogs>().Show(OpenProjectDialog(),
                                       [self = Ref(*this)](std::optional<std::string> path) {
                                         if (path && self) self->OpenFile(*path);
                                       });
}

void ProjectList::OpenFile(const std::string& path) {
  auto project = ProjectOpener::ReadFile(path);
  if (project) return GetApp().Service<ProjectOpener>().OpenFile(path, *project);
  WidgetProxy::Root().ShowPopup(project.Error(), {PopupButton("OK")});
}

void ProjectList::EditFile(const std::string& path) {
  auto opened = GetApp().Service<ProjectOpener>().EditFile(path);
  if (!opened) WidgetProxy::Root().ShowPopup(opened.Error(), {PopupButton("OK")});
}

void ProjectList::AddFile(const std::string& path, const std::string& origin) {
  AddRow({std::filesystem::path(path).stem(), origin, path, [this, path] { OpenFile(path); },
          [this, path] { EditFile(path); }});
}

void ProjectList::AddProject(const std::string& id) {
  // The id stays as the title when the record has no name. `take` writes to this local by
  // reference, and the row is built right after the call, so a record delivered later would be of
  // no use.
  std::string name = id;
  auto take = [&name](RoomDBPtr record) {
    if (!record->Name.empty()) name = record->Name;
  };
  Backend::Instance().GetLocalDBroomsData(id, take, {});
  auto& opener = GetApp().Service<ProjectOpener>();
  AddRow({name, "On this device", *Backend::Instance().Where().ProjectFile(id),
          [&opener, id] { opener.OpenProject(id); }, [&opener, id] { opener.EditProject(id); }});
}

void ProjectList::AddRow(Entry entry) {
  const Theme& theme = CurrentTheme();
  HorizontalLayout& row = Engine::AddRow(*rows, entry.title);
  row.padding = {10, 16, 10, 10};
  row.spacing = 16;
  auto& surface = row.Owner().AddComponent<RoundedRect>();
  surface.color = theme.panel;
  surface.radius = theme.panelRadius;
  surface.shadow = theme.shadowBlur * 0.6f;
  // Moves just the callback out of the entry; its title, origin and file are still read below.
  row.Owner().AddComponent<Button>().Clicked.Subscribe(*this, std::move(entry.open));

  RoundedRect& picture = AddPicture(row, nullptr, theme.radius);
  picture.color = theme.field;
  // Touches have to reach the row's button that lies beneath.
  picture.catchesTouches = false;
  picture.Frame().Prefer(Vec2(thumbnailSize));
  picture.GetComponent<LayoutElement>()->minWidth = thumbnailSize;  // also beside long names
  VerticalLayout& texts = AddColumn(row);
  texts.spacing = 2;
  texts.Frame().Grow();
  AddLabel(texts, entry.title, TextLook::Heading);
  Label& from = AddLabel(texts, entry.origin, TextLook::Small);
  from.overflow = TextOverflow::Ellipsis;
  from.wraps = false;
  Button& edit = AddIconButton(row, Icon::Edit);
  edit.Owner().SetName("Edit");
  edit.Clicked.Subscribe(*this, std::move(entry.edit));
  StartRoutine(ShowThumbnail(picture, entry.file));
}

// Takes its parameters by value because it goes on after AddRow has returned and the entry is
// gone.
Routine ProjectList::ShowThumbnail(Ref<Image> image, std::string file) {
  Picture picture = co_await InBackground([file] { return ReadThumbnail(file); });
  // The row may have been removed during the reading. Without a picture the plain field colour
  // stays.
  if (!image || picture.IsEmpty()) co_return;
  image->sprite = MakeSprite(std::make_shared<Texture>(std::move(picture), file));
  image->color = Color::White;
}

}  // namespace Mokura
