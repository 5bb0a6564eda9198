/*
 * Builds the app that the panel's tests run in: a stored project, a room for it, and a scene with
 * the editor and the panel. The constructor returns only after the project has loaded and its
 * scripts are cleared. The helpers work on the project's live list of scripts, and open the panel
 * or change its tab by the menu's event and the tabs' toggles.
 */
#pragma once
#include "core/events/ProjectEvents.h"
#include "editor/EditorScene.h"
#include "interaction_editor/InteractionPanel.h"
#include "interaction_editor/panel/InteractionMenuController.h"
#include "project/ProjectWorld.h"
#include "project/RichProject.h"
#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::InteractionEditor {

// The editor with the interaction panel, and a project of three scenes that share their objects.
class PanelWorld : public ProjectWorld {
 public:
  PanelWorld() {
    PmokLoader::PMOKData project = NewProject();
    EXPECT_TRUE(PmokLoader::CreatePmok(1, project, FileOf("room")));
    auto room = std::make_shared<RoomDB>("room");
    room->HostID = "owner";
    backend().GameDataModule->SetCurrentRoom(room);
    // This function runs when the scene is loaded, not here, so editor is set only then and panel
    // is looked up after the load.
    app->RegisterScene("Panel", [this](AppScene& scene) {
      SceneObject& eye = scene.CreateObject("Main Camera");
      eye.SetTag("MainCamera");
      SceneObject& world = scene.CreateObject("TheWorld");
      SimpleBuildModeInstaller::InstallBindings(scene, world);
      auto& machine =
          scene.CreateObject("InteractionMachine").AddComponent<Interactions::InteractionMachine>();
      scene.Bindings().Bind<Interactions::InteractionMachine>().ToInstance(machine);
      editor = Editor::AddCreationManager(scene, world, eye.AddComponent<Camera>());
      AddInteractionPanel(scene);
    });
    app->LoadScene("Panel");
    app->Step(0.05f);
    EXPECT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
    app->Run(1);
    panel = app->FindComponent<InteractionMenuController>();
    // A test begins without scripts, whatever loading has made.
    Scripts().clear();
  }

  std::vector<std::shared_ptr<PmokLoader::ScriptFile>>& Scripts() {
    return model().GetProjectScene()->Scripts;
  }
  // A script with an empty text gives the same result as a missing one, so "" does not tell the
  // two apart.
  std::string Script(const std::string& fileId) {  // "" when there is none
    for (auto& script : Scripts()) {
      if (script->fileId == fileId) return script->script;
    }
    return "";
  }
  void AddScript(const std::string& fileId, const std::string& text) {
    Scripts().push_back(std::make_shared<PmokLoader::ScriptFile>(fileId, text));
  }
  // Gives the object "wall" triggers in its first scene.
  void AddScriptOfWall(int triggers, int actions) {
    AddScript("__S_wall.lua", "");
    auto& parser = *app->FindComponent<InteractionVisualParser>();
    parser.AddModel("__S_wall.lua");
    parser.Clear("__S_wall.lua");
    for (int i = 0; i < triggers; ++i) {
      // y holds the index of the trigger, so the triggers differ while the actions within one are
      // equal copies: for 2 triggers of 2 actions, y is 0, 0 and 1, 1.
      InteractionAction move{
          ActionType::MoveByUID, "wall", {{"x", "0.5"}, {"y", std::to_string(i)}, {"z", "-2"}}, 1.5f, 0.25f,
          Ease::OutQuad};
      InteractionTrigger trigger{"wall", "s0", TriggerType::OnTapUID, {}};
      trigger.Actions.assign(actions, move);
      parser.AddTriggers({trigger}, "__S_wall.lua");
    }
    // back() has to be the empty script added above, so nothing else may join the list in between.
    parser.ParseTriggersToModule(*Scripts().back(), false, "");
  }
  void Select(const std::string& uid) {
    editor->DeselectAllObject();
    editor->SelectAnchorObject(ComponentMetaData::WithUID(uid).at(0)->Owner());
  }
  void Open() { Raise(MenuEvents::MenuOpenEvent{MenuIds::InteractionMenu}); }
  void ShowTab(TargetFileScope scope) {
    // Switches on the one toggle and does not touch the others itself; the run after it gives the
    // panel time to make the tab's rows.
    for (auto* tab : app->FindComponents<ScriptToggle>()) {
      if (tab->fileScopeType == scope) tab->GetComponent<Toggle>()->SetIsOn(true);
    }
    app->Run(0.2);
  }
  std::vector<Widgets::TriggerWidget*> Triggers() {  // those in sight
    return app->FindComponents<Widgets::TriggerWidget>();
  }

  Ref<Editor::CreationManager> editor;
  Ref<InteractionMenuController> panel;
};

}  // namespace Mokura::InteractionEditor
