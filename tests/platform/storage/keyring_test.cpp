#include "platform/storage/keyring.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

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

// Like a keyring whose question to unlock it nobody answers.
TEST_F(KeyringTest, OneThatNeverAnswersIsLeftAndTheFileHasToDo) {
  const std::string address = folder / "bus";
  sockaddr_un place{.sun_family = AF_UNIX};
  address.copy(place.sun_path, sizeof place.sun_path - 1);
  const int bus = ::socket(AF_UNIX, SOCK_STREAM, 0);
  ASSERT_EQ(::bind(bus, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
  ASSERT_EQ(::listen(bus, 8), 0);
  ::setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + address).c_str(), 1);
  {
    Keyring keyring(folder, /*usesDesktop=*/true);
    keyring.Store("a", "first");
    keyring.Store("b", "other");
    keyring.Store("a", "");
  }
  ::close(bus);
  Keyring keyring(folder, /*usesDesktop=*/false);
  EXPECT_EQ(Load(keyring, "a"), "");
  EXPECT_EQ(Load(keyring, "b"), "other");
}

}  // namespace
}  // namespace platform
