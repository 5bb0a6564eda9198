#pragma once
#include <memory>
#include <vector>

#include "interactions/host_functions/BaseInteraction.h"

namespace Mokura::Interactions {

// The table of all functions that scripts can call. They are made once and keep nothing of a program.
class InteractionConfig {
 public:
  static const std::vector<std::unique_ptr<BaseInteraction>>& Interactions();
  // The first one of that class.
  template <class T>
  static T* GetInteraction() {
    for (auto& interaction : Interactions()) {
      if (T* found = dynamic_cast<T*>(interaction.get())) return found;
    }
    return nullptr;
  }

  static void RegisterAllInteractions(LuaInterpreter& program);

  // Whom the functions serve.
  static void Clear();
  static void RegisterAllMachine(InteractionMachine& machine) { BaseInteraction::mainMachine = machine; }
  static void RegisterAllDataManager(Ref<SceneProjectDataManager> dataManager) {
    BaseInteraction::projectDataManager = dataManager;
  }
};

}  // namespace Mokura::Interactions
