#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/TextInput.h"
#include "markers/users/CustomMarkerController.h"
#include "markers/users/UserSearchResultObject.h"

namespace Mokura::Markers {

// Users whose markers one may choose: those that the servers recommend, and those that one finds by name.
class MarkerOwnerSearch final : public UIComponent {
 public:
  static constexpr size_t maximumObject = 20;  // rows of results

  // Copied beside themselves; they sleep.
  Wired<UserSearchResultObject> resultTemplate{"resultTemplate"},
      userFeaturedTemplate{"userFeaturedTemplate"};
  Wired<SceneObject> featuredRow{"featuredRow"};  // sleeps while there are none
  Wired<TextInput> searchQuery{"searchQuery"};
  Wired<Button> clearBtnSearch{"clearBtnSearch"}, resultSearchButton{"resultSearchButton"};
  Wired<SceneObject> loadingIcon{"loadingIcon"}, noResultText{"noResultText"};
  Wired<SceneObject> recentSearchText{"recentSearchText"};  // until the first search

  struct Choice {
    std::string id, name;
    const char* source;  // for the statistics
  };
  Signal<const Choice&> OwnerChosen;
  Signal<> Cleared;

  void Construct(Ref<CustomMarkerController> markers) { markers_ = markers; }

  void ShowFeatured();
  void BeginSearch();  // by a user who has just come here
  void Search(const std::string& query);

  void OnFirstFrame() override;

 private:
  void Submit(const std::string& text);
  void Clear();
  void ShowResults(const std::vector<UserProfileResults>& users);
  void HideResults();
  void Choose(const UserSearchResultObject& row);
  void Remember(const UserProfileResults& user);

  Ref<CustomMarkerController> markers_;
  std::vector<Ref<UserSearchResultObject>> searchResult_;
  std::string submitted_;  // the field also reports when it only loses the focus
  int search_ = 0;         // answers to earlier ones come too late
};

}  // namespace Mokura::Markers
