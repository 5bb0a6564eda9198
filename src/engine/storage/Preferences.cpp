#include "engine/storage/Preferences.h"

#include <mutex>

#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/TaskPool.h"

namespace Engine {
namespace {

template <class T>
T ValueAs(const auto& values, std::string_view key, T fallback) {
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}

}  // namespace

// Written by one thread at a time.
class Preferences::File {
 public:
  explicit File(std::string path) : path(std::move(path)), previousPath(this->path + ".previous") {}

  bool Write(const std::string& text, int version) {
    std::lock_guard guard(lock_);
    if (version < newest_) return true;  // it was overtaken
    newest_ = version;
    auto saved = isGood ? Files::Copy(path, previousPath) : Result<void>();
    if (saved) saved = Files::Write(path, text);
    if (!saved) Logger::Error("preferences: " + saved.Error());
    isGood = isGood || saved;
    return bool(saved);
  }

  const std::string path;
  const std::string previousPath;  // the last good file but one, should the newest be damaged
  bool isGood = false;

 private:
  std::mutex lock_;
  int newest_ = 0;
};

struct Preferences::Writing : BackgroundJob {
  Writing(std::shared_ptr<File> file, std::string text, int version)
      : file(std::move(file)), text(std::move(text)), version(version) {}
  void Work() override { isWritten = file->Write(text, version); }
  void Deliver() override { isDone = true; }

  std::shared_ptr<File> file;
  std::string text;
  int version;
  bool isWritten = false, isDone = false;
};

Preferences::Preferences(App& app)
    : file_(std::make_shared<File>(app.Service<Storage>().Root() + "/preferences.json")) {
  file_->isGood = Load(file_->path);
  if (!file_->isGood) Load(file_->previousPath);
  frames_ = app.On(Phase::Drawing, [this, &app] { SaveInBackground(app); });
}

Preferences::~Preferences() {
  if (isChanged_ || writing_) Save();
}

void Preferences::SaveInBackground(App& app) {
  if (writing_ && writing_->isDone) {
    isChanged_ |= !writing_->isWritten;
    writing_ = nullptr;
  }
  if (!isChanged_ || writing_ || app.Time().RealNow() < nextSave_) return;
  nextSave_ = app.Time().RealNow() + 1;
  isChanged_ = false;
  writing_ = std::make_shared<Writing>(file_, Text(), ++version_);
  app.Service<TaskPool>().Run(writing_);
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

std::string Preferences::Text() const {
  Json json = Json::Object();
  for (auto& [key, value] : values_) {
    json.MakeObject().emplace_back(key, std::visit([](auto& held) { return Json(held); }, value));
  }
  return json.WriteIndented();
}

bool Preferences::Save() {
  bool isSaved = file_->Write(Text(), ++version_);
  if (isSaved) isChanged_ = false;
  return isSaved;
}

}  // namespace Engine
