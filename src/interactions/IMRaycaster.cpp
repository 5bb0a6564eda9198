/*
 * Remembers what lies under the finger when a tap begins and acts on it when the tap ends. Press
 * fills pressed_ and reactions_ from one camera ray; TapPressed then runs the reactions, tells the
 * program and raises the TapEvent last.
 */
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
    if (gesture.State() == GestureState::Began) Press(gesture.StartFocus());
    if (gesture.State() == GestureState::Ended) TapPressed();
  });
}

void IMRaycaster::Press(Vec2 point) {
  pressed_ = nullptr;
  reactions_ = {};
  if (!targetCamera) return;
  Ray ray = targetCamera->ScreenRay(point);
  // What may not be tapped hides what lies behind it.
  SceneObject* object = PlacedObjectAt(ray, {});
  // While the editor is editing, reactions_ stays empty and a tap sets off nothing by itself.
  if (!editor_ || !editor_->IsEditing()) reactions_ = TapReactions::At(ray);
  if (!object) object = reactions_.object.Get();  // right beside it
  if (object && (objectLayers & Layer::Mask(object->GetLayer()))) pressed_ = object;
}

void IMRaycaster::TapPressed() {
  // What runs below may destroy the object, so tapped is tested anew before each use.
  Ref<SceneObject> tapped = pressed_;
  if (!tapped && annotations_ && annotations_->IsShowingAnnotation) annotations_->HideViewAnnotation();
  reactions_.Run();
  if (tapped) interactionMachine->OnTap(tapped.Get());
  if (tapped) Raise(TapEvent(*tapped));
}

}  // namespace Mokura::Interactions
