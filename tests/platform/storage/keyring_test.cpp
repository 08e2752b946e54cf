/*
 * Checks that secrets survive whatever the desktop's keyring does: when it can't be reached, when
 * it accepts a connection and stays silent, and when it keeps asking to be unlocked. Each test
 * points the session bus address at a socket of its own or at nothing, stores secrets, destroys
 * the Keyring and reads them back through a new one. Reading with usesDesktop set to false shows
 * what the file alone has kept. The address must be set before a Keyring is made.
 */
#include "platform/storage/keyring.h"

#include <gio/gio.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <string_view>
#include <thread>
#include <utility>

#include "platform/platform_test.h"
#include "platform/storage/files.h"

namespace platform {
namespace {

class KeyringTest : public PlatformTest {
 protected:
  KeyringTest() { Start(); }
  // Runs the loading routine on the app's loop until it has ended, for at most 20 seconds. A
  // secret that isn't there comes back as an empty string.
  std::string Load(Keyring& keyring, const std::string& name) {
    const auto secret = std::make_shared<std::string>();
    const RoutineHandle loading = app->MainLoop().Start(nullptr, keyring.Load(name, secret));
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return loading.Ended(); }, 20));
    return *secret;
  }
  // Opens the bus on which the desktop's keyring would answer, but serves nobody there.
  int OpenBus() {
    const std::string address = folder / "bus";
    sockaddr_un place{.sun_family = AF_UNIX};
    // One byte is left over, so the path stays terminated by the zeros the structure began with.
    address.copy(place.sun_path, sizeof place.sun_path - 1);
    const int bus = ::socket(AF_UNIX, SOCK_STREAM, 0);
    EXPECT_EQ(::bind(bus, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
    // The system completes connections to a listening socket by itself, so a caller gets through
    // and then waits for an answer.
    EXPECT_EQ(::listen(bus, 8), 0);
    ::setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + address).c_str(), 1);
    return bus;
  }
};

// Neither a test nor a machine without a desktop has a keyring to ask.
TEST_F(KeyringTest, WithoutADesktopAFileThatOnlyTheUserCanReadKeepsTheSecrets) {
  // Once the desktop isn't wanted, and once it is but its address leads nowhere. Both must end up
  // with the same file.
  for (const bool usesDesktop : {false, true}) {
    ::setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    const std::filesystem::path home = folder / (usesDesktop ? "desktop" : "file");
    std::filesystem::create_directory(home);
    {
      // This one is destroyed at the end of the block, so the Keyring after it must get the
      // secrets from disk.
      Keyring keyring(home, usesDesktop);
      keyring.Store("a", "first");
      EXPECT_EQ(Load(keyring, "a"), "first");
      keyring.Store("a", "second");
      keyring.Store("b", "other");
      EXPECT_EQ(Load(keyring, "a"), "second");
      // Storing an empty secret has the effect of removing it.
      keyring.Store("b", "");
    }
    Keyring keyring(home, usesDesktop);
    EXPECT_EQ(Load(keyring, "a"), "second");
    EXPECT_EQ(Load(keyring, "b"), "");
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(home / "keyring.json").permissions(), perms::owner_read | perms::owner_write);
  }
}

// This is like a keyring that waits for the user to unlock it.
TEST_F(KeyringTest, OneThatNeverAnswersIsLeftAndTheFileHasToDo) {
  const int bus = OpenBus();
  {
    Keyring keyring(folder, /*usesDesktop=*/true);
    keyring.Store("a", "first");
    keyring.Store("b", "other");
    // The removal has to reach the file too, or the first secret would come back.
    keyring.Store("a", "");
  }
  ::close(bus);
  Keyring keyring(folder, /*usesDesktop=*/false);
  EXPECT_EQ(Load(keyring, "a"), "");
  EXPECT_EQ(Load(keyring, "b"), "other");
}

// Answers like a keyring that asks the user to unlock it, and doesn't stop asking when it should. The library keeps
// this bus until the program ends, so the test that uses it comes last.
GDBusMessage* answerLocked(GDBusConnection* connection, GDBusMessage* message, gboolean isIncoming, gpointer) {
  // Returning the message lets it go its usual way. That holds for what this side sends and for
  // whatever isn't a call.
  if (!isIncoming || g_dbus_message_get_message_type(message) != G_DBUS_MESSAGE_TYPE_METHOD_CALL) return message;
  // Looked up by method name alone. CreateItem gives no item but the path of a prompt, and Prompt
  // is answered without the signal that would report its completion, so the caller waits on.
  static constexpr std::pair<std::string_view, const char*> answers[] = {
      {"Hello", "(':1.1',)"},
      {"AddMatch", "()"},
      {"RemoveMatch", "()"},
      {"StartServiceByName", "(uint32 1,)"},
      {"GetNameOwner", "(':1.2',)"},
      {"GetAll", "(@a{sv} {},)"},
      {"OpenSession", "(<[byte 2]>, objectpath '/session')"},
      {"CreateItem", "(objectpath '/', objectpath '/prompt')"},
      {"Prompt", "()"}};
  const std::string_view method = g_dbus_message_get_member(message);
  const auto* answer = std::ranges::find(answers, method, &std::pair<std::string_view, const char*>::first);
  // Other methods get no reply at all.
  if (answer != std::end(answers)) {
    GDBusMessage* const reply = g_dbus_message_new_method_reply(message);
    g_dbus_message_set_body(reply, g_variant_new_parsed(answer->second));
    g_dbus_connection_send_message(connection, reply, G_DBUS_SEND_MESSAGE_FLAGS_NONE, nullptr, nullptr);
    g_object_unref(reply);
  }
  // The filter owns the message. Returning null tells GIO that it was dealt with, so it has to be
  // released here.
  g_object_unref(message);
  return nullptr;
}

TEST_F(KeyringTest, OneThatGoesOnAskingHoldsNobodyUpAndLosesNothing) {
  const int bus = OpenBus();
  // Serves a single connection. The thread is joined when the test ends, so it must not be left
  // waiting in accept.
  std::jthread service([bus] {
    const int caller = ::accept(bus, nullptr, nullptr);
    // This is the way out if nobody has connected by the time the socket is shut down.
    if (caller < 0) return;
    // The descriptor belongs to the GSocket from here on and is closed with it.
    GSocket* const socket = g_socket_new_from_fd(caller, nullptr);
    GSocketConnection* const stream = g_socket_connection_factory_create_connection(socket);
    gchar* const name = g_dbus_generate_guid();
    // Messages are held back until the filter is in place, or the first ones could slip past it
    // unanswered.
    constexpr int flags =
        G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_SERVER | G_DBUS_CONNECTION_FLAGS_DELAY_MESSAGE_PROCESSING;
    GDBusConnection* const connection = g_dbus_connection_new_sync(
        G_IO_STREAM(stream), name, static_cast<GDBusConnectionFlags>(flags), nullptr, nullptr, nullptr);
    g_dbus_connection_add_filter(connection, answerLocked, nullptr, nullptr);
    g_dbus_connection_start_message_processing(connection);
    g_free(name);
    g_object_unref(stream);
    g_object_unref(socket);
  });
  const auto start = std::chrono::steady_clock::now();
  {
    Keyring keyring(folder, /*usesDesktop=*/true);
    keyring.Store("a", "first");
    keyring.Store("b", "other");
  }
  // The time includes the destruction of the Keyring, which must not wait for the prompt without
  // end.
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
  {
    Keyring keyring(folder, /*usesDesktop=*/true);
    EXPECT_EQ(Load(keyring, "a"), "first") << "The desktop's keyring may have an older one";
  }
  ::shutdown(bus, SHUT_RDWR);
  ::close(bus);
  Keyring keyring(folder, /*usesDesktop=*/false);
  EXPECT_EQ(Load(keyring, "a"), "first");
  EXPECT_EQ(Load(keyring, "b"), "other");
}

}  // namespace
}  // namespace platform
