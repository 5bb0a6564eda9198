#pragma once
#include <string_view>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Tutorials {

class OnboardingManager;

// A guided tutorial of the editor: a sequence of steps that takes over the editor and gives it back. The
// OnboardingManager runs it, with the calls in this order.
class IStory {
 public:
  virtual ~IStory() = default;
  virtual void Init(OnboardingManager& manager) = 0;
  virtual void Destroy() = 0;  // undoes whatever the story has changed, in whatever step it is
  // One of the editor's services; see OnboardingManager::StartStory.
  virtual void PassData(std::string_view key, Component& value) = 0;
  virtual void Update() = 0;  // each frame
  virtual Routine StorySequences() = 0;
};

}  // namespace Mokura::Tutorials
