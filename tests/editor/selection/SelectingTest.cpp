/*
 * Drives the editor's manager with taps, long presses and rectangles over three placed objects,
 * and checks what is selected, which state the editor is in and what was heard on the way. The
 * fixture sets up the objects and runs the app for half a second before a test aims at their
 * points on the screen. Selected() writes the selection as letters in its own order, so an
 * expected string such as "bc" pins the order as well as the members. Where a test builds on what
 * an earlier step left selected, its lines can't be reordered.
 */
#include "core/events/MenuEvents.h"
#include "editor/EditorScreen.h"

namespace Mokura::Editor {

namespace {

// Indexed with the number of a CreationState, so the names must keep the order of that enum.
constexpr const char* stateNames[] = {"Select",          "Transform", "Create", "Text",   "Annotation",
                                      "RectangleSelect", "Video",     "Image",  "Preview"};

class Selecting : public EditorScreen {
 protected:
  Selecting() : a(Place({0, 0, 0})), b(Place({3, 0, 0})), c(Place({0, 0, 3})) {
    // A new material for each object, so a shader that ShaderOf() reads belongs to that object
    // alone.
    for (SceneObject* object : {&a, &b, &c}) {
      object->GetComponentInChildren<Renderer>()->SetMaterial(std::make_shared<Material>());
    }
    app.Run(0.5);
  }

  void TapOn(const SceneObject& object) { TapAt(PointOf(object)); }
  // A tap takes both calls, in this order and at the same point.
  void TapAt(Vec2 point) {
    manager->TapBegan(point);
    manager->TapExecuted(point);
  }
  std::string Selected() const {
    std::string names;
    // Whatever is neither a nor b is written as "c", so further objects can't be told from it.
    for (SceneObject* object : manager->Selection()) names += object == &a ? "a" : object == &b ? "b" : "c";
    return names;
  }
  // Starts from nothing, makes the first object the anchor and adds the others in order. The list
  // must hold at least one object, as its first is read without a check.
  void Select(std::vector<SceneObject*> objects) {
    manager->DeselectAllObject();
    manager->SelectAnchorObject(*objects[0]);
    for (size_t i = 1; i < objects.size(); ++i) manager->MultiSelectObject(*objects[i]);
  }
  static const std::string& ShaderOf(const SceneObject& object) {
    return object.GetComponentInChildren<Renderer>()->GetMaterial()->Shader();
  }
  // The rectangle spans from where the tap began to where the gesture went, and counts only once
  // the gesture has ended.
  void DrawRectangle(Vec2 from, Vec2 to) {
    manager->TapBegan(from);
    manager->RotateGestureExecuting(to);
    manager->TouchRotateGestureEnded();
  }

  SceneObject &a, &b, &c;
  const Vec2 beside{30, 30};
};

}  // namespace

TEST_F(Selecting, TellsOfFourTapsInThisOrder) {
  std::string heard;
  std::vector<Subscription> listening;
  listening.push_back(Listen<BuildModeEvents::CreationStateEvent>(
      [&](const auto& event) { heard += std::string(" state:") + stateNames[int(event.CreationState)]; }));
  listening.push_back(
      Listen<MenuEvents::MenuOpenEvent>([&](const auto& event) { heard += " open:" + event.MenuId; }));
  listening.push_back(
      Listen<MenuEvents::MenuCloseEvent>([&](const auto& event) { heard += " close:" + event.MenuId; }));
  listening.push_back(
      Listen<BuildModeEvents::ObjectSelectedEvent>([&](const auto&) { heard += " selected"; }));
  listening.push_back(
      Listen<BuildModeEvents::ObjectMarkedDeletedEvent>([&](const auto&) { heard += " marked"; }));
  // A null anchor is written too, so that losing the anchor is heard and not just gaining one.
  manager->OnAnchorChanged.Subscribe(*manager,
                                     [&](SceneObject* anchor) { heard += anchor ? " anchor" : " none"; });
  // Empties what was heard before, so each expectation sees the events of its own action alone.
  auto after = [&](const std::function<void()>& action) {
    heard.clear();
    action();
    return heard;
  };
  EXPECT_EQ(after([&] { TapOn(a); }),
            " close:CreationMenu anchor state:Transform selected open:SelectionMenu");
  // A second tap on the only selected object lets it go again.
  EXPECT_EQ(after([&] { TapOn(a); }), " none state:Select open:SimpleBuildMenu");
  EXPECT_EQ(after([&] { TapAt(beside); }), " state:Select open:SimpleBuildMenu");
  manager->SelectAnchorObject(a);
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Select});  // as after placing it
  EXPECT_EQ(after([&] { TapOn(a); }), " open:SelectionMenu") << "its first tap brings the handles";
  // The Select state is told twice, once before the object is marked as deleted and once after it.
  EXPECT_EQ(after([&] { manager->DeleteObject(); }),
            " none state:Select marked state:Select open:SimpleBuildMenu");
}

TEST_F(Selecting, ATapDependsOnWhatIsSelected) {
  struct Case {
    std::vector<SceneObject*> before;
    SceneObject* tapped;
    const char* after;
  };
  // Tapping a member of a selection takes only that one out: a, b, c becomes "bc" after a tap on
  // a. Tapping an object outside it replaces the whole: a, b becomes "c". A tap beside everything
  // clears it.
  for (const Case& test : std::vector<Case>{{{&a, &b, &c}, &a, "bc"},
                                            {{&a, &b, &c}, &c, "ab"},
                                            {{&a, &b}, &b, "a"},
                                            {{&a, &b}, &a, "b"},
                                            {{&a, &b}, &c, "c"},
                                            {{&a, &b}, nullptr, ""}}) {
    Select(test.before);
    test.tapped ? TapOn(*test.tapped) : TapAt(beside);
    EXPECT_EQ(Selected(), test.after);
    for (SceneObject* object : {&a, &b, &c}) {
      // Checked in both directions, so an object that has left the selection must have lost its
      // highlight too.
      EXPECT_EQ(ShaderOf(*object) == "Mokura/Highlight", manager->IsSelected(*object)) << test.after;
    }
  }
  // The last case has left nothing selected, so there is no selection that a could join.
  manager->LongPressExecuted(PointOf(a));
  EXPECT_EQ(Selected(), "") << "a long press only adds";
  Select({&a});
  manager->LongPressExecuted(PointOf(b));
  EXPECT_EQ(Selected(), "ab");
  manager->AllowedComponentNames = {"laptop"};
  manager->LongPressExecuted(PointOf(c));
  EXPECT_EQ(Selected(), "ab") << "a tutorial allows only some";
  manager->AllowedComponentNames.clear();
  // With selection switched off, the tap beside must not clear "ab", and the long press must not
  // add c.
  manager->SelectionAllowed = false;
  TapAt(beside);
  manager->LongPressExecuted(PointOf(c));
  EXPECT_EQ(Selected(), "ab");
}

TEST_F(Selecting, WhatIsLeftAloneCountsByItsKindAgain) {
  manager->CreationMobile(CreationType::Text, {-3, 0, 0});
  SceneObject& text = *manager->AnchorObject();
  std::vector<CreationType> kinds;
  auto listening =
      Listen<BuildModeEvents::ObjectSelectedEvent>([&](const auto& event) { kinds.push_back(event.Type); });
  // The text is selected at the start. The first a joins it, the second takes a out and leaves the
  // text, the third brings a back, and the last takes the text out and leaves a. That gives
  // Object, Text, Object, Object.
  for (SceneObject* object : {&a, &a, &a, &text}) manager->MultiSelectObject(*object);
  EXPECT_EQ(Selected(), "a");
  EXPECT_EQ(kinds, (std::vector{CreationType::Object, CreationType::Text, CreationType::Object,
                                CreationType::Object}));
}

TEST_F(Selecting, ARectangleTakesWhatIsInFrontOfTheCamera) {
  Place({20, 0, 20});  // behind the camera, whose picture of it lies in the middle
  for (bool isBackwards : {false, true}) {
    manager->DeselectAllObject();
    // Set anew in each round, because a rectangle that caught something switches it off.
    manager->MarqueeSelection = true;
    EXPECT_EQ(manager->CurrentState(), CreationState::RectangleSelect);
    DrawRectangle({5, 5}, {10, 10});
    EXPECT_EQ(manager->CurrentState(), CreationState::RectangleSelect) << "it held nothing";
    // The smaller and the larger of each coordinate, widened by 20, so both objects lie inside
    // whichever way the rectangle is drawn.
    Vec2 low = glm::min(PointOf(a), PointOf(b)) - 20.0f, high = glm::max(PointOf(a), PointOf(b)) + 20.0f;
    isBackwards ? DrawRectangle(high, low) : DrawRectangle(low, high);
    EXPECT_EQ(Selected(), "ab");
    EXPECT_EQ(manager->CurrentState(), CreationState::Transform);
    EXPECT_FALSE(manager->MarqueeSelection);
  }
}

TEST_F(Selecting, AllAreThoseThatTheSceneShows) {
  manager->ToggleHidden(b, false);
  app.Run(0.5);
  TapOn(c);
  manager->SelectAllObject();
  // The tapped c keeps its place at the front, a follows, and the hidden b is left out.
  EXPECT_EQ(Selected(), "ca");
  EXPECT_EQ(manager->CurrentState(), CreationState::Transform);
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Preview});
  EXPECT_EQ(Selected(), "") << "nothing is selected while the project plays";
  EXPECT_EQ(manager->CurrentState(), CreationState::Preview);
}

TEST_F(Selecting, WhatFadesIsThereAtOnceAndKeepsItsMaterials) {
  std::string usual = ShaderOf(a);
  auto& instance = *a.GetComponent<CreationInstance>();
  instance.FadeObjectInvisible(true);
  app.Run(0.1);
  // Turns round in the middle of fading out, so the object still wears the fade shader when it is
  // selected.
  instance.FadeObjectVisible(false);
  app.Run(0.1);
  ASSERT_EQ(ShaderOf(a), "Mokura/Fade");
  manager->SelectAnchorObject(a);
  EXPECT_EQ(ShaderOf(a), "Mokura/Highlight");
  EXPECT_FALSE(instance.IsTweening());
  // Time enough for a leftover of the fade to show, before deselecting must bring back the shader
  // from before it and not the fading one.
  app.Run(1);
  manager->DeselectAllObject();
  EXPECT_EQ(ShaderOf(a), usual);
}

}  // namespace Mokura::Editor
