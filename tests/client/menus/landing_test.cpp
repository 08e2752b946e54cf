#include <gmock/gmock.h>

#include "client/shell/settings/prefs.h"
#include "foundation/util/enum_names.h"
#include "platform/device/device.h"
#include "support/menus/publishing_test.h"

namespace client::menus {
namespace {

class Landing : public PublishingTest {
 protected:
  bool ShowsCompanion() { return At("Tools/Companion").ActiveSelf(); }
};

TEST_F(Landing, TheCompanionPageIsOfferedForAsLongAsItsServiceSaysSo) {
  Configure("SwitchboardURL=" + service.network.Address("/switch/") + "\nCompanionURL=https://companion.test/\n");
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

  publish(R"({"other":false})");
  LaunchToLanding();
  RunUntil([] { return false; }, 1);
  EXPECT_TRUE(ShowsCompanion());
  publish(R"({"enabled":false})");
  LaunchToLanding();
  EXPECT_TRUE(RunUntil([this] { return !ShowsCompanion(); }));
}

}  // namespace
}  // namespace client::menus
