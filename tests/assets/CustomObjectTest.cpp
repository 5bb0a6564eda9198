/*
 * Opens custom object packages by id through a controller and checks what comes back, with a local
 * server as the source. Serve puts a package where the server finds it, Open asks the controller
 * and runs the app until an answer comes, and Restart replaces the controller. A package once
 * fetched stays on the device at cached_, so a test that wants the server asked again has to
 * delete that file. The last two tests use neither server nor package: they build an object with
 * three clips and check which one plays.
 */
#include <gtest/gtest.h>

#include "AppOnServer.h"
#include "SamplePackage.h"
#include "assets/model/GltfManager.h"
#include "assets/objects/CustomComponentAnimationController.h"
#include "assets/objects/CustomComponentController.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/data/Zip.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura {

namespace {

// "maker" inside the id is also the folder of the package, and "box" after "mokf-" is the name
// that notices show to the user.
constexpr const char* Id = "1_maker_1_mokf-box";

class CustomObjectTest : public AppOnServer {
 protected:
  // Both callbacks raise `calls`, so a value of 1 says that exactly one of them ran, and ran once.
  struct Outcome {
    LoadedCustomObject object;
    std::string error;
    int calls = 0;
  };

  // Whatever the id, the file goes to the folder "maker". The model's bytes come from
  // SampleContent and are GLB in each case; only the recorded file type changes.
  void Serve(const std::string& id, int version, const std::string& fileType = "glb",
             const std::string& paint = "Paint") {
    MokContent content = SampleContent(OnServer("UserComponents/maker/" + id + ".mok"));
    content.fileType = fileType;
    // The list of materials and the object that uses them must get the same name, or the package
    // would no longer fit together. The model's own file keeps "Paint".
    content.materiallistdata.materialList[0].name = content.materiallistdata.list[0].materialNames[0] = paint;
    ASSERT_TRUE(CreateMokFile(content, version));
  }
  // Returns without waiting, so that a test can ask twice before anything has arrived. The
  // callbacks hold a reference to `outcome`, which therefore has to live until the answer.
  void Open(const std::string& id, Outcome& outcome) {
    controller_->OpenMokFromId(
        id, [&](const LoadedCustomObject& object) { outcome.object = object, ++outcome.calls; },
        [&](const std::string& error) { outcome.error = error, ++outcome.calls; });
  }
  Outcome Open(const std::string& id) {
    Outcome outcome;
    Open(id, outcome);
    // An EXPECT, since the ASSERT macros of GoogleTest can't be used in a function that returns a
    // value.
    EXPECT_TRUE(RunUntil([&] { return outcome.calls > 0; }));
    return outcome;
  }
  // As after a change of the app scene.
  void Restart() {
    // The old controller goes and a frame passes before the new one is made. The file on the
    // device stays, so the next Open can be answered from it.
    Destroy(controller_->Owner());
    app_.Step(0.02f);
    controller_ = CreateObject("Objects").AddComponent<CustomComponentController>();
  }

  // An object with the clips "Wait", "Walk" and "Run", of a second each, and their list.
  static CustomComponentAnimationController& AddClips(SceneObject& object, AnimationData list) {
    auto& player = CreateObject("Model", &object).AddComponent<ClipPlayer>();
    for (const char* name : {"Wait", "Walk", "Run"}) {
      auto clip = std::make_shared<AnimationClip>();
      clip->name = name;
      clip->length = 1;
      player.AddClip(clip);
    }
    player.Play("Wait");
    auto& controller = object.AddComponent<CustomComponentAnimationController>();
    controller.SetAnimationData(list);
    return controller;
  }

  Ref<CustomComponentController> controller_ =
      CreateObject("Objects").AddComponent<CustomComponentController>();
  // The same path below the device's folder as the one Serve uses below the server's.
  std::string cached_ = OnDevice("UserComponents/maker/") + Id + ".mok";
};

TEST_F(CustomObjectTest, OpensOnlineThenOfflineThenWithABrokenFile) {
  Serve(Id, 5);
  Outcome first, second;
  // Both requests are made before the app runs. They have to share one download and receive the
  // same object, not two copies.
  Open(Id, first);
  Open(Id, second);
  ASSERT_TRUE(RunUntil([&] { return first.calls && second.calls; }));
  ASSERT_TRUE(first.object.sceneObjectData) << first.error;
  EXPECT_EQ(first.object.sceneObjectData, second.object.sceneObjectData);
  EXPECT_EQ(server_.Requests().size(), 1u);
  EXPECT_EQ(first.object.sceneObjectData->Name(), Id);
  EXPECT_FALSE(first.object.sceneObjectData->IsActiveSelf());
  // The bytes of the model are gone from the result once the object has been built.
  EXPECT_TRUE(first.object.mokData->data.empty());

  Outcome again;
  Open(Id, again);
  EXPECT_EQ(again.calls, 1);  // before the call returned

  // From here on the server answers with an error, so that a success after the restart can only
  // come from the file on the device.
  server_.Tell("/storage/UserComponents/maker/" + std::string(Id) + ".mok", {.status = 500});
  Restart();
  EXPECT_TRUE(Open(Id).object.sceneObjectData);

  Restart();
  // The file on the device is damaged while the server still fails. The reason given is that of
  // the damaged file, and the file must survive the attempt.
  ASSERT_TRUE(Files::Write(cached_, std::string_view("broken")));
  EXPECT_EQ(Open(Id).error, "Cannot read that as a ZipFile");
  EXPECT_TRUE(Files::Exists(cached_)) << "a newer app may read it";

  // No restart here: the controller that has just failed must try again and not repeat its old
  // answer.
  server_.BehaveWell();
  EXPECT_TRUE(Open(Id).object.sceneObjectData);
}

TEST_F(CustomObjectTest, IdsThatLeadElsewhereAreRefused) {
  // The ids hide "..", or a slash in the part for the maker or in the name. Open waits for an
  // answer, so a refusal must still call the error callback, and it must come before any request
  // is sent.
  for (std::string id :
       {"1_.._1_mokf-box", "1_a/../.._1_mokf-box", "../../mokf-box", "", "1_maker_1_mokf-a/b"}) {
    Outcome outcome = Open(id);
    EXPECT_FALSE(outcome.object.sceneObjectData) << id;
    EXPECT_FALSE(outcome.error.empty()) << id;
  }
  EXPECT_TRUE(server_.Requests().empty());
}

TEST_F(CustomObjectTest, ANewerPackageWarnsOnce) {
  Serve(Id, 5);
  std::string path = OnServer("UserComponents/maker/") + Id + ".mok";
  ZipWriter newer;
  // The package holds nothing but its version, 7, one above the highest that these tests write.
  // The text starts with a UTF-8 byte order mark, which the reader has to skip.
  newer.Add("mokversion", "\xEF\xBB\xBF{\"fileAccessorV\":7}");
  ASSERT_TRUE(Files::Write(path, newer.Write().Take()));
  EXPECT_EQ(Open(Id).error, "Unsupported Model Version");
  // The second attempt fails like the first, but the list of notices must still hold a single
  // text.
  EXPECT_EQ(Open(Id).error, "Unsupported Model Version");
  EXPECT_EQ(notices_.shown,
            std::vector<std::string>{"Model \"<b>box</b>\" might be incompatible when opened. "
                                     "Update your app to load it properly."});
}

TEST_F(CustomObjectTest, EachVersionPlacesItsModelInItsOwnWay) {
  // `paint` tells whose material wins. In version 6 a GLB model keeps its own white while an .fbx
  // takes the package's red. The name "Paint (Instance)" must still find the material "Paint".
  struct Case {
    int version;
    const char* fileType;
    Vec3 scale, rotation;
    Color paint;  // white in the file, red in the package
    const char* recordedAs = "Paint";
  };
  for (const Case& expected :
       {Case{3, "glb", Vec3(2), {0, 180, 0}, Color::Red}, Case{4, "glb", Vec3(2), Vec3(0), Color::Red},
        Case{5, "glb", Vec3(2), Vec3(0), Color::Red, "Paint (Instance)"},
        Case{5, ".fbx", Vec3(2), Vec3(0), Color::Red},  // a box of 1 m that has to be 2 m high
        Case{6, "glb", Vec3(2), Vec3(0), Color::White}, Case{6, ".fbx", Vec3(2), Vec3(0), Color::Red}}) {
    SCOPED_TRACE(std::to_string(expected.version) + expected.fileType + expected.recordedAs);
    Serve(Id, expected.version, expected.fileType, expected.recordedAs);
    Outcome opened = Open(Id);
    ASSERT_TRUE(opened.object.sceneObjectData) << opened.error;
    SceneObject& root = *opened.object.sceneObjectData;
    EXPECT_EQ(root.Child(0)->LocalScale(), expected.scale);
    EXPECT_NEAR(glm::distance(root.Child(0)->LocalEulerAngles(), expected.rotation), 0, 0.01f);
    EXPECT_TRUE(root.GetComponent<BoxCollider>());
    EXPECT_EQ(root.GetComponentInChildren<MeshRenderer>(true)->GetMaterial()->GetColor(), expected.paint);
    Restart();
    // Without this the next case would open the version fetched here, as the id is the same for
    // each.
    ASSERT_TRUE(Files::Delete(cached_));
  }
}

TEST_F(CustomObjectTest, TheServersTexturesTakeThePlaceOfThoseInTheFile) {
  // The width shows where a texture came from: the picture in the model's file is 4 wide, the one
  // in the package 8 and this one 32.
  ASSERT_TRUE(
      Files::Write(OnServer("UserComponents/maker/") + Id + "/Paint-map.png", EncodePng(Picture(32, 32))));
  for (std::string fileType : {".fbx", "glb"}) {
    SCOPED_TRACE(fileType);
    Serve(Id, 6, fileType);
    Outcome opened = Open(Id);
    ASSERT_TRUE(opened.object.sceneObjectData) << opened.error;
    Material* material =
        opened.object.sceneObjectData->GetComponentInChildren<MeshRenderer>(true)->GetMaterial();
    // GLB models wait for the end of the loading.
    if (fileType == "glb") GltfManager::Instance().UpdateTextureSize();
    // Open has already returned when the picture arrives, so the material is asked for its texture
    // anew on each pass.
    EXPECT_TRUE(RunUntil([&] { return material->MainTexture()->Width() == 32; }));
    Restart();
    ASSERT_TRUE(Files::Delete(cached_));
  }
}

TEST_F(CustomObjectTest, AModelWithADamagedTextureOpensWithoutIt) {
  // Only the picture inside the model's file is damaged. The object must still open, with one
  // notice to the user.
  MokContent content = SampleContent(OnServer("UserComponents/maker/") + Id + ".mok", true);
  ASSERT_TRUE(CreateMokFile(content, 5));
  EXPECT_TRUE(Open(Id).object.sceneObjectData);
  ASSERT_EQ(notices_.shown.size(), 1u);
  EXPECT_TRUE(notices_.shown[0].starts_with("We noticed a problem with the texture on your box."));
}

TEST_F(CustomObjectTest, ClipsPlayByTheirPurpose) {
  // With only "default" in the list, "" and "animation_1" fade "Walk" in, but "Run", a clip's name
  // and not a purpose, starts "Walk" at once. Without a default the clip's name starts that clip.
  // A purpose with an empty clip stops the player, and an empty list leaves "Wait" playing.
  struct Case {
    std::vector<AnimationModel> list;
    std::string purpose, playing;
    float weight;  // 1: at once, 0: fading in
  };
  for (const Case& expected :
       {Case{{{"default", "Walk"}}, "", "Walk", 0}, Case{{{"default", "Walk"}}, "Run", "Walk", 1},
        Case{{{"a", "Walk"}, {"b", "Run"}}, "b", "Run", 0},
        Case{{{"a", "Walk"}, {"b", "Run"}}, "Run", "Run", 1},
        Case{{{"default", "Walk"}}, "animation_1", "Walk", 0}, Case{{{"a", ""}}, "a", "", 0},
        Case{{}, "a", "Wait", 1}}) {
    SCOPED_TRACE(expected.purpose + " of " + std::to_string(expected.list.size()));
    SceneObject& object = CreateObject("Object");
    AddClips(object, {expected.list}).PlayAnimation(expected.purpose, WrapMode::Loop, 2);
    auto& player = *object.GetComponentInChildren<ClipPlayer>();
    EXPECT_EQ(player.IsPlaying(), !expected.playing.empty());
    ClipPlayer::State* state = player.Find(expected.playing);
    // Where nothing should play there is no state to look at, and the check of IsPlaying above was
    // the whole test.
    if (!state) continue;
    EXPECT_TRUE(state->isEnabled);
    // No frame has run since PlayAnimation, so a clip that fades in still has the weight 0.
    EXPECT_EQ(state->weight, expected.weight);
  }
}

TEST_F(CustomObjectTest, PlayingStartsTheDefaultClipWhereNothingWasChosen) {
  using Controller = CustomComponentAnimationController;
  // `playing` is what runs after play mode begins. A purpose of "" counts as no choice, so "Walk"
  // starts. A clip that was chosen and has ended stays ended, hence the empty text for "once" and
  // "by a script".
  struct {
    const char* what;
    std::function<void(Controller& controller)> choose;
    const char* playing;
  } cases[] = {
      {"nothing", [](Controller&) {}, "Walk"},
      {"no purpose", [](Controller& made) { made.PlayAnimation("", WrapMode::Once, 1); }, "Walk"},
      {"again and again", [](Controller& made) { made.PlayAnimation("b", WrapMode::Loop, 1); }, "Run"},
      {"once", [](Controller& made) { made.PlayAnimation("b", WrapMode::Once, 1); }, ""},
      {"by a script", [](Controller& made) { made.Owner().SendMessage("PlayAnimation", std::string("b")); },
       ""},
  };
  for (auto& test : cases) {
    SceneObject& object = CreateObject("Object");
    // The entry "play" is there to show that entering play mode doesn't pick it: "Wait" is
    // expected in none of the cases.
    auto& controller = AddClips(object, {{{"default", "Walk"}, {"b", "Run"}, {"play", "Wait"}}});
    test.choose(controller);
    // The clips last 1 second, so 1.5 seconds end a single run while a loop goes on.
    app_.Run(1.5);  // what is played once is over
    // The event comes twice with the same value, and the second must not change what plays.
    for (int times : {1, 2}) {
      Raise(BuildModeEvents::PlayModeEvent(true));
      app_.Step(0.02f);
      std::string playing;
      for (auto& state : object.GetComponentInChildren<ClipPlayer>()->States()) {
        // The names are joined, so two clips enabled at once would give "WalkRun" or the like and
        // fail.
        if (state.isEnabled) playing += state.Name();
      }
      EXPECT_EQ(playing, test.playing) << test.what << ", time " << times;
    }
  }
}

}  // namespace

}  // namespace Mokura
