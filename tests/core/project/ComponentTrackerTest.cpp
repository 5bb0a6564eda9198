#include "core/project/ComponentTracker.h"

#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/PlacedObject.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

struct Placed : Component, PlacedObject {
  std::string GetUID() override { return GetComponent<ComponentMetaData>()->metaData.uid; }
  void UpdateSceneData(const SceneInfoDataPtr&) override {}
  void UpdateObjectProperties(const SceneInfoDataPtr&, const SceneInfoDataPtr&, bool) override {}
  void FadeObjectVisible(bool) override {}
  Subscription PoseFor(const SceneInfoDataPtr&) override { return {}; }
};

template <class Event, class... Values>
void Raise(Values... values) {
  Mokura::Raise(Event(values...));
}

class Tracker : public testing::Test {
 protected:
  SceneObject& Announce(const char* name, const char* uid) {
    SceneObject& object = CreateObject(name);
    object.AddComponent<ComponentMetaData>().metaData.uid = std::string(uid);
    Raise<BuildModeEvents::CreateObjectEvent>(&object);
    return object;
  }
  App app;
  ComponentTracker& tracker = CreateObject("tracker").AddComponent<ComponentTracker>();
};

}  // namespace

TEST_F(Tracker, FindsObjectsByUid) {
  std::string heard;
  tracker.OnCreate.Subscribe(tracker, [&](SceneObject& object) { heard += "+" + object.Name(); });
  tracker.OnDelete.Subscribe(tracker, [&](SceneObject& object) { heard += "-" + object.Name(); });
  SceneObject& first = Announce("a", "one");
  SceneObject& second = Announce("b", "two");
  SceneObject& plain = CreateObject("plain");
  Raise<BuildModeEvents::CreateObjectEvent>(&plain);
  Raise<BuildModeEvents::CreateObjectEvent>(&first);
  EXPECT_EQ(heard, "+a+b");
  EXPECT_EQ(tracker.CreatedComponents().size(), 4u);

  EXPECT_EQ(tracker.GetObjectByUID("two"), &second);
  first.GetComponent<ComponentMetaData>()->metaData.uid = std::string("two");
  EXPECT_EQ(tracker.GetObjectByUID("two"), &first) << "of several the one announced first";
  EXPECT_EQ(tracker.GetObjectByUID("one"), nullptr);

  Raise<BuildModeEvents::DeleteObjectEvent>(&first.AddComponent<Placed>());
  EXPECT_EQ(tracker.GetObjectByUID("two"), &second);
  EXPECT_EQ(heard, "+a+b-a");
  Destroy(second);
  EXPECT_EQ(tracker.GetObjectByUID("two"), nullptr);
}

TEST_F(Tracker, ShowsObjectsWhenTheyAreReady) {
  struct Case {
    const char *name, *tag;
    int before, after;
  };
  const Case cases[] = {{"chair", "", Layer::TempLayer, Layer::Default},
                        {"AnnotationPointTemplate(Clone)", "", Layer::TempLayer, Layer::Annotation},
                        {"ghost", "hidden", Layer::TempLayer, Layer::TempLayer},
                        {"panel", "", Layer::UI, Layer::UI}};
  std::vector<SceneObject*> objects;
  for (auto& [name, tag, before, after] : cases) {
    SceneObject& object = Announce(name, name);
    object.SetTag(tag);
    CreateObject("part", &object);
    object.SetLayerRecursively(before);
    objects.push_back(&object);
  }
  Raise<BuildModeEvents::ObjectReadyToShow>();
  for (size_t i = 0; i < objects.size(); ++i) {
    EXPECT_EQ(objects[i]->GetLayer(), cases[i].after) << cases[i].name;
    EXPECT_EQ(objects[i]->Child(0)->GetLayer(), cases[i].after) << cases[i].name;
  }
}

TEST(ComponentMetaData, TakesOverUidAndAliasOnly) {
  App app;
  auto& data = CreateObject("object").AddComponent<ComponentMetaData>();
  data.GenerateNewUID();
  EXPECT_EQ(data.metaData.uid->size(), 36u);
  ComponentMetaData::MetaData source;
  source.uid = std::string("u");
  source.aliasName = std::string("chair");
  source.originalName = "other";
  data.SetMetaData(source);
  EXPECT_EQ(data.metaData.aliasName.Get(), "chair");
  EXPECT_EQ(data.metaData.originalName, "");

  SceneObject& copy = Instantiate(data.Owner());
  auto& copied = *copy.GetComponent<ComponentMetaData>();
  copied.GenerateNewUID();
  EXPECT_EQ(ComponentMetaData::WithUID("u"), std::vector<ComponentMetaData*>({&data}));
  EXPECT_EQ(ComponentMetaData::WithUID(copied.metaData.uid), std::vector<ComponentMetaData*>({&copied}));
}

}  // namespace Mokura
