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
  // What lines are copied from: the first child of their parent, and inactive.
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

// Listens to the log by itself, and shows the kinds that it is told to. It stands on the parent of its lines, within a
// scroll view.
class LogToRichText final : public LogView {
 public:
  LogToRichText() : LogView(50) {}

  // The kinds that are shown from now on, and those of them that come with their stack traces.
  void SetLogLevels(std::vector<LogKind> newLevels) { logLevels = std::move(newLevels); }
  void SetStackTraceLevels(std::vector<LogKind> newLevels) { stackTraceLevels = std::move(newLevels); }

  // Copies the lines that show.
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

// Shows all that the LogDispatcher above it hands on, and cuts long entries short. It stands on what is scrolled.
class LogToText final : public LogView {
 public:
  // Of message and stack trace together, in UTF-16 units.
  static constexpr std::size_t MaxLogLength = 1000;

  LogToText() : LogView(20) {}

  // Either brings a new line into view.
  Ref<ScrollBar> bar;
  Ref<SceneObject> scrollViewport;
  // Off: only failures come with their stack traces.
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
