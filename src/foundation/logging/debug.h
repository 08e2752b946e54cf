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

// Receives everything that is logged through `Debug`. Its functions may be called on any thread.
class ILog {
 public:
  enum class Level { Debug, Info, Warn, Error, Fatal };

  virtual ~ILog() = default;
  // `context` is the object that the line is about, or nullptr.
  virtual void Write(Level level, const std::string& text, const Destroyable* context) = 0;
  virtual void Write(const std::exception_ptr& exception, const Destroyable* context) = 0;
};

// The log of the rules and the computer players. It may be used on any thread.
class Debug {
 public:
  static void LogDebug(std::string_view text);
  static void Log(std::string_view text, const Destroyable* context = nullptr);
  static void LogWarning(std::string_view text, const Destroyable* context = nullptr);
  static void LogError(std::string_view text, const Destroyable* context = nullptr);
  // Goes to the program's log as an exception if there is a context, otherwise as an error.
  static void LogException(const std::exception_ptr& exception, const Destroyable* context = nullptr);

  // Puts the time of day in UTC before the text: "[09:05:03.042]: text".
  static void LogWithTime(std::string_view text);

  // Logs how computer players decide. This is off at first, and the text is only made while it is on.
  template <class... Args>
  static void LogAI(fmt::format_string<Args...> format, Args&&... args) {
    if (aiLogging) LogDebug("AI:" + fmt::format(format, std::forward<Args>(args)...));
  }
  static void EnableLoggingForAI(bool enable) { aiLogging = enable; }
  // Lets callers skip LogAI() if its arguments are expensive to make.
  static bool LogsAI() { return aiLogging; }

  // Sends everything that `Debug` logs from now on to `log` instead of the program's log. With nullptr, it goes to the
  // program's log again. Must be called before other threads log.
  static void InitializeLoggerWithOverride(std::shared_ptr<ILog> log);

 private:
  static inline std::atomic<bool> aiLogging = false;
};

}  // namespace foundation
