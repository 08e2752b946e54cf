/*
 * Derives every reading from one nanosecond count, now(), which is either the steady clock since
 * construction or a stored value that Advance() moves. The wall clock adds a start and an offset
 * to it when simulated, and asks the system otherwise. beginFrame() samples now() once per frame
 * and keeps the results, so frame times stay fixed until its next call.
 */
#include "runtime/clock.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace runtime {
namespace {

using std::chrono::duration_cast;
using std::chrono::milliseconds;

constexpr std::int64_t SimulatedUtcStart = 1'577'836'800'000;  // 2020-01-01 00:00
constexpr milliseconds longestDelta{50};

// While this is null, Main() falls back to its own real clock.
std::atomic<Clock*> clockOfLoop = nullptr;

std::chrono::seconds systemOffset() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return std::chrono::seconds(local.tm_gmtoff);
}

}  // namespace

Clock::Clock(Kind kind) : kind(kind) {
  if (Simulated()) SetWallClock(SimulatedUtcStart);
}

Clock& Clock::Main() {
  static Clock machine;
  Clock* clock = clockOfLoop;
  return clock ? *clock : machine;
}

void Clock::setMain(Clock* clock) { clockOfLoop = clock; }

void Clock::SetTimeScale(double scale) { timeScale = std::max(scale, 0.0); }
void Clock::SetPace(double newPace) { pace = std::max(newPace, 0.0); }

Clock::Duration Clock::duration(double seconds) {
  // Longer durations are cut to about a hundred years, so that sums of times can't overflow.
  constexpr double Longest = 3e9;
  // Negative input becomes 0, so Advance() can't turn time back. The upper limit gives 3e18 ns,
  // which fits in 64 bits.
  return Duration(std::llround(std::clamp(seconds, 0.0, Longest) * 1e9));
}

Clock::Duration Clock::now() const {
  return Simulated() ? simulatedNow.load() : std::chrono::steady_clock::now() - start;
}

double Clock::Uptime() const {
  if (Simulated()) return RealTime();
  std::timespec now{};
  ::clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

Clock::Duration Clock::utc() const {
  return Simulated() ? simulatedUtcStart.load() + now() : std::chrono::system_clock::now().time_since_epoch();
}

Clock::Duration Clock::local() const { return utc() + (Simulated() ? simulatedOffset.load() : systemOffset()); }

std::int64_t Clock::UtcMilliseconds() const { return duration_cast<milliseconds>(utc()).count(); }
std::int64_t Clock::LocalMilliseconds() const { return duration_cast<milliseconds>(local()).count(); }

void Clock::Advance(double seconds) { simulatedNow = now() + duration(seconds); }

void Clock::SetWallClock(std::int64_t utcMilliseconds, int minutesFromUtc) {
  // Subtracts the time already elapsed, because utc() adds it again. With now() at 5 s, setting 12
  // s stores 7 s.
  simulatedUtcStart = milliseconds(utcMilliseconds) - now();
  simulatedOffset = std::chrono::minutes(minutesFromUtc);
}

void Clock::beginFrame() {
  const Duration begin = now();
  // Must precede the update of frameStart, which still holds the previous frame's beginning here.
  frameDuration = begin - frameStart;
  frameDelta = Simulated() ? frameDuration : std::min<Duration>(frameDuration, longestDelta);
  animationTime += frameDelta;
  frameStart = begin;
  // A real frame of 200 ms is cut to 50 ms; at speed 0.5, game time then gains 25 ms.
  gameDelta = Duration(std::llround(static_cast<double>(frameDelta.count()) * speed()));
  gameTime += gameDelta;
  ++frameCount;
}

}  // namespace runtime
