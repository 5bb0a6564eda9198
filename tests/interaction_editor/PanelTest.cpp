/*
 * Drives the interaction panel by its widgets and events in a loaded editor and compares the Lua
 * text that the project holds afterwards. A test puts a script into the project, selects an object
 * and opens the panel, which parses the script into triggers; clicks or OnSave then write the text
 * back, and Script reads it. Rows are made over several frames, so counts of them hold only once
 * the app has run for a while.
 */
#include "engine/device/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "interaction_editor/PanelWorld.h"
#include "interaction_editor/widgets/IdentityBar.h"
#include "support/TemporaryHome.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::InteractionEditor {
namespace {

using enum TargetFileScope;
using InteractionPanel = PanelWorld;

// The counts, the condition in OnTapUID and the scene change in Start have no row in the panel
// here. A save has to carry them over, since nothing in sight would tell the user of their loss.
TEST_F(InteractionPanel, KeepsWhatItDoesNotShow) {
  const std::string text = R"(local __S_wall = {}
-- mine
local count = 0
function __S_wall.Start()
--@<:Start:>
--@:<<:1:"":>>
Coroutine.start(Scene.change,{"scene-2",0.5})--@:1:
--@:<</:1:"":>>
--@</:Start:>
count = count + 1
end
function __S_wall.OnTapUID(objectUID)
--@<:OnTapUID:>
if paused then return end
--@</:OnTapUID:>
count = count + 2
end
return __S_wall)";
  AddScript("__S_WALL", text);  // as older projects name it
  Select("wall");
  Open();
  app->Run(0.2);
  // This is an empty tap trigger, not the Start trigger of the text: the row made in it is
  // expected below in the OnTapUID block.
  ASSERT_EQ(Triggers().size(), 1u);
  auto& row = Triggers()[0]->CreateAction(ActionType::MoveByUID, "wall");
  row.doneButton->Click();
  EXPECT_EQ(Script("__S_WALL"), "");
  std::string saved = Script("__S_wall.lua");
  // The second text also pins the place: the user's condition stays above the new trigger's
  // opening mark, so it goes on guarding what follows.
  for (auto* line : {"-- mine\n", "--@<:OnTapUID:>\nif paused then return end\n    --@:<<",
                     "count = count + 1\n", "count = count + 2\n", "Scene.change,{\"scene-2\",0.5}"}) {
    EXPECT_NE(saved.find(line), std::string::npos) << line << saved;
  }
  EXPECT_NE(Script("Main.lua").find("__S_wall"), std::string::npos);
  Triggers()[0]->OnSave.Raise();
  EXPECT_EQ(Script("__S_wall.lua"), saved);
}

// 20 triggers of 5 actions make 100 rows. A save while fewer are there has to write from the
// parsed triggers; written from the rows made so far, it would drop the rest.
TEST_F(InteractionPanel, LosesNothingWhenItSavesWhileItsRowsAreStillMade) {
  AddScriptOfWall(20, 5);
  const std::string text = Script("__S_wall.lua");
  Select("wall");
  Open();
  ASSERT_LT(app->FindComponents<Widgets::ActionButton>().size(), 100u);
  Triggers()[0]->OnSave.Raise();
  EXPECT_EQ(Script("__S_wall.lua"), text);
  ASSERT_TRUE(RunUntil([&] { return !panel->loadingContainer->IsActive(); }));
  EXPECT_EQ(app->FindComponents<Widgets::ActionButton>().size(), 100u);
  Triggers()[0]->OnSave.Raise();
  EXPECT_EQ(Script("__S_wall.lua"), text);

  model().SetCurrentSceneByFileId("", "s1", true);
  app->Run(0.5);
  Select("wall");
  app->Run(0.5);
  ASSERT_EQ(Triggers().size(), 1u) << "an empty one for this scene";
  Triggers()[0]->CreateAction(ActionType::ScaleByUID, "wall").doneButton->Click();
  PmokLoader::ScriptFile file{"copy.lua", Script("__S_wall.lua")};
  EXPECT_EQ(file.script.find("local __S_wall = {}"), 0u);
  // The 20 triggers made for s0 and the one just filled in for s1, so those out of sight count
  // here too.
  EXPECT_EQ(panel->GetTriggerInspectors().size(), 21u);
}

TEST_F(InteractionPanel, DeletesForGoodWhatTheUserDeletes) {
  AddScriptOfWall(2, 2);
  Select("wall");
  Open();
  ASSERT_TRUE(RunUntil([&] { return !panel->loadingContainer->IsActive(); }));
  ASSERT_EQ(Triggers().size(), 2u);
  auto& first = *app->FindComponents<Widgets::ActionButton>()[0];
  first.editButton->Click();
  first.deleteButton->Click();
  EXPECT_EQ(panel->GetInteractionActions(TriggerType::OnTapUID).size(), 3u);
  // Each round clicks delete on the second trigger and then the popup's button that bears the
  // answer. The count at the head of the second round shows that Cancel kept the trigger.
  for (const char* answer : {"Cancel", "Delete"}) {
    EXPECT_EQ(Triggers().size(), 2u);
    Triggers()[1]->deleteButton->Click();
    for (Label* label : WidgetProxy::Root().Owner().GetComponentsInChildren<Label>()) {
      if (label->text == answer) label->Owner().GetComponentInParent<Button>()->Click();
    }
  }
  const std::string saved = Script("__S_wall.lua");
  EXPECT_EQ(Triggers().size(), 1u);

  // The copy outlives the change of selection. Pasted for "text", its action still moves "wall",
  // which is why that id is looked for in the other script.
  Triggers()[0]->CopyButton_OnClick();
  Select("text");
  app->Run(0.2);
  EXPECT_EQ(Script("__S_wall.lua"), saved) << "leaving deletes nothing";
  Triggers()[0]->PasteButton_OnClick();
  app->Run(0.2);
  EXPECT_NE(Script("__S_text.lua").find("\"wall\""), std::string::npos);
  Select("wall");
  app->Run(0.2);
  EXPECT_EQ(panel->GetInteractionActions(TriggerType::OnTapUID).size(), 1u);

  panel->OnCreateTriggerButton_Clicked();
  ASSERT_EQ(Triggers().size(), 2u);
  Triggers()[1]->deleteButton->Click();
  EXPECT_EQ(Triggers().size(), 1u) << "one without actions goes without a question";
}

TEST_F(InteractionPanel, KeepsWhatIsStillBeingFilledIn) {
  struct Way {
    const char* name;
    std::function<void()> leave;
  };
  const Way ways[] = {
      {"another object", [&] { Select("text"); }},
      {"the panel is closed", [&] { Raise(MenuEvents::MenuCloseEvent{MenuIds::InteractionMenu}); }},
      {"the project is saved", [&] { panel->ParseAndLoadTriggers("room"); }}};
  for (auto& [name, leave] : ways) {
    SCOPED_TRACE(name);
    Scripts().clear();
    Select("wall");
    Open();
    app->Run(0.2);
    leave();
    app->Run(0.2);
    // An object without a script still gets an empty trigger to fill in, and leaving that
    // untouched must not create a file.
    EXPECT_EQ(Script("__S_wall.lua"), "") << "nothing was changed";
    Select("wall");
    Open();
    app->Run(0.2);
    // The row stays open, as its done button is not clicked. No frame runs between leave and the
    // check, so the row has to be written before leave returns.
    Triggers()[0]->CreateAction(ActionType::ScaleByUID, "wall");
    leave();
    EXPECT_NE(Script("__S_wall.lua").find("Tween.scaleUID"), std::string::npos);
    editor->DeselectAllObject();
    app->Run(0.2);
  }
}

TEST_F(InteractionPanel, ReadsItsFileAnewAfterAnImport) {
  AddScriptOfWall(1, 1);
  Select("wall");
  Open();
  ASSERT_TRUE(RunUntil([&] { return !panel->loadingContainer->IsActive(); }));
  TemporaryHome folder;
  ASSERT_TRUE(panel->codeDumper->ExportFolder(folder.Path()));
  Scripts().clear();
  AddScriptOfWall(3, 2);
  const std::string text = Script("__S_wall.lua");
  ASSERT_TRUE(Files::Write(folder.Path() + "/__S_wall.lua", text));
  ASSERT_TRUE(panel->codeDumper->ImportFolder(folder.Path()));
  app->Run(0.2);
  EXPECT_EQ(Triggers().size(), 3u);
  // If the panel still held the one trigger it was opened with, this save would write that over
  // the imported script.
  Triggers()[0]->OnSave.Raise();
  EXPECT_EQ(Script("__S_wall.lua"), text);
}

TEST_F(InteractionPanel, EachTabBeginsAtItsTop) {
  app->Service<Screen>().Set(844, 390, 96);
  Open();
  ShowTab(SceneScript);
  auto& list = *panel->inspectorWidgetLibrary->Owner().GetComponentInParent<ScrollView>();
  list.SetVerticalPosition(0);
  app->Run(0.2);
  // Position 1 is the top and 0 the bottom. If the list were too short to leave the top, the last
  // check would prove nothing, so the test ends here.
  ASSERT_LT(list.VerticalPosition(), 0.1f);
  ShowTab(GlobalScript);
  EXPECT_NEAR(list.VerticalPosition(), 1, 0.01f);
}

TEST_F(InteractionPanel, KeepsTheRowInSightThatTheUserWorksOn) {
  AddScriptOfWall(1, 12);
  Select("wall");
  Open();
  ASSERT_TRUE(RunUntil([&] { return !panel->loadingContainer->IsActive(); }));
  auto& list = *panel->inspectorWidgetLibrary->Owner().GetComponentInParent<ScrollView>();
  // Runs a frame first, so that the layout follows the last click. The whole height of the element
  // has to lie within the viewport; one cut off at an edge does not count as seen.
  auto isSeen = [&](const UIRect& element) {
    app->Step(0.02f);
    const Rect view = list.Viewport().ScreenArea(), area = element.ScreenArea();
    return area.Min().y >= view.Min().y && area.Max().y <= view.Max().y;
  };
  for (Vec2 size : {Vec2(1280, 800), Vec2(844, 390), Vec2(390, 844)}) {
    SCOPED_TRACE(size.x);
    app->Service<Screen>().Set(size.x, size.y, 96);
    app->Run(0.2);
    // Looked up anew for each size, since each round deletes a row: 12, 11 and then 10 are there
    // at this point, so the indices 7 and 8 stay valid.
    const auto rows = app->FindComponents<Widgets::ActionButton>();
    auto &row = *rows[7], &next = *rows[8];
    list.SetVerticalPosition(1);
    list.ScrollTo(row.Frame());
    row.editButton->Click();
    EXPECT_TRUE(isSeen(*row.widgetLib->Owner().Child(1)->GetComponent<UIRect>()));
    list.ScrollTo(row.doneButton->Frame());
    row.doneButton->Click();
    EXPECT_TRUE(isSeen(row.Frame()));

    row.editButton->Click();
    list.ScrollTo(row.deleteButton->Frame());
    row.deleteButton->Click();
    // The row itself is gone, so the one that takes its place is checked.
    EXPECT_TRUE(isSeen(next.Frame()));

    auto& trigger = *Triggers()[0];
    list.SetVerticalPosition(1);
    list.ScrollTo(trigger.addActionButton->Frame());
    trigger.addActionButton->Click();
    EXPECT_TRUE(isSeen(trigger.closeAddActionButton->Frame()));
    trigger.closeAddActionButton->Click();
  }
}

TEST_F(InteractionPanel, WritesTheScriptsOfScenesAndOfTheProject) {
  Open();
  app->Run(0.2);
  EXPECT_TRUE(panel->emptyInfoContainer->IsActive());
  struct Case {
    TargetFileScope scope;
    const char *file, *line;
  };
  for (const Case& each : {Case{SceneScript, "__S_s0.lua", "__S_s0.TargetSceneId = \"s0\"\n"},
                           {GlobalScript, "__S_Global.lua", "__S_Global.IsGlobal = true\n"}}) {
    ShowTab(each.scope);
    ASSERT_EQ(Triggers().size(), 1u);
    auto& trigger = *Triggers()[0];
    EXPECT_TRUE(trigger.triggerTargetContainer->Owner().IsActive());
    // Does what a tap on the object would do. The script of a scene or of the project belongs to
    // no single object, so its trigger has to be told which one sets it off.
    trigger.picker->OnPicked.Raise(*ComponentMetaData::WithUID("text").at(0));
    EXPECT_EQ(trigger.triggeringObjectName->text, "the text");
    trigger.CreateAction(ActionType::MoveByUID, "wall").doneButton->Click();
    EXPECT_NE(Script(each.file).find(each.line), std::string::npos) << Script(each.file);
    EXPECT_NE(Script(each.file).find("\"text\""), std::string::npos);
  }
  Raise(WidgetEvents::NotifyWidgetEvent{"SceneAliasName", 1});
  app->Run(0.2);
  auto* name = static_cast<Widgets::IdentityBar*>(panel->inspectorWidgetLibrary->GetWidget("SceneAliasName"));
  ASSERT_TRUE(name);
  EXPECT_TRUE(name->inputField->HasFocus());
  EXPECT_EQ(name->inputField->Text(), model().GetProjectScene()->CurrentScene()->SceneInfo->sceneAlias);
  const std::string change = "Coroutine.start(Scene.change,{\"",
                    name0 = model().GetProjectScene()->GetSceneNames()[0];
  // The comment behind the call repeats the words Scene.change. Renaming the scene has to change
  // the argument and leave the comment alone.
  AddScript("__S_text.lua", "local M = {}\nfunction M.Start()\n--@<:Start:>\n--@:<<:0:\"\":>>\n" + change +
                                name0 +
                                "\",0}) -- Scene.change\n--@:<</:0:\"\":>>\n--@</:Start:>\nend\nreturn M");
  // This name differs from the typed one only in case and still counts as taken, so "Harbour"
  // becomes "Harbour 2", and the script has to get that final name.
  model().GetSceneByFileId("s1")->SceneInfo->sceneAlias = "harbour";
  name->OnEndEdit.Raise("Harbour");
  EXPECT_EQ(model().GetProjectScene()->CurrentScene()->SceneInfo->sceneAlias, "Harbour 2");
  EXPECT_NE(Script("__S_text.lua").find("Scene.change,{\"Harbour 2\",0}) -- Scene"), std::string::npos)
      << Script("__S_text.lua");
  app->Service<EventSystem>().SetFocus(nullptr);  // it goes to the button that undoes
  Raise(BuildModeEvents::UndoEvent());
  app->Run(0.5);
  EXPECT_EQ(model().GetProjectScene()->CurrentScene()->SceneInfo->sceneAlias, name0);
  EXPECT_NE(Script("__S_text.lua").find(change + name0 + "\",0}) -- Scene"), std::string::npos)
      << Script("__S_text.lua");

  Raise(MenuEvents::MenuCloseEvent{MenuIds::InteractionMenu});
  Select("wall");
  Open();
  EXPECT_EQ(panel->scriptToggleGroup->CurrentTargetFileScope, SelectedObjectScript);
  ShowTab(SceneScript);
  Open();  // the object's button, while the panel is there
  EXPECT_EQ(panel->scriptToggleGroup->CurrentTargetFileScope, SelectedObjectScript);
}

}  // namespace
}  // namespace Mokura::InteractionEditor
