// The framework: the same matches as Vorn's, behind menus of its own. Whoever begins another game of this family begins
// here.

#include <exception>
#include <iostream>

#include "ai/register.h"
#include "app/command_line.h"
#include "client/menus/startup/client.h"
#include "framework/menus/menus.h"
#include "framework/menus/start/program.h"
#include "tutorials/register.h"

int main(int argc, char** argv) try {
  ai::RegisterAI();
  tutorials::RegisterTutorials();
  client::menus::Client framework(app::ReadCommandLine(argc, argv), framework::menus::OwnDevice(),
                                  framework::menus::OwnProgram);
  framework.RestoreScreen(argc, argv);
  framework.Run();
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
