#pragma once

#include <deque>
#include <string>

#include "client/core/logging/log_dispatcher.h"
#include "client/ui/ui.h"

namespace client::ui {

// The clipboard, for the listeners of a scene file.
class CopyToClipboard final : public Component {
 public:
  void Copy(std::string text);

  RECORD(CopyToClipboard);
};

// Keeps the last few entries that the LogDispatcher above it hands on, so that a tester can paste them into a report.
class CopyLogsToClipboard final : public Component {
 public:
  int historyCount = 10;
  bool errorsOnly = true;

  // The oldest first, each with its stack trace.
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

  // Hides the lines, which their view will use again, and forgets what was kept for the clipboard.
  void Clear();

  RECORD(ClearConsole);
};

}  // namespace client::ui
