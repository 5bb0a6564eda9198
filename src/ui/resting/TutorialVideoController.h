#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "ui/panels/UIPanel.h"

namespace Mokura {

// A panel that plays some videos one after another, beside the list of them.
class TutorialVideoController final : public UIComponent {
 public:
  struct Tutorial {
    std::string URL, Title, Description;
    Ref<UIRect> entry;  // in the list; with a label, which gets the title
  };
  std::vector<Tutorial> Tutorials;
  Wired<VideoPlayer> Player{"Player"};
  Wired<RawImage> Screen{"Screen"};                  // shows what plays
  Wired<Image> Overlay{"Overlay"};                   // darkens what lies behind the panel
  Wired<UIRect> CurrentTutorial{"CurrentTutorial"};  // lies over the entry of the video that plays
  Wired<Label> Description{"Description"};
  Wired<UIPanel> tutorialPanel{"tutorialPanel"};

  void ShowPanel(bool isImmediate);  // from the first video on
  void HidePanel(bool isImmediate);
  void ChangeVideo(int index);
  int CurrentTutorialIndex() const { return currentTutorialIndex_; }  // past the end: all were played

  void OnFirstFrame() override;
  void OnLateUpdate() override;

 private:
  void NextVideo();

  int currentTutorialIndex_ = 0;
  PerLife<Tween> overlayTween_;
};

}  // namespace Mokura
