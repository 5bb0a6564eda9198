#pragma once
#include <array>
#include <string>
#include <utility>
#include <vector>

#include "backend/records/CampaignRecords.h"
#include "core/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "games/campaign/CampaignEvents.h"
#include "tutorials/balloons/OnBoardingController.h"

namespace Mokura::Games {

// What the campaigns' games have in common: a form for the player, then rounds against the clock in which
// touched pieces change the score.
class GameRound : public Component {
 public:
  // While it plays.
  Wired<Label> time{"time"}, scoreText{"scoreText"};
  Wired<Image> clock{"clock"};  // its fill is the time that is left
  Ref<AudioSource> music, hitSource;
  std::vector<AudioClipPtr> hitSounds;  // for lost points
  AudioClipPtr collectSound;
  Wired<SceneObject> parentObjects{"parentObjects"};  // gets the pieces

  // Before and after.
  Wired<SceneObject> form{"form"}, checkForm{"checkForm"}, menu{"menu"}, Finished{"Finished"};
  Wired<TextInput> inputName{"inputName"}, inputEmail{"inputEmail"}, inputTelp{"inputTelp"};
  Wired<Label> checkFormMessage{"checkFormMessage"}, finalScore{"finalScore"};
  Wired<Label> textName{"textName"}, textEmail{"textEmail"}, textPhone{"textPhone"};

  Ref<Tutorials::OnBoardingController> introduction;  // before somebody's first round

  float playTime = 0, currentTime = 0;  // seconds
  bool playing = false, initialized = false;
  int score = 0;

  void SubmitForm();
  void ExitGame();  // back to where the player came from
  void DestroyAllObjects();

  void OnComponentCreated() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("SubmitForm", &GameRound::SubmitForm);
    table.Add("ExitGame", &GameRound::ExitGame);
  }

 protected:
  virtual std::string FormKey(const char* field) const = 0;  // in the preferences
  virtual void AfterForm() {}                                // was filled in well
  virtual std::string TimeText() const = 0;
  virtual void TellScore() = 0;
  virtual void SpawnPiece(bool enemy) = 0;
  virtual void SetPlaying(bool isPlaying) { playing = isPlaying; }

  void KeepForm();
  TarvoUser Player(const std::string& session) const;
  Routine Introduce();
  void StandInMiddle();  // of the simulated room: the last game may have ended before a wall
  void HearPieces();     // once, however often it is called
  void BeginClock();     // full, and no points
  void ShowScore();
  void AddPieces(int treasures, int enemies);
  // `place`: in the pieces' parent. Enemies have the speed; treasures go elsewhere after some seconds.
  void Place(SceneObject& original, Vec3 place, float speed, int points, float secondsToStay);
  Vec3 CameraPlace() const;

 private:
  std::array<std::pair<std::string, TextInput*>, 3> Fields() const;  // with their keys
  void OnScore(const TreasureHuntEvent::AddScore& event);
  void OnPlay(const TreasureHuntEvent::SetPlay& event) { SetPlaying(event.canPlay); }
  void OnShuffle(const TreasureHuntEvent::Shuffle& event) { SpawnPiece(event.enemy); }
  static void Mark(TextInput& input, bool isWrong);
  void End();

  bool isListening_ = false;
};

}  // namespace Mokura::Games
