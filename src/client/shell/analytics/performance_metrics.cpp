/*
 * Samples the frame rate in onUpdate() and gathers it in steps: frames into a period, and periods
 * of full length into both the running scene and a longer report that goes on across scenes.
 * Memory is read at the end of such a period for the report, and at the three steps of a scene
 * change for the scene. SendSceneChangeAnalytics() completes the scene's figures and then starts
 * the next scene, so it has to be the last of those steps.
 */
#include "client/shell/analytics/performance_metrics.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/shell/analytics/analytics_manager.h"
#include "platform/device/facts.h"
#include "runtime/clock.h"

namespace client::shell {

void AveragedPerformanceMetric::Sample(int sample) {
  // The first sample replaces the -1 of an empty metric, which would otherwise stay as the
  // minimum. Starting from an average of 0, the samples 60 and 30 give 60 and then 60 + (30 - 60)
  // / 2 = 45.
  if (NumSamples == 0) *this = {.Min = sample, .Max = sample, .Average = 0};
  ++NumSamples;
  Min = std::min(Min, sample);
  Max = std::max(Max, sample);
  Average += (static_cast<float>(sample) - Average) / static_cast<float>(NumSamples);
}

void AveragedPerformanceMetric::Sample(const AveragedPerformanceMetric& other) {
  // The average of an empty metric is -1, which must not be counted as a frame rate.
  if (other.NumSamples == 0) return;
  Sample(other.RoundedAverage());
  Min = std::min(Min, other.Min);
  Max = std::max(Max, other.Max);
}

int AveragedPerformanceMetric::RoundedAverage() const { return static_cast<int>(std::lrint(Average)); }

void PerformanceMetrics::onAwake() { beginScene(ReadMemoryUse().used); }

void PerformanceMetrics::onUpdate() {
  const Clock& clock = Clock::Main();
  if (clock.FrameDuration() <= 0) return;
  periodicFrameRate.Sample(static_cast<int>(1 / clock.FrameDuration()));
  if (clock.UnscaledTime() - periodBegan < sendOnSeconds) return;
  // Has to run before closePeriod(), which empties periodicFrameRate.
  reportNowAndThen();
  closePeriod();
}

void PerformanceMetrics::reportNowAndThen() {
  const std::uint64_t memory = ReadMemoryUse().used;
  const bool isFirst = reportedFrameRate.NumSamples == 0;
  lowMemory = isFirst ? memory : std::min(lowMemory, memory);
  highMemory = isFirst ? memory : std::max(highMemory, memory);
  reportedFrameRate.Sample(periodicFrameRate);
  if (reportedFrameRate.NumSamples < periodsToReport) return;
  // Emptying the metric makes the next period count as the first again, which restarts lowMemory
  // and highMemory.
  const AveragedPerformanceMetric rate = std::exchange(reportedFrameRate, {});
  AnalyticsManager::Log<AnalyticsPeriodicPerformance>(
      AnalyticsPeriodicPerformance::Period{rate.Min, rate.Max, rate.RoundedAverage(), lowMemory, highMemory});
}

void PerformanceMetrics::closePeriod() {
  sceneFrameRate.Sample(periodicFrameRate);
  periodicFrameRate = {};
  periodBegan = Clock::Main().UnscaledTime();
}

void PerformanceMetrics::beginScene(std::uint64_t preLoadMemory) {
  // Puts the frames of the unfinished period into the old scene's rate, which is then discarded,
  // so that they don't count for the new scene.
  closePeriod();
  sceneFrameRate = {};
  scene = {.preLoadMemory = preLoadMemory};
}

void PerformanceMetrics::UpdateScenePreUnloadMemory() {
  // If the scene has lasted for less than one period, ends the period now, so that this scene has a frame rate, too.
  if (sceneFrameRate.NumSamples == 0) closePeriod();
  scene.preUnloadMemory = ReadMemoryUse().used;
}

void PerformanceMetrics::UpdateScenePostUnloadMemory() { scene.postUnloadMemory = ReadMemoryUse().used; }

void PerformanceMetrics::SendSceneChangeAnalytics(const std::string& leaving, const std::string& entering,
                                                  const AnalyticsSceneChangeStart* start) {
  scene.postLoadMemory = ReadMemoryUse().used;
  scene.lowFrameRate = sceneFrameRate.Min;
  scene.highFrameRate = sceneFrameRate.Max;
  scene.averageFrameRate = sceneFrameRate.RoundedAverage();
  if (!leaving.empty() && !entering.empty())
    AnalyticsManager::Log<AnalyticsSceneChangePerformance>(scene, leaving, entering, start);
  beginScene(scene.postUnloadMemory);
}

DESCRIBE_RECORD(PerformanceMetrics, void, MEMBER(sendOnSeconds, "sendOnSeconds"),
                MEMBER(periodsToReport, "periodsToReport"))

}  // namespace client::shell
