#pragma once
#include <any>
#include <string>

namespace Mokura {

// The base of the modules that hold the app's data.
class DataModule {
 public:
  std::string Name;

  virtual ~DataModule() = default;
  virtual void Initialize() {}
  virtual void Insert(const std::any&) {}
  virtual void Update(const std::any&) {}
  virtual void Delete(const std::any&) {}
  virtual std::any FetchAll() { return {}; }
  virtual std::any FetchByID(const std::string&) { return {}; }
};

}  // namespace Mokura
