/*
 * Tests claiming a dominance card from the open area by spending a card, and activating one from
 * the hand. Use() starts an ability and returns the steps it ran, in order; where it raises a
 * question, Offered() lists the choices and Choose() or Decline() answers. TakeBack() undoes the
 * move, and the tests check that it also restores what changed besides the cards, such as
 * memories, coalitions and hostility.
 */
#include "engine/actions/events.h"
#include "engine/tc_attributes.h"
#include "game/abilities/dominance_abilities.h"
#include "game/cards/cards_test.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/rules/gain_vp.h"

namespace game {
namespace {

using namespace archetypes;
using enum Factions;
using testing::Contains;
using testing::UnorderedElementsAre;

class Claiming : public CardsTest {
 protected:
  // Members are initialised from top to bottom, so `open` has to come before the cards that are
  // put into it.
  Entity& open = *match->playmat->dominanceArea;
  Entity& birdDominance = Give(DominanceBird, open);
  Entity& foxDominance = Give(DominanceFox, open);
  // A mouse matches neither card in the open area, so there is nothing to spend at first.
  Entity& mouse = Give(AmbushMouse);
  AbilityDefinition& claim = AbilityOf(Current(), abilities::ClaimDominanceAbility);
};

TEST_F(Claiming, ACardTakesTheDominanceCardOfItsSuit) {
  EXPECT_FALSE(CanUse(claim));
  Entity& fox = Give(AmbushFox);
  EXPECT_TRUE(CanUse(claim));
  Entity& bird = Give(AmbushBird);
  Context context(Current());
  EXPECT_THAT(dynamic_cast<EntityListTargetInformation&>(*claim.Targets(context).at(0)).validTargets,
              ElementsAre(fox.entityID, bird.entityID));

  EXPECT_THAT(Use(claim, {&fox}), ElementsAre("ClaimDominance {", "Playable to Discard", "Playable to Hand", "}",
                                              "Log.Claim.Dominance.supply"));
  EXPECT_THAT(Current().hand->Children(), ElementsAre(&mouse, &bird, &foxDominance));

  TakeBack();
  // Undoing has to restore which cards are in the hand, but not their order.
  EXPECT_THAT(Current().hand->Children(), UnorderedElementsAre(&mouse, &bird, &fox));
  EXPECT_EQ(foxDominance.Parent(), &open);
}

TEST_F(Claiming, ABirdTakesAnyOrNone) {
  Entity& bird = Give(AmbushBird);
  Use(claim, {&bird});
  EXPECT_THAT(Offered(), ElementsAre(&birdDominance, &foxDominance));
  // The card is still in the hand after declining, so there is nothing to undo.
  Decline();
  EXPECT_EQ(bird.Parent(), Current().hand);
  EXPECT_FALSE(CanTakeBack());

  Use(claim, {&bird});
  Choose(foxDominance);
  EXPECT_THAT(Current().hand->Children(), ElementsAre(&mouse, &foxDominance));
}

TEST_F(Claiming, ComputersForgetADominanceCardThatWasSpentAndTakenBack) {
  KavonPlayerEntity& computer = Player(SkerraDynasties);
  computer.SetAttribute(TCAttributes::IsAIPlayer, true);
  const auto remembered = [&] { return computer.GetAttributeValue(KavonAttributes::RememberedDominanceCards, {}); };
  // The dominance card itself is the payment here. Another player, marked as a computer, has to
  // remember its suit until the move is undone.
  birdDominance.MoveTo(Current().hand);
  Use(claim, {&birdDominance});
  Choose(foxDominance);
  EXPECT_TRUE(remembered().contains(Suits::Bird));
  TakeBack();
  EXPECT_EQ(birdDominance.Parent(), Current().hand);
  EXPECT_FALSE(remembered().contains(Suits::Bird));
}

class Activating : public CardsTest {
 protected:
  AbilityDefinition& Hold(const ArchetypeID& card) {
    return AbilityOf(Give(card), abilities::ActivateDominanceAbility);
  }
  void Score(Factions faction, int points) { Player(faction).SetAttribute(KavonAttributes::VictoryPoints, points); }
  void Dominate(Factions faction) { Player(faction).SetAttribute(KavonAttributes::ActivatedDominance, Suits::Bird); }
};

TEST_F(Activating, TradesScoringForRulingThreeClearings) {
  AbilityDefinition& activate = Hold(DominanceFox);
  AbilityDefinition& another = Hold(DominanceMouse);
  Score(OstrelBryx, 9);
  EXPECT_FALSE(CanUse(activate));
  Score(OstrelBryx, 10);
  ASSERT_TRUE(CanUse(activate));

  int events = 0;
  Run(When(Make<AnonymousAction>([&](Context) { ++events; }, *match), Event("PostDominance")));
  EXPECT_THAT(Use(activate), ElementsAre("PlayDominance {", "Playable to PersistentArea", "}", "Log.Dominance"));
  EXPECT_EQ(events, 1);
  EXPECT_FALSE(CanUse(another));
  // With dominance active, the 3 points are not added and the total stays at 10.
  Run(GainVP(Current(), 3, "build"));
  EXPECT_EQ(VictoryPoints(Current()), 10);

  for (int ruled = 1; ruled <= 3; ++ruled) {
    // Index 0 is passed over. Rule grows by one fox clearing a round, and the win comes with the
    // third.
    KavonBoardNode& clearing = *Clearings(Suits::Fox)[ruled];
    Place(OstrelBryx, PieceTypes::Warrior, clearing);
    // Without this, the check could go by counts from before the warrior was placed.
    clearing.InvalidateCachedFactionCounts();
    EXPECT_EQ(Current().WinsBecauseOfDominance(), ruled == 3);
  }

  EXPECT_THAT(TakeBack(), Contains("UndoPlayDominance {"));
  EXPECT_EQ(Current().hand->Children().size(), 2u);
  EXPECT_TRUE(CanUse(activate));

  Current().SetAttribute(TCAttributes::IsAIPlayer, true);
  Use(activate);
  EXPECT_EQ(events, 1);
}

TEST_F(Activating, AWandererJoinsOneOfTheWeakestWhoStillScore) {
  RegisterWendrik();
  Begin({Wendrik, OstrelBryx, SkerraDynasties});
  Score(Wendrik, 10);
  // Ten points aren't enough for this player with only three in the match.
  EXPECT_FALSE(CanUse(Hold(DominanceFox)));

  Begin({Wendrik, OstrelBryx, SkerraDynasties, FenlowAlliance});
  // Begin() starts a new match, so the points are set again. At 12, SkerraDynasties is not among
  // the weakest and isn't offered.
  Score(Wendrik, 10);
  Score(SkerraDynasties, 12);
  AbilityDefinition& activate = Hold(DominanceFox);
  EXPECT_TRUE(CanUse(activate));
  Use(activate);
  EXPECT_THAT(Offered(), ElementsAre(&Player(OstrelBryx), &Player(FenlowAlliance)));
  EXPECT_THAT(Decline(), IsEmpty());
  EXPECT_FALSE(HasActivatedDominance(Current())) << "Without a partner, nothing is given up";
  Use(activate);
  EXPECT_THAT(Choose(Player(FenlowAlliance)),
              ElementsAre("Log.Enter.Coalition", "FormCoalition {", "Playable to PersistentArea", "}"));
  EXPECT_THAT(Current().FindAllCoalitionFactions(), ElementsAre(FenlowAlliance));
  EXPECT_THAT(TakeBack(), Contains("UndoFormCoalition {"));
  EXPECT_THAT(Current().FindAllCoalitionFactions(), IsEmpty());

  // Two of the three others no longer score, which leaves SkerraDynasties despite its points. The
  // hostility set below shows that joining ends it and undoing brings it back.
  Dominate(OstrelBryx);
  Dominate(FenlowAlliance);
  auto& wanderer = dynamic_cast<WendrikPlayer&>(Current());
  wanderer.GetRelationshipToken(SkerraDynasties)
      ->SetAttribute(KavonAttributes::RelationshipStatus, WendrikPlayer::HostileZone);
  Use(activate);
  EXPECT_THAT(wanderer.FindAllCoalitionFactions(), ElementsAre(SkerraDynasties)) << "One alone is joined unasked";
  EXPECT_FALSE(wanderer.IsHostileWith(SkerraDynasties));
  TakeBack();
  EXPECT_TRUE(wanderer.IsHostileWith(SkerraDynasties));

  // Now none of the others still scores, so there is no partner left to join.
  Dominate(SkerraDynasties);
  EXPECT_FALSE(CanUse(activate));
}

}  // namespace
}  // namespace game
