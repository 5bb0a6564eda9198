/*
 * Tests one object that stands in several scenes of a project: how it glides, hides and vanishes
 * as the shown scene changes, and what it writes back to the records. The fixture gives one uid a
 * record in scenes 1 and 2 and none in scene 3, so going to 3 is how a test makes the object
 * absent. A test changes the object or the scene, lets app.Run pass enough simulated time, and
 * then reads the object or the records. Edits reach the records through events such as
 * TransformMoveFinishEvent or through UpdateCurrentSceneData.
 */
#include "core/events/BuildModeEvents.h"
#include "core/events/ImageEditEvents.h"
#include "core/events/PhysicsEvents.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/instances/CreationInstancePhysics.h"

namespace Mokura {

using TransformEvents::TransformMoveFinishEvent;

namespace {

// A kind with one field that all scenes share and one that each has for itself.
struct Card : CreationInstanceOf<WorldTextData> {
  // OnVisible never reads text from a record, so it stays "card" while the records say "first" and
  // "second". The tests use that difference to see that an unchanged shared field isn't written.
  std::string text = "card", color = "000000";

  void OnComponentCreated() override {
    CreationInstance::OnComponentCreated();
    // Makes this event start a write too, besides TransformMoveFinishEvent, which the inherited
    // code already answers.
    WriteAfter<ImageEditEvents::SetImageUrlEvent>();
  }
  void WriteShared(SharedFields<WorldTextData> fields) override { fields.Set(&WorldTextData::text, text); }
  void WriteState(WorldTextData& record) override { record.color = color; }
  // Color has to be taken over here: otherwise the next write would put the color of the scene
  // before into this scene's record.
  void OnVisible(const WorldTextData& record, bool isImmediate) override {
    Place(record, isImmediate);
    color = record.color;
  }
};

// One object with a mesh in a child, attached to scenes 1 and 2, at rest in scene 1 when a test
// begins.
class PlacedObjectTest : public PlacedWorld {
 protected:
  // In scene 1 at x = 1, in scene 2 at x = 2.
  PlacedObjectTest() {
    for (int number : {1, 2}) {
      auto record = NewRecord<WorldTextData>("card", number == 1 ? "1" : "2");
      record->text = number == 1 ? "first" : "second";
      record->font = "kept";
      record->version = 2;
      record->color = number == 1 ? "111111" : "222222";
      Scene(number)->SceneData->SetTextData(record);
    }
    SceneObject& object = CreateObject("card");
    CreateObject("looks", &object).AddComponent<MeshRenderer>().mesh = Shapes::Cube();
    // The same uid as in the records above: it is what ties the object to them.
    object.AddComponent<ComponentMetaData>().metaData.uid = "card";
    for (int number : {1, 2}) {
      card = SceneObjectCreationExtension::AddCreationToScene<Card>(object, Scene(number), *model);
    }
    card->WaitForScene();
    // One second is longer than the 0.4 seconds a glide or fade is given below, so tests start
    // from a settled object.
    app.Run(1);
  }

  std::shared_ptr<WorldTextData> Record(int number) {
    return Scene(number)->SceneData->worldTextData.Find("card");
  }
  float X() { return card->Owner().LocalPosition().x; }
  bool IsVisible() {
    // Not simply the opposite of IsGone: an object with the tag "hidden" whose child is still
    // active is neither.
    SceneObject& object = card->Owner();
    return object.IsActive() && object.Tag() == "Untagged" && object.GetLayer() == Layer::Default &&
           object.Child(0)->IsActive();
  }
  bool IsGone() {
    SceneObject& object = card->Owner();
    return object.Tag() == "hidden" && object.GetLayer() == Layer::TempLayer && !object.Child(0)->IsActive();
  }

  // Turns false once the object has been destroyed, which EndsWithItsLastScene relies on.
  Ref<Card> card;
};

}  // namespace

TEST_F(PlacedObjectTest, GlidesFromSceneToScene) {
  EXPECT_EQ(X(), 1);
  GoTo(2);
  app.Run(0.2);
  // After 0.2 seconds the object must be well under way from 1 to 2 but not there yet; after 0.4
  // it must be exactly there.
  EXPECT_GT(X(), 1.2f);
  EXPECT_LT(X(), 1.95f);
  EXPECT_TRUE(IsVisible());
  app.Run(0.2);
  EXPECT_EQ(X(), 2);
  // This move of one upwards begins in scene 2 and is overtaken by the change to scene 1. The end
  // has scene 1's x = 1 and the move's y = 1, not x = 2.
  card->Move(Motions::Place, {0, 1, 0}, true, 0.1f);
  GoTo(1);
  app.Run(0.4);
  EXPECT_EQ(card->Owner().LocalPosition(), Vec3(1, 1, 0)) << "begun there";
}

TEST_F(PlacedObjectTest, VanishesWhereItIsntAndComesBackInPlace) {
  GoTo(3);
  app.Run(0.05);
  EXPECT_TRUE(IsGone());
  EXPECT_TRUE(model->TweeningCreations.empty());
  GoTo(2);
  // Read before any time has passed, so the object must have been put at scene 2's place at once.
  EXPECT_EQ(X(), 2) << "an object that wasn't there doesn't glide";
  EXPECT_TRUE(IsVisible());
  // Although it already stands in its place, it counts as tweening for a while, and must be off
  // the list after 0.4 seconds.
  EXPECT_FALSE(model->TweeningCreations.empty());
  app.Run(0.4);
  EXPECT_TRUE(model->TweeningCreations.empty());
}

TEST_F(PlacedObjectTest, IsHiddenSceneByScene) {
  card->SetHidden(true, true);
  // The record says so at once, while the object itself needs between 0.2 and 0.4 seconds to go.
  EXPECT_TRUE(Record(1)->hidden);
  app.Run(0.2);
  EXPECT_FALSE(IsGone()) << "it fades";
  app.Run(0.2);
  EXPECT_TRUE(IsGone());
  GoTo(2);
  app.Run(0.4);
  EXPECT_TRUE(IsVisible());
  // IsHidden follows the shown scene: scene 2's record was never hidden, though scene 1's still
  // is.
  EXPECT_FALSE(card->IsHidden);
  GoTo(1);
  // Too short for the fade seen above: coming back to a scene where it is hidden doesn't fade it
  // out slowly.
  app.Run(0.05);
  EXPECT_TRUE(IsGone());
  card->SetHidden(false, true);
  app.Run(0.4);
  EXPECT_TRUE(IsVisible());
  EXPECT_FALSE(Record(1)->hidden);
}

TEST_F(PlacedObjectTest, PosesForPicturesOfOtherScenes) {
  struct Case {
    int shown, pictured;
    float x;  // 0: it isn't there
  };
  // Pictured elsewhere while visible, pictured where it doesn't exist, and pictured from a scene
  // where it doesn't exist.
  for (auto [shown, pictured, x] : {Case{1, 2, 2}, Case{1, 3, 0}, Case{3, 2, 2}}) {
    GoTo(shown);
    app.Run(1);
    const float before = X();
    const std::string color = card->color;
    {
      // The pose lasts as long as this subscription. The end of the block gives it up, and place,
      // color and visibility must be as before.
      Subscription pose = card->PoseFor(Scene(pictured));
      EXPECT_EQ(IsVisible(), x != 0) << pictured;
      if (x != 0) EXPECT_EQ(X(), x);
    }
    EXPECT_EQ(X(), before);
    EXPECT_EQ(card->color, color);
    EXPECT_TRUE(shown == 1 ? IsVisible() : IsGone()) << pictured;
  }
}

TEST_F(PlacedObjectTest, WritesItselfBackAndKeepsWhatItDoesntKnow) {
  card->Owner().SetLocalPosition({4, 0, 0});
  // Angles are written from 0 up to 360 and without tiny remainders: -90 becomes "270" and -0.0002
  // becomes "0".
  card->Owner().SetLocalEulerAngles({0, -90, -0.0002f});
  card->color = "555555";
  Raise(TransformMoveFinishEvent());
  // Card's text is "card" here, but it hasn't changed since the object was made, so the records
  // keep their own.
  EXPECT_EQ(Record(1)->text, "first");
  EXPECT_EQ(Record(2)->text, "second") << "only what has changed goes to all scenes";
  card->text = "new";
  card->Owner().SetLocalPosition({5, 0, 0});
  Raise(TransformMoveFinishEvent());
  EXPECT_EQ(Record(1)->position.x, "5");
  EXPECT_EQ(Record(1)->rotation, VectorValue("0", "270", "0"));
  EXPECT_EQ(Record(1)->color, "555555");
  EXPECT_EQ(Record(2)->position.x, "2") << "each scene has its own placement";
  EXPECT_EQ(Record(2)->color, "222222");
  for (int number : {1, 2}) {
    EXPECT_EQ(Record(number)->text, "new");
    // Card writes neither font nor version, so they must be carried over from the existing record.
    EXPECT_EQ(Record(number)->font, "kept");
    EXPECT_EQ(Record(number)->version, 2);
  }
}

TEST_F(PlacedObjectTest, WritesNothingWhenOthersHaveMoved) {
  for (int number : {1, 2}) {
    GoTo(number);
    app.Run(0.5);
    auto record = Record(number);
    Raise(TransformMoveFinishEvent());
    // Compares pointers, not contents: with nothing changed, the very same record must stay in
    // place, not an equal new one.
    EXPECT_EQ(Record(number), record);
  }
}

TEST_F(PlacedObjectTest, WritesNoStateThatIsntItsOwn) {
  card->SetHidden(true, true);
  card->Owner().SetLocalPosition({5, 0, 0});
  card->text = "edited while hidden";
  // While the object is hidden, its shared text is still written, but its placement is not: x
  // stays "1" instead of becoming "5".
  Raise(ImageEditEvents::SetImageUrlEvent(""));
  EXPECT_EQ(Record(1)->position.x, "1");
  EXPECT_TRUE(Record(1)->hidden);
  EXPECT_EQ(Record(1)->text, "edited while hidden");

  card->SetHidden(false, true);
  GoTo(2);
  app.Run(0.1);
  // After 0.1 seconds the object is between two places. Writing now would store a point on the way
  // as scene 2's placement.
  Raise(TransformMoveFinishEvent());  // of another object, while this one glides
  EXPECT_EQ(Record(2)->position.x, "2");
}

TEST_F(PlacedObjectTest, WritesNothingBetweenItsLoadAndItsFirstScene) {
  // Puts the object back into the state before its first scene, in which neither the empty text
  // nor x = 7 may reach the record.
  card->WaitForScene();
  card->text = "";
  card->Owner().SetLocalPosition({7, 0, 0});
  SceneObjectCreationExtension::UpdateCurrentSceneData(*model);
  EXPECT_EQ(Record(1)->text, "first");
  EXPECT_EQ(Record(1)->position.x, "1");
  // Scene 1 is already the current one, but setting it again ends the waiting, and writes count
  // from here on.
  GoTo(1);
  app.Run(0.4);
  card->text = "from now on";
  SceneObjectCreationExtension::UpdateCurrentSceneData(*model);
  EXPECT_EQ(Record(1)->text, "from now on");
}

TEST_F(PlacedObjectTest, TakesItsWholeRecordIntoAnotherScene) {
  card->Owner().SetLocalPosition({4, 0, 0});
  // Scene 3 had no record. The new one takes x = 4 from the object as it stands, and the font,
  // which Card doesn't know, from the record it had.
  model->AddCreationsToScene("3", false, {&card->Owner()});
  ASSERT_TRUE(Record(3));
  EXPECT_EQ(Record(3)->position.x, "4");
  EXPECT_EQ(Record(3)->scale.x, "1");
  EXPECT_EQ(Record(3)->font, "kept");
}

TEST_F(PlacedObjectTest, ANewObjectIsWrittenAsTheUserMadeIt) {
  SceneObject& object = CreateObject("new");
  auto& made = SceneObjectCreationExtension::AddCreationToScene<Card>(object, Scene(1), *model);
  made.OnUpdateTargetScene(Scene(1));
  object.SetLocalScale(Vec3(3));
  app.Run(0.4);
  EXPECT_EQ(object.LocalScale().x, 3);
  // No event is raised in this test, so the size set by hand must get into the record during the
  // run, and the record must not reset the object to its old size.
  EXPECT_EQ(Scene(1)->SceneData->worldTextData.Find(made.GetUID())->scale.x, "3");
}

TEST_F(PlacedObjectTest, EndsWithItsLastScene) {
  // With one scene left the object is only hidden; with none left it raises one delete event and
  // is destroyed.
  card->SceneOwnerFileIds = {"2"};
  card->MarkDeleted("1");
  app.Run(0.05);
  EXPECT_TRUE(IsGone());
  card->SceneOwnerFileIds.clear();
  EXPECT_EQ(CountOf<BuildModeEvents::DeleteObjectEvent>([&] { app.Run(0.05); }), 1);
  EXPECT_FALSE(card);
}

TEST_F(PlacedObjectTest, DoesntBlockTheScenesWhenItEndsInTheMiddleOfAFade) {
  card->SetHidden(true, true);
  EXPECT_EQ(model->TweeningCreations.size(), 1u);
  Destroy(card->Owner());
  // Far shorter than the fade, so the list must be emptied by the object's end and not by the
  // fade's.
  app.Step(0.02f);
  EXPECT_TRUE(model->TweeningCreations.empty());
  EXPECT_TRUE(SceneObjectCreationExtension::GetCreationInstances().empty());
}

TEST_F(PlacedObjectTest, FollowsItsOwnProjectOnly) {
  // The fixture's project is "p", so the scene change of a project named "other" must leave the
  // object alone.
  Raise(CurrentSceneSetEvent("other", nullptr, nullptr, true, false));
  app.Run(0.05);
  EXPECT_TRUE(IsVisible());
  Raise(CurrentSceneSetEvent("", nullptr, nullptr, true, false));
  app.Run(0.05);
  EXPECT_TRUE(IsGone());
}

TEST_F(PlacedObjectTest, ACopyIsOnItsOwnUntilItIsPlaced) {
  SceneObject& copy = Instantiate(card->Owner());
  // With a new uid the copy no longer finds the original's records, and as it was added to no
  // scene, a scene change must not touch it.
  copy.GetComponent<ComponentMetaData>()->GenerateNewUID();
  GoTo(3);
  app.Run(0.4);
  EXPECT_EQ(copy.Tag(), "Untagged");
  EXPECT_TRUE(IsGone());
}

TEST_F(PlacedWorld, ABodyWithoutRecordsIsThereInItsScene) {
  SceneObject& object = CreateObject("body");
  auto& body = object.AddComponent<CreationInstancePhysics>();
  // This kind has no record to look up, so belonging to scene 1 is all that decides whether it is
  // there.
  SceneObjectCreationExtension::AddCreationToScene(body, Scene(1));
  body.Init(*model);
  app.Run(0.1);
  EXPECT_TRUE(object.IsActive());
  GoTo(2);
  app.Run(0.1);
  EXPECT_EQ(object.Tag(), "hidden");
  GoTo(1);
  app.Run(0.4);
  EXPECT_EQ(object.Tag(), "Untagged");
}

}  // namespace Mokura
