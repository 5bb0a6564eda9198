/*
 * Writes one translated line for each scene that an object belongs to, replacing the lines of the
 * object shown before.
 */
#include "interaction_editor/resting/LinkInfo.h"

#include "core/project/ComponentMetaData.h"
#include "core/utilities/I18n.h"
#include "engine/scene/App.h"
#include "engine/text/RichText.h"

namespace Mokura::InteractionEditor::Widgets {

void LinkInfo::SetCreationInstance(const CreationInstance& creationInstance) {
  ClearInfos();
  auto* data = creationInstance.GetComponent<ComponentMetaData>();
  // An object without metadata still gets its lines, with an empty name in them.
  const std::string alias = data ? data->metaData.aliasName.Get() : "";
  for (const std::string& fileId : creationInstance.SceneOwnerFileIds) {
    auto scene = dataManager_->GetSceneByFileId(fileId);
    // An id that the project has no scene for gets no line.
    if (!scene) continue;
    auto& line = Instantiate(*objectLinkInfoTemplate, objectLinkInfoTemplate->Owner().Parent());
    line.Owner().SetActive(true);
    // Tags are taken out of both names, so that they can't change the look of the line.
    line.label->text = I18n::Instance().Translate(
        "Label_SceneLinkIn", {WithoutTags(alias), WithoutTags(scene->SceneInfo->sceneAlias)});
    objectLinkInfos_->emplace_back(line);
  }
}

void LinkInfo::ClearInfos() {
  for (auto& line : *objectLinkInfos_) {
    // A line may have been destroyed by other means; its reference is then empty.
    if (line) Destroy(line->Owner());
  }
  objectLinkInfos_->clear();
}

}  // namespace Mokura::InteractionEditor::Widgets
