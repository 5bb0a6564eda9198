#include "engine/storage/Preferences.h"

#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Engine {
namespace {

template <class T>
T ValueAs(const auto& values, std::string_view key, T fallback) {
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}

}  // namespace

Preferences::Preferences(App& app) : path_(app.Service<Storage>().Root() + "/preferences.json") {
  previousPath_ = path_ + ".previous";
  isFileGood_ = Load(path_);
  if (!isFileGood_) Load(previousPath_);
  frames_ = app.On(Phase::Drawing, [this, &app] {
    if (!isChanged_ || app.Time().RealNow() < nextSave_) return;
    nextSave_ = app.Time().RealNow() + 1;
    Save();
  });
}

Preferences::~Preferences() {
  if (isChanged_) Save();
}

int Preferences::GetInt(std::string_view key, int fallback) const { return ValueAs(values_, key, fallback); }
float Preferences::GetFloat(std::string_view key, float fallback) const {
  return ValueAs(values_, key, fallback);
}
std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
  return ValueAs(values_, key, std::string(fallback));
}

void Preferences::Set(std::string_view key, Value value) {
  auto [place, isNew] = values_.try_emplace(std::string(key), value);
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  isChanged_ = true;
}

void Preferences::Delete(std::string_view key) {
  auto found = values_.find(key);
  if (found == values_.end()) return;
  values_.erase(found);
  isChanged_ = true;
}

void Preferences::DeleteAll() {
  isChanged_ |= !values_.empty();
  values_.clear();
}

bool Preferences::Load(const std::string& path) {
  if (!Files::Exists(path)) return false;
  auto text = Files::ReadText(path);
  auto json = text ? Json::Parse(*text) : Result<Json>(text.AsFailure());
  if (!json || !json->IsObject()) {
    Logger::Warning("preferences: " + path + " is damaged and is left aside");
    return false;
  }
  for (auto& [key, value] : json->Members()) {
    if (value.IsInteger()) values_[key] = value.AsInt();
    if (value.IsFraction()) values_[key] = value.AsFloat();
    if (value.IsText()) values_[key] = value.AsText();
  }
  return true;
}

bool Preferences::Save() {
  Json json = Json::Object();
  for (auto& [key, value] : values_) {
    json.MakeObject().emplace_back(key, std::visit([](auto& held) { return Json(held); }, value));
  }
  auto saved = isFileGood_ ? Files::Copy(path_, previousPath_) : Result<void>();
  if (saved) saved = Files::Write(path_, json.WriteIndented());
  if (!saved) {
    Logger::Error("preferences: " + saved.Error());
    return false;
  }
  isFileGood_ = true;
  isChanged_ = false;
  return true;
}

}  // namespace Engine
