#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Interactions {

// A card with a heading that shows a text, a picture or a link.
class LabeledContent final : public Component {
 public:
  enum class ContentType { Text, Image, Link };

  Wired<Label> label{"label"}, textContent{"textContent"};
  Wired<Image> imageContent{"imageContent"};
  Wired<Button> linkContent{"linkContent"};
  Wired<Label> buttonText{"buttonText"};

  // `content`: the text, in which "<br/>" begins a new line; or the picture's address; or the link's.
  void SetContent(ContentType type, const std::string& labelContent, const std::string& content);
  void HideContent();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("HideContent", &LabeledContent::HideContent);
  }

 private:
  Routine IELoadPicture(std::string address);

  std::string link_;
  RoutineHandle loading_;
};

// A card that is read from its parent's -z side. Metres.
LabeledContent& AddContentCard(SceneObject& parent, Vec3 position, Vec2 size);

}  // namespace Mokura::Interactions
