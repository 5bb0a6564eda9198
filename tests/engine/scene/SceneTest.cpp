/*
 * Checks the life of scene objects and their components: the order of hooks within a frame,
 * creation, destruction, copying, searching, placement and scene loading. Recorder and small
 * components declared in the tests write the hooks they receive to one global string, which is
 * compared with the exact sequence expected. Calls() empties that string on reading, so a bare
 * call throws away what the setup has logged. On an active object, outside scene builders and
 * templates, creation hooks run inside the call that adds the component, while destruction waits
 * for the end of a frame run by Step.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Logger.h"
#include "engine/events/Reactive.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

std::string calls;  // what the recorders heard, in order

struct Recorder : Component {
  std::string name = "a";
  bool fails = false;

  void Note(const char* hook) {
    // Logged before the throw, so a failing hook still shows in the trace.
    calls += name + hook + " ";
    if (fails) throw std::runtime_error("broken " + name + hook);
  }
  void OnComponentCreated() override { Note(".created"); }
  void OnComponentEnabled() override { Note(".enabled"); }
  void OnFirstFrame() override { Note(".first"); }
  void OnPhysicsStep() override { Note(".physics"); }
  void OnUpdate() override { Note(".update"); }
  void OnLateUpdate() override { Note(".late"); }
  void OnComponentDisabled() override { Note(".disabled"); }
  void OnComponentDestroyed() override { Note(".destroyed"); }
  void OnAppQuit() override { Note(".quit"); }
};

class SceneTest : public testing::Test {
 protected:
  SceneTest() { calls.clear(); }
  Recorder& AddRecorder(SceneObject& object, std::string name) {
    // The name has to be set in this callback, which runs before the hooks. Once AddComponent
    // returns, an active object's recorder has already logged created and enabled.
    return object.AddComponent<Recorder>([&](Recorder& recorder) { recorder.name = std::move(name); });
  }
  std::string Calls() { return std::exchange(calls, ""); }

  App app;
};

TEST_F(SceneTest, HooksRunInTheirOrderAndOnlyWhileActiveAndEnabled) {
  SceneObject& object = CreateObject("Box");
  Recorder& recorder = AddRecorder(object, "a");
  EXPECT_EQ(Calls(), "a.created a.enabled ");
  app.Step(0.02f);
  EXPECT_EQ(Calls(), "a.first a.update a.late ");
  app.Step(0.04f);
  // A frame of 0.04 seconds holds two physics steps, both before the update. The frame before gave
  // the recorder none, as physics comes ahead of first frames.
  EXPECT_EQ(Calls(), "a.physics a.physics a.update a.late ");
  recorder.SetEnabled(false);
  // Repeated on purpose: a state that doesn't change raises no second hook.
  recorder.SetEnabled(false);
  app.Step(0.02f);
  EXPECT_EQ(Calls(), "a.disabled ");
  object.SetActive(false);
  // Nothing runs while the object is inactive; the enabled hook comes with SetActive below, and
  // OnFirstFrame isn't repeated after it.
  recorder.SetEnabled(true);
  EXPECT_EQ(Calls(), "");
  object.SetActive(true);
  app.Step(0.001f);
  EXPECT_EQ(Calls(), "a.enabled a.update a.late ");
  Destroy(object);
  EXPECT_EQ(Calls(), "");
  app.Step(0.02f);
  EXPECT_EQ(Calls(), "a.disabled a.destroyed ");
}

TEST_F(SceneTest, ComponentsOfAnInactiveObjectAreCreatedWhenItIsFirstActivated) {
  SceneObject& parent = CreateObject("Parent");
  parent.SetActive(false);
  SceneObject& child = CreateObject("Child", &parent);
  Recorder& recorder = AddRecorder(child, "a");
  app.Step(0.02f);
  EXPECT_EQ(Calls(), "");
  // The child's own flag is still set; it is the parent that makes it inactive.
  EXPECT_TRUE(child.IsActiveSelf() && !child.IsActive() && !recorder.IsActiveAndEnabled());
  parent.SetActive(true);
  EXPECT_EQ(Calls(), "a.created a.enabled ");
}

TEST_F(SceneTest, WhatAFirstFrameMakesHasItsFirstFrameInTheSameFrame) {
  struct Maker : Component {
    // A component added here still gets its own first frame before this frame's updates begin.
    void OnFirstFrame() override { Owner().AddComponent<Recorder>(); }
  };
  CreateObject("Box").AddComponent<Maker>();
  app.Step(0.001f);
  EXPECT_EQ(Calls(), "a.created a.enabled a.first a.update a.late ");
}

TEST_F(SceneTest, AFrameRunsInItsOrder) {
  struct Worker : Component {
    Routine IEWork() {
      co_await NextFrame();
      calls += "routine ";
      co_await EndOfFrame();
      calls += "end ";
    }
    void OnFirstFrame() override { calls += "first "; }
    void OnUpdate() override { calls += "update "; }
    void OnLateUpdate() override { calls += "late "; }
    void OnPhysicsStep() override { calls += "step "; }
    void OnComponentDestroyed() override { calls += "destroyed "; }
  };
  std::vector<Subscription> phases;
  // Subscribed in the reverse of the order in which the phases run, so the trace can't come out
  // right by order of subscription.
  for (auto [phase, name] : {std::pair{Phase::Drawing, "drawing "},
                             {Phase::Layout, "layout "},
                             {Phase::Tweens, "tweens "},
                             {Phase::Physics, "physics "},
                             {Phase::Gestures, "gestures "},
                             {Phase::Input, "input "}}) {
    phases.push_back(app.On(phase, [name = name] { calls += name; }));
  }
  auto& worker = CreateObject("Worker").AddComponent<Worker>();
  app.Step(0.001f);
  Calls();
  worker.StartRoutine(worker.IEWork());
  CreateObject("Late").AddComponent<Worker>();
  app.RegisterScene("Next", [](AppScene&) { calls += "scene "; });
  app.LoadScene("Next", LoadMode::Additive);
  // Destroyed before the step, so its waiting routine and its updates are dropped, and the
  // destroyed entry is all that shows of it.
  Destroy(worker.Owner());
  auto& second = CreateObject("Second").AddComponent<Worker>();
  second.StartRoutine(second.IEWork());
  app.Step(0.02f);
  // Late and Second have their first frame here, after the physics phase, so no step entry appears
  // although the frame lasts 0.02 seconds. Destruction follows the routines that wait for the end
  // of the frame, and the scene is built last.
  EXPECT_EQ(Calls(),
            "input gestures physics first first update update routine tweens late late layout drawing end "
            "destroyed scene ");
}

TEST_F(SceneTest, AFailureIsLoggedAndTheFrameGoesOn) {
  LogCapture log;
  SceneObject& object = CreateObject("Box");
  // Set after AddComponent has returned, so created and enabled have run without a throw.
  AddRecorder(object, "a").fails = true;
  AddRecorder(object, "b");
  // An int carries no message, so it is logged as an unknown failure. The handler after it still
  // runs.
  auto broken = app.On(Phase::Layout, [] { throw 5; });
  auto sound = app.On(Phase::Layout, [] { calls += "layout "; });
  app.GetMainThread()->Post([] { throw std::runtime_error("broken post"); });
  Calls();
  app.Step(0.001f);
  Destroy(object);
  app.Step(0.001f);
  // Both components are disabled before the first is destroyed, and the throw in a.disabled keeps
  // neither a.destroyed nor b's hooks from running.
  EXPECT_EQ(Calls(),
            "a.first b.first a.update b.update a.late b.late layout "
            "layout a.disabled b.disabled a.destroyed b.destroyed ");
  for (auto part :
       {"broken a.first", "broken a.update", "broken a.destroyed", "broken post", "unknown failure"}) {
    EXPECT_TRUE(log.Contains(part)) << part;
  }
}

TEST_F(SceneTest, DestroyTakesAnObjectOutAtOnceAndLetsRunningCodeFinish) {
  SceneObject& parent = CreateObject("Parent");
  parent.SetPosition({1, 0, 0});
  SceneObject& child = CreateObject("Child", &parent);
  child.SetTag("Player");
  Ref<SceneObject> ref = child;
  Ref<Recorder> component = AddRecorder(child, "a");
  app.Step(0.001f);
  Calls();

  Destroy(child);
  EXPECT_EQ(parent.ChildCount(), 0u);
  EXPECT_EQ(app.FindObject("Child"), nullptr);
  EXPECT_EQ(app.FindWithTag("Player"), nullptr);
  EXPECT_EQ(app.FindComponent<Recorder>(), nullptr);
  EXPECT_TRUE(child.IsDestroyed() && component->IsDestroyed());
  // Lookups no longer see the child, but until the end of the frame it can be used and keeps its
  // place under the parent, local zero at 1, 0, 0.
  EXPECT_EQ(child.Position(), Vec3(1, 0, 0));
  // Even a destroyed object takes new components and children; they are created and enabled now
  // and end together with it.
  AddRecorder(child, "b");
  CreateObject("Grandchild", &child).AddComponent<Recorder>([](Recorder& made) { made.name = "c"; });
  EXPECT_EQ(Calls(), "b.created b.enabled c.created c.enabled ");
  app.Step(0.001f);
  EXPECT_EQ(Calls(), "a.disabled b.disabled c.disabled a.destroyed b.destroyed c.destroyed ");
  EXPECT_FALSE(ref || component);
}

TEST_F(SceneTest, ADestroyedComponentIsNoLongerFoundAndItsObjectLives) {
  SceneObject& object = CreateObject("Box");
  Recorder& first = AddRecorder(object, "a");
  AddRecorder(object, "b");
  Destroy(first);
  EXPECT_EQ(object.GetComponent<Recorder>()->name, "b");
  Destroy(object);  // in the same frame
  Calls();
  app.Step(0.001f);
  // The first Destroy is carried out completely before the second, so a has its whole end before
  // b, and destroying the object doesn't end a again.
  EXPECT_EQ(Calls(), "a.disabled a.destroyed b.disabled b.destroyed ");
}

TEST_F(SceneTest, HooksOfTheEndMayDestroyAndCreate) {
  struct Spawner : Component {
    Ref<SceneObject> victim;
    void OnComponentDestroyed() override {
      // This runs in the middle of the destruction at a frame's end. The victim and the late
      // recorder have to be ended in that same frame, while the new object outlives it.
      Destroy(*victim);
      Owner().AddComponent<Recorder>([](Recorder& made) { made.name = "late"; });
      CreateObject("Left behind");
    }
  };
  SceneObject& victim = CreateObject("Victim");
  AddRecorder(victim, "a");
  auto& spawner = CreateObject("Spawner").AddComponent<Spawner>();
  spawner.victim = victim;
  Calls();
  Destroy(spawner.Owner());
  app.Step(0.001f);
  EXPECT_EQ(Calls(),
            "a.first a.update a.late late.created late.enabled late.disabled late.destroyed "
            "a.disabled a.destroyed ");
  EXPECT_NE(app.FindObject("Left behind"), nullptr);
  app.Step(0.001f);
}

TEST_F(SceneTest, ChildrenMayBeDestroyedOrMovedWhileGoingThroughThem) {
  SceneObject& parent = CreateObject("Parent");
  SceneObject& other = CreateObject("Other");
  for (int i = 0; i < 6; ++i) CreateObject(std::to_string(i), &parent);
  std::string seen;
  // Goes over the children as they were at the start: removing one doesn't skip its neighbour, and
  // new ones aren't visited.
  for (SceneObject* child : parent.Children()) {
    seen += child->Name();
    // Names of one digit compare as text in the order of their numbers, so 0 to 2 are destroyed,
    // and 3 to 5 are moved and each replaced by a new child.
    if (child->Name() < "3") {
      Destroy(*child);
    } else {
      child->SetParent(&other);
      CreateObject("new", &parent);
    }
  }
  EXPECT_EQ(seen, "012345");
  EXPECT_EQ(parent.ChildCount(), 3u);
  EXPECT_EQ(other.ChildCount(), 3u);
}

// Gathers kinds of fields that copying treats differently: refs, alone, in a list or in a closure,
// state that stays with one instance, and plain data.
struct Pointing : Component {
  Ref<SceneObject> inside, outside;
  std::vector<Ref<Recorder>> list;
  PerLife<int> life = 7;
  std::function<std::string()> callback;
  RoutineHandle routine;
  Signal<> signal;
  Reactive<int> value;
  int plain = 1;
};

TEST_F(SceneTest, InstantiateCopiesTheTreeAndPointsIntoTheCopy) {
  SceneObject& parent = CreateObject("Parent");
  SceneObject& original = CreateObject("Box", &parent);
  SceneObject& deep = CreateObject("Deep", &CreateObject("Middle", &original));
  Recorder& target = AddRecorder(deep, "deep");
  auto& pointing = original.AddComponent<Pointing>();
  pointing.inside = deep;
  pointing.outside = parent;
  pointing.list = {target};
  // The ref sits inside a closure, and the copy's callback still has to reach the copied recorder.
  pointing.callback = [ref = Ref<Recorder>(target)] { return ref->name; };
  pointing.value = 5;
  pointing.plain = 2;
  int raised = 0;
  pointing.signal.Subscribe(pointing, [&] { ++raised; });
  original.SetLocalPosition({1, 2, 3});
  CreateObject("Last", &parent);
  Calls();

  SceneObject& copy = Instantiate(original, &parent);
  EXPECT_EQ(copy.Name(), "Box(Clone)");
  // Box is 0 and Last is 1, so the copy is added at the end and not beside its original.
  EXPECT_EQ(copy.SiblingIndex(), 2u);
  EXPECT_EQ(copy.LocalPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(Calls(), "deep.created deep.enabled ");
  auto& copied = *copy.GetComponent<Pointing>();
  SceneObject* copiedDeep = copy.FindChild("Middle/Deep");
  EXPECT_EQ(copied.inside, copiedDeep);
  EXPECT_EQ(copied.outside, &parent);
  EXPECT_EQ(copied.list[0], copiedDeep->GetComponent<Recorder>());
  copied.list[0]->name = "changed";
  EXPECT_EQ(copied.callback(), "changed");
  // A PerLife value isn't carried over: the copy holds 0, not 7.
  EXPECT_EQ(*copied.life, 0);
  // 5 from the reactive value and 2 from the plain one, so both were copied.
  EXPECT_EQ(copied.value.Get() + copied.plain, 7);
  copied.signal.Raise();
  // The subscription stays with the original's signal.
  EXPECT_EQ(raised, 0);
  EXPECT_NE(copy.InstanceId(), original.InstanceId());

  original.SetActive(false);
  EXPECT_FALSE(Instantiate(original).IsActiveSelf());
}

// Not a Component, so a search or a Ref has to get from a component to another base of the same
// object.
struct IShape {
  virtual ~IShape() = default;
  virtual int Sides() const = 0;
};
struct Named : Component {
  // Beyond the small-string buffer of the usual libraries, so each instance owns heap memory that
  // copying and destroying must handle.
  std::string label = "a text long enough to live on the heap";
};
struct Square : Named, IShape {
  int Sides() const override { return 4; }
};
struct Holder : Component {
  Ref<IShape> shape;
};

TEST_F(SceneTest, ComponentsAreFoundByBaseClassAndInterfaceAndSoAreRefs) {
  SceneObject& root = CreateObject("Root");
  auto& holder = root.AddComponent<Holder>();
  SceneObject& child = CreateObject("Child", &root);
  holder.shape = child.AddComponent<Square>();
  EXPECT_EQ(root.GetComponentInChildren<IShape>(), holder.shape.Get());
  EXPECT_EQ(child.GetComponentInParent<Holder>(), &holder);
  EXPECT_EQ(app.FindComponents<Named>().size(), 1u);
  child.SetActive(false);
  EXPECT_EQ(root.GetComponentInChildren<IShape>(), nullptr);
  EXPECT_NE(root.GetComponentInChildren<IShape>(true), nullptr);
  EXPECT_EQ(app.FindComponents<Named>().size(), 0u);

  // Given a component, Instantiate copies its whole object with the children and returns the
  // matching component of the copy.
  auto& copy = Instantiate(holder);
  EXPECT_EQ(copy.shape, copy.Owner().Child(0)->GetComponent<IShape>());
  EXPECT_EQ(copy.shape->Sides(), 4);
  Destroy(copy.shape.Get() ? *copy.Owner().Child(0) : root);
  app.Step(0.01f);
  EXPECT_FALSE(copy.shape);
}

TEST_F(SceneTest, FindsActiveObjectsByNamePathAndTag) {
  SceneObject& root = CreateObject("Root");
  SceneObject& hidden = CreateObject("Target", &root);
  hidden.SetActive(false);
  SceneObject& target = CreateObject("Target", &CreateObject("Group", &root));
  target.SetTag("Goal");
  EXPECT_EQ(app.FindObject("Target"), &target);
  EXPECT_EQ(app.FindObject("Root/Group/Target"), &target);
  // This path leads to the inactive Target. A search from the app passes it over, while FindChild
  // returns inactive children too.
  EXPECT_EQ(app.FindObject("Root/Target"), nullptr);
  EXPECT_EQ(root.FindChild("Target"), &hidden);
  EXPECT_EQ(app.FindAllWithTag("Goal"), std::vector{&target});
}

TEST_F(SceneTest, ReparentingKeepsTheWorldOrTheLocalPlacement) {
  SceneObject& parent = CreateObject("Parent");
  parent.SetPosition({5, 0, 0});
  parent.SetEulerAngles({0, 90, 0});
  parent.SetLocalScale({2, 2, 2});
  SceneObject& child = CreateObject("Child");
  child.SetPosition({1, 2, 3});
  child.SetEulerAngles({10, 20, 30});
  child.SetParent(&parent);
  EXPECT_LT(glm::distance(child.Position(), Vec3(1, 2, 3)), 1e-5f);
  EXPECT_LT(glm::distance(child.EulerAngles(), Vec3(10, 20, 30)), 1e-3f);
  EXPECT_EQ(child.WorldScale(), Vec3(1));
  // To keep a world scale of 1 under a parent scaled by 2, the local scale becomes 1 / 2.
  EXPECT_EQ(child.LocalScale(), Vec3(0.5f));
  child.SetParent(nullptr);
  EXPECT_EQ(child.WorldScale(), Vec3(1));
  child.ResetLocalPlacement();
  // Passing false keeps the local placement, here a reset one, so the child lands on its parent.
  child.SetParent(&parent, false);
  EXPECT_EQ(child.Position(), Vec3(5, 0, 0));
  parent.SetPosition({6, 0, 0});
  EXPECT_EQ(child.Position(), Vec3(6, 0, 0));

  // A turned child of an unevenly scaled parent; a parent that is scaled to nothing.
  parent.SetLocalScale({2, 1, 1});
  child.SetLocalEulerAngles({0, 90, 0});
  // Turned by 90 degrees about y, the child's z axis lies along the parent's x axis, so the factor
  // 2 shows up in z.
  EXPECT_LT(glm::distance(child.WorldScale(), Vec3(1, 1, 2)), 1e-5f);
  parent.SetLocalScale(Zero);
  child.SetPosition({1, 1, 1});
  // Under a scale of zero no local position can give 1, 1, 1; the result is zero and not the
  // outcome of a division by zero.
  EXPECT_EQ(child.LocalPosition(), Zero);
}

TEST_F(SceneTest, ScenesAreBuiltFirstThenInjectedThenWoken) {
  struct Service {
    int value = 5;
  };
  struct Client : Component {
    Service* service = nullptr;
    void Construct(Service& bound) { service = &bound; }
    void OnComponentCreated() override { calls += "client" + std::to_string(service->value) + " "; }
  };
  SceneObject& old = CreateObject("Old");
  SceneObject& kept = CreateObject("Kept");
  AddRecorder(kept, "kept");
  app.KeepAcrossScenes(kept);
  app.RegisterScene("Home", [&](AppScene& scene) {
    AddRecorder(CreateObject("Recorder"), "a");
    CreateObject("Client").AddComponent<Client>();
    SceneObject& stays = scene.CreateObject("Stays");
    AddRecorder(stays, "stays");
    app.KeepAcrossScenes(stays);
    // Bound after the client was added, which works because injection waits until the builder has
    // run. Construct then gets the service before OnComponentCreated uses it.
    scene.Bindings().Bind<Service>().To();
    calls += "built ";
  });
  Calls();
  Ref<SceneObject> oldRef = old;
  app.LoadScene("Home");
  app.Step(0.001f);
  // The kept object has its full frame before the scene is built. The new hooks are held back
  // until then; all are created before one is enabled, and their first frame waits for the next
  // step.
  EXPECT_EQ(
      Calls(),
      "kept.first kept.update kept.late built a.created client5 stays.created a.enabled stays.enabled ");
  EXPECT_FALSE(oldRef);
  EXPECT_EQ(app.ActiveScene().Name(), "Home");
  app.Step(0.001f);
  EXPECT_EQ(Calls(), "a.first stays.first kept.update a.update stays.update kept.late a.late stays.late ");

  auto loading = app.LoadSceneAsync("Home", LoadMode::Additive);
  // Holds the load back: it isn't done after the next step, but after the one that follows setting
  // the flag again.
  loading->allowActivation = false;
  app.Step(0.001f);
  EXPECT_FALSE(loading->isDone);
  loading->allowActivation = true;
  app.Step(0.001f);
  EXPECT_TRUE(loading->isDone);
  EXPECT_EQ(app.Scenes().size(), 2u);
}

TEST_F(SceneTest, TemplatesSleepAndAnUnwiredFieldIsNamed) {
  struct Panel : Component {
    Wired<SceneObject> title{"title"};
    void OnComponentCreated() override { calls += "panel "; }
  };
  app.RegisterTemplate(
      "UI/Panel", [](SceneObject& root) { root.AddComponent<Panel>().title = CreateObject("Title", &root); });
  app.RegisterTemplate("UI/Broken", [](SceneObject& root) { root.AddComponent<Panel>(); });
  app.RegisterScene("Broken", [](AppScene& scene) { scene.CreateObject("Root").AddComponent<Panel>(); });
  SceneObject* made = app.LoadTemplate("UI/Panel");
  EXPECT_EQ(app.LoadTemplate("UI/Panel"), made);
  app.Step(0.001f);
  EXPECT_EQ(Calls(), "");
  // A template stays out of searches, even with the flag that includes inactive components. Its
  // hooks first run in a copy.
  EXPECT_EQ(app.FindComponent<Panel>(true), nullptr);
  SceneObject& copy = Instantiate(*made);
  EXPECT_EQ(Calls(), "panel ");
  EXPECT_EQ(copy.GetComponent<Panel>()->title, copy.Child(0));

  auto failure = [](auto action) -> std::string {
    try {
      action();
    } catch (const std::exception& problem) {
      return problem.what();
    }
    return "";
  };
  EXPECT_NE(failure([&] { app.LoadTemplate("UI/Broken"); }).find("\"title\""), std::string::npos);
  app.LoadScene("Broken");
  // A field left unwired in a scene throws out of Step, unlike a failing hook, which is logged.
  // The message names the object and the component type.
  EXPECT_NE(failure([&] { app.Step(0.001f); }).find("Root, Panel"), std::string::npos);
}

TEST(AppTest, QuittingTellsEveryoneAndEndsEverything) {
  calls.clear();
  // Declared outside the scope, so it outlives the app and the signal it is subscribed to.
  Subscription listener;
  {
    App app;
    listener = app.Quitting.Subscribe([] { calls += "app "; });
    CreateObject("Box").AddComponent<Recorder>();
    calls.clear();
  }
  // Leaving the scope destroys the app: its signal comes first, then the quit hook, then the
  // ordinary end. No frame has run, so OnAppQuit doesn't depend on a first frame.
  EXPECT_EQ(calls, "app a.quit a.disabled a.destroyed ");
  EXPECT_FALSE(App::IsRunning());
}

}  // namespace
