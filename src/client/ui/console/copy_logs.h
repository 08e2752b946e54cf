#pragma once

#include <deque>
#include <string>

#include "client/core/logging/log_dispatcher.h"
#include "client/ui/ui.h"

namespace client::ui {

// Lets the events of a scene file copy a text to the clipboard.
class CopyToClipboard final : public Component {
 public:
  void Copy(std::string text);

  RECORD(CopyToClipboard);
};

// Keeps the last `historyCount` log entries, or with `errorsOnly` the last errors, so that a tester can paste them into
// a report. The entries come from a LogDispatcher, which must be on the same object or on an object above it.
class CopyLogsToClipboard final : public Component {
 public:
  int historyCount = 10;
  bool errorsOnly = true;

  // Copies the entries, the oldest first, each with its stack trace.
  void Copy();
  void Clear() { logs.clear(); }

  RECORD(CopyLogsToClipboard);

 private:
  void onAwake() override;
  void onDestroy() override { listening.reset(); }
  void keep(const LogEntry& entry);

  std::deque<std::string> logs;
  Subscription listening;
};

// What the console's clear button does.
class ClearConsole final : public Component {
 public:
  Ref<SceneObject> consoleLogHistory;  // the parent of the lines
  Ref<CopyLogsToClipboard> copyLog;

  // Empties the console, and deletes the entries that were kept for the clipboard. The objects that show the lines are
  // only hidden, because the console uses them again for new lines.
  void Clear();

  RECORD(ClearConsole);
};

}  // namespace client::ui
