#include "platform/storage/keyring.h"

#include "platform/platform_test.h"
#include "platform/storage/files.h"

namespace platform {
namespace {

class KeyringTest : public PlatformTest {
 protected:
  KeyringTest() { Start(); }
  std::string Load(Keyring& keyring, const std::string& name) {
    const auto secret = std::make_shared<std::string>();
    const RoutineHandle loading = app->MainLoop().Start(nullptr, keyring.Load(name, secret));
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return loading.Ended(); }, 20));
    return *secret;
  }
};

// Neither a test nor a machine without a desktop has a keyring to ask.
TEST_F(KeyringTest, WithoutADesktopAFileThatOnlyTheUserCanReadKeepsTheSecrets) {
  for (const bool usesDesktop : {false, true}) {
    ::setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    const std::filesystem::path home = folder / (usesDesktop ? "desktop" : "file");
    std::filesystem::create_directory(home);
    {
      Keyring keyring(home, usesDesktop);
      keyring.Store("a", "first");
      keyring.Store("a", "second");
      keyring.Store("b", "other");
      EXPECT_EQ(Load(keyring, "a"), "second");
      keyring.Store("b", "");
    }
    Keyring keyring(home, usesDesktop);
    EXPECT_EQ(Load(keyring, "a"), "second");
    EXPECT_EQ(Load(keyring, "b"), "");
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(home / "keyring.json").permissions(), perms::owner_read | perms::owner_write);
  }
}

}  // namespace
}  // namespace platform
