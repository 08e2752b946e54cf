#pragma once

#include <string_view>

#include "client/core/screen/resolution.h"
#include "foundation/commands/command.h"

namespace client::core {

// An interface for components that need to know when the program changes the resolution. Those on active objects are
// found automatically.
class IScreenResizeHandler {
 public:
  virtual ~IScreenResizeHandler() = default;
  // The resolution changes when these steps have finished.
  virtual Steps<Wait> PreScreenResize() = 0;
  virtual void PostScreenResize() = 0;
};

// Changes the resolution, unless the screen already has these settings. The system may choose another size, which is
// then logged.
class SetResolutionCommand final : public Command {
 public:
  SetResolutionCommand(int width, int height, bool fullScreen) : wanted{{width, height}, !fullScreen} {}

 private:
  Steps<Wait> execute() override;

  const ScreenSettings wanted;
};

namespace ScreenResolutionUtil {

constexpr int MinWidth = 1024;
constexpr int MinHeight = 720;

// Returns whether to offer this resolution to the user. Offered are the screen's native resolution, and those from 4:3
// to 2:1 that are large enough.
bool DefaultFilterWithNative(ScreenResolution resolution);
// Like DefaultFilterWithNative(), but for windows: allows nothing wider than 16:9, and makes no exception for the
// native resolution.
bool MaxSixteenByNineFilter(ScreenResolution resolution);

// Returns whether the aspect ratio of `resolution`, rounded to two decimals, is `aspectRatio`. So 1366x768 counts as
// 1.78, like any 16:9 screen.
bool MatchAspectWithRoundedPrecision(ScreenResolution resolution, float aspectRatio);
bool Is4K(ScreenResolution resolution);
// What people call such a screen: "16:9", or "4K". Empty when it has no name.
std::string_view NameOf(ScreenResolution resolution);

// Begins to change the resolution, and returns whether there is anything to change. A resolution that is too small is
// replaced by the screen's native one, unless both have the same width or height. On mobile devices, this ignores
// `settings` and only calls ForceSpecialResolutions().
bool Apply(ScreenSettings settings);
// Sets a fixed resolution on one model of phone, because the game would otherwise also be drawn on the curved edge of
// its screen. Returns false on all other devices, which keep their resolution.
bool ForceSpecialResolutions();

}  // namespace ScreenResolutionUtil

namespace QualityUtil {

// Sets the quality level, and returns whether it has changed.
bool Apply(int quality);

}  // namespace QualityUtil
}  // namespace client::core
