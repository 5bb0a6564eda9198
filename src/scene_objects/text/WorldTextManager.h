#pragma once
#include <vector>

#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceText.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura {

// Makes the texts in the world.
class WorldTextManager : public CreationManagerOf<CreationInstanceText, WorldTextData> {
 public:
  Wired<SceneObject> textParent{"textParent"};  // of texts for which nobody says another one
  Ref<TextBase> SelectedText;                   // the one that the editor works on
  std::vector<Ref<TextBase>> texts;             // that the user made

  TextBase& Create(const ImportSettings& settings);  // becomes the selected one
  RoutineHandle LoadData(const Records& data, bool loadUniqueData, const SceneInfoDataPtr& sceneInfoData,
                         SceneObject* textHolder);

  // For the editor, which ends and copies the objects itself.
  void EditText(TextBase& text) { SelectedText = text; }
  void DeleteText(TextBase& text) { std::erase(texts, Ref<TextBase>(text)); }
  void DuplicateText(TextBase& copy) { texts.emplace_back(copy); }

  WorldTextManager() { progressShare = 0.8f; }

 private:
  SceneObject* Build(WorldTextData& record, SceneObject& parent, size_t index) override;
};

}  // namespace Mokura
