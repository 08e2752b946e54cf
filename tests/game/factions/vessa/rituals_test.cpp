/*
 * Plays the cult's daylight, where cards of the hand are shown or spent to build, recruit, score
 * and sacrifice. DaylightWith deals the hand and then jumps to the rituals, so that the offers are
 * worked out from those cards. Tests then use an ability, answer the question about the card if
 * there is one, and compare positions after undoing.
 */
#include "game/factions/vessa/cult_test.h"

namespace game {
namespace {

constexpr AbilityID build = abilities::CultBuildAbility;
constexpr AbilityID recruit = abilities::CultRecruitAbility;
constexpr AbilityID score = abilities::CultScoreAbility;
constexpr AbilityID sacrifice = abilities::CultSacrificeAbility;

class CultRituals : public CultTest {
 protected:
  CultRituals() { StartBare(); }
  std::vector<Entity*> DaylightWith(const SuitList& hand) {
    const std::vector<Entity*> cards = Fill(*Cult().hand, hand);
    JumpTo(Us, VessaCheckpoints::Rituals);
    return cards;
  }
  PhaseButtonTypes Button() {
    // The attribute is keyed by player, so the cult's entry is picked by its entity ID.
    return Question().attributes->GetAttributeValue(KavonAttributes::StepTwoSelectionPhaseButton, {})[Cult().entityID];
  }
};

// The cult rules 4 but has no Mouse card, and Bird doesn't replace it. In 5 it is one warrior
// each, so there is no rule. Clearing 7 has no room, while in 10 the garden rules against five
// warriors. Recruiting asks for no rule, so 5 and 7 join in.
TEST_F(CultRituals, GardensNeedRuleAndRoomWarriorsOnlyACardAndBirdsDoForNeither) {
  PutWarriors(Us, 1, Node(4));
  PutWarriors(Us, 1, Node(5));
  PutWarriors(Them, 1, Node(5));
  PutGardens({7, 10});  // beside a ruin, and beside a free slot
  PutWarriors(Them, 5, Node(10));
  DaylightWith({Fox, Bird});
  EXPECT_THAT(ClearingsOffered(build), ElementsAre(10));
  EXPECT_THAT(ClearingsOffered(recruit), ElementsAre(5, 7, 10));

  // Both remaining abilities take a warrior from the supply, so an empty one withdraws them
  // although the cards are there.
  LeaveInSupply(0);
  AskAgain();
  EXPECT_FALSE(OfferedAbility(recruit));
  EXPECT_FALSE(OfferedAbility(sacrifice));
}

TEST_F(CultRituals, ACardIsAskedForOnlyWhereThereIsAChoiceAndComesBackWithEachStep) {
  const auto hand = DaylightWith({Mouse, Mouse});
  const auto before = Position();
  Use(recruit, {&Node(4)});
  EXPECT_EQ(Button(), PhaseButtonTypes::Cancel);
  Decline();
  EXPECT_EQ(Position(), before);
  EXPECT_FALSE(CanUndo());

  Use(recruit, {&Node(4)});
  Choose(*hand[1]);
  const auto recruited = Position();
  // Only one unspent Mouse card is left, so no question comes up. The cards then return in the
  // order they were used, the second before the first.
  Use(build, {&Node(4)});
  EXPECT_THAT(Gardens(), ElementsAre(4));
  EXPECT_THAT(Cult().hand->Children(), ElementsAre(hand[1], hand[0])) << "evening has come";

  Reload();
  Undo();
  EXPECT_EQ(Position(), recruited);
  Undo();
  EXPECT_EQ(Position(), before);
}

// There are four fox gardens, two for mouse and one for rabbit. Four are worth 3 points, a single
// one nothing, so the Rabbit card isn't offered and neither is Bird. After scoring, the second Fox
// card drops out as well.
TEST_F(CultRituals, ASuitScoresOnceATurnFromItsSecondGardenOn) {
  PutGardens({5, 5, 7, 7, 4, 4, 1});
  const auto hand = DaylightWith({Fox, Fox, Mouse, Rabbit, Bird});
  const auto before = Position();
  EXPECT_THAT(TargetsOf(*OfferedAbility(score)), ElementsAre(hand[0], hand[1], hand[2]));

  Use(score, {hand[0]});
  EXPECT_EQ(Points(Us), 3);
  EXPECT_EQ(hand[0]->Parent(), Cult().lostSouls);
  EXPECT_THAT(TargetsOf(*OfferedAbility(score)), ElementsAre(hand[2]));
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(CultRituals, SacrificesGoOnWhileThereAreWarriorsAndAreTakenBackAsOne) {
  PutWarriors(Them, 1, *Cult().acolytes);  // as by conquest
  // Two warriors against three cards: the supply ends the series first. With the one acolyte
  // already there that makes three.
  LeaveInSupply(2);
  const auto hand = DaylightWith({Bird, Bird, Bird});
  const auto before = Position();

  Use(sacrifice);
  EXPECT_EQ(Button(), PhaseButtonTypes::Cancel);
  Choose(*hand[2]);
  Reload();
  // Once a sacrifice has been made the button ends the series instead of cancelling it, yet one
  // Undo takes back both.
  EXPECT_EQ(Button(), PhaseButtonTypes::Skip);
  Choose(*Offered().front());
  EXPECT_EQ(Count(Cult().acolytes), 3);
  EXPECT_NE(Prompt(), VessaPrompts::Reveal);
  Undo();
  EXPECT_EQ(Position(), before);
}

}  // namespace
}  // namespace game
