/*
 * Checks the landing screen's button for the companion page, its mark for published news and the
 * way the keys take through its buttons. Answers are published on the test service first and take
 * effect with the next launch, so the tests launch several times and compare what each one shows.
 * What comes over the network is waited for; what must not come is given a short while to prove
 * it.
 */
#include <gmock/gmock.h>

#include "client/shell/settings/prefs.h"
#include "foundation/util/enum_names.h"
#include "platform/device/device.h"
#include "platform/ui/button.h"
#include "platform/ui/event_system.h"
#include "support/menus/publishing_test.h"

namespace client::menus {
namespace {

class Landing : public PublishingTest {
 protected:
  bool ShowsCompanion() { return At("Tools/Companion").ActiveSelf(); }
};

TEST_F(Landing, TheCompanionPageIsOfferedForAsLongAsItsServiceSaysSo) {
  Configure("SwitchboardURL=" + service.network.Address("/switch/") + "\nCompanionURL=https://companion.test/\n");
  // The address contains the name of the platform the test runs on, as the client asks for the
  // answer meant for its own device.
  const auto publish = [this](const char* answer) {
    const std::string platform = EnumUtil::ToString(Device::Main().facts.platform);
    service.network.Serve("/switch/prod/kavon/" + platform + "/pdr.json", answer);
  };
  LaunchToLanding();
  EXPECT_FALSE(ShowsCompanion());
  TakeComplaints();
  publish(R"({"enabled":true})");
  LaunchToLanding();
  ASSERT_TRUE(RunUntil([this] { return ShowsCompanion(); }));
  Picture("landing-companion");
  Click("Tools/Companion");
  EXPECT_THAT(opened, testing::ElementsAre("https://companion.test/"));

  // An answer that doesn't say whether the page is enabled changes nothing: the button stays as
  // the last clear answer left it.
  publish(R"({"other":false})");
  LaunchToLanding();
  // The condition is never true, so this just lets time pass. Without it the button would be seen
  // before the new answer could have hidden it.
  RunUntil([] { return false; }, 1);
  EXPECT_TRUE(ShowsCompanion());
  publish(R"({"enabled":false})");
  LaunchToLanding();
  EXPECT_TRUE(RunUntil([this] { return !ShowsCompanion(); }));
}

TEST_F(Landing, WhatIsPublishedIsMarkedAndReachedWithoutAFeed) {
  const auto isMarked = [this] { return At("Tools/News/Panel Pip").ActiveInHierarchy(); };
  const std::string addresses = standin::PublishBroadcast(service.network, {{"en_us.txt", ""}}, {});
  Configure(addresses);
  LaunchToLanding();
  EXPECT_FALSE(RunUntil(isMarked, 1)) << "only texts";

  // One panel after the other is published, seen and left. The second must raise the mark again
  // although the first has been seen, while a launch with nothing new must not.
  for (const auto& [file, button] :
       {std::pair("motdpromotionpanel.json", "Featured"), std::pair("moregamespanel.json", "More Games")}) {
    SCOPED_TRACE(button);
    standin::PublishBroadcast(service.network, {{file, R"({"name": "Panel"})"}}, {});
    LaunchToLanding();
    ASSERT_TRUE(RunUntil(isMarked, 5));
    Click("Tools/News");
    Picture(std::string("news without a feed ") + button);
    Click(std::string("Panel/Buttons/") + button);
    // The first Escape closes the panel and the second the news.
    Stroke(Key::Escape);
    Stroke(Key::Escape);
    EXPECT_EQ(Screen(), "Landing");
    EXPECT_FALSE(isMarked());
    LaunchToLanding();
    EXPECT_FALSE(RunUntil(isMarked, 1));
  }
}

TEST_F(Landing, UpFromEachToolAtTheFootLiesTheNearestButton) {
  LaunchToLanding();
  Stroke(Key::Up);
  for (const Button* tool : At("Tools").FindAllBelow<Button>()) {
    // Selected directly, because the Up of the round before has moved the selection away from the
    // tools.
    EventSystem::Current()->Select(&tool->Object());
    // Tools that rest at the moment are left out.
    if (!tool->IsInteractable()) continue;
    Stroke(Key::Up);
    EXPECT_TRUE(EventSystem::Current()->Selected()->IsBelow(At("Buttons/Quit"))) << tool->Object().Name();
  }
}

}  // namespace
}  // namespace client::menus
