/*
 * Turns scanner events and the user's choices into a row of marker buttons. A chosen owner leads
 * to LoadUserCustomMarker or LoadProjectCustomMarker, which empty the row and ask markers_;
 * answers and AddListMarkerEvent then end in AddMarkerPicture, which adds a button and fills it
 * when the picture comes. idActiveBundleMarker has to be set before markers arrive, since it
 * decides which of the announced ones get a button. The row can be emptied while a picture is
 * under way, so callbacks look again whether their button still exists.
 */
#include "markers/users/CustomMarkerUIController.h"

#include "core/events/EventManager.h"
#include "core/state/GameStatic.h"
#include "engine/ar/ImageTracker.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "engine/text/RichText.h"

namespace Mokura::Markers {

namespace {

// Crops a copy to the centred square, so the picture itself stays whole for the preview. Of 400 by
// 300 it takes the 300 by 300 that begin at x = 50, y = 0.
SpritePtr MiddleOf(const SpritePtr& picture) {
  Sprite middle = *picture;
  Vec2 size = picture->Size();
  float side = std::min(size.x, size.y);
  middle.area = {(size.x - side) / 2, (size.y - side) / 2, side, side};
  return std::make_shared<Sprite>(middle);
}

}  // namespace

void CustomMarkerUIController::OnFirstFrame() {
  Listen(*this, &CustomMarkerUIController::OnScannerReady);
  Listen(*this, &CustomMarkerUIController::OnAccessCode);
  Listen(*this, &CustomMarkerUIController::OnMarkerReady);
  Listen(*this, &CustomMarkerUIController::OnProjectChosen);
  search->Cleared.Subscribe(*this, [this] { panels->ShowSearchUserPanel(); });
  search->OwnerChosen.Subscribe(*this, [this](const MarkerOwnerSearch::Choice& owner) {
    NameOwner(owner.name);
    LoadUserCustomMarker(owner.id);
    panels->ShowListMarkerPanel();
    LogScannerEvent("marker_owner_selected", {{"marker_owner_id", owner.id}, {"source", owner.source}});
  });
  panels->resultPanel->OnShowDelegate.Subscribe(*this, [this] { search->BeginSearch(); });
  RemoveMarkerButtons();
  // Gives "Point your camera towards a marker!" until an owner is named.
  NameOwner("a");
  if (scanner_) scanner_->tracker->isAnyTooFar.SubscribeToChanges(*this, [this](bool) { ShowInstruction(); });
}

// --- Opening

void CustomMarkerUIController::OnScannerReady(const ScanAREvent::ShowSearchMarkerEvent& event) {
  if (event.show) StartRoutine(Open(false));
}

void CustomMarkerUIController::OnAccessCode(const ScanAREvent::ShowScanAccessUserEvent&) {
  StartRoutine(Open(true));
}

// The check follows the wait, so of two ordinary requests within the same second the first sets
// isShowing_ and the second ends. An access code passes even when the menus were opened before,
// and leaves out the recommended users.
Routine CustomMarkerUIController::Open(bool isByAccessCode) {
  co_await Seconds(1);
  if (isShowing_ && !isByAccessCode) co_return;
  isShowing_ = true;
  panels->Open();
  if (!isByAccessCode) search->ShowFeatured();
  ChooseFirstOwner(isByAccessCode);
}

// The first that applies wins: the link's user, the link's project, the signed-in user. An access
// code can only take the link's user, since it returns before the other two.
void CustomMarkerUIController::ChooseFirstOwner(bool isByAccessCode) {
  constexpr int namesUser = 2;  // GameStatic::depplinkType
  if (const std::string& user = GameStatic::deeplinkUser; !user.empty()) {
    // For type 2 the user's id serves as the name too; otherwise deeplinkData holds the name.
    NameOwner(GameStatic::depplinkType == namesUser ? user : GameStatic::deeplinkData);
    LoadUserCustomMarker(user);
    if (isByAccessCode) panels->ShowListMarkerPanel();
  } else if (isByAccessCode) {
    return;
  } else if (!GameStatic::deeplinkId.empty()) {
    NameOwner(GameStatic::deeplinkData);
    panels->ShowListMarkerPanel();
    LoadProjectCustomMarker(GameStatic::deeplinkId);
  } else if (const std::string& self = GameStatic::UserID; !self.empty() && self != "Guest") {
    NameOwner("your");
    panels->ShowListMarkerPanel();
    LoadUserCustomMarker(self);
  }
}

void CustomMarkerUIController::NameOwner(const std::string& name) {
  instruction_ = "Point your camera towards " + WithoutTags(name) + " marker!";
  ShowInstruction();
}

// A marker that is too far away overrules the owner's text but leaves instruction_ alone, so that
// text returns when the value turns false. Without a scanner nothing counts as too far.
void CustomMarkerUIController::ShowInstruction() {
  bool isTooFar = scanner_ && scanner_->tracker->isAnyTooFar;
  scanInstructionText->text = isTooFar ? "Go nearer to a marker" : instruction_;
}

// --- Choosing

void CustomMarkerUIController::LoadUserCustomMarker(const std::string& uid) {
  if (uid == markers_->idUserMarkerOnSearchingProcess) return;  // they are on their way
  RemoveMarkerButtons();
  // Set before the request, because AddMarker compares arriving markers with it.
  idActiveBundleMarker = selectedUserUid_ = uid;
  markers_->LoadUserMarkerData(uid, [self = Ref(*this), uid](const GetAllMarkerResponse* response) {
    if (!self) return;
    if (!response) {
      self->NameOwner("a");  // there are only those that the scanner knows anyway
      return self->panels->ShowSearchBar();
    }
    self->panels->ShowListMarkerPanel();
    self->ShowMarkers(*response, uid);
    self->markers_->MarkerDataLoaded(*response);
  });
}

void CustomMarkerUIController::LoadCurrentUserCustomMarker(const std::string& uid) {
  markers_->LoadUserMarkerData(uid, [self = Ref(*this)](const GetAllMarkerResponse* response) {
    if (!self) return;
    if (!response) return self->panels->ShowSearchBar();
    self->panels->ShowListMarkerPanel();
    self->markers_->MarkerDataLoaded(*response);
  });
}

void CustomMarkerUIController::LoadProjectCustomMarker(const std::string& projectId) {
  RemoveMarkerButtons();
  idActiveBundleMarker = selectedUserUid_ = projectId;
  // The project is already the active id here, so AddQRMarker, which this event starts, neither
  // waits for a choice nor ends at its comparison.
  Raise(MarkerScanEvents::AddListQRMarkerEvent{projectId});
  markers_->LoadProjectMarkerData(projectId, [self = Ref(*this)](const GetAllMarkerResponse*) {
    if (self) self->panels->ShowSearchBar();
  });
}

void CustomMarkerUIController::CloseListMarkerMenu() {
  // Not cleared, because an empty id would keep AddMarker waiting for the next choice, and until
  // then the marker would not reach MarkerDataLoaded.
  idActiveBundleMarker = "Unknown";  // what still arrives is only recognised
  markers_->idUserMarkerOnSearchingProcess.clear();
  RemoveMarkerButtons();
  LogScannerEvent("marker_owner_exit", {{"marker_owner_id", selectedUserUid_}});
  panels->ShowSearchBar();
}

// --- Markers

void CustomMarkerUIController::OnMarkerReady(const MarkerScanEvents::AddListMarkerEvent& event) {
  StartRoutine(AddMarker(*event.markerModel, event.uid));
}

// Takes its parameters by value, because the event may be gone when a wait ends. A marker gets a
// button if the active id is its bundle, project, owner or own id. The picture isn't awaited, so a
// slow download doesn't hold up MarkerDataLoaded.
Routine CustomMarkerUIController::AddMarker(MarkerModel marker, std::string owner) {
  while (idActiveBundleMarker.empty()) co_await Seconds(0.5);
  const std::string& wanted = idActiveBundleMarker;
  if (wanted == marker.marker_bundle_id || wanted == marker.project_id || wanted == marker.owner_id ||
      wanted == marker.marker_id) {
    StartRoutine(AddMarkerPicture(marker, owner));
  }
  markers_->MarkerDataLoaded(marker);
}

void CustomMarkerUIController::OnProjectChosen(const MarkerScanEvents::AddListQRMarkerEvent& event) {
  StartRoutine(AddQRMarker(event.projectId));
}

// Compares the project twice: before the code is made, and again in show, since the user may have
// chosen another owner by the time the texture arrives.
Routine CustomMarkerUIController::AddQRMarker(std::string projectId) {
  while (idActiveBundleMarker.empty()) co_await Seconds(0.5);
  if (idActiveBundleMarker != projectId) co_return;
  auto show = [self = Ref(*this), projectId](TexturePtr marker) {
    if (!self || self->idActiveBundleMarker != projectId) return;
    SceneObject* button = self->AddMarkerButton("qr_marker");
    if (button) self->ShowPicture(*button, MakeSprite(std::move(marker)), {{"marker_id", "qr_marker"}});
  };
  qRMarkerGenerator->GenerateQRMarkerTexture(projectId, show);
}

void CustomMarkerUIController::ShowMarkers(const GetAllMarkerResponse& response, const std::string& owner) {
  for (const MarkerModel& marker : response.results) StartRoutine(AddMarkerPicture(marker, owner));
}

// The button comes before the download, so its sign of waiting is seen meanwhile. A marker that
// already has a button ends here and isn't fetched again.
Routine CustomMarkerUIController::AddMarkerPicture(MarkerModel marker, std::string owner) {
  Ref<SceneObject> button = AddMarkerButton(marker.marker_id);
  if (!button) co_return;
  // The button is null if RemoveMarkerButtons has cleared the row during the download; the late
  // picture is then dropped.
  auto show = [this, button, owner, id = marker.marker_id](SpritePtr picture) {
    if (!button) return;
    panels->ShowListMarkerPanel();
    auto pixels = std::make_shared<const Picture>(picture->texture->Pixels());
    RunInBackground(
        *this, [pixels] { return HasEnoughToSee(*pixels); },
        [button](bool isEnough) {
          if (button) button->Child(1)->SetActive(!isEnough);
        });
    ShowPicture(*button, std::move(picture), {{"marker_owner_id", owner}, {"marker_id", id}});
  };
  co_await markers_->DownloadMarkerData(marker, show);
  if (button) button->Child(0)->Child(0)->SetActive(false);  // also when there is no picture
}

SceneObject* CustomMarkerUIController::AddMarkerButton(const std::string& markerId) {
  SceneObject& row = *markerTemplate->Parent();
  if (row.FindChild(markerId)) return nullptr;
  SceneObject& button = Instantiate(*markerTemplate, &row);
  button.SetName(markerId);
  button.SetActive(true);
  listPreviewMarkerPanel->SetActive(true);
  noMarkersText->SetActive(false);
  return &button;
}

// The button gets the middle square, the preview the whole picture. The click handler holds
// picture and values itself, as it runs after this call has ended.
void CustomMarkerUIController::ShowPicture(SceneObject& button, SpritePtr picture, const EventData& values) {
  SceneObject& place = *button.Child(0);
  place.GetComponent<Image>()->sprite = MiddleOf(picture);
  place.GetComponent<Image>()->color = Color::White;
  place.Child(0)->SetActive(false);
  button.GetComponent<Button>()->Clicked.Subscribe(*this, [this, picture, values] {
    markerPreview->sprite = picture;
    panels->ShowPreviewMarker();
    LogScannerEvent("marker_owner_view_marker", values);
  });
}

// Destroys from the end until one child is left, which has to be markerTemplate: with three
// markers the count goes 4, 3, 2, 1. The loop relies on Destroy lowering ChildCount at once.
void CustomMarkerUIController::RemoveMarkerButtons() {
  SceneObject& row = *markerTemplate->Parent();
  while (row.ChildCount() > 1) Destroy(*row.Child(row.ChildCount() - 1));
  listPreviewMarkerPanel->SetActive(false);
  noMarkersText->SetActive(true);
}

}  // namespace Mokura::Markers
