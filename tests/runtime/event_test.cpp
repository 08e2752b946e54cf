/*
 * Checks that listeners may be added, removed or left without their event while it is being
 * raised. A listener stays for as long as its Subscription is held, so assigning nullptr to that
 * is how one leaves.
 */
#include "runtime/event.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

namespace runtime {
namespace {

using testing::ElementsAre;

TEST(Event, ListenersMayComeAndGoDuringACall) {
  std::vector<std::string> heard;
  auto event = std::make_unique<Event<int>>();
  Subscription second, third, late;
  // The second listener leaves before its turn and is skipped, and the late one joins too late for
  // this call. The third destroys the event itself, but the fourth is still called.
  const Subscription first = event->Listen([&](int value) {
    heard.push_back("first " + std::to_string(value));
    second = nullptr;
    late = event->Listen([&](int) { heard.push_back("late"); });
  });
  second = event->Listen([&](int) { heard.push_back("second"); });
  third = event->Listen([&](int) {
    heard.push_back("third");
    third = nullptr;
    event = nullptr;
  });
  const Subscription fourth = event->Listen([&](int) { heard.push_back("fourth"); });
  event->Raise(7);
  EXPECT_THAT(heard, ElementsAre("first 7", "third", "fourth"));
}

TEST(Event, ALeavingListenerIsNotCalledAgain) {
  Event<> event;
  int calls = 0;
  Subscription once;
  once = event.Listen([&] {
    ++calls;
    once = nullptr;
    // If the listener were still registered here, this would call it again without end.
    event.Raise();
  });
  event.Raise();
  EXPECT_EQ(calls, 1);
}

TEST(Event, ItKeepsNoListener) {
  Event<> event;
  EXPECT_FALSE(event.HasListeners());
  Subscription listening = event.Listen([] { FAIL() << "not listening any more"; });
  EXPECT_TRUE(event.HasListeners());
  listening = nullptr;
  EXPECT_FALSE(event.HasListeners());
  event.Raise();
}

}  // namespace
}  // namespace runtime
