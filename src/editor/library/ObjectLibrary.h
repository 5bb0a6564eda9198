#pragma once
#include <map>
#include <string>
#include <vector>

#include "assets/objects/CustomComponentController.h"
#include "backend/Fetcher.h"
#include "editor/library/ObjectButton.h"
#include "editor/library/ObjectCatalogue.h"
#include "engine/ui/Label.h"
#include "scene_objects/objects/Object3DManager.h"

namespace Mokura {

// A wish for an object of the library, from outside.
namespace BuildEvents {
struct Create3DItemTemplate {
  std::string itemId;
};
}  // namespace BuildEvents

namespace Editor {

// The drawer from which the user takes 3D objects: built-in ones by category, the user's own, and those taken
// last. What is picked is announced by ObjectLibrarySelectedEvent; the next tap places it.
class ObjectLibrary final : public Component {
 public:
  static constexpr const char* recentCategory = "recent";
  static constexpr const char* userCategory = "CUSTOM_COMPONENT";

  std::string currentCategory;
  std::map<std::string, Ref<ObjectButton>> loadedObjectButtons;  // those shown, by the object's name
  std::vector<std::string> recentObjects;                        // names, the oldest first
  size_t maxRecentObjects = 40;
  ObjectCategories categories;
  ItemData itemData;  // an object that it doesn't have isn't shown
  UserObjectInfoData userCustomObjects;

  Wired<SceneObject> populatedObjectParent{"populatedObjectParent"}, categoriesParent{"categoriesParent"};
  Wired<UIRect> selectedCategoryIndicator{"selectedCategoryIndicator"};
  Wired<Label> categoryLabel{"categoryLabel"};
  Wired<Button> categoryTemplate{"categoryTemplate"};  // with an image and a label below it
  Wired<ObjectButton> objectButtonTemplate{"objectButtonTemplate"};
  Wired<Button> recentObjectButton{"recentObjectButton"},
      clearRecentObjectsButton{"clearRecentObjectsButton"};
  Wired<SceneObject> noCustomObjectInstruction{"noCustomObjectInstruction"},
      historyEmptyIndicator{"historyEmptyIndicator"}, LoadingSpinner{"LoadingSpinner"};

  void Constructor(CustomComponentController& customComponentController, Object3DManager& object3DManager);

  // Show a category; the one asked for last.
  void PopulatePredefinedObjectCategory(const std::string& category);
  void PopulateRecentObject();

  // Pick an object that is shown.
  void LoadTemplate(const std::string& name);
  void OnClick_ObjectButton(ObjectButton& button, const UserObjectInfoModel& record);
  // Or any other.
  void LoadTemplateFromDeeplink(const std::string& name);
  void LoadCustomComponentFromDeeplink(const std::string& itemId);

  void RecordPick(const std::string& name);
  void ClearRecentObjects();

  void OnFirstFrame() override;

 private:
  using Buttons = std::vector<Ref<ObjectButton>>;
  using OnLoaded = std::function<void(SceneObject*)>;

  Routine Start();
  void PopulateCategories();
  Routine ShowCategory(std::string category);
  Routine ShowRecentObjects();
  Routine AddPredefinedButtons(std::string category, bool onlyRecent);
  void AddUserButtons(bool onlyRecent);
  ObjectButton& CreateObjectButton(const std::string& name, SceneObject& preview);
  void CreateCustomComponentButton(const UserObjectInfoModel& record);
  void RefreshLoadedObject();
  void SortRecentObjects();
  bool IsRecent(const std::string& name) const;
  std::string TitleOf(const std::string& category) const;
  void Select(const std::string& category, Button& button);
  void MoveIndicator(const UIRect& target);

  void LoadTemplateOnRequest(const BuildEvents::Create3DItemTemplate& event);
  void LoadPredefined(const std::string& name, const std::string& label, OnLoaded onLoaded);
  void Announce(SceneObject& objectTemplate, const std::string& name);

  Ref<CustomComponentController> customComponentController;
  Ref<Object3DManager> object3DManager;
  RoutineHandle showing_;
  PerLife<Tween> indicatorMove_;
  Ref<SceneObject> errorBox_;
};

// "Downloading Sofa\n(1.5 MB/3.0 MB)"
std::string DownloadText(const std::string& label, const FetchProgress& progress);

}  // namespace Editor

}  // namespace Mokura
