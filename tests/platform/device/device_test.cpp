/*
 * Checks the device's folders, addresses, links, bridges, clipboard and facts without a window.
 * Each test makes its own Device on a temporary home folder, so nothing is written to the user's
 * own. What would reach the system is replaced or answered locally.
 */
#include "platform/device/device.h"

#include <stdlib.h>

#include "platform/storage/files.h"
#include "runtime/loop_test.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

class DeviceTest : public runtime::LoopTest {
 protected:
  TemporaryFolder home;
};

TEST_F(DeviceTest, ItsFoldersFollowTheSystemsConventions) {
  // Copied before the variable is changed, since setenv may invalidate the pointer that getenv
  // returned.
  const std::string usersHome = ::getenv("HOME") ? ::getenv("HOME") : "";
  ::setenv("XDG_DATA_HOME", home.Path().c_str(), 1);
  ::setenv("XDG_CACHE_HOME", "relative/paths/do/not/count", 1);
  ::setenv("HOME", home.Path().c_str(), 1);
  // The folders must be settled during construction, because the environment is put back before
  // they are checked.
  const Device device({.package = "vorn-test"});
  ::unsetenv("XDG_DATA_HOME");
  ::unsetenv("XDG_CACHE_HOME");
  ::setenv("HOME", usersHome.c_str(), 1);

  EXPECT_EQ(device.persistentFolder, home / "vorn-test");
  // The relative XDG_CACHE_HOME is ignored, so the folder falls back to .cache below HOME.
  EXPECT_EQ(device.cacheFolder, home / ".cache/vorn-test");
  EXPECT_EQ(std::filesystem::status(device.persistentFolder).permissions(), std::filesystem::perms::owner_all);
}

TEST_F(DeviceTest, ItNeedsNoFolderForDownloads) {
  // A file with the cache folder's name keeps that folder from being created. The failure is
  // logged, and the device still works.
  files::Write(home / "cache", "in the way");
  const Device device({.home = home.Path()});
  log.Expect(runtime::LogKind::Exception, (home / "cache").string());
  EXPECT_TRUE(std::filesystem::is_directory(device.persistentFolder));
}

TEST_F(DeviceTest, OnlyAddressesOutsideAreOpened) {
  Device device({.home = home.Path()});
  std::string opened;
  // Records the address instead of opening it; the comma operator then reports success.
  device.addressOpener = [&](const std::string& address) { return opened = address, true; };
  for (const char* address : {"", "-version", "/etc/passwd", "file:///etc/passwd", "FILE:///etc/passwd", ":http://a",
                              "javascript:alert(1)", "example", "mailto:a@b.c", "market://details"})
    EXPECT_FALSE(device.OpenAddress(address)) << address;
  EXPECT_EQ(opened, "");
  // The scheme is recognized in capitals too, and the address is handed on unchanged, quote and
  // semicolon included.
  EXPECT_TRUE(device.OpenAddress("HTTPS://localhost/a?b='; rm -r x"));
  EXPECT_EQ(opened, "HTTPS://localhost/a?b='; rm -r x");
}

TEST_F(DeviceTest, ALinkWaitsUntilSomebodyListens) {
  Device device({.home = home.Path()});
  device.FollowLink("vorn://first");
  device.FollowLink("vorn://play?x=1");
  Frames(3);
  std::vector<std::string> links;
  const Subscription listening = device.OnLink.Listen([&](const std::string& link) { links.push_back(link); });
  Frames(3);
  // Only the latest link is kept while nobody listens, so the first one is lost.
  EXPECT_EQ(links, std::vector<std::string>{"vorn://play?x=1"});
}

TEST_F(DeviceTest, LocalBridgesLetTheProgramGoOn) {
  Device device({.home = home.Path()});
  bool remounted = false;
  device.bridge.expansion->Remount([&] { remounted = true; });
  // No frame has run since the call, so the bridge must call back before Remount returns.
  EXPECT_TRUE(remounted);
  EXPECT_EQ(device.bridge.expansion->State(), "mounted");
  EXPECT_GT(device.bridge.expansion->FreeSpace(), 0);
  files::Write(device.bridge.expansion->Folder() / "main.obb", "x");

  // Starts as true, so that only a callback without a player can make it false.
  bool signedIn = true;
  device.bridge.gameService->SignIn([&](const auto& player) { signedIn = player.has_value(); });
  EXPECT_FALSE(signedIn);
}

TEST_F(DeviceTest, TheClipboardWorksWithoutAWindow) {
  Device device({.home = home.Path()});
  EXPECT_EQ(device.ClipboardText(), "");
  device.SetClipboardText("name+1234");
  EXPECT_EQ(device.ClipboardText(), "name+1234");
}

TEST_F(DeviceTest, FactsAreFound) {
  const Device device({.home = home.Path(), .network = Reachability::None});
  EXPECT_EQ(EnumUtil::ToString(device.facts.platform), "Android");
  EXPECT_GT(device.facts.memoryMB, 100);
  EXPECT_NE(device.facts.operatingSystem.find("Linux"), std::string::npos);
  // The reachability given in the settings is reported instead of the real network's.
  EXPECT_EQ(device.Network(), Reachability::None);
  const MemoryUse memory = ReadMemoryUse();
  EXPECT_GT(memory.used, 1u << 20);
  EXPECT_GT(memory.free, 1u << 20);
}

}  // namespace
}  // namespace platform
