/*
 * One entry of a list of found users; the ID is kept beside the label and isn't written into it.
 */
#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura {

// A user who was found.
class SearchResultObject final : public UIComponent {
 public:
  Ref<Image> UserPhoto;
  Wired<Label> Username{"Username"};
  std::string UserID;
  void SetUsername(const std::string& username, const std::string& userID);
};

}  // namespace Mokura
