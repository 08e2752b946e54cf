/*
 * Checks how pressing a seat's faction or type control changes a whole list of seats, not just the
 * seat pressed. The early tests run tables of before and after seats through the rule functions,
 * which edit the list in place, and compare both sides as text. A seeded random walk then repairs
 * arbitrary seats, presses controls on them and tests general invariants. The last tests cover
 * what depends on the finished seats: cooperation, reach and the automated opponent's
 * configuration.
 */
#include "client/menus/setup/seat_rules.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "foundation/util/seeded_random.h"
#include "game/content/archetype_ids.h"
#include "game/setup/faction_utils.h"
#include "game/setup/standard_decks.h"

namespace client::menus {
namespace {

using namespace ConfigureGameUtils;
using enum Factions;
using enum PlayerType;

// With at most one person allowed, stepping a type under these limits has to pass over Human.
const ClientMatchConfigData solo{.minPlayers = 2, .maxPlayers = 4, .minHumanPlayers = 1, .maxHumanPlayers = 1};
const ClientMatchConfigData passAndPlay{.minPlayers = 2, .maxPlayers = 4, .minHumanPlayers = 2, .maxHumanPlayers = 4};
// A seat that is off also has its faction locked, so expected results must carry the flag to
// match.
const PlayerSlot off{Off, Invalid, true};

// Only type, faction and the faction lock (shown as "!") reach the text. The fourth slot flag and
// the tickwell configuration are therefore not compared, which lets the "locked" type case omit
// that flag from its expected seats.
std::string describe(const PlayerSlots& seats) {
  std::string text;
  for (const PlayerSlot& seat : seats)
    text +=
        EnumUtil::ToString(seat.type) + ' ' + EnumUtil::ToString(seat.faction) + (seat.factionLocked ? "!, " : ", ");
  return text;
}

// One press: step is 1 or -1, and after lists every seat because a press may also alter the
// others.
struct Change {
  const char* what;
  PlayerSlots before;
  int step;
  PlayerSlots after;
};

TEST(SeatRules, TheFirstSeatChangesItsFaction) {
  // clang-format off
  const Change changes[] = {
      {"round from random", {{Human, Invalid}}, 1, {{Human, OstrelBryx}}},
      {"back to random", {{Human, OstrelBryx}}, -1, {{Human, Invalid}}},
      {"a computer swaps", {{Human, OstrelBryx}, {CPU, SkerraDynasties}}, 1, {{Human, SkerraDynasties}, {CPU, OstrelBryx}}},
      {"but gets no random", {{Human, Invalid}, {CPU, OstrelBryx}}, 1, {{Human, OstrelBryx}, {CPU, SkerraDynasties}}},
      {"a locked one keeps its own", {{Human, Invalid}, {CPU, OstrelBryx, true}}, 1,
       {{Human, SkerraDynasties}, {CPU, OstrelBryx, true}}},
      {"so do people and automata", {{Human, Invalid}, {Human, OstrelBryx}, {Tickwell, ElectricSkerra}}, 1,
       {{Human, FenlowAlliance}, {Human, OstrelBryx}, {Tickwell, ElectricSkerra}}},
      {"a computer takes nothing", {{CPU, OstrelBryx}, {CPU, SkerraDynasties}}, 1,
       {{CPU, FenlowAlliance}, {CPU, SkerraDynasties}}},
      {"an automaton displaces its model", {{Tickwell, Wendbot}, {CPU, OstrelBryx}}, 1,
       {{Tickwell, MechanicalOstrel}, {CPU, SkerraDynasties}}},
      {"no second Wendrik alone", {{Human, Wendrik}}, 1, {{Human, VessaCult}}},
      {"but beside a first", {{Human, FenlowAlliance}, {Human, Wendrik}}, 1, {{Human, SecondWendrik}, {Human, Wendrik}}},
      {"a computer's Wendrik is taken", {{Human, VessaCult}, {CPU, Wendrik}}, -1, {{Human, Wendrik}, {CPU, SecondWendrik}}},
      {"the second moves up", {{Human, Wendrik}, {CPU, SecondWendrik}}, 1, {{Human, VessaCult}, {CPU, Wendrik}}},
      {"a locked seat stays", {{Human, OstrelBryx, true}}, 1, {{Human, OstrelBryx, true}}},
  };
  // clang-format on
  for (auto [what, seats, step, after] : changes) {
    // Seats is the loop's own copy, so it can be edited although the table is const. In "so do
    // people and automata", stepping from random passes OstrelBryx, held by a person, and
    // SkerraDynasties, the model of ElectricSkerra, and stops at FenlowAlliance.
    ChangeFaction(seats, 0, step);
    EXPECT_EQ(describe(seats), describe(after)) << what;
  }
}

TEST(SeatRules, TheLastSeatChangesItsTypeAgainstTheComputer) {
  const PlayerSlot you{Human, OstrelBryx};
  // clang-format off
  const Change changes[] = {
      {"its automated version", {you, {CPU, FenlowAlliance}}, 1, {you, {Tickwell, AutomatedAlliance}}},
      {"and back", {you, {Tickwell, Wendbot}}, -1, {you, {CPU, Wendrik}}},
      {"else one that nobody has", {you, {CPU, SkerraDynasties}, {CPU, VessaCult}}, 1,
       {you, {CPU, SkerraDynasties}, {Tickwell, AutomatedAlliance}}},
      {"no Wendrik beside a Wendbot", {you, {CPU, SecondWendrik}, {CPU, Wendrik}}, 1,
       {you, {CPU, SecondWendrik}, {Tickwell, Wendbot}}},
      {"off, past a second person", {you, {CPU, VessaCult}, {CPU, Wendrik}}, -1, {you, {CPU, VessaCult}, off}},
      {"not off as the only opponent", {you, off, {Tickwell, Wendbot}}, 1, {you, off, {CPU, Wendrik}}},
      {"on again", {you, off}, 1, {you, {CPU, Invalid}}},
      {"locked", {you, {CPU, Wendrik, false, true}}, 1, {you, {CPU, Wendrik}}},
  };
  // clang-format on
  for (auto [what, seats, step, after] : changes) {
    // Types step forward from CPU to Tickwell, Off, Human and back to CPU, skipping what the
    // limits forbid. In "not off as the only opponent", Off would leave one player where two are
    // needed and Human would make two people where one is allowed, so the seat lands on CPU.
    ChangeOfflinePlayerType(seats, seats.size() - 1, step, solo);
    EXPECT_EQ(describe(seats), describe(after)) << what;
  }
}

TEST(SeatRules, OnlineOnlyAnAutomatedOpponentGetsAFaction) {
  PlayerSlots seats{{CPU, SkerraDynasties}};
  // The same seat carries over between passes, so the order of this list is itself the expected
  // cycle.
  for (const PlayerSlot& next :
       PlayerSlots{{Tickwell, ElectricSkerra}, off, {Human, Invalid, true}, {CPU, Invalid, true}}) {
    ChangeOnlinePlayerType(seats, 0, 1, AllAvailableFactions());
    EXPECT_EQ(describe(seats), describe({next}));
  }
  // The seat is now CPU, and the list passed in holds no automated faction, so Tickwell is skipped
  // and the next stop is Off.
  ChangeOnlinePlayerType(seats, 0, 1, {VessaCult, EbblingCompany, Invalid});
  EXPECT_EQ(seats[0].type, Off) << "all automated opponents are banned";
}

void expectPlayable(const PlayerSlots& seats, const ClientMatchConfigData& limits) {
  SCOPED_TRACE(describe(seats));
  std::set<Factions> taken;
  int players = 0, people = 0;
  for (const PlayerSlot& seat : seats) {
    players += seat.type != Off;
    people += seat.type == Human;
    // Checked in both directions and before random seats are skipped, so an automated opponent can
    // never be left with a random faction.
    EXPECT_EQ(FactionUtils::IsTickwellFaction(seat.faction), seat.type == Tickwell);
    // Random may occur more than once, so it stays out of the uniqueness check.
    if (seat.faction == Invalid) continue;
    EXPECT_NE(seat.type, Off);
    EXPECT_THAT(FactionUtils::ReleasedFactions, testing::Contains(seat.faction));
    // An automated faction counts as its model: Wendbot and Wendrik in two seats would collide
    // here.
    EXPECT_TRUE(taken.insert(FromTickwellFaction(seat.faction).value_or(seat.faction)).second);
  }
  // A Wendbot satisfies this too, since it was entered as Wendrik.
  EXPECT_TRUE(taken.contains(Wendrik) || !taken.contains(SecondWendrik));
  EXPECT_GE(players, limits.minPlayers);
  EXPECT_GE(people, limits.minHumanPlayers);
  EXPECT_LE(people, limits.maxHumanPlayers);
}

TEST(SeatRules, WhateverWasStoredAndIsPressedTheSeatsCanBePlayed) {
  // The fixed seed makes a failing sequence repeatable.
  SeededRandom random(7);
  for (int round = 0; round < 400 && !HasFailure(); ++round) {
    const ClientMatchConfigData& limits = round % 2 ? solo : passAndPlay;
    PlayerSlots seats;
    for (int at = 0; at < 4; ++at)
      seats.push_back({PlayerType(random.Next(4)), Factions(random.Next(14)), false, at < limits.minHumanPlayers});
    // The raw seats may hold duplicates, mismatched types or too few people, so they must be
    // repaired before the first check.
    Repair(seats, limits);
    for (int press = 0; press < 30 && !HasFailure(); ++press) {
      expectPlayable(seats, limits);
      // Repairing a copy shows that valid seats come through unchanged, while the walk continues
      // from the seats as the presses left them.
      PlayerSlots restored = seats;
      Repair(restored, limits);
      EXPECT_EQ(describe(restored), describe(seats)) << "what is sound isn't repaired";

      const int seat = random.Next(4), step = random.Next(2) * 2 - 1;
      // Next(3) is nonzero for two of its three values, so faction changes are favoured over type
      // changes.
      random.Next(3) ? ChangeFaction(seats, seat, step) : ChangeOfflinePlayerType(seats, seat, step, limits);
    }
  }
}

TEST(SeatRules, CooperationAndReach) {
  struct Table {
    PlayerSlots seats;
    bool coop, reach;
  };
  // Replacing a random CPU with a Wendbot gives VessaCult enough reach. Cooperation is possible
  // only in the row with a person, an automaton and a further CPU; one person facing three
  // automata doesn't qualify.
  const Table tables[] = {
      {{{Human, OstrelBryx}, {CPU, SkerraDynasties}, off}, false, true},
      {{{Human, FenlowAlliance}, {CPU, Wendrik}, off}, false, false},
      {{{Human, OstrelBryx}, {CPU, Invalid}}, false, true},
      {{{Human, VessaCult}, {CPU, Invalid}}, false, false},
      {{{Human, VessaCult}, {Tickwell, Wendbot}, off}, false, true},
      {{{Human, VessaCult}, {Tickwell, Wendbot}, {CPU, Invalid}}, true, true},
      {{{Human}, {Tickwell, Wendbot}, {Tickwell, ElectricSkerra}, {Tickwell, MechanicalOstrel}}, false, true},
  };
  for (const auto& [seats, coop, reach] : tables) {
    EXPECT_EQ(CouldPlayCoop(seats), coop) << describe(seats);
    EXPECT_EQ(HasEnoughReach(seats), reach) << describe(seats);
  }
}

TEST(SeatRules, AnotherAutomatonKeepsTheDifficultyAndTheRandomTraits) {
  PlayerSlots seats{{Tickwell, Wendbot}};
  // A reference into the seat, so it shows what each later ChangeFaction does to the
  // configuration.
  TickwellConfigData& config = seats[0].tickwell;
  config = {VornbotDifficulty::Nightmare, {{{}, archetypes::WendbotRampage}}, WendrikCharacters::Mender};
  ChangeFaction(seats, 0, 1);
  // The chosen trait and character belonged to the Wendbot and are dropped; only the difficulty
  // survives.
  EXPECT_EQ(config, TickwellConfigData{VornbotDifficulty::Nightmare});

  config.SetRandomTraitCount(2);
  ChangeFaction(seats, 0, 1);
  const auto started = config.FromData(seats[0].faction);
  // The general difficulty becomes the faction's own card, which also confirms that the second
  // step reached ElectricSkerra.
  EXPECT_EQ(started->difficulty, archetypes::ElectricSkerraNightmare);
  EXPECT_EQ(started->traits, std::vector(2, archetypes::VornboticRandomTrait));
}

TEST(SeatRules, ARandomWendbotMayBeAnyOfThem) {
  std::set<ArchetypeID> drawn;
  // The set absorbs repeats. The matcher needs every character of the deck and no other, hence the
  // many draws.
  for (int match = 0; match < 200; ++match) drawn.insert(TickwellConfigData().FromData(Wendbot)->character);
  EXPECT_THAT(drawn, testing::UnorderedElementsAreArray(StandardDecks::WendbotsDeck));
}

}  // namespace
}  // namespace client::menus
