/*
 * Runs a service on a loop with a simulated clock, and reaches it over HTTP or web sockets as a
 * client would. Waiting means running the main loop until a condition holds or a limit is reached.
 * Two accounts exist from the start, and a test fails at its end if the network holds complaints
 * or the log got anything but plain entries.
 */
#pragma once

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "platform/net/http.h"
#include "platform/net/socket.h"
#include "runtime/entropy.h"
#include "runtime/log.h"
#include "runtime/loop.h"
#include "support/service/plain.h"
#include "support/service/service.h"

namespace standin {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// Runs the service, and sends it plain requests and frames.
class StandInTest : public testing::Test {
 protected:
  struct Caller {
    explicit Caller(const std::string& address) : socket(address) {}

    WebSocket socket;
    std::vector<std::string> frames;
    int closeCode = 0;
    // Both listeners hold this, so a Caller must stay where it was built, and Dial hands it out by
    // pointer.
    Subscription hearing = socket.OnMessage.Listen([this](const std::string& frame) { frames.push_back(frame); });
    Subscription closing = socket.OnClose.Listen([this](int code) { closeCode = code; });
  };

  explicit StandInTest(Network::Options options = {}) : service(options) {
    entropy::Fix(1);
    service.JoinLoop();
  }
  ~StandInTest() override {
    // A test that provokes complaints must take them itself, since whatever is left counts as a
    // failure here.
    EXPECT_THAT(service.network.TakeComplaints(), IsEmpty());
    EXPECT_THAT(errors, IsEmpty());
  }

  void NewLoop() {
    // The old loop is gone before the new one is built, and the service then has to join again.
    loop.reset();
    loop = std::make_unique<Loop>(Clock::Kind::Simulated);
    service.JoinLoop();
  }

  static bool Wait(const std::function<bool()>& condition, double limit = 20) {
    return Loop::Main().RunUntil(condition, limit);
  }

  HttpResponse Call(const std::string& target, const Account* as = nullptr, const char* method = "GET",
                    std::string body = "", HttpHeaders headers = {}) {
    if (as) headers.Set("kvl_platform_token", as->Token());
    const HttpTransfer transfer({.method = method,
                                 .address = service.network.Address(target),
                                 .headers = std::move(headers),
                                 .body = std::move(body)});
    EXPECT_TRUE(Wait([&] { return transfer.Done(); }));
    return transfer.Response();
  }

  // Returns a socket that is open, or closed if it was refused.
  std::unique_ptr<Caller> Dial(const std::string& path) {
    auto caller = std::make_unique<Caller>(service.network.SocketAddress(path));
    caller->socket.Connect();
    EXPECT_TRUE(Wait([&] { return caller->socket.State() != SocketState::Connecting; }));
    return caller;
  }

  std::vector<std::string> errors;
  // Declared before loop and service, so that it hears them from their start, and errors is still
  // there while they are torn down.
  Subscription log = ListenToLog([this](const LogEntry& entry) {
    if (entry.Kind != LogKind::Log) errors.push_back(entry.Text);
  });
  std::unique_ptr<Loop> loop = std::make_unique<Loop>(Clock::Kind::Simulated);
  Service service;
  Account& ada = service.accounts.Add("Ada");
  Account& bob = service.accounts.Add("Bob");
};

}  // namespace standin
