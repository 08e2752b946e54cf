// The framework: the same matches as Vorn's, behind menus of its own. Whoever begins another game of this family begins
// here.

#include <exception>
#include <iostream>

#include "ai/register.h"
#include "client/menus/startup/client.h"
#include "framework/menus/menus.h"
#include "framework/menus/start/program.h"
#include "tutorials/register.h"

int main(int argc, char** argv) try {
  ai::RegisterAI();
  tutorials::RegisterTutorials();
  auto options = platform::Options::FromCommandLine(argc, argv);
  if (options.headless && options.frames == 0) options.frames = 600;

  client::menus::Client framework(options, framework::menus::OwnDevice(), framework::menus::OwnProgram);
  framework.RestoreScreen(argc, argv);
  framework.Run();
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
