/*
 * Makes text objects from one template, either singly for the user or from the records of a scene.
 * A text from Create becomes the selected one and joins the user's list; Build does neither.
 */
#include "scene_objects/text/WorldTextManager.h"

#include "engine/scene/App.h"

namespace Mokura {

TextBase& WorldTextManager::Create(const ImportSettings& settings) {
  SceneObject& object = CreateFrom(*GetApp().LoadTemplate("TextObject"), textParent.Get(), settings);
  SelectedText = object.GetComponent<TextBase>();
  texts.push_back(SelectedText);
  return *SelectedText;
}

RoutineHandle WorldTextManager::LoadData(const Records& data, bool loadUniqueData,
                                         const SceneInfoDataPtr& sceneInfoData, SceneObject* textHolder) {
  return Load(data, {loadUniqueData, sceneInfoData, textHolder ? textHolder : textParent.Get()});
}

SceneObject* WorldTextManager::Build(WorldTextData& record, SceneObject& parent, size_t) {
  SceneObject& object = Instantiate(*GetApp().LoadTemplate("TextObject"), &parent);
  // The new object is already counted, so the first child gets number 0.
  object.SetName(Numbered("Text_", parent.ChildCount() - 1));
  auto& text = *object.GetComponent<TextBase>();
  // Before the depth, whose placing of the letters depends on their rotation.
  text.SetVersion(record.version);
  text.SetFontName(record.font);
  text.SetRenderText(record.text);
  text.SetDepth(record.extrude);
  // Records hold the colour without "#"; one that can't be parsed leaves the template's colour.
  if (auto color = ParseHtmlColor("#" + record.color)) text.SetColor(*color);
  return &object;
}

}  // namespace Mokura
