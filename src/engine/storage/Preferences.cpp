/*
 * Keeps the preferences in memory and writes changes to a JSON file. Setters note the changed
 * keys; once a frame SaveInBackground may hand a copy of the values to a job, one at a time and at
 * least a second apart, while Save writes at once. Both end in File::Write, which merges the
 * changed keys into the stored file under the folder's lock. Version numbers keep an older job
 * from overwriting a newer Save.
 */
#include "engine/storage/Preferences.h"

#include <mutex>
#include <optional>
#include <utility>

#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/TaskPool.h"

namespace Engine {
namespace {

// The kind must match exactly: after SetInt with 3, GetFloat gives the fallback, not 3.0.
template <class T>
T ValueAs(const auto& values, std::string_view key, T fallback) {
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}

}  // namespace

// Written by one thread at a time, and by one window.
class Preferences::File {
 public:
  explicit File(std::string folder) : folder_(std::move(folder)) {}

  Values Load() const {
    std::optional<Values> values = Read(path_);
    if (!values) values = Read(previousPath_);
    return values.value_or(Values());
  }

  // Of `values` only those that were changed here.
  bool Write(const Values& values, const std::set<std::string>& changed, int version) {
    std::lock_guard guard(lock_);
    // A job may get here after a newer Save. With newest_ at 5, version 4 has nothing left to do:
    // Save took over its keys, so it counts as written.
    if (version < newest_) return true;  // it was overtaken
    newest_ = version;
    // Held over both the reading and the writing in Put; otherwise a change that another window
    // makes in between would be lost.
    auto lock = FolderLock::Take(folder_);
    auto saved = lock ? Put(values, changed) : lock.AsFailure();
    if (!saved) Logger::Error("preferences: " + saved.Error());
    return bool(saved);
  }

 private:
  static std::optional<Values> Read(const std::string& path);
  static std::string AsText(const Values& values);

  Result<void> Put(const Values& values, const std::set<std::string>& changed) const {
    std::optional<Values> stored = Read(path_);
    if (!stored) return Files::Write(path_, AsText(values));
    // Only a file that has just been read well becomes the previous one, so a damaged file can't
    // push out the good copy that Load falls back on.
    if (auto kept = Files::Copy(path_, previousPath_); !kept) return kept;
    for (auto& key : changed) {
      // Insert leaves an existing key alone, so the old value must go first. A changed key that
      // `values` lacks was deleted and stays erased.
      stored->erase(key);
      if (auto found = values.find(key); found != values.end()) stored->insert(*found);
    }
    return Files::Write(path_, AsText(*stored));
  }

  const std::string folder_;
  const std::string path_ = folder_ + "/preferences.json";
  const std::string previousPath_ = path_ + ".previous";  // the last good file but one
  std::mutex lock_;
  int newest_ = 0;
};

// Works on its own copies and shares the File, so it needs nothing of Preferences and can finish
// after that has gone. Its result is looked at only once Deliver has set isDone.
struct Preferences::Writing : BackgroundJob {
  Writing(std::shared_ptr<File> file, Values values, std::set<std::string> changed, int version)
      : file(std::move(file)), values(std::move(values)), changed(std::move(changed)), version(version) {}
  void Work() override { isWritten = file->Write(values, changed, version); }
  void Deliver() override { isDone = true; }

  std::shared_ptr<File> file;
  Values values;
  std::set<std::string> changed;
  int version;
  bool isWritten = false, isDone = false;
};

Preferences::Preferences(App& app) : file_(std::make_shared<File>(app.Service<Storage>().Root())) {
  values_ = file_->Load();
  frames_ = app.On(Phase::Drawing, [this, &app] { SaveInBackground(app); });
}

Preferences::~Preferences() {
  // A job under way may not have begun yet, so its changes are written here as well.
  if (!changed_.empty() || writing_) Save();
}

void Preferences::SaveInBackground(App& app) {
  if (writing_ && writing_->isDone) {
    // The keys of a failed job go back among the changed ones and are tried again with the values
    // of that time.
    if (!writing_->isWritten) changed_.merge(writing_->changed);
    writing_ = nullptr;
  }
  if (changed_.empty() || writing_ || app.Time().RealNow() < nextSave_) return;
  nextSave_ = app.Time().RealNow() + 1;
  // Emptying changed_ here lets changes made while the job runs gather for the next one.
  writing_ = std::make_shared<Writing>(file_, values_, std::exchange(changed_, {}), ++version_);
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
  // Setting an equal value causes no writing. An int 1 in place of a float 1 is a change, since
  // variants of different kinds are never equal.
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  changed_.emplace(key);
}

void Preferences::Delete(std::string_view key) {
  auto found = values_.find(key);
  if (found == values_.end()) return;
  values_.erase(found);
  changed_.emplace(key);
}

void Preferences::DeleteAll() {
  // Marks only the keys known here, so one that another window has added to the file meanwhile
  // stays.
  for (auto& [key, value] : std::exchange(values_, {})) changed_.insert(key);
}

std::optional<Preferences::Values> Preferences::File::Read(const std::string& path) {
  if (!Files::Exists(path)) return std::nullopt;
  auto text = Files::ReadText(path);
  auto json = text ? Json::Parse(*text) : Result<Json>(text.AsFailure());
  if (!json || !json->IsObject()) {
    Logger::Warning("preferences: " + path + " is damaged and is left aside");
    return std::nullopt;
  }
  Values values;
  for (auto& [key, value] : json->Members()) {
    if (value.IsInteger()) values[key] = value.AsInt();
    if (value.IsFraction()) values[key] = value.AsFloat();
    if (value.IsText()) values[key] = value.AsText();
  }
  return values;
}

std::string Preferences::File::AsText(const Values& values) {
  Json json = Json::Object();
  for (auto& [key, value] : values) {
    json.MakeObject().emplace_back(key, std::visit([](auto& held) { return Json(held); }, value));
  }
  return json.WriteIndented();
}

bool Preferences::Save() {
  if (writing_) changed_.insert(writing_->changed.begin(), writing_->changed.end());  // it may be overtaken
  bool isSaved = file_->Write(values_, changed_, ++version_);
  // After a failure the keys remain, for the next attempt.
  if (isSaved) changed_.clear();
  return isSaved;
}

}  // namespace Engine
