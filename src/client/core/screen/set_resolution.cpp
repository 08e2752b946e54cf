/*
 * Decides which resolutions to offer, names them, and changes the window's resolution or quality
 * level. ScreenResolutionUtil::Apply() checks the wish and starts a SetResolutionCommand. The
 * command lets all handlers prepare, resizes the window, waits for a frame and then tells the
 * handlers. Apply() therefore returns before the change is complete, and its result only says that
 * a command was started.
 */
#include "client/core/screen/set_resolution.h"

#include <cmath>
#include <memory>
#include <utility>
#include <vector>

#include "foundation/commands/command_util.h"
#include "foundation/commands/execute_parallel.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/window/window.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::core {
namespace {

// The limits are rounded ratios: 1024x768 is 1.333 and passes 1.33, while 1280x1024 is 1.25 and
// fails. Likewise, 1366x768 is 1.7786 and just passes a maximum of 1.78.
bool suits(ScreenResolution resolution, float maxAspect) {
  return resolution.Width >= ScreenResolutionUtil::MinWidth && resolution.Height >= ScreenResolutionUtil::MinHeight &&
         resolution.Aspect() >= 1.33f && resolution.Aspect() <= maxAspect;
}

}  // namespace

Steps<Wait> SetResolutionCommand::execute() {
  if (ScreenSettings::Current() == wanted) co_return;

  // The steps below take several frames, in which a handler may be destroyed. The references make
  // it possible to notice this before PostScreenResize() is called.
  std::vector<Ref<IScreenResizeHandler>> handlers;
  ExecuteParallel::Commands preparations;
  for (IScreenResizeHandler* handler : Scenes::Main().FindAll<IScreenResizeHandler>()) {
    handlers.emplace_back(handler);
    preparations.push_back(AsCommand(handler->PreScreenResize()));
  }
  // The preparations run side by side, and the window is resized only after this command has
  // finished.
  co_yield std::make_shared<ExecuteParallel>(std::move(preparations));

  Window::Main().Resize({wanted.Resolution.Width, wanted.Resolution.Height}, !wanted.IsWindowed);
  // The handlers and the comparison below run in the next frame, not directly after the request to
  // resize.
  co_yield NextFrame{};
  for (const Ref<IScreenResizeHandler>& handler : handlers)
    if (handler) handler->PostScreenResize();

  if (const ScreenSettings got = ScreenSettings::Current(); got != wanted)
    LogInfo(
        "Attempted to set resolution to {}, fullScreen {}, but Window::Resize overrode the decision, setting {}, "
        "fullScreen {}",
        wanted.Resolution.ToString(), TrueOrFalse(!wanted.IsWindowed), got.Resolution.ToString(),
        TrueOrFalse(!got.IsWindowed));
}

bool ScreenResolutionUtil::DefaultFilterWithNative(ScreenResolution resolution) {
  // The exception keeps an unusual screen usable at its own size: 2560x1080 has a ratio of 2.37
  // and is offered only where it is native.
  return suits(resolution, 2) || resolution == ScreenResolution::Native();
}

bool ScreenResolutionUtil::MaxSixteenByNineFilter(ScreenResolution resolution) { return suits(resolution, 1.78f); }

bool ScreenResolutionUtil::MatchAspectWithRoundedPrecision(ScreenResolution resolution, float aspectRatio) {
  // For 1366x768, 177.86 becomes 178, and 178 / 100 is the same float as the literal 1.78f, so the
  // exact comparison works. An `aspectRatio` with more than two decimals, such as 1.333f, doesn't
  // match.
  return std::nearbyint(resolution.Aspect() * 100) / 100 == aspectRatio;
}

bool ScreenResolutionUtil::Is4K(ScreenResolution resolution) {
  return resolution.Width > 3600 && resolution.Height > 1800;
}

std::string_view ScreenResolutionUtil::NameOf(ScreenResolution resolution) {
  constexpr std::pair<float, std::string_view> aspects[] = {
      {1.33f, "4:3"}, {1.5f, "3:2"}, {1.6f, "16:10"}, {1.67f, "5:3"}, {1.71f, "17:10"}, {1.78f, "16:9"}, {2.0f, "2:1"}};
  // This comes before the ratios, since 3840x2160 would otherwise be called "16:9".
  if (Is4K(resolution)) return "4K";
  for (const auto& [aspect, name] : aspects)
    if (MatchAspectWithRoundedPrecision(resolution, aspect)) return name;
  return {};
}

bool ScreenResolutionUtil::ForceSpecialResolutions() {
  if (LowerCase(Device::Main().facts.model) != "samsung samsung-sm-n915a") return false;
  // The result is true even if the screen already has this size; the command itself then ends
  // without doing anything.
  Execute(std::make_shared<SetResolutionCommand>(2560, 1440, /*fullScreen=*/true));
  return true;
}

bool ScreenResolutionUtil::Apply(ScreenSettings settings) {
  if (IsMobile(Device::Main().facts.platform)) return ForceSpecialResolutions();

  ScreenResolution& size = settings.Resolution;
  const ScreenResolution native = ScreenResolution::Native();
  // On a screen of 1920x1080, 800x600 is replaced, but 1920x600 is kept because its width is the
  // native one.
  if ((size.Width < MinWidth || size.Height < MinHeight) && size.Width != native.Width &&
      size.Height != native.Height) {
    LogError(
        "We tried to switch to a resolution of {} which is smaller than our minimum of {}x{}. Defaulting to native "
        "resolution ({}) instead.",
        size.ToString(), MinWidth, MinHeight, native.ToString());
    size = native;
  }
  // The comparison follows the replacement above, so a size that was too small starts no command
  // if the screen is already in the native one.
  if (settings == ScreenSettings::Current()) return false;
  Execute(std::make_shared<SetResolutionCommand>(size.Width, size.Height, !settings.IsWindowed));
  return true;
}

// std::exchange() returns the previous level, so the new one is stored in either case and compared
// with the old.
bool QualityUtil::Apply(int quality) { return std::exchange(Window::Main().qualityLevel, quality) != quality; }

}  // namespace client::core
