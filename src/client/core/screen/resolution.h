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
  // Returns the screen's native resolution, or 0x0 if it isn't known.
  static ScreenResolution Native();
  // Returns the resolutions that full screen mode supports, each once, in the order of Window::Resolutions().
  static std::vector<ScreenResolution> FullScreens();
  // Returns common sizes for windows, from small to large. Some may be too large for the user's screen.
  static const std::vector<ScreenResolution>& WindowedScreens();
  // Returns the screen's dots per inch, or 72 if they aren't known.
  static float DPI();

  // Returns infinity if Height is 0.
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
