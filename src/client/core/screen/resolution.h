#pragma once

#include <compare>
#include <string>
#include <vector>

#include "client/core/core.h"

namespace client::core {

// A size in pixels. They are ordered by width, then by height.
struct ScreenResolution {
  int Width = 0;
  int Height = 0;

  static ScreenResolution Current();
  // The screen's own; zero when it tells none.
  static ScreenResolution Native();
  // Those of the full screen, each once, from small to large.
  static std::vector<ScreenResolution> FullScreens();
  // Sizes that suit a window on any screen that is larger, from small to large.
  static const std::vector<ScreenResolution>& WindowedScreens();
  // The screen's dots per inch; 72 when it doesn't tell.
  static float DPI();

  // Infinite without a height.
  float Aspect() const;
  // "1920x1080"
  std::string ToString() const;

  friend auto operator<=>(const ScreenResolution&, const ScreenResolution&) = default;
};

struct ScreenSettings {
  ScreenResolution Resolution;
  bool IsWindowed = false;

  static ScreenSettings Current();

  friend bool operator==(const ScreenSettings&, const ScreenSettings&) = default;
};

}  // namespace client::core
