#pragma once
#include "core/project/SceneProjectDataManager.h"
#include "editor/scenes/SceneContextMenu.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Editor {

// What the strip of scenes offers in the editor beside choosing one: changes of the list.
class SceneListEditing final : public UIComponent {
 public:
  Wired<Viewer::SceneScrollRect> strip{"strip"};
  Wired<SceneContextMenu> sceneContextMenu{"sceneContextMenu"};
  Wired<Button> addSceneButton{"addSceneButton"};
  // Writes the objects into the current scene. They do so by themselves: nobody needs to wire it.
  Ref<Button> saveSceneButton;

  bool canRename = false;  // there is a widget "SceneAliasName"

  void Constructor(Ref<IEditorHub> creationManager, SceneProjectDataManager& dataManager);

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void ShowPreview(bool isPreviewing);
  void WireSceneButton(Viewer::SceneButton& button);
  void AddScene();
  void ShowContextMenu(const SceneInfoDataPtr& scene, Vec3 position);
  void AskToRemove(const SceneInfoDataPtr& scene);
  void CopySelectionTo(const SceneInfoDataPtr& scene);

  Ref<IEditorHub> creationManager_;
  Ref<SceneProjectDataManager> dataManager_;
  bool isPreviewing_ = false;
};

// The strip along the lower edge, with all that changes the list of scenes.
Viewer::SceneScrollRect& AddSceneStrip(SceneObject& parent);

}  // namespace Mokura::Editor
