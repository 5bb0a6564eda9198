#include "core/events/EventManager.h"

#include <gtest/gtest.h>

#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura {
namespace {

struct Ping {
  int number = 0;
};
struct LoudPing : Ping {};

std::string heard;

struct Ear {
  char name;
  std::function<void()> then;
  void OnPing(const Ping& event) {
    heard += name + std::to_string(event.number) + " ";
    if (then) then();
  }
};

void RaisePing(int number) { Raise(Ping{number}); }

class EventBus : public testing::Test {
 protected:
  void SetUp() override { heard.clear(); }
  void TearDown() override {
    for (Ear* ear : {&a, &b}) StopListening(*ear, &Ear::OnPing);
    EXPECT_EQ(bus.DelegateLookupCount(), listenersBefore);
  }
  EventManager& bus = EventManager::Instance();
  size_t listenersBefore = bus.DelegateLookupCount();
  Ear a{'a', {}}, b{'b', {}};
};

}  // namespace

TEST_F(EventBus, CallsListenersOfTheExactClassInOrderOfRegistration) {
  RaisePing(0);  // nobody listens: dropped
  Listen(a, &Ear::OnPing);
  Listen(b, &Ear::OnPing);
  Listen(a, &Ear::OnPing);  // known already
  RaisePing(1);
  Raise(LoudPing{});
  StopListening(a, &Ear::OnPing);
  StopListening(a, &Ear::OnPing);
  RaisePing(2);
  Listen(a, &Ear::OnPing);
  RaisePing(3);
  EXPECT_EQ(heard, "a1 b1 b2 b3 a3 ");
}

TEST_F(EventBus, ARaiseInProgressKeepsItsListeners) {
  Listen(a, &Ear::OnPing);
  Listen(b, &Ear::OnPing);
  a.then = [this] { StopListening(b, &Ear::OnPing); };
  RaisePing(1);
  RaisePing(2);
  b.then = nullptr;
  a.then = [this] { Listen(b, &Ear::OnPing); };
  RaisePing(3);
  RaisePing(4);
  EXPECT_EQ(heard, "a1 b1 a2 a3 a4 b4 ");
}

TEST_F(EventBus, AFailingListenerEndsTheRaise) {
  Listen(a, &Ear::OnPing);
  Listen(b, &Ear::OnPing);
  a.then = [] { throw std::runtime_error("no"); };
  EXPECT_THROW(RaisePing(1), std::runtime_error);
  a.then = nullptr;
  RaisePing(2);
  EXPECT_EQ(heard, "a1 a2 b2 ");
}

namespace {
struct Listening : Component {
  void OnComponentCreated() override { Listen(*this, &Listening::OnPing); }
  void OnPing(const Ping& event) { heard += std::to_string(event.number) + " "; }
};
}  // namespace

TEST_F(EventBus, ListenersEndWithTheirComponentOrSubscription) {
  App app;
  SceneObject& object = CreateObject("listener");
  object.AddComponent<Listening>();
  auto function = Listen<Ping>([](const Ping&) { heard += "function "; });
  RaisePing(1);
  Destroy(object);
  app.Step(0.1f);
  function.End();
  RaisePing(2);
  EXPECT_EQ(heard, "1 function ");
}

}  // namespace Mokura
