/*
 * Puts sample values through a small class with getters and setters and logs what comes out, once,
 * on the first frame.
 */
#include "devtools/bench/Game.h"

#include <string>

#include "engine/base/Logger.h"

namespace Mokura::DevTools {

namespace {

class Player {
 public:
  // Integer division drops the remainder: 1000 points are logged as 10, and 199 would give 1.
  int Experience() const { return experience_ / 100; }
  void SetExperience(int points) { experience_ = points; }
  const std::string& Message() const { return message_; }
  void SetMessage(const std::string& text) { message_ = text + "Hyehehehehehehe"; }
  float Speed = 0;

 private:
  int experience_ = 0;
  std::string message_;
};

}  // namespace

void Game::OnFirstFrame() {
  Player player;
  player.SetExperience(1000);
  Logger::Info(std::to_string(player.Experience()));
  player.SetMessage("Please select the object");
  Logger::Info(player.Message());
  player.Speed = 100;
  Logger::Info(std::to_string(int(player.Speed)));
}

}  // namespace Mokura::DevTools
