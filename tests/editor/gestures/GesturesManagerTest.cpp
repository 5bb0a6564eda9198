/*
 * Sends touches, keys and the wheel into a whole editor and checks what takes them: the selection,
 * a handle of the gizmo, the camera, the selection rectangle or the undo history. Tests place
 * cubes, select by a tap, make a gesture with the helpers and then compare cubes, eye and history.
 * Points on the screen are computed from places in the world, so they have to be asked for again
 * once the camera has moved. Rest lets 0.6 seconds pass, in which what a gesture has set going can
 * come to its end.
 */
#include "editor/gestures/GesturesManager.h"

#include "core/events/TransformEvents.h"
#include "editor/EditorScreen.h"
#include "editor/gizmo/GizmoController.h"

namespace Mokura::Editor {

namespace {

using namespace TransformEvents;

class EditorGestures : public EditorScreen {
 protected:
  SceneObject& Eye() { return camera->Owner(); }
  GizmoController& Gizmo() { return *tool->globalGizmo; }
  void Rest() { app.Run(0.6); }
  void Select(SceneObject& object) {
    Tap(PointOf(object));
    Rest();
    // A fatal failure leaves this helper but not the test that called it, which goes on without
    // the selection.
    ASSERT_EQ(manager->AnchorObject(), &object);
  }
  void DragAndLift(Vec2 from, Vec2 to, int steps = 10) {
    // Drag takes a way and not an end, hence the subtraction, and it leaves the finger down until
    // Up.
    Drag(from, to - from, steps);
    Up(to);
  }
  // The same while the machine is busy: all that the hand does meanwhile arrives at once.
  void DragInSlowFrames(Vec2 from, Vec2 to, int stepsInAFrame) {
    constexpr int steps = 20;
    auto& input = app.Service<Input>();
    input.PostTouch(0, TouchPhase::Began, from);
    for (int i = 1; i <= steps; ++i) {
      input.PostTouch(0, TouchPhase::Moved, glm::mix(from, to, float(i) / steps));
      // With 7 steps in a frame, frames run after the 7th and the 14th move, and the last six
      // arrive together with the lift. With 100 no frame runs in the loop, so landing, moves and
      // lift all come at once.
      if (i % stepsInAFrame == 0) app.Step(0.2f);
    }
    input.PostTouch(0, TouchPhase::Ended, to);
    for (int i = 0; i < 3; ++i) app.Step(0.2f);
  }
  void Fingers(TouchPhase phase, Vec2 a, Vec2 b) {
    // When the fingers move, both are posted before the one frame, so the editor sees the new
    // distance and not a state with one finger ahead.
    app.Service<Input>().PostTouch(1, phase, a);
    if (phase != TouchPhase::Moved) Frame();  // they land and lift one after the other
    app.Service<Input>().PostTouch(2, phase, b);
    Frame();
  }
  void Pinch(Vec2 middle, float from, float to) {
    for (int step = 0; step <= 20; ++step) {
      // Half the distance between the fingers, which stay level about the middle. From 60 to 160
      // they start 30 pixels from it, end 80 from it, and get 5 further apart with each step.
      Vec2 half((from + (to - from) * float(step) / 20) / 2, 0);
      Fingers(step == 0 ? TouchPhase::Began : TouchPhase::Moved, middle - half, middle + half);
    }
    Fingers(TouchPhase::Ended, middle - Vec2(to / 2, 0), middle + Vec2(to / 2, 0));
    Rest();
  }
  template <class Event>
  Subscription Count(int& count) {
    // The counter is captured by reference, so it has to be declared before the subscription,
    // which then goes first.
    return Listen<Event>([&count](const Event&) { ++count; });
  }
};

TEST_F(EditorGestures, TheSelectionStaysBelowTheFinger) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  Vec3 camera = Eye().Position();
  Vec2 start = PointOf(cube);
  // The target is at the height of the cube's centre, 0.5. A level move can't reach a point at
  // another height, and the cube would end beside the finger.
  DragAndLift(start, PointOf(Vec3(3, 0.5f, -2)), 20);
  EXPECT_NEAR(cube.Position().x, 3, 0.6f);
  EXPECT_NEAR(cube.Position().z, -2, 0.6f);
  EXPECT_EQ(cube.Position().y, 0.5f) << "moves are level";
  EXPECT_EQ(Eye().Position(), camera);
  EXPECT_FALSE(tool->IsTransforming);
}

TEST_F(EditorGestures, SmallThingsAreMovedBetweenTheirHandles) {
  auto& cube = Place({0, 0, 0});
  cube.SetLocalScale(Vec3(0.4f));
  Select(cube);
  Vec2 start = PointOf(cube);
  // The cube is so small on the screen that its handles are close to these three points. Unchanged
  // scale and rotation show that none of them took the finger.
  for (Vec2 aside : {Vec2(-6, 0), Vec2(0, 0), Vec2(6, 0)}) {
    cube.SetPosition({0, 0.5f, 0});
    // The cube was set back by hand, so the manager is told before the next drag begins.
    manager->UpdateSelectedObject();
    Rest();
    DragAndLift(start + aside, start + aside + Vec2(100, 0), 20);
    EXPECT_GT(glm::distance(cube.Position(), Vec3(0, 0.5f, 0)), 1) << aside.x;
    EXPECT_EQ(cube.LocalScale(), Vec3(0.4f)) << aside.x;
    EXPECT_EQ(cube.Rotation(), Identity) << aside.x;
  }
}

TEST_F(EditorGestures, EachHandleChangesItsOwn) {
  // Each check also looks at a value that belongs to another handle, so a lift that turns the cube
  // too would fail.
  struct {
    const char* name;
    TransformButton& handle;
    Vec2 by;
    std::function<bool(const SceneObject&)> hasChanged;
  } cases[] = {
      {"lift",
       *Gizmo().liftButton,
       {0, 100},
       [](auto& cube) { return cube.Position().y > 1 && cube.EulerAngles().y == 0; }},
      {"scale",
       *Gizmo().scaleButton,
       {60, 60},
       [](auto& cube) { return cube.LocalScale().x > 1.5f && cube.LocalScale().x == cube.LocalScale().y; }},
      {"turn",
       *Gizmo().globalRotate,
       {120, 0},
       [](auto& cube) { return AngleBetween(cube.Rotation(), Identity) > 30 && cube.LocalScale() == One; }},
  };
  auto& cube = Place({0, 0, 0});
  // Straight in front of the cube, so the ways in pixels below mean the same directions in each
  // round.
  Eye().SetPosition({0, 1.5f, 9});
  Eye().LookAt({0, 0.5f, 0});
  Select(cube);
  for (auto& each : cases) {
    Quaternion rotation = Identity;
    // One step in a frame goes by DragAndLift, the others by DragInSlowFrames, down to a drag that
    // arrives as a whole in one frame.
    for (int stepsInAFrame : {1, 7, 100}) {
      bool isSlow = stepsInAFrame > 1;
      SCOPED_TRACE(std::string(each.name) + ", steps in a frame: " + std::to_string(stepsInAFrame));
      cube.SetPosition({0, 0.5f, 0});
      cube.SetRotation(Identity);
      cube.SetLocalScale(One);
      manager->UpdateSelectedObject();
      Gizmo().Refresh();
      Rest();
      Vec3 view = Eye().Position();
      Vec2 at = PointOf(each.handle.Owner().ToWorld(each.handle.touchCenter));
      isSlow ? DragInSlowFrames(at, at + each.by, stepsInAFrame) : DragAndLift(at, at + each.by, 20);
      EXPECT_TRUE(each.hasChanged(cube));
      EXPECT_EQ(Eye().Position(), view);
      EXPECT_FALSE(each.handle.Triggered.Get());
      // Compared with the round before, so the angle must not depend on how many moves a frame
      // brings. The first round has nothing to compare with and just stores its rotation.
      if (isSlow) EXPECT_LT(AngleBetween(cube.Rotation(), rotation), 3) << "as far as in fast ones";
      rotation = cube.Rotation();
    }
  }
}

TEST_F(EditorGestures, AHandleThatRestsLeavesTheFingerToTheNext) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  SceneObject &scale = Gizmo().scaleButton->Owner(), &lift = Gizmo().liftButton->Owner();
  // A tenth of the way from the scale handle to the eye: on the screen both are at the same point,
  // with lift in front. As it isn't interactable, the touch has to go on to the one behind.
  lift.SetPosition(Lerp(scale.Position(), Eye().Position(), 0.1f));
  Gizmo().liftButton->Interactable = false;
  Frame();
  DragAndLift(PointOf(scale), PointOf(scale) + Vec2(60, 60), 20);
  EXPECT_GT(cube.LocalScale().x, 1.2f);
  EXPECT_EQ(cube.Position().y, 0.5f);
}

TEST_F(EditorGestures, AHandleThatWasOnlyHeldIsLetGo) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  Vec2 at = PointOf(Gizmo().scaleButton->Owner());
  Down(at);
  app.Run(0.2);
  EXPECT_TRUE(Gizmo().scaleButton->Triggered.Get());
  // The finger has now rested for 0.8 seconds without a move, so no drag has begun whose end could
  // let the handle go. Lifting alone has to do it.
  app.Run(0.6);
  Up(at);
  EXPECT_FALSE(Gizmo().scaleButton->Triggered.Get());
  Vec3 view = Eye().Position();
  DragAndLift({100, 100}, {300, 100}, 40);
  Rest();
  EXPECT_EQ(cube.LocalScale(), One);
  EXPECT_NE(Eye().Position(), view) << "the next drag beside it turns the view";
}

TEST_F(EditorGestures, TheCameraTurnsToANewSelectionAndThenAboutIt) {
  auto &first = Place({0, 0, 0}), &second = Place({-3, 0, 3});
  for (SceneObject* object : {&first, &second}) {
    Select(*object);
    // Taken after the selection, so the drag may turn the eye about the object but neither bring
    // it nearer nor take it away.
    float distance = glm::distance(Eye().Position(), object->Position());
    DragAndLift({100, 100}, {300, 100}, 40);
    Rest();
    EXPECT_NEAR(AngleBetween(Eye().ForwardDirection(), object->Position() - Eye().Position()), 0, 0.5f);
    EXPECT_NEAR(glm::distance(Eye().Position(), object->Position()), distance, 0.05f);
  }
}

TEST_F(EditorGestures, TheViewDoesNotSinkIntoTheGround) {
  for (int i = 0; i < 3; ++i) {
    DragAndLift({100, 100}, {100, 700}, 60);
    Rest();
  }
  EXPECT_GE(Eye().Position().y, 0.3f);
  // The upper bound shows that the drags did bring the eye down from its 10 metres; the lower one
  // alone would hold even if nothing had moved.
  EXPECT_LT(Eye().Position().y, 1);
}

TEST_F(EditorGestures, TwoFingersOnTheSelectionScaleItAndBesideItZoom) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  Vec3 view = Eye().Position();
  int starts = 0;
  auto counting = Count<TransformScaleStartEvent>(starts);
  manager->Snap = true;
  Pinch(PointOf(cube), 60, 160);
  EXPECT_GT(cube.LocalScale().x, 1.2f) << "also in steps, however smooth the pinch";
  // The remainder is taken from the nearest multiple, so 1.2499 gives -0.0001. With fmod it would
  // be 0.2499, and a tiny rounding error would fail.
  EXPECT_NEAR(std::remainder(cube.LocalScale().x, 0.25f), 0, 0.001f);
  EXPECT_EQ(Eye().Position(), view);
  // A pinch has 20 moves but may begin one scaling only. The count is compared again below, where
  // zooming must not add to it.
  EXPECT_EQ(starts, 1);

  float size = cube.LocalScale().x;
  Pinch({200, 150}, 60, 160);
  EXPECT_LT(glm::length(Eye().Position()), glm::length(view) - 1);
  EXPECT_EQ(cube.LocalScale().x, size);
  app.Service<Input>().PostMouseMove(PointOf(cube));
  app.Service<Input>().PostScroll({0, -60});
  app.Run(3);
  EXPECT_EQ(cube.LocalScale().x, size) << "the wheel zooms wherever it is";
  EXPECT_EQ(starts, 1);
  EXPECT_LE(Eye().Position().y, 60) << "within the limits";
}

TEST_F(EditorGestures, APinchChangesOnlyWhatItIsMeantFor) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  size_t steps = manager->ActivityManager->UndoData().size();
  // The first finger moves already when the second one lands.
  Vec2 place = PointOf(cube);
  Down(place + Vec2(20, 0));
  for (int i = 1; i <= 6; ++i) Move(place + Vec2(20 + 5 * i, 0));
  EXPECT_NE(cube.Position(), Vec3(0, 0.5f, 0));
  // The first finger has dragged the cube by 30 pixels. When the second lands, the gesture turns
  // into a pinch, and that move has to be taken back.
  Down(place - Vec2(20, 0), 1);
  for (int i = 1; i <= 20; ++i) {
    Move(place + Vec2(50 + 2 * i, 0));
    Move(place - Vec2(20 + 2 * i, 0), 1);
  }
  Up(place + Vec2(90, 0));
  Up(place - Vec2(60, 0), 1);
  Rest();
  // The distance went from 70 to 150 pixels, so the cube grew, but it stands where it began, and
  // move and pinch together left a single step.
  EXPECT_EQ(cube.Position(), Vec3(0, 0.5f, 0));
  EXPECT_GT(cube.LocalScale().x, 1.2f);
  EXPECT_EQ(manager->ActivityManager->UndoData().size(), steps + 1);

  Pinch({200, 150}, 60, 160);
  EXPECT_EQ(manager->AnchorObject(), &cube) << "a pinch beside it is no tap there";
  manager->MarqueeSelection = true;
  Pinch({200, 150}, 60, 160);
  // A rectangle that ends with a selection changes the state to Transform, as another test shows.
  // The state that remains tells that the pinch drew none.
  EXPECT_EQ(manager->CurrentState(), CreationState::RectangleSelect);
}

TEST_F(EditorGestures, SlowFramesTurnTheViewAsFarAsQuickOnes) {
  std::vector<Vec3> places;
  for (int stepsInAFrame : {1, 7, 100}) {
    Eye().SetPosition({8, 10, 8});
    Eye().SetLocalEulerAngles({36, -135, 0});
    // The same way three times: in 20 moves with a frame for each, in a few slow frames, and all
    // at once. Eye and angles are set back before each.
    stepsInAFrame == 1 ? DragAndLift({300, 300}, {500, 250}, 20)
                       : DragInSlowFrames({300, 300}, {500, 250}, stepsInAFrame);
    Rest();
    places.push_back(Eye().Position());
  }
  float whole = glm::distance(places[0], {8, 10, 8});
  // The tolerance below is a quarter of this way, so the way has to be long enough for the
  // comparison to mean something.
  EXPECT_GT(whole, 4);
  for (Vec3 place : places) EXPECT_LT(glm::distance(place, places[0]), whole / 4);
}

// Towards the middle of the screen: no turn about it begins.
TEST_F(EditorGestures, ARectangleSelectsWhenTheFingerIsLifted) {
  auto &first = Place({0, 0, 0}), &second = Place({-2, 0, 2}), &third = Place({-20, 0, -20});
  manager->MarqueeSelection = true;
  // 40 to 25 is the same ratio as 1280 to 800, so the drag runs along the diagonal of the screen,
  // from near its corner to (960, 600).
  Vec2 corner(40, 25);
  DragAndLift(corner, Vec2(1280, 800) * 0.75f);
  EXPECT_TRUE(manager->IsSelected(first));
  EXPECT_TRUE(manager->IsSelected(second));
  EXPECT_FALSE(manager->IsSelected(third));
  EXPECT_EQ(manager->CurrentState(), CreationState::Transform);
}

TEST_F(EditorGestures, ALongPressTakesAFurtherObjectAlongUnlessTheViewWasTurned) {
  auto &first = Place({0, 0, 0}), &second = Place({-3, 0, 3});
  Select(first);
  DragAndLift({100, 100}, {130, 100});
  Rest();
  Down(PointOf(second));
  // Fifteen pixels make it a drag, so the second of rest that follows is no long press, and
  // nothing is added to the selection.
  Move(PointOf(second) + Vec2(15, 0));
  app.Run(1);
  Up(PointOf(second));
  Rest();
  EXPECT_FALSE(manager->IsSelected(second));
  // The point is asked for again, since the move may have turned the view. Held still for 0.7
  // seconds, the second cube joins, and the first stays the anchor.
  Down(PointOf(second));
  app.Run(0.7);
  Up(PointOf(second));
  EXPECT_TRUE(manager->IsSelected(second));
  EXPECT_EQ(manager->AnchorObject(), &first);
}

TEST_F(EditorGestures, ASlowTapIsATapUnlessItTakesSomethingAlong) {
  auto &first = Place({0, 0, 0}), &second = Place({-3, 0, 3});
  auto tapSlowly = [&](Vec2 point) {
    Down(point);
    app.Run(1.2);
    Up(point);
    Rest();
    return manager->Selection();
  };
  using Objects = CreationManager::Objects;
  // With nothing selected, the slow tap selects like a quick one. With a selection, the hold
  // itself takes the second cube along, and the next hold drops it again; lifting the finger must
  // not then count as a tap as well.
  EXPECT_EQ(tapSlowly(PointOf(first)), Objects{&first});
  EXPECT_EQ(tapSlowly(PointOf(second)), (Objects{&first, &second}));
  EXPECT_EQ(tapSlowly(PointOf(second)), Objects{&first});
  EXPECT_EQ(tapSlowly({100, 100}), Objects{});
  Raise(BuildModeEvents::ChangeCreationTypeEvent{CreationType::Text});
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Create});
  EXPECT_EQ(tapSlowly(PointOf(Vec3(3, 0, 0))).size(), 1u) << "a new text";
}

TEST_F(EditorGestures, WhatIsSelectedFollowsTheFingerAlsoAfterARest) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  Vec3 view = Eye().Position();
  Vec2 from = PointOf(cube), to = PointOf(Vec3(3, 0.5f, -2));
  Down(from);
  // Longer than a long press needs. As the cube is selected, the finger must still be able to drag
  // it afterwards, and the view must stay.
  app.Run(1);
  for (int i = 1; i <= 20; ++i) Move(glm::mix(from, to, i / 20.0f));
  Up(to);
  EXPECT_GT(cube.Position().x, 2);
  EXPECT_EQ(Eye().Position(), view);
}

TEST_F(EditorGestures, ADragThatChangesNothingIsNoUndoStep) {
  auto& cube = Place({0, 0, 0});
  Select(cube);
  auto& history = *manager->ActivityManager;
  auto drag = [&](Vec2 by) {
    Vec2 from = PointOf(cube);
    Down(from);
    // Half the way, the whole, half again and back to the start: the cube has moved in between but
    // ends where it was.
    for (Vec2 way : {by / 2.0f, by, by / 2.0f, Vec2(0)}) Move(from + way);
    Up(from);
    Rest();
  };
  DragAndLift(PointOf(cube), PointOf(cube) + Vec2(100, 0));
  Raise(BuildModeEvents::UndoEvent());
  Rest();
  // A new step would empty the list of what can be done again, so one entry is put there first to
  // show that the drag records nothing.
  ASSERT_EQ(history.RedoData().size(), 1u);
  drag({100, 0});
  EXPECT_EQ(history.UndoData().size(), 0u);
  EXPECT_EQ(history.RedoData().size(), 1u) << "what was undone can still be done again";
}

TEST_F(EditorGestures, ThereAreHandlesOnlyWithASelection) {
  SceneObject& handles = Gizmo().Owner();
  // The Transform state by itself isn't enough; the handles appear when something is selected as
  // well.
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Transform});
  EXPECT_FALSE(handles.IsActive());
  Select(Place({0, 0, 0}));
  EXPECT_TRUE(handles.IsActive());
}

TEST_F(EditorGestures, AClickWithShiftTakesAFurtherObjectAlong) {
  auto &first = Place({0, 0, 0}), &second = Place({-3, 0, 3});
  // The key isn't released in this test, so Shift is down for the first tap too. With nothing
  // selected yet, that tap selects the first cube alone.
  app.Service<Input>().PostKey({.key = "Shift_L"}, true);
  Select(first);
  Tap(PointOf(second));
  Rest();
  EXPECT_EQ(manager->Selection(), (CreationManager::Objects{&first, &second}));
}

TEST_F(EditorGestures, ATapOnAFlipHandleMirrors) {
  auto& cube = Place({0, 0, 0});
  Eye().SetPosition({0, 1.5f, 9});
  Eye().LookAt({0, 0.5f, 0});
  Select(cube);
  Gizmo().DefaultGizmo = false;
  Rest();
  Tap(PointOf(Gizmo().yFlip->Owner()));
  Rest();
  EXPECT_EQ(cube.LocalScale(), Vec3(1, -1, 1));
  // The tap on the handle must not also count as a tap beside the cube, which would clear the
  // selection.
  EXPECT_EQ(manager->AnchorObject(), &cube);
}

TEST_F(EditorGestures, ElementsSayByTheirNameWhetherTouchesPassThrough) {
  UIRect& box = Box(AddCanvas(app.CreateObject("Canvas")), {1280, 800});
  struct {
    const char* name;
    // NoPassBox has "Pass" in its name and still keeps the touch, so looking for that word alone
    // wouldn't do. The box covers the whole screen, so the drag surely begins on it.
    bool passes;
  } cases[] = {{"Box", false}, {"NoPassBox", false}, {"PassThroughBox", true}};
  for (auto& [name, passes] : cases) {
    box.Owner().SetName(name);
    Vec3 view = Eye().Position();
    DragAndLift({100, 100}, {300, 100});
    Rest();
    EXPECT_EQ(Eye().Position() != view, passes) << name;
  }
}

TEST_F(EditorGestures, KeysWorkOnTheSceneWhileItIsEdited) {
  int undos = 0, redos = 0;
  auto counting = Count<BuildModeEvents::UndoEvent>(undos);
  auto alsoCounting = Count<BuildModeEvents::RedoEvent>(redos);
  // Control with Z undoes, Z alone does nothing, and both Control with Y and Control with Shift
  // and Z redo, which makes one undo and two redos.
  Press("z", false, true);
  Press("z");
  Press("y", false, true);
  Press("z", true, true);
  EXPECT_EQ(undos, 1);
  EXPECT_EQ(redos, 2);
  auto& events = app.Service<EventSystem>();
  TextInput& field = AddTextInput(AddCanvas(app.CreateObject("Canvas")));
  events.SetFocus(&field);
  Frame();
  Press("z", false, true);
  // The field has to be gone before the preview is tried. If it kept the focus, the key would be
  // ignored because of the field and the second case would show nothing.
  Destroy(field.Owner());
  Frame();
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Preview});
  Press("z", false, true);
  EXPECT_EQ(undos, 1) << "not in a text field, nor in the preview";
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Select});

  auto& cube = Place({0, 0, 0});
  Press("Delete");
  EXPECT_EQ(manager->ObjectCount(), 1) << "nothing is selected";
  Select(cube);
  Press("d", false, true);
  EXPECT_EQ(manager->ObjectCount(), 2);
  for (CreationState sheet : {CreationState::Text, CreationState::Image}) {
    Raise(BuildModeEvents::CreationStateEvent{sheet});
    Press("Delete");
    EXPECT_EQ(manager->ObjectCount(), 2) << "the key is for what is written beside the object";
  }
  // Back in the Transform state with the copy still there, Delete takes away what is selected and
  // leaves one of the two.
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Transform});
  Press("Delete");
  EXPECT_EQ(manager->ObjectCount(), 1);
}

}  // namespace

}  // namespace Mokura::Editor
