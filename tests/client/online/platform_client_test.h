/*
 * Sets up the online client in miniature for tests: a device, a scene object that holds the
 * services, and an HTTP server on this machine. The constructor registers the classes and starts
 * the loop before it makes the device and then the services. The destructor ends the loop while
 * the device and the server still exist. Waiting means running frames of the main loop until a
 * condition holds or a limit has passed.
 */
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/quiet_test.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "support/servers/test_http_server.h"

namespace client::online {

inline const std::string bobID = "b0b00000-0000-0000-0000-000000000000";
inline const std::string adaID = "ada00000-0000-0000-0000-000000000000";
// Tests compare what the client sends with this text character by character, so the order of the
// keys and the unknown attribute have to survive being read and written again.
inline const std::string bobsTokenText =
    R"({"accountID":")" + bobID + R"(","username":"bob@example.org","timestamp":1700000000000,"ipAddress":"::1",)" +
    R"("attributes":{"client":{"ScreenName":"Bob","ScreenNameID":"1234","Unknown":[1,null]}},"signature":"s1gned"})";

// A device with a network, the services that the platform's classes need, and a web server.
class PlatformClientTest : public QuietTest {
 protected:
  PlatformClientTest() {
    RegisterOnline();
    Start().MainLoop().SetFrameRate(200);
    SetNetwork(Reachability::LocalNetwork);
    StartServices();
  }
  ~PlatformClientTest() override { app->MainLoop().End(); }

  // Emplacing destroys the former device first, so whatever a test has put on its bridge is gone
  // after a change of network.
  void SetNetwork(Reachability network) { device.emplace(DeviceSettings{.home = folder, .network = network}); }
  // Replaces existing services, as a new start of the program does.
  void StartServices() {
    if (services) services->Destroy();
    // A frame passes between the end of the old services and the creation of the new ones, so that
    // the two sets don't overlap.
    RunFrame();
    services = &Create("Services");
    services->SetTag(Finder::Tag);
    services->Add<CommandExecutor>();
    accounts = &services->Add<AccountProvider>();
    provider = &services->Add<PlatformProvider>();
  }

  static PlatformTokenPtr TokenOf(const std::string& accountID) {
    const auto token = JSON::Parse<PlatformTokenPtr>(bobsTokenText);
    // Nothing else changes: a token for Ada still carries Bob's username and signature.
    token->accountID = accountID;
    return token;
  }
  void SignIn(const std::string& accountID = bobID) { accounts->In(TokenOf(accountID)); }

  // Waiting takes no real time, except while a connection is open.
  bool RunUntil(const std::function<bool()>& condition, double limit = 20) {
    return app->MainLoop().RunUntil(condition, limit);
  }
  void RunFor(double seconds) {
    const RoutineHandle pause = app->MainLoop().After(seconds, [] {});
    // The limit lies a second beyond the pause, so that the pause ends first: RunFor(50) waits
    // with a limit of 51.
    RunUntil([&] { return pause.Ended(); }, seconds + 1);
  }
  void Finish(const RoutineHandle& routine) {
    EXPECT_TRUE(RunUntil([&] { return routine.Ended(); }));
  }
  template <class T, class... Args>
  std::shared_ptr<T> Run(Args... args) {
    const auto command = std::make_shared<T>(std::move(args)...);
    Finish(CommandExecutor::Get().Execute(command));
    return command;
  }

  // "GET /path?query" of each request so far.
  std::vector<std::string> Requests() const {
    std::vector<std::string> lines;
    for (const TestRequest& request : server.Requests()) lines.push_back(request.method + " " + request.target);
    return lines;
  }
  // Nobody listens there.
  static constexpr const char* deadAddress = "http://127.0.0.1:1";

  std::optional<Device> device;
  TestHttpServer server;
  Ref<SceneObject> services;
  AccountProvider* accounts = nullptr;
  PlatformProvider* provider = nullptr;
};

}  // namespace client::online
