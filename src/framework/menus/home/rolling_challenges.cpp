/*
 * Defines the rolling challenges and chooses which of them are open at a time. Each definition has
 * a function that turns an event into a score. Goals that depend on a whole match are tracked by
 * complex events, which the definitions recognize by their ComplexID. ActiveChallenges() narrows
 * the list of the base class, and OpenChallenges() turns the rolling ones among the remaining
 * places into pointers for the dialog.
 */
#include "framework/menus/home/rolling_challenges.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "framework/menus/home/challenge_events.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

constexpr int numberOfChallengesActive = 3;
// If this many challenges are completed but were never shown as completed, they were completed on another device.
constexpr int challengesOfAnotherDevice = 6;

// Links a challenge to its tracker: the same value goes into ComplexChallenge() and
// InitialComplexEvents(), and must be unique among the complex events.
enum ComplexID { Marches = 1, Steadfast };

using Score = std::function<int(const ChallengeEvent& event)>;

ChallengeDefinition challenge(int id, std::string name, int amount, Score score) {
  return {.kind = ChallengeDefinition::Kind::Rolling,
          .Name = std::move(name),
          .Required = amount,
          .scoreEvent = std::move(score),
          .model = {.ChallengeID = id}};
}

ChallengeDefinition special(ChallengeDefinition definition) {
  definition.Special = true;
  return definition;
}

// Counts the events of the class T for which `counts` returns true.
template <class T>
Score each(std::function<bool(const T& event)> counts) {
  // The bool becomes a score of 1 or 0, so an event counts once at most. `counts` is copied,
  // because the function outlives this call.
  return [counts](const ChallengeEvent& event) { return event.As<T>() && counts(*event.As<T>()); };
}

ChallengeDefinition ComplexChallenge(int id, int complexID, std::string name, int amount) {
  return challenge(id, std::move(name), amount,
                   each<ComplexEvent>([=](const ComplexEvent& event) { return event.EventID == complexID; }));
}

ChallengeDefinition WinAGame(int id, std::string name, int amount) {
  return challenge(id, std::move(name), amount,
                   each<GameFinished>([](const GameFinished& game) { return game.youWon; }));
}

ChallengeDefinition WinWithXOrMorePoints(int id, std::string name, int points, int amount) {
  // This has to be what the challenge service counts for such a win.
  constexpr int scoreOfAWin = 2;
  // "points_win" needs 30 points and an amount of 4. A win with 35 points scores 2, so two such
  // wins are required; a win with 29 points scores 0.
  return challenge(id, std::move(name), amount, [=](const ChallengeEvent& event) {
    const auto* game = event.As<GameFinished>();
    return game && game->youWon && game->points >= points ? scoreOfAWin : 0;
  });
}

// The texts of a challenge have the keys "achievement.<name>" and "achievement.<name>.text". Don't change the IDs of
// challenges: the service relies on them.
std::vector<ChallengeDefinition> rollingChallenges() {
  return {
      WinAGame(3001, "first_win", 1),
      ComplexChallenge(3002, Marches, "many_marches", 1),
      special(ComplexChallenge(3003, Steadfast, "no_discard", 1)),
      special(challenge(3004, "full_hand", 10,
                        each<RedrawStarted>([](const RedrawStarted& draw) { return draw.petalsLeftInHand >= 4; }))),
      challenge(3005, "many_turns", 50, each<TurnEnded>([](const TurnEnded& turn) { return turn.yourTurn; })),
      WinWithXOrMorePoints(3006, "points_win", 30, 4),
      challenge(3007, "open_land", 1,
                each<YouControlledIncompleteFlowersAtEndOfGame>([](const auto& land) { return land.number >= 3; })),
      WinAGame(3008, "many_wins", 10),
  };
}

}  // namespace

RollingChallenges::RollingChallenges() : KavonAchievements(rollingChallenges()) {}

ComplexEvents RollingChallenges::InitialComplexEvents() const {
  constexpr int marches = 12;
  // Only moves with `fromFlower` count, so new warriors on the board don't. The twelfth such move
  // brings `numberLeft` to 0, and the end of the match then completes the event.
  return {std::make_shared<NEventsInOneGameEvent<YourGuardianMoved>>(Marches, marches, &YourGuardianMoved::fromFlower),
          std::make_shared<MatchEndedWithoutEvent<YouExchangedPetal>>(Steadfast)};
}

// Five completed challenges that weren't shown as completed are still treated as progress to show;
// from the sixth on, the result is true.
bool RollingChallenges::SwitchedDevices() const {
  return std::ranges::count_if(Challenges(), [](const ChallengeDefinition& each) {
           return each.kind == ChallengeDefinition::Kind::Rolling && each.Completed() &&
                  !each.LastCheckedProgressCompleted();
         }) >= challengesOfAnotherDevice;
}

std::vector<std::size_t> RollingChallenges::ActiveChallenges() {
  // Marking comes before the list is read, so that the choice below is based on the updated
  // progress.
  if (SwitchedDevices()) markProgressAsChecked(ChallengeDefinition::Kind::Rolling);
  int open = 0;
  bool hasSpecial = false;
  std::vector<std::size_t> active = KavonAchievements::ActiveChallenges();
  // The lambda changes `open` and `hasSpecial` by reference, so each decision depends on the
  // places kept before it.
  std::erase_if(active, [&](std::size_t place) {
    const ChallengeDefinition& each = Challenges()[place];
    if (each.kind != ChallengeDefinition::Kind::Rolling) return false;
    // Returning true removes the place. If the list holds 3002 to 3005 in this order, 3002 and
    // 3003 stay, 3004 goes because 3003 is special already, and 3005 takes the third place.
    if (open == numberOfChallengesActive || (each.Special && hasSpecial)) return true;
    hasSpecial |= each.Special;
    ++open;
    return false;
  });
  return active;
}

// The pointers lead to the elements of Challenges() rather than to copies, so use them only as
// long as that list stays unchanged.
std::vector<const ChallengeDefinition*> RollingChallenges::OpenChallenges() {
  std::vector<const ChallengeDefinition*> open;
  for (const std::size_t place : ActiveChallenges())
    if (const auto& each = Challenges()[place]; each.kind == ChallengeDefinition::Kind::Rolling) open.push_back(&each);
  return open;
}

DESCRIBE_RECORD(RollingChallenges, KavonAchievements)

}  // namespace framework::menus
