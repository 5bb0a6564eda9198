// What is selected: the operations of CreationManager that change it.
#include <algorithm>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/TransformEvents.h"
#include "core/project/NameUtility.h"
#include "editor/CreationManager.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Picking.h"
#include "scene_objects/PlacedObjectAt.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Editor {

using BuildModeEvents::CreationStateEvent;
using BuildModeEvents::ObjectSelectedEvent;

// --- What there is

bool CreationManager::IsSelected(const SceneObject& object) const {
  return AnchorObject() == &object || MSelectManager.Contains(object);
}

CreationManager::Objects CreationManager::Selection() const {
  // Without an anchor there is no selection, whatever the list holds.
  if (!AnchorObject()) return {};
  Objects objects = MSelectManager.GetSelectedObjects();
  objects.insert(objects.begin(), AnchorObject());
  return objects;
}

namespace {

// Treats a hidden object as not hit. It relies on each object found having a CreationInstance.
SceneObject* UnlessItFadesAway(SceneObject* object) {
  return object && object->GetComponent<CreationInstance>()->IsHidden ? nullptr : object;
}

}  // namespace

SceneObject* CreationManager::GetHitObject(const Ray& ray, uint32_t layers) {
  return UnlessItFadesAway(PlacedObjectAt(ray, {TouchRule::Mesh, layers}));
}

SceneObject* CreationManager::GetHitObject(const RendererHit& hit, uint32_t layers) {
  return UnlessItFadesAway(PlacedObjectOf(hit.renderer->Owner(), layers));
}

SceneObject* CreationManager::GetHitObject(const PhysicsHit& hit, uint32_t layers) {
  return UnlessItFadesAway(PlacedObjectOf(hit.collider->Owner(), layers));
}

SceneObject* CreationManager::FindObject(Vec2 point) const {
  if (!SelectionAllowed || !activeCamera_) return nullptr;
  return GetHitObject(activeCamera_->ScreenRay(point), ObjectLayer);
}

bool CreationManager::MayBeSelected(const SceneObject& object) const try {
  // An empty set allows everything, and then the name isn't examined. Otherwise a name from which
  // no id can be extracted throws, which counts as not allowed.
  return AllowedComponentNames.empty() ||
         AllowedComponentNames.contains(NameUtility::ExtractInventoryId(object.Name()));
} catch (const NameUtility::NameLimitException&) {
  return false;  // not from the library
}

bool CreationManager::IsInCurrentScene(const SceneObject& object) const {
  auto* placed = object.GetComponent<CreationInstance>();
  if (!placed || placed->IsHidden || !object.IsActive() || object.Tag() == "hidden") return false;
  auto& scenes = placed->SceneOwnerFileIds;
  return std::find(scenes.begin(), scenes.end(), CurrentFileId()) != scenes.end();
}

// --- The anchor

void CreationManager::SetAnchor(SceneObject* object) {
  // Listeners hear of real changes only; selecting the present anchor again raises nothing here.
  if (AnchorObject() == object) return;
  anchorObject_ = object;
  OnAnchorChanged.Raise(object);
}

// Makes an object the anchor. One that is already selected besides the anchor is deselected
// instead. The menu is closed first, even if the object is then refused.
void CreationManager::SelectAnchorObject(SceneObject& selectedObject) {
  Raise(MenuEvents::MenuCloseEvent{MenuIds::CreationMenu});
  if (!MayBeSelected(selectedObject)) return;
  if (MSelectManager.Contains(selectedObject)) return DeselectMultiSelectedObject(selectedObject);
  if (SceneObject* former = AnchorObject()) {
    // Choosing another anchor drops the whole group; choosing the same one again keeps it.
    if (former != &selectedObject) ResetMultiSelectedObjects();
    ResetHighlightObject(former);
    textManager_->SelectedText = nullptr;
  }
  SetAnchor(&selectedObject);
  HighlightObject(selectedObject);
  // An object caught by the marquee must not end the rectangle state while others are still to be
  // taken.
  if (state_ != CreationState::RectangleSelect) Raise(CreationStateEvent{CreationState::Transform});
  // Comes after SetAnchor, because the refresh measures from the current anchor.
  UpdateSelectedObject();
  AnnounceAnchor(selectedObject);
}

// Tells the rest of the editor what kind of object is the anchor; the first matching component
// decides. The manager concerned gets its selected item before the events go out, so listeners can
// already find it there.
void CreationManager::AnnounceAnchor(SceneObject& anchor) {
  if (auto* text = anchor.GetComponent<TextBase>()) {
    textManager_->SelectedText = text;
    Raise(ObjectSelectedEvent{CreationType::Text, &anchor});
    Raise(TransformEvents::EditTextEvent{text});
  } else if (auto* point = anchor.GetComponent<AnnotationPoint>()) {
    annotationManager_->SelectedPoint = point;
    Raise(ObjectSelectedEvent{CreationType::Annotation, &anchor});
  } else if (auto* video = anchor.GetComponent<YoutubeSimplifiedController>()) {
    videoManager_->selectedVideo = video;
    Raise(BuildModeEvents::EditVideoEvent{video});
    Raise(ObjectSelectedEvent{CreationType::Video, &anchor});
  } else if (auto* image = anchor.GetComponent<ImageObjectLoader>()) {
    imageManager_->selectedImage = image;
    Raise(ObjectSelectedEvent{CreationType::Image, &anchor});
    Raise(BuildModeEvents::EditImageEvent{image});
  } else {
    Raise(ObjectSelectedEvent{CreationType::Object, &anchor});
  }
}

// Needs at least one further object. It leaves the list before it becomes the anchor, so it isn't
// counted twice in the centre.
SceneObject& CreationManager::PromoteFirst() {
  SceneObject& first = *MSelectManager.GetSelectedObjects().front();
  MSelectManager.Remove(first);
  SetAnchor(&first);
  UpdateSelectedObject();
  return first;
}

void CreationManager::DeselectAnchorObject() {
  ResetHighlightObject(AnchorObject());
  bool hasFollower = !MSelectManager.GetSelectedObjects().empty();
  // If others are selected, the first of them takes over and the selection goes on; the anchor
  // becomes null only when nothing is left.
  hasFollower ? void(PromoteFirst()) : SetAnchor(nullptr);
  // The preview keeps its state, whatever is deselected during it.
  if (state_ == CreationState::Preview) return;
  Raise(CreationStateEvent{hasFollower ? CreationState::Transform : CreationState::Select});
}

// --- Further objects

void CreationManager::MultiSelectObject(SceneObject& selectedObject) {
  if (IsSelected(selectedObject)) {
    const bool isAnchor = AnchorObject() == &selectedObject;
    isAnchor ? DeselectAnchorObject() : DeselectMultiSelectedObject(selectedObject);
    // What is left alone counts by its kind again.
    if (AnchorObject() && MSelectManager.Count == 0) AnnounceAnchor(*AnchorObject());
    return;
  }
  if (!MayBeSelected(selectedObject)) return;
  // Several objects are announced as plain objects, even if the anchor is a text or an image.
  Raise(ObjectSelectedEvent{CreationType::Object, AnchorObject()});
  MSelectManager.Add(selectedObject);
  HighlightObject(selectedObject);
}

void CreationManager::DeselectMultiSelectedObject(SceneObject& selectedObject) {
  ResetHighlightObject(&selectedObject);
  MSelectManager.Remove(selectedObject);
}

void CreationManager::ResetMultiSelectedObjects() {
  // The highlights go first, while the list still tells whose they are.
  for (SceneObject* object : MSelectManager.GetSelectedObjects()) ResetHighlightObject(object);
  MSelectManager.Clear();
}

void CreationManager::DeselectAllObject() {
  EndPunches();
  // Has to precede DeselectAnchorObject, which would otherwise promote a further object instead of
  // ending the selection.
  ResetMultiSelectedObjects();
  DeselectAnchorObject();
  if (state_ != CreationState::Preview) state_ = CreationState::Select;
}

void CreationManager::SelectAllObject() {
  for (SceneObject* object : creationHolder->Children()) {
    // Selected objects are skipped, because MultiSelectObject would deselect them.
    if (!IsInCurrentScene(*object) || IsSelected(*object)) continue;
    AnchorObject() ? MultiSelectObject(*object) : SelectAnchorObject(*object);
  }
  if (AnchorObject() && state_ != CreationState::Preview) {
    Raise(CreationStateEvent{CreationState::Transform});
  }
}

void CreationManager::SelectMultiple(Vec2 tapPosition) {
  SceneObject* hit = FindObject(tapPosition);
  // A tap that hits nothing leaves the selection as it is.
  if (!hit) return;
  AnchorObject() ? SelectMultiple(hit) : SelectAnchorObject(*hit);
}

void CreationManager::SelectMultiple(SceneObject* targetObject) {
  if (AnchorObject() && targetObject) MultiSelectObject(*targetObject);
}

void CreationManager::RectangularObjectSelection(const SceneObject& objectHolder) {
  for (SceneObject* object : Marquee.SetUpInput(objectHolder)) {
    // The first object becomes the anchor if there is none, and the rest join it.
    // MultiSelectObject toggles, so an object that was selected before the drag is deselected.
    AnchorObject() ? MultiSelectObject(*object) : SelectAnchorObject(*object);
  }
}

void CreationManager::UpdateSelectedObject() { MSelectManager.RefreshInitialProperties(AnchorObject()); }

// --- Looks

void CreationManager::HighlightObject(SceneObject& selectedObject) {
  // The same test guards ResetHighlightObject, so showing and removing apply to the same objects.
  if (!SelectionHighlight::Suits(selectedObject)) return;
  // The materials of a fade don't last: what is selected is there at once.
  auto* placed = selectedObject.GetComponent<CreationInstance>();
  if (placed && placed->IsTweening()) placed->FadeTo(1, -1);
  highlight_.Show(selectedObject, *highlightMaterial);
}

void CreationManager::ResetHighlightObject(SceneObject* unselectedObject) {
  // Null is accepted, so DeselectAnchorObject can be called without an anchor.
  if (unselectedObject && SelectionHighlight::Suits(*unselectedObject)) highlight_.Remove(*unselectedObject);
}

}  // namespace Mokura::Editor
