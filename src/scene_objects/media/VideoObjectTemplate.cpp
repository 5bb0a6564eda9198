/*
 * Builds the template of a video object by hand. The root carries what concerns the whole video:
 * controller, collider and fader. Below it a holder, turned half round, contains the player, the
 * screen with its two pictures, and the marks. The references that the controller and VideoState
 * need are set here as the parts come into being, so a part has to exist before it is handed on.
 */
#include "scene_objects/media/VideoObjectTemplate.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "scene_objects/LoadingMark.h"
#include "scene_objects/ResourcePicture.h"
#include "scene_objects/instances/ObjectFader.h"
#include "scene_objects/media/VideoState.h"

namespace Mokura {

namespace {

MeshRenderer& AddPicture(SceneObject& parent, const char* name, TexturePtr texture) {
  auto& picture = CreateObject(name, &parent).AddComponent<MeshRenderer>();
  picture.mesh = Shapes::Quad();
  picture.castsShadows = false;
  picture.SetMaterial(std::make_shared<Material>("Unlit/Transparent", name));
  picture.GetMaterial()->SetMainTexture(std::move(texture));
  return picture;
}

// In front of the middle of the picture.
SceneObject& AddMark(SceneObject& parent, const char* name, const std::string& picture) {
  SceneObject& mark = AddPicture(parent, name, LoadResourcePicture(picture)).Owner();
  // The holder is turned by 180 degrees about y, so -0.01 here lies at +0.01 seen from the root,
  // on the viewer's side of the picture.
  mark.SetLocalPosition({0, 0, -0.01f});
  mark.SetLocalScale(Vec3(0.16f));
  mark.SetActive(false);
  return mark;
}

}  // namespace

void BuildVideoObject(SceneObject& root) {
  root.SetLocalScale(Vec3(3));  // new ones; as much as new pictures
  root.AddComponent<ObjectFader>();
  auto& video = root.AddComponent<YoutubeSimplifiedController>();
  auto& collider = root.AddComponent<BoxCollider>();
  // Matches the screen as first built: 9 * 1/9 = 1 wide and 9 * 9/16 * 1/9 = 0.5625 high.
  // ChangeAspectRatio later replaces both but keeps the depth.
  collider.size = {1, 9 / 16.0f, 0.02f};
  video.boxCollider = collider;

  SceneObject& looks = CreateObject("VideoHolder", &root);
  looks.SetLocalEulerAngles({0, 180, 0});  // videos are seen from +z
  SceneObject& player = CreateObject("VideoPlayer", &looks);
  player.AddComponent<AudioSource>();
  video.videoPlayer = player.AddComponent<VideoPlayer>();
  auto& state = player.AddComponent<VideoState>();
  state.parentCollider = collider;
  state.youtubeSimplified = video;
  state.vp = video.videoPlayer;

  SceneObject& screen = CreateObject("Screen", &looks);
  // The surface below is measured in units of 9, and this scale brings its longer side back to 1.
  // ChangeAspectRatio reads it from here to size the collider.
  screen.SetLocalScale(Vec3(1 / 9.0f));
  SceneObject& surface = CreateObject("VideoRender", &screen);
  surface.SetLocalScale({9, 9 * 9 / 16.0f, 9});
  video.renderVideoObject = surface;
  // Has no texture yet, so ShowMarks keeps its renderer off and shows the placeholder instead.
  video.targetRender = AddPicture(surface, "Picture", nullptr);
  video.placeholder = AddPicture(surface, "Placeholder", LoadResourcePicture("video-placeholder")).Owner();

  video.playBtn = AddMark(looks, "PlayButton", "video-play");
  video.errorMark = AddMark(looks, "Error", "warning-sign");
  SceneObject& loading = LoadingMark::AddTo(looks, 0.3f);
  // Twice as far forward as the other marks, so that it isn't hidden by them.
  loading.SetLocalPosition({0, 0, -0.02f});
  video.loadingContent = loading;
}

}  // namespace Mokura
