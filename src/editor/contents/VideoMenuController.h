#pragma once
#include "editor/contents/ContentMenu.h"

namespace Mokura::Editor {

// What a video object plays, and how.
class VideoMenuController final : public ContentMenu {
 public:
  Wired<TextInput> youtubeUrlInputField{"youtubeUrlInputField"};
  // One of these three is shown, by what the link leads to.
  Wired<Button> pasteBtn{"pasteBtn"};
  Wired<Toggle> previewBtn{"previewBtn"};  // on: the video rests
  Wired<Label> invalidUrl{"invalidUrl"};
  Wired<Toggle> loopPlay{"loopPlay"}, autoPlay{"autoPlay"}, greenScreenVideo{"greenScreenVideo"};
  Wired<SceneObject> greenScreenSetting{"greenScreenSetting"};
  // The slider's value is the video's; the field shows it as a share of the greatest one.
  Wired<Slider> sliderSensitivity{"sliderSensitivity"};
  Wired<TextInput> sensitivityGreenScreenInputText{"sensitivityGreenScreenInputText"};

  static constexpr float greatestSensitivity = 0.9f;

  void Constructor(CreationManager& creationManager) { Use(creationManager); }

  void Hide();
  void OnBackPressed() override { Hide(); }
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Component* Edited() const override;
  void Fill() override;
  void ShowLinkStatus(bool isInvalid);
  void ShowSensitivity(float value);
  void TypeSensitivity(const std::string& text);
  void Paste();
  void SetLink(const std::string& link);
  void TieSwitches();
  void OnEditVideo(const BuildModeEvents::EditVideoEvent& event);

  Ref<YoutubeSimplifiedController> selectedObject_;
  bool hasFailed_ = false;  // as shown last
};

}  // namespace Mokura::Editor
