#pragma once

#include <fmt/format.h>

#include <atomic>
#include <exception>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/foundation.h"

namespace runtime {
class Destroyable;
}

namespace foundation {

// Where the lines of `Debug` go. It may be called on any thread.
class ILog {
 public:
  enum class Level { Debug, Info, Warn, Error, Fatal };

  virtual ~ILog() = default;
  // `context` is the object that the line is about, or none.
  virtual void Write(Level level, const std::string& text, const Destroyable* context) = 0;
  virtual void Write(const std::exception_ptr& exception, const Destroyable* context) = 0;
};

// The log of the rules, the data model and the network. It may be used on any thread.
class Debug {
 public:
  static void LogDebug(std::string_view text);
  static void Log(std::string_view text, const Destroyable* context = nullptr);
  static void LogWarning(std::string_view text, const Destroyable* context = nullptr);
  static void LogError(std::string_view text, const Destroyable* context = nullptr);
  // With a context it is an entry of the exception kind, without one an error.
  static void LogException(const std::exception_ptr& exception, const Destroyable* context = nullptr);

  // Puts the time of day before the text: "[09:05:03.042]: text".
  static void LogWithTime(std::string_view text);

  // What computer players tell of their thoughts. Off at first; the text is only made while it is on.
  template <class... Args>
  static void LogAI(fmt::format_string<Args...> format, Args&&... args) {
    if (aiLogging) LogDebug("AI:" + fmt::format(format, std::forward<Args>(args)...));
  }
  static void EnableLoggingForAI(bool enable) { aiLogging = enable; }
  // For those whose arguments are dear to make.
  static bool LogsAI() { return aiLogging; }

  // Sends all lines to `log` from now on, instead of the program's log; none goes back to that. To be called before
  // other threads log.
  static void InitializeLoggerWithOverride(std::shared_ptr<ILog> log);

 private:
  static inline std::atomic<bool> aiLogging = false;
};

}  // namespace foundation
