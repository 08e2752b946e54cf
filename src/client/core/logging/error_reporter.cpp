/*
 * Turns logged errors and exceptions into reports for the registered handlers. Entries gather in
 * the inbox until onUpdate() takes them, drops recent repetitions and raises onReport for the
 * others. Between updates, lastOccurence remembers which errors are still recent.
 */
#include "client/core/logging/error_reporter.h"

#include "foundation/commands/command.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "runtime/clock.h"

namespace client::core {
namespace {

constexpr double repeatThresholdSeconds = 5;

std::string contextForErrorReport() {
  std::string text = fmt::format("Active Scene: {}\n", Scenes::Main().Active().Name());
  try {
    if (const INetworkLatency* network = Finder::TryFind<INetworkLatency>())
      text += fmt::format("Latency Average: {}\n", network->LatencyAverage());
    text += fmt::format("\nRunning Commands: {}\n", JoinString(CommandRegistry::GetRunningCommands(), "\n"));
    text += fmt::format("\nPending Commands: {}\n", JoinString(CommandRegistry::GetPendingCommands(), "\n"));
  } catch (const std::exception& error) {
    // What was collected before the exception stays in the text, so the report still goes out.
    text += fmt::format("Exception thrown while collecting metadata:\n{}", error.what());
  }
  return text;
}

}  // namespace

Subscription ClientErrorReporter::RegisterErrorHandler(std::function<void(const Report&)> handler) {
  return onReport.Listen(
      [handler = std::move(handler)](const Report& report) { CatchAndLog([&] { handler(report); }); });
}

void ClientErrorReporter::onUpdate() {
  const double now = Clock::Main().UnscaledTime();
  // Repetitions renew the time. An error at 0, 4 and 8 seconds is reported once; at 14 it has been
  // forgotten and is reported again.
  std::erase_if(lastOccurence, [&](const auto& error) { return now - error.second > repeatThresholdSeconds; });

  std::string context;
  for (const LogEntry& entry : inbox->Take()) {
    if (entry.Kind != LogKind::Error && entry.Kind != LogKind::Exception) continue;
    const bool isNew = lastOccurence.insert_or_assign({entry.Text, entry.StackTrace}, now).second;
    if (!isNew || !onReport.HasListeners()) continue;
    inbox->Ignoring([&] {
      // Built at most once per update, when the first report needs it, and inside Ignoring() so
      // that errors logged meanwhile cause no reports.
      if (context.empty()) context = contextForErrorReport();
      onReport.Raise({entry.Text, entry.StackTrace, context});
    });
  }
}

DESCRIBE_RECORD(ClientErrorReporter, void)

}  // namespace client::core
