#pragma once
#include "core/events/BuildModeEvents.h"
#include "editor/menus/EditorMenu.h"

namespace Mokura::Editor {

class CreationManager;

// Says what the next tap places.
class CreationMenuController final : public EditorMenu {
 public:
  Wired<Label> label{"label"};

  void OnClose(bool isImmediate) override;
  void OnFirstFrame() override;

 private:
  void OnTypeChanged(const BuildModeEvents::ChangeCreationTypeEvent& event);
};

// While it is open, drags draw a rectangle that selects.
class MultiselectMenuController final : public EditorMenu {
 public:
  void Constructor(CreationManager& creationManager);

 protected:
  void OnShow() override;
  void OnHide() override;

 private:
  Ref<CreationManager> creationManager_;
};

void AddObjectMenu(SceneObject& parent);      // what can be added
void OpenObjectMenu(const EditorMenu& from);  // or the library, as long as there is nothing else to choose
void AddCreationMenu(SceneObject& parent);
void AddMultiselectMenu(SceneObject& parent);

}  // namespace Mokura::Editor
