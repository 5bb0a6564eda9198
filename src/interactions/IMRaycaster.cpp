#include "interactions/IMRaycaster.h"

#include "core/events/EventManager.h"
#include "core/events/InteractionEvents.h"
#include "engine/input/Input.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"

namespace Mokura::CustomInteraction {

namespace {

// Where the user has pressed in this frame.
std::optional<Vec2> PressedPoint(const Input& input) {
  if (input.WasMouseButtonPressed(MouseButton::Left)) return input.MousePosition();
  auto& touches = input.Touches();
  if (!touches.empty() && touches[0].phase == TouchPhase::Began) return touches[0].position;
  return std::nullopt;
}

}  // namespace

SceneObject* IMRaycaster::GetHitObject(SceneObject& hit, uint32_t layers) {
  SceneObject* object = &hit;
  for (int level = 0; object && level < 20; ++level, object = object->Parent()) {
    if (!object->GetComponent<BuildMode::CreationInstance>()) continue;
    bool isTapped = object->Tag() != "hidden" && (layers & Layer::Mask(object->GetLayer()));
    return isTapped ? object : nullptr;
  }
  return nullptr;
}

void IMRaycaster::OnFirstFrame() {
  if (!targetCamera) targetCamera = Camera::Main(GetApp());
  Qvx::Events::EventManager::Instance().AddListener(*this, &IMRaycaster::OnViewCameraChanged);
}

void IMRaycaster::OnUpdate() {
  auto point = PressedPoint(GetApp().Service<Input>());
  if (!point || !targetCamera) return;
  auto hit = PickRenderer(targetCamera->ScreenRay(*point));
  SceneObject* object = hit ? GetHitObject(hit->renderer->Owner(), objectLayers) : nullptr;
  if (!object) return;
  Ref<SceneObject> tapped = object;
  interactionMachine->OnTap(object);
  if (tapped) Qvx::Events::EventManager::Instance().Raise(IMRaycasterEvents::TapEvent(*tapped));
}

}  // namespace Mokura::CustomInteraction
