#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/terminal/room.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace client::terminal {

struct Seat {
  Factions faction;
  bool isHuman = false;
  int level = 1;  // of the computer, or the difficulty of an automated faction such as Wendbot
};

// What the command line asks for.
struct Request {
  bool help = false;

  // For a new match.
  std::vector<Seat> seats;  // in the order of play
  MapLayout map = MapLayout::Fall;
  OrderedMap<std::string, std::string> options;
  // For a saved match that continues.
  std::filesystem::path resumeFile;

  std::optional<int> seed;
  std::optional<int> games;
  bool json = false;
  std::filesystem::path saveFolder;
};

// Returns whether one of the arguments only exists for a match on the terminal.
bool AsksForTerminal(std::span<const std::string> arguments);

// Throws a Refusal for arguments that make no sense, by themselves or together.
Request ReadCommandLine(std::span<const std::string> arguments);

std::string HelpText();

}  // namespace client::terminal
