#pragma once

#include <fmt/format.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "runtime/event.h"

namespace runtime {

class Destroyable;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogEntry {
  LogKind Kind;
  std::string Text;
  // Where an error or exception was logged; empty for the other kinds.
  std::string StackTrace;
  // The name of the object that the entry is about, or empty.
  std::string Context;
};

// Writes one entry, from any thread.
void WriteLog(LogKind kind, std::string text, const Destroyable* context = nullptr);

// `listener` gets every entry for as long as the answer is held, on the thread that writes it. It must not throw. What
// is written by listeners is only printed.
[[nodiscard]] Subscription ListenToLog(std::function<void(const LogEntry&)> listener);

// Entries go to the standard error stream unless this is off.
void SetLogToStderr(bool on);

// The everyday forms. A text by itself stands as it is; with arguments it is a format: LogError("No {} here", name).
inline void LogInfo(std::string_view text) { WriteLog(LogKind::Log, std::string(text)); }
inline void LogWarning(std::string_view text) { WriteLog(LogKind::Warning, std::string(text)); }
inline void LogError(std::string_view text) { WriteLog(LogKind::Error, std::string(text)); }

template <class First, class... Rest>
void LogInfo(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) {
  WriteLog(LogKind::Log, fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...));
}
template <class First, class... Rest>
void LogWarning(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) {
  WriteLog(LogKind::Warning, fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...));
}
template <class First, class... Rest>
void LogError(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) {
  WriteLog(LogKind::Error, fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...));
}

// Writes what was thrown: LogException(std::current_exception()).
void LogException(const std::exception_ptr& thrown, const Destroyable* context = nullptr);

// The type of what was thrown, and its message.
std::string ExceptionText(const std::exception_ptr& thrown);

// Does the work. What it throws is logged as an exception and goes no further.
template <class Work>
void CatchAndLog(Work&& work, const Destroyable* context = nullptr) {
  try {
    std::forward<Work>(work)();
  } catch (...) {
    LogException(std::current_exception(), context);
  }
}

}  // namespace runtime
