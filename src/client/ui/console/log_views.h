#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/logging/log_dispatcher.h"
#include "client/ui/ui.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"

namespace client::ui {

// Shows entries of the log as lines, the newest at the bottom. Beyond `maxInstances` the oldest line is used again.
class LogView : public Component {
 public:
  // The label that is copied for each line. It must be inactive, and the first child of its parent. The copies become
  // the parent's other children.
  Ref<Label> prototype;
  int maxInstances;
  Color logColor{1, 1, 1};
  Color warningColor{1, 0.92f, 0.016f};
  Color errorColor{1, 0, 0};

  RECORD(LogView);

 protected:
  explicit LogView(int maxInstances) : maxInstances(maxInstances) {}
  // The line begins with the name of the kind.
  void addLine(LogKind kind, std::string_view text);
};

// Shows log entries of the kinds in `logLevels`. Must be on the parent of `prototype`, inside a scroll view. Unlike
// LogToText, needs no LogDispatcher.
class LogToRichText final : public LogView {
 public:
  LogToRichText() : LogView(50) {}

  // Set the kinds of entries that are shown from now on, and the kinds that are shown with their stack traces.
  void SetLogLevels(std::vector<LogKind> newLevels) { logLevels = std::move(newLevels); }
  void SetStackTraceLevels(std::vector<LogKind> newLevels) { stackTraceLevels = std::move(newLevels); }

  // Copies all lines, also those that are scrolled out of view.
  void CopyToClipboard();

  RECORD(LogToRichText);

 private:
  void onAwake() override;
  void onEnable() override { scrollToBottom = true; }
  void onUpdate() override;
  void onDestroy() override { inbox.reset(); }

  std::vector<LogKind> logLevels{LogKind::Error, LogKind::Assert, LogKind::Warning, LogKind::Log, LogKind::Exception};
  std::vector<LogKind> stackTraceLevels{LogKind::Error, LogKind::Assert, LogKind::Warning, LogKind::Exception};
  Ref<ScrollView> scrollView;
  bool scrollToBottom = false;
  std::optional<LogInbox> inbox;
};

// Shows all log entries, and shortens long ones. Needs a LogDispatcher on its object or on an ancestor. Must be on the
// content of a scroll view.
class LogToText final : public LogView {
 public:
  // The maximum length of a message together with its stack trace, in UTF-16 units. The rest is cut off.
  static constexpr std::size_t MaxLogLength = 1000;

  LogToText() : LogView(20) {}

  // If one of these is set, it is used to scroll to a new line.
  Ref<ScrollBar> bar;
  Ref<SceneObject> scrollViewport;
  // Whether all entries are shown with their stack traces, not only failures.
  bool fullStackLogsAndWarnings = true;

  RECORD(LogToText);

 private:
  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override { listening.reset(); }
  std::string textOf(const LogEntry& entry) const;

  int framesAtBottom = 0;
  Subscription listening;
};

}  // namespace client::ui
