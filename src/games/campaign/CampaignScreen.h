#pragma once
#include <string>
#include <vector>

#include "engine/scene/AppScene.h"
#include "engine/ui/Widgets.h"
#include "games/GameModels.h"
#include "games/campaign/GameRound.h"
#include "games/campaign/ObjectScript.h"
#include "tutorials/pages/OnboardingTutorialContent.h"

// What the screens of the campaigns' games have in common.
namespace Mokura::Games {

// The device's surroundings, in which the player moves. `safeArea` holds all controls; `notSupported` covers
// them on devices without AR.
struct CampaignScreen {
  AppScene& scene;
  SceneObject& safeArea;
  SceneObject& pieces;
  Button& leaveUnsupported;
};
CampaignScreen AddCampaignScreen(AppScene& scene);

// A card in the middle of the screen; hidden, with what it covers.
VerticalLayout& AddCard(SceneObject& safeArea, const std::string& name, const std::string& title);
SceneObject& CardOwner(const VerticalLayout& card);  // to show and hide it by
Label& AddText(Parent parent, const std::string& text);

// Time, score and the way out; hidden. Wires the round's fields for them.
struct PlayControls {
  SceneObject& object;
  Button& exit;
  SceneObject& score;
};
PlayControls AddPlayControls(CampaignScreen& screen, GameRound& round);

struct FormButtons {
  Button &submit, &cancel, &closeNotice;
};
FormButtons AddForm(SceneObject& safeArea, GameRound& round);
struct EndButtons {
  Button &again, &exit;
};
EndButtons AddEnd(SceneObject& safeArea, GameRound& round);

struct Hint {
  Icon icon;
  const char* title;
  const char* text;
};
// Shown one after the other before somebody's first round, and never again.
void AddIntroduction(SceneObject& safeArea, GameRound& round, const std::string& group,
                     const std::vector<Hint>& hints);
// Swiped pages.
Tutorials::OnboardingTutorialContent& AddHowToPlay(SceneObject& safeArea, const std::vector<Hint>& pages);

// A template of a piece with that look.
SceneObject& AddPiece(CampaignScreen& screen, const GameModels& models, const char* model, bool isEnemy);
void AddSounds(CampaignScreen& screen, GameRound& round);

}  // namespace Mokura::Games
