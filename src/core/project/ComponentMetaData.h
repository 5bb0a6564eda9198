#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/events/Reactive.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Says who a placed object is within its project.
class ComponentMetaData : public Component {
 public:
  struct MetaData {
    bool isDefaultData = true;
    Reactive<std::string> aliasName;  // the name that users and scripts know
    Reactive<std::string> uid;        // links the object to its records in all scenes
    std::string originalName;         // id of the catalogue item or package it was made from
  };
  MetaData metaData;

  ComponentMetaData();
  ComponentMetaData(const ComponentMetaData& other);
  ~ComponentMetaData() override;

  void SetMetaData(const MetaData& source);  // takes over uid and alias
  void GenerateNewUID();

  // All living ones with that uid, in the order in which they got it.
  static std::vector<ComponentMetaData*> WithUID(const std::string& uid);

 private:
  void FollowUID();
  void Leave();

  std::string enteredUID_;
  Subscription following_;
};

}  // namespace Mokura
