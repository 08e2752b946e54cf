/*
 * Turns log entries into a limited number of label lines that are reused, and keeps the newest one
 * in view. Both views share addLine() but differ in timing: one takes entries from an inbox during
 * its update, the other adds each line as soon as the entry is reported. Scrolling waits until the
 * lines have their height, either by rebuilding the layout or by repeating the scroll in a second
 * frame.
 */
#include "client/ui/console/log_views.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "foundation/util/text.h"
#include "foundation/util/utf16.h"
#include "platform/device/device.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/template.h"

namespace client::ui {

void LogView::addLine(LogKind kind, std::string_view text) {
  const SceneObject& model = OrThrow(prototype.Get()).Object();
  SceneObject& lines = OrThrow(model.Parent());
  // The prototype is child 0 and counts here. With a `maxInstances` of 100, the view is full at
  // 101 children, and child 1, the oldest line, is reused. The minimum of 1 ensures that child 1
  // exists then. Nothing may be placed before the prototype.
  const bool full = std::ssize(lines.Children()) > std::max(maxInstances, 1);
  SceneObject& line = full ? *lines.Children()[1] : Copy(model, &lines);
  line.SetSiblingIndex(lines.Children().size());
  // The line may be hidden, as a copy of a hidden prototype or because the console was cleared.
  line.SetActive(true);

  Label& label = *line.Find<Label>();
  // Labels can't show tabs.
  label.SetText(fmt::format("{}: {}", EnumUtil::GetName(kind), Replace(text, "\t", "    ")));
  label.SetTint(IsFailure(kind) ? errorColor : kind == LogKind::Warning ? warningColor : logColor);
}

void LogToRichText::onAwake() {
  scrollView = Object().FindAbove<ScrollView>();
  // The inbox isn't emptied while the console is closed, so its size is limited. The view couldn't show more entries
  // than it has lines.
  inbox.emplace(std::max(maxInstances, 1));
}

void LogToRichText::onUpdate() {
  for (const LogEntry& entry : inbox->Take()) {
    if (!std::ranges::count(logLevels, entry.Kind)) continue;
    const bool withTrace = !entry.StackTrace.empty() && std::ranges::count(stackTraceLevels, entry.Kind);
    addLine(entry.Kind, withTrace ? entry.Text + entry.StackTrace : entry.Text);
    scrollToBottom = true;
  }
  // The flag is cleared even without a scroll view. Scrolling once after the loop saves a layout
  // rebuild for each line.
  if (!std::exchange(scrollToBottom, false) || !scrollView) return;
  // The scroll position depends on the height of the content, which must include the new lines
  // first.
  RebuildLayout(Object());
  scrollView->SetNormalizedPosition({scrollView->NormalizedPosition().x, 0});
}

void LogToRichText::CopyToClipboard() {
  std::string text;
  // Hidden lines are skipped, so text that was cleared from the console isn't copied.
  for (const auto& line : Object().Children())
    if (const Label* label = line->Find<Label>(); label && line->ActiveSelf()) text += label->Text() + '\n';
  Device::Main().SetClipboardText(std::move(text));
}

void LogToText::onAwake() {
  OrThrow(prototype.Get()).Object().SetActive(false);
  listening = OrThrow(Object().FindAbove<LogDispatcher>()).OnLogMessageReceived.Listen([this](const LogEntry& entry) {
    addLine(entry.Kind, textOf(entry));
    framesAtBottom = 2;  // the new line gets its height only in the second frame
  });
}

std::string LogToText::textOf(const LogEntry& entry) const {
  constexpr std::string_view truncated = "... TRUNCATED";
  const std::size_t length = ToUtf16(entry.Text).size();
  // Returning here also keeps the unsigned subtraction below from wrapping around.
  if (length > MaxLogLength) return Ellipsify(entry.Text, MaxLogLength, truncated);

  std::string text = entry.Text + '\n';
  // The trace gets only the room that the text leaves: after a text of 300 UTF-16 units, that is
  // `MaxLogLength` - 300.
  if (IsFailure(entry.Kind) || fullStackLogsAndWarnings)
    text += Ellipsify(entry.StackTrace, MaxLogLength - length, truncated);
  // Also removes the line break added above if no trace follows. If the text is all white space,
  // find_last_not_of() returns npos, npos + 1 is 0, and everything is erased.
  text.erase(text.find_last_not_of(" \t\n\v\f\r") + 1);
  return text;
}

void LogToText::onUpdate() {
  if (framesAtBottom == 0) return;
  --framesAtBottom;
  if (bar) bar->SetValue(0);
  if (!scrollViewport) return;
  RectTransform& content = RectOf(*this);
  // Content that is shorter than the viewport stays at its top.
  const float hidden = std::max(content.Size().y - RectOf(*scrollViewport).Size().y, 0.0f);
  // Content 900 high in a viewport of 600 is moved by 300, which brings its end into view. At a
  // height of 400 the offset is 0.
  content.SetAnchoredPosition({content.AnchoredPosition().x, hidden});
}

DESCRIBE_RECORD(LogView, void, MEMBER(prototype, "prototype"), MEMBER(maxInstances, "maxInstances"),
                MEMBER(logColor, "logColor"), MEMBER(warningColor, "warningColor"), MEMBER(errorColor, "errorColor"))
DESCRIBE_RECORD(LogToRichText, LogView, MEMBER(logLevels, "logLevels"), MEMBER(stackTraceLevels, "stackTraceLevels"),
                OPERATION(SetLogLevels, "SetLogLevels"), OPERATION(SetStackTraceLevels, "SetStackTraceLevels"),
                OPERATION(CopyToClipboard, "CopyToClipboard"))
DESCRIBE_RECORD(LogToText, LogView, MEMBER(bar, "bar"), MEMBER(scrollViewport, "scrollViewport"),
                MEMBER(fullStackLogsAndWarnings, "fullStackLogsAndWarnings"))

}  // namespace client::ui
