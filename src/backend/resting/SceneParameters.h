#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Json.h"

namespace Mokura {

// What one app scene may hand to the next.
struct SceneParameter {
  virtual ~SceneParameter() = default;
};
struct FeedParameter : SceneParameter {
  std::string FeedType;
  Json LastProjectID;
  float LastScrollValue = 0;
  std::string CategoryFilter;
};
struct ExploreDetailParameter : SceneParameter {
  std::vector<std::string> ProjectID;
};
struct UserDetailParameter : SceneParameter {
  std::vector<std::string> UserID;
};

}  // namespace Mokura
