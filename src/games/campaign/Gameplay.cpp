/*
 * Starts a round of the treasure hunt as soon as its settings arrive, and has a gate that raises
 * SetPlay for the player. Begin and Retry both lead through AskForGame to InitializeGame, which
 * resets the clock, registers the player and adds the pieces. Later Shuffle events bring further
 * pieces through SpawnPiece, with the same settings_ and cameraPosition_.
 */
#include "games/campaign/Gameplay.h"

#include <cmath>

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/math/Random.h"
#include "engine/scene/App.h"

namespace Mokura::Games {

Routine Gameplay::Begin() {
  co_await Introduce();
  AskForGame();
}

void Gameplay::AskForGame() {
  // The answer may come after this object is gone; the Ref is then empty and the answer is
  // dropped.
  Backend::Instance().GetTarvoGameplayContent([self = Ref(*this)](const std::string& gameData) {
    if (self) self->InitializeGame(gameData);
  });
}

void Gameplay::InitializeGame(const std::string& gameData) {
  auto settings = FromJson<TarvoGameplayContent>(gameData);
  if (!settings) return Logger::Error("The treasure hunt's settings: " + settings.Error());
  settings_ = *settings;
  playTime = settings_.playtime;
  KeepForm();
  BeginClock();
  // After BeginClock, so that the player is registered with a score of 0.
  Backend::Instance().SetTarvoUserData(Player(settings_.session));
  // Kept for the whole round, so pieces that come later still lie around its starting point.
  cameraPosition_ = CameraPlace();
  playing = true;
  AddPieces(settings_.coffee, settings_.enemy);
  HearPieces();
  initialized = true;
}

void Gameplay::SpawnPiece(bool enemy) {
  // A range of 10 draws x and z between -10 and 10, at the camera's height.
  float range = enemy ? settings_.range_spawn_enemy : settings_.range_spawn_coffee;
  float x = RandomBetween(-range, range), z = RandomBetween(-range, range);
  Place(enemy ? *ghost : *treasure, cameraPosition_ + Vec3(x, 0, z), settings_.speed_enemy,
        enemy ? settings_.point_minus : settings_.point_plus, settings_.coffee_spawn_time);
}

std::string Gameplay::TimeText() const { return "00:" + std::to_string(int(std::fmod(currentTime, 60.0f))); }

void Gameplay::TellScore() {
  Backend::Instance().UpdateTarvoScore(score, GetApp().Service<Device>().UniqueId());
}

void Gameplay::Retry() {
  // Clearing and returning to the middle come before AskForGame, whose answer reads the camera's
  // place and adds new pieces.
  DestroyAllObjects();
  StandInMiddle();
  if (music) music->Play();
  AskForGame();
  Finished->SetActive(false);
  Raise(TreasureHuntEvent::SetPlay{playing});
}

// --- The gate

void CheckGame::OnFirstFrame() {
  // Nothing can be pressed until the first OnUpdate; B and C stay off after it.
  canPlay = false;
  for (Button* button : {buttonStart.Get(), buttonA.Get(), buttonB.Get(), buttonC.Get()})
    button->interactable = false;
  status->text = "Anda belum berada di area permainan";
}

// The campaign that this app knows takes place everywhere: that is area A.
void CheckGame::OnUpdate() {
  canPlay = true;
  buttonA->interactable = buttonStart->interactable = true;
  status->text = "Silahkan bermain di Permainan A";
}

void CheckGame::PlayGame() { Raise(TreasureHuntEvent::SetPlay{canPlay}); }

}  // namespace Mokura::Games
