/*
 * Shows six kinds of scene object in two scenes and checks what ends up in the scenes' records.
 * The fixture fills the records first and then has SixManagers build live objects from them, so a
 * test starts with both scenes loaded. Tests change scenes, let time pass and raise the event that
 * ends a move, then compare the records as text with a copy taken before.
 */
#include "engine/data/Json.h"
#include "engine/data/Record.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/SixManagers.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

// As the first base of SixKinds this is built before PlacedWorld and destroyed after it, so the
// temporary home outlasts the world that runs in it.
struct Home {
  TemporaryHome home;
};

// Two scenes that hold one object of each kind, with a value in every field.
class SixKinds : Home, public PlacedWorld {
 protected:
  SixKinds() {
    RegisterSceneObjectTemplates(app);
    SceneObject& eye = app.CreateObject("camera");
    eye.AddComponent<Camera>();
    eye.SetTag("MainCamera");
    eye.SetPosition({3, 2, -5});
    for (int number : {1, 2}) Fill(*Scene(number)->SceneData, number);
    SixManagers managers(app);
    for (int number : {1, 2}) managers.Load(Scene(number));
  }

  template <class Record>
  std::shared_ptr<Record> Common(const std::string& uid, int scene) {
    // Both scenes use the same uid for a kind, so twelve records give six objects with two poses
    // each. The scene's number becomes the x position, which the tests look for.
    auto record = NewRecord<Record>(uid, scene == 1 ? "1" : "2");
    record->scripts = {"script of " + uid};
    record->rotation = {"0", "90", "0"};
    return record;
  }
  void Fill(GameSaveManager& data, int scene) {
    auto image = Common<ImageObjectData>("image", scene);
    image->imageURL = "http://127.0.0.1:1/picture.png";
    image->imgHash = "hash";
    image->facingCamera = true;
    data.SetImageData(image);
    auto text = Common<WorldTextData>("text", scene);
    text->text = "Hello";
    text->bevel = 0.25f;
    text->extrude = scene * 0.5f;
    text->color = scene == 1 ? "FF8000" : "0080FF";
    text->font = "Some-Font";
    text->version = 2;
    data.SetTextData(text);
    auto annotation = Common<AnnotationData>("annotation", scene);
    annotation->label = "7";
    annotation->text = "What it is";
    annotation->nativeColor = {0, 1, 0, 1};
    annotation->textColor = "#112233";
    annotation->color = "#445566";
    annotation->type = "line";
    annotation->direction = 45;
    annotation->title = "Title";
    // No object here has the uid "nothing", so this pin has no bone to follow, yet it must be
    // saved unchanged.
    annotation->target = {"nothing", "bone", {1, 2, 3}};
    data.SetAnnotationData(annotation);
    auto video = Common<VideoObjectData>("video", scene);
    video->videoURL = "http://127.0.0.1:1/video.mp4";
    video->loop = video->greenScreen = true;
    video->sensGreenScreen = 0.5f;
    data.SetVideoData(video);
    auto sound = Common<AudioObjectData>("sound", scene);
    sound->audioURL = "http://127.0.0.1:1/sound.ogg";
    sound->loop = true;
    sound->volume = 40;
    sound->delay = 2;
    data.SetAudioData(sound);
    auto object = Common<Object3DData>("object", scene);
    object->nameObject = "12_architectural_02_column";
    object->materialNameObject = "brick";
    object->animation = {"walk", "Clamp"};
    data.SetObject3DData(object);
  }
  std::string Json(int scene) {
    return Engine::Json::Parse(ToJson(*Scene(scene)->SceneData))->WriteIndented();
  }
};

}  // namespace

TEST_F(SixKinds, KeepEveryFieldWhenTheyAreSavedAgain) {
  std::string first = Json(1), second = Json(2);
  app.Run(2);
  for (int number : {1, 2, 1}) {
    GoTo(number);
    app.Run(0.2);
    Raise(TransformEvents::TransformMoveFinishEvent());
    app.Run(2);
    for (auto* object : SceneObjectCreationExtension::GetCreationInstances()) {
      // 3 - number is the scene that isn't showing: 1 gives 2 and 2 gives 1. Its pose must not get
      // into the current scene's records, which are written next.
      object->PoseFor(Scene(3 - number)).End();
    }
    SceneObjectCreationExtension::UpdateCurrentSceneData(*model);
  }
  EXPECT_EQ(Json(1), first);
  EXPECT_EQ(Json(2), second);
}

TEST_F(SixKinds, PicturesVideosAndTextsFadeIntoAScene) {
  // The fixture puts nothing in scene 3, so the objects have to appear anew in scene 1.
  GoTo(3);
  app.Run(0.5);
  GoTo(1);
  // Opacity is near 0.5 after half a second and near 1 after a whole one, while x is 1 at the
  // first look already.
  for (float opacity : {0.5f, 1.0f}) {
    app.Run(0.5);
    for (const char* name : {"Img_000", "Text_001", "VidObj003"}) {
      SceneObject* object = app.FindObject(name);
      ASSERT_TRUE(object) << name;
      EXPECT_EQ(object->LocalPosition().x, 1) << "at once";
      auto* renderer = object->GetComponentInChildren<Renderer>();
      ASSERT_TRUE(renderer) << name;
      EXPECT_NEAR(renderer->GetMaterial()->GetColor().a, opacity, 0.1f) << name;
    }
  }
}

TEST_F(SixKinds, ChangeOnlyWhatTheUserChanges) {
  auto replaceAll = [](std::string text, const std::string& from, const std::string& to) {
    // Stepping over the inserted text keeps the search from matching inside its own replacement.
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size()) {
      text.replace(at, from.size(), to);
    }
    return text;
  };
  std::string hidden = replaceAll(Json(1), "\"hidden\": false", "\"hidden\": true");
  // The annotation's target offset has x 1, so this changes positions and leaves the offset alone.
  std::string moved = replaceAll(Json(2), "\"x\": \"2\"", "\"x\": \"5\"");
  auto objects = SceneObjectCreationExtension::GetCreationInstances();
  ASSERT_EQ(objects.size(), 6u);
  GoTo(1);
  app.Run(2);
  for (auto* object : objects) object->SetHidden(true, true);
  GoTo(2);
  app.Run(2);
  for (auto* object : objects) object->Owner().SetLocalPosition({5, 0, 0});
  Raise(TransformEvents::TransformMoveFinishEvent());
  EXPECT_EQ(Json(1), hidden);
  EXPECT_EQ(Json(2), moved);
}

}  // namespace Mokura
