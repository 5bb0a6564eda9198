#include "interactions/IMRaycaster.h"

#include "core/events/EventManager.h"
#include "core/events/InteractionEvents.h"
#include "engine/input/GestureHost.h"
#include "engine/scene/App.h"
#include "interactions/ObjectTap.h"
#include "scene_objects/PlacedObjectAt.h"

namespace Mokura::Interactions {

void IMRaycaster::OnFirstFrame() {
  if (!targetCamera) targetCamera = Camera::Main(GetApp());
  Listen(*this, &IMRaycaster::OnViewCameraChanged);
  auto tap = GetApp().Service<GestureHost>().Add<ObjectTap>(*this);
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    if (gesture.State() == GestureState::Began) pressed_ = FindObject(gesture.StartFocus());
    if (gesture.State() == GestureState::Ended) TapPressed();
  });
}

SceneObject* IMRaycaster::FindObject(Vec2 point) const {
  // What may not be tapped hides what lies behind it.
  SceneObject* object = targetCamera ? PlacedObjectAt(targetCamera->ScreenRay(point), {}) : nullptr;
  return object && (objectLayers & Layer::Mask(object->GetLayer())) ? object : nullptr;
}

void IMRaycaster::TapPressed() {
  Ref<SceneObject> tapped = pressed_;
  if (!tapped) return;
  interactionMachine->OnTap(tapped.Get());
  if (tapped) Raise(TapEvent(*tapped));
}

}  // namespace Mokura::Interactions
