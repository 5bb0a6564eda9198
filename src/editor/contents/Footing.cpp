#include "editor/contents/Footing.h"

#include "core/project/ComponentMetaData.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/CreationInstance.h"
#include "scene_objects/instances/Placement.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura::Editor {

namespace {

// Its scenes show the same contents, each in a place of its own.
void KeepInAllScenes(const SceneObject& object, float footBefore, float footNow) {
  using namespace VectorValueExtension;
  auto* data = object.GetComponent<ComponentMetaData>();
  auto* model = object.GetApp().ActiveScene().Bindings().Find<SceneProjectDataManager>();
  auto project = data && model ? model->GetProjectScene() : nullptr;
  if (!project) return;
  for (const SceneInfoDataPtr& scene : project->SceneInfoList) {
    InstantiablePtr known = scene->SceneData->GetObjectWithUID(data->metaData.uid);
    if (!known) continue;
    const Placement place(*known);
    // Rounded as records are: then it doesn't drift away while somebody writes.
    auto wayTo = [&](float foot) {
      return ToVector3(ToVectorValue(FromEuler(place.rotation) * Up * (foot * place.scale.y)));
    };
    InstantiablePtr record = known->Clone();
    record->position = ToVectorValue(place.position + wayTo(footBefore) - wayTo(footNow));
    scene->SceneData->SetRecord(record);
  }
}

}  // namespace

Footing::Footing(SceneObject& object) : object_(object), before_(Foot()) {}

float Footing::Foot() const {
  auto* box = object_->GetComponent<BoxCollider>();  // around all that is seen
  return box ? box->center.y - box->size.y / 2 : 0;
}

void Footing::Keep() const {
  if (!object_) return;
  const float now = Foot(), height = before_ - now;
  if (height == 0) return;
  // A picture may arrive while another scene comes into view.
  if (auto* placed = object_->GetComponent<CreationInstance>()) placed->Arrive();
  object_->SetPosition(object_->Position() + object_->UpDirection() * (height * object_->LocalScale().y));
  KeepInAllScenes(*object_, before_, now);
}

void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont) {
  Footing footing(text.Owner());
  text.SetFontName(newFont);
  text.SetRenderText(newLetters);
  footing.Keep();
}

}  // namespace Mokura::Editor
