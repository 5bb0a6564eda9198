/*
 * Sets up an app with an OpenGL device on a headless context and a main camera, for tests that
 * look at real pixels. A test adds lights and painted meshes, aims the camera with Look, then
 * calls Draw, which advances one frame and returns the screen.
 */
#pragma once
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/OpenGl.h"

namespace Engine {

// A small scene that draws without a display.
class Stage {
 public:
  Stage(int width, int height, const std::string& shaders) {
    auto made = HeadlessContext::Create();
    if (!made) throw std::runtime_error(made.Error());
    context = *made;
    app.Service<Screen>().Set(width, height, 96);
    // The callback holds its own share of the context, so the context lives as long as the device
    // can call it.
    app.Service<Graphics>().UseDevice(
        OpenGlDevice::Create(shaders, [context = context] { context->MakeCurrent(); }));
    camera = &app.CreateObject("Camera").AddComponent<Camera>();
    camera->Owner().SetTag("MainCamera");
  }

  Light& AddSun(Vec3 eulerAngles = {50, -30, 0}) {
    auto& sun = app.CreateObject("Sun").AddComponent<Light>();
    sun.Owner().SetEulerAngles(eulerAngles);
    return sun;
  }
  MeshRenderer& Add(MeshPtr mesh, MaterialPtr material, Vec3 position = Zero, Vec3 scale = One) {
    // The name is read here, before the mesh is moved from on the next line.
    auto& renderer = app.CreateObject(mesh->name).AddComponent<MeshRenderer>();
    renderer.mesh = std::move(mesh);
    renderer.SetMaterial(std::move(material));
    renderer.Owner().SetPosition(position);
    renderer.Owner().SetLocalScale(scale);
    return renderer;
  }
  void Look(Vec3 from, Vec3 at) {
    // Position comes first, because LookAt turns the camera from where it stands.
    camera->Owner().SetPosition(from);
    camera->Owner().LookAt(at);
  }
  Picture Draw() {
    app.Step(1.0f / 60);
    return app.Service<Graphics>().ReadScreen();
  }

  // Declared before app and therefore destroyed after it, so a context still exists while the app
  // tears down.
  std::shared_ptr<HeadlessContext> context;
  App app;
  Camera* camera;
};

// Makes a new material per call, so changing one leaves others alone.
inline MaterialPtr Painted(Color color, float smoothness = 0.5f, float metallic = 0,
                           const char* shader = "Standard") {
  auto material = std::make_shared<Material>(shader);
  material->SetColor(color);
  material->SetFloat("_Glossiness", smoothness);
  material->SetFloat("_Metallic", metallic);
  return material;
}

}  // namespace Engine
