#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "interactions/InteractionMachine.h"

namespace Mokura::Interactions {

class InteractionConfig;

// A function that scripts can call. Each has a class with one operation, whose signature says what it takes
// and gives. Most come with the id of the calling program's project first, then the name of an object; how
// the object is found is the only difference within many families.
class BaseInteraction {
 public:
  using Text = std::string_view;  // during the call only

  virtual ~BaseInteraction() = default;
  virtual void RegisterInteraction(LuaInterpreter& program) = 0;

 protected:
  static InteractionMachine& Machine() { return *mainMachine; }
  static LuaRunner* Runner(Text projectId) {
    return mainMachine ? mainMachine->FindRunner(projectId) : nullptr;
  }
  static CreationInstance* Instance(Text projectId, Text aliasName);
  static CreationInstance* InstanceUID(Text projectId, Text uid);

  using Finder = SceneObject* (*)(Text projectId, Text name);  // null for what isn't there
  static SceneObject* ByAlias(Text projectId, Text aliasName);
  static SceneObject* ByUID(Text projectId, Text uid);
  static SceneObject* ByRawName(Text projectId, Text name);

  // When a script began to wait that has now waited for so many seconds.
  static double TimeBefore(double waited);
  // Without an id, the calling program's own project is meant.
  static std::string ProjectOr(Text projectId = "") {
    return projectId.empty() ? Machine().CurrentTask().projectId : std::string(projectId);
  }

  // Of the machine that was made last. Every function serves that one.
  inline static Ref<InteractionMachine> mainMachine;
  inline static Ref<SceneProjectDataManager> projectDataManager;

 private:
  friend class InteractionConfig;
};

}  // namespace Mokura::Interactions
