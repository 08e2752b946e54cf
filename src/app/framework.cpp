// The program "framework" plays the same matches as Vorn, but has its own menus. It can be the starting point for
// another, similar game.

#include <exception>
#include <iostream>
#include <stdexcept>

#include "ai/register.h"
#include "app/command_line.h"
#include "client/menus/startup/client.h"
#include "framework/menus/menus.h"
#include "framework/menus/start/bootstrap.h"
#include "framework/menus/start/program.h"
#include "platform/window/display.h"
#include "tutorials/register.h"

// The function try block turns an exception from any step below into a message on the error stream
// and exit status 1.
int main(int argc, char** argv) try {
  const platform::DeviceSettings device = framework::menus::OwnDevice();
  // Comes before the options are read and a display is looked for, so the help also appears on a
  // machine without a display. `argv + 1` leaves out the program's name.
  if (app::AsksForHelp({argv + 1, argv + argc})) {
    std::cout << app::HelpText("framework", device.package,
                               "  --from=DIALOG                  begins at that dialog, such as Options or Cards\n");
    return 0;
  }
  const platform::Options options = app::ReadCommandLine(argc, argv, framework::menus::Bootstrap::Option);
  // A headless run needs no window, so it skips this check.
  if (!options.headless && !platform::HasDisplay())
    throw std::runtime_error("There is no display to open a window on.");
  ai::RegisterAI();
  tutorials::RegisterTutorials();
  client::menus::Client framework(options, device, framework::menus::OwnProgram);
  framework.RestoreScreen(argc, argv);
  framework.Run();
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
