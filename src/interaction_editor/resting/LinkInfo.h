/*
 * Shows in which scenes an object occurs, as a list of lines copied from a template. Construct has
 * to supply the project data before an object is set, because the scenes are looked up there by
 * file id.
 */
#pragma once
#include <vector>

#include "core/project/SceneProjectDataManager.h"
#include "engine/ui/Label.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura::InteractionEditor {

// A line of the list below.
class ObjectLinkInfo final : public Component {
 public:
  Wired<Label> label{"label"};
};

namespace Widgets {

// Lists the scenes that have an object.
class LinkInfo final : public BaseUI {
 public:
  Wired<ObjectLinkInfo> objectLinkInfoTemplate{"objectLinkInfoTemplate"};

  void Construct(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  // Clears the old lines first, so it can be called again for another object.
  void SetCreationInstance(const CreationInstance& creationInstance);
  void ClearInfos();

  // The template serves only to be copied. The copies are switched on one by one.
  void OnComponentCreated() override { objectLinkInfoTemplate->Owner().SetActive(false); }

 private:
  // References to the lines made so far, without the template, so that clearing leaves it in
  // place.
  PerLife<std::vector<Ref<ObjectLinkInfo>>> objectLinkInfos_;
  Ref<SceneProjectDataManager> dataManager_;
};

}  // namespace Widgets

}  // namespace Mokura::InteractionEditor
