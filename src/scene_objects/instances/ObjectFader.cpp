/*
 * Swaps the materials of an object's renderers for transparent copies, moves their opacity with
 * one tween and puts the object's own materials back at 0 or 1. `FadeTo` drives this: it calls
 * `SetMaterialsToFade` where needed, notes where each renderer and canvas starts, then steps
 * `SetOpacity` and ends in `Finish`. After a fade to 0 the owner lists are empty again, and
 * `hasVanished_` remembers that the next fade starts at 0. ObjectFaderValidator separately keeps a
 * list of 3D object records that shrinks as scenes show them.
 */
#include "scene_objects/instances/ObjectFader.h"

#include <algorithm>

#include "engine/render/LineRenderer.h"
#include "engine/render/ShaderTable.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

MaterialPtr MakeFadeMaterial(const Material* original) {
  // Shared patterns; each call hands out a copy, since opacity is set per material.
  static const Material fadeMaterial("Mokura/Fade", "FadeMat");
  static const Material unlitFadeMaterial("Unlit/Transparent", "FadeMat");
  bool isLit = !original || original->Info().IsLit();
  // Videos keep their green screen, and markers their place in front.
  bool isFading = !isLit && original->Info().renderQueue >= Queue::Transparent;
  if (isFading && original->HasProperty("_Color")) return std::make_shared<Material>(*original);
  auto copy = std::make_shared<Material>(isLit ? fadeMaterial : unlitFadeMaterial);
  if (!original) return copy;
  if (original->HasProperty("_Color")) copy->SetColor(original->GetColor());
  // The fade material takes these values under other names: `_EmissionColor` goes to `_Emission`
  // and `_Metallic` to `_Shininess`.
  if (isLit && original->HasProperty("_EmissionColor")) {
    copy->SetColor("_Emission", original->GetColor("_EmissionColor"));
  }
  if (isLit && original->HasProperty("_Metallic")) {
    copy->SetFloat("_Shininess", original->GetFloat("_Metallic"));
  }
  if (original->HasProperty("_MainTex")) {
    copy->SetMainTexture(original->MainTexture());
    copy->SetTextureScale("_MainTex", original->GetTextureScale("_MainTex"));
    copy->SetTextureOffset("_MainTex", original->GetTextureOffset("_MainTex"));
    copy->SetFloat("baseColorTurn", original->GetFloat("baseColorTurn"));
  }
  return copy;
}

float OpacityOf(const Material* material) {
  return material && material->HasProperty("_Color") ? material->GetColor().a : 0;
}

}  // namespace

// `PreviousMaterials` must be set before. Empty slots get a copy too, so an index means the same
// slot in both lists, as `Restore` needs.
void ObjectFader::MaterialOwner::CreateFadeMaterials() {
  FadeMaterials.clear();
  for (auto& material : PreviousMaterials) FadeMaterials.push_back(MakeFadeMaterial(material.get()));
  MRenderer->materials = FadeMaterials;
}

void ObjectFader::MaterialOwner::SetOpacity(float opacity) {
  CurrentOpacity = opacity;
  for (auto& material : FadeMaterials) {
    Color color = material->GetColor();
    color.a = opacity;
    material->SetColor(color);
  }
}

// Materials that the object was given in the meantime stay.
void ObjectFader::MaterialOwner::Restore() {
  if (!MRenderer) return;
  auto& shown = MRenderer->materials;
  for (size_t i = 0; i < std::min(shown.size(), FadeMaterials.size()); ++i) {
    if (shown[i] == FadeMaterials[i]) shown[i] = PreviousMaterials[i];
  }
}

void ObjectFader::FadeTo(float alpha, float duration, float delay, Ease ease,
                         std::function<void()> onComplete) {
  fade_.Kill();
  auto finish = [this, alpha, onComplete] {
    // Comes first, so that `onComplete` finds flags and materials settled.
    Finish(alpha);
    if (onComplete) onComplete();
  };
  // What is there already, or will be before anybody sees the way, needs no other materials.
  bool isThere = alpha >= 1 ? !hasVanished_ : alpha == 0 && hasVanished_;
  // Going to 0.5 is no jump even at length -1, because the copies have to stay to show it.
  bool isJump = duration <= 0 && delay <= 0 && (alpha >= 1 || alpha == 0);
  if (!isJump && !(isThere && materialOwners.empty())) SetMaterialsToFade();
  // A fade that cuts off another goes on from its opacity: stopped at 0.4 and sent to 1, it is at
  // 0.7 when progress is 0.5.
  for (MaterialOwner& owner : materialOwners) owner.startOpacity = owner.CurrentOpacity;
  for (CanvasOwner& owner : canvasOwners) owner.startOpacity = owner.group ? owner.group->alpha : 0;

  if (duration < 0) {
    SetOpacity(alpha, 1);
    return finish();
  }
  fade_ = Tween::Between(*this, 0.0f, 1.0f, duration,
                         [this, alpha](float progress) { SetOpacity(alpha, progress); })
              .SetDelay(delay)
              .SetEase(ease)
              .OnComplete(finish);
}

void ObjectFader::SetOpacity(float alpha, float progress) {
  for (MaterialOwner& owner : materialOwners) {
    owner.SetOpacity(owner.startOpacity + (alpha - owner.startOpacity) * progress);
  }
  for (CanvasOwner& owner : canvasOwners) {
    if (owner.group) owner.group->alpha = owner.startOpacity + (alpha - owner.startOpacity) * progress;
  }
}

void ObjectFader::Finish(float alpha) {
  // In between, as at 0.5, the copies stay on.
  if (alpha >= 1 || alpha == 0) RestoreMaterials();
  hasVanished_ = alpha == 0;
  isFaded = alpha < 1;
}

void ObjectFader::SetMaterialsToFade() {
  // A second run would take the copies for the object's own materials.
  if (!materialOwners.empty() || !canvasOwners.empty()) return;
  for (Renderer* renderer : Owner().GetComponentsInChildren<Renderer>()) {
    if (renderer->Owner().Name() == "AdditionalMesh" || dynamic_cast<LineRenderer*>(renderer)) continue;
    MaterialOwner owner{.MRenderer = renderer, .PreviousMaterials = renderer->materials};
    owner.CreateFadeMaterials();
    owner.SetOpacity(hasVanished_ ? 0 : OpacityOf(renderer->GetMaterial()));
    materialOwners.push_back(std::move(owner));
  }
  for (Canvas* canvas : Owner().GetComponentsInChildren<Canvas>()) {
    auto& group = canvas->Owner().GetOrAddComponent<CanvasGroup>();
    // The group may stand at 1 although the object counts as vanished, because `RestoreMaterials`
    // resets it.
    if (hasVanished_) group.alpha = 0;
    canvasOwners.push_back({group});
  }
}

void ObjectFader::RestoreMaterials() {
  for (MaterialOwner& owner : materialOwners) owner.Restore();
  for (CanvasOwner& owner : canvasOwners) {
    if (owner.group) owner.group->alpha = 1;
  }
  materialOwners.clear();
  canvasOwners.clear();
}

void ObjectFader::ReassignFadeMaterial() {
  for (MaterialOwner& owner : materialOwners) {
    if (!owner.MRenderer) continue;
    // Must come before the materials are read, or the old copies would be taken for the object's
    // own; slots given new materials keep them.
    owner.Restore();
    owner.PreviousMaterials = owner.MRenderer->materials;
    owner.CreateFadeMaterials();
    owner.SetOpacity(owner.CurrentOpacity);
  }
}

Ref<ObjectFaderValidator> ObjectFaderValidator::instance;

ObjectFaderValidator& ObjectFaderValidator::Instance() {
  // `OnComponentCreated` sets `instance` while the component is added, which the return below
  // relies on.
  if (!instance) CreateObject("ObjectFaderValidator").AddComponent<ObjectFaderValidator>();
  return *instance;
}

void ObjectFaderValidator::OnComponentCreated() {
  if (instance) return Destroy(Owner());
  instance = *this;
  GetApp().KeepAcrossScenes(Owner());
}

void ObjectFaderValidator::AddToList(Object3DList data3DList, int /*sceneId*/) {
  auto isEmpty = [](const Object3DList& list) { return !list || list->empty(); };
  if (isEmpty(prevActiveObject) && isEmpty(availableObjectToFade)) {
    availableObjectToFade = std::move(data3DList);
    return;
  }
  auto remaining = std::make_shared<RecordList<Object3DData>>();
  // With {A, B, C} available and {B, D} shown, {A, C} remains and D isn't added. Only when both
  // lists are empty does a new list start over.
  if (availableObjectToFade) {
    for (auto& record : *availableObjectToFade) {
      if (!data3DList || data3DList->Find(record->uid) != record) remaining->push_back(record);
    }
  }
  prevActiveObject = std::exchange(availableObjectToFade, remaining);
}

bool ObjectFaderValidator::GetObjectFromList(const Object3DData& object3D) const {
  // Compares the record itself, so another record with the same uid doesn't count.
  return availableObjectToFade && availableObjectToFade->Find(object3D.uid).get() == &object3D;
}

}  // namespace Mokura
