#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace Engine {

class App;

// The folder in which the app keeps its files, and the one place that makes paths below it. Names often come
// from outside (ids in projects, addresses, web pages): one that could lead elsewhere is refused. An app
// service.
class Storage {
 public:
  // The folder is $MOKURA_HOME, else "mokura" in the user's data folder. Nobody else may look into it. What
  // an earlier run left unfinished there is deleted in the background.
  explicit Storage(App&);
  explicit Storage(std::string root);

  const std::string& Root() const { return root_; }  // without a "/" at its end

  // Path({"Creations", id, id + ".pmok"}): each is one plain name.
  Result<std::string> Path(std::initializer_list<std::string_view> names) const;
  // Path of "android/animals/cat.mokura": plain names with one "/" between them.
  Result<std::string> NestedPath(std::string_view names) const;

  // Not empty, ".", or "..", and without "/", "\" and control characters.
  static bool IsPlainName(std::string_view name);

 private:
  std::string root_;
};

}  // namespace Engine
