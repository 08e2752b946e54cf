#pragma once

#include <cstdint>
#include <string>

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace platform {
class Label;
}

namespace client::core {

// Counts frames, and has a new figure each second.
class FPSTracker {
 public:
  // All three figures start at the rate of a frame of this length; at 0 for one that took no time.
  explicit FPSTracker(double lastFrameSeconds = 0);
  void CountFrame(double seconds);

  int CurrentFps, MinFps, MaxFps;

 private:
  double elapsed = 0;
  int frameCount = 0;
};

// Shows the frame rate, the memory, the latency and the graphics card over the game:
// content/diagnostics/DiagnosticsDisplay.json. Alt+M shows and hides it; on a phone a fourth finger does. The lowest
// and highest figures are those since it was shown.
class TextDiagnosticDisplay final : public Component {
 public:
  float UpdateFrequency = 0.5f;  // seconds from one refresh to the next
  std::string FpsFormat = "FPS: {0}\n\tMin: {1}\n\tMax: {2}";
  std::string MemoryFormat = "Memory: {0}MiB\n\tMin: {1}MiB\n\tMax: {2}MiB\n\tFree (Device): {3}MiB";
  // In milliseconds, while there is a connection whose latency is known.
  std::string PingFormat = "Ping: {0}";
  // The card, its memory in MB, its threading and its shader level.
  std::string SystemInfoFormat = "Graphics System:\n\tGPU: {0}\n\tVRam: {1}\n\tRendering: {2}\n\tTier: {3}";
  // What is shown and hidden, and the labels in it; any of those may be missing.
  Ref<SceneObject> panel;
  Ref<Label> fpsText;
  Ref<Label> memoryText;
  Ref<Label> pingText;
  Ref<Label> systemInfoText;

  bool Visible() const { return visible; }
  void SetVisible(bool on);

  RECORD(TextDiagnosticDisplay);

 private:
  void onAwake() override;
  void onUpdate() override;
  void updateData();

  bool visible = false;
  double elapsed = 0;
  FPSTracker frames;
  std::uint64_t minMemory = 0;
  std::uint64_t maxMemory = 0;
};

}  // namespace client::core
