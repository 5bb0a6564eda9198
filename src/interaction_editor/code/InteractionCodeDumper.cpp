/*
 * Replaces the scripts of the current project by the text files of a folder, and writes them out
 * again. An import first collects everything in a local list, where Add settles clashes of names,
 * and touches the project only once each file it needs has been read. Then it checks the syntax,
 * raises OnImported and returns the faults, which don't undo the import.
 */
#include "interaction_editor/code/InteractionCodeDumper.h"

#include <algorithm>
#include <filesystem>

#include "core/project/ProjectEntries.h"
#include "engine/scripting/LuaSyntax.h"
#include "engine/storage/Files.h"

namespace Mokura::InteractionEditor {

namespace fs = std::filesystem;

namespace {

// In bytes: 4 << 20 is 4,194,304. A file of just this size still comes in, a larger one is passed
// over without a message.
constexpr int64_t longestScript = 4 << 20;

using Scripts = std::vector<std::shared_ptr<PmokLoader::ScriptFile>>;

// Scripts may have any extension, or none.
bool IsText(ByteView content) { return std::ranges::find(content, 0) == content.end(); }

// Of what editors leave beside a file: its former text, or marks of their own.
bool IsLeftover(const std::string& name) { return name.starts_with('.') || name.ends_with('~'); }

// Scripts go by their names without extension: of two with one name, "x.lua" counts.
void Add(Scripts& scripts, const std::string& name, std::string text) {
  // With "a.txt" before "a.lua", the second replaces the first in its place in the list; in the
  // other order "a.txt" is dropped. Of "a.txt" and "a.md" the one that came first stays.
  const fs::path file = name;
  auto known = std::ranges::find_if(
      scripts, [&](auto& script) { return fs::path(script->fileId).stem() == file.stem(); });
  // The empty slot marks a new name, which is filled whatever its extension. insert returns a
  // valid iterator even when the vector has moved.
  if (known == scripts.end()) known = scripts.insert(known, nullptr);
  if (!*known || file.extension() == ".lua")
    *known = std::make_shared<PmokLoader::ScriptFile>(name, std::move(text));
}

// A line for each script that is no Lua: "x.lua, line 3".
std::string FindFaults(const Scripts& scripts) {
  std::string faults;
  for (auto& script : scripts) {
    Result<void> syntax = CheckLuaSyntax(script->script);
    if (syntax) continue;
    const std::string error = syntax.Error();  // line:3: ...
    // In "line:3: ..." the first colon is at 4, so number is 5; the next colon is at 6, which
    // leaves "3".
    const size_t number = error.find(':') + 1;
    faults += "\n" + script->fileId + ", line " + error.substr(number, error.find(':', number) - number);
  }
  return faults.empty() ? "" : "These scripts have errors and don't run:" + faults;
}

}  // namespace

Result<std::string> InteractionCodeDumper::ImportFolder(const std::string& path) {
  std::error_code error;
  auto project = projectDataManager_->GetProjectScene();
  // An empty text counts as success without faults, and OnImported isn't raised.
  if (!project || !fs::is_directory(path, error)) return std::string();
  auto files = Files::ReadFolder(path);
  if (!files) return files.AsFailure();
  Scripts scripts;
  for (const std::string& file : *files) {
    const std::string name = fs::path(file).filename();
    if (IsLeftover(name) || fs::is_directory(file, error)) continue;
    // A file whose size can't be told isn't skipped here: reading it decides, and a failure there
    // ends the import.
    if (auto size = Files::Size(file); size && *size > longestScript) continue;
    Result<Bytes> content = Files::Read(file);
    if (!content) return content.AsFailure();
    if (IsText(*content)) Add(scripts, name, ScriptText(*content));
  }
  if (scripts.empty()) return Failure{"There is no script in this folder."};
  // Remembered only from here on, so a failed import leaves the former folder as the one to import
  // again.
  lastImportedFolderPath_ = path;
  project->Scripts = std::move(scripts);
  // Reads the project's list, since scripts has been moved from.
  std::string faults = FindFaults(project->Scripts);
  OnImported.Raise();
  return faults;
}

Result<void> InteractionCodeDumper::ExportFolder(const std::string& path) {
  auto project = projectDataManager_->GetProjectScene();
  if (!project) return {};
  for (auto& script : project->Scripts) {
    // Only the last part of the id is used: "a/x.lua" is written as "x.lua" directly in the
    // folder. The first failed write ends the export, and files written before it stay.
    std::string name = fs::path(script->fileId).filename();
    if (auto written = Files::Write(path + "/" + name, script->script); !written) return written;
  }
  return {};
}

}  // namespace Mokura::InteractionEditor
