/*
 * Swaps the materials of an object's renderers for highlighted copies and keeps both lists per
 * renderer, so that the swap can be undone. Showing, removing and asking collect the renderers
 * through one filter and so agree on which ones count. An entry in the map is what marks a
 * renderer as highlighted.
 */
#include "editor/selection/SelectionHighlight.h"

#include <algorithm>

#include "engine/render/LineRenderer.h"
#include "scene_objects/annotations/AnnotationPoint.h"
#include "scene_objects/images/ImageObjectLoader.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura::Editor {

namespace {

std::vector<Renderer*> RenderersOf(const SceneObject& object) {
  auto renderers = object.GetComponentsInChildren<Renderer>(true);
  std::erase_if(renderers, [](Renderer* renderer) {
    return dynamic_cast<LineRenderer*>(renderer) ||
           renderer->Owner().Name().find("<NO HIGHLIGHT>") != std::string::npos;
  });
  return renderers;
}

MaterialPtr Highlighted(const MaterialPtr& own, const Material& highlight) {
  // An empty slot stays empty, so that the shown list keeps the length and order of the own one.
  if (!own) return own;
  auto shown = std::make_shared<Material>(highlight);
  // Works on a fresh copy, so neither the shared highlight nor the object's own material is
  // changed.
  shown->CopyPropertiesFrom(*own);
  shown->enableInstancing = true;
  shown->name = own->name;
  return shown;
}

}  // namespace

bool SelectionHighlight::Suits(const SceneObject& object) {
  return !object.GetComponent<TextBase>() && !object.GetComponent<AnnotationPoint>() &&
         !object.GetComponent<YoutubeSimplifiedController>() && !object.GetComponent<ImageObjectLoader>();
}

void SelectionHighlight::Show(SceneObject& object, const Material& highlight) {
  // Entries whose renderer is gone are dropped here, as Remove can no longer reach them through an
  // object.
  std::erase_if(highlighted_, [](const auto& entry) { return !entry.first; });
  for (Renderer* renderer : RenderersOf(object)) {
    auto [entry, isNew] = highlighted_.try_emplace(*renderer);
    // A second Show must not record again: it would store the highlighted copies as the own
    // materials, and Remove would bring those back.
    if (!isNew) continue;
    Materials& materials = entry->second;
    materials.own = renderer->materials;
    for (const MaterialPtr& own : materials.own) materials.shown.push_back(Highlighted(own, highlight));
    renderer->materials = materials.shown;
  }
}

// Materials that the object was given in the meantime stay.
void SelectionHighlight::Remove(SceneObject& object) {
  for (Renderer* renderer : RenderersOf(object)) {
    auto entry = highlighted_.find(*renderer);
    if (entry == highlighted_.end()) continue;
    const Materials& materials = entry->second;
    // The renderer's list may have changed its length since Show. If 3 materials were shown and 2
    // are left, slots 0 and 1 are compared, and each is given back only if it still holds the very
    // copy put there.
    for (size_t i = 0; i < std::min(renderer->materials.size(), materials.shown.size()); ++i) {
      if (renderer->materials[i] == materials.shown[i]) renderer->materials[i] = materials.own[i];
    }
    highlighted_.erase(entry);
  }
}

bool SelectionHighlight::IsShownOn(const SceneObject& object) const {
  auto renderers = RenderersOf(object);
  return std::any_of(renderers.begin(), renderers.end(),
                     [&](Renderer* renderer) { return highlighted_.contains(*renderer); });
}

}  // namespace Mokura::Editor
