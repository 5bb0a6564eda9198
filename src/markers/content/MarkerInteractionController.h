#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

// Lets markers that are seen together act on each other: certain sets of them switch off what stands on some
// of them. All ids are those of the markers' projects.
class MarkerInteractionController final : public Component {
 public:
  struct MarkerInteraction {
    std::string InteractionId;
    std::vector<std::string> MarkerIds;       // all that are in view, and no others
    std::vector<std::string> DisableMarkers;  // their projects aren't shown then
    // Nothing acts upon these yet.
    bool LoadProject = false;
    std::string ProjectId{};
    bool ThrowEvent = false;
    std::string Payload{};

    bool HasInteraction(const std::vector<std::string>& ids) const;
  };
  struct InteractionDatabase {
    std::vector<MarkerInteraction> MarkerInteractions;

    const MarkerInteraction* GetInteraction(
        const std::vector<std::string>& ids) const;  // the first that fits
  };
  InteractionDatabase interactionDatabase;

  void OnFirstFrame() override;

 private:
  using Targets = std::map<std::string, Ref<SceneObject>>;

  void OnFound(const MarkerScanEvents::MarkerFoundEvent& event);
  void OnLost(const MarkerScanEvents::MarkerLostEvent& event);
  void Evaluate();

  std::vector<std::string> currentShownMarkerIds_;
  Targets currentShownMarkerObj_, disabledObjects_;
};

// Those of the app's own markers.
void AddMarkerCombinations(SceneObject& object);

}  // namespace Mokura::Markers
