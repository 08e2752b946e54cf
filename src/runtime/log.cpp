#include "runtime/log.h"

#include <execinfo.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "runtime/ref.h"
#include "runtime/type_name.h"

namespace runtime {
namespace {

using Listener = std::function<void(const LogEntry&)>;

struct Listeners {
  std::mutex lock;
  std::vector<std::weak_ptr<Listener>> all;
};

// Never destroyed: objects that end after main() still log.
Listeners& listeners() {
  static Listeners& listeners = *new Listeners;
  return listeners;
}

std::atomic<bool> toStderr = true;

// Returns the stack trace for an error. Traces are slow to make, and every message from a service may cause an error.
// So in each second, only the first few errors with the same text get a trace of their own; the others repeat the last
// one. After 200 different texts in a second, errors with a new text get no trace.
std::string stackTrace(const std::string& complaint) {
  constexpr int Deepest = 48;
  constexpr int OwnFrames = 2;
  constexpr int MostAlike = 10;
  constexpr std::size_t MostDifferent = 200;
  struct Told {
    int times = 0;
    std::string trace;
  };
  static std::mutex lock;
  static std::time_t second = 0;
  // Never destroyed, because errors may still be logged after main() has ended.
  static auto& told = *new std::unordered_map<std::string, Told>;
  const std::lock_guard guard(lock);
  if (const std::time_t now = std::time(nullptr); std::exchange(second, now) != now) told.clear();
  auto& [times, trace] = told[complaint];
  if (++times > MostAlike || told.size() > MostDifferent) return trace;

  void* addresses[Deepest];
  const int depth = backtrace(addresses, Deepest);
  const std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(addresses, depth), &std::free);
  trace.clear();
  for (int frame = OwnFrames; names && frame < depth; ++frame) trace.append(names.get()[frame]).append("\n");
  return trace;
}

void print(const LogEntry& entry) {
  static constexpr const char* Headings[] = {"Error: ", "Assert: ", "Warning: ", "", "Exception: "};
  const std::string context = entry.Context.empty() ? "" : " [" + entry.Context + "]";
  const std::string line = Headings[static_cast<int>(entry.Kind)] + entry.Text + context + "\n";
  std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

void WriteLog(LogKind kind, std::string text, const Destroyable* context) {
  const bool failure = kind != LogKind::Log && kind != LogKind::Warning;
  std::string trace = failure ? stackTrace(text) : "";
  const LogEntry entry{kind, std::move(text), std::move(trace), context ? context->Name() : ""};
  if (toStderr) print(entry);

  // Entries that a listener writes aren't sent to the listeners. Otherwise, one that logs an error for each entry would
  // never end.
  thread_local bool listening = false;
  if (listening) return;

  // Listeners are called outside the lock, because ListenToLog() needs the lock, and a listener may call it.
  std::vector<std::weak_ptr<Listener>> called;
  {
    const std::lock_guard guard(listeners().lock);
    called = listeners().all;
  }
  listening = true;
  for (const auto& weak : called)
    if (const std::shared_ptr<Listener> listener = weak.lock()) (*listener)(entry);
  listening = false;
}

Subscription ListenToLog(std::function<void(const LogEntry&)> listener) {
  auto kept = std::make_shared<Listener>(std::move(listener));
  const std::lock_guard guard(listeners().lock);
  std::erase_if(listeners().all, [](const auto& other) { return other.expired(); });
  listeners().all.push_back(kept);
  return kept;
}

void SetLogToStderr(bool on) { toStderr = on; }

void LogException(const std::exception_ptr& thrown, const Destroyable* context) {
  WriteLog(LogKind::Exception, ExceptionText(thrown), context);
}

std::string ExceptionText(const std::exception_ptr& thrown) {
  if (!thrown) return "";
  try {
    std::rethrow_exception(thrown);
  } catch (const std::exception& exception) {
    return FullTypeName(typeid(exception)) + ": " + exception.what();
  } catch (...) {
    return "An exception without a text";
  }
}

}  // namespace runtime
