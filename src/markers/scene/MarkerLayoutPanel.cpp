/*
 * Runs the question of how projects stand on their markers, and the reset that asks it again. The
 * first loaded marker decides whether the panel opens or the setup counts as finished at once. The
 * toggles raise the chosen layout as an event; the button closes the panel and raises the end of
 * the setup. ShowPanel keeps the panel, the reset button and the recording controls in step.
 */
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
  // The toggle that goes off reports as well; acting on that would raise the opposite layout.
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
  Listen(*this, &MarkerLayoutPanel::OnQRMarker);
}

void MarkerLayoutPanel::SetAssetVertically(bool vertical) { Raise(SetupLayoutMarkerEvent{vertical}); }

void MarkerLayoutPanel::OnLayout(const SetupLayoutMarkerEvent& event) {
  (event.vertically ? SetVerticalToggle : SetHorizontalToggle)->SetIsOn(true);  // the other one goes off
}

void MarkerLayoutPanel::ShowPanel(bool isShown) {
  SetupLayoutMarkerPanel->SetActive(isShown);
  resetARButton->Owner().SetActive(!isShown);
  canvasRecord->alpha = isShown ? 0 : 1;
  canvasRecord->interactable = canvasRecord->blocksTouches = !isShown;
}

void MarkerLayoutPanel::SetAssetView() {
  ShowPanel(false);
  Raise(FinishSetupLayoutMarkerEvent());
}

void MarkerLayoutPanel::ResetAR() {
  Raise(ResetAREvent());
  ShowPanel(true);
}

void MarkerLayoutPanel::OnLoaded(const MarkerLoadedEvent& event) {
  // Later markers pass by here, also after a reset, because the flag is never cleared; ResetAR
  // opens the panel itself.
  if (std::exchange(firstMarkerLoaded_, true)) return;
  Logger::Info(std::string("marker_orientation = ") + (event.showMarkerLayoutPanel ? "True" : "False"));
  ShowPanel(event.showMarkerLayoutPanel);
  Raise(FirstMarkerLoaded());
  // With no question to ask, the end of the setup is still raised for those that wait for it.
  if (!event.showMarkerLayoutPanel) SetAssetView();
}

// After a reset its code is read again, also when it has brought nothing.
void MarkerLayoutPanel::OnQRMarker(const MarkerQREvent& event) {
  // While the panel is open the button stays hidden, as ShowPanel has left it.
  if (event.found && !SetupLayoutMarkerPanel->IsActiveSelf()) resetARButton->Owner().SetActive(true);
}

// --- Its look

MarkerLayoutPanel& AddMarkerLayoutPanel(SceneObject& parent) {
  constexpr float edge = 12;
  SceneObject& inView = AddElement(parent, "MarkerInView").Fill().Owner();
  VerticalLayout& sheet = AddPanel(inView, "LayoutPanel");
  sheet.padding = 14;
  sheet.spacing = 8;
  sheet.Frame().Pin(Anchor::Bottom, {372, 0}, {0, edge}).FitContent(false, true).StayInParent(edge);
  // The component goes on the parent and not on the sheet, which ShowPanel switches off.
  auto& panel = parent.AddComponent<MarkerLayoutPanel>();
  panel.SetupLayoutMarkerPanel = sheet.Owner();
  AddLabel(sheet, "Where is the marker?", TextLook::Heading);
  HorizontalLayout& row = AddRow(sheet);  // low: the project is behind it
  ToggleGroup& choice = AddTabs(row, {"On a table", "On a wall"});
  choice.Owner().GetComponent<UIRect>()->Grow();
  // The indices follow the order of the labels: 0 is the table, 1 the wall.
  panel.SetHorizontalToggle = choice.Toggles()[0];
  panel.SetVerticalToggle = choice.Toggles()[1];
  panel.SetRotationAssetButton = AddButton(row, "Done");
  return panel;
}

}  // namespace Mokura::Markers
