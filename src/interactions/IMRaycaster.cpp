#include "interactions/IMRaycaster.h"

#include <cmath>

#include "core/events/EventManager.h"
#include "core/events/InteractionEvents.h"
#include "engine/input/GestureHost.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

SceneObject* IMRaycaster::GetHitObject(SceneObject& hit, uint32_t layers) {
  SceneObject* object = &hit;
  for (int level = 0; object && level < 20; ++level, object = object->Parent()) {
    if (!object->GetComponent<CreationInstance>()) continue;
    bool isTapped = object->Tag() != "hidden" && (layers & Layer::Mask(object->GetLayer()));
    return isTapped ? object : nullptr;
  }
  return nullptr;
}

void IMRaycaster::OnFirstFrame() {
  if (!targetCamera) targetCamera = Camera::Main(GetApp());
  Listen(*this, &IMRaycaster::OnViewCameraChanged);
  auto tap = GetApp().Service<GestureHost>().Add<TapGesture>(*this);
  tap->reportsBegan = true;
  tap->longestPress = INFINITY;
  tap->tolerance = PanGesture().threshold;  // what moves farther turns the view
  tap->RunWithAll();
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    // What counts is the object that was under the finger at first: it may move away meanwhile.
    if (gesture.State() == GestureState::Began) pressed_ = FindObject(gesture.StartFocus());
    if (gesture.State() == GestureState::Ended) TapPressed();
  });
}

SceneObject* IMRaycaster::FindObject(Vec2 point) const {
  auto hit = targetCamera ? PickRenderer(targetCamera->ScreenRay(point)) : std::nullopt;
  return hit ? GetHitObject(hit->renderer->Owner(), objectLayers) : nullptr;
}

void IMRaycaster::TapPressed() {
  Ref<SceneObject> tapped = pressed_;
  if (!tapped) return;
  interactionMachine->OnTap(tapped.Get());
  if (tapped) Raise(TapEvent(*tapped));
}

}  // namespace Mokura::Interactions
