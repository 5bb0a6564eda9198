#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

// The projects that can be opened without a network: the samples, the file that was opened last, and those
// that this device has. It stands in for the web app's home page.
class ProjectList final : public Component {
 public:
  Wired<VerticalLayout> rows{"rows"};

  void OnFirstFrame() override;
  void ChooseFile();  // from anywhere, and opens it

 private:
  void OpenFile(const std::string& path);
  void EditFile(const std::string& path);
  void AddFile(const std::string& path, const std::string& origin);
  void AddProject(const std::string& id);
  struct Entry {
    std::string title, origin, file;
    std::function<void()> open, edit;
  };
  void AddRow(Entry entry);
  Routine ShowThumbnail(Ref<Image> image, std::string file);
};

}  // namespace Mokura
