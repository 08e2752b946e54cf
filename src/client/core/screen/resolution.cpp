/*
 * Reads the sizes, the DPI and the mode of the main window into simple values that can be
 * compared. Apart from the fixed list for windows and the memory of the DPI warning, nothing is
 * stored, so each call asks the window again.
 */
#include "client/core/screen/resolution.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "platform/app.h"
#include "runtime/log.h"

namespace client::core {

ScreenResolution ScreenResolution::Current() {
  const ivec2 size = Window::Main().Size();
  return {size.x, size.y};
}

ScreenResolution ScreenResolution::Native() {
  const std::vector<Window::Resolution> all = Window::Main().Resolutions();
  // The last resolution in the window's list is taken as the native one, so this relies on the
  // order of that list.
  return all.empty() ? ScreenResolution() : ScreenResolution{all.back().size.x, all.back().size.y};
}

std::vector<ScreenResolution> ScreenResolution::FullScreens() {
  std::vector<ScreenResolution> all;
  // A size may occur several times in the window's list. Only its first occurrence is kept, which
  // preserves the order.
  for (const Window::Resolution& each : Window::Main().Resolutions())
    if (const ScreenResolution size{each.size.x, each.size.y}; std::ranges::find(all, size) == all.end())
      all.push_back(size);
  return all;
}

const std::vector<ScreenResolution>& ScreenResolution::WindowedScreens() {
  static const std::vector<ScreenResolution> all{{640, 360},  {800, 450},   {1024, 576},  {1280, 720},  {1366, 768},
                                                 {1600, 900}, {1920, 1080}, {2048, 1152}, {2560, 1440}, {3840, 2160}};
  return all;
}

float ScreenResolution::DPI() {
  static bool reportedBadDPI = false;
  const float told = Window::Main().DotsPerInch();
  // A headless program has no screen, so a missing DPI is no reason for a warning.
  const bool bad = told == 0 && !RunsHeadless();
  // The exchange stores the present state at each call, so the warning appears once when the DPI
  // goes missing, not at every call. It can appear again if the DPI was known in between.
  if (!std::exchange(reportedBadDPI, bad) && bad)
    LogWarning("DPI of this device could not be detected. Defaulting to 72.");
  return told == 0 ? 72 : told;
}

float ScreenResolution::Aspect() const {
  // Without this case, 0x0, which Native() returns for an unknown screen, would give 0 / 0, which
  // is not a number.
  return Height == 0 ? std::numeric_limits<float>::infinity() : static_cast<float>(Width) / static_cast<float>(Height);
}

std::string ScreenResolution::ToString() const { return fmt::format("{}x{}", Width, Height); }

ScreenSettings ScreenSettings::Current() { return {ScreenResolution::Current(), !Window::Main().FullScreen()}; }

}  // namespace client::core
