#include "platform/window/display.h"

#include <SDL.h>

#include <string_view>

namespace platform {

bool HasDisplay() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // Without a screen, SDL falls back on drivers that draw into memory. Such a driver only counts as a display if the
  // user has chosen it.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  const bool seen = SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy");
  // If there is a display, SDL stays initialized for the window.
  if (!seen) SDL_Quit();
  return seen;
}

}  // namespace platform
