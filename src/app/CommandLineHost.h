#pragma once
#include <utility>

#include "core/Engine.h"
#include "engine/scene/App.h"
#include "web/IHostApp.h"

namespace Mokura {

// Stands in for an app that this one runs in: it wants what the command line says, and where it would go on,
// this app ends.
class CommandLineHost final : public Web::IHostApp {
 public:
  explicit CommandLineHost(Web::HostIntent intent) : intent_(std::move(intent)) {}

  Web::HostIntent Intent() override { return intent_; }
  void ShowMainActivity(const std::string&) override { App::Current().RequestQuit(); }

 private:
  Web::HostIntent intent_;
};

}  // namespace Mokura
