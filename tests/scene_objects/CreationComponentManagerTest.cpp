/*
 * Tests both ways between records and objects. Load makes objects from the records of a scene,
 * while CreateFrom copies an object and files a new record in the scene named by the settings.
 * CardManager supplies the simplest kind of object for this, and Loading places it in a world
 * whose scenes are reached by number.
 */
#include "scene_objects/instances/CreationComponentManager.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "scene_objects/PlacedWorld.h"

namespace Mokura {

namespace {

struct Card : CreationInstanceOf<WorldTextData> {};

// Build only makes the bare object; the base class fills in place, uid and layer. The using lines
// let the tests call Load and CreateFrom directly.
struct CardManager : CreationManagerOf<Card, WorldTextData> {
  SceneObject* Build(WorldTextData&, SceneObject& parent, size_t index) override {
    SceneObject& card = CreateObject(Numbered("Card_", index), &parent);
    card.AddComponent<BoxCollider>().center.y = 0.5f;
    CreateObject("looks", &card);
    return &card;
  }
  using CreationComponentManager::CreateFrom;
  using CreationManagerOf::Load;
};

class Loading : public PlacedWorld {
 protected:
  Loading() { manager = holder.AddComponent<CardManager>(); }
  SceneObject& holder = app.CreateObject("holder");
  Ref<CardManager> manager;
};

}  // namespace

TEST_F(Loading, MakesOneObjectForAllScenesThatHoldIt) {
  // Both scenes get the same "shared" record and one of their own without a uid and with an
  // unreadable x.
  for (int number : {1, 2}) {
    auto& texts = Scene(number)->SceneData->worldTextData;
    texts.push_back(NewRecord<WorldTextData>("shared", "3"));
    texts.push_back(NewRecord<WorldTextData>("", "nan"));
  }
  std::string progress;
  auto listening = Listen<ProjectEvents::PlacingObjectFinished>(
      [&](auto& event) { progress += std::to_string(event.Progress) + " "; });
  int announced = CountOf<BuildModeEvents::CreateObjectEvent>([&] {
    for (int number : {1, 2}) {
      manager->Load(Scene(number)->SceneData->worldTextData, {true, Scene(number), Ref<SceneObject>(holder)});
    }
  });
  // Each of the 2 x 2 records is announced, although "shared" becomes an object only once.
  EXPECT_EQ(announced, 4);
  // Progress is the index divided by the count, so 0/2 and 1/2, and starts again for the second
  // scene.
  EXPECT_EQ(progress, "0.000000 0.500000 0.000000 0.500000 ");
  // One shared card and one nameless card for each scene.
  ASSERT_EQ(holder.ChildCount(), 3u);
  SceneObject& shared = *holder.Child(0);
  EXPECT_EQ(shared.GetComponent<Card>()->SceneOwnerFileIds, (std::vector<std::string>{"1", "2"}));
  EXPECT_EQ(shared.LocalPosition().x, 3);
  EXPECT_EQ(shared.GetLayer(), Layer::TempLayer);
  // The unreadable "nan" turns into 0.
  EXPECT_EQ(holder.Child(1)->LocalPosition().x, 0);
  auto& nameless = *Scene(1)->SceneData->worldTextData[1];
  // The new uid is also written back to the record, so record and object stay linked.
  EXPECT_EQ(nameless.uid.size(), 36u);
  EXPECT_EQ(holder.Child(1)->GetComponent<Card>()->GetUID(), nameless.uid);

  manager->ResetLoadedUniqueObjects();
  manager->Load(Scene(1)->SceneData->worldTextData, {true, Scene(1), Ref<SceneObject>(holder)});
  // Once the loader has forgotten its shared objects, both records make new ones: 3 + 2 = 5.
  EXPECT_EQ(holder.ChildCount(), 5u);
}

TEST_F(Loading, StandsNewObjectsOnThePoint) {
  SceneObject& original = app.CreateObject("card");
  auto& box = original.AddComponent<BoxCollider>();
  box.size = {1, 2, 4};
  box.center.y = 0.75f;  // the origin is near the foot
  original.SetLayer(Layer::TempLayer);
  CreationComponentManager::ImportSettings settings;
  settings.Position = {1, 2, 3};
  settings.SceneFileId = "2";
  settings.Turn = 90;
  SceneObject& card = manager->CreateFrom(original, &holder, settings);
  // The box is 2 high around 0.75, so its foot lies at 0.75 - 1 = -0.25. The card is raised by
  // 0.25 to stand on the point, from 2 to 2.25.
  EXPECT_EQ(card.Position(), Vec3(1, 2.25f, 3));
  // A quarter turn takes the forward direction from z to x.
  EXPECT_NEAR(card.ForwardDirection().x, 1, 0.001f);
  EXPECT_EQ(card.GetLayer(), Layer::Default);
  auto record = Scene(2)->SceneData->worldTextData.Find(card.GetComponent<Card>()->GetUID());
  ASSERT_TRUE(record);
  EXPECT_EQ(record->position.y, "2.25");
  EXPECT_EQ(record->aliasName, "card(Clone)");

  // Without the boundaries, the origin goes exactly to the point, and the uid given in MetaData is
  // kept.
  settings.CalculateColliderBoundaries = false;
  settings.MetaData.emplace();
  settings.MetaData->uid = "again";
  SceneObject& exact = manager->CreateFrom(original, &holder, settings);
  EXPECT_EQ(exact.Position(), Vec3(1, 2, 3));
  EXPECT_TRUE(Scene(2)->SceneData->worldTextData.Find("again"));
}

}  // namespace Mokura
