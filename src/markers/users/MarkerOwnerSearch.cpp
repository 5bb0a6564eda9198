/*
 * Offers recommended users and a search by name, and reports the chosen one through OwnerChosen.
 * Text that is entered goes through Submit to Search, whose answer ShowResults spreads over a
 * fixed set of rows; OnFirstFrame has to have made these before. The counter search_ ties an
 * answer to its search, so that a late one is dropped. A user chosen from the results is also
 * stored in the preferences.
 */
#include "markers/users/MarkerOwnerSearch.h"

#include <algorithm>

#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "markers/users/CustomMarkerPanels.h"

namespace Mokura::Markers {

void MarkerOwnerSearch::OnFirstFrame() {
  for (size_t i = 0; i < maximumObject; ++i) {
    auto& row = Instantiate(*resultTemplate, resultTemplate->Owner().Parent());
    row.setUserButton->Clicked.Subscribe(row, [this, &row] { Choose(row); });
    searchResult_.push_back(row);
  }
  searchQuery->EndEdit.Subscribe(*this, [this](const std::string& text) { Submit(text); });
  clearBtnSearch->Clicked.Subscribe(*this, [this] { Clear(); });
  resultSearchButton->Clicked.Subscribe(*this, [this] { Search(searchQuery->Text()); });
  for (auto* part : {&*featuredRow, &*loadingIcon, &*noResultText, &clearBtnSearch->Owner()})
    part->SetActive(false);
}

// --- Recommended ones

void MarkerOwnerSearch::ShowFeatured() {
  auto show = [self = Ref(*this)](const GetUserFeaturedMarkerDataModel& users) {
    if (!self) return;
    for (const UserMarkerFeatureList& user : users.results) {
      auto& original = *self->userFeaturedTemplate;
      auto& row = Instantiate(original, original.Owner().Parent());
      row.userID = user.uid;
      // Reads the row when it is clicked, not now, so the choice carries the AuthID and the name
      // that the profile below may bring later.
      row.setUserButton->Clicked.Subscribe(row, [search = &*self, &row] {
        search->OwnerChosen.Raise({row.userID, row.username->text, "front"});
      });
      self->markers_->GetUserProfile(user.uid, [self, row = Ref(row)](const UserProfileResults& profile) {
        if (!row) return;
        self->featuredRow->SetActive(true);
        row->Owner().SetActive(true);
        if (!profile.results.AuthID.empty()) row->userID = profile.results.AuthID;
        row->SetData(profile.results.Name, profile.results.ProfilePictureURL);
      });
    }
  };
  markers_->GetFeaturedUserMarker(show);
}

// --- Search

void MarkerOwnerSearch::BeginSearch() {
  noResultText->SetActive(false);
  loadingIcon->SetActive(false);
  searchQuery->Focus();
}

void MarkerOwnerSearch::Submit(const std::string& text) {
  clearBtnSearch->Owner().SetActive(!text.empty());
  if (text.empty() || text == submitted_) return;
  // Keeps the text as typed, for the comparison above, while the query loses its "@": "@ann"
  // searches for "ann", and leaving the field with "@ann" unchanged does nothing more.
  submitted_ = text;
  std::string query = text;
  std::erase(query, '@');
  LogScannerEvent("marker_owner_search", {{"search_term", query}});
  Search(query);
}

void MarkerOwnerSearch::Search(const std::string& query) {
  if (query.empty()) return;
  HideResults();
  loadingIcon->SetActive(true);
  recentSearchText->SetActive(false);
  // Each search takes the next number. If search 2 begins before the answer to search 1, that
  // answer finds search_ at 2 and is ignored.
  auto show = [self = Ref(*this), search = ++search_](const std::vector<UserProfileResults>& users) {
    if (self && search == self->search_) self->ShowResults(users);
  };
  // Ends as an empty result, which also takes down the loading icon. Since show compares the
  // number, a late failure leaves the results of a newer search alone.
  auto fail = [self = Ref(*this), show](const std::string&) {
    if (self) self->submitted_.clear();  // the same text may be tried again
    show({});
  };
  markers_->SearchUser(query, show, fail);
}

void MarkerOwnerSearch::ShowResults(const std::vector<UserProfileResults>& users) {
  HideResults();
  noResultText->SetActive(users.empty());
  // Of 25 users the first 20 get a row. Row i belongs to user i, so a user without a name leaves
  // that row asleep and the others keep theirs.
  for (size_t i = 0; i < std::min(users.size(), maximumObject); ++i) {
    const UserProfile& user = users[i].results;
    if (user.Username.empty()) continue;
    UserSearchResultObject& row = *searchResult_[i];
    row.Owner().SetActive(true);
    row.userID = user.AuthID;
    row.profile = users[i];
    row.SetData(user.Username, user.ProfilePictureURL);
  }
}

void MarkerOwnerSearch::HideResults() {
  for (auto& row : searchResult_) row->Owner().SetActive(false);
  loadingIcon->SetActive(false);
  noResultText->SetActive(false);
}

void MarkerOwnerSearch::Clear() {
  // Makes the answer to a running search too late, or it would fill the rows again after they were
  // cleared.
  ++search_;
  submitted_.clear();
  searchQuery->SetText("");
  clearBtnSearch->Owner().SetActive(false);
  HideResults();
  LogScannerEvent("marker_owner_search_clear");
  Cleared.Raise();
}

void MarkerOwnerSearch::Choose(const UserSearchResultObject& row) {
  Remember(row.profile);
  OwnerChosen.Raise({row.userID, row.username->text, "search result"});
}

void MarkerOwnerSearch::Remember(const UserProfileResults& user) {
  constexpr const char* key = "SavedUserWithCustomMarker";
  constexpr size_t most = 9;
  auto& preferences = GetApp().Service<Preferences>();
  std::vector<UserProfileResults> known;
  // Stored text that can't be read counts as an empty list and is replaced below.
  if (!ReadJson(preferences.GetText(key, "[]"), known)) known.clear();
  auto isSame = [&](auto& other) { return other.results.Username == user.results.Username; };
  if (std::none_of(known.begin(), known.end(), isSame)) known.push_back(user);
  if (known.size() > most) known.pop_back();
  preferences.SetText(key, ToJson(known));
}

}  // namespace Mokura::Markers
