#pragma once
#include <functional>
#include <string>

#include "project/LoadGameSettings.h"

namespace Mokura {

// Loads projects into an app scene that shows them without changing them: the viewer, the marker scanner.
class ViewerProjectLoader : public Component {
 public:
  using PMOKDataPtr = PmokLoader::PMOKDataPtr;

  static ViewerProjectLoader* Instance();  // of the app scene that is shown

  void Constructor(LoadGameSettings& settings) { settings_ = settings; }
  // For a caller who has places of his own for the objects.
  const LoadGameSettings& GetLoadGameSettings() const { return settings_; }

  void LoadData(const std::string& roomID, bool isEditor, PMOKDataPtr pmokData,
                std::function<void()> onComplete);
  // Leaves it to the caller to show the objects: he raises ObjectReadyToShow. The handle ends some time after
  // `onComplete` was called.
  RoutineHandle LoadData(const std::string& roomID, bool isEditor, LoadGameSettings loadSettings,
                         PMOKDataPtr pmokData, std::function<void()> onComplete);
  void SetCurrentSceneProject(const std::string& roomID);  // shows its first scene

 private:
  inline static Ref<ViewerProjectLoader> instance_;
  LoadGameSettings settings_;
};

}  // namespace Mokura
