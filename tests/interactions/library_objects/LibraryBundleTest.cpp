/*
 * Loads library objects from bundles and checks that they work as a whole, with their parts,
 * animations, sounds and components. Most tests take an object that ships with the resources, let
 * it settle, drive it by taps or events and look at its parts after some simulated time. The last
 * test writes its own bundle as JSON, to see how names in a description become references to
 * parts. The component kinds and object templates have to be registered before a bundle is
 * instantiated, which the fixture does.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/events/AREvents.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundleDescription.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "interactions/library_objects/ActionTouch.h"
#include "interactions/library_objects/ActiveOtherSceneObject.h"
#include "interactions/library_objects/AnimationTriggerCollider.h"
#include "interactions/library_objects/AnnotationBundleData.h"
#include "interactions/library_objects/LibraryObjectComponents.h"
#include "scene_objects/SceneObjectTemplates.h"

namespace Mokura::Interactions {

namespace {

struct LibraryBundles : testing::Test {
  // A fixture is constructed anew for each test, so the registration of the components has to bear
  // being repeated within one process.
  LibraryBundles() {
    RegisterLibraryObjectComponents();
    RegisterSceneObjectTemplates(app);
  }
  // The file is named after the object in it, so one id finds both. The half second at the end
  // lets the object reach its resting state before a test looks at it.
  SceneObject& BuiltIn(const std::string& category, const std::string& id) {
    std::string path = MOKURA_RESOURCES "/AssetData/objects/" + category + "/" + id + ".mokura";
    SceneObject& object = app.Instantiate(*(*Bundle::OpenFile(path))->LoadObject(id));
    app.Run(0.5, 0.1f);
    return object;
  }

  App app;
};

}  // namespace

TEST_F(LibraryBundles, ALampIsSwitchedByTaps) {
  SceneObject& lamp = BuiltIn("furnitures", "11_furnitures_05_lamp-01");
  SceneObject* light = lamp.FindChild("Model/Light");
  // The light has no switch to ask, so its size tells the state: small is off, nearly full size is
  // on.
  EXPECT_LT(light->LocalScale().x, 0.2f);
  for (bool isOn : {true, false, true}) {
    lamp.GetComponent<ActionTouch>()->NextAction();
    // Gives the change of size time to finish; right after the tap the light would still have its
    // old size.
    app.Run(0.5, 0.1f);
    EXPECT_EQ(light->LocalScale().x > 0.99f, isOn);
  }
}

TEST_F(LibraryBundles, ADoorOpensByTapsAndWhileTheProjectPlays) {
  SceneObject& door = BuiltIn("architectural", "12_architectural_05_door");
  // Lets 1.5 seconds pass before it looks, so asking also moves the door on. A shut leaf has
  // almost no sideways part in its forward direction; 0.9 is reached within about 26 degrees of a
  // full quarter turn, to either side.
  auto isOpen = [&] {
    app.Run(1.5, 0.1f);
    return std::abs(door.FindChild("Model/Leaf")->ForwardDirection().x) > 0.9f;
  };
  EXPECT_FALSE(isOpen());
  for (bool expected : {true, false}) {
    // Goes by the name of the operation instead of the component's method, so this also covers the
    // message's way to it.
    door.SendMessage("NextAction");
    EXPECT_EQ(isOpen(), expected);
  }
  for (bool isPlaying : {true, false}) {
    Raise(BuildModeEvents::PlayModeEvent(isPlaying));
    EXPECT_EQ(isOpen(), isPlaying);
  }
}

TEST_F(LibraryBundles, AllOfThemAreComplete) {
  // Has to exist before the loading starts, since the check at the end looks for complaints made
  // while the objects are built.
  LogCapture log;
  int count = 0;
  for (const char* category : {"basicgeometry", "furnitures", "architectural", "mechanical", "toys"}) {
    for (const std::string& path :
         Files::List(MOKURA_RESOURCES "/AssetData/objects/" + std::string(category))) {
      // Without its folder and extension the path gives the id, such as
      // "12_architectural_05_door".
      std::string id = std::filesystem::path(path).stem();
      EXPECT_TRUE(BuiltIn(category, id).GetComponent<Collider>()) << id;
      ++count;
    }
  }
  // If the listing came back empty, the loops above would check nothing and still pass.
  EXPECT_GT(count, 35);
  EXPECT_FALSE(log.Contains("misses") || log.Contains("left out") || log.Contains("is missing"));
}

TEST_F(LibraryBundles, AMusicBoxPlaysOpenAndShutsAgain) {
  SceneObject& box = BuiltIn("toys", "14_toys_03_music-box");
  auto isOpen = [&] {
    return std::abs(AngleBetween(box.FindChild("Model/Lid")->LocalRotation(), Identity)) > 90;
  };
  auto* sound = box.FindChild("Model")->GetComponent<AudioSource>();
  // One tap starts a round, and 14.5 seconds later the box must have shut and fallen silent by
  // itself. The second round shows that it can be started again afterwards.
  for (int round : {1, 2}) {
    box.GetComponent<ActionTouch>()->NextAction();
    app.Run(1.5, 0.1f);
    EXPECT_TRUE(isOpen() && sound->IsPlaying()) << round;
    app.Run(13, 0.1f);
    EXPECT_FALSE(isOpen() || sound->IsPlaying()) << round;
  }
}

TEST_F(LibraryBundles, APresentOpensWhenItIsPlacedInARoom) {
  SceneObject& present = BuiltIn("toys", "14_toys_04_present");
  SceneObject* surprise = present.FindChild("Model/Surprise");
  EXPECT_FALSE(surprise->IsActive());
  // Taken while the surprise is still hidden, to have a height to compare with once it has risen.
  float hidden = surprise->LocalPosition().y;
  Raise(AREvents::ARPlaceObjectEvent{});
  app.Run(1.5, 0.1f);
  EXPECT_TRUE(surprise->IsActive());
  EXPECT_GT(surprise->LocalPosition().y, hidden + 0.2f);
}

TEST_F(LibraryBundles, ComponentsFindTheOtherPartsOfTheirObject) {
  // The same name leads to different things depending on the field: "Lid" becomes an animator in
  // anim, an audio source in audio and the object itself in gm. "Gone" names no part, which must
  // be reported without keeping the rest from loading.
  auto bundle = Bundle::Open(*MakeBundle(*Json::Parse(R"({
    "materials": [{"name": "Wood", "shader": "Standard"}],
    "objects": [{"name": "Box",
      "parts": [{"name": "Lid", "shape": "cube", "material": "Wood",
                 "components": [{"kind": "Animator"}, {"kind": "AudioSource"}]}],
      "components": [
        {"kind": "AnimationTriggerCollider", "defaultType": 7, "anim": ["Lid"], "objectEdit": ["Lid", "Gone"],
         "audio": ["Lid"]},
        {"kind": "ActionAssetData", "audios": ["Lid"], "audioClipData": ["Sounds/SFX/cheer"]},
        {"kind": "ActiveOtherSceneObject", "gm": "Lid"},
        {"kind": "AnnotationBundleData",
         "AnnotationPoints": [{"parent": "Lid", "position": [0, 1, 0], "number": "4", "text": "Lift me"}]}]}]})"),
                                         "."));
  LogCapture log;
  SceneObject& box = app.Instantiate(*(*bundle)->LoadObject("Box"));
  EXPECT_TRUE(log.Contains("misses the object \"Gone\""));
  // Lets the new components have their first frame before they are used.
  app.Step(0.01f);
  SceneObject* lid = box.FindChild("Lid");
  auto* trigger = box.GetComponent<AnimationTriggerCollider>();
  EXPECT_EQ(trigger->anim.at(0).Get(), lid->GetComponent<Animator>());
  auto* sound = lid->GetComponent<AudioSource>();
  EXPECT_EQ(trigger->audio.at(0).Get(), sound);
  box.SendMessage("PlayAudioClip", 0);
  EXPECT_TRUE(sound->Clip() && sound->IsPlaying());
  EXPECT_EQ(box.GetComponent<ActiveOtherSceneObject>()->gm.Get(), lid);
  auto* annotations = box.GetComponent<AnnotationBundleData>();
  AnnotationPoint* point = annotations->AnnotationPoints.at(0).Get();
  ASSERT_TRUE(point);
  // The point gets an object of its own below the part named as its parent, so it moves along with
  // the lid.
  EXPECT_EQ(point->Owner().Parent(), lid);
  EXPECT_EQ(point->Number() + " " + point->Annotation, "4 Lift me");
  annotations->SetBillboardARMarkerScene();
  // Switches off the lid, which is listed in objectEdit beside the name that was not found.
  trigger->Press();
  EXPECT_FALSE(lid->IsActive());
}

}  // namespace Mokura::Interactions
