#pragma once

#include <string_view>

#include "client/core/screen/resolution.h"
#include "foundation/commands/command.h"

namespace client::core {

// For components that have to know when the program changes the size of its picture. Those on active objects are found.
class IScreenResizeHandler {
 public:
  virtual ~IScreenResizeHandler() = default;
  // The change waits for these steps.
  virtual Steps<Wait> PreScreenResize() = 0;
  virtual void PostScreenResize() = 0;
};

// Does nothing when the screen is like that already. The system may choose another size; the log then says so.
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

// Whether a person is offered this resolution: the screen's own, and those from 4:3 to 2:1 that are large enough.
bool DefaultFilterWithNative(ScreenResolution resolution);
// The same for a window, which is no wider than 16:9.
bool MaxSixteenByNineFilter(ScreenResolution resolution);

// The aspect counts with two digits, of which a half goes to the even one: so 1366 by 768 is 16:9, too.
bool MatchAspectWithRoundedPrecision(ScreenResolution resolution, float aspectRatio);
bool Is4K(ScreenResolution resolution);
// What people call such a screen: "16:9", or "4K". Empty when it has no name.
std::string_view NameOf(ScreenResolution resolution);

// Starts the change, and answers whether there is one. What is too small gives way to the screen's own resolution. A
// phone's screen stays as it is, but for one model whose edge would be drawn on.
bool Apply(ScreenSettings settings);
bool ForceSpecialResolutions();

}  // namespace ScreenResolutionUtil

namespace QualityUtil {

// Answers whether that is another level than before.
bool Apply(int quality);

}  // namespace QualityUtil
}  // namespace client::core
