// Lets the scripted player play a match, and writes a picture of each different screen and prompt that it meets:
//
//   tour FOLDER [--seats=OstrelBryx,ai:SkerraDynasties,AutomatedAlliance] [--seed=1] [--map=Fall|Winter]
//               [--size=1280x720] [--large-text] [--battle=scene|quick] [--questions=N] [--sitting=N] [--only=TEXT]
//               [--all] [--film=FROM-TO]
//
// At the end, it prints how long it took to watch each turn of a computer player, and which faults it has found. There
// are three other tours:
//
//   tour FOLDER --scenario=Tutorial01 [--seed=1] [--size=1280x720] [--large-text] [--battle=scene|quick] [--sitting=N]
//               [--only=TEXT] [--all] [--hands=pointer|keys|gamepad] [--stray]
//   tour FOLDER --menus [--size=1280x720] [--large-text]
//   tour FOLDER --online
//
// - --scenario plays a lesson or a challenge from its menu. It writes pictures of the steps of lessons and hints, the
//   faults and the results.
// - --menus shows all screens of the menus, and those on the way into a match and out of it.
// - --online shows how two people meet at the stand-in service, each with a client of their own.
//
// The options:
//
// - --seats: the factions. The scripted player plays them, except automated opponents and factions with "ai:".
// - --questions: the player stops after N questions.
// - --sitting: after every N questions, the player leaves the match, starts the program again and continues. In a
//   match, N is 40 by default. In a scenario, the player only does this with --sitting, and at most four times.
// - --only: writes only the pictures with TEXT in their names.
// - --all: writes a picture each time that a screen appears, not only the first time. With --scenario, this option adds
//   pictures of all other screens to those of lessons, hints, faults and results.
// - --film: also writes a picture every 100 ms between FROM and TO, in seconds of the game's clock.
// - --stray: half of the time, the player first tries something else than what a lesson says.

#include <fmt/format.h>

#include <cstdio>
#include <exception>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>

#include "runtime/clock.h"
#include "runtime/loop.h"
#include "support/meeting/meeting_test.h"
#include "support/menus/round_trip_test.h"
#include "support/menus/scenario_test.h"
#include "support/menus/screens_test.h"
#include "support/player/playthrough_test.h"

namespace client::match {
namespace {

std::filesystem::path folder;
std::map<std::string, std::string> options = {{"seats", "OstrelBryx,ai:SkerraDynasties"},
                                              {"seed", "1"},
                                              {"map", "Fall"},
                                              {"size", "1280x720"},
                                              {"large-text", ""},
                                              {"battle", "scene"},
                                              {"questions", "3000"},
                                              {"sitting", ""},
                                              {"scenario", ""},
                                              {"hands", "pointer"},
                                              {"stray", ""},
                                              {"only", ""},
                                              {"film", ""},
                                              {"all", ""},
                                              {"menus", ""},
                                              {"online", ""}};

void readOptions(int argc, char** argv) {
  for (int index = 1; index < argc; ++index) {
    const std::string argument = argv[index];
    if (!argument.starts_with("--")) {
      folder = argument;
      continue;
    }
    const std::size_t sign = argument.find('=');
    const auto option = options.find(argument.substr(2, sign - 2));
    if (option == options.end()) throw std::invalid_argument("There is no option " + argument);
    option->second = sign == std::string::npos ? "on" : argument.substr(sign + 1);
  }
  if (folder.empty()) throw std::invalid_argument("Name the folder for the pictures");
}

ivec2 windowSize() {
  ivec2 size;
  if (std::sscanf(options["size"].c_str(), "%dx%d", &size.x, &size.y) != 2)
    throw std::invalid_argument("A size is written like 1280x720");
  return size;
}

class Tour : public PlaythroughTest {
 protected:
  // Takes a picture every 100 ms between the two times of --film=FROM-TO, in seconds on the game's clock.
  Subscription film() {
    double from = 0, to = 0;
    if (std::sscanf(options["film"].c_str(), "%lf-%lf", &from, &to) != 2) return nullptr;
    return Loop::Main().OnDraw.Listen([this, from, to, last = 0.0]() mutable {
      const double now = Clock::Main().UnscaledTime();
      if (now < from || now > to || now < last + 0.099) return;
      last = now;
      SavePicture(folder / fmt::format("film-{:07.2f}.png", now));
    });
  }

  static Plan planned() {
    Plan plan{.seed = std::stoi(options["seed"]),
              .map = EnumUtil::Parse<MapLayout>(options["map"]),
              .quickBattle = options["battle"] == "quick",
              .questions = std::stoi(options["questions"])};
    if (!options["sitting"].empty()) plan.sitting = std::stoi(options["sitting"]);
    plan.size = windowSize();
    plan.largeText = !options["large-text"].empty();
    const std::set<Factions> automated{Factions::MechanicalOstrel, Factions::ElectricSkerra,
                                       Factions::AutomatedAlliance, Factions::Wendbot};
    std::istringstream seats(options["seats"]);
    for (std::string seat; std::getline(seats, seat, ',');) {
      const bool isComputer = seat.starts_with("ai:");
      const auto faction = EnumUtil::Parse<Factions>(seat.substr(isComputer ? 3 : 0));
      plan.seats.push_back({faction, !isComputer && !automated.contains(faction)});
    }
    return plan;
  }
};

TEST_F(Tour, OfAMatch) {
  const Plan plan = planned();
  ScriptedPlayer player(plan.seed);
  std::set<std::string> written;
  int count = 0;
  player.onScreen = [&](const std::string& name) {
    if (name.find(options["only"]) == std::string::npos) return;
    if (written.insert(name).second || !options["all"].empty())
      SavePicture(folder / fmt::format("{:03}-{}.png", ++count, name));
  };
  const Subscription filming = film();
  const ScriptedPlayer::End end = Play(plan, player);
  if (end != ScriptedPlayer::End::MatchOver)
    SavePicture(folder / (end == ScriptedPlayer::End::Stuck ? "stuck.png" : "last.png"));
  fmt::print("{} questions, {} clicks, {} pictures; the match is {}\n", player.Questions(), player.Clicks(), count,
             end == ScriptedPlayer::End::MatchOver ? "over" : "not over");
  for (const TurnTimes::Turn& turn : player.TurnsWatched())
    fmt::print("Turn {}, {}: {:.1f} seconds to watch\n", turn.number, turn.seat, turn.seconds);
  for (const std::string& complaint : TakeComplaints())
    if (written.insert(complaint).second) ADD_FAILURE() << complaint;
}

using ScenarioTour = menus::ScenarioTest;

TEST_F(ScenarioTour, FromItsMenu) {
  auto& given = match::options;
  const std::map<std::string, Hands> hands = {
      {"pointer", Hands::Pointer}, {"keys", Hands::Keys}, {"gamepad", Hands::Gamepad}};
  const Plan plan{.scenario = given["scenario"],
                  .seed = std::stoi(given["seed"]),
                  .sitting = given["sitting"].empty() ? 0 : std::stoi(given["sitting"]),
                  .quickBattle = given["battle"] == "quick"};
  ScriptedPlayer player(plan.seed);
  player.hands = hands.at(given["hands"]);
  player.strays = !given["stray"].empty();
  options.size = windowSize();
  largeText = !match::options["large-text"].empty();
  pictureFolder = folder;
  int count = 0;
  player.onScreen = [&](const std::string& name) {
    const bool teaches = name.starts_with("lesson") || name.starts_with("fault") || name == "results";
    if ((teaches || !given["all"].empty()) && name.find(given["only"]) != std::string::npos)
      Picture(fmt::format("{:03}-{}", ++count, name));
  };
  const bool won = Play(plan, player);
  if (HasFailure()) Picture("last");
  fmt::print("{} questions, {} clicks, {} pictures; {}\n", player.Questions(), player.Clicks(), count,
             won ? "won" : "not won");
}

using MenusTour = menus::RoundTripTest;

TEST_F(MenusTour, FromTheStart) {
  pictureFolder = folder;
  options.size = windowSize();
  largeText = !match::options["large-text"].empty();
  MakeRoundTrip();
}

using ScreensTour = menus::ScreensTest;

TEST_F(ScreensTour, OfTheMenus) {
  pictureFolder = folder;
  options.size = windowSize();
  largeText = !match::options["large-text"].empty();
  SeeAllScreens();
}

using OnlineTour = menus::MeetingTest;

TEST_F(OnlineTour, OfTwoPersons) {
  pictureFolder = folder;
  Meet();
}

const char* chosenTour() {
  if (!options["online"].empty()) return "OnlineTour.*";
  if (!options["scenario"].empty()) return "ScenarioTour.*";
  return options["menus"].empty() ? "Tour.*" : "MenusTour.*:ScreensTour.*";
}

}  // namespace
}  // namespace client::match

int main(int argc, char** argv) try {
  testing::InitGoogleTest(&argc, argv);
  client::match::readOptions(argc, argv);
  std::filesystem::create_directories(client::match::folder);
  GTEST_FLAG_SET(filter, client::match::chosenTour());
  return RUN_ALL_TESTS();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 2;
}
