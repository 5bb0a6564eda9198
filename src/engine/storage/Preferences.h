#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "engine/events/Subscription.h"

namespace Engine {

class App;

// Small values that outlive the app, each under a text key. Changes are written within a second, in the
// background, and when the app ends; what another window has changed stays. A value of another kind reads as
// the fallback. An app service.
class Preferences {
 public:
  explicit Preferences(App& app);
  ~Preferences();
  Preferences(const Preferences&) = delete;

  bool Has(std::string_view key) const { return values_.contains(key); }
  int GetInt(std::string_view key, int fallback = 0) const;
  float GetFloat(std::string_view key, float fallback = 0) const;
  std::string GetText(std::string_view key, std::string_view fallback = {}) const;

  void SetInt(std::string_view key, int value) { Set(key, value); }
  void SetFloat(std::string_view key, float value) { Set(key, value); }
  void SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }
  void Delete(std::string_view key);
  void DeleteAll();

  bool Save();  // now; false, and a line in the log, when it can't be written

 private:
  using Value = std::variant<int, float, std::string>;
  using Values = std::map<std::string, Value, std::less<>>;
  class File;
  struct Writing;

  void Set(std::string_view key, Value value);
  void SaveInBackground(App& app);

  Values values_;
  std::set<std::string> changed_;  // the keys of what is to be written
  std::shared_ptr<File> file_;
  std::shared_ptr<Writing> writing_;  // what is on its way
  int version_ = 0;                   // of the values that were last given to be written
  double nextSave_ = 0;
  Subscription frames_;
};

}  // namespace Engine
