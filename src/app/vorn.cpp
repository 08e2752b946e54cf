// Plays Vorn on the terminal; `vorn --help` tells how.

#include <iostream>
#include <vector>

#include "ai/register.h"
#include "client/terminal/terminal.h"

int main(int argc, char** argv) {
  std::ios::sync_with_stdio(false);
  ai::RegisterAI();
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  return client::terminal::Run(arguments, {std::cin, std::cout, std::cerr});
}
