/*
 * Collects log entries as finished strings while they arrive, so that copying only has to join
 * them for the clipboard. Clearing the console hides its lines and empties this collection too.
 */
#include "client/ui/console/copy_logs.h"

#include "client/core/scene/or_throw.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void CopyToClipboard::Copy(std::string text) { Device::Main().SetClipboardText(std::move(text)); }

void CopyLogsToClipboard::onAwake() {
  LogDispatcher& dispatcher = OrThrow(Object().FindAbove<LogDispatcher>());
  listening = dispatcher.OnLogMessageReceived.Listen([this](const LogEntry& entry) { keep(entry); });
}

// Room is made before the new entry is added, so with a `historyCount` of 10 the eleventh entry
// pushes out the first. The test for an empty queue ends the loop if the count is 0 or negative,
// and the newest entry is then still kept.
void CopyLogsToClipboard::keep(const LogEntry& entry) {
  if (errorsOnly && !IsFailure(entry.Kind)) return;
  while (!logs.empty() && std::ssize(logs) >= historyCount) logs.pop_front();
  logs.push_back(entry.StackTrace.empty() ? entry.Text : entry.Text + '\n' + entry.StackTrace);
}

void CopyLogsToClipboard::Copy() {
  std::string text;
  for (const std::string& log : logs) text += log + '\n';
  Device::Main().SetClipboardText(std::move(text));
}

// Either reference may be unset, and the other part is still cleared.
void ClearConsole::Clear() {
  if (consoleLogHistory)
    for (const auto& line : consoleLogHistory->Children()) line->SetActive(false);
  if (copyLog) copyLog->Clear();
}

DESCRIBE_RECORD(CopyToClipboard, void, OPERATION(Copy, "Copy"))
DESCRIBE_RECORD(CopyLogsToClipboard, void, MEMBER(historyCount, "historyCount"), MEMBER(errorsOnly, "errorsOnly"),
                OPERATION(Copy, "Copy"), OPERATION(Clear, "Clear"))
DESCRIBE_RECORD(ClearConsole, void, MEMBER(consoleLogHistory, "consoleLogHistory"), MEMBER(copyLog, "copyLog"),
                OPERATION(Clear, "Clear"))

}  // namespace client::ui
