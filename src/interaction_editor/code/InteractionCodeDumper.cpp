#include "interaction_editor/code/InteractionCodeDumper.h"

#include <filesystem>

#include "engine/storage/Files.h"

namespace Mokura::InteractionEditor {

namespace fs = std::filesystem;

namespace {

constexpr int64_t longestScript = 4 << 20;

// Scripts may have any extension, or none.
bool IsText(const std::string& content) { return content.find('\0') == content.npos; }

}  // namespace

Result<void> InteractionCodeDumper::ImportFolder(const std::string& path) {
  std::error_code error;
  auto project = projectDataManager_->GetProjectScene();
  if (!project || !fs::is_directory(path, error)) return {};
  decltype(project->Scripts) scripts;
  for (const std::string& file : Files::List(path)) {
    if (fs::is_directory(file, error)) continue;
    if (auto size = Files::Size(file); size && *size > longestScript) continue;
    Result<std::string> text = Files::ReadText(file);
    if (!text) return text.AsFailure();
    if (!IsText(*text)) continue;
    scripts.push_back(
        std::make_shared<PmokLoader::ScriptFile>(fs::path(file).filename().string(), text.Take()));
  }
  if (scripts.empty()) return Failure{"There is no script in this folder."};
  lastImportedFolderPath_ = path;
  project->Scripts = std::move(scripts);
  OnImported.Raise();
  return {};
}

Result<void> InteractionCodeDumper::ExportFolder(const std::string& path) {
  auto project = projectDataManager_->GetProjectScene();
  if (!project) return {};
  for (auto& script : project->Scripts) {
    std::string name = fs::path(script->fileId).filename();
    if (auto written = Files::Write(path + "/" + name, script->script); !written) return written;
  }
  return {};
}

}  // namespace Mokura::InteractionEditor
