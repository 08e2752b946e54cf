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
  // Where the entry was written; empty for LogKind::Warning and LogKind::Log.
  std::string StackTrace;
  // The name of the object that the entry is about, or empty.
  std::string Context;
};

// Writes one entry, from any thread.
void WriteLog(LogKind kind, std::string text, const Destroyable* context = nullptr);

// Calls `listener` with every entry while the returned Subscription exists, on the thread that writes the entry. The
// listener must not throw. Entries that a listener writes are only printed, and reach no listener.
[[nodiscard]] Subscription ListenToLog(std::function<void(const LogEntry&)> listener);

// Entries go to the standard error stream unless this is off.
void SetLogToStderr(bool on);

// Shortcuts for WriteLog(). A single argument is logged unchanged. With more arguments, the first one is a format
// string: LogError("No {} here", name).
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

// Logs an exception: LogException(std::current_exception()).
void LogException(const std::exception_ptr& thrown, const Destroyable* context = nullptr);

// Returns the type and the message of a std::exception, or a fixed text for any other exception.
std::string ExceptionText(const std::exception_ptr& thrown);

// Calls `work`. An exception from it is logged and goes no further.
template <class Work>
void CatchAndLog(Work&& work, const Destroyable* context = nullptr) {
  try {
    std::forward<Work>(work)();
  } catch (...) {
    LogException(std::current_exception(), context);
  }
}

}  // namespace runtime
