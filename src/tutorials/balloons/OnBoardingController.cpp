/*
 * Leads through a series of steps and stores the current index in the Preferences under
 * TutorialGroup. CheckTutorialStatus() loads the index, NextTutorial() raises it, and both end in
 * Show(), which stores it and brings the screen in line. With UseData one balloon, and a mask if
 * there is one, moves from step to step; otherwise each step has its own panel in Alternative. All
 * changes of alpha go through Fade(), which keeps one tween for each graphic.
 */
#include "tutorials/balloons/OnBoardingController.h"

#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/motion/RectTweens.h"

namespace Mokura::Tutorials {

// --- The series

void OnBoardingController::OnFirstFrame() {
  if (AutoStart) CheckTutorialStatus(TutorialGroup);
}

void OnBoardingController::CheckTutorialStatus(const std::string& tutorialGroup) {
  TutorialGroup = tutorialGroup;
  auto& preferences = GetApp().Service<Preferences>();
  // Forgets the progress, so a test starts at the first step each time.
  if (Test) preferences.Delete(TutorialGroup);
  // A negative number counts as the first step.
  currentIndex_ = std::max(preferences.GetInt(TutorialGroup), 0);
  Show();
}

void OnBoardingController::NextTutorial() {
  // Further presses while the last balloon fades out must not raise the stored index.
  if (IsOver()) return;
  ++currentIndex_;
  Show();
}

// Stored before it is shown: whoever leaves in the middle sees it again.
void OnBoardingController::Show() {
  // The index after the last step is stored too: after four steps it is 4, which ends the series
  // at once at the next start.
  GetApp().Service<Preferences>().SetInt(TutorialGroup, currentIndex_);
  if (!UseData) {
    // Hides the step before this one. At index 0 that is -1, which HidePanel() ignores; an index
    // of 7 with four panels is cut to 4, so the last one, 3, is hidden.
    HidePanel(std::min(currentIndex_, Count()) - 1);
    if (!IsOver()) ShowPanel(currentIndex_);
  } else if (IsOver()) {
    EndBalloons();
  } else {
    ShowBalloon(Data[size_t(currentIndex_)]);
    ShowMask(Data[size_t(currentIndex_)]);
  }
}

// --- Balloons

GridCell OnBoardingController::GetAnchor(Vec2 anchorMin, Vec2 anchorMax) {
  auto third = [](float min, float max, const float(&places)[3]) {
    for (int i = 0; i < 3; ++i) {
      if (min == places[i] && max == places[i]) return i;
    }
    return -1;
  };
  // The places for y run from 1 to 0 because row 0 is the top. Right in the middle gives column 2
  // and row 1, so cell 5. Stretched or other anchors match no place and count as the center.
  int column = third(anchorMin.x, anchorMax.x, {0, 0.5f, 1}),
      row = third(anchorMin.y, anchorMax.y, {1, 0.5f, 0});
  return column < 0 || row < 0 ? GridCell::Center : GridCell(row * 3 + column);
}

float OnBoardingController::ArrowAngle(GridCell cell) {
  // Degrees counterclockwise for an arrow that points up, row by row from the top left: cell 5 has
  // -90 and so points right.
  constexpr float angles[] = {45, 0, -45, 90, 0, -90, 135, 180, -135};
  return angles[size_t(cell)];
}

void OnBoardingController::Place(UIRect& rect, Vec2 position, const OnBoardingData& step) {
  // The anchors come first, as the position is measured from them.
  rect.SetAnchors(step.AnchorMin, step.AnchorMax);
  rect.SetAnchoredPosition(position);
}

std::vector<Graphic*> OnBoardingController::Balloon() const {
  // The text stays last: FadeAcross() waits for the last graphic, and EndBalloons() for the text.
  return {BalloonTransform->GetComponent<Graphic>(), Arrow->GetComponent<Graphic>(), TextLabel.Get()};
}

std::vector<Graphic*> OnBoardingController::MaskPictures() const {
  std::vector<Graphic*> pictures;
  if (Mask) pictures.push_back(Mask->GetComponent<Graphic>());
  if (Masked) pictures.push_back(Masked->GetComponent<Graphic>());
  std::erase(pictures, nullptr);
  return pictures;
}

void OnBoardingController::ShowBalloon(const OnBoardingData& step) {
  BalloonParent->Owner().SetActive(true);
  // The step is copied into the change, which runs later, when the old balloon has faded out.
  FadeAcross(Balloon(), [this, step] {
    Place(*BalloonParent, step.BalloonPosition, step);
    TextLabel->text = step.Text;
    BalloonTransform->SetSize(step.BalloonSize);
    Arrow->SetAnchors(step.ArrowAnchorMin, step.ArrowAnchorMax);
    Arrow->Owner().SetLocalEulerAngles(
        {0, 0, ArrowAngle(GetAnchor(step.ArrowAnchorMin, step.ArrowAnchorMax))});
    Arrow->SetAnchoredPosition({0, 0});
  });
}

void OnBoardingController::ShowMask(const OnBoardingData& step) {
  if (Mask) Mask->Owner().SetActive(step.UseMask);
  if (Masked) Masked->SetActive(step.UseMask);
  // Masked may be there without a mask, so it is switched before this return.
  if (!Mask || !step.UseMask) return;
  FadeAcross({Mask->GetComponent<Graphic>()}, [this, step] {
    Place(*Mask, step.MaskPosition, step);
    Mask->SetSize(step.MaskSize);
  });
}

void OnBoardingController::EndBalloons() {
  constexpr float seconds = 0.5f;
  for (Graphic* graphic : MaskPictures()) Fade(*graphic, 0, seconds);
  for (Graphic* graphic : Balloon()) Fade(*graphic, 0, seconds);
  (*fades_)[*TextLabel].OnComplete([this] {
    // All fades last equally long, so the end of the text's fade stands for all, and nothing
    // vanishes abruptly.
    BalloonParent->Owner().SetActive(false);
    if (Mask) Mask->Owner().SetActive(false);
    if (Masked) Masked->SetActive(false);
  });
}

// --- Panels

void OnBoardingController::ShowPanel(int index) {
  SceneObject& panel = *Alternative[size_t(index)];
  panel.SetActive(true);
  for (Graphic* graphic : panel.GetComponentsInChildren<Graphic>()) {
    // If it were noted after the next line, it would be 0, and the panel would stay invisible.
    OwnAlpha(*graphic);  // before it is lost
    graphic->color.a = 0;
    Fade(*graphic, 1, 0.5f);
  }
}

void OnBoardingController::HidePanel(int index) {
  if (index < 0) return;
  SceneObject& panel = *Alternative[size_t(index)];
  Tween last;
  // The fades take equally long, so the last one can switch the panel off for all.
  for (Graphic* graphic : panel.GetComponentsInChildren<Graphic>()) last = Fade(*graphic, 0, 0.1f);
  last.OnComplete([panel = Ref(panel)] { panel->SetActive(false); });
}

// --- Fading

float OnBoardingController::OwnAlpha(Graphic& graphic) {
  // Keeps the first value seen, since later ones may come from the middle of a fade.
  return ownAlphas_.try_emplace(graphic, graphic.color.a).first->second;
}

Tween OnBoardingController::Fade(Graphic& graphic, float share, float seconds) {
  // A share of the graphic's own alpha: one designed at 0.8 returns to 0.8, not to 1.
  float target = OwnAlpha(graphic) * share;
  Tween& fade = (*fades_)[graphic];
  // Two tweens at once would both write the same alpha.
  fade.Kill();
  fade = TweenAlphaOf(graphic, target, seconds).SetEase(Ease::OutQuad);
  return fade;
}

void OnBoardingController::FadeAcross(const std::vector<Graphic*>& graphics, std::function<void()> change) {
  // For each direction, so a change takes half a second. The list must hold at least one graphic,
  // as its last one carries the change.
  constexpr float seconds = 0.25f;
  for (Graphic* graphic : graphics) Fade(*graphic, 0, seconds);
  (*fades_)[*graphics.back()].OnComplete([this, graphics, change = std::move(change)] {
    // Everything is invisible now, so text, size and place can jump unseen.
    change();
    for (Graphic* graphic : graphics) Fade(*graphic, 1, seconds);
  });
}

}  // namespace Mokura::Tutorials
