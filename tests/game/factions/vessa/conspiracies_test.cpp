/*
 * Plays the abilities that the cult pays for with acolytes, checking where they are offered, what
 * they cost and how far they can be undone. A test builds its board first and then calls Conspire,
 * which jumps to that point of the turn; after a change to the board it calls Conspire again to
 * get fresh offers. Most undo checks compare Position before the first step with Position after
 * the last Undo, so payment, pieces, log and rule must all return.
 */
#include "game/factions/vessa/cult_test.h"
#include "game/match/prompts.h"

namespace game {
namespace {

constexpr AbilityID convert = abilities::CultConvertAbility;
constexpr AbilityID sanctify = abilities::CultSanctifyAbility;
constexpr AbilityID attack = abilities::CultCrusadeBattleAbility;
constexpr AbilityID march = abilities::CultCrusadeMoveAndBattleAbility;

class CultConspiracies : public CultTest {
 protected:
  // A test that needs a special rule calls StartBare again with it, which replaces this first
  // match.
  CultConspiracies() { StartBare(); }
  void Conspire() { JumpTo(Us, VessaCheckpoints::Conspiracies); }
};

TEST_F(CultConspiracies, NeedTheirAcolytesAndATargetInAnOutcastClearing) {
  // Clearings 4 and 5 get the same pieces, so only the suit, mouse against fox, can explain why
  // one is offered and the other isn't.
  for (int index : {4, 5}) {
    PutWarriors(Them, 1, Node(index));
    PutBuilding(Them, BuildingTypes::Sawmill, Node(index));
    PutWarriors(Us, 3, Node(index));
  }
  PutWarriors(Us, 1, Node(10));  // the cult rules there
  PutAcolytes(1);
  Conspire();
  EXPECT_NE(Prompt(), VessaPrompts::Birdsong);

  // As Outcast the suit makes the abilities cost 2, 2, 2 and 3, too much for one acolyte. Hated
  // takes one off, which brings three of them within reach; sanctify still needs a second acolyte.
  SetOutcast(Fox, Hated);
  Conspire();
  EXPECT_THAT(ClearingsOffered(convert), ElementsAre(5)) << "not at the keep";
  EXPECT_THAT(ClearingsOffered(attack), ElementsAre(5));
  // Each cult warrior is a target of its own, so 5 appears three times. Clearing 10 needs no enemy
  // for a move.
  EXPECT_THAT(ClearingsOffered(march), ElementsAre(5, 5, 5, 10));
  EXPECT_FALSE(OfferedAbility(sanctify));

  PutAcolytes(1);
  Conspire();
  EXPECT_THAT(ClearingsOffered(sanctify), ElementsAre(5));
  // Five gardens use up the fox track, so there is none to put in place of a building.
  PutGardens({7, 7, 10, 10, 10});
  Conspire();
  EXPECT_FALSE(OfferedAbility(sanctify)) << "no fox garden is left";
}

TEST_F(CultConspiracies, ConvertPlacesTheAcolyteJustPaidAndLeavesNoClaimOnTheHospital) {
  PutWarriors(Them, 1, Node(5));
  PutAcolytes(1);
  // With an empty supply the only warrior that can be placed is the acolyte just paid, which is
  // why the same object is expected in clearing 5.
  LeaveInSupply(0);
  SetOutcast(Fox, Hated);
  Conspire();
  const auto before = Position();
  const Entity* acolyte = Cult().acolytes->Children().front();

  Use(convert, {WarriorAt(Them, 5)});
  EXPECT_EQ(WarriorAt(Us, 5), acolyte);
  EXPECT_EQ(Node(5).GetRulingFaction(), Us);
  EXPECT_THAT(Log(), Contains(testing::EndsWith("Acolytes spent: 1.")));
  Reload();
  Undo();
  EXPECT_EQ(Position(), before);
}

// There are four acolytes, one of the cult and three Rebels, and each convert costs 2. The first
// spends the cult's own and one rebel, the second two rebels. Only the first returns a cult
// warrior to the empty supply, so the second removes its target and places nobody.
TEST_F(CultConspiracies, ConqueredAcolytesAreSpentLastAndGoHome) {
  StartBare([](auto& seat) { seat.cultConquestRule = true; });
  PutWarriors(Rebels, 3, *Cult().acolytes);
  PutAcolytes(1);
  LeaveInSupply(0);
  PutWarriors(Them, 2, Node(5));
  Conspire();
  const auto before = Position();
  const int rebelsAtHome = Count(Player(Rebels).warriorArea);

  Use(convert, {WarriorAt(Them, 5)});
  EXPECT_EQ(Count(Player(Rebels).warriorArea), rebelsAtHome + 1);
  Use(convert, {WarriorAt(Them, 5)});
  EXPECT_EQ(Warriors(Them, Node(5)), 0);
  EXPECT_EQ(Warriors(Us, Node(5)), 1) << "the second time, there was none to place";
  Undo();
  Undo();
  EXPECT_EQ(Position(), before);
}

// The converted warrior joins a second one in clearing 6. Once the march is undone, the convert
// has to take its warrior out of 5 again, and the one that began in 6 must stay.
TEST_F(CultConspiracies, AConvertIsTakenBackWhereItWasWhoeverHasWalkedSince) {
  PutWarriors(Them, 1, Node(5));
  PutWarriors(Us, 1, Node(6));
  PutAcolytes(4);
  Conspire();
  const auto before = Position();
  Use(convert, {WarriorAt(Them, 5)});
  Use(march, {WarriorAt(Us, 5)});
  Choose(Node(6));
  Undo();
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(CultConspiracies, SanctifyScoresAndIsTakenBackWithAllThatTheBaseCost) {
  Entity& base = PutBuilding(Rebels, BuildingTypes::Base, Node(5));
  Entity& officers = *Player(Rebels).GetChild(EntityNames::OfficerPile);
  PutWarriors(Rebels, 2, officers);
  PutWarriors(Rebels, 3, Node(5));
  Fill(*Player(Rebels).GetChild(EntityNames::Supporters), {Fox, Mouse});
  PutAcolytes(3);
  Conspire();
  // Position leaves out the order of the pieces, so the order in the clearing is kept separately
  // and compared by identity.
  const std::vector<Entity*> pieces = Node(5).Children();
  const auto before = Position();

  Use(sanctify, {&base});
  EXPECT_THAT(Gardens(), ElementsAre(5));
  EXPECT_EQ(Node(5).GetRulingFaction(), Us);
  EXPECT_EQ(Points(Us), 1);
  // One of two officers is lost with the base, and one of two supporters goes to the lost souls.
  EXPECT_EQ(Count(&officers), 1);
  EXPECT_EQ(Count(Cult().lostSouls), 1) << "the supporter";
  Undo();
  EXPECT_EQ(Position(), before);
  EXPECT_EQ(Node(5).Children(), pieces) << "the first stands for the others in questions";
}

TEST_F(CultConspiracies, ABattleIsPaidAndToldOnceThoughItIsLeftAtTheAmbush) {
  PutWarriors(Us, 3, Node(5));
  PutWarriors(Them, 3, Node(5));
  // The Bird card is an ambush, so the battle halts at that question with the price already paid.
  // Going on after the reload must neither pay nor log a second time: 3 - 2 leaves one acolyte.
  Fill(*Player(Them).hand, {Bird});
  PutAcolytes(3);
  Conspire();
  Use(attack, {WarriorAt(Them, 5)});
  Reload();
  ASSERT_EQ(Prompt(), Prompts::Ambush);
  LoadDice(2, 1);
  Decline();

  EXPECT_EQ(Warriors(Them, Node(5)), 1);
  EXPECT_EQ(Count(Cult().acolytes), 1);
  EXPECT_THAT(LogKeys(), Contains("log.cult.crusade").Times(1));
  EXPECT_EQ(Cult().GetAttributeValue(KavonAttributes::ConspiraciesThisTurn), 1);
  EXPECT_FALSE(CanUndo());
}

TEST_F(CultConspiracies, AMoveCanBeCalledOffOrTakenBackUntilItsBattleBegins) {
  PutWarriors(Us, 3, Node(5));
  PutWarriors(Them, 2, Node(6));
  PutAcolytes(4);
  Conspire();
  const auto before = Position();
  // Stops at the question of whom to battle, after a reload, so each use also checks that this
  // pending question is restored.
  const auto moveTwo = [&] {
    Use(march, {WarriorAt(Us, 5)});
    Choose(Node(6));
    ChooseNumber(2);
    Reload();
    ASSERT_EQ(Prompt(), VessaPrompts::Crusade);
  };

  Use(march, {WarriorAt(Us, 5)});
  Decline();
  EXPECT_EQ(Position(), before);
  moveTwo();
  Undo();
  EXPECT_EQ(Position(), before);

  moveTwo();
  Decline();
  // This march is broken off by the reload before a destination is chosen, so nothing was paid for
  // it, and a single Undo takes back the first move.
  Use(march, {WarriorAt(Us, 5)});
  Reload();
  EXPECT_EQ(Prompt(), VessaPrompts::Birdsong) << "the battle that was skipped is gone";
  Undo();
  EXPECT_EQ(Position(), before);

  moveTwo();
  // Two hits clear out both defenders. The battle is part of the march's price, so 4 - 2 leaves
  // two acolytes.
  LoadDice(2, 0);
  Choose(*WarriorAt(Them, 6));
  EXPECT_EQ(Warriors(Them, Node(6)), 0);
  EXPECT_EQ(Count(Cult().acolytes), 2);
  EXPECT_FALSE(CanUndo());
}

TEST_F(CultConspiracies, AMoveIntoSympathyMakesAllBeforeItFinal) {
  PutWarriors(Them, 1, Node(5));
  PutToken(Rebels, TokenTypes::Sympathy, Node(6));
  const auto hand = Fill(*Cult().hand, {Mouse, Mouse});
  PutAcolytes(4);
  Conspire();
  // Convert and march cost 2 each and use up all four acolytes. Entering the sympathetic clearing
  // closes off both steps, not just the march.
  Use(convert, {WarriorAt(Them, 5)});
  Use(march, {WarriorAt(Us, 5)});
  Choose(Node(6));
  ASSERT_EQ(Prompt(), Prompts::Outrage);
  EXPECT_FALSE(CanUndo());
  Choose(*hand[0]);
  EXPECT_EQ(Prompt(), VessaPrompts::Crusade);
  EXPECT_EQ(Count(Cult().acolytes), 0);
}

}  // namespace
}  // namespace game
