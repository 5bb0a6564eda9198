#include "core/events/EventManager.h"

#include <gtest/gtest.h>

#include "core/Engine.h"
#include "engine/scene/App.h"

using Qvx::Events::Event;
using Qvx::Events::EventManager;

namespace {

struct Ping : Event {
  int number = 0;
  explicit Ping(int number) : number(number) {}
};
struct LoudPing : Ping {
  LoudPing() : Ping(100) {}
};

std::string heard;

struct Ear {
  char name;
  std::function<void()> then;
  void OnPing(const Ping& event) {
    heard += name + std::to_string(event.number) + " ";
    if (then) then();
  }
};

void Raise(int number) { EventManager::Instance().Raise(Ping(number)); }

class EventBus : public testing::Test {
 protected:
  void SetUp() override { heard.clear(); }
  void TearDown() override {
    for (Ear* ear : {&a, &b}) bus.RemoveListener(*ear, &Ear::OnPing);
    EXPECT_EQ(bus.DelegateLookupCount(), listenersBefore);
  }
  EventManager& bus = EventManager::Instance();
  size_t listenersBefore = bus.DelegateLookupCount();
  Ear a{'a', {}}, b{'b', {}};
};

}  // namespace

TEST_F(EventBus, CallsListenersOfTheExactClassInOrderOfRegistration) {
  Raise(0);  // nobody listens: dropped
  bus.AddListener(a, &Ear::OnPing);
  bus.AddListener(b, &Ear::OnPing);
  bus.AddListener(a, &Ear::OnPing);  // known already
  Raise(1);
  bus.Raise(LoudPing());
  bus.RemoveListener(a, &Ear::OnPing);
  bus.RemoveListener(a, &Ear::OnPing);
  Raise(2);
  bus.AddListener(a, &Ear::OnPing);
  Raise(3);
  EXPECT_EQ(heard, "a1 b1 b2 b3 a3 ");
}

TEST_F(EventBus, ARaiseInProgressKeepsItsListeners) {
  bus.AddListener(a, &Ear::OnPing);
  bus.AddListener(b, &Ear::OnPing);
  a.then = [this] { bus.RemoveListener(b, &Ear::OnPing); };
  Raise(1);
  Raise(2);
  b.then = nullptr;
  a.then = [this] { bus.AddListener(b, &Ear::OnPing); };
  Raise(3);
  Raise(4);
  EXPECT_EQ(heard, "a1 b1 a2 a3 a4 b4 ");
}

TEST_F(EventBus, AFailingListenerEndsTheRaise) {
  bus.AddListener(a, &Ear::OnPing);
  bus.AddListener(b, &Ear::OnPing);
  a.then = [] { throw std::runtime_error("no"); };
  EXPECT_THROW(Raise(1), std::runtime_error);
  a.then = nullptr;
  Raise(2);
  EXPECT_EQ(heard, "a1 a2 b2 ");
}

namespace {
struct Listening : Component {
  void OnComponentCreated() override { EventManager::Instance().AddListener(*this, &Listening::OnPing); }
  void OnPing(const Ping& event) { heard += std::to_string(event.number) + " "; }
};
}  // namespace

TEST_F(EventBus, ListenersEndWithTheirComponentOrSubscription) {
  App app;
  SceneObject& object = CreateObject("listener");
  object.AddComponent<Listening>();
  auto function = bus.Listen<Ping>([](const Ping&) { heard += "function "; });
  Raise(1);
  Destroy(object);
  app.Step(0.1f);
  function.End();
  Raise(2);
  EXPECT_EQ(heard, "1 function ");
}
