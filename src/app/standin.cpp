// Stands in for the online services, on this machine alone, until it is interrupted. See docs/standin.md.
//
//   standin [--port=7350] [--files=FOLDER] [--no-samples] [--analytics=ADDRESS] [--log-config=FILE] [NAME...]
//
// It prints the lines of "game.cfg" that make a client use it. Each NAME gets an account, and the files in FOLDER are
// served under /files/. Unless --no-samples is given, it also publishes samples of news, updates and the like. If
// ADDRESS is given, the matches that it hosts report their events there. They write logs as configured in the XML file
// of --log-config.

#include <fmt/format.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/match/server_analytics_manager.h"
#include "foundation/analytics/analytics.h"
#include "foundation/util/text.h"
#include "platform/net/http.h"
#include "platform/storage/files.h"
#include "runtime/loop.h"
#include "support/gameserver/game_server.h"
#include "support/gameserver/service.h"
#include "support/logging/logger.h"
#include "support/service/publications.h"
#include "support/service/service.h"

namespace standin {
namespace {

volatile std::sig_atomic_t interrupted = 0;

struct Arguments {
  int port = 7350;
  std::filesystem::path folder;
  bool samples = true;
  std::string analytics;
  std::string logConfig;
  std::vector<std::string> names;
};

Arguments readArguments(const std::vector<std::string_view>& words) {
  Arguments arguments;
  for (const std::string_view word : words) {
    const std::string_view value = word.substr(word.find('=') + 1);
    if (const auto port = TryParseNumber<std::uint16_t>(value); port && word.starts_with("--port=")) {
      arguments.port = *port;
    } else if (word.starts_with("--files=")) {
      arguments.folder = value;
    } else if (word.starts_with("--analytics=")) {
      arguments.analytics = value;
    } else if (word.starts_with("--log-config=")) {
      arguments.logConfig = value;
    } else if (word == "--no-samples") {
      arguments.samples = false;
    } else if (!word.starts_with('-')) {
      arguments.names.emplace_back(word);
    } else {
      throw std::invalid_argument(
          "Usage: standin [--port=7350] [--files=FOLDER] [--no-samples] [--analytics=ADDRESS] [--log-config=FILE] "
          "[NAME...]");
    }
  }
  return arguments;
}

// Sends a POST request and waits for the answer. The whole program stands still in the meantime, so the time limit is
// short.
void post(const std::string& address, const std::string& contentType, const std::string& body) {
  const platform::HttpResponse response = platform::FetchBlocking(
      {.method = "POST", .address = address, .headers = {{"Content-Type", contentType}}, .body = body, .timeout = 2});
  if (!response.error.empty()) throw std::runtime_error(response.error);
}

void serve(const Arguments& arguments) {
  if (!arguments.analytics.empty())
    AnalyticsSingleton::SetAnalytics(
        std::make_shared<engine::ServerAnalyticsManager>(arguments.analytics, "Vorn", post));
  Loop loop;
  loop.SetFrameRate(200);
  Service service({.port = arguments.port});
  if (!arguments.logConfig.empty())
    InitializeLogger(arguments.logConfig, service.network.Port(), "standin", ::getpid());
  service.JoinLoop();
  service.games.seed = 0;
  GameServer gameServer(service.accounts, arguments.port ? arguments.port + 1 : 0);
  gameServer.JoinLoop();
  TellOfService(gameServer, service);

  for (const std::string& name : arguments.names) {
    const Account& account = service.accounts.Add(name);
    fmt::print("# {} signs in as {} with {}\n", account.Name(), account.email, account.password);
  }
  if (!arguments.folder.empty()) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(arguments.folder)) {
      if (!entry.is_regular_file()) continue;
      service.network.Serve("/files/" + entry.path().lexically_relative(arguments.folder).generic_string(),
                            files::Read(entry.path()));
    }
  }
  fmt::print("{}{}{}", service.Configuration(), gameServer.Configuration(),
             arguments.samples ? PublishSamples(service.network) : "");
  std::fflush(stdout);

  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { interrupted = 1; });
  loop.RunUntil([&] {
    for (const std::string& complaint : service.network.TakeComplaints()) fmt::print(stderr, "{}\n", complaint);
    return interrupted;
  });
}

}  // namespace
}  // namespace standin

int main(int argc, char** argv) try {
  standin::serve(standin::readArguments({argv + 1, argv + argc}));
} catch (const std::exception& thrown) {
  fmt::print(stderr, "{}\n", thrown.what());
  return 1;
}
