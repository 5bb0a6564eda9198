/*
 * Opens the views in which an action of the interaction editor is edited, and compares what they
 * return with what was put in, typed or tapped. Open makes a fresh library of widgets and a view
 * that builds its fields in it; the tests then act on those widgets and read the result through
 * GetData. Place puts objects into both the scene's data and the running world, so that views can
 * find them by uid and by name. The last tests try single widgets that need no view.
 */
#include "assets/objects/CustomComponentAnimationController.h"
#include "backend/Backend.h"
#include "engine/device/FileDialogs.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/storage/Files.h"
#include "interaction_editor/actions/ActionView.h"
#include "interaction_editor/actions/TweenPreviewController.h"
#include "interaction_editor/markup/IMConfig.h"
#include "interaction_editor/resting/WidgetTemplates.h"
#include "scene_objects/PlacedWorld.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "ui/panels/CursorManager.h"

namespace Mokura::InteractionEditor {
namespace {

using Widgets::MultiInputBarObjectPicker;

class ActionViews : public PlacedWorld {
 protected:
  ActionViews() {
    app.Service<Screen>().Set(400, 1600, 160);
    canvas = AddCanvas(app.CreateObject("canvas"));
    tracker = app.CreateObject("tracker").AddComponent<ComponentTracker>();
    trigger = AddTextInput(*canvas);
    // The trigger is the object with uid "a"; as a target it is shown as "Self".
    trigger->SetText("a");
  }

  // The record in the scene's data and the object's metadata have to agree on uid and alias. The
  // event comes last, so that whoever listens finds the metadata filled in.
  SceneObject& Place(const std::string& uid, const std::string& alias) {
    auto record = NewRecord<Object3DData>(uid, "0");
    record->aliasName = alias;
    Scene(1)->SceneData->SetObject3DData(record);
    SceneObject& object = app.CreateObject(alias);
    auto& data = object.AddComponent<ComponentMetaData>().metaData;
    data.uid = uid;
    data.aliasName = alias;
    Raise(BuildModeEvents::CreateObjectEvent{&object});
    return object;
  }
  InspectorWidgetLibrary& NewLibrary() {
    VerticalLayout& column = AddColumn(*canvas);
    column.Frame().Fill();
    AddWidget<Widgets::ActionLabel>(column);
    AddWidget<Widgets::Label>(column);
    AddWidget<Widgets::Dropdown>(column);
    AddWidget<Widgets::MultiInputBar>(column);
    AddWidget<MultiInputBarObjectPicker>(column);
    return column.Owner().AddComponent<InspectorWidgetLibrary>();
  }
  // The view gets its tracker, model and trigger before it builds its widgets. Both library and
  // view are replaced on each call, so references to the view or its widgets must not be kept
  // beyond the next Open.
  BaseActionView& Open(ActionType type) {
    if (library) Destroy(library->Owner());
    library = NewLibrary();
    view = IMConfig::GetActionView(type);
    view->Initialize(*tracker, *model, *trigger);
    view->CreateView(*library);
    return *view;
  }
  MultiInputBarObjectPicker& Picker() {
    return *library->Owner().GetComponentsInChildren<MultiInputBarObjectPicker>().front();
  }
  std::vector<InputItem*> Fields() { return library->Owner().GetComponentsInChildren<InputItem>(); }
  std::string TargetText() { return view->Header().targetItemLabel->text; }

  Ref<Canvas> canvas;
  Ref<ComponentTracker> tracker;
  Ref<TextInput> trigger;
  Ref<InspectorWidgetLibrary> library;
  std::unique_ptr<BaseActionView> view;
};

TEST_F(ActionViews, GiveBackWhatTheyWereGiven) {
  using enum InteractionAction::Change;
  // Numbers are texts and have to come back as they were written: "-.5" must not turn into "-0.5",
  // nor "2.50" into "2.5".
  const InteractionAction::ParameterModel x{"x", "-.5"}, y{"y", "2.50"}, z{"z", "0"};
  Place("a", "Twin");
  Place("b", "Twin")
      .AddComponent<CustomComponentAnimationController>()
      .SetAnimationData({{{"Default", "clip"}, {"jump", "clip"}}});
  // Besides ordinary values there are scenes, objects and animations that no longer exist, and
  // eases given as bare numbers. Opening and reading an action must not replace them by something
  // that does exist, or merely looking at it would change the user's script.
  const InteractionAction actions[] = {
      {ActionType::SwitchScene, "", {{"sceneName", "2"}}, 0, 0.5f},
      {ActionType::SwitchScene, "", {{"sceneName", "a scene that has gone"}}},
      {ActionType::Move, "Twin", {x, y, z}, 2, 1, Ease::InOutFlash},
      {ActionType::Rotate, "Twin", {x, y, z}, 2, 1, Ease(36)},
      {ActionType::Scale, "", {x, y, z}},
      {ActionType::MoveByUID, "b", {x, y, z}, 2, 1, Ease::OutBack, Relative},
      {ActionType::RotateByUID, "an object that has gone", {x, y, z}, 0.25f, 1234567, Ease(37), Absolute},
      {ActionType::ScaleByUID, "", {x, y, z}, 2, 1, Ease::Unset, Relative},
      {ActionType::PlayAnimation, "Twin", {{"animationName", "jump"}, {"speed", "1.5"}}, 0, 2},
      {ActionType::PlayAnimationByUID,
       "b",
       {{"animationName", "jump"}, {"speed", "2"}, {"wrapMode", "PingPong"}}},
      {ActionType::PlayAnimationByUID,
       "b",
       {{"animationName", "lost"}, {"speed", "2"}, {"wrapMode", "Once"}}},
      {ActionType::PlayAnimationByUID,
       "a",
       {{"animationName", "jump"}, {"speed", "0"}, {"wrapMode", "Default"}}}};
  for (const InteractionAction& action : actions) {
    BaseActionView& opened = Open(action.Action);
    opened.SetData(action);
    // A frame passes before reading, so that a view which corrects its fields later is noticed as
    // well.
    app.Step(0.02f);
    const InteractionAction read = opened.GetData();
    EXPECT_EQ(read, action) << int(action.Action) << " " << action.TargetObject;
  }
  EXPECT_EQ(IMConfig::GetActionView(ActionType::None), nullptr);
}

TEST_F(ActionViews, StoreOnlyNumbersThatScriptsCanHold) {
  Open(ActionType::MoveByUID);
  InputItem& field = *Fields()[1];
  // What cannot be read as a number is stored as 0, and a trailing point is dropped; "-.5" stays,
  // as a script can hold it.
  for (auto [typed, stored] : std::vector<std::pair<const char*, const char*>>{
           {"", "0"}, {"2.5", "2.5"}, {"5.", "5"}, {"-.5", "-.5"}, {"abc", "0"}, {"-", "0"}}) {
    field.SetInputValue(typed);
    EXPECT_EQ(view->GetData().GetParameter("x"), stored) << typed;
  }
}

TEST_F(ActionViews, ANewMotionBeginsWithWhatItsTargetHasUntilSomebodyTypes) {
  SceneObject& object = Place("a", "Twin");
  object.SetLocalPosition({1.2345f, -2, 3});
  object.SetLocalEulerAngles({0, 90, 0});
  object.SetLocalScale(Vec3(2));
  Place("b", "Twin").SetLocalPosition({7, 8, 9});
  auto values = [&] {
    const InteractionAction action = view->GetData();
    return action.GetParameter("x") + " " + action.GetParameter("y") + " " + action.GetParameter("z");
  };
  // The move comes last because its view stays open for the steps after the loop. 1.2345 shows
  // that values are shortened to two decimals.
  const std::pair<ActionType, const char*> cases[] = {{ActionType::ScaleByUID, "2 2 2"},
                                                      {ActionType::RotateByUID, "0 90 0"},
                                                      {ActionType::MoveByUID, "1.23 -2 3"}};
  for (auto& [type, present] : cases) {
    Open(type).SetTargetObjectByUID("a");
    auto& changeBy = *library->Owner().GetComponentsInChildren<Widgets::Dropdown>()[0]->dropdown;
    EXPECT_EQ(values(), present);
    // Index 1 changes by an amount, where zero leaves the target as it is; index 0 changes to a
    // value, so the target's present one returns.
    changeBy.SetValue(1);
    EXPECT_EQ(values(), "0 0 0") << "by nothing";
    changeBy.SetValue(0);
    EXPECT_EQ(values(), present);
  }
  view->SetTargetObjectByUID("b");
  EXPECT_EQ(values(), "7 8 9");
  // One typed value holds all three: after the next change of target x and z stay 7 and 9 and do
  // not become those of "a".
  Fields()[2]->SetInputValue("1.5");
  view->SetTargetObjectByUID("a");
  EXPECT_EQ(values(), "7 1.5 9");
}

TEST_F(ActionViews, SwitchingScenesBeginsWithTheNextOne) {
  const auto names = model->GetProjectScene()->GetSceneNames();
  for (size_t i = 0; i < names.size(); ++i) {
    // The scene is chosen before Open, as the view picks its first value while it is built. After
    // the last scene the first follows: with three, index 2 gives (2 + 1) % 3 = 0.
    model->SetCurrentScene(model->GetSceneInfoDataList()->at(i), true);
    Open(ActionType::SwitchScene);
    EXPECT_EQ(view->GetData().GetParameter("sceneName"), names[(i + 1) % names.size()]);
  }
}

TEST_F(ActionViews, SayThatThereAreNoAnimations) {
  Place("a", "Table");
  Place("b", "Dancer")
      .AddComponent<CustomComponentAnimationController>()
      .SetAnimationData({{{"jump", "clip"}}});
  Open(ActionType::PlayAnimationByUID);
  auto& names = *library->Owner().GetComponentsInChildren<Widgets::Dropdown>()[0];
  for (auto [uid, note] :
       {std::pair("", "Choose an object first."), {"a", "This object has no animations."}, {"b", ""}}) {
    // One view goes through all three cases, so each note has to replace the one before; the list
    // shows only while there is no note.
    view->SetTargetObjectByUID(uid);
    EXPECT_EQ(names.note->text, note);
    EXPECT_EQ(names.dropdown->Owner().IsActive(), *note == '\0');
  }
}

TEST_F(ActionViews, NameTheTargetBesideItsUid) {
  Open(ActionType::PlayAnimationByUID);
  EXPECT_EQ(view->GetData().TargetObject, "");
  SceneObject& cat = Place("a", "Cat");
  Open(ActionType::MoveByUID);  // the only object is taken
  EXPECT_EQ(view->GetData().TargetObject, "a");
  EXPECT_EQ(TargetText(), std::string(BaseActionView::ObjectIcon) + "Self");

  cat.AddComponent<CustomComponentAnimationController>().SetAnimationData({{{"purr", "clip"}}});
  Place("b", "Dog").AddComponent<CustomComponentAnimationController>().SetAnimationData({{{"bark", "clip"}}});
  Open(ActionType::PlayAnimationByUID);
  auto& list = *Picker().objectListDropdown;
  EXPECT_EQ(list.SelectedText(), "");
  // Nothing is selected yet, so choosing index 0 has to count as a change.
  list.SetValue(0);  // the first can be chosen, too
  EXPECT_EQ(view->GetData().GetParameter("animationName"), "purr");
  view->SetTargetObjectByUID("b");
  EXPECT_EQ(list.SelectedText(), "Dog");
  EXPECT_EQ(TargetText(), std::string(BaseActionView::ObjectIcon) + "Dog");
  EXPECT_EQ(view->GetData().GetParameter("animationName"), "bark");
  view->SetTargetObjectByUID("nobody");
  EXPECT_EQ(view->GetData().TargetObject, "b");
}

TEST_F(ActionViews, TakeTheObjectThatTheUserTaps) {
  // The wall has no metadata, so a tap on it picks nothing and the aiming goes on.
  SceneObject &cat = Place("a", "Cat"), &dog = Place("b", "Dog"), &wall = app.CreateObject("wall");
  std::string log;
  auto listening = Listen<BuildModeEvents::AllowSelectionEvent>(
      [&](auto& event) { log += event.IsAllowed ? "on " : "off "; });
  auto& cursor = CursorManager::Instance();
  auto isAiming = [&] { return cursor.CurrentCursorType() == CursorManager::CursorType::Aiming; };
  Open(ActionType::MoveByUID);
  auto& other = *NewLibrary().CreateWidget<MultiInputBarObjectPicker>();
  auto& field = other.CreateInputItem();
  app.Step(0.02f);
  Raise(TapEvent(cat));
  EXPECT_EQ(view->GetData().TargetObject, "");

  // The first picker has to give up: its field stays empty, and the log shows selection switched
  // off only once.
  other.selectObjectButton->Click();
  Picker().selectObjectButton->Click();  // takes over
  Raise(TapEvent(wall));
  EXPECT_TRUE(isAiming());
  Raise(TapEvent(dog));
  EXPECT_FALSE(isAiming());
  EXPECT_EQ(view->GetData().TargetObject, "b");
  EXPECT_EQ(Picker().objectListDropdown->SelectedText(), "Dog");
  EXPECT_EQ(field.GetInputValue(), "");
  app.Run(0.3, 0.02f);
  EXPECT_EQ(log, "off ");  // a second tap may still come
  app.Run(0.3, 0.02f);
  EXPECT_EQ(log, "off on ");

  other.selectObjectButton->Click();
  EXPECT_TRUE(isAiming());
  // A picker that is destroyed while aiming must give back cursor and selection, this time with
  // the next frame and without the delay.
  Destroy(other.Owner());
  app.Step(0.02f);
  EXPECT_FALSE(isAiming());
  EXPECT_EQ(log, "off on off on ");
}

TEST_F(ActionViews, ShowTheEaseUnderThePointer) {
  auto& preview = AddTweenPreview(AddElement(*canvas, "panel").Pin(Anchor::TopRight, Vec2(100)));
  Open(ActionType::MoveByUID);
  app.Step(0.02f);
  EXPECT_FALSE(preview.Container->IsActive());
  auto& control = *library->Owner().GetComponentsInChildren<Widgets::CustomTextDropdown>().back();
  control.Show();
  app.Run(0.3, 0.02f);
  auto* item = control.Owner().FindDescendant("Item 1: Linear");
  app.Service<Input>().PostMouseMove(item->GetComponent<UIRect>()->ScreenArea().Center());
  // Half a second after the pointer came, a linear motion stands halfway, so it takes about one
  // second in all; 0.05 leaves room for two frames of 0.02.
  app.Run(0.5, 0.02f);
  EXPECT_TRUE(preview.Container->IsActive());
  EXPECT_NEAR(preview.Owner().Position().y, control.Owner().Parent()->Position().y, 0.5f);
  auto progress = [&] {
    float from = preview.StartPosition->LocalPosition().x, to = preview.EndPosition->LocalPosition().x;
    return (preview.MovingObject->LocalPosition().x - from) / (to - from);
  };
  EXPECT_NEAR(progress(), 0.5f, 0.05f);
  preview.ShowTween(Ease::Linear);
  EXPECT_EQ(progress(), 0);
  control.Hide();
  EXPECT_FALSE(preview.Container->IsActive());
}

TEST_F(ActionViews, PicturesComeFromFiles) {
  TemporaryHome home;
  app.CreateObject("backend").AddComponent<Backend>();
  auto& chooser = AddWidget<Widgets::ImageFileChooser>(*canvas);
  std::vector<std::string> paths;
  chooser.OnImageChoosed.Subscribe(chooser, [&](const std::string& path) { paths.push_back(path); });
  const std::string good = home.Path() + "/a picture.png", bad = home.Path() + "/bad.png";
  ASSERT_TRUE(Files::Write(good, EncodePng(Picture(4, 2, Color::White))));
  ASSERT_TRUE(Files::Write(bad, Bytes{1, 2, 3}));
  auto& dialogs = app.Service<FileDialogs>();
  // The first answer is a picture, the second no picture and the third a cancelled dialog; after
  // each one the list still has to hold the good path alone.
  for (auto& answer : std::vector<std::optional<std::string>>{good, bad, std::nullopt}) {
    dialogs.Script(answer);
    chooser.imageButton->Click();
    RunUntil(app, [&] { return !paths.empty(); });
    // From the second answer on the wait above ends at once, as the list is filled already. This
    // one always runs its full time, so that a late report would be noticed.
    RunUntil(
        app, [] { return false; }, 0.2);
    EXPECT_EQ(paths, std::vector{good});
    EXPECT_EQ(chooser.imagePreview->sprite->Size(), Vec2(4, 2));
  }
  chooser.resetButton->Click();
  EXPECT_EQ(paths.back(), "");
  EXPECT_TRUE(chooser.emptyImageInfo->Owner().IsActive());
}

TEST_F(ActionViews, TheNavigationModeIsReportedOnce) {
  auto& choice = AddWidget<Widgets::SceneNavigationMode>(*canvas);
  std::vector<int> modes;
  choice.OnModeChanged.Subscribe(choice, [&](auto mode) { modes.push_back(int(mode)); });
  choice.ChangeMode(PmokLoader::SceneNavMode::PrevNext);
  EXPECT_TRUE(choice.prevNextToggle->IsOn());
  EXPECT_FALSE(choice.thumbnailToggle->IsOn());
  // A toggle that goes off with this must not report as well, so two changes make two entries.
  choice.noneToggle->SetIsOn(true);
  EXPECT_EQ(modes, (std::vector{1, 2}));
}

}  // namespace
}  // namespace Mokura::InteractionEditor
