/*
 * Keeps track of the projects in view and switches off the content of those that a fitting
 * interaction names. Found and lost events update the ids and objects, then Evaluate looks the
 * current set up in interactionDatabase. disabledObjects_ remembers what was switched off, so that
 * it comes back when the set no longer fits. AddMarkerCombinations fills the database for the
 * app's own markers.
 */
#include "markers/content/MarkerInteractionController.h"

#include <algorithm>

#include "backend/records/AppMarkers.h"
#include "core/events/EventManager.h"
#include "markers/content/MarkerLoader.h"

namespace Mokura::Markers {

namespace {

bool Has(const std::vector<std::string>& ids, const std::string& id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

void SetContentEnabled(const Ref<SceneObject>& target, bool isEnabled) {
  auto* loader = target ? target->GetComponentInChildren<MarkerLoader>(true) : nullptr;
  if (loader) loader->SetContentLoadingEnabled(isEnabled);
}

}  // namespace

bool MarkerInteractionController::MarkerInteraction::HasInteraction(
    const std::vector<std::string>& ids) const {
  // Equal size and no foreign id mean the same set in any order, provided that ids has no doubles,
  // which OnFound sees to. {key, lamp} fits {lamp, key}, but {lamp, key, whale} doesn't.
  return ids.size() == MarkerIds.size() &&
         std::all_of(ids.begin(), ids.end(), [&](auto& id) { return Has(MarkerIds, id); });
}

const MarkerInteractionController::MarkerInteraction*
MarkerInteractionController::InteractionDatabase::GetInteraction(const std::vector<std::string>& ids) const {
  auto found = std::find_if(MarkerInteractions.begin(), MarkerInteractions.end(),
                            [&](auto& interaction) { return interaction.HasInteraction(ids); });
  return found == MarkerInteractions.end() ? nullptr : &*found;
}

void MarkerInteractionController::OnFirstFrame() {
  Listen(*this, &MarkerInteractionController::OnFound);
  Listen(*this, &MarkerInteractionController::OnLost);
}

void MarkerInteractionController::OnFound(const MarkerScanEvents::MarkerFoundEvent& event) {
  if (Has(currentShownMarkerIds_, event.ProjectId)) return;
  currentShownMarkerIds_.push_back(event.ProjectId);
  currentShownMarkerObj_[event.ProjectId] = event.Object;
  Evaluate();
}

void MarkerInteractionController::OnLost(const MarkerScanEvents::MarkerLostEvent& event) {
  // A code may have changed the marker's project since it was found.
  auto isLost = [&](auto& entry) {
    return entry.first == event.ProjectId || entry.second.Get() == event.Object;
  };
  std::erase_if(currentShownMarkerObj_, isLost);
  // An entry removed by its object may have another id than the event's, so the ids follow the map
  // and not event.ProjectId.
  std::erase_if(currentShownMarkerIds_, [&](auto& id) { return !currentShownMarkerObj_.contains(id); });
  Evaluate();
}

void MarkerInteractionController::Evaluate() {
  const MarkerInteraction* interaction = interactionDatabase.GetInteraction(currentShownMarkerIds_);
  static const std::vector<std::string> none;
  const std::vector<std::string>& disabled = interaction ? interaction->DisableMarkers : none;
  // A lost marker is switched on again too, because this map keeps its own reference after
  // currentShownMarkerObj_ has dropped it.
  std::erase_if(disabledObjects_, [&](auto& entry) {
    if (Has(disabled, entry.first)) return false;
    SetContentEnabled(entry.second, true);
    return true;
  });
  for (const std::string& id : disabled) {
    auto target = currentShownMarkerObj_.find(id);
    if (target == currentShownMarkerObj_.end() || !target->second) continue;
    SetContentEnabled(target->second, false);
    disabledObjects_.insert(*target);
  }
}

// The key puts the lamp out, whichever others of the app's markers lie beside them.
void AddMarkerCombinations(SceneObject& object) {
  using namespace AppMarkers;
  auto& combinations =
      object.AddComponent<MarkerInteractionController>().interactionDatabase.MarkerInteractions;
  combinations = {{"lamp-out", {lamp, key}, {lamp}}};
  for (const char* other : {harbour, whale, gull, question, code}) {
    // Since only exact sets fit, each of the five others doubles the list: 1, 2, 4 and so on up to
    // 32. Counting down from the old size leaves out those appended in this pass.
    for (size_t i = combinations.size(); i-- > 0;) {
      // A copy, because push_back may move the elements.
      auto larger = combinations[i];
      larger.MarkerIds.emplace_back(other);
      combinations.push_back(std::move(larger));
    }
  }
}

}  // namespace Mokura::Markers
