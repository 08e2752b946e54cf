/*
 * Checks how the computer player of the cult values gardens, warriors, moves and cards, and what
 * it then does in a turn. The first tests ask the profile for numbers in clearings that Arrange()
 * has filled; the later ones hand the seat to the computer with PlayFrom() and look at the board
 * afterwards. Expected scores are written as formulas over secondGarden, so that a changed weight
 * shows which part of the sum is off.
 */
#include <cmath>
#include <tuple>

#include "ai/register.h"
#include "ai/vessa/vessa_cult_ai_profile.h"
#include "engine/tc_attributes.h"
#include "game/factions/vessa/cult_test.h"

namespace ai {
namespace {

class CultComputer : public CultTest {
 protected:
  CultComputer() {
    RegisterAI();
    Bare();
  }
  ~CultComputer() override { IAIProfile::make = nullptr; }

  // At this level a garden needs two defenders.
  void Bare() {
    StartBare();
    Cult().SetAttribute(KavonAttributes::AILevel, AIConstants::Hard);
  }
  // The cast to a reference throws if the player was given another kind of profile, so a wrong
  // registration shows at once.
  VessaCultAIProfile& Profile() { return dynamic_cast<VessaCultAIProfile&>(*Cult().aiProfile); }
  // Replaces all pieces in a clearing with warriors of both sides and gardens.
  KavonBoardNode& Arrange(int index, int ours, int theirs, int gardens = 0) {
    KavonBoardNode& clearing = Node(index);
    Clear(clearing);
    PutWarriors(Us, ours, clearing);
    PutWarriors(Them, theirs, clearing);
    // The vector holds the clearing's index once for each garden: two gardens in 10 give {10, 10},
    // none gives an empty list.
    PutGardens(std::vector(gardens, index));
    // The clearing caches its counts by faction. Without this the profile could still see the
    // numbers from before the change.
    clearing.InvalidateCachedFactionCounts();
    return clearing;
  }
  // The computer takes the seat, and plays the rest of the turn from there.
  void PlayFrom(int checkpoint) {
    Cult().SetAttribute(TCAttributes::IsAIPlayer, true);
    JumpTo(Us, checkpoint);
    // The turn is over when the match has ended or the next question goes to somebody else.
    ASSERT_TRUE(IsOver() || Asked() != Us);
  }
};

// The value of a suit's second garden: for its number, its draw and its two points.
const double secondGarden = 2 * 1.1 + 15 + std::pow(2, 1.8);

// The garden in 7 is the first of its suit, so that one in 10 would be the second, worth 2.2 + 15
// + 3.48, about 20.68.
TEST_F(CultComputer, ValuesAGardenByItsSlotItsGuardAndTheHand) {
  PutGardens({7});
  const auto score = [&](bool forWarriors) { return double(Profile().ScoreGardenPlacement(Node(10), forWarriors)); };
  const std::tuple<int, int, double> cases[] = {{3, 5, 1.2}, {0, 1, 0.1}, {1, 2, 0.6}, {2, 1, 0.8}};
  for (const auto& [ours, theirs, factor] : cases) {
    Arrange(10, ours, theirs);
    EXPECT_NEAR(score(false), secondGarden * factor, 1e-9) << ours << " against " << theirs;
  }
  // The loop leaves 2 against 1 in the clearing. The factor of 0.8 for that guard is dropped when
  // the score is asked for on behalf of warriors.
  EXPECT_NEAR(score(true), secondGarden, 1e-9);
  EXPECT_EQ(Profile().AdditionalValueForBeingRuler(Node(10), false), 0);

  Fill(*Cult().hand, {Fox, Fox});
  // Two fox cards raise the value by 1.1 + 0.67 and then by a fifth, from 20.68 to about 43.85.
  // With an empty hand, ruling the clearing had no extra value.
  const double withCards = secondGarden * (1.1 + 2.0 / 3) * 1.2;
  EXPECT_NEAR(score(true), withCards, 1e-9);
  EXPECT_NEAR(Profile().AdditionalValueForBeingRuler(Node(10), false), 2 * 2.5 * withCards, 1e-3);
}

TEST_F(CultComputer, ValuesAWarriorByTheFirstKindOfClearingThatFits) {
  // The rows go from a garden with more guards than it needs, by way of gardens that lack some, to
  // clearings without a garden. There the base is 1.1 in place of 20.68, since a garden would be
  // the first of its suit.
  const struct {
    int ours, theirs, gardens;
    double score;
  } cases[] = {{4, 1, 1, -2 * 1.1},
               {3, 1, 2, 0},
               {0, 0, 1, secondGarden / 6 * 3 * 2},
               {2, 2, 1, secondGarden / 6},
               {1, 1, 0, (1.1 / 6 + 0.5 * 3) * 2.2},  // three neighbours are opened
               {0, 4, 0, 1.1 / 6 + 0.25}};
  for (const auto& [ours, theirs, gardens, score] : cases) {
    EXPECT_NEAR(double(Profile().ScoreForWarriorPlacement(Arrange(10, ours, theirs, gardens), 0)), score, 1e-6)
        << ours << " against " << theirs << " with " << gardens;
  }
}

TEST_F(CultComputer, KeepsAGuardAndMovesNoMoreThanItHas) {
  // Two warriors stay for the garden, so 3 of 5 go. Against three enemies three stay and 2 go, but
  // two warriors that are outnumbered anyway may both leave.
  EXPECT_EQ(Profile().GetWarriorsToMove(Arrange(10, 5, 0, 1), 5), 3);
  EXPECT_EQ(Profile().GetWarriorsToMove(Arrange(10, 5, 3), 5), 2);
  EXPECT_EQ(Profile().GetWarriorsToMove(Arrange(10, 2, 3), 2), 2);
  EXPECT_EQ(Profile().ValuationForMove(Arrange(10, 2, 0, 1), Node(9)), -21) << "it leaves the garden bare";
  EXPECT_EQ(Profile().ValuationForMove(Arrange(9, 2, 0), Arrange(10, 1, 0, 1)), 21 + 5) << "it guards the garden";
}

TEST_F(CultComputer, ScoresWithTheLastCardOfASuitFirstAndAtOnceWhenThatWins) {
  PutGardens({5, 5, 4, 4});
  const auto hand = SetHand(Us, {archetypes::RoadBootsFox, archetypes::RoadBootsMouse, archetypes::RoadBootsMouse});
  EXPECT_EQ(Profile().RankOfScoringWith(*hand[0]), (9 + 1) * 10) << "three draws would crowd the hand";
  EXPECT_EQ(Profile().RankOfScoringWith(*hand[1]), 9 + 1);
  // Two gardens in either suit bring 2 points a suit. From 25 that makes 29, from 26 it makes 30.
  Cult().SetAttribute(KavonAttributes::VictoryPoints, 25);
  EXPECT_LT(Profile().RankOfScoringWith(*hand[1]), 1000);
  Cult().SetAttribute(KavonAttributes::VictoryPoints, 26);
  EXPECT_EQ(Profile().RankOfScoringWith(*hand[1]), 1000) << "both suits together win";
}

TEST_F(CultComputer, SavesAcolytesForAHatedOutcastUnlessItHasPlenty) {
  const std::tuple<OutcastTypes, int, bool> cases[] = {{Outcast, 4, false}, {Outcast, 5, true}, {Hated, 1, true}};
  for (const auto& [type, acolytes, converts] : cases) {
    // A fresh match for each case, as PlayFrom() has played the last one on and left the seat to
    // the computer.
    Bare();
    Arrange(10, 0, 1);
    SetOutcast(Fox, type);
    PutAcolytes(acolytes);
    PlayFrom(VessaCheckpoints::Conspiracies);
    EXPECT_EQ(Warriors(Them, Node(10)), converts ? 0 : 1) << acolytes;
  }
}

TEST_F(CultComputer, BuildsWhereItIsSafeScoresThatAndSacrificesItsBirds) {
  Arrange(7, 3, 0, 1);
  Arrange(10, 2, 1);
  PutBuilding(Them, BuildingTypes::Sawmill, Node(5));
  SetHand(Us, {archetypes::RoadBootsFox, archetypes::RoadBootsFox, archetypes::AmbushBird, archetypes::AmbushBird});
  PlayFrom(VessaCheckpoints::Rituals);
  EXPECT_THAT(Gardens(), ElementsAre(7, 10));
  EXPECT_EQ(Points(Us), 2);
  // Each of the two birds has become an acolyte, while the fox cards went into building and
  // scoring.
  EXPECT_EQ(Count(Cult().acolytes), 2);
}

TEST_F(CultComputer, DiscardsTheOutcastSuitFirst) {
  SetOutcast(Mouse, Outcast);
  // The deck holds one known card. It makes six cards in hand, so that exactly one must go.
  Fill(*match->playmat->deck, {Bird});
  const auto hand = Fill(*Cult().hand, {Fox, Fox, Mouse, Rabbit, Rabbit});
  PlayFrom(VessaCheckpoints::Draw);
  EXPECT_THAT(Cult().lostSouls->Children(), ElementsAre(hand[2]));
}

TEST_F(CultComputer, StartsInTheSuitOfItsHandAndMakesThatTheOutcast) {
  Start({Rebels, Us});
  Fill(*Cult().hand, {Fox, Mouse, Mouse});
  Cult().SetAttribute(TCAttributes::IsAIPlayer, true);
  // The first question was put before the computer had the seat, so it has to be asked once more.
  AskAgain();
  EXPECT_THAT(Gardens(), ElementsAre(2));
  EXPECT_EQ(Cult().OutcastSuit(), Mouse);
}

}  // namespace
}  // namespace ai
