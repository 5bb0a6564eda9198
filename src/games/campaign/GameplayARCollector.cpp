/*
 * Leads the player by buttons from the AR check through the form and the menu into a round of
 * collecting, and wires these buttons itself. A form that passes calls AskForGame, and
 * InitializeGame then enables the play button, whose handler starts PlayGame. PlayGame counts
 * down, sets playing and adds the pieces. Retry takes the same way without form and button, by
 * asking with playImmediate set.
 */
#include "games/campaign/GameplayARCollector.h"

#include <algorithm>
#include <cstdio>

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/math/Random.h"
#include "engine/scene/App.h"

namespace Mokura::Games {

namespace {

// "1.10.2" reads 1102.
long NumberOf(std::string version) {
  std::erase(version, '.');
  return std::strtol(version.c_str(), nullptr, 10);
}

}  // namespace

void GameplayARCollector::OnComponentCreated() {
  GameRound::OnComponentCreated();
  auto on = [this](Wired<Button>& button, auto action) { button->Clicked.Subscribe(*this, action); };
  auto turn = [](Wired<SceneObject>& from, Wired<SceneObject>& to) {
    from->SetActive(false);
    to->SetActive(true);
  };
  on(resetARButton, [this] { resetARTrigger->ResetARFunction(); });
  on(startGameButton, [this, turn] {
    // The handlers run after this method has returned, so they hold copies of turn.
    turn(checkARPanel, form);
    StartGame();
  });
  on(updateAppButton, [this] { UpdateApp(); });
  for (auto* exit : {&exitGameNotSupportButton, &exitGameButton, &finishGameButton})
    on(*exit, [this] { ExitGame(); });
  on(submitFormButton, [this] {
    // Hidden even if the form is then refused; SpawnPiece still uses its position.
    placeHolderObject->SetActive(false);
    SubmitForm();
  });
  on(cancelSubmitFormButton, [this, turn] { turn(form, checkARPanel); });
  on(closeNotifFormData, [this] { checkForm->SetActive(false); });
  on(playGameButton, [this] {
    menu->SetActive(false);
    timePanel->SetActive(true);
    scorePanel->SetActive(true);
    StartRoutine(PlayGame());
  });
  on(retryGameButton, [this] { Retry(); });
  playGameButton->interactable = false;  // until the settings are here
}

void GameplayARCollector::StartGame() {
  if (NumberOf(Settings::Text("appVersion")) < NumberOf(minimumAppVersion)) minVersionNotif->SetActive(true);
}

void GameplayARCollector::UpdateApp() {
  bool isIos = GetApp().Service<Device>().platform == Platform::Ios;
  MokuraUtility::OpenPage(Settings::Text(isIos ? "iosStorePage" : "androidStorePage"));
}

void GameplayARCollector::AskForGame(bool playImmediate) {
  Backend::Instance().GetCollectorGameplayContent(
      eventName, [self = Ref(*this), playImmediate](const std::string& gameData) {
        if (self) self->InitializeGame(gameData, playImmediate);
      });
}

void GameplayARCollector::InitializeGame(const std::string& gameData, bool playImmediate) {
  auto settings = FromJson<CollectorGameplayContent>(gameData);
  if (!settings) return Logger::Error("The settings of " + eventName + ": " + settings.Error());
  settings_ = *settings;
  playTime = settings_.playtime;
  // Needs settings_ for the session, and a score that is already 0, because BeginClock runs later,
  // in PlayGame.
  Backend::Instance().SetCollectorUserData({Player(settings_.session)}, eventName);
  HearPieces();
  Raise(ARCollector::SetTotalEnemy{settings_.total_enemy});
  // The clock still stands, because OnUpdate also waits for playing.
  initialized = playGameButton->interactable = true;
  if (playImmediate) StartRoutine(PlayGame());
}

Routine GameplayARCollector::PlayGame() {
  co_await Introduce();
  // Shows a full clock during the countdown; it starts to run when playing is set.
  BeginClock();
  countDownPlayPanel->SetActive(true);
  co_await Seconds(3);
  countDownPlayPanel->SetActive(false);
  playing = true;
  // SetPlaying(false) hid the parent at the end of the last round, and setting playing directly
  // doesn't bring it back.
  parentObjects->SetActive(true);
  AddPieces(settings_.total_coin, settings_.total_enemy);
}

// Draws up to 100 offsets and returns the first that is longer than `distance`. If none is, the
// farthest one has to do, so the loop ends even with ranges that are too small: {10, 5, 10} with a
// minHeight of 0 reaches at most 15 units, so a distance of 80 can't be met. x and z get a random
// sign, while the height stays between minHeight and range.y.
Vec3 GameplayARCollector::DrawOffset(Vec3 range, float minHeight, float distance) {
  constexpr int mostDraws = 100;
  auto side = [] { return RandomIndex(2) ? 1.0f : -1.0f; };
  Vec3 farthest(0);
  for (int i = 0; i < mostDraws; ++i) {
    Vec3 offset(side() * RandomBetween(0, range.x), RandomBetween(minHeight, range.y),
                side() * RandomBetween(0, range.z));
    if (glm::length(offset) > distance) return offset;
    if (glm::length(offset) > glm::length(farthest)) farthest = offset;
  }
  return farthest;
}

void GameplayARCollector::SpawnPiece(bool isEnemy) {
  const auto& originals = isEnemy ? enemy : coin;
  // Without a template no piece appears, and no index is drawn from an empty list.
  if (originals.empty()) return;
  const CollectorGameplayContent& to = settings_;
  Vec3 offset =
      isEnemy
          ? DrawOffset({to.range_spawn_enemy_max_x, to.range_spawn_enemy_max_y, to.range_spawn_enemy_max_z},
                       to.range_spawn_enemy_min_y, to.distance_enemy_with_player)
          : DrawOffset({to.range_spawn_coin_max_x, to.range_spawn_coin_max_y, to.range_spawn_coin_max_z},
                       to.range_spawn_coin_min_y, to.distance_coin_with_player);
  // The first enemy takes the place of the placeholder instead of the drawn offset. exchange sets
  // the flag on that call, and Retry doesn't clear it, so later rounds draw a place for all
  // enemies. Coins never reach the exchange and can't use up the turn.
  if (isEnemy && !std::exchange(firstPlaceEnemy_, true)) offset = placeHolderObject->Position();
  // Counted from where the camera is now, so a piece that comes during the round lies around the
  // player's current place.
  Place(*originals[size_t(RandomIndex(originals.size()))], CameraPlace() + offset, to.speed_enemy,
        isEnemy ? to.point_minus : to.point_plus, to.coin_spawn_time);
}

// The pieces are hidden at the end of a round, not destroyed; Retry does that.
void GameplayARCollector::SetPlaying(bool isPlaying) {
  GameRound::SetPlaying(isPlaying);
  parentObjects->SetActive(isPlaying);
}

std::string GameplayARCollector::TimeText() const {
  // 75.8 seconds read "01:15", and a clock that has run below zero reads "00:00".
  int seconds = std::max(int(currentTime), 0);
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
  return text;
}

void GameplayARCollector::TellScore() {
  Backend::Instance().UpdateCollectorScore(eventName, score, GetApp().Service<Device>().UniqueId(),
                                           settings_.session);
}

void GameplayARCollector::Retry() {
  // Reset here already, because InitializeGame sends the player's score before PlayGame gets to
  // BeginClock.
  score = 0;
  ShowScore();
  DestroyAllObjects();
  StandInMiddle();
  if (music) music->Play();
  AskForGame(true);
  Finished->SetActive(false);
  // After End playing is still false here, since PlayGame sets it after the three seconds;
  // listeners are thus told to rest during the countdown.
  Raise(TreasureHuntEvent::SetPlay{playing});
}

}  // namespace Mokura::Games
