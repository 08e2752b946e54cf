/*
 * Checks three rules that several factions share: how a track is read, what a player may select,
 * and how hits turn into lost pieces. The loss cases go through Take, which runs TakeHits against
 * the pieces of OstrelBryx in clearing 0, and then compare what is left there. Where a choice is
 * open, the steps halt at a question that the test inspects or answers.
 */
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_request.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/factions/equipment.h"
#include "game/factions/faction_seat_test.h"
#include "game/factions/take_hits.h"
#include "game/factions/tracks.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace game {
namespace {

using enum Factions;
using testing::Contains;

TEST_F(FactionSeatTest, ATrackIsReadFromThePiecesThatAreLeftOnIt) {
  Begin({OstrelBryx, SkerraDynasties});
  Entity& area = *Player(OstrelBryx).buildingsArea;
  EXPECT_EQ(Track(area).Next({.cost = 9}).cost, 9) << "no table";
  SetTrack(area, {.cost = {1, 2, 3}, .victoryPoints = {4, 5, 6}, .drawRate = {1, 0, 2}});

  // Rows follow the number of pieces on the area, from none to four. With n pieces left the next
  // cost is at index 3 - n, and the entries before it are uncovered: one piece gives cost 3,
  // points 5 and 1 + 0 = 1 draw. With none or four pieces no entry is next, so the fallback 9
  // comes back.
  const struct {
    int nextCost, lastPoints, draws;
  } byPiecesLeft[] = {{9, 6, 3}, {3, 5, 1}, {2, 4, 1}, {1, 0, 0}, {9, 0, 0}};
  for (const auto& [nextCost, lastPoints, draws] : byPiecesLeft) {
    SCOPED_TRACE(area.Children().size());
    const Track track(area);
    EXPECT_EQ(track.Next({.cost = 9}).cost, nextCost);
    EXPECT_EQ(track.LastUncovered().victoryPoints, lastPoints);
    EXPECT_EQ(track.UncoveredDraws(), draws);
    Place(OstrelBryx, PieceTypes::Building, area);
  }
}

TEST_F(FactionSeatTest, ALessonNarrowsWhatMayBeOfferedAndLeavesOutTheUndo) {
  Begin({Wendrik, OstrelBryx});
  KavonPlayerEntity& player = Player(Wendrik);
  const EntityID claim = player.abilities->GetChild("ClaimDominanceAbility")->entityID;
  const EntityID undo = match->playmat->undo->entityID;
  const auto none = [](const AbilityDefinition&) { return false; };
  EXPECT_THAT(PossibleSelections(player), testing::AllOf(Contains(claim), Contains(undo)));
  EXPECT_THAT(PossibleSelections(player, none), ElementsAre(undo));

  // The list in this attribute overrules the first filter: the claim is offered although none
  // rejects it, and the undo, which the list lacks, drops out. A filter passed as the third
  // argument still applies on top.
  player.SetAttribute(KavonAttributes::OverridePossibleAvailableSelections,
                      std::vector{abilities::ClaimDominanceAbility});
  EXPECT_THAT(PossibleSelections(player, none), ElementsAre(claim));
  EXPECT_THAT(PossibleSelections(player, {}, none), IsEmpty());
  // With a wanderer it is the other way round: the undo ability is added only in a lesson.
  EXPECT_THAT(The<WendrikPlayer>().GetPossibleDaylightAbilities(), ElementsAre(claim, undo));
}

class TakeHitsTest : public FactionSeatTest {
 protected:
  TakeHitsTest() { Begin({SkerraDynasties, OstrelBryx, EbblingCompany, Wendrik}); }

  std::vector<std::string> Take(int hits, Casualties casualties, Factions source = SkerraDynasties) {
    return RunSteps([=, this] { return TakeHits(&Player(OstrelBryx), hits, &Player(source), &Node(0), casualties); });
  }
  Entity* Warrior(Factions faction = OstrelBryx) { return &Place(faction, PieceTypes::Warrior, Node(0)); }
  Entity* Sawmill() { return &PlaceBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(0)); }
  Entity* Wood() { return &PlaceToken(OstrelBryx, TokenTypes::Wood, Node(0)); }
  const std::vector<Entity*>& Left() { return Node(0).Children(); }
};

TEST_F(TakeHitsTest, WarriorsFallFirstInTurnWithHiredOnes) {
  Entity* sawmill = Sawmill();
  Entity* hired = Warrior(EbblingCompany);
  Warrior();
  Warrior();
  Entity* third = Warrior();
  EXPECT_THAT(Take(0, Casualties::InOrder), IsEmpty());
  Take(1, Casualties::ChosenByWeight);
  EXPECT_THAT(Left(), Contains(hired));

  Player(OstrelBryx).SetAttribute(KavonAttributes::BoughtEbblingServices, std::vector{EbblingService::Mercenaries});
  // Until the services are bought, the hired warrior is spared. Now the two hits are shared: one
  // sends it back to its own supply, the other takes the second of the owner's warriors.
  Take(2, Casualties::InOrder);
  EXPECT_THAT(Left(), ElementsAre(sawmill, third));
  EXPECT_EQ(hired->Parent(), Player(EbblingCompany).warriorArea);
}

TEST_F(TakeHitsTest, NobodyIsAskedWhereThereIsNothingToChoose) {
  Warrior();
  Wood();
  Entity* second = Wood();
  // The warrior takes the first hit. The second falls on one of two like tokens, so the earlier
  // one goes without a question.
  Take(2, Casualties::ChosenByWeight);
  EXPECT_THAT(Left(), ElementsAre(second));

  Entity* sawmill = Sawmill();
  Wood();
  Take(2, Casualties::TokensFirst);
  EXPECT_THAT(Left(), ElementsAre(sawmill));

  Wood();
  // The two pieces are unlike, but two hits remove both, so there is still no choice.
  Take(2, Casualties::ChosenByCount);
  EXPECT_THAT(Left(), IsEmpty());
  EXPECT_EQ(question, nullptr);
}

TEST_F(TakeHitsTest, TheOwnerChoosesAmongUnlikePiecesAndGivesTheDeviceBack) {
  for (Casualties casualties : {Casualties::ChosenByWeight, Casualties::ChosenByCount}) {
    Begin({SkerraDynasties, OstrelBryx});
    Warrior();
    Entity* sawmill = Sawmill();
    Entity* wood = Wood();
    const auto holder = [&] { return match->playmat->GetAttributeValue(KavonAttributes::PassedToPlayerID); };
    // One hit takes the warrior. The other could fall on the sawmill or the wood, so the owner is
    // asked and holds the device until the answer.
    Take(2, casualties);
    EXPECT_THAT(Left(), ElementsAre(sawmill, wood));
    EXPECT_EQ(Prompt(), "kavon.varne.entities.PlayableClasses.ChoosePiecesToRemove");
    EXPECT_EQ(Asked(), OstrelBryx);
    EXPECT_EQ(holder(), Player(OstrelBryx).accountID);
    Choose(*wood);
    EXPECT_THAT(Left(), ElementsAre(sawmill));
    EXPECT_EQ(holder(), Player(SkerraDynasties).accountID);
  }
}

TEST_F(TakeHitsTest, AnAgitatorChoosesInTheBattleThatItHasInstigated) {
  WendrikPlayer& wanderer = The<WendrikPlayer>();
  wanderer.SetAttribute(KavonAttributes::MidInstigateBattle, true);
  // The battle attribute alone is not enough: without the card in the active area the method
  // returns null.
  EXPECT_EQ(wanderer.OverridePickingPlayerForPiecesToRemove(Player(OstrelBryx)), nullptr) << "no agitator";
  wanderer.CreateEntityFor(archetypes::AgitatorArchetype, *wanderer.activeCardArea);
  Sawmill();
  Wood();
  Take(1, Casualties::ChosenByWeight, Wendrik);
  EXPECT_EQ(Asked(), Wendrik);
}

TEST_F(TakeHitsTest, ASturdyBuildingTakesTwoHits) {
  Player(OstrelBryx).tpMatchInitData->tickwellConfig = Make<TickwellConfig>();
  Player(OstrelBryx).tpMatchInitData->tickwellConfig->traits = {archetypes::MechanicalOstrelSturdy};
  Entity* sawmill = Sawmill();
  Wood();
  Take(1, Casualties::ChosenByWeight);
  // The first single hit took the wood. This one finds just the sawmill and cannot fell it, while
  // two hits in one call can.
  Take(1, Casualties::ChosenByWeight);
  EXPECT_THAT(Left(), ElementsAre(sawmill));
  Take(2, Casualties::ChosenByWeight);
  EXPECT_THAT(Left(), IsEmpty());
}

}  // namespace
}  // namespace game
