/*
 * Fades and slides the panels above the page, and stores the switch of the music. Showing
 * activates the object before its fade; hiding deactivates it only once the fade or slide is
 * complete, so that the movement stays visible to its end.
 */
#include "games/letters/TopPanelManager.h"

#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "interactions/sounds/SoundManager.h"
#include "ui/motion/RectTweens.h"

namespace Mokura::Games {

namespace {

constexpr float seconds = 0.5f, outOfSight = -1000;

Tween Fade(CanvasGroup& group, float alpha) {
  // A fade still running would go on writing alpha against the new one. Starting from the present
  // alpha lets a fade turn round midway, say at 0.4, without a jump.
  Tween::KillAllOf(group);
  return Tween::Between(group, group.alpha, alpha, seconds, [&group](float value) { group.alpha = value; })
      .SetEase(Ease::OutQuad);
}

}  // namespace

void TopPanelManager::HideTutorial() {
  TweenAnchoredPosition(*Tutorial, {Tutorial->AnchoredPosition().x, outOfSight}, seconds)
      .SetEase(Ease::OutQuad)
      .OnComplete([this] { Tutorial->Owner().SetActive(false); });
  TweenAlphaOf(*Overlay, 0, seconds).SetEase(Ease::OutQuad).OnComplete([this] {
    Overlay->Owner().SetActive(false);
  });
}

void TopPanelManager::ShowCanvasGroup(CanvasGroup& group) {
  group.Owner().SetActive(true);
  Fade(group, 1);
}

void TopPanelManager::HideCanvasGroup(CanvasGroup& group) {
  Fade(group, 0).OnComplete([&group] { group.Owner().SetActive(false); });
}

void TopPanelManager::ToggleBGM(bool isOn) {
  GetApp().Service<Preferences>().SetInt("BGM", isOn);
  if (auto& music = Interactions::SoundManager::Instance) music->SetMuteBGM(!isOn);
}

}  // namespace Mokura::Games
