// A maker takes ordinary steps in any order, and everything is kept: what is seen, what can be undone, and
// what the project's file holds. The seed says which steps.
#include <random>

#include "app/Editing.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "core/events/MenuEvents.h"
#include "editor/contents/ImageMenuController.h"
#include "editor/contents/TextMenuController.h"
#include "editor/library/ObjectLibrary.h"
#include "editor/menus/ProjectMenuController.h"
#include "editor/scenes/SceneListEditing.h"
#include "engine/device/FileDialogs.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/web/WebEngine.h"
#include "project/ProjectManager.h"
#include "scene_objects/images/ImageObjectLoader.h"
#include "scene_objects/text/TextBase.h"
#include "site/Publications.h"
#include "ui/menus/MenuIds.h"
#include "web/WebCore.h"

namespace Mokura {

namespace {

using Thing = std::pair<std::string, std::string>;  // what it shows in all its scenes, and its place in one
using Things = std::map<std::string, Thing>;        // of a scene, by uid

// Rotation and scale are judged by where they bring a second point, so different angles for the
// same turn count as equal. Lengths are rounded to tenths: position (1, 0, -2) without rotation at
// scale 1 gives "10 0 -20 20 20 10 ".
Thing Describe(const std::string& content, Vec3 position, Quaternion rotation, Vec3 scale) {
  std::string place;
  for (Vec3 point : {position, position + rotation * (scale * Vec3(1, 2, 3))}) {
    for (int i = 0; i < 3; ++i) place += std::to_string(std::lround(point[i] * 10)) + " ";
  }
  return {content, place};
}

// --- What the files hold

Thing Describe(const Instantiable& record, const std::string& project) {
  std::string content;
  if (auto* object = dynamic_cast<const Object3DData*>(&record)) content = object->nameObject;
  if (auto* text = dynamic_cast<const WorldTextData*>(&record)) content = text->text;
  if (auto* image = dynamic_cast<const ImageObjectData*>(&record)) {
    auto file = Locations::Instance().ProjectPicture(project, image->imgHash);
    // A picture counts only when its file exists too; a record that points to nothing keeps an
    // empty content and fails the comparison.
    if (file && Files::Exists(*file)) content = image->imgHash;
  }
  using VectorValueExtension::ToVector3;
  return Describe(content, ToVector3(record.position), FromEuler(ToVector3(record.rotation)),
                  ToVector3(record.scale));
}

std::vector<Things> ReadScenes(const std::string& project) {
  std::vector<Things> scenes;
  auto content = *StoredProject(project).Read();
  for (auto& scene : content->sceneList.scenes) {
    // Added before its records are read, so that an empty scene counts as well.
    scenes.emplace_back();
    for (auto& record : scene->data->GetAllInstantiables())
      scenes.back()[record->uid] = Describe(*record, project);
  }
  return scenes;
}

std::map<std::string, std::string> ReadVersions() {
  std::map<std::string, std::string> versions;
  auto projects = *StoredProject::All();
  for (auto& project : projects) versions[project.Id()] = project.Version();
  return versions;
}

// Keeps a model of the project, made_, beside the app. Walk draws steps at random; a step acts on
// the app and makes the same change in the model, and LookAround then compares the model with what
// is seen. Saving and publishing also compare it with the project's file and check that other
// files are untouched. past_ and undone_ mirror the app's history of changes, and saved_ holds
// what the file should give back when the project is opened again.
class MakersWalk : public Editing, public testing::WithParamInterface<unsigned> {
 protected:
  MakersWalk() : Editing(Display::None), random_(GetParam()) {
    app.Service<Preferences>().SetText("LocalEndpoint", "http://localhost:1");  // the app hears its pages
  }

  void Walk(int length) {
    // A step is drawn by its position in this table, so adding, removing or reordering entries
    // changes what each seed does.
    constexpr std::pair<const char*, void (MakersWalk::*)()> steps[] = {
        {"place", &MakersWalk::PlaceObject},
        {"write", &MakersWalk::Write},
        {"picture", &MakersWalk::ChoosePicture},
        {"move", &MakersWalk::Move},
        {"delete", &MakersWalk::Delete},
        {"new scene", &MakersWalk::AddScene},
        {"copy scene", &MakersWalk::CopyScene},
        {"go to a scene", &MakersWalk::GoToScene},
        {"remove a scene", &MakersWalk::RemoveScene},
        {"undo", &MakersWalk::GoBack<BuildModeEvents::UndoEvent, &MakersWalk::past_, &MakersWalk::undone_>},
        {"redo", &MakersWalk::GoBack<BuildModeEvents::RedoEvent, &MakersWalk::undone_, &MakersWalk::past_>},
        {"save", &MakersWalk::Save},
        {"publish", &MakersWalk::Publish},
        {"another window writes", &MakersWalk::WriteElsewhere},
        {"leave and edit again", &MakersWalk::Return}};
    MakeProject();
    id_ = CurrentProject().ID;
    // The first save fills versions_ and saved_, which the steps for writing elsewhere and for
    // returning rely on.
    Save();
    std::string taken = "seed " + std::to_string(GetParam());
    // Stops at the first failure, since the model and the app no longer agree from there on.
    while (length-- > 0 && !HasFailure()) {
      auto [name, step] = steps[Choose(std::size(steps))];
      taken += std::string(", ") + name;
      // Failures within this round are printed with the seed and the steps taken so far.
      SCOPED_TRACE(taken);
      (this->*step)();
      if (!HasFailure()) LookAround();
    }
  }

 private:
  struct Made {  // the project as its maker knows it
    std::vector<Things> scenes{{}};
    size_t shown = 0;
  };
  struct Step {
    Made before;
    bool isInScene = true;  // which is shown before the step is undone
  };
  using Steps = std::vector<Step>;

  // Gives 0 to count - 1. The count must not be 0, so callers make sure first that there is
  // something to choose from.
  size_t Choose(size_t count) { return random_() % count; }
  // Whole numbers from -5 to 5. The braces fix the order of the two draws, which keeps a seed
  // repeatable.
  Vec3 ChoosePlace() { return {float(Choose(11)) - 5, 0, float(Choose(11)) - 5}; }
  Things& Scene() { return made_.scenes[made_.shown]; }
  template <class T>
  T& The() {
    return *app.FindComponent<T>();
  }
  Editor::CreationManager& Hub() { return The<Editor::CreationManager>(); }

  // --- What is seen

  static SceneObject* Find(const std::string& uid) {
    // Several components may carry the same uid; the one wanted belongs to a placed object.
    for (auto* data : ComponentMetaData::WithUID(uid)) {
      if (data->GetComponent<PlacedObject>()) return &data->Owner();
    }
    return nullptr;
  }
  static Thing See(const std::string& uid) {
    const SceneObject& object = *Find(uid);
    // Has to arrive at the same content as the Describe for records, or screen and file could not
    // be compared with one model. A picture that is still a placeholder doesn't count yet.
    std::string content = object.GetComponent<ComponentMetaData>()->metaData.originalName;
    if (auto* text = object.GetComponent<TextBase>()) content = text->GetRenderText();
    auto* image = object.GetComponent<ImageObjectLoader>();
    if (image && image->LoadedTexture() && !image->IsPlaceholder) content = image->GetImageHash();
    return Describe(content, object.Position(), object.Rotation(), object.LocalScale());
  }
  Things Look() {
    Things seen;
    for (auto& [uid, place] : Shown()) seen[uid] = See(uid);
    return seen;
  }
  std::vector<Viewer::SceneButton*> Strip() {
    return The<Editor::SceneListEditing>().strip->GetSceneButtons();
  }
  size_t FindShown() {
    auto strip = Strip();
    auto isShown = [](auto* button) { return button->currentEditMark->Owner().IsActiveSelf(); };
    // With no button marked this is the size of the strip, which is no valid scene.
    return size_t(std::ranges::find_if(strip, isShown) - strip.begin());
  }
  void LookAround() {
    app.Run(1.5);  // until nothing glides or fades any more
    // The result of the wait isn't used: the EXPECT below reports a difference and prints both
    // sides.
    RunUntil([&] { return Look() == Scene(); }, 10);  // pictures come when they have been read
    EXPECT_EQ(Look(), Scene());
    EXPECT_EQ(FindShown(), made_.shown);
    EXPECT_EQ(Strip().size(), made_.scenes.size());
  }

  // --- Objects

  void Remember(bool isInScene = true) {
    // Has to be called before the model changes, because it stores the state to which undo leads
    // back.
    past_.push_back({made_, isInScene});
    // The app's history is limited, so the oldest step is dropped here as well. A new step also
    // ends what could be redone.
    if (past_.size() > Editor::ActivityManager::maximumDataRecorded) past_.erase(past_.begin());
    undone_.clear();
  }
  template <class Kind = PlacedObject>
  std::string ChooseThing() {
    std::vector<std::string> all;
    for (auto& [uid, thing] : Scene()) {
      if (Find(uid)->GetComponent<Kind>()) all.push_back(uid);
    }
    return all.empty() ? "" : all[Choose(all.size())];
  }
  void TakeChange(const std::string& uid) {
    Scene()[uid] = See(uid);
    // Copies of a scene share uids. A new text or picture shows in all scenes that have the uid,
    // while the place belongs to one scene: a text rewritten in the first scene changes in its
    // copy but stays where it stands there.
    for (Things& scene : made_.scenes) {
      if (scene.contains(uid)) scene[uid].first = Scene()[uid].first;
    }
  }
  void Place(CreationType type) {
    Remember();
    Vec3 place = ChoosePlace();
    Hub().CreationMobile(type, place);
    app.Run(0.5);
    Things seen = Look();
    // What is seen but not yet in the model is the new object, and there has to be exactly one.
    std::erase_if(seen, [&](auto& thing) { return Scene().contains(thing.first); });
    ASSERT_EQ(seen.size(), 1u);
    std::string uid = seen.begin()->first;
    // Compares along the floor only; the height is left to the app.
    EXPECT_LT(glm::length((Find(uid)->Position() - place) * Vec3(1, 0, 1)), 0.1f);
    TakeChange(uid);
  }
  void PlaceObject() {
    Raise(BuildEvents::Create3DItemTemplate{"11_furnitures_06_plant-01"});
    // The app has to be ready to create before a place is given to it.
    ASSERT_TRUE(RunUntil([&] { return Hub().CurrentState() == CreationState::Create; }));
    Place(CreationType::Object);
  }
  template <class Kind, class Menu, class Change>
  void Fill(CreationType type, Change change) {
    // When there is none of this kind, one is placed without a draw; otherwise a new one is placed
    // half of the time. After that there is one to choose.
    if (ChooseThing<Kind>().empty() || Choose(2)) Place(type);
    std::string uid = ChooseThing<Kind>(), before = See(uid).first;
    Hub().SelectAnchorObject(*Find(uid));
    Raise(MenuEvents::MenuOpenEvent{The<Menu>().MenuId});
    app.Run(0.1);
    // Placing has remembered a step of its own, so filling a new object takes two undos: one for
    // the content, one for the object.
    Remember();
    change(The<Menu>());
    EXPECT_TRUE(RunUntil([&] { return See(uid).first != before; }));
    Raise(MenuEvents::MenuCloseEvent{The<Menu>().MenuId});
    TakeChange(uid);
  }
  void Write() {
    // The random number makes the text differ from the one before; Fill waits for that difference.
    std::string letters = "Text " + std::to_string(random_());
    Fill<TextBase, Editor::TextMenuController>(CreationType::Text,
                                               [&](auto& menu) { menu.inputField->SetText(letters); });
  }
  void ChoosePicture() {
    std::string file = home.Path() + "/photo.png";
    ASSERT_TRUE(Files::Write(file, EncodePng(Picture(4, int(Choose(1000)) + 1))));
    // The answer of the file dialog is set beforehand, as ChooseFile asks for it.
    app.Service<FileDialogs>().Script(file);
    Fill<ImageObjectLoader, Editor::ImageMenuController>(CreationType::Image,
                                                         [](auto& menu) { menu.ChooseFile(); });
  }
  void Move() {
    std::string uid = ChooseThing();
    // With nothing to move, an object is placed instead, so the step still does something.
    if (uid.empty()) return PlaceObject();
    Remember();
    Hub().SelectAnchorObject(*Find(uid));
    Raise(TransformEvents::TransformMoveStartEvent{});
    // Moves by the drawn distance, not to it. Drawing 5 twice gives a move by nothing, which still
    // counts as a step to undo.
    Find(uid)->Translate(ChoosePlace(), true);
    Raise(TransformEvents::TransformMoveFinishEvent{});
    TakeChange(uid);
  }
  void Delete() {
    std::string uid = ChooseThing();
    if (uid.empty()) return PlaceObject();
    Remember();
    Hub().SelectAnchorObject(*Find(uid));
    Hub().DeleteObject();
    Scene().erase(uid);
  }

  // --- Scenes

  void AddScene() {
    Remember(false);
    The<Editor::SceneListEditing>().addSceneButton->Click();
    made_.scenes.emplace_back();
    made_.shown = made_.scenes.size() - 1;
  }
  void CopyScene() {
    Remember(false);
    Strip()[made_.shown]->duplicateSceneButton->Click();
    // The copy comes right after its source and is shown: copying the first of two scenes makes
    // the copy the second and the old second the third. Its things keep their uids.
    made_.scenes.insert(made_.scenes.begin() + made_.shown + 1, Things(Scene()));
    ++made_.shown;
  }
  void GoToScene() {
    // Nothing is remembered: going to a scene is no change that could be undone. The scene already
    // shown may be drawn too.
    made_.shown = Choose(made_.scenes.size());
    Strip()[made_.shown]->switchSceneButton->Click();
  }
  void RemoveScene() {
    // The last scene stays, so one is added instead.
    if (made_.scenes.size() < 2) return AddScene();
    Remember(false);
    size_t removed = Choose(made_.scenes.size());
    Strip()[removed]->contextButton->Click();
    TapButton("Remove Scene");
    TapButton("Yes");
    made_.scenes.erase(made_.scenes.begin() + removed);
    // Which scene follows a removed one is taken from the app and not predicted.
    made_.shown = FindShown();
  }

  // Undo and redo are the same movement with the two lists exchanged: a step leaves one, and the
  // state it replaces goes to the other.
  template <class Request, Steps MakersWalk::*from, Steps MakersWalk::*to>
  void GoBack() {
    if ((this->*from).empty()) return;
    Raise(Request{});
    app.Run(1);
    Step step = (this->*from).back();
    // A change in a scene that isn't shown takes two requests. If it was made in scene 0 while
    // scene 2 is shown, the first request only goes to scene 0 and the step stays in its list; the
    // second one undoes it.
    if (step.isInScene && made_.shown != step.before.shown) {
      made_.shown = step.before.shown;
      return;
    }
    (this->*from).pop_back();
    (this->*to).push_back({made_, step.isInScene});
    made_ = step.before;
    made_.shown = FindShown();
  }

  // --- The project

  void Save() {
    The<Editor::ProjectMenuController>().Save();
    app.Run(0.5);  // until a question has come to rest
    // The question is expected just when the file was changed elsewhere since the last save. The
    // flag is cleared with the same call.
    if (std::exchange(isWrittenElsewhere_, false)) {
      bool keepsBoth = Choose(2);
      TapButton(keepsBoth ? "Keep both" : "Replace it");
      // The empty id tells CheckFiles that the project gets a new one, still to be found among the
      // files.
      if (keepsBoth) id_.clear();
    }
    bool isOver = false;
    The<ProjectManager>().AfterSaving([&] { isOver = true; });
    // Saving goes on for some frames, so the files are read only after it has reported its end.
    ASSERT_TRUE(RunUntil([&] { return isOver; }));
    CheckFiles();
  }
  void CheckFiles() {
    auto known = std::exchange(versions_, ReadVersions());
    for (auto& [id, version] : versions_) {
      // After keeping both, the id that was not known before is the project's new one.
      if (id_.empty() && !known.contains(id)) id_ = id;
    }
    // The open project's own version may change. The comparison then covers the rest, including
    // projects that have appeared or vanished.
    known[id_] = versions_[id_];
    EXPECT_EQ(versions_, known) << "other projects stay as they are";
    EXPECT_EQ(ReadScenes(id_), made_.scenes);
    saved_ = made_.scenes;
  }
  void WriteElsewhere() {
    StoredProject theirs(id_);
    auto project = *theirs.Read();
    project->sceneList.scenes[0]->data->object3DData.clear();
    // Notes the version that the other window has written; otherwise CheckFiles would take it for
    // an unwanted change when both are kept.
    versions_[id_] = *theirs.Write({{}, *PmokLoader::EncodePmok(1, *project), {}}, theirs.Version());
    // If the maker now leaves without saving, this is what opening the project again has to show.
    saved_ = ReadScenes(id_);
    isWrittenElsewhere_ = true;
  }
  std::string Run(const std::string& script) {  // in the page for publishing
    std::string value;
    auto& page = *app.FindObject("PublishPage")->GetComponent<WebView>();
    page.Evaluate(script, [&](auto& result) { value = result.data; });
    app.Run(0.1);
    return value;
  }
  void Publish() {
    Save();  // as "Share" does
    // The page holds nothing but the id, which is enough to ask it which project was opened.
    app.Service<WebEngine>().Serve(Web::MainAddress() + "/PublishOption/" + id_,
                                   "<script>var id = '" + id_ + "'</script>");
    Raise(MenuEvents::MenuOpenEvent{MenuIds::SimpleWebShareMenu});
    app.Run(0.5);
    ASSERT_EQ(Run("id"), id_) << "what is open is published";
    Site::Publications site(home.Path() + "/Site", [](auto& id) { return StoredProject(id).HasFile(); });
    std::string id = site.Publish(id_, true, "")->id;
    // The app learns of the new id as from the real page: through an address that the page goes
    // to.
    Run("location.href = 'mokura://publishproject?prevProjectId=" + id_ + "&newProjectId=" + id + "'");
    Run("id = '" + id + "'");
    Raise(MenuEvents::MenuCloseEvent{MenuIds::SimpleWebShareMenu});
    // Publishing has given the project another id. The old one leaves the expected files and the
    // new one becomes the open project's, in one step.
    versions_.erase(std::exchange(id_, id));
    CheckFiles();
  }
  void Return() {
    // Half of the time unsaved changes are given up, and the project has to come back as saved_
    // has it.
    if (Choose(2)) Save();
    The<Editor::ProjectMenuController>().CloseBuildMode();
    ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
    app.Run(0.5);
    TellApp("edit", {{"projectId", id_}});
    ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
    // Opening reads the file anew, so what the other window wrote raises no question any more. The
    // history of undo and redo doesn't outlast leaving either.
    isWrittenElsewhere_ = false;
    past_.clear();
    undone_.clear();
    made_ = {saved_};
    // The comma makes LookAround run before the condition, so the last scene is looked at as well:
    // three scenes take three looks and two clicks.
    while (LookAround(), made_.shown + 1 < made_.scenes.size())
      Strip()[++made_.shown]->switchSceneButton->Click();
  }

  // Seeded by the test's parameter alone, so the same seed draws the same numbers again.
  std::mt19937 random_;
  Made made_;
  Steps past_, undone_;
  std::string id_;
  std::map<std::string, std::string> versions_;  // of all projects' files
  std::vector<Things> saved_;
  bool isWrittenElsewhere_ = false;
};

}  // namespace

TEST_P(MakersWalk, KeepsEverything) { Walk(40); }

// After these had published a project or kept both, something was lost once.
INSTANTIATE_TEST_SUITE_P(Seeds, MakersWalk, testing::Values(6, 7, 8, 22, 30, 46, 48, 59));

}  // namespace Mokura
