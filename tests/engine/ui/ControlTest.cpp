/*
 * Checks how buttons, toggles, sliders, dropdowns and text inputs react to touches, keys and
 * direct calls. Each test builds its controls on the fixture's canvas and lets a frame pass before
 * it sends input, then compares counters, logs or lists that subscribed lambdas have filled. Waits
 * of 0.3 seconds let fades and moving knobs come to rest before a final look is compared. Receiver
 * and HookedDropdown play the part of app code: one is called by operation name, the other
 * overrides the dropdown's hooks.
 */
#include "engine/ui/TestScreen.h"
#include "engine/ui/Veil.h"

namespace Engine {
namespace {

struct Receiver : Component {
  void Take(double value) { taken = value; }
  void Close() { ++closed; }
  static void DescribeOperations(OperationTable& table) {
    // These strings are what the bindings in the popup template refer to, so they have to match
    // the names given to Add there.
    table.Add("Take", &Receiver::Take);
    table.Add("Close", &Receiver::Close);
  }
  // The slider that calls Take runs from 0 to 10, so -1 can only mean that it was never called.
  double taken = -1;
  int closed = 0;
};

using ControlTest = TestScreen;

TEST_F(ControlTest, ButtonsClickOnlyWhileTheyAndTheirGroupsAllowIt) {
  SceneObject& holder = AddElement(*canvas, "Holder").Fill().Owner();
  auto& group = holder.AddComponent<CanvasGroup>();
  Button& button = AddButton(holder, "OK");
  int clicks = 0;
  button.Clicked.Subscribe(button, [&] { ++clicks; });
  Frame();
  Tap(button);
  EXPECT_EQ(clicks, 1);
  // Either flag alone stops a tap: first the button's own, then, with that one restored, the
  // group's. The count stays at 1 through both.
  button.interactable = false;
  Tap(button);
  button.interactable = true;
  group.interactable = false;
  Tap(button);
  // The look fades, so the disabled alpha is exact only after the wait. The group's flag is enough
  // to cause it, as the button's own is true again.
  app.Run(0.3);
  EXPECT_EQ(clicks, 1);
  EXPECT_FLOAT_EQ(button.Alpha(), button.colors.disabledAlpha);
  group.interactable = true;
  app.Run(0.3);
  EXPECT_FLOAT_EQ(button.Alpha(), 1);

  button.Focus();
  Press("Return");
  EXPECT_EQ(clicks, 2);

  // No Up follows, so the original is still held when the tints are compared after the wait.
  Down(CenterOf(button));
  auto& copy = Instantiate(button, &holder);  // of a pressed one: not pressed itself
  copy.Frame().SetAnchoredPosition({0, 100});
  app.Run(0.3);
  EXPECT_EQ(button.GetComponent<RoundedRect>()->Tint(), button.colors.pressed);
  EXPECT_EQ(copy.GetComponent<RoundedRect>()->Tint(), copy.colors.normal);
}

TEST_F(ControlTest, CopiesOfATemplateWorkOnTheirOwn) {
  app.RegisterTemplate("Popup", [](SceneObject& root) {
    root.AddComponent<UIRect>().SetSizeDelta({200, 200});
    auto& receiver = root.AddComponent<Receiver>();
    root.AddComponent<VerticalLayout>();
    // Both bindings name the receiver of the template's own root. In a copy they have to lead to
    // that copy's Receiver: the tap and the 7 arrive at the second popup, while the first keeps
    // closed at 0 and its slider at 5.
    AddButton(root, "Close").OnClick.Add(receiver, "Close");
    AddSlider(root, 0, 10, 5).OnValueChanged.Add(receiver, "Take");
    AddSwitch(root, "Switch", true);
    AddTextInput(root, "Name").SetText("Tom");
  });
  SceneObject& first = Instantiate(*app.LoadTemplate("Popup"), &canvas->Owner());
  SceneObject& second = Instantiate(*app.LoadTemplate("Popup"), &canvas->Owner());
  second.GetComponent<UIRect>()->Pin(Anchor::TopRight, {200, 200});
  Frame();
  Tap(*second.GetComponentInChildren<Button>());
  second.GetComponentInChildren<Slider>()->SetValue(7);
  second.GetComponentInChildren<TextInput>()->SetText("Ann");
  EXPECT_EQ(second.GetComponent<Receiver>()->closed, 1);
  EXPECT_EQ(second.GetComponent<Receiver>()->taken, 7);
  EXPECT_EQ(first.GetComponent<Receiver>()->closed, 0);
  EXPECT_EQ(first.GetComponentInChildren<Slider>()->Value(), 5);
  EXPECT_EQ(first.GetComponentInChildren<TextInput>()->textLabel->text, "Tom");
  EXPECT_TRUE(first.GetComponentInChildren<Toggle>()->IsOn());
}

TEST_F(ControlTest, TogglesReportRealChanges) {
  Toggle& toggle = AddSwitch(*canvas, "Sound");
  std::string log;
  toggle.ValueChanged.Subscribe(toggle, [&](bool isOn) { log += isOn ? "on " : "off "; });
  Frame();
  // The switch starts off, so this call changes nothing. The next one logs "on ", its repetition
  // is silent, the quiet call switches off without a report, and the tap then switches on again
  // for the second "on ".
  toggle.SetIsOn(false);
  toggle.SetIsOn(true);
  toggle.SetIsOn(true);
  toggle.SetIsOnQuietly(false);
  Tap(toggle);
  EXPECT_EQ(log, "on on ");
  app.Run(0.3);
  EXPECT_EQ(toggle.knob->Pivot(), Anchor::Right);
}

TEST_F(ControlTest, OneToggleOfAGroupIsOn) {
  ToggleGroup& group = AddTabs(*canvas, {"A", "B", "C"});
  group.GetComponent<UIRect>()->SetSizeDelta({300, 44});
  auto toggles = group.Toggles();
  std::string log;
  for (Toggle* toggle : toggles) {
    toggle->ValueChanged.Subscribe(
        *toggle, [&log, toggle](bool isOn) { log += toggle->Owner().Name() + (isOn ? "+" : "-"); });
  }
  Frame();
  // A is on from the start. Choosing B first reports A as off and then B as on, which gives "A-B+"
  // in this order.
  Tap(*toggles[1]);
  Tap(*toggles[1]);  // stays on
  EXPECT_EQ(log, "A-B+");
  EXPECT_EQ(group.Active(), toggles[1]);
  // With this flag a tap can switch off the active toggle, and Active() then returns null.
  group.allowSwitchOff = true;
  Tap(*toggles[1]);
  EXPECT_EQ(group.Active(), nullptr);
}

TEST_F(ControlTest, SlidersFollowFingersAndCode) {
  Slider& slider = AddSlider(*canvas, 0, 100, 20);
  slider.Frame().SetSizeDelta({222, 44});  // 200 between the ends of the knob's way
  std::vector<float> values;
  slider.ValueChanged.Subscribe(slider, [&](float value) { values.push_back(value); });
  Frame();
  // 20 is the starting value and isn't reported. 130 is cut to the maximum and reported as 100.
  // The quiet call moves the knob to 50 without a report.
  slider.SetValue(20);
  slider.SetValue(130);
  slider.SetValueQuietly(50);
  EXPECT_EQ(values, std::vector<float>{100});
  // At 50 the knob is in the middle, and a way of 200 for a range of 100 makes 2 units of length
  // per step of 1. Dragging by 40 therefore adds 20 and gives 70; the 8 by which the finger is off
  // the centre must not count.
  Vec2 middle = CenterOf(slider);
  // The knob is held at its right edge and moves by what the finger does.
  Drag(middle + Vec2(8, 0), {40, 0}, 4);
  EXPECT_NEAR(slider.Value(), 70, 0.01f);
  Up(middle + Vec2(48, 0));
  slider.SetWholeNumbers(true);
  slider.SetRange(0, 3);
  // 25 to the right of the middle is 125 of 200, or 0.625 of the range from 0 to 3. That is 1.875,
  // which rounds to 2.
  Tap(middle + Vec2(25, 0));
  EXPECT_EQ(slider.Value(), 2);
  // Reversed, the left end of the way stands for the maximum.
  slider.direction = SliderDirection::RightToLeft;
  Tap(middle + Vec2(-100, 0));
  EXPECT_EQ(slider.Value(), 3);
}

// As an app's own kind of dropdown would use the hooks.
struct HookedDropdown : Dropdown {
  std::string log;

 protected:
  // The base closes the list first, which is why the log reads "close cancel " and not the other
  // way round.
  void OnCancel() override {
    Dropdown::OnCancel();
    log += "cancel ";
  }
  SceneObject* CreateBlocker(SceneObject& canvas) override {
    // Records whether the list already hangs below the dropdown when the blocker is made; "open "
    // in the log shows that order.
    log += Owner().FindChild("Dropdown List") ? "open " : "no list ";
    return Dropdown::CreateBlocker(canvas);
  }
  void DestroyBlocker(SceneObject& blocker) override {
    log += "close ";
    Dropdown::DestroyBlocker(blocker);
  }
};

TEST_F(ControlTest, DropdownsOpenAListOfTheirOptions) {
  auto& dropdown = AddElement(*canvas, "Dropdown").Owner().AddComponent<HookedDropdown>();
  Furnish(dropdown);
  dropdown.Frame().Pin(Anchor::Top, {150, 40});
  dropdown.AddOptions({"One", "Two\nlines", "Three"});
  std::vector<int> values;
  dropdown.ValueChanged.Subscribe(dropdown, [&](int value) { values.push_back(value); });
  Frame();
  EXPECT_EQ(dropdown.caption->text, "One");

  Tap(dropdown);
  SceneObject* list = dropdown.Owner().FindChild("Dropdown List");
  ASSERT_TRUE(list);
  EXPECT_LT(list->GetComponent<CanvasGroup>()->alpha, 1);
  app.Run(0.3);
  EXPECT_EQ(list->GetComponent<CanvasGroup>()->alpha, 1);
  // An item's name holds its index and its text, line break included. Nothing with the bare name
  // "Item" may be left in the open list.
  SceneObject* item = list->FindDescendant("Item 1: Two\nlines");
  ASSERT_TRUE(item);
  EXPECT_FALSE(list->FindDescendant("Item"));
  Tap(*item->GetComponent<UIRect>());
  EXPECT_EQ(values, std::vector<int>{1});
  EXPECT_EQ(dropdown.SelectedText(), "Two\nlines");
  app.Run(0.3);
  EXPECT_EQ(dropdown.log, "open close ");

  Tap(dropdown);
  app.Run(0.3);
  Tap(Vec2(5, 5));  // the blocker
  EXPECT_FALSE(dropdown.IsOpen());
  Tap(dropdown);
  Press("Escape");
  EXPECT_TRUE(app.Service<Input>().AreKeysTaken());  // so that nobody else goes back too
  EXPECT_EQ(dropdown.log, "open close open close open close cancel ");
  // 1 is chosen already and isn't reported, 9 is cut to the last index, 2, and NothingChosen
  // arrives as -1 and empties the caption.
  dropdown.SetValue(1);
  dropdown.SetValue(9);
  dropdown.SetValue(Dropdown::NothingChosen);
  EXPECT_EQ(values, (std::vector<int>{1, 2, -1}));
  EXPECT_EQ(dropdown.caption->text, "");

  // The dropdown goes while its list is open, and the blocker has to go with it.
  Tap(dropdown);
  Destroy(dropdown.Owner());
  Frame();
  EXPECT_FALSE(app.FindObject("Blocker"));
}

TEST_F(ControlTest, TabMovesTheFocus) {
  VerticalLayout& column = AddColumn(*canvas);
  TextInput& first = AddTextInput(column);
  Button& skipped = AddButton(column, "Off");
  skipped.interactable = false;
  Button& last = AddButton(column, "OK");
  first.SetText("12");
  Frame();
  first.Focus();
  // Tab passes over the button that isn't interactable. The one it reaches shows a ring.
  Press("Tab");
  EXPECT_TRUE(last.HasFocus());
  EXPECT_GT(last.GetComponent<RoundedRect>()->ring.a, 0);
  Press("Tab", true);
  EXPECT_TRUE(first.HasFocus());
  Type("3");
  EXPECT_EQ(first.Text(), "3") << "ready to be written over";

  auto& events = app.Service<EventSystem>();
  events.SetFocus(nullptr);
  Press("Tab");
  EXPECT_TRUE(first.HasFocus());
  Canvas& above = AddCanvas(app.CreateObject("Above"), 1);
  Button& veil = AddButton(above, "");
  veil.Frame().Fill();
  veil.Owner().AddComponent<Veil>();
  Button &upper = AddButton(above, "Upper"), &menu = AddButton(above, "Menu");
  upper.Frame().Pin(Anchor::TopLeft, {80, 40});
  menu.Frame().Pin(Anchor::BottomLeft, {80, 40});
  Frame();
  // The focus is on a control under the veil, whose canvas has the higher order. Tab must leave
  // the covered column for the first button above.
  last.Focus();
  Press("Tab");
  EXPECT_TRUE(upper.HasFocus()) << "what is covered can't be reached";
  events.SetFocus(nullptr);
  // The hook names the object in which Tab looks for its target, so Menu gets the focus although
  // Upper was added before it.
  events.FindTopMenu = [&](const SceneObject&) { return &menu.Owner(); };
  Press("Tab");
  EXPECT_TRUE(menu.HasFocus());
}

}  // namespace
}  // namespace Engine
