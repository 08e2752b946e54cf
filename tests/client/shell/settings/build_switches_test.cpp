/*
 * Checks when a part removes or hides its object, by taking a new object through its first frame
 * for each case and naming what became of it.
 */
#include "client/shell/settings/build_switches.h"

#include "client/core/quiet_test.h"
#include "client/core/settings/configuration.h"
#include "platform/device/device.h"

namespace client::shell {
namespace {

class BuildSwitchesTest : public QuietTest {
 protected:
  // What has become of an object with a T after its first frame.
  template <class T>
  std::string FateWith(std::function<void(T&)> setUp) {
    const Ref<SceneObject> object(&Create("Part"));
    // The object is off while the part is added and set up, so the part has its settings before it
    // becomes active.
    object->SetActive(false);
    setUp(object->Add<T>());
    object->SetActive(true);
    RunFrame();
    // The Ref turns empty when its object is destroyed, so it has to be asked first.
    return !object ? "gone" : object->ActiveInHierarchy() ? "shown" : "hidden";
  }
};

TEST_F(BuildSwitchesTest, APartGoesOnlyInADemoOrOnItsPlatforms) {
  Start();
  const Device device({.home = folder});
  EXPECT_EQ(FateWith<RemoveOnPlatform>([](auto& part) { part.platforms = {PlatformKind::IOS}; }), "shown");
  EXPECT_EQ(FateWith<RemoveOnPlatform>([](auto& part) { part.platforms = {PlatformKind::Android}; }), "gone");
  EXPECT_EQ(FateWith<DisableOnDemoBuild>([](auto& part) { part.ShouldDestroy = true; }), "shown");
  // From here on it is a demo, and the part that changed nothing above now removes its object.
  // Without ShouldDestroy it only hides it.
  const Configuration demo("DemoBuild=true");
  EXPECT_EQ(FateWith<DisableOnDemoBuild>([](auto& part) { part.ShouldDestroy = true; }), "gone");
  EXPECT_EQ(FateWith<DisableOnDemoBuild>([](auto&) {}), "hidden");
}

}  // namespace
}  // namespace client::shell
