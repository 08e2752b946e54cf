#pragma once

#include <cstdint>
#include <string>

#include "client/shell/analytics/analytics_messages.h"
#include "runtime/component.h"

namespace client::shell {

// The minimum, maximum and average of whole numbers; -1 while there are none.
struct AveragedPerformanceMetric {
  void Sample(int sample);
  // Adds the rounded average of `other` as one sample. Min and Max also include those of `other`.
  void Sample(const AveragedPerformanceMetric& other);
  // Halves are rounded to the even number.
  int RoundedAverage() const;

  int NumSamples = 0;
  int Min = -1;
  int Max = -1;
  float Average = -1;
};

// The service that measures the frame rate and memory of each scene, and reports them when the next scene has loaded.
// It survives changes of scene, each of which calls the three functions below in this order.
class PerformanceMetrics final : public Component {
 public:
  // The length of a period. The frame rate of a scene is the average of its periods.
  int sendOnSeconds = 10;
  // The performance is also reported while a scene lasts, each time that this many periods have passed.
  int periodsToReport = 30;

  void UpdateScenePreUnloadMemory();
  // Measures the memory after the old scene was unloaded. The same figure is reported for the next scene, as its memory
  // before loading.
  void UpdateScenePostUnloadMemory();
  // Called after the new scene has loaded. Sends nothing if a name is empty. `start` may be nullptr.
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
