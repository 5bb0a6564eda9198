#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"

namespace Mokura::Tutorials {

// Nine places in a rectangle, by the anchors of what is there; what lies elsewhere counts as the middle.
enum class GridCell {
  TopLeft,
  Top,
  TopRight,
  Left,
  Center,
  Right,
  BottomLeft,
  Bottom,
  BottomRight,
};

// Leads through a screen in a few hints: a balloon that points at one control after the other, or prepared
// panels. Each series is seen once; one that was left goes on where it was.
class OnBoardingController final : public Component {
 public:
  struct OnBoardingData {
    std::string Text;
    Vec2 BalloonPosition{0};
    Vec2 ArrowAnchorMax{0.5f}, ArrowAnchorMin{0.5f};  // in the balloon, which it leaves there
    Vec2 BalloonSize{0};
    Vec2 AnchorMin{0.5f}, AnchorMax{0.5f};  // of the balloon's parent and of the mask
    bool UseMask = false;
    Vec2 MaskPosition{0}, MaskSize{0};
  };

  // The balloon and its parts; none of them in a series of panels.
  Ref<Label> TextLabel;
  Ref<UIRect> BalloonTransform, BalloonParent, Arrow;
  Ref<UIRect> Mask;         // frames what a step is about
  Ref<SceneObject> Masked;  // is shown with it

  bool UseData = true;  // balloons; else the panels
  std::string TutorialGroup;
  bool AutoStart = false;
  bool Test = false;  // every check begins the series anew
  std::vector<OnBoardingData> Data;
  std::vector<Ref<SceneObject>> Alternative;

  void CheckTutorialStatus(const std::string& tutorialGroup);
  void NextTutorial();
  void AddData(OnBoardingData step) { Data.push_back(std::move(step)); }
  void EditData(OnBoardingData step, int index) { Data.at(size_t(index)) = std::move(step); }
  bool IsOver() const { return currentIndex_ >= Count(); }
  int CurrentIndex() const { return currentIndex_; }

  static GridCell GetAnchor(Vec2 anchorMin, Vec2 anchorMax);
  static float ArrowAngle(GridCell cell);  // in degrees; 0 points up

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("NextTutorial", &OnBoardingController::NextTutorial);
    table.Add("CheckTutorialStatus", &OnBoardingController::CheckTutorialStatus);
  }

 private:
  int Count() const { return int(UseData ? Data.size() : Alternative.size()); }
  void Show();
  void ShowBalloon(const OnBoardingData& step);
  void ShowMask(const OnBoardingData& step);
  void EndBalloons();
  void ShowPanel(int index);
  void HidePanel(int index);
  std::vector<Graphic*> Balloon() const;
  std::vector<Graphic*> MaskPictures() const;
  static void Place(UIRect& rect, Vec2 position, const OnBoardingData& step);

  // Fades replace each other, and bring back what each part was built with.
  float OwnAlpha(Graphic& graphic);
  Tween Fade(Graphic& graphic, float share, float seconds);
  // Calls `change` while none of them is seen.
  void FadeAcross(const std::vector<Graphic*>& graphics, std::function<void()> change);

  int currentIndex_ = 0;
  std::map<Ref<Graphic>, float> ownAlphas_;
  PerLife<std::map<Ref<Graphic>, Tween>> fades_;
};

}  // namespace Mokura::Tutorials
