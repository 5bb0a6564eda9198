#pragma once
#include <optional>
#include <string>

#include "core/Engine.h"
#include "engine/input/Input.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Camera.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"

// What the tools of the bench hear of mouse and keys. The bench's own controls come first, and the ground is
// nothing to work on.
namespace Mokura::DevTools {

inline constexpr uint32_t workLayers = Layer::All & ~Layer::Mask(Layer::Ground) & ~Layer::Mask(Layer::Tools);

Ray MouseRay(App& app);
// Where the mouse button was let go in this frame, outside of all controls.
std::optional<Ray> ClickRay(App& app, MouseButton button);
// The nearest block below it, as it is drawn.
std::optional<RendererHit> PickBlock(const Ray& ray);

bool IsHeld(App& app, const std::string& key);
bool IsPressed(App& app, const std::string& key);

// W and S turn the object about its own upright axis, D and A about its z axis; degrees a frame.
void TurnByKeys(SceneObject& object, float step);

}  // namespace Mokura::DevTools
