#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

namespace runtime {

// The clock that the whole program uses. Times are in seconds unless a name says otherwise.
//
// A simulated clock stands still until a test advances it, or until the loop moves it on to the next moment that
// something waits for. Its wall clock moves with it and begins at a fixed time, so that every run reads the same times.
class Clock {
 public:
  enum class Kind { Real, Simulated };

  explicit Clock(Kind kind = Kind::Real);

  // Returns the clock of the main loop, or a real clock if there is no loop.
  static Clock& Main();

  // Game time: it stands still within a frame, and while the time scale is 0.
  double Time() const { return seconds(gameTime); }
  double DeltaTime() const { return seconds(gameDelta); }

  // The real time at which the current frame began. Unlike game time, it doesn't depend on the time scale.
  double UnscaledTime() const { return seconds(frameStart); }

  // Returns the time since the previous frame, but at most 0.05 s. Otherwise, an animation that begins in a slow frame
  // could end before the user has seen any of it. DeltaTime() is computed from this value, so game time is limited,
  // too. A simulated clock has no limit.
  double UnscaledDeltaTime() const { return seconds(frameDelta); }
  // The sum of all UnscaledDeltaTime(). Use it for animations that continue while the game is paused.
  double AnimationTime() const { return seconds(animationTime); }

  // The real time between the beginnings of the last two frames, for measurements.
  double FrameDuration() const { return seconds(frameDuration); }

  // Returns the time since the clock was created. Unlike Time() and UnscaledTime(), it also advances during a frame.
  // May be called on any thread.
  double RealTime() const { return seconds(now()); }
  // Returns the time since the device was started. It also advances while the device sleeps, and unlike the wall clock,
  // nobody can set it. Use it to measure something that continues outside this program, such as the timer of a server.
  // A simulated clock returns RealTime() instead. May be called on any thread.
  double Uptime() const;

  // How fast game time passes: 1 is normal, 0 is a pause. A change counts from the next frame on.
  double TimeScale() const { return timeScale; }
  void SetTimeScale(double scale);
  // A second factor for the speed of game time. The game uses it to speed up what the player only watches.
  double Pace() const { return pace; }
  void SetPace(double newPace);

  // How many frames have begun.
  std::int64_t FrameCount() const { return frameCount; }

  // The wall clock. May be read on any thread.
  std::int64_t UtcMilliseconds() const;    // since 1970
  std::int64_t LocalMilliseconds() const;  // the local time, as if it were UTC

  bool Simulated() const { return kind == Kind::Simulated; }
  // Advance() and SetWallClock() are for a simulated clock only. If Advance() is called between two frames, its
  // `seconds` are part of the second frame's UnscaledDeltaTime().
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
