/*
 * Checks signals, reactive values and reactive lists, above all what happens when listeners change
 * things while they are being called. A listener lives as long as its Subscription, which a test
 * holds itself or gives to an Owner. Calls are gathered in a string, so one comparison covers both
 * which listeners ran and in what order.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/events/Reactive.h"

using namespace Engine;

namespace {

// Subscribing with an owner passes the Subscription to Own, so the listeners end when the Owner is
// destroyed.
struct Owner {
  std::vector<Subscription> owned;
  void Own(Subscription subscription) { owned.push_back(std::move(subscription)); }
};

TEST(SignalTest, ListenersMayAddAndRemoveDuringARaise) {
  Signal<int> signal;
  std::string calls;
  Subscription second, third, added;
  auto first = signal.Subscribe([&](int n) {
    calls += "a" + std::to_string(n);
    second.End();
    if (!added.IsActive()) added = signal.Subscribe([&](int) { calls += "d"; });
  });
  second = signal.Subscribe([&](int) { calls += "b"; });
  third = signal.Subscribe([&](int n) {
    calls += "c";
    if (n == 1) signal.Raise(2);
    third.End();  // also itself
  });
  signal.Raise(1);
  // In the first raise a ends b before its turn and adds d, which must wait for the next raise. c
  // then raises 2 within the first, giving a2, c and d, and has ended itself when the outer raise
  // goes on.
  EXPECT_EQ(calls, "a1ca2cd");
  calls = "";
  signal.Raise(3);
  EXPECT_EQ(calls, "a3d");
  signal.Clear();
  EXPECT_FALSE(signal.HasListeners());
}

TEST(SignalTest, ThoseThatRemainKeepTheirOrder) {
  Signal<> signal;
  std::string calls;
  std::vector<Subscription> listeners;
  for (char name = 'a'; name <= 'h'; ++name) {
    listeners.push_back(signal.Subscribe([&calls, name] { calls += name; }));
  }
  // Ends a, g, d, b and e, which leaves c, f and h. The second 3 shows that ending twice does no
  // harm.
  for (int ended : {0, 6, 3, 1, 4, 3}) listeners[ended].End();
  auto last = signal.Subscribe([&] { calls += "z"; });
  signal.Raise();
  EXPECT_EQ(calls, "cfhz");
}

TEST(SignalTest, SubscriptionsEndWithTheirOwnerAndOutliveTheSignal) {
  int heard = 0;
  Subscription late;
  {
    auto signal = std::make_unique<Signal<>>();
    {
      Owner owner;
      signal->Subscribe(owner, [&] { ++heard; });
      signal->Raise();
    }
    signal->Raise();
    late = signal->Subscribe([&] { signal.reset(); });  // destroys the signal that is raising
    signal->Raise();
  }
  late.End();
  EXPECT_EQ(heard, 1);

  Signal<> throwing;
  auto broken = throwing.Subscribe([] { throw std::runtime_error("x"); });
  auto sound = throwing.Subscribe([&] { ++heard; });
  // The exception leaves the raise before the second listener is called, so heard is still 1, and
  // the signal must stay usable afterwards.
  EXPECT_THROW(throwing.Raise(), std::runtime_error);
  broken.End();
  throwing.Raise();
  EXPECT_EQ(heard, 2);
}

TEST(ReactiveTest, DeliversTheCurrentValueThenRealChanges) {
  Reactive<int> value = 1;
  std::string heard;
  Owner owner;
  value.Subscribe(owner, [&heard, isFirst = true](int v) mutable {
    heard += (isFirst ? "first" : " ") + std::to_string(v);
    isFirst = false;
  });
  value = 1;
  value = 2;
  value.SubscribeToChanges(owner, [&](int v) { heard += "c" + std::to_string(v); });
  value = 3;
  // Setting 1 again was no change and is not heard. The later listener is not told the current 2
  // and starts with 3.
  EXPECT_EQ(heard, "first1 2 3c3");
  // A copy takes the value but not the listeners; assigning it back changes the value and tells
  // the listeners of the original.
  Reactive<int> copy = value;
  heard = "";
  copy = 9;
  EXPECT_EQ(heard, "");
  value = copy;
  EXPECT_EQ(heard, " 9c9");
}

TEST(ReactiveTest, NobodyEndsWithAnOldValueWhenAListenerSetsANewOne) {
  Reactive<int> value = 0;
  int seen = 0;
  auto corrects = value.Subscribe([&](int v) {
    if (v > 10) value = 10;
  });
  auto watches = value.Subscribe([&](int v) { seen = v; });
  // The first listener sets 10 while 50 is still being delivered. The second hears 10 from that
  // inner change, and the outer delivery must not follow with the old 50.
  value = 50;
  EXPECT_EQ(value.Get(), 10);
  EXPECT_EQ(seen, 10);
}

TEST(ReactiveTest, ListsReportEachChange) {
  ReactiveList<std::string> list;
  std::string log;
  auto added = list.Added.Subscribe(
      [&](size_t at, const std::string& item) { log += "+" + item + std::to_string(at); });
  auto removed = list.Removed.Subscribe(
      [&](size_t at, const std::string& item) { log += "-" + item + std::to_string(at); });
  auto moved = list.Moved.Subscribe([&](size_t from, size_t to, const std::string&) {
    log += "m" + std::to_string(from) + std::to_string(to);
  });
  auto counted = list.CountChanged.Subscribe([&](size_t count) { log += "#" + std::to_string(count); });
  list.Add("a");
  list.Insert(0, "b");
  list.Move(0, 1);
  EXPECT_TRUE(list.Remove(list[0]));
  EXPECT_FALSE(list.Remove("x"));
  list.Clear();
  // After the move the list is a, b, so a is removed at 0. Clear reports just the new count,
  // without a removal for b.
  EXPECT_EQ(log, "+a0#1+b0#2m01-a0#1#0");
}

}  // namespace
