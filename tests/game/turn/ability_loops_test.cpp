/*
 * Plays the windows in which a player uses the abilities of cards in play and crafts cards from
 * the hand, in Birdsong, in Daylight and as a CraftActivations action run alone. The fixture gives
 * OstrelBryx one workshop of each suit, which fixes what can be crafted. A test then sets a hand,
 * jumps to a checkpoint, and answers the question that comes up. What it checks is the prompt, the
 * offer, whether a step can be undone and where the turn stands afterwards.
 */
#include "game/turn/ability_loops.h"

#include "game/played_match_test.h"

namespace game {
namespace {

using enum Factions;
using namespace archetypes;

class AbilityLoops : public PlayedMatchTest {
 protected:
  // The industrial faction has a workshop of each suit.
  AbilityLoops() {
    Start({OstrelBryx, SkerraDynasties});
    FinishSetup();
    // The workshops from the set-up go back to the supply first; otherwise their suits would add
    // to the three placed below and more cards could be crafted.
    for (Entity* workshop : Ostrel().GetCraftingLocations()) {
      workshop->MoveTo(Ostrel().SupplyForBuildingType(BuildingTypes::Workshop));
    }
    for (Suits suit : {Suits::Fox, Suits::Rabbit, Suits::Mouse}) {
      const auto& nodes = match->playmat->board->nodes;
      // Takes the first clearing of the suit. The result is used without a check, so the board
      // must have a clearing of each of the three suits.
      const auto clearing = std::ranges::find(nodes, suit, [](KavonBoardNode* node) { return Suit(*node); });
      PutBuilding(OstrelBryx, BuildingTypes::Workshop, **clearing);
    }
  }

  KavonPlayerEntity& Ostrel() { return Player(OstrelBryx); }
  std::optional<PhaseButtonTypes> Button() {
    return Question().attributes->GetAttributeValue(KavonAttributes::GeneralPhaseButton);
  }
};

TEST_F(AbilityLoops, DaylightOffersCardsInPlayBeforeThoseToCraftUntilOnlyUndoIsLeft) {
  const auto hand = SetHand(OstrelBryx, {HomeBootsRabbit, CoinJarRabbit, StowBagMouse});
  Entity& inPlay = PutCard(WarriorTitheFox, *Ostrel().persistentArea);
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.DaylightActivations");
  EXPECT_EQ(Button(), PhaseButtonTypes::Skip);
  // CoinJarRabbit is left out: the single rabbit workshop doesn't pay for it, while
  // HomeBootsRabbit and StowBagMouse can be crafted.
  EXPECT_THAT(Offered(), ElementsAre(OfferedAbility(inPlay), OfferedAbility(*hand[0]), OfferedAbility(*hand[2])));

  Use(*hand[0]);
  EXPECT_TRUE(CanUndo());
  Use(inPlay, {TargetsOf(*OfferedAbility(inPlay)).back()});
  EXPECT_FALSE(CanUndo()) << "A card was drawn";
  // The card just drawn is the last in the hand. Put away, it can't turn up as a further craft and
  // keep the window open after StowBagMouse.
  Ostrel().hand->Children().back()->MoveTo(match->playmat->box);
  PlayUntil("DaylightActivations");  // past the field hospital
  Use(*hand[2]);
  EXPECT_TRUE(IsAt("OstrelBryxChoicePhase"));
}

TEST_F(AbilityLoops, DaylightAsksAlsoWhenThereIsNothingAndThePassCanBeTakenBack) {
  SetHand(OstrelBryx, {});
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.DaylightActivations.NoActions");
  EXPECT_EQ(Button(), PhaseButtonTypes::None);
  Decline();
  Undo();
  EXPECT_TRUE(IsAt("DaylightActivations.NoActions"));
}

TEST_F(AbilityLoops, ACardThatTheHospitalHasTakenIsNotOfferedForCrafting) {
  const auto hand = SetHand(OstrelBryx, {FleetBootsBird, StowBagMouse});
  // One warrior waits for the hospital at this clearing, so its question comes before the crafting
  // window, and the bird card given for it has left the hand by then.
  Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(5).entityID, {1}}});
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  Choose(*hand[0]);
  EXPECT_THAT(Offered(), ElementsAre(OfferedAbility(*hand[1])));
}

TEST_F(AbilityLoops, AnAnswerOutsideTheOfferIsAPass) {
  const auto hand = SetHand(OstrelBryx, {CoinJarRabbit, StowBagMouse});
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  // The ability exists but isn't in the offer, just as in the first test. The answer is well
  // formed and fails only on that point.
  const Entity* tooDear = hand[0]->GetChild(EntityNames::Abilities)->Children().front();
  Answer(Value(Make<SelectionWithTargets>(Question(), tooDear->entityID, TargetResponses())));
  log.Expect(LogKind::Error, "wasn't offered");
  EXPECT_EQ(Ostrel().hand->Children(), hand);
  EXPECT_TRUE(IsAt("OstrelBryxChoicePhase"));
}

TEST_F(AbilityLoops, AWinningCraftEndsTheWindow) {
  const auto hand = SetHand(OstrelBryx, {HomeBootsRabbit, StowBagMouse});
  // One point short of 30. The craft brings the missing point, and although StowBagMouse could
  // still be crafted, no further question follows.
  Ostrel().SetAttribute(KavonAttributes::VictoryPoints, 29);
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  Use(*hand[0]);
  EXPECT_TRUE(IsOver());
}

TEST_F(AbilityLoops, BirdsongAsksOnlyWhileThereIsAnAbility) {
  Entity& card = PutCard(RuleTallyBird, *Ostrel().persistentArea);
  JumpTo(OstrelBryx);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.BirdsongActivations");
  Use(card);
  // With its only ability used, Birdsong closes by itself, without the NoActions question that
  // Daylight asks.
  EXPECT_GT(Ostrel().CurrentTurnLocation(), Checkpoints::BirdsongDone);
}

TEST_F(AbilityLoops, TheWindowForCraftingGoesOnAsItsModeSays) {
  using enum CraftActivations::AdvanceMode;
  for (const auto& [mode, card, asksAgain] : {std::tuple{Auto, HomeBootsRabbit, false},
                                              {RequireSelectionIfUndo, StowBagMouse, true},
                                              {RequireSelection, ForgeHammerFox, true}}) {
    const auto hand = SetHand(OstrelBryx, {card});
    // Drops the question of the turn, so that the responses counted below can only come from the
    // window itself.
    match->GetThread(MatchThread::Main).Clear();
    Run(Make<CraftActivations>(Ostrel(), mode));
    EXPECT_EQ(Prompt(), "kavon.varne.actions.CraftActivations");
    // Keeps the match from running on after the craft, so the thread shows whether this window
    // asks again.
    computerPlaysOn = false;
    Use(*hand[0]);
    ASSERT_EQ(match->GetThread(MatchThread::Main).HasPendingResponses(), asksAgain);
    // In Auto mode the window has closed by itself after the craft, so there is no second question
    // to pass.
    if (!asksAgain) continue;
    EXPECT_EQ(Prompt(), "kavon.varne.actions.CraftActivations.NoActions");
    EXPECT_TRUE(CanUndo());
    Decline();
    EXPECT_EQ(GetLatestUndoNode(*match), nullptr) << "Passing makes the crafts final";
    EXPECT_FALSE(match->GetThread(MatchThread::Main).HasPendingResponses());
  }
}

}  // namespace
}  // namespace game
