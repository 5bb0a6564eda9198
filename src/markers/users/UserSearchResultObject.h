#pragma once
#include <string>

#include "backend/api/ApiResponses.h"
#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Markers {

// A user whose markers can be chosen.
class UserSearchResultObject final : public UIComponent {
 public:
  Wired<Label> username{"username"};
  Wired<RoundedRect> image{"image"};  // their portrait
  Wired<Button> setUserButton{"setUserButton"};
  std::string userID;
  UserProfileResults profile;

  void SetData(const std::string& name, const std::string& imagePath);  // of an active object

 private:
  Routine ShowPortrait(std::string address);

  RoutineHandle portrait_;
};

}  // namespace Mokura::Markers
