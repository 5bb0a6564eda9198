/*
 * Runs what surrounds a timed round: the player's form, the clock, the score, the closing panel
 * and the placing of pieces. SubmitForm opens the menu and hands over to AfterForm; a derived game
 * sets playTime before it calls BeginClock, then adds its pieces. OnUpdate counts down while both
 * initialized and playing are true, and score events change the score meanwhile. Below zero, End
 * raises SetPlay, which comes back through OnPlay, so HearPieces must have run before the time is
 * up.
 */
#include "games/campaign/GameRound.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/state/GameStatic.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/device/Device.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Theme.h"
#include "games/campaign/ObjectScript.h"

namespace Mokura::Games {

// --- The form

std::array<std::pair<std::string, TextInput*>, 3> GameRound::Fields() const {
  // The derived game builds the keys, for example "usernameTarvo". The collector's keys contain
  // its eventName, which therefore has to be set before OnComponentCreated reads the stored
  // answers.
  return {{{FormKey("username"), inputName.Get()},
           {FormKey("email"), inputEmail.Get()},
           {FormKey("telp"), inputTelp.Get()}}};
}

void GameRound::OnComponentCreated() {
  StandInMiddle();
  auto& preferences = GetApp().Service<Preferences>();
  for (auto& [key, input] : Fields()) {
    if (preferences.Has(key)) input->SetText(preferences.GetText(key));
  }
}

void GameRound::KeepForm() {
  for (auto& [key, input] : Fields()) GetApp().Service<Preferences>().SetText(key, input->Text());
}

void GameRound::Mark(TextInput& input, bool isWrong) {
  if (auto* field = input.GetComponent<RoundedRect>())
    field->outline = isWrong ? CurrentTheme().danger : CurrentTheme().line;
}

void GameRound::SubmitForm() {
  constexpr size_t shortestNumber = 8;
  const std::string &email = inputEmail->Text(), &number = inputTelp->Text();
  bool isEmailRight = email.find('@') != std::string::npos;
  // Eight characters with a leading 0 are the least that passes: "08123456" does, "0812345" and
  // "+62812345" don't.
  bool isNumberRight = number.starts_with('0') && number.size() >= shortestNumber;
  bool isComplete = std::ranges::none_of(Fields(), [](auto& field) { return field.second->Text().empty(); });
  Mark(*inputName, inputName->Text().empty());
  Mark(*inputEmail, !isEmailRight);
  Mark(*inputTelp, !isNumberRight);
  if (!isComplete || !isEmailRight || !isNumberRight) {
    // When email and number are both wrong, the message names the email; the outlines mark both.
    if (isComplete) {
      checkFormMessage->text =
          isEmailRight ? "Mohon isi nomor telepon dengan benar" : "Mohon isi email dengan benar";
    }
    checkForm->SetActive(true);
    return;
  }
  KeepForm();
  form->SetActive(false);
  menu->SetActive(true);
  AfterForm();
}

// Reads the inputs and the score as they are now, so a caller that registers a new round has to
// reset the score first.
TarvoUser GameRound::Player(const std::string& session) const {
  return {.email = inputEmail->Text(),
          .score = score,
          .session = session,
          .telp = inputTelp->Text(),
          .username = inputName->Text(),
          .id = GetApp().Service<Device>().UniqueId()};
}

// --- A round

Routine GameRound::Introduce() {
  if (!introduction) co_return;
  introduction->CheckTutorialStatus(introduction->TutorialGroup);
  // Also stops waiting if the controller disappears meanwhile.
  co_await Until([this] { return !introduction || introduction->IsOver(); });
}

void GameRound::StandInMiddle() {
  if (SimulatedRoom* room = GetApp().Service<ARSession>().Room()) room->ReturnToMiddle();
}

void GameRound::HearPieces() {
  // exchange returns the old value: false on the first call, true on later ones. Without this a
  // retry would listen twice and count each touch double.
  if (std::exchange(isListening_, true)) return;
  Listen(*this, &GameRound::OnScore);
  Listen(*this, &GameRound::OnPlay);
  Listen(*this, &GameRound::OnShuffle);
}

void GameRound::BeginClock() {
  currentTime = playTime;
  time->text = TimeText();
  clock->fillAmount = 1;
  score = 0;
  ShowScore();
}

void GameRound::ShowScore() { scoreText->text = std::to_string(score); }

void GameRound::OnUpdate() {
  if (!initialized || !playing) return;
  float seconds = GetApp().Time().Delta();
  currentTime -= seconds;
  time->text = TimeText();
  // With a playTime of 60, a frame of 0.03 seconds takes 0.0005 off the fill.
  clock->fillAmount = std::max(clock->fillAmount - seconds / playTime, 0.0f);
  if (currentTime < 0) End();
}

void GameRound::End() {
  // Reaches this object's own OnPlay, which clears playing; otherwise OnUpdate would call End
  // again in the next frame.
  Raise(TreasureHuntEvent::SetPlay{false});
  finalScore->text = std::to_string(score);
  textName->text = inputName->Text();
  textEmail->text = inputEmail->Text();
  textPhone->text = inputTelp->Text();
  if (music) music->Stop();
  Finished->SetActive(true);
}

void GameRound::OnScore(const TreasureHuntEvent::AddScore& event) {
  // Stops at zero: 3 points and a loss of 5 give 0.
  score = std::max(0, score + event.point);
  ShowScore();
  AudioClipPtr sound = collectSound;
  // Without hitSounds a loss is silent, and no index is drawn from an empty list.
  if (event.point < 0) sound = hitSounds.empty() ? nullptr : hitSounds[size_t(RandomIndex(hitSounds.size()))];
  if (hitSource && sound) {
    hitSource->SetClip(sound);
    hitSource->Play();
  }
  TellScore();
}

void GameRound::ExitGame() { GetApp().LoadScene(GameStatic::PreviousScene()); }

// --- The pieces

Vec3 GameRound::CameraPlace() const {
  Camera* camera = Camera::Main(GetApp());
  return camera ? camera->Owner().Position() : Zero;
}

void GameRound::AddPieces(int treasures, int enemies) {
  for (int i = 0; i < treasures; ++i) SpawnPiece(false);
  for (int i = 0; i < enemies; ++i) SpawnPiece(true);
}

void GameRound::Place(SceneObject& original, Vec3 place, float speed, int points, float secondsToStay) {
  SceneObject& piece = Instantiate(original, &*parentObjects);
  piece.SetLocalRotation(Identity);
  piece.SetLocalPosition(place);
  if (auto* script = piece.GetComponent<ObjectScript>()) {
    if (script->enemy) {
      script->speed = speed;
    } else {
      script->shuffleTime = secondsToStay;
    }
    script->SetPoint(points);
    // Copies the value of this moment, so the games set playing before they call AddPieces.
    script->playing = playing;
  }
  piece.SetActive(true);
}

void GameRound::DestroyAllObjects() {
  // Takes every child, so parentObjects must hold nothing but pieces.
  for (SceneObject* piece : parentObjects->Children()) Destroy(*piece);
}

}  // namespace Mokura::Games
