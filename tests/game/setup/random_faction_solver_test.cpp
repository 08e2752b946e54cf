/*
 * Calls AssignFactionsToRandomPlayers with small requests and checks both the level it reports and
 * the factions it deals. The deals come back in the order of the request, even where the solver
 * visits the seats in another order. The levels run from Solution over NotEnoughReachSolution and
 * FallbackSolution to NoSolution, and a seat may have a faction even at the last of these. A
 * seeded generator goes in by reference and moves on with each search, so a second call on the
 * same generator sees other numbers.
 */
#include "game/setup/random_faction_solver.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/util/shuffle.h"

namespace game::RandomFactionSolver {
namespace {

using enum Factions;
using enum SuccessLevel;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

using Seats = std::vector<std::vector<Factions>>;

TEST(RandomFactionSolver, FindsTheDealWithEnoughReachWhateverChanceSays) {
  for (int seed = 0; seed < 50; ++seed) {
    SeededRandom random(seed);
    // Of the six pairs, one repeats VessaCult, and OstrelBryx with Wendrik is the one expected for
    // a reach of 13. Fifty seeds show that the search goes on past a poor first pick instead of
    // settling for it.
    Request request{.allowedRandomFactions = {{OstrelBryx, VessaCult, FenlowAlliance}, {Wendrik, VessaCult}},
                    .remainingReachToAchieve = 13};
    Result dealt = AssignFactionsToRandomPlayers(random, request);
    EXPECT_EQ(dealt.level, Solution);
    EXPECT_THAT(dealt.factions, ElementsAre(OstrelBryx, Wendrik));

    // 12 is the most that these can reach.
    request.allowedRandomFactions[1] = {VessaCult};
    dealt = AssignFactionsToRandomPlayers(random, request);
    EXPECT_EQ(dealt.level, NotEnoughReachSolution);
    EXPECT_THAT(dealt.factions, ElementsAre(OstrelBryx, VessaCult));
  }
}

// The match goes on with the same generator, so the number of draws matters: one for each visited seat. The seats with
// the fewest choices come first.
TEST(RandomFactionSolver, DrawsOnceForEachSeat) {
  SeededRandom random(1234);
  SeededRandom expected(1234);
  std::vector<Factions> second{Wendrik, VessaCult, EbblingCompany};
  std::vector<Factions> first{OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult};
  const Result dealt = AssignFactionsToRandomPlayers(random, {.allowedRandomFactions = {first, second}});

  // Repeats the solver's steps by hand: the seat with three choices goes before the one with four,
  // its first card after the shuffle is dealt, and that faction is struck from the other list so
  // that it can't be dealt twice.
  Shuffle(second, 0, expected.Next());
  std::erase(first, second[0]);
  Shuffle(first, 0, expected.Next());
  EXPECT_THAT(dealt.factions, ElementsAre(first[0], second[0]));
  // Equal next numbers prove that the solver has drawn exactly twice, once for each of the two
  // seats.
  EXPECT_EQ(random.Next(), expected.Next());
}

TEST(RandomFactionSolver, DealsASecondWandererOnlyAfterAFirst) {
  const auto levelOf = [](Seats allowed, bool wendrikInGame) {
    SeededRandom random(1);
    return AssignFactionsToRandomPlayers(
               random, {.allowedRandomFactions = std::move(allowed), .wendrikInGameYet = wendrikInGame})
        .level;
  };
  EXPECT_EQ(levelOf({{SecondWendrik}}, false), NoSolution);
  EXPECT_EQ(levelOf({{SecondWendrik}}, true), Solution);
  EXPECT_EQ(levelOf({{Wendrik}, {SecondWendrik}}, false), Solution);
  // Both seats have a single choice, so only their order differs from the case above:
  // SecondWendrik is tried while no Wendrik is in the game yet.
  EXPECT_EQ(levelOf({{SecondWendrik}, {Wendrik}}, false), NoSolution);
}

TEST(RandomFactionSolver, WithoutOpenSeatsOnlyTheReachCounts) {
  SeededRandom random(1);
  EXPECT_EQ(AssignFactionsToRandomPlayers(random, {.remainingReachToAchieve = 0}).level, Solution);
  EXPECT_EQ(AssignFactionsToRandomPlayers(random, {.remainingReachToAchieve = 5}).level, NotEnoughReachSolution);
}

TEST(RandomFactionSolver, DealsBannedFactionsBeforeNone) {
  SeededRandom random(1);
  // Two seats share one possible faction, so a full deal is impossible whatever the reach. Without
  // banned factions to turn to, the list comes back empty.
  Request request{.allowedRandomFactions = {{VessaCult}, {VessaCult}}, .remainingReachToAchieve = 5};
  Result dealt = AssignFactionsToRandomPlayers(random, request);
  EXPECT_EQ(dealt.level, NoSolution);
  EXPECT_THAT(dealt.factions, IsEmpty());

  request.otherwiseAvailableBannedFactions = {Wendrik, EbblingCompany};
  dealt = AssignFactionsToRandomPlayers(random, request);
  EXPECT_EQ(dealt.level, FallbackSolution);
  EXPECT_THAT(dealt.factions, UnorderedElementsAre(Wendrik, EbblingCompany));
}

// A failed search doesn't see the seats behind the one where it ended; they get a faction all the same.
TEST(RandomFactionSolver, LeavesNoSeatWithoutAFaction) {
  SeededRandom random(1);
  // The empty seat has the fewest choices, so the search ends there at once. FenlowAlliance then
  // fills it, and the last seat gets EbblingCompany because VessaCult is already taken by the seat
  // before it.
  Request request{.allowedRandomFactions = {{}, {VessaCult}, {VessaCult, EbblingCompany}},
                  .remainingReachToAchieve = 5,
                  .otherwiseAvailableBannedFactions = {{FenlowAlliance}},
                  .reservedFactions = {OstrelBryx, MechanicalOstrel}};
  Result dealt = AssignFactionsToRandomPlayers(random, request);
  EXPECT_EQ(dealt.level, FallbackSolution);
  EXPECT_THAT(dealt.factions, ElementsAre(FenlowAlliance, VessaCult, EbblingCompany));

  request.otherwiseAvailableBannedFactions->clear();
  dealt = AssignFactionsToRandomPlayers(random, request);
  EXPECT_EQ(dealt.level, NoSolution);
  // With the banned list present but empty, the first seat gets a faction from outside the lists
  // of the request. The reserved OstrelBryx isn't used for it.
  EXPECT_THAT(dealt.factions, ElementsAre(SkerraDynasties, VessaCult, EbblingCompany));
}

}  // namespace
}  // namespace game::RandomFactionSolver
