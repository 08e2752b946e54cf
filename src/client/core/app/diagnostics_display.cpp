/*
 * Draws a panel of performance figures over the game. While the panel is visible, each frame is
 * counted by the tracker, and the labels are rewritten once enough time has built up. Showing the
 * panel starts the measurements afresh, whereas hiding it just stops the updates. The text about
 * the graphics card is filled in once, on awakening.
 */
#include "client/core/app/diagnostics_display.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "client/core/logging/error_reporter.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::core {
namespace {

// Rounds to the nearest whole number, so 121 frames in 2.01 seconds give 60. A duration of 0 gives
// 0 instead of a division by zero.
int framesPerSecond(int frames, double seconds) {
  return seconds > 0 ? static_cast<int>(std::lrint(frames / seconds)) : 0;
}

std::string shortNumber(std::uint64_t number) { return number > 1023 ? ">= 1024" : std::to_string(number); }
// The shift divides by 1,048,576 and rounds down, so 1,610,612,736 bytes become 1536, which is
// shown as ">= 1024".
std::string shortMebibytes(std::uint64_t bytes) { return shortNumber(bytes >> 20); }

bool togglesDiagnostics(const InputState& input) {
  if (!IsMobile(Device::Main().facts.platform))
    return input.keys.Pressed(Key::M) && (input.keys.Held(Key::LeftAlt) || input.keys.Held(Key::RightAlt));
  const auto inPhase = [&](TouchPhase phase) {
    return std::ranges::count(input.touches, phase, &InputState::Touch::phase);
  };
  const auto began = inPhase(TouchPhase::Began);
  // One finger must have landed in this very frame, or else four resting fingers would toggle the
  // display again and again. One new finger and three resting ones make 4, which is enough.
  return began > 0 && began + inPhase(TouchPhase::Moved) + inPhase(TouchPhase::Stationary) > 3;
}

}  // namespace

FPSTracker::FPSTracker(double lastFrameSeconds)
    : CurrentFps(framesPerSecond(1, lastFrameSeconds)), MinFps(CurrentFps), MaxFps(CurrentFps) {}

void FPSTracker::CountFrame(double seconds) {
  ++frameCount;
  elapsed += seconds;
  if (elapsed < 1) return;
  // Both counters restart at 0 while their old values go into the calculation, so each figure
  // covers just the last second or so.
  CurrentFps = framesPerSecond(std::exchange(frameCount, 0), std::exchange(elapsed, 0));
  MinFps = std::min(MinFps, CurrentFps);
  MaxFps = std::max(MaxFps, CurrentFps);
}

void TextDiagnosticDisplay::onAwake() {
  if (panel) panel->SetActive(visible);
  if (!systemInfoText) return;
  const GraphicsFacts card = Window::Main().Graphics();
  systemInfoText->SetText(FillPlaceholders(
      SystemInfoFormat, {card.name, std::to_string(card.memoryMB), card.multiThreaded ? "Multi" : "Single",
                         std::to_string(card.shaderLevel), std::to_string(card.tier)}));
}

void TextDiagnosticDisplay::SetVisible(bool on) {
  // Asking for the state that it already has changes nothing, so the lowest and highest figures
  // survive such a call.
  if (std::exchange(visible, on) == on) return;
  if (panel) panel->SetActive(on);
  if (!on) return;
  frames = FPSTracker(Clock::Main().FrameDuration());
  // Starting from the largest possible number makes the first reading the minimum.
  minMemory = std::numeric_limits<std::uint64_t>::max();
  maxMemory = 0;
  updateData();
}

void TextDiagnosticDisplay::onUpdate() {
  // Must come before the check of `visible`, or a hidden display could not be brought back.
  if (togglesDiagnostics(Platform::Main().Input())) SetVisible(!visible);
  if (!visible) return;
  const double seconds = Clock::Main().FrameDuration();
  frames.CountFrame(seconds);
  elapsed += seconds;
  if (elapsed >= UpdateFrequency) updateData();
}

void TextDiagnosticDisplay::updateData() {
  elapsed = 0;
  const MemoryUse memory = ReadMemoryUse();
  minMemory = std::min(minMemory, memory.used);
  maxMemory = std::max(maxMemory, memory.used);

  if (fpsText)
    fpsText->SetText(FillPlaceholders(
        FpsFormat, {shortNumber(frames.CurrentFps), shortNumber(frames.MinFps), shortNumber(frames.MaxFps)}));
  if (memoryText)
    memoryText->SetText(memory.used == 0
                            ? "Memory: Not enabled on platform"
                            : FillPlaceholders(MemoryFormat, {shortMebibytes(memory.used), shortMebibytes(minMemory),
                                                              shortMebibytes(maxMemory), shortMebibytes(memory.free)}));
  if (pingText) {
    const auto* network = Finder::TryFind<INetworkLatency>();
    // Without a network object the latency counts as -1, which empties the label like any negative
    // value.
    const int latency = network ? network->LatencyAverage() : -1;
    pingText->SetText(latency < 0 ? "" : FillPlaceholders(PingFormat, {std::to_string(latency)}));
  }
}

DESCRIBE_RECORD(TextDiagnosticDisplay, void, MEMBER(UpdateFrequency, "updateFrequency"), MEMBER(FpsFormat, "fpsFormat"),
                MEMBER(MemoryFormat, "memoryFormat"), MEMBER(PingFormat, "pingFormat"),
                MEMBER(SystemInfoFormat, "systemInfoFormat"), MEMBER(panel, "panel"), MEMBER(fpsText, "fpsText"),
                MEMBER(memoryText, "memoryText"), MEMBER(pingText, "pingText"),
                MEMBER(systemInfoText, "systemInfoText"))

}  // namespace client::core
