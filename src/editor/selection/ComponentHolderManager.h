#pragma once
#include <map>
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Editor {

// Clears the table and lays it again: the tutorial puts the project's objects away while it shows its own. On
// the object whose children are the holders of all placed objects.
class ComponentHolderManager final : public Component {
 public:
  void EncapsulateCreation();  // out of sight; what is inactive stays
  void DecapsulateCreation();  // back to their holders
  void ClearCreationHolder();  // destroys what is active
  std::vector<SceneObject*> GetObjectsInHolder() const;

  void OnComponentCreated() override;

 private:
  std::vector<Ref<SceneObject>> componentHolders_;
  std::map<Ref<SceneObject>, Ref<SceneObject>> childToOrigin_;  // what is put away, and its holder
  Ref<SceneObject> tempCreationHolder_;                         // where it is; inactive
};

}  // namespace Mokura::Editor
