/*
 * Tests how containers create and wire services, how components receive bound values, and how
 * operations are called by name. The test types append a word to the shared string calls whenever
 * something happens to them, and the tests compare that string to check both what ran and in which
 * order. The fixture empties it before each test.
 */
#include <gtest/gtest.h>

#include "engine/scene/App.h"

using namespace Engine;

namespace {

std::string calls;

struct IApi {
  virtual ~IApi() = default;
  virtual std::string Address() const = 0;
};
struct Store;
struct Api : IApi {
  std::string address;
  Store* store = nullptr;
  explicit Api(std::string address) : address(std::move(address)) { calls += "+api "; }
  ~Api() override { calls += "-api "; }
  // The partner arrives here and not in the constructor. That lets two services need each other,
  // since both can exist before they are wired.
  void Construct(Store& bound) { store = &bound; }
  std::string Address() const override { return address; }
};
struct Store {
  IApi* api = nullptr;
  Store() { calls += "+store "; }
  ~Store() { calls += "-store "; }
  // Injection accepts this method name as well as Construct; the first test relies on both.
  void Constructor(IApi& bound) { api = &bound; }
};

class InjectionTest : public testing::Test {
 protected:
  InjectionTest() { calls.clear(); }
};

TEST_F(InjectionTest, TwoServicesMayNeedEachOther) {
  {
    // The inner scope ends the container's life early, so the order of destruction can be checked
    // after it.
    Container container;
    container.Bind<IApi>().To<Api>("https://example.org");
    container.Bind<Store>().To().NonLazy();
    EXPECT_EQ(calls, "");
    // Only Store is marked NonLazy, so it comes first; Api is made because Store needs it. Binding
    // alone creates nothing.
    container.CreateNonLazy();
    EXPECT_EQ(calls, "+store +api ");
    Store& store = container.Get<Store>();
    EXPECT_EQ(store.api->Address(), "https://example.org");
    EXPECT_EQ(static_cast<Api*>(store.api)->store, &store);
    EXPECT_EQ(store.api, container.Find<IApi>());
  }
  // Services go in the order in which they were made, Store before Api.
  EXPECT_EQ(calls, "+store +api -store -api ");
}

struct Camera : Component {};
// Takes each kind of parameter: named pointers, a Ref and a shared pointer. A named pointer
// without a binding arrives as null and is no error.
struct Viewer : Component {
  Camera* ar = nullptr;
  Camera* missing = nullptr;
  Ref<Camera> main;
  std::shared_ptr<int> number;
  void Construct(Named<Camera, "ARCamera"> arCamera, Named<Camera, "none"> none, Ref<Camera> mainCamera,
                 std::shared_ptr<int> shared) {
    ar = arCamera;
    missing = none;
    main = mainCamera;
    number = shared;
  }
};
// A reference cannot be null, so without a bound Store adding this component must throw.
struct Strict : Component {
  void Construct(Store&) {}
};

TEST_F(InjectionTest, ComponentsGetWhatTheirSceneOrTheAppBinds) {
  App app;
  auto& camera = CreateObject("AR").AddComponent<Camera>();
  app.Bindings().Bind<Camera>("ARCamera").ToInstance(camera);
  app.Bindings().Bind<Camera>().ToNewComponent("Main Camera");
  app.Bindings().Bind<int>().ToShared(std::make_shared<int>(1));
  // The scene's binding wins over the app's for the same type, so the viewer gets 2 and not 1.
  app.ActiveScene().Bindings().Bind<int>().ToShared(std::make_shared<int>(2));
  auto& viewer = CreateObject("Viewer").AddComponent<Viewer>();
  EXPECT_EQ(viewer.ar, &camera);
  EXPECT_EQ(viewer.missing, nullptr);
  EXPECT_EQ(viewer.main->Owner().Name(), "Main Camera");
  EXPECT_EQ(*viewer.number, 2);

  // A component that has gone is made or looked up anew.
  Destroy(viewer.main->Owner());
  // Only the component goes here, not its object. An instance binding has nothing to replace it
  // with and finds null, while ToNewComponent makes another camera.
  Destroy(camera);
  app.Step(0.01f);
  EXPECT_EQ(app.Bindings().Find<Camera>("ARCamera"), nullptr);
  EXPECT_NE(app.Bindings().Find<Camera>(), nullptr);
  EXPECT_THROW(CreateObject("Strict").AddComponent<Strict>(), std::logic_error);
}

struct Operated : Component {
  // A name may be added several times with different parameter types; the argument then decides
  // which form is called.
  static void DescribeOperations(OperationTable& table) {
    table.Add("Show", &Operated::Show);
    table.Add("Set", &Operated::SetWhole);
    table.Add("Set", &Operated::SetNumber);
    table.Add("Set", &Operated::SetText);
    table.Add("Count", &Operated::Count);
    table.Add("Turn", &Operated::Turn);
    table.Add("Target", &Operated::Target);
    table.Add("Target", &Operated::TargetComponent);
    table.Add("List", &Operated::List);
  }
  void Show() { calls += "show "; }
  void SetWhole(int) { calls += "whole "; }
  void SetNumber(float value) { calls += "number" + NumberText(value) + " "; }
  void SetText(const std::string& value) { calls += "text-" + value + " "; }
  int Count(int value) {
    calls += "count" + std::to_string(value) + " ";
    return value;
  }
  void Turn(bool on) { calls += on ? "on " : "off "; }
  void Target(SceneObject* object) { calls += object ? object->Name() + " " : "none "; }
  void TargetComponent(Operated*) { calls += "component "; }
  void List(const std::vector<std::string>& texts) { calls += std::to_string(texts.size()) + "texts "; }
};

TEST_F(InjectionTest, OperationsAreCalledByNameInTheFormThatFits) {
  App app;
  SceneObject& object = CreateObject("Box");
  auto& operated = object.AddComponent<Operated>();
  // An empty expected text means that no form fits and SendMessage returns false. With Set, 1.5
  // goes to the float form and 2 to the int form, while Count has only an int form and rounds 2.6
  // to 3. An extra argument for Show, a number for Turn and a name in the wrong case are refused.
  struct {
    const char* name;
    OperationArgument argument;
    const char* expected;
  } cases[] = {{"Show", {}, "show "},
               {"Set", 1.5, "number1.5 "},
               {"Set", 2, "whole "},
               {"Set", std::string("a"), "text-a "},
               {"Count", 2.6, "count3 "},
               {"Turn", true, "on "},
               {"Target", Ref<Object>(object), "Box "},
               {"Target", Ref<Object>(operated), "component "},
               {"Target", Ref<Object>(), "none "},
               {"List", std::vector<std::string>{"a", "b"}, "2texts "},
               {"Show", 1.0, ""},
               {"Turn", 1.0, ""},
               {"show", {}, ""}};
  for (auto& test : cases) {
    EXPECT_EQ(object.SendMessage(test.name, test.argument), *test.expected != 0);
    // Takes the record and empties it in one go, so each case starts afresh.
    EXPECT_EQ(std::exchange(calls, ""), test.expected) << test.name;
  }
  struct Wired : Component {
    CallbackList onClick;
  };
  auto& wired = object.AddComponent<Wired>();
  // Target and argument both belong to the object that gets copied, so the copy's callbacks must
  // point to the copy: the name noted is "Box(Clone)".
  wired.onClick.Add(operated, "Target", Ref<Object>(object));
  // An unknown operation is passed over and must not keep the next callback from running.
  wired.onClick.Add(operated, "Nothing");
  wired.onClick.Add(operated, "Show");
  Instantiate(wired).onClick.Invoke();
  EXPECT_EQ(calls, "Box(Clone) show ");
}

}  // namespace
