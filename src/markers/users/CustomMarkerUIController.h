#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "core/events/ScanAREvents.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "markers/qr/QRMarkerController.h"
#include "markers/users/CustomMarkerController.h"
#include "markers/users/CustomMarkerPanels.h"
#include "markers/users/MarkerOwnerSearch.h"

namespace Mokura::Markers {

// Lets the user choose whose markers the scanner knows beside the app's own, and shows these as a row of
// pictures. Begins with the markers that a link has named, else with one's own.
class CustomMarkerUIController final : public UIComponent {
 public:
  Wired<CustomMarkerPanels> panels{"panels"};
  Wired<MarkerOwnerSearch> search{"search"};
  Wired<QRMarkerGenerator> qRMarkerGenerator{"qRMarkerGenerator"};
  // A button whose first child takes the picture, with a sign of waiting as that one's first child; the
  // second says that the picture is too plain. Copied beside itself; it sleeps.
  Wired<SceneObject> markerTemplate{"markerTemplate"};
  Wired<SceneObject> listPreviewMarkerPanel{"listPreviewMarkerPanel"};  // the row of markers
  Wired<SceneObject> noMarkersText{"noMarkersText"};                    // in its place while it is empty
  Wired<Image> markerPreview{"markerPreview"};
  Wired<Label> scanInstructionText{"scanInstructionText"};

  // Of a user or a project: arriving markers that belong to it are shown. Empty until the first choice.
  std::string idActiveBundleMarker;

  void Construct(Ref<CustomMarkerController> markers, Ref<TrackerMarkerLoader> scanner) {
    markers_ = markers;
    scanner_ = scanner;
  }

  void LoadUserCustomMarker(const std::string& uid);
  void LoadCurrentUserCustomMarker(const std::string& uid);  // the scanner knows them, but they aren't shown
  void LoadProjectCustomMarker(const std::string& projectId);
  void CloseListMarkerMenu();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("CloseListMarkerMenu", &CustomMarkerUIController::CloseListMarkerMenu);
  }

 private:
  void OnScannerReady(const ScanAREvent::ShowSearchMarkerEvent& event);
  void OnAccessCode(const ScanAREvent::ShowScanAccessUserEvent& event);
  void OnMarkerReady(const MarkerScanEvents::AddListMarkerEvent& event);
  void OnProjectChosen(const MarkerScanEvents::AddListQRMarkerEvent& event);

  Routine Open(bool isByAccessCode);
  void ChooseFirstOwner(bool isByAccessCode);
  void NameOwner(const std::string& name);
  void ShowInstruction();

  Routine AddMarker(MarkerModel marker, std::string owner);
  Routine AddQRMarker(std::string projectId);
  void ShowMarkers(const GetAllMarkerResponse& response, const std::string& owner);
  SceneObject* AddMarkerButton(const std::string& markerId);  // null: there is one already
  Routine AddMarkerPicture(MarkerModel marker, std::string owner);
  void ShowPicture(SceneObject& button, SpritePtr picture, const EventData& values);
  void RemoveMarkerButtons();

  Ref<CustomMarkerController> markers_;
  Ref<TrackerMarkerLoader> scanner_;
  std::string instruction_;      // while no marker is too far away
  std::string selectedUserUid_;  // a user or a project, for the statistics
  bool isShowing_ = false;       // was opened in this visit
};

}  // namespace Mokura::Markers
