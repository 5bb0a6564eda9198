/*
 * Renders toys and text without a window and hands the result back as a picture. The constructor
 * gives its own app a screen size and an OpenGL device on a headless context. Show and ShowText
 * then put objects before the camera, Pose fixes one moment of a clip, and Draw runs a single
 * frame and reads it.
 */
#include "Studio.h"

#include <stdexcept>

#include "engine/animation/ClipPlayer.h"
#include "engine/device/Screen.h"
#include "engine/models/ModelBuilder.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextMesh.h"

using namespace Engine;

namespace Mokura {

// The members app_, camera and light are declared in that order, so the app already exists when
// CreateObject runs here.
Studio::Studio(const std::string& resources, int width, int height)
    : camera(CreateObject("Camera").AddComponent<Camera>()), light(CreateObject("Light")) {
  auto context = HeadlessContext::Create();
  if (!context) throw std::runtime_error(context.Error());
  context_ = *context;
  Fonts::AddFolder(resources + "/fonts");
  app_.Service<Screen>().Set(width, height, 96);
  // The callback holds its own share of the context, which therefore lives as long as the callback
  // does.
  app_.Service<Graphics>().UseDevice(
      OpenGlDevice::Create(resources + "/shaders", [context = context_] { context->MakeCurrent(); }));
  camera.clearMode = ClearMode::Color;
  light.AddComponent<Light>();
  light.SetEulerAngles({45, 210, 0});
}

SceneObject& Studio::Show(const ToyModel& toy) {
  SceneObject& object = BuildModel(toy.Finish());
  if (auto* player = object.GetComponent<ClipPlayer>()) player->playAutomatically = false;
  return object;
}

SceneObject& Studio::ShowText(const std::string& text, float depth, MaterialPtr material) {
  auto& letters = CreateObject(text).AddComponent<MeshRenderer>();
  letters.mesh = MakeTextMesh(text, {.font = "Bangers-Regular", .depth = depth});
  letters.SetMaterial(std::move(material));
  return letters.Owner();
}

// The toy must have a ClipPlayer that knows the clip, as neither is checked.
void Studio::Pose(SceneObject& toy, const std::string& clip, float time) {
  auto* player = toy.GetComponent<ClipPlayer>();
  player->wrapMode = WrapMode::Loop;
  player->Play(clip);
  player->Find(clip)->time = time;
}

Picture Studio::Draw() {
  // A step of zero seconds draws a frame without moving the clips on from their posed time.
  app_.Step(0);
  return app_.Service<Graphics>().ReadScreen();
}

}  // namespace Mokura
