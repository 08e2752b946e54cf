#pragma once

#include <cstdint>
#include <string>

#include "client/shell/analytics/analytics_messages.h"
#include "runtime/component.h"

namespace client::shell {

// The extremes and the mean of whole numbers; -1 while there are none.
struct AveragedPerformanceMetric {
  void Sample(int sample);
  // The other's rounded mean counts as one sample, and its extremes count, too.
  void Sample(const AveragedPerformanceMetric& other);
  // Halves go to the even number.
  int RoundedAverage() const;

  int NumSamples = 0;
  int Min = -1;
  int Max = -1;
  float Average = -1;
};

// The service that measures each scene's frame rate and memory, and reports them when the next scene has loaded. It
// outlives the scenes. A change of scene calls these three, in this order.
class PerformanceMetrics final : public Component {
 public:
  // Frames are averaged over periods of this length, and the periods over the scene.
  int sendOnSeconds = 10;
  // After so many of them, how the program does is reported, too.
  int periodsToReport = 30;

  void UpdateScenePreUnloadMemory();
  // That is the next scene's memory before its load as well.
  void UpdateScenePostUnloadMemory();
  // After the load. Nothing is sent when a name is empty. `start` may be none.
  void SendSceneChangeAnalytics(const std::string& leaving, const std::string& entering,
                                const AnalyticsSceneChangeStart* start);

  RECORD(PerformanceMetrics);

 private:
  void onAwake() override;
  void onUpdate() override;
  void beginScene(std::uint64_t preLoadMemory);
  void closePeriod();
  void reportNowAndThen();

  double periodBegan = 0;
  AveragedPerformanceMetric periodicFrameRate;
  AveragedPerformanceMetric sceneFrameRate;
  AveragedPerformanceMetric reportedFrameRate;
  std::uint64_t lowMemory = 0, highMemory = 0;
  ScenePerformance scene;
};

}  // namespace client::shell
