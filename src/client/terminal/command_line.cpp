/*
 * Turns the arguments for a match on the terminal into a Request, or throws a Refusal that tells
 * the player what to change. The table `flags` drives this: each entry names a flag and the
 * function that puts its value into the Request, and the same table supplies the help text and
 * decides which arguments ask for the terminal. Arguments are read from left to right, so the
 * order of the seats is the order of play, and a later map replaces an earlier one. Checks that
 * need several arguments run after the last one is read.
 */
#include "client/terminal/command_line.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <limits>

#include "client/terminal/terminal.h"
#include "foundation/util/text.h"
#include "game/entities/seats.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"

namespace client::terminal {
namespace {

// The help text of --seat in `flags` spells these levels out, so both must change together.
constexpr int hardestLevel = 2;
constexpr int hardestDifficulty = static_cast<int>(VornbotDifficulty::Nightmare);

// Keeps the order of ReleasedFactions. HelpText relies on that order when it says that the last
// four factions are automated.
std::string playableFactions() {
  std::vector<Factions> factions;
  std::ranges::copy_if(FactionUtils::ReleasedFactions, std::back_inserter(factions), Seats::CanPlay);
  return JoinString(factions, ", ");
}

// Returns the value with this name, in any letter case.
template <NamedEnum E>
std::optional<E> named(std::string_view name) {
  for (E value : EnumUtil::Values<E>()) {
    if (LowerCase(EnumUtil::GetName(value)) == LowerCase(name)) return value;
  }
  return std::nullopt;
}

// Checks the faction against the seats read so far, then adds the seat, and only then reads who
// plays it. A Refusal after that point leaves a half-read seat behind, which doesn't matter
// because ReadCommandLine gives up the whole Request.
void readSeat(Request& request, std::string_view text) {
  // Without a colon, find returns npos and the name is the whole text. The comparison of `name`
  // and `text` below depends on this.
  const std::string_view name = text.substr(0, text.find(':'));
  const std::optional<Factions> faction = named<Factions>(name);
  // Invalid is itself a value of the enum, so its name can be found and has to be refused
  // separately.
  if (!faction || faction == Factions::Invalid) {
    throw Refusal(fmt::format("There is no faction \"{}\". Choose from {}.", name, playableFactions()));
  }
  if (!Seats::CanPlay(*faction)) {
    throw Refusal(
        fmt::format("The rules of {} aren't built yet. Choose from {}.", TextOf(*faction), playableFactions()));
  }
  if (std::ranges::count(request.seats, *faction, &Seat::faction)) {
    throw Refusal(fmt::format("{} can take only one seat.", TextOf(*faction)));
  }
  // Only earlier seats are known here, so a pair of rivals is noticed at the second of its seats.
  // This works in either order only if each of the two factions lists the other.
  for (Factions rival : FactionUtils::MutuallyExclusiveFactions(*faction)) {
    if (!std::ranges::count(request.seats, rival, &Seat::faction)) continue;
    throw Refusal(
        fmt::format("{} and {} can't play in one match: they use the same pieces.", TextOf(rival), TextOf(*faction)));
  }

  Seat& seat = request.seats.emplace_back(Seat{*faction});
  // A faction alone keeps the defaults of Seat: the computer plays it at level 1.
  if (name == text) return;
  const std::string_view player = text.substr(name.size() + 1);
  const bool isBot = FactionUtils::IsTickwellFaction(seat.faction);
  const auto level = TryParseNumber<int>(player);
  // A number out of range falls through to the refusals below. The branch for automated factions
  // comes before the one for "human", so a person can't take such a seat.
  if (level && *level >= 0 && *level <= (isBot ? hardestDifficulty : hardestLevel)) {
    seat.level = *level;
  } else if (isBot) {
    throw Refusal(fmt::format("{} is automated, and has a difficulty from 0 to {}, not \"{}\".", TextOf(*faction),
                              hardestDifficulty, player));
  } else if (player == "human") {
    seat.isHuman = true;
  } else {
    throw Refusal(fmt::format("A seat is \"human\" or has a level from 0 to {}, not \"{}\".", hardestLevel, player));
  }
}

void readMap(Request& request, std::string_view name) {
  const std::optional<MapLayout> map = named<MapLayout>(name);
  // An unknown name gives an empty optional, which differs from both maps. After this check, `map`
  // therefore has a value.
  if (map != MapLayout::Fall && map != MapLayout::Winter) {
    throw Refusal(fmt::format("There is no map \"{}\". Choose Fall or Winter.", name));
  }
  request.map = *map;
}

// An option that is on or off. `on` and `off` are the values that the rules expect. Some rules only check whether the
// option exists.
struct Switch {
  std::string_view key;
  std::string_view on = "True";
  std::string_view off = {};  // if this is empty, the option is left out
};

constexpr Switch switches[] = {
    {KavonGameOptions::RandomSuits, "true", "false"},
    {KavonGameOptions::CoopMode, "true", "false"},
    {"UseRiverPathways"},
    {"FreeFieldHospital"},
    {"DefendKeep"},
    {"SawmillSetup"},
    {"WorkshopSetup"},
    {"SkipOstrelWarriors"},
    {"SkipSkerraStartingRoostWithWarriors"},
};

// The map and the timers come first by hand, because readOption handles them itself and they have
// no entry in `switches`.
std::string optionNames() {
  std::vector<std::string_view> keys = {KavonGameOptions::ChosenMap, KavonGameOptions::Timers};
  for (const Switch& option : switches) keys.push_back(option.key);
  return fmt::format("{}", fmt::join(keys, ", "));
}

void readSwitch(Request& request, std::string_view key, std::string_view value) {
  // The key must match exactly, while the letter case of the value doesn't matter.
  const Switch* option = std::ranges::find(switches, key, &Switch::key);
  if (option == std::end(switches)) {
    throw Refusal(fmt::format("There is no option \"{}\". Choose from {}.", key, optionNames()));
  }
  const bool isOn = LowerCase(value) == "true";
  if (!isOn && LowerCase(value) != "false") throw Refusal(fmt::format("{} is true or false, not \"{}\".", key, value));
  // DefendKeep=true stores "True". DefendKeep=false stores an empty text, which the next line
  // removes, together with the effect of an earlier DefendKeep=true.
  request.options[key] = isOn ? option->on : option->off;
  if (request.options[key].empty()) request.options.erase(key);
}

void readOption(Request& request, std::string_view text) {
  const std::size_t equals = text.find('=');
  // The text is split at the first equals sign, so a value may contain more of them, but the key
  // can't be empty.
  if (equals == 0 || equals == text.npos) throw Refusal(fmt::format("An option is KEY=VALUE, not \"{}\".", text));
  const std::string_view key = text.substr(0, equals);
  const std::string_view value = text.substr(equals + 1);
  // The map has a field of its own in the Request and never gets into `options`. This way --map
  // and --option set the same thing, and the last one counts.
  if (key == KavonGameOptions::ChosenMap) return readMap(request, value);
  if (key != KavonGameOptions::Timers) return readSwitch(request, key, value);
  // An empty optional compares as less than any number, so this refuses text that isn't a number
  // as well as 0 and negative numbers.
  if (TryParseNumber<int>(value) < 1) throw Refusal(fmt::format("{} is a number of seconds, not \"{}\".", key, value));
  request.options[key] = value;
}

void readSeed(Request& request, std::string_view text) {
  request.seed = TryParseNumber<int>(text);
  // Tests whether there is a number, not what it is, so 0 is a valid seed.
  if (!request.seed) throw Refusal(fmt::format("A seed is a whole number of 32 bits, not \"{}\".", text));
}

void readGames(Request& request, std::string_view text) {
  request.games = TryParseNumber<int>(text);
  // As with the timers, an empty optional is less than 1 and is refused here too. checkGames can
  // then rely on a count of at least 1.
  if (request.games < 1) throw Refusal(fmt::format("The number of games is 1 or more, not \"{}\".", text));
}

struct Flag {
  std::string_view name;
  std::string_view value;  // describes the value in the help text; empty if the flag takes no value
  std::string_view help;
  void (*read)(Request& request, std::string_view value);
  // True for flags that describe a new match, which ReadCommandLine refuses together with
  // --resume. --seed isn't one of them, so a resumed match may have a seed.
  bool setsUpMatch = false;
  // If false, the flag doesn't choose the terminal by itself and HelpText leaves it out, but
  // ReadCommandLine still accepts it.
  bool meansTerminal = true;
};

constexpr Flag flags[] = {
    {"--seat", "FACTION[:human|:LEVEL]", "adds a seat; seats play in this order; levels are 0, 1 (the default), 2",
     readSeat, true},
    {"--map", "Fall|Winter", "the map; Fall by default", readMap, true},
    {"--option", "KEY=VALUE", "a match option, such as RandomSuits=true or CooperativeMode=true", readOption, true},
    {"--seed", "N", "the same seed gives the same match", readSeed},
    {"--games", "N", "plays N matches, and prints one line for each", readGames, true},
    {"--json", "", "speaks JSON: a message per line; human seats answer on standard input",
     [](Request& request, std::string_view) { request.json = true; }},
    {"--save", "DIR", "keeps the match's save file in this folder",
     [](Request& request, std::string_view folder) { request.saveFolder = folder; }},
    {"--resume", "FILE", "continues a saved match, and saves to the same file unless --save is given",
     [](Request& request, std::string_view file) { request.resumeFile = file; }},
    {"--terminal", "", "plays on the terminal, and changes nothing else", [](Request&, std::string_view) {}},
    {"--headless", "", "changes nothing here", [](Request&, std::string_view) {}, false, false},
    {"--help", "", "shows this", [](Request& request, std::string_view) { request.help = true; }, false, false},
    {"-h", "", "the same", [](Request& request, std::string_view) { request.help = true; }, false, false},
};

const Flag& flagNamed(std::string_view name) {
  const Flag* flag = std::ranges::find(flags, name, &Flag::name);
  // The message says that this is a match on the terminal, because the argument may be valid for a match in a window.
  // --help lists the arguments for both.
  if (flag == std::end(flags))
    throw Refusal(fmt::format("A match on the terminal takes no \"{}\". --help lists what it takes.", name));
  return *flag;
}

void checkSides(const Request& request) {
  // These settings exist only to let CooperativeMode interpret the options, so that the check
  // follows the rules' own reading of them.
  KavonMatchInitData settings;
  settings.options = request.options;
  const auto bots = std::ranges::count_if(request.seats, FactionUtils::IsTickwellFaction, &Seat::faction);
  if (settings.CooperativeMode() && (bots == 0 || bots == std::ssize(request.seats))) {
    throw Refusal("A cooperative match needs two sides: an automated opponent, and a faction that plays against it.");
  }
}

// Needs `request.games` to be set.
void checkGames(const Request& request) {
  if (request.json) throw Refusal("--json speaks for one match, so it doesn't go with --games.");
  if (std::ranges::any_of(request.seats, &Seat::isHuman)) throw Refusal("--games is for computer seats only.");
  // The last game needs the seed plus the number of games minus 1. Subtracting from the maximum
  // avoids an overflow in the check itself: with 3 games, the largest seed allowed is 2147483645.
  // Without a seed the comparison is false, and nothing is refused.
  if (request.seed > std::numeric_limits<int>::max() - (*request.games - 1)) {
    throw Refusal("The seeds of these games don't fit into 32 bits. Begin with a smaller one.");
  }
}

}  // namespace

bool AsksForTerminal(std::span<const std::string> arguments) {
  return std::ranges::any_of(arguments, [](std::string_view argument) {
    // Unknown arguments count as no here rather than being refused. Cutting at the equals sign
    // makes "--seed=7" match "--seed".
    const Flag* flag = std::ranges::find(flags, argument.substr(0, argument.find('=')), &Flag::name);
    return flag != std::end(flags) && flag->meansTerminal;
  });
}

Request ReadCommandLine(std::span<const std::string> arguments) {
  Request request;
  const Flag* setUp = nullptr;
  for (auto next = arguments.begin(); next != arguments.end();) {
    const std::string_view argument = *next++;
    const Flag& flag = flagNamed(argument.substr(0, argument.find('=')));
    // "--seed=7" gives "7". For "--seed" alone, the start would lie one past the end, where substr
    // throws, so min limits it and the value is empty.
    std::string_view value = argument.substr(std::min(flag.name.size() + 1, argument.size()));
    // A single dash doesn't end the search for a value, so "--seed -5" reads -5 as the seed.
    const bool valueFollows = next != arguments.end() && !next->starts_with("--") && *next != "-h";
    if (argument == flag.name && !flag.value.empty() && valueFollows) value = *next++;
    // Refuses both mismatches: a missing value, as in "--seed" at the end, and an unwanted one, as
    // in "--json=1".
    if (value.empty() != flag.value.empty()) {
      throw Refusal(fmt::format("{} takes {}.", flag.name, flag.value.empty() ? "no value" : flag.value));
    }
    flag.read(request, value);
    if (flag.setsUpMatch) setUp = &flag;
  }

  if (setUp && !request.resumeFile.empty()) {
    throw Refusal(fmt::format("A saved match goes on as it was set up, so --resume doesn't go with {}.", setUp->name));
  }
  if (request.games) checkGames(request);
  // Comes after checkGames, which can't object to these seats because the computer plays all of
  // them.
  if (request.seats.empty()) {
    request.seats = {{Factions::OstrelBryx}, {Factions::SkerraDynasties}, {Factions::FenlowAlliance}};
  }
  checkSides(request);
  return request;
}

std::string HelpText() {
  std::string text =
      "With any of these, a match is played on the terminal and told as a story. Without seats, the computer plays\n"
      "three factions.\n\n";
  for (const Flag& flag : flags) {
    if (!flag.meansTerminal) continue;
    // The longest entry, the one of --seat, has 29 characters, so a width of 31 leaves two spaces
    // before its description.
    text += fmt::format("  {:<31}{}\n", fmt::format("{} {}", flag.name, flag.value), flag.help);
  }
  return text + fmt::format(
                    "\nFactions: {}\nThe last four are automated opponents, whose levels go from 0 to {}.\n"
                    "Options: {}\n",
                    playableFactions(), hardestDifficulty, optionNames());
}

}  // namespace client::terminal
