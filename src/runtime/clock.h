#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

namespace runtime {

// The time that everything goes by, in seconds unless a name says otherwise.
//
// A simulated clock stands still until somebody moves it: a test by hand, or the loop, which jumps to whatever waits
// next. Its wall clock moves along and begins at a fixed moment, so that every run reads the same times.
class Clock {
 public:
  enum class Kind { Real, Simulated };

  explicit Clock(Kind kind = Kind::Real);

  // The clock of the loop, or the machine's own where no loop runs.
  static Clock& Main();

  // Game time: it stands still within a frame, and while the time scale is 0.
  double Time() const { return seconds(gameTime); }
  double DeltaTime() const { return seconds(gameDelta); }

  // Time as the player feels it; it stands still within a frame, too.
  double UnscaledTime() const { return seconds(frameStart); }

  // Of a slow frame only 0.05 s count here and for game time: what begins to move in it would else have ended before
  // anything of it was seen. The sum of it is what an animation goes by that doesn't stop with the game.
  double UnscaledDeltaTime() const { return seconds(frameDelta); }
  double AnimationTime() const { return seconds(animationTime); }

  // How long the last frame really took, for those who measure.
  double FrameDuration() const { return seconds(frameDuration); }

  // Time since the start, read anew at each call. May be read on any thread.
  double RealTime() const { return seconds(now()); }
  // The same, but it goes on while the device sleeps, and nobody can set it as they can the wall clock: for what runs
  // on elsewhere, come what may here.
  double Uptime() const;

  // How fast game time passes: 1 is normal, 0 is a pause. A change counts from the next frame on.
  double TimeScale() const { return timeScale; }
  void SetTimeScale(double scale);
  // What the game itself multiplies that by, to catch up with what it has to show.
  double Pace() const { return pace; }
  void SetPace(double newPace);

  // How many frames have begun.
  std::int64_t FrameCount() const { return frameCount; }

  // The wall clock. May be read on any thread.
  std::int64_t UtcMilliseconds() const;    // since 1970
  std::int64_t LocalMilliseconds() const;  // the local reading, as if it were UTC

  bool Simulated() const { return kind == Kind::Simulated; }
  // These two are for a simulated clock only. What is advanced between two frames is the second one's DeltaTime().
  void Advance(double seconds);
  void SetWallClock(std::int64_t utcMilliseconds, int minutesFromUtc = 0);

 private:
  friend class Loop;
  using Duration = std::chrono::nanoseconds;

  static double seconds(Duration duration) { return static_cast<double>(duration.count()) / 1e9; }
  static Duration duration(double seconds);
  Duration now() const;
  Duration utc() const;
  Duration local() const;
  double speed() const { return timeScale * pace; }
  void beginFrame();
  static void setMain(Clock* clock);

  const Kind kind;
  const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
  std::atomic<Duration> simulatedNow = Duration{0};
  std::atomic<Duration> simulatedUtcStart = Duration{0};
  std::atomic<Duration> simulatedOffset = Duration{0};
  Duration frameStart{0};
  Duration frameDuration{0};
  Duration frameDelta{0};
  Duration animationTime{0};
  Duration gameTime{0};
  Duration gameDelta{0};
  double timeScale = 1;
  double pace = 1;
  std::int64_t frameCount = 0;
};

}  // namespace runtime
