#include "platform/window/display.h"

#include <SDL.h>

#include <string_view>

namespace platform {

bool HasDisplay() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // Where it finds no screen, SDL falls back on drivers that draw into memory. Who names a driver gets it.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  const bool seen = SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy");
  // With a display the window goes on from here.
  if (!seen) SDL_Quit();
  return seen;
}

}  // namespace platform
