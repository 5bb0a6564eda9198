#pragma once

namespace Qvx::Events {

// The base of every event: a small record that a raiser fills and hands to the EventManager. Listeners must
// not keep it.
struct Event {
  virtual ~Event() = default;
};

}  // namespace Qvx::Events
