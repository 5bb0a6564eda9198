/*
 * Tests the inspector's widgets inside a running App. The fixture builds a canvas with a column,
 * the tests add widgets to that column, and Tap and Type send input and step the app, so that a
 * widget has reacted before the expectations are checked. Callbacks append to a log or list, which
 * pins down the order and number of events as well as the final state.
 */
#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "interaction_editor/resting/ContentFitters.h"
#include "interaction_editor/resting/WidgetTemplates.h"

namespace Mokura::InteractionEditor {
namespace {

class InspectorWidgets : public testing::Test {
 protected:
  InspectorWidgets() {
    app.Service<Screen>().Set(400, 800, 160);
    canvas = AddCanvas(app.CreateObject("canvas"));
    panel = AddColumn(*canvas, "panel").Frame().Fill();
  }

  // Steps once first, so a widget added just before has had a frame to get its place before its
  // centre is read. Both phases are posted before the app runs again, and two frames of 0.02 s let
  // the tap take effect.
  void Tap(const UIRect& element) {
    app.Step(0.02f);
    Vec2 point = element.ScreenArea().Center();
    auto& input = app.Service<Input>();
    input.PostTouch(0, TouchPhase::Began, point);
    input.PostTouch(0, TouchPhase::Ended, point);
    app.Run(0.04, 0.02f);
  }
  // Replaces the whole text instead of sending characters. The Return key ends the edit, a step
  // after the text has gone in.
  void Type(TextInput& field, const std::string& text) {
    field.Focus();
    field.SetText(text);
    app.Step(0.02f);
    app.Service<Input>().PostKey({.key = "Return"}, true);
    app.Step(0.02f);
  }

  // Declared first and so destroyed last, after the references into it.
  App app;
  Ref<Canvas> canvas;
  Ref<UIRect> panel;
};

TEST_F(InspectorWidgets, ComeFromTheFirstTemplateOfTheirClass) {
  AddWidget<Widgets::FieldDescription>(*panel, "first").ID = "own";
  AddWidget<Widgets::Label>(*panel, "second");
  AddWidget<Widgets::Label>(*panel, "third");
  auto& made = panel->Owner().AddComponent<InspectorWidgetLibrary>();
  app.Step(0.02f);
  EXPECT_FALSE(panel->Owner().FindChild("first")->IsActive());

  // Both "second" and "third" hold a Label, and the earlier child wins.
  auto* label = made.CreateWidget<Widgets::Label>("title");
  EXPECT_EQ(label->Owner().Name(), "second(Clone)");
  EXPECT_TRUE(label->Owner().IsActive());
  // A FieldDescription counts as a BaseUI too and is the first child, so asking for the base class
  // copies it along with its ID.
  EXPECT_EQ(made.CreateWidget<BaseUI>()->ID, "own");
  EXPECT_EQ(made.CreateWidget<Widgets::Dropdown>(), nullptr);

  // One event names a widget that exists, the other one that doesn't yet. The second event waits
  // and is used up by the first widget made under that name, so "again" keeps its scale of 1.
  Raise(WidgetEvents::NotifyWidgetEvent{"title", 1});
  Raise(WidgetEvents::NotifyWidgetEvent{"later", 1});
  auto *later = made.CreateWidget<Widgets::Label>("later"),
       *again = made.CreateWidget<Widgets::Label>("later");
  app.Run(0.1, 0.02f);
  EXPECT_NE(label->Owner().LocalScale().x, 1);
  EXPECT_NE(later->Owner().LocalScale().x, 1);
  EXPECT_EQ(again->Owner().LocalScale().x, 1);

  Destroy(label->Owner());
  EXPECT_EQ(made.GetWidget("title"), nullptr);
  // Clearing takes the copies; the 3 children left are the templates.
  made.ClearWidgets();
  app.Step(0.02f);
  EXPECT_EQ(made.GetWidget("later"), nullptr);
  EXPECT_EQ(panel->Owner().ChildCount(), 3u);
}

TEST_F(InspectorWidgets, InputRowsFollowTheFirstItemWhileLocked) {
  auto& row = AddWidget<Widgets::MultiInputBar>(*panel);
  row.SetUniformable(true);
  for (auto* axis : {"x", "y", "z"}) row.CreateInputItem(axis).SetInputValue(axis);
  std::vector<bool> toggled;
  row.onUniformInputToggled.Subscribe(row, [&](bool isOn) { toggled.push_back(isOn); });
  auto values = [&] {
    std::string all;
    for (int i = 0; i < row.GetInputCount(); ++i) all += row.GetInputItem(i).GetInputValue();
    return all;
  };
  // Locking copies the first item's value to the others at once, so x, y, z becomes xxx. After
  // unlocking the copies stay and the first item changes alone: 222 becomes 322.
  Tap(row.lockButton->Frame());
  EXPECT_EQ(values(), "xxx");
  row.GetInputItem(0).SetInputValue("2");
  EXPECT_EQ(values(), "222");
  EXPECT_FALSE(row.GetInputItem(1).InputField->interactable);
  Tap(row.lockButton->Frame());
  row.GetInputItem(0).SetInputValue("3");
  EXPECT_EQ(values(), "322");
  EXPECT_TRUE(row.GetInputItem(1).InputField->interactable);
  EXPECT_EQ(toggled, (std::vector{true, false}));
}

TEST_F(InspectorWidgets, SlidersShowAndTakeNumbers) {
  auto& row = AddWidget<Widgets::SliderInput>(*panel);
  row.slider->SetRange(-20, 20);
  // Numbers show at most three decimals and no zero before the point, and 0 shows as an empty
  // text. 1.23456 is rounded to 1.235.
  for (auto [number, text] : std::vector<std::pair<float, const char*>>{
           {0.5f, ".5"}, {0, ""}, {-0.25f, "-.25"}, {1.23456f, "1.235"}, {10, "10"}, {-10.5f, "-10.5"}}) {
    row.SetValue(number);
    EXPECT_EQ(row.value->Text(), text);
  }
  // The order matters: "abc" is no number and must leave the 0.5 of the row before. A comma serves
  // as decimal point, and 99 is cut to the end of the range, 20.
  for (auto [text, number] : std::vector<std::pair<const char*, float>>{
           {".5", 0.5f}, {"abc", 0.5f}, {"1e1", 10}, {"1,5", 1.5f}, {"99", 20}}) {
    Type(*row.value, text);
    EXPECT_EQ(row.slider->Value(), number) << text;
  }
}

TEST_F(InspectorWidgets, DropdownsPreferTheExactText) {
  auto& row = AddWidget<Widgets::Dropdown>(*panel);
  EXPECT_EQ(row.GetValue(), "");
  for (auto* text : {"Cat", "cat", "Move By"}) row.AddOption({text});
  // An exact match goes before one that ignores case, so "cat" picks the second option, while
  // "CAT" fits two and picks the first. The unknown "dog" keeps the choice of the row before.
  for (auto [text, chosen] : std::vector<std::pair<const char*, const char*>>{
           {"cat", "cat"}, {"CAT", "Cat"}, {"move by", "Move By"}, {"dog", "Move By"}}) {
    row.SetValue(text);
    EXPECT_EQ(row.GetValue(), chosen);
  }

  std::string log;
  auto& control = *row.dropdown;
  control.OnBlockerCreated.Subscribe(row, [&] { log += "opened "; });
  control.OnHovered.Subscribe(row, [&](const std::string& text) { log += text + " "; });
  control.OnBlockedDestroyed.Subscribe(row, [&] { log += "closed "; });
  control.OnCancelled.Subscribe(row, [&] { log += "cancelled "; });
  Tap(control.Frame());
  auto hover = [&](const char* item) {
    auto* frame = control.Owner().FindDescendant(item)->GetComponent<UIRect>();
    app.Service<Input>().PostMouseMove(frame->ScreenArea().Center());
    app.Step(0.02f);
  };
  // The list has only just opened, so this hover is not reported; after 0.3 s the next one is.
  hover("Item 0: Cat");
  EXPECT_EQ(log, "opened ");
  app.Run(0.3);
  hover("Item 1: cat");
  app.Service<Input>().PostKey({.key = "Escape"}, true);
  app.Step(0.02f);
  EXPECT_EQ(log, "opened cat closed cancelled ");
}

TEST_F(InspectorWidgets, NamesAndTextsAreEditedInTheirPlace) {
  auto& identity = AddWidget<Widgets::IdentityBar>(*panel);
  std::vector<std::string> names, texts;
  identity.SetItemName("House");
  identity.OnEndEdit.Subscribe(identity, [&](const std::string& name) { names.push_back(name); });
  Tap(identity.editButton->Frame());
  EXPECT_EQ(identity.inputField->Text(), "House");
  EXPECT_TRUE(identity.inputField->HasFocus());
  auto& events = app.Service<EventSystem>();
  // Leaving the field and coming back at once must not let the end of the first edit close the
  // second, even 0.1 s later.
  events.SetFocus(nullptr);
  events.SetFocus(&*identity.inputField);
  app.Run(0.1);
  EXPECT_TRUE(identity.inputField->HasFocus()) << "one goes on writing after saving";
  names.clear();
  Type(*identity.inputField, "Tree");
  EXPECT_EQ(names, std::vector<std::string>{"Tree"});
  // The bar reports the new name but goes on showing the old one, as nothing here calls
  // SetItemName with it.
  EXPECT_EQ(identity.itemName->text, "House");
  EXPECT_TRUE(identity.itemName->Owner().IsActive());

  auto& notes = AddWidget<Widgets::TextAreaWide>(*panel);
  notes.OnEndEdit.Subscribe(notes, [&](const std::string& text) { texts.push_back(text); });
  Tap(notes.InputField->Frame());
  EXPECT_FALSE(notes.IsFocused());
  Tap(notes.EditButton->Frame());
  EXPECT_TRUE(notes.IsFocused());
  notes.InputField->SetText("two\nlines");
  Tap(identity.editButton->Frame());
  // back() of an empty vector is undefined, so the test has to stop here if nothing was reported.
  ASSERT_FALSE(texts.empty());
  EXPECT_EQ(texts.back(), "two\nlines");
  EXPECT_FALSE(notes.InputField->interactable);

  auto& link = AddWidget<Widgets::PasteableTextInput>(*panel);
  app.Service<Clipboard>().SetText("https://example.com");
  Tap(link.pasteButton->Frame());
  EXPECT_EQ(link.GetText(), "https://example.com");
}

TEST_F(InspectorWidgets, TabsAndBoxesShowWhatIsChosen) {
  auto& tabs = AddWidget<Widgets::TabbedPane>(*panel);
  auto &first = tabs.AddTab("One"), &second = tabs.AddTab("Two");
  Tap(second.Frame());
  EXPECT_EQ(second.Background->color, second.ActiveColor);
  EXPECT_EQ(first.Background->color, first.InactiveColor);

  auto& box = AddWidget<Widgets::Checkbox>(*panel);
  std::string log;
  box.OnValueChanged.Subscribe(box, [&](bool isOn) { log += isOn ? "on " : "off "; });
  box.OnClick.Subscribe(box, [&](bool isOn) { log += isOn ? "clicked-on " : "clicked-off "; });
  Tap(box.Frame());
  EXPECT_TRUE(box.ActiveRect->Owner().IsActive());
  // A change by code reports the value but no click.
  box.IsOn = false;
  EXPECT_EQ(log, "on clicked-on off ");
}

TEST_F(InspectorWidgets, FittersAddUpWhatShows) {
  VerticalLayout& list = AddColumn(*panel);
  list.spacing = 5;
  list.padding = {0, 0, 2, 3};
  for (int i = 0; i < 3; ++i) AddElement(list, "entry").SetHeight(10);
  list.Owner().Child(0)->SetActive(false);
  // Each fitter gets a content element of its own, so one can't overwrite the size the other has
  // set.
  auto fit = [&](auto& fitter) {
    fitter.Content = AddElement(*canvas, "content");
    fitter.layoutGroup = list;
  };
  auto& manual = list.Owner().AddComponent<ManualContentFitter>(fit);
  manual.UpdateSize();
  // Two of the three entries show, and each adds its height and the spacing, 10 + 5. The padding
  // adds 2 + 3, which makes 35.
  EXPECT_EQ(manual.Content->Size().y, 2 * 15 + 5);
  auto& array = list.Owner().AddComponent<ArrayContentFitter>(fit);
  for (SceneObject* child : list.Owner().Children())
    array.targetTransform.push_back(child->GetComponent<UIRect>());
  array.UpdateSize();
  EXPECT_EQ(array.Content->Size().y, 2 * 15 + 5);
  // With the list hidden none of the array's targets shows, so its padding of 5 remains, whereas
  // the manual fitter stays at 35.
  list.Owner().SetActive(false);
  array.UpdateSize();
  manual.UpdateSize();
  EXPECT_EQ(array.Content->Size().y, 5);
  EXPECT_EQ(manual.Content->Size().y, 2 * 15 + 5);
}

}  // namespace
}  // namespace Mokura::InteractionEditor
