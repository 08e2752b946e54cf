/*
 * Removes pieces one at a time with RemovePiece or together through their owner's
 * RemoveThesePieces, and checks who scores, who reacts and where the pieces go. A token or
 * building normally brings its remover a point, and a warrior does so just for wanderers. Traits,
 * leaders and match settings change that. Removing several at once adds steps that look at the
 * whole group: field hospitals, a leader's bonus, a single scoring line and returning warriors.
 */
#include "game/rules/remove_piece.h"

#include "engine/actions/change_attribute.h"
#include "engine/undo/undo_node.h"
#include "game/content/archetype_ids.h"
#include "game/records/playmat_records.h"
#include "game/rules/remove_pieces_util.h"
#include "game/rules/rules_test.h"

namespace game {
namespace {

using enum Factions;

class RemovalTest : public RulesTest {
 protected:
  // The first player is the one who removes.
  void Begin(const std::vector<Factions>& factions) {
    RulesTest::Begin(factions);
    // Removals therefore happen on the remover's own turn, unless a test changes the active
    // account after Begin.
    match->activeAccountID = match->players.front()->accountID;
  }
  std::vector<std::string> Remove(Entity& piece, bool combat = true, bool makeHostile = true) {
    return Run(Make<RemovePiece>(piece, *match->players.front(), combat, makeHostile, nullptr));
  }
  std::vector<std::string> RemoveAll(std::vector<Entity*> pieces, UndoNode* undo = nullptr) {
    // The owner is taken from the first piece, so the list must not be empty and its pieces should
    // share an owner with a seat. A piece without one goes through Remove instead.
    auto& owner = dynamic_cast<KavonPlayerEntity&>(*pieces.front()->owningPlayer);
    return Run(owner.RemoveThesePieces(pieces, *match->players.front(), true, true, undo));
  }
  void GiveTrait(Factions faction, const ArchetypeID& trait) {
    // Creates a new configuration, so a second call for the same faction would replace the earlier
    // trait.
    Seat(faction).tpMatchInitData->tickwellConfig = Make<TickwellConfig>();
    Seat(faction).tpMatchInitData->tickwellConfig->traits = {trait};
  }
  int Points(Factions faction) { return VictoryPoints(Seat(faction)); }
};

TEST_F(RemovalTest, ABuildingScoresAndGoesHome) {
  Begin({SkerraDynasties, OstrelBryx});
  // The match adds 2 points for a workshop to the usual 1 for a building, which gives the 3
  // checked below.
  match->matchInitData->scoreForBuildings->push_back({BuildingTypes::Workshop, 2});
  KavonEntity& workshop = PlaceBuilding(OstrelBryx, BuildingTypes::Workshop, Node(1));
  // The points are shown at the piece while it is still on the board. It goes home after that, and
  // its owner's card draw drops last.
  EXPECT_THAT(Remove(workshop), ElementsAre("IncreaseVP at SkerraDynasties", "RemovalVPOnBoard at Warrior",
                                            "Warrior to BuildingsArea", "DecreaseCardDraw at OstrelBryx"));
  EXPECT_EQ(Points(SkerraDynasties), 3);
}

// Only wanderers score for a warrior, in battles of their own turn: a player's for an enemy, the automated one for any.
TEST_F(RemovalTest, AWarriorScoresForWanderersOnly) {
  struct Case {
    Factions remover;
    bool isEnemy;
    bool inBattle;
    bool ownTurn;
    int points;
  };
  // Wendbot scores with no enemy set but loses the point when it isn't its turn. Wendrik needs all
  // three conditions, and dropping any one of them gives 0.
  for (const Case& test : std::vector<Case>{{SkerraDynasties, false, true, true, 0},
                                            {Wendbot, false, true, true, 1},
                                            {Wendbot, false, true, false, 0},
                                            {Wendrik, true, true, true, 1},
                                            {Wendrik, true, false, true, 0},
                                            {Wendrik, true, true, false, 0},
                                            {Wendrik, false, true, true, 0}}) {
    Begin({test.remover, OstrelBryx});
    RulesSeat& remover = Seat(test.remover);
    if (test.isEnemy) remover.enemies = {OstrelBryx};
    if (!test.ownTurn) match->activeAccountID = Seat(OstrelBryx).accountID;
    Remove(Place(OstrelBryx, PieceTypes::Warrior, Node(1)), test.inBattle);
    EXPECT_EQ(VictoryPoints(remover), test.points);
    // Remove makes the owner hostile by default. That leaves a reaction on the wanderer's seat,
    // unless the owner was an enemy already.
    if (test.remover == Wendrik) EXPECT_EQ(remover.reactions.empty(), test.isEnemy) << "it makes new enemies only";
  }
}

TEST_F(RemovalTest, OwnersReactWhileThePieceStandsThere) {
  Begin({OstrelBryx, FenlowAlliance, VessaCult, EbblingCompany});
  Remove(PlaceBuilding(FenlowAlliance, BuildingTypes::Base, Node(1)));
  // Both reactions name the clearing, which they can do only while the base still stands in it.
  EXPECT_THAT(Seat(FenlowAlliance).reactions, ElementsAre("loses a base in BoardNode_1", "falls in BoardNode_1"));

  Remove(PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(2)), /*combat=*/false);
  // The outrage is stored on the remover's seat, not the owner's, and it happens outside combat
  // too.
  EXPECT_EQ(Seat(OstrelBryx).GetAttributeValue(KavonAttributes::OutrageLocation), Node(2).entityID);

  Remove(PlaceBuilding(VessaCult, BuildingTypes::Garden, Node(3)));
  Remove(PlaceBuilding(VessaCult, BuildingTypes::Garden, Node(4)));
  // Each garden adds its clearing to the list, in the order of removal.
  EXPECT_THAT(Seat(VessaCult).GetAttributeValue(KavonAttributes::ZealwakeLocations, {}),
              ElementsAre(Node(3).entityID, Node(4).entityID));

  const Entity& post = PlaceToken(EbblingCompany, TokenTypes::TradePost, Node(5));
  Remove(const_cast<Entity&>(post));
  // Here the list holds the lost post itself and not the clearing it stood in.
  EXPECT_THAT(Seat(EbblingCompany).GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {}),
              ElementsAre(post.entityID));
  // Five pieces at a point each, including the token removed outside combat.
  EXPECT_EQ(Points(OstrelBryx), 5);
}

TEST_F(RemovalTest, TraitsOfAutomatedOpponentsChangeThePoints) {
  Begin({ElectricSkerra, OstrelBryx, AutomatedAlliance});
  GiveTrait(ElectricSkerra, archetypes::ElectricSkerraPointToll);
  GiveTrait(AutomatedAlliance, archetypes::AutomatedAllianceNoBounty);
  // With a single point to lose, the first wood takes OstrelBryx to 0 and the next two pieces find
  // nothing to take, so the tally stands at -1 and not -3.
  Seat(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 1);

  // The toll takes a point for each piece, as long as the player has any.
  Remove(PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1)));
  Remove(PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1)));
  Remove(Place(OstrelBryx, PieceTypes::Warrior, Node(1)));
  EXPECT_EQ(Points(OstrelBryx), 0);
  EXPECT_EQ(Seat(OstrelBryx).pointSources.at("pointToll"), -1);
  // One point for each wood. The warrior brings none, and the points taken by the toll are not
  // added here.
  EXPECT_EQ(Points(ElectricSkerra), 2);

  Remove(PlaceToken(AutomatedAlliance, TokenTypes::Sympathy, Node(1)));
  // A sympathy token would normally bring a third point, but its owner's trait withholds it.
  EXPECT_EQ(Points(ElectricSkerra), 2);
}

TEST_F(RemovalTest, APieceWithoutOwnerGoesIntoTheBox) {
  Begin({OstrelBryx, SkerraDynasties});
  // VessaCult has no seat in this match, so there is no supply for the warrior to return to.
  EXPECT_THAT(Remove(Place(VessaCult, PieceTypes::Warrior, Node(1))), ElementsAre("Warrior to Box"));
}

// ---- Several pieces at once

TEST_F(RemovalTest, LostWarriorsWaitForTheFieldHospitalUntilTheRemovalIsTakenBack) {
  Begin({SkerraDynasties, OstrelBryx});
  const auto warriors = [&](int node, int count) {
    std::vector<Entity*> placed;
    while (count-- > 0) placed.push_back(&Place(OstrelBryx, PieceTypes::Warrior, Node(node)));
    return placed;
  };
  // Copies the attribute into plain pairs that the matchers can compare: a clearing and its batch
  // sizes, one batch for each removal that took warriors there.
  const auto waiting = [&] {
    std::vector<std::pair<EntityID, std::vector<int>>> losses;
    for (const auto& [clearing, batches] :
         Seat(OstrelBryx).GetAttributeValue(KavonAttributes::FieldHospitalLocations, {})) {
      losses.emplace_back(clearing, batches);
    }
    return losses;
  };
  const auto [undo, add] = match->CreateNewUndoEntry(Seat(SkerraDynasties));
  Run(add);

  std::vector<Entity*> first = warriors(1, 3);
  std::ranges::copy(warriors(2, 2), std::back_inserter(first));
  // Three warriors from clearing 1 and two from clearing 2 fall in one removal, which makes one
  // batch for each clearing.
  RemoveAll(first);
  // This is the one removal given the undo entry, so taking back affects its batch of 1 and leaves
  // the earlier ones alone.
  RemoveAll(warriors(1, 1), &undo);
  EXPECT_THAT(waiting(), ElementsAre(testing::Pair(Node(1).entityID, ElementsAre(3, 1)),
                                     testing::Pair(Node(2).entityID, ElementsAre(2))));

  // The removal leaves its record of losses as the first child of the entry.
  UndoNode& losses = dynamic_cast<UndoNode&>(*undo.Children().front());
  const auto takeBack = [&] { Run(AsAction([&] { return losses.ActionNodeUndoActs(); }, *match)); };
  takeBack();
  EXPECT_THAT(waiting(), ElementsAre(testing::Pair(Node(1).entityID, ElementsAre(3)),
                                     testing::Pair(Node(2).entityID, ElementsAre(2))));
  // Running the same record again must not take another batch, such as the 3 still waiting at
  // clearing 1.
  takeBack();
  EXPECT_EQ(waiting().size(), 2u) << "what is settled already stays so";
}

TEST_F(RemovalTest, OneLineTellsThePointsOfARemoval) {
  Begin({SkerraDynasties, OstrelBryx});
  const auto wood = [this] { return &PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1)); };
  const auto warrior = [this] { return &Place(OstrelBryx, PieceTypes::Warrior, Node(1)); };
  const auto scoring = testing::EndsWith(".Scoring");
  // A lone warrior brings no points, so there is nothing to tell. With three wood beside it, the
  // total of 3 goes into one line.
  EXPECT_THAT(RemoveAll({warrior()}), testing::Not(testing::Contains(scoring)));
  EXPECT_THAT(RemoveAll({warrior(), wood(), wood(), wood()}), testing::Contains(scoring).Times(1));
  EXPECT_EQ(Points(SkerraDynasties), 3);
}

TEST_F(RemovalTest, TheLeaderScoresOnceForAllPieces) {
  Begin({SkerraDynasties, OstrelBryx});
  Seat(SkerraDynasties).leader = archetypes::WreckerLeader;
  EXPECT_THAT(RemoveAll({&PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1)),
                         &PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1))}),
              testing::Contains("Log.Wrecker.Power").Times(1));
  // Two wood bring 2 points and the leader adds 1, once for the whole group. A warrior alone does
  // not trigger the bonus.
  EXPECT_EQ(Points(SkerraDynasties), 3);
  EXPECT_THAT(RemoveAll({&Place(OstrelBryx, PieceTypes::Warrior, Node(1))}),
              testing::Not(testing::Contains("Log.Wrecker.Power")));

  Seat(SkerraDynasties).SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  EXPECT_THAT(RemoveAll({&PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1))}),
              testing::Not(testing::Contains("Log.Wrecker.Power")))
      << "Nothing is scored any more";
}

TEST_F(RemovalTest, TheTollIsAnnouncedAfterTheBattle) {
  Begin({ElectricSkerra, OstrelBryx});
  GiveTrait(ElectricSkerra, archetypes::ElectricSkerraPointToll);
  Seat(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 1);
  auto battle = Make<CombatInfo>();
  match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
  const auto removeOne = [&] { return RemoveAll({&PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1))}); };
  EXPECT_THAT(removeOne(), testing::Contains("log.trait.wartax"));
  // The owner had one point, so that is the amount the line reports.
  EXPECT_THAT(LastLogLine(), testing::EndsWith("pays 1."));
  battle->serverPhase = 140;
  EXPECT_THAT(removeOne(), testing::Not(testing::Contains("log.trait.wartax")));
}

TEST_F(RemovalTest, HospitalsReturnTwoWarriorsToTheKeep) {
  struct Case {
    int lost;
    int inSupply;
    bool keepStands;
    bool ownTurn;
    int returned;
  };
  // The first row is the full case, and each later one changes a single thing. With one warrior in
  // supply just one returns, so the two that fell are not counted as supply. Losing a single
  // warrior, losing them on one's own turn or having no standing keep returns nobody.
  for (const Case& test : std::vector<Case>{{2, 3, true, false, 2},
                                            {2, 1, true, false, 1},
                                            {1, 3, true, false, 0},
                                            {2, 3, true, true, 0},
                                            {2, 3, false, false, 0}}) {
    Begin({SkerraDynasties, MechanicalOstrel});
    GiveTrait(MechanicalOstrel, archetypes::MechanicalOstrelInfirmary);
    RulesSeat& bot = Seat(MechanicalOstrel);
    for (int i = 0; i < test.inSupply; ++i) Place(MechanicalOstrel, PieceTypes::Warrior, *bot.warriorArea);
    // A keep in the box counts as not standing. The cast gives both branches the type Entity&, so
    // the conditional yields a reference to the place itself.
    PlaceToken(MechanicalOstrel, TokenTypes::Keep,
               test.keepStands ? static_cast<Entity&>(Node(5)) : *match->playmat->box);
    if (test.ownTurn) match->activeAccountID = bot.accountID;
    std::vector<Entity*> lost;
    for (int i = 0; i < test.lost; ++i) lost.push_back(&Place(MechanicalOstrel, PieceTypes::Warrior, Node(1)));
    RemoveAll(lost);
    EXPECT_EQ(bot.WarriorCount(Node(5)), test.returned);
    // Returning warriors update who rules the clearing. The keep token alone doesn't, so with
    // nobody returned there is no ruler even where it stands.
    EXPECT_EQ(Node(5).GetAttributeValue(KavonAttributes::RulingFaction, Invalid),
              test.returned > 0 ? MechanicalOstrel : Invalid);
  }
}

TEST_F(RemovalTest, NobodyReturnsToAKeepThatFallsWithThem) {
  Begin({SkerraDynasties, MechanicalOstrel});
  GiveTrait(MechanicalOstrel, archetypes::MechanicalOstrelInfirmary);
  const auto warriorIn = [this](Entity& place) { return &Place(MechanicalOstrel, PieceTypes::Warrior, place); };
  warriorIn(*Seat(MechanicalOstrel).warriorArea);
  // Two warriors are lost and one waits in supply, which would return one if the keep stayed. It
  // falls in the same removal, and that alone prevents it.
  RemoveAll({&PlaceToken(MechanicalOstrel, TokenTypes::Keep, Node(5)), warriorIn(Node(5)), warriorIn(Node(5))});
  EXPECT_EQ(Seat(MechanicalOstrel).WarriorCount(Node(5)), 0);
}

}  // namespace
}  // namespace game
