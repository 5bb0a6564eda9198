#include "markers/scene/MarkerLayoutPanel.h"

#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Markers {

using namespace MarkerScanEvents;

void MarkerLayoutPanel::OnFirstFrame() {
  SetupLayoutMarkerPanel->SetActive(false);
  resetARButton->Owner().SetActive(false);
  SetVerticalToggle->ValueChanged.Subscribe(*this, [this](bool isOn) {
    if (isOn) SetAssetVertically(true);
  });
  SetHorizontalToggle->ValueChanged.Subscribe(*this, [this](bool isOn) {
    if (isOn) SetAssetVertically(false);
  });
  SetRotationAssetButton->Clicked.Subscribe(*this, [this] { SetAssetView(); });
  resetARButton->Clicked.Subscribe(*this, [this] { ResetAR(); });
  Listen(*this, &MarkerLayoutPanel::OnLayout);
  Listen(*this, &MarkerLayoutPanel::OnLoaded);
}

void MarkerLayoutPanel::SetAssetVertically(bool vertical) { Raise(SetupLayoutMarkerEvent{vertical}); }

void MarkerLayoutPanel::OnLayout(const SetupLayoutMarkerEvent& event) {
  (event.vertically ? SetVerticalToggle : SetHorizontalToggle)->SetIsOn(true);  // the other one goes off
}

void MarkerLayoutPanel::ShowPanel(bool isShown) {
  SetupLayoutMarkerPanel->SetActive(isShown);
  canvasRecord->alpha = isShown ? 0 : 1;
  canvasRecord->interactable = canvasRecord->blocksTouches = !isShown;
}

void MarkerLayoutPanel::SetAssetView() {
  resetARButton->Owner().SetActive(true);
  ShowPanel(false);
  Raise(FinishSetupLayoutMarkerEvent());
}

void MarkerLayoutPanel::ResetAR() {
  Raise(ResetAREvent());
  resetARButton->Owner().SetActive(false);
  ShowPanel(true);
}

void MarkerLayoutPanel::OnLoaded(const MarkerLoadedEvent& event) {
  if (std::exchange(firstMarkerLoaded_, true)) return;
  Logger::Info(std::string("marker_orientation = ") + (event.showMarkerLayoutPanel ? "True" : "False"));
  ShowPanel(event.showMarkerLayoutPanel);
  Raise(FirstMarkerLoaded());
  if (!event.showMarkerLayoutPanel) SetAssetView();
}

// --- Its look

MarkerLayoutPanel& AddMarkerLayoutPanel(SceneObject& parent) {
  VerticalLayout& sheet = AddPanel(parent, "LayoutPanel");
  sheet.Frame().Pin(Anchor::Bottom, {340, 0}, {0, 16}).FitContent(false, true).StayInParent(16);
  auto& panel = parent.AddComponent<MarkerLayoutPanel>();
  panel.SetupLayoutMarkerPanel = sheet.Owner();
  AddLabel(sheet, "How shall it stand on the marker?", TextLook::Heading);
  ToggleGroup& choice = AddTabs(sheet, {"Lying", "Standing up"});
  panel.SetHorizontalToggle = choice.Toggles()[0];
  panel.SetVerticalToggle = choice.Toggles()[1];
  panel.SetRotationAssetButton = AddButton(sheet, "Done");
  return panel;
}

}  // namespace Mokura::Markers
