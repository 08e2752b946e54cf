#include "client/terminal/terminal.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <ostream>
#include <stdexcept>

#include "client/terminal/command_line.h"
#include "client/terminal/json_lines.h"
#include "client/terminal/save_file.h"
#include "client/terminal/story.h"
#include "engine/match/save_data.h"
#include "foundation/localization/locale_text.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "game/content/archetype_ids.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "runtime/entropy.h"
#include "runtime/loop.h"

namespace client::terminal {
namespace {

// The loop of one match. Its clock is simulated: waiting takes no real time, but moves the clock on. It starts at the
// real date, unless a seed was given. With a seed, the match must send the same messages each time, and these contain
// the date.
class MatchLoop {
 public:
  explicit MatchLoop(const Request& request) {
    if (request.seed) return;
    const Clock real;
    const std::int64_t utc = real.UtcMilliseconds();
    loop.Time().SetWallClock(utc, static_cast<int>(std::llround((real.LocalMilliseconds() - utc) / 60'000.0)));
  }

 private:
  Loop loop{Clock::Kind::Simulated};
};

void loadTexts(const System& system) {
  L::Localizer().SetPairs(ParseLocaleText(system.ReadFile(system.ContentFolder() / "Localization/en_US.txt")));
}

// Returns a random seed that is short enough to be typed in again.
int anySeed() { return static_cast<int>(entropy::Next() % 1'000'000'000) + 1; }

std::shared_ptr<KavonPlayerMatchInitData> computerSeat(const Seat& seat) {
  if (!FactionUtils::IsTickwellFaction(seat.faction))
    return Make<KavonPlayerMatchInitData>(seat.level, AccountID::New());
  using namespace archetypes;
  constexpr ArchetypeID difficulties[] = {RandomVornbotEasy, RandomVornbotNormal, RandomVornbotChallenging,
                                          RandomVornbotNightmare};
  const auto bot = Make<KavonPlayerMatchInitData>(0, AccountID::New());
  bot->tickwellConfig = Make<TickwellConfig>();
  bot->tickwellConfig->difficulty = difficulties[seat.level];
  return bot;
}

// Returns the settings of a new match. From this call on, all random numbers come from the seed.
std::shared_ptr<KavonMatchInitData> newMatch(const Request& request, int seed) {
  entropy::Fix(seed);
  const auto settings = Make<KavonMatchInitData>(GameID::New());
  settings->randomSeed = seed;
  settings->chosenMap = request.map;
  for (const Seat& seat : request.seats) {
    const int number = static_cast<int>(settings->kavonPlayers.size()) + 1;
    const auto player =
        seat.isHuman ? Make<KavonPlayerMatchInitData>(fmt::format("Player {}", number)) : computerSeat(seat);
    player->faction = seat.faction;
    player->playerStartingOrder = number;
    settings->kavonPlayers.push_back(player);
  }

  const bool sharesDevice = std::ranges::count_if(request.seats, &Seat::isHuman) > 1;
  settings->options = request.options;
  settings->options[TCGameOptions::MatchType] =
      sharesDevice ? KavonMatchTypes::PassAndPlayType : KavonMatchTypes::SoloType;
  settings->options[KavonGameOptions::ChosenMap] = TextOf(request.map);
  return settings;
}

std::shared_ptr<KavonMatchInitData> savedMatch(const Request& request, const System& system) {
  const std::shared_ptr<KavonMatchInitData> settings = ReadSaveFile(request.resumeFile, system);
  const std::string& type = settings->saveData->matchType;
  if (type == KavonMatchTypes::TutorialType || type == KavonMatchTypes::AdvancedTutorialType) {
    throw Refusal("This is a lesson. It can only be continued in a window.");
  }
  if (request.seed) {
    // The seed also determines the ids of new entities. If the saved match began with the same seed, new entities would
    // get ids that are already in use. So a hash of the saved state is added to the seed.
    entropy::Fix(std::hash<std::string>()(settings->saveData->currentState.Text()) + *request.seed);
    settings->randomSeed = *request.seed;
  }
  return settings;
}

// Returns how to save the match: in the folder of --save, else in the file that it was resumed from, else not at all.
Saving savingOf(const Request& request, const System& system) {
  if (!request.saveFolder.empty()) return SaveInFolder(request.saveFolder, system);
  return request.resumeFile.empty() ? Saving() : SaveInFile(request.resumeFile, system);
}

// Adds the seed to the text of any exception but a Refusal, so that the user can play the same match again.
template <class Play>
auto namingSeed(std::optional<int> seed, Play play) {
  try {
    return play();
  } catch (const Refusal&) {
    throw;
  } catch (const std::exception& fault) {
    throw std::runtime_error(seed ? fmt::format("{} (seed {})", fault.what(), *seed) : fault.what());
  }
}

void playOne(const Request& request, Streams streams, const System& system) {
  const MatchLoop loop(request);
  const bool isNew = request.resumeFile.empty();
  const std::optional<int> seed = isNew ? request.seed.value_or(anySeed()) : request.seed;
  const auto settings = isNew ? newMatch(request, *seed) : savedMatch(request, system);
  if (!request.json && !settings->GetAccountIDs(/*human=*/true).empty()) {
    throw Refusal("A human seat answers through --json; without it the computer must play every seat.");
  }
  JsonLines jsonLines(streams, seed);
  Story story(streams.out, isNew ? seed : std::nullopt);
  namingSeed(seed, [&] {
    return PlayMatch(settings, request.json ? static_cast<Audience&>(jsonLines) : story, savingOf(request, system));
  });
}

void playMany(const Request& request, std::ostream& out, const System& system) {
  using Milliseconds = std::chrono::duration<double, std::milli>;
  const Saving saving = savingOf(request, system);
  const int firstSeed = request.seed.value_or(anySeed());
  Milliseconds allTime{0};
  std::int64_t allQuestions = 0;
  for (int game = 0; game < *request.games; ++game) {
    const auto start = std::chrono::steady_clock::now();
    const MatchLoop loop(request);
    Audience nobody;
    const int seed = firstSeed + game;
    const Outcome outcome = namingSeed(seed, [&] { return PlayMatch(newMatch(request, seed), nobody, saving); });
    const Milliseconds time = std::chrono::steady_clock::now() - start;
    allTime += time;
    allQuestions += outcome.questions;

    std::vector<int> points;
    for (const Outcome::Score& score : outcome.scores) points.push_back(score.points);
    out << fmt::format("seed {:<6} turns {:<3}  questions {:<4}  winner {:<15}  points {:<8}  {:.1f} ms\n", seed,
                       outcome.turns, outcome.questions,
                       outcome.winner == Factions::Invalid ? "none" : TextOf(outcome.winner), JoinString(points, "/"),
                       time.count())
        << std::flush;
  }
  const double seconds = allTime.count() / 1000;
  out << fmt::format("{} {} in {:.2f} s: {:.1f} matches and {:.0f} questions a second; largest memory {:.1f} MB\n",
                     *request.games, request.games == 1 ? "match" : "matches", seconds, *request.games / seconds,
                     static_cast<double>(allQuestions) / seconds, static_cast<double>(system.PeakMemory()) / (1 << 20));
}

}  // namespace

void Complain(std::ostream& error, std::string_view text) {
  constexpr std::size_t kept = 200;
  // Moves a position back to the beginning of its UTF-8 character, so that none is cut.
  const auto boundary = [&](std::size_t at) {
    while (at > 0 && (text[at] & 0xC0) == 0x80) --at;
    return at;
  };
  error << "vorn: ";
  if (text.size() > 3 * kept) {
    error << text.substr(0, boundary(kept)) << " ... ";
    text.remove_prefix(std::max(boundary(text.size() - kept), text.size() - 2 * kept));
  }
  error << text << '\n' << std::flush;
}

ExitCode Run(std::span<const std::string> arguments, Streams streams, const System& system) {
  try {
    const Request request = ReadCommandLine(arguments);
    if (request.help) {
      streams.out << HelpText();
    } else {
      loadTexts(system);
      request.games ? playMany(request, streams.out, system) : playOne(request, streams, system);
    }
    if (!streams.out.flush()) throw std::runtime_error("The output can't be written.");
    return Done;
  } catch (const std::exception& fault) {
    streams.out.flush();
    Complain(streams.error, fault.what());
    return dynamic_cast<const Refusal*>(&fault) ? Refused : Failed;
  }
}

}  // namespace client::terminal
