#pragma once
#include <map>
#include <string>

#include "core/Engine.h"
#include "engine/images/Picture.h"
#include "engine/scene/Component.h"

namespace Mokura::Markers {

// The pictures that the user has chosen as targets, in a folder of their own. They stay until the next one is
// chosen.
class FilesManager final : public Component {
 public:
  std::string MarksDirectory;
  bool isWriting = false;

  // Ends when "TargetMarker.jpg" is complete. Nothing happens while another one is being written.
  Routine TakePhoto(std::shared_ptr<const Picture> photo);
  // Names without endings, and paths.
  std::map<std::string, std::string> GetDirectoryName_FileDic() const;
  void ClearTexture();

  void OnComponentCreated() override;
};

}  // namespace Mokura::Markers
