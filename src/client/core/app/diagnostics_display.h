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

// Measures the frame rate, and updates its figures once a second.
class FPSTracker {
 public:
  // CurrentFps, MinFps and MaxFps start at 1 / `lastFrameSeconds`, or at 0 if `lastFrameSeconds` is 0.
  explicit FPSTracker(double lastFrameSeconds = 0);
  void CountFrame(double seconds);

  int CurrentFps, MinFps, MaxFps;

 private:
  double elapsed = 0;
  int frameCount = 0;
};

// Shows the frame rate, the memory, the latency and the graphics card over the game. The user shows or hides this
// display with Alt+M, or on a mobile device by touching the screen with four fingers. The lowest and highest figures
// are those since it was last shown. Its template is content/diagnostics/DiagnosticsDisplay.json.
class TextDiagnosticDisplay final : public Component {
 public:
  float UpdateFrequency = 0.5f;  // seconds from one refresh to the next
  std::string FpsFormat = "FPS: {0}\n\tMin: {1}\n\tMax: {2}";
  std::string MemoryFormat = "Memory: {0}MiB\n\tMin: {1}MiB\n\tMax: {2}MiB\n\tFree (Device): {3}MiB";
  // {0} is the latency in milliseconds. Nothing is shown while it isn't known.
  std::string PingFormat = "Ping: {0}";
  // {0} to {3} are the graphics card's name, its memory in MB, its threading and its shader level.
  std::string SystemInfoFormat = "Graphics System:\n\tGPU: {0}\n\tVRam: {1}\n\tRendering: {2}\n\tTier: {3}";
  // The object that is shown and hidden, and the labels in it. Any of them may be null.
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
