/*
 * Brings up the editor on a freshly saved project and gives undo tests two ways to judge the
 * result. Project() turns the records of the scenes into text that can be compared before and
 * after a step, while Differences() holds the live objects against the records of the current
 * scene. The constructor writes the project file, sets the current room, loads the scene and runs
 * until the project has loaded, so a test can begin at once. Undo() and Redo() raise an event and
 * run the app until the history has finished with it.
 */
#pragma once
#include <algorithm>

#include "core/events/ProjectEvents.h"
#include "editor/CreationManager.h"
#include "editor/EditorScene.h"
#include "project/ProjectWorld.h"
#include "project/RichProject.h"
#include "scene_objects/instances/Placement.h"

namespace Mokura::Editor {

// The editor with a project of three scenes that share one object of each kind.
class UndoWorld : public ProjectWorld {
 public:
  UndoWorld() {
    PmokLoader::PMOKData project = NewProject();
    EXPECT_TRUE(PmokLoader::CreatePmok(1, project, FileOf("room")));
    auto room = std::make_shared<RoomDB>("room");
    room->HostID = "owner";
    backend().GameDataModule->SetCurrentRoom(room);
    // `editor` is assigned inside this callback, so history() can't be used before the scene has
    // been built.
    app->RegisterScene("Undo", [this](AppScene& scene) {
      SceneObject& eye = scene.CreateObject("Main Camera");
      eye.SetTag("MainCamera");
      SceneObject& world = scene.CreateObject("TheWorld");
      SimpleBuildModeInstaller::InstallBindings(scene, world);
      editor = AddCreationManager(scene, world, eye.AddComponent<Camera>());
    });
    app->LoadScene("Undo");
    app->Step(0.05f);
    EXPECT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
    app->Run(1);
    for (auto& scene : *model().GetSceneInfoDataList()) {  // as the strip does, which shows them
      model().ThumbnailManager().SetImageTextureOwner(scene->SceneInfo->fileId,
                                                      scene->SceneInfo->imageThumbnail);
    }
  }

  ActivityManager& history() { return *editor->ActivityManager; }
  SceneInfoDataPtr Scene(int index) { return (*model().GetSceneInfoDataList())[index]; }
  SceneInfoDataPtr Current() { return model().GetProjectScene()->CurrentScene(); }
  SceneObject* Find(const std::string& uid) {
    // Several components may carry one uid. An object that no scene owns is passed over, so a
    // deleted one gives null even while it still exists.
    for (auto* data : ComponentMetaData::WithUID(uid)) {
      auto* placed = data->GetComponent<PlacedObject>();
      if (placed && !placed->SceneOwnerFileIds.empty()) return &data->Owner();
    }
    return nullptr;
  }

  // Until one step is done: a request may only bring its scene back.
  void Undo(double rest = 0.5) {
    Request<BuildModeEvents::UndoEvent, BuildModeEvents::UndoProcessedEvent>(rest);
  }
  void Redo(double rest = 0.5) {
    Request<BuildModeEvents::RedoEvent, BuildModeEvents::RedoProcessedEvent>(rest);
  }

  // All that a save would write of the scenes. The order of a scene's objects means nothing.
  std::string Project() {
    std::string all;
    for (const SceneInfoDataPtr& scene : *model().GetSceneInfoDataList()) {
      // Sorting and clearing below work on a deep copy, so taking the text leaves the live records
      // as they are.
      GameSaveManager data = DeepCopy(*scene->SceneData);
      auto sort = [](auto& list) {
        std::sort(list.begin(), list.end(), [](auto& a, auto& b) { return a->uid < b->uid; });
      };
      sort(data.annotationData), sort(data.worldTextData), sort(data.imageData);
      sort(data.videoData), sort(data.audioData), sort(data.object3DData);
      for (auto& note : data.annotationData) {
        if (!note->target.uuid.empty()) note->position = note->rotation = {};  // it is where its target is
      }
      auto picture = model().ThumbnailManager().GetTextureData(scene->SceneInfo->imageThumbnail);
      // Only the presence of a thumbnail is noted: a lost picture changes the text, other pixels
      // don't.
      all += ToJson(*scene->SceneInfo) + (picture ? " with picture\n" : "\n") + ToJson(data) + "\n";
    }
    return all;
  }
  // What the world shows of the current scene differs from its records.
  std::string Differences() {
    std::string all;
    const std::string& fileId = Current()->SceneInfo->fileId;
    for (const InstantiablePtr& record : Current()->SceneData->GetAllInstantiables()) {
      if (std::dynamic_pointer_cast<AudioObjectData>(record) || record->uid == "unknown") continue;
      int count = 0;
      for (auto* data : ComponentMetaData::WithUID(record->uid)) {
        auto* placed = data->GetComponent<CreationInstance>();
        if (!placed) continue;
        const auto& owners = placed->SceneOwnerFileIds;
        // Counts entries and not objects, so a scene listed twice by one object shows up just as
        // two objects do.
        count += std::count(owners.begin(), owners.end(), fileId);
        if (placed->IsHidden != record->hidden) all += record->uid + " is hidden or not\n";
        auto* note = dynamic_cast<AnnotationData*>(record.get());
        bool isPinned = note && !note->target.uuid.empty();
        if (!isPinned && length(placed->Owner().LocalPosition() - Placement(*record).position) > 1e-3) {
          all += record->uid + " stands elsewhere\n";
        }
      }
      // Zero means the record has no object in this scene, two or more that it was made or listed
      // repeatedly.
      if (count != 1) all += std::to_string(count) + " of " + record->uid + "\n";
    }
    return all;
  }

  Ref<CreationManager> editor;

 private:
  template <class Event, class Processed>
  void Request(double rest) {
    bool isDone = false;
    auto listening = Listen<Processed>([&](const Processed&) { isDone = true; });
    // The second event is raised only when the first finished without a Processed event.
    for (int i = 0; i < 2 && !isDone; ++i) {
      Raise(Event());
      // A failed ASSERT leaves only this function, which has to return void for it; the test
      // itself goes on.
      ASSERT_TRUE(RunUntil([&] { return !history().IsProcessing(); }));
    }
    EXPECT_TRUE(isDone);
    app->Run(rest);
  }
};

}  // namespace Mokura::Editor
