/*
 * Sends what is logged through `Debug` to one shared ILog, at first a DefaultLog that writes to
 * the program's log. Text passes through write(), which copies the view into the std::string that
 * ILog takes; exceptions go to the installed log directly. The shared pointer is read and replaced
 * without a lock, which is why an override has to come before other threads log.
 */
#include "foundation/logging/debug.h"

#include "runtime/clock.h"
#include "runtime/log.h"

namespace foundation {
namespace {

// Writes to the program's log.
class DefaultLog : public ILog {
 public:
  void Write(Level level, const std::string& text, const Destroyable* context) override {
    WriteLog(kind(level), text, context);
  }
  void Write(const std::exception_ptr& exception, const Destroyable* context) override {
    if (context)
      LogException(exception, context);
    else
      WriteLog(LogKind::Error, ExceptionText(exception));
  }

 private:
  static LogKind kind(Level level) {
    switch (level) {
      case Level::Debug:
      case Level::Info:
        return LogKind::Log;
      case Level::Warn:
        return LogKind::Warning;
      // These two leave the switch and share the return below it, which also covers a value that
      // no enumerator names.
      case Level::Error:
      case Level::Fatal:
        break;
    }
    return LogKind::Error;
  }
};

// Created on first use, so logging works even while other static objects are being constructed.
std::shared_ptr<ILog>& installed() {
  static std::shared_ptr<ILog> log = std::make_shared<DefaultLog>();
  return log;
}

void write(ILog::Level level, std::string_view text, const Destroyable* context = nullptr) {
  installed()->Write(level, std::string(text), context);
}

}  // namespace

void Debug::LogDebug(std::string_view text) { write(ILog::Level::Debug, text); }
void Debug::Log(std::string_view text, const Destroyable* context) { write(ILog::Level::Info, text, context); }
void Debug::LogWarning(std::string_view text, const Destroyable* context) { write(ILog::Level::Warn, text, context); }
void Debug::LogError(std::string_view text, const Destroyable* context) { write(ILog::Level::Error, text, context); }
void Debug::LogException(const std::exception_ptr& exception, const Destroyable* context) {
  installed()->Write(exception, context);
}

void Debug::LogWithTime(std::string_view text) {
  constexpr std::int64_t Day = 86'400'000;
  // The remainder drops the date. For example, 32'703'042 is left at 09:05:03.042.
  const std::int64_t time = Clock::Main().UtcMilliseconds() % Day;
  Log(fmt::format("[{:02}:{:02}:{:02}.{:03}]: {}", time / 3'600'000, time / 60'000 % 60, time / 1'000 % 60,
                  time % 1'000, text));
}

void Debug::InitializeLoggerWithOverride(std::shared_ptr<ILog> log) {
  installed() = log ? std::move(log) : std::make_shared<DefaultLog>();
}

}  // namespace foundation
