/*
 * Checks the rules of the wanderer's player object one by one, calling its methods on a seated
 * match instead of playing turns. SitDown() begins a match and puts the pawn in clearing 0; Gain()
 * and Stow() then decide whether an item lies at its home or in the satchel, on which much
 * depends, such as refreshing, drawing and which item is damaged. Relationship zones are set by
 * hand, and battles and hits are staged with Fight() and Hit(), whose questions are answered or
 * shown not to arise.
 */
#include "game/abilities/costs.h"
#include "game/content/archetype_ids.h"
#include "game/factions/faction_seat_test.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/records/game_messages.h"
#include "game/records/hint_strength.h"
#include "game/records/playmat_records.h"

namespace game {
namespace {

using enum Factions;
using ItemTypes::Boot, ItemTypes::Crossbow, ItemTypes::GoldStack, ItemTypes::Hammer, ItemTypes::Sack, ItemTypes::Sword,
    ItemTypes::TeaPot, ItemTypes::Torch;
using enum Statuses;
using PieceTypes::Warrior;
using testing::Contains;

// The pawn stands in fox clearing 0, next to 1, 3 and 4.
class WendrikTest : public FactionSeatTest {
 protected:
  WendrikTest() { SitDown({Wendrik, OstrelBryx, SkerraDynasties, FenlowAlliance}); }

  // Called again inside a test, it replaces the match from the constructor. Entities taken from
  // the old one must not be used after that.
  void SitDown(const std::vector<Factions>& factions) {
    Begin(factions);
    Wanderer().Wendrik()->MoveTo(Node(0));
  }
  WendrikPlayer& Wanderer(Factions faction = Wendrik) { return dynamic_cast<WendrikPlayer&>(Player(faction)); }
  // The home depends on what is already carried: a track may be full, and then the item lands in
  // the satchel.
  Entity& Gain(ItemTypes type) { return Item(type, Wanderer().GetItemHome(type)); }
  // Keeps an item off its track even without a status, which Gain() would not do for a teapot.
  Entity& Stow(ItemTypes type, std::vector<Statuses> statuses = {}) {
    return Item(type, *Wanderer().satchel, std::move(statuses));
  }
  void SetZone(Factions faction, int zone) {
    Wanderer().GetRelationshipToken(faction)->SetAttribute(KavonAttributes::RelationshipStatus, zone);
  }
};

TEST_F(WendrikTest, EachWandererFindsItsOwnPawnAndItemsAfterAReload) {
  SitDown({Wendrik, SecondWendrik, OstrelBryx});
  Wanderer(SecondWendrik).Wendrik()->MoveTo(Node(12));
  // Kept as an id, since the entity itself is looked up again in the reloaded match.
  const EntityID tea = Gain(TeaPot).entityID;
  EXPECT_EQ(Wanderer().deck->Children().size(), 6u);
  Reload();
  EXPECT_EQ(Wanderer().CurrentBoardNode(), &Node(0));
  EXPECT_EQ(Wanderer(SecondWendrik).CurrentBoardNode(), &Node(12));
  EXPECT_EQ(Wanderer().teaArea->Children().at(0)->entityID, tea);
  EXPECT_FALSE(Wanderer().decrementRemainingActionsInBattle);
  // Wanderers have no relationship with one another. The lookup gives null, and asking for
  // hostility must cope with that.
  EXPECT_EQ(Wanderer().GetRelationshipToken(SecondWendrik), nullptr);
  EXPECT_FALSE(Wanderer().IsHostileWith(SecondWendrik));
  EXPECT_EQ(Wanderer().GetCurrentRelationshipZone(OstrelBryx), 1);
}

TEST_F(WendrikTest, APawnThatLeavesTheBoardIsReported) {
  Wanderer().Wendrik()->MoveTo(match->playmat->box);
  EXPECT_EQ(Wanderer().CurrentBoardNode(), nullptr);
  // Taken after the lookup above, so complaints from both the move and the lookup are in it.
  const auto entries = log.TakeAll();
  EXPECT_THAT(entries, Contains(testing::Field(&LogEntry::Text, testing::StartsWith("Bad move of a Wendrik pawn"))));
  EXPECT_THAT(entries, Contains(testing::Field(&LogEntry::Text, testing::HasSubstr("isn't in a board node"))));
}

TEST_F(WendrikTest, TheTracksDecideWhatIsCarriedRefreshedAndDrawn) {
  WendrikPlayer& wanderer = Wanderer();
  EXPECT_EQ(wanderer.GetRefreshAmount(), 3);
  for (ItemTypes type : {TeaPot, TeaPot, GoldStack, Sack, Boot, Sword, Hammer, Crossbow}) Gain(type);
  // Three as a base and two for each teapot: 3 + 2 * 2 = 7.
  EXPECT_EQ(wanderer.GetRefreshAmount(), 7);
  EXPECT_EQ(wanderer.AdditionalDraws(), 1);
  EXPECT_EQ(wanderer.GetItemsForDiscard(), 0);
  EXPECT_EQ(wanderer.CollectorAchievement(), "");

  Entity& broken = Stow(Torch, {Exhausted, Damaged});
  for (int more = 0; more < 4; ++more) Gain(Boot);
  // The satchel holds the boot, sword, hammer and crossbow, the torch and four more boots, nine in
  // all. One sack allows eight, so one has to go. The teapots, the coin and the sack lie on tracks
  // and don't count.
  EXPECT_EQ(wanderer.GetItemsForDiscard(), 1) << "nine items and a sack";
  // With the torch it owns each of the eight kinds of item; at the first check the torch was
  // missing.
  EXPECT_EQ(wanderer.CollectorAchievement(), "collector");
  EXPECT_THAT(wanderer.GetRefreshOptions(), ElementsAre(&broken));
  EXPECT_THAT(wanderer.GetAllDamagedItems(), ElementsAre(&broken));
  const TargetMap discard = wanderer.GetSelectedItemsForDiscard();
  const auto& step = dynamic_cast<EntityListTargetInformation&>(*discard.at(wanderer.entityID).at(0));
  // The targets are the nine in the satchel, without those on the tracks.
  EXPECT_EQ(step.validTargets.size(), 9u);
  EXPECT_EQ(step.minimumToSelect, 1);
  EXPECT_EQ(step.GetKind(), "WendrikDiscardChoice");

  Gain(Sack);
  EXPECT_EQ(Gain(Sack).Parent(), wanderer.bagArea);
  // One sack lay on the track before, so this is the fourth: the track takes three, and the rest
  // go to the satchel.
  EXPECT_EQ(Gain(Sack).Parent(), wanderer.satchel);
}

TEST_F(WendrikTest, AnExhaustedItemLeavesItsTrack) {
  Entity& first = Gain(TeaPot);
  Entity& second = Gain(TeaPot);
  EXPECT_THAT(Run(Make<ExhaustItem>(TeaPot, *match)), Contains("DecreaseRefresh at Wendrik"));
  EXPECT_TRUE(IsExhausted(first));
  // An exhausted item gives no bonus, so it moves from the track to the satchel and the refresh
  // count shrinks. The teapot gained first is the one used.
  EXPECT_THAT(Wanderer().satchel->Children(), ElementsAre(&first));
  EXPECT_THAT(Wanderer().teaArea->Children(), ElementsAre(&second));

  Entity& sword = Gain(Sword);
  Run(Wanderer().BattleCosts());
  EXPECT_TRUE(IsExhausted(sword));
}

TEST_F(WendrikTest, ZonesOfARelationship) {
  const struct {
    int zone, threshold, points;
    bool hostile, allied;
  } cases[] = {{0, 10, 0, true, false},
               {1, 1, 0, false, false},
               {2, 2, 1, false, false},
               {3, 3, 2, false, false},
               {4, 10, 2, false, true}};
  for (const auto& [zone, threshold, points, hostile, allied] : cases) {
    SCOPED_TRACE(zone);
    SetZone(OstrelBryx, zone);
    EXPECT_EQ(Wanderer().GetCurrentRelationshipThreshold(OstrelBryx), threshold);
    EXPECT_EQ(WendrikPlayer::GetVPForZone(zone), points);
    EXPECT_EQ(Wanderer().IsHostileWith(OstrelBryx), hostile);
    EXPECT_EQ(Wanderer().IsAlliedWith(OstrelBryx), allied);
  }
}

TEST_F(WendrikTest, RemovingAWarriorMakesAnEnemyAndACoalitionMakesPeace) {
  WendrikPlayer& wanderer = Wanderer();
  SetZone(OstrelBryx, 3);
  UndoNode& strike = match->CreateNewUndoEntry(wanderer).node;
  EXPECT_THAT(
      Run(Player(OstrelBryx).RemoveThesePieces({&Place(OstrelBryx, Warrior, Node(0))}, wanderer, false, true, &strike)),
      testing::IsSupersetOf({"Log.Relationship.Hostile", "DecreaseRelationshipUI at Wendrik"}));
  EXPECT_TRUE(wanderer.IsHostileWith(OstrelBryx));
  // The undo entry keeps the zone from before the strike, 3, since the hostile zone 0 doesn't tell
  // where the relationship stood.
  EXPECT_EQ(strike.GetAttributeValue(KavonAttributes::RelationshipStatus), 3);

  UndoNode& activation = match->CreateNewUndoEntry(wanderer).node;
  Entity& card = Card(*wanderer.hand, {});
  EXPECT_THAT(RunSteps([&] { return wanderer.FormCoalition(&Player(OstrelBryx), &card, &activation); }),
              Contains("Log.Enter.Coalition"));
  EXPECT_TRUE(wanderer.InCoalitionWith(Player(OstrelBryx)));
  // Joining lifts the hostile zone 0 back to 1, where relationships start.
  EXPECT_EQ(wanderer.GetCurrentRelationshipZone(OstrelBryx), 1);

  // Forming the coalition has hung its own entry below the activation, and the undo needs that
  // child, not the activation. It restores the hostility as well.
  RunSteps([&] { return wanderer.UndoCoalition(dynamic_cast<UndoNode*>(activation.Children().front())); });
  EXPECT_THAT(wanderer.FindAllCoalitionFactions(), IsEmpty());
  EXPECT_TRUE(wanderer.IsHostileWith(OstrelBryx));
}

TEST_F(WendrikTest, WinsWithWhomItHasJoinedAndWhomThatOneHas) {
  SitDown({Wendrik, SecondWendrik, OstrelBryx, SkerraDynasties});
  WendrikPlayer& second = Wanderer(SecondWendrik);
  Wanderer().SetAttribute(KavonAttributes::CoalitionWith, OstrelBryx);
  UndoNode& activation = match->CreateNewUndoEntry(second).node;
  RunSteps([&] { return second.FormCoalition(&Wanderer(), &Card(*second.hand, {}), &activation); });
  // The chain is followed: the second has joined the first, who has joined OstrelBryx, so both
  // count.
  EXPECT_THAT(second.FindAllCoalitionFactions(), ElementsAre(Wendrik, OstrelBryx));
  EXPECT_FALSE(second.CreateGameResultsEntry().didWin);

  // With 30 points OstrelBryx wins, and the second wanderer wins along with it over two steps.
  Player(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 30);
  const GameResultsEntry entry = second.CreateGameResultsEntry();
  EXPECT_TRUE(entry.didWin);
  EXPECT_EQ(entry.score, -1);
  // The entry names the partner it joined directly, not the faction at the end of the chain.
  EXPECT_EQ(entry.coalitionFaction, Wendrik);
  EXPECT_EQ(entry.asSpecific, "");

  // Set to show that a forced loss overrules the win that the coalition would still bring.
  second.SetAttribute(KavonAttributes::ForceLost, true);
  match->matchInitData->diagnosticMode = true;
  second.CreateEntityFor(archetypes::WardenArchetype, *second.activeCardArea);
  GameResultsEntry diagnosis = second.CreateGameResultsEntry();
  EXPECT_FALSE(diagnosis.didWin);
  EXPECT_EQ(diagnosis.asSpecific, "Graddon");
  // No item was gained, so the six slots without a sack are all empty.
  EXPECT_EQ(diagnosis.finalItems["emptySlots"], 6);
}

TEST_F(WendrikTest, AHostileClearingTakesASecondBoot) {
  WendrikPlayer& wanderer = Wanderer();
  const auto reach = [&](int bonus) { return Indices(AsEntities(wanderer.GetNodesToMoveTo(Node(0), bonus), *match)); };
  SetZone(OstrelBryx, 0);
  // The warrior makes clearing 1 costly, whereas the lone sawmill in clearing 3 does not.
  Place(OstrelBryx, Warrior, Node(1));
  PlaceBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(3));
  Gain(Boot);
  Stow(Boot, {Exhausted});
  // One fresh boot reaches the clearings that cost one. Clearing 1 costs two, and the exhausted
  // boot doesn't help; a bonus of 1 makes up for it below.
  EXPECT_THAT(reach(0), ElementsAre(3, 4));
  EXPECT_THAT(reach(1), ElementsAre(1, 3, 4));
  EXPECT_THAT(Indices(AsEntities(wanderer.GetMoveTargetHighlightsOld({}, 0).at(KavonHintStrength::Boot), *match)),
              ElementsAre(1, 1, 3, 4));
  const auto highlights = wanderer.GetMoveTargetHighlights({}, 1);
  // The newer highlights name just the extra items that a clearing needs, hence one boot here and
  // none for clearing 3.
  EXPECT_THAT(highlights.at(Node(1).entityID)->GetAttributeValue(KavonAttributes::ItemList, {}), ElementsAre(Boot));
  EXPECT_THAT(highlights.at(Node(3).entityID)->GetAttributeValue(KavonAttributes::ItemList, {}), IsEmpty());

  // A torch lying in a clearing closes it to moves, whatever the number of boots.
  Item(Torch, Node(4));
  EXPECT_THAT(reach(1), ElementsAre(1, 3)) << "scorched";
}

TEST_F(WendrikTest, WarnsOfOutrageWhereItLeadsAnAllysWarriors) {
  PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(1));
  const auto isWarned = [&] {
    const auto highlights = Wanderer().GetMoveTargetHighlights({}, 0);
    return highlights.at(Node(1).entityID)->GetAttributeValue(KavonAttributes::WillCauseOutrage, false);
  };
  // The pawn alone causes no outrage; the ally recorded in the move information does, as its
  // warriors come along.
  EXPECT_FALSE(isWarned());
  const auto move = std::make_shared<MoveInfo>();
  move->alliedPlayer = Player(OstrelBryx).accountID;
  match->playmat->SetAttribute(KavonAttributes::MoveInformation, move);
  EXPECT_TRUE(isWarned());
}

TEST_F(WendrikTest, WhomItCanStrikeAndAid) {
  Entity& roost = PlaceBuilding(SkerraDynasties, BuildingTypes::Roost, Node(0));
  PlaceBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(0));
  Entity& guard = Place(OstrelBryx, Warrior, Node(0));
  Entity& rebel = Place(FenlowAlliance, Warrior, Node(0));
  // The sawmill is missing because the guard shields it, while the roost has no warrior and can be
  // struck.
  EXPECT_THAT(Wanderer().GetOpponentPiecesForStrike(), ElementsAre(&guard, &roost, &rebel));
  Wanderer().SetAttribute(KavonAttributes::TutorialDisabledActions, std::vector<std::string>{"CannotAttack_2"});
  // The tutorial's ban takes out the rebel for strikes and, below, for battles, but not for aid.
  EXPECT_THAT(Wanderer().GetOpponentPiecesForStrike(), ElementsAre(&guard, &roost));
  EXPECT_THAT(Wanderer().GetTargetsToBattle(), ElementsAre(&roost, &guard));
  // One piece stands for each faction, so OstrelBryx appears with its guard and not also with the
  // sawmill.
  EXPECT_THAT(Wanderer().GetPlayersToAid(), ElementsAre(&roost, &guard, &rebel));

  std::vector<Entity*> cards;
  for (Suits suit : {Suits::Bird, Suits::Mouse, Suits::Fox}) {
    cards.push_back(&Card(*Wanderer().hand, {}));
    cards.back()->SetAttribute(KavonAttributes::Suit, suit);
  }
  // Clearing 0 is fox, so the fox and the bird can be given and the mouse can't.
  EXPECT_THAT(Wanderer().GetCardsForAiding(), ElementsAre(cards[0], cards[2]));
}

TEST_F(WendrikTest, QuestsAndCraftingTakeFreshItemsInAClearingOfTheSuit) {
  WendrikPlayer& wanderer = Wanderer();
  Entity& open = *match->playmat->availableQuests;
  // Clears away the quests dealt at the start, so that the one placed below is the only candidate.
  Deploy(open, static_cast<int>(open.Children().size()), *match->playmat->box);
  Entity& quest = match->playmat->CreateCard(archetypes::SwordPairMouse, open);
  Gain(Sword);
  Stow(Sword, {Exhausted});
  // The quest needs two fresh swords; the exhausted one doesn't count.
  EXPECT_THAT(wanderer.GetAvailableQuestsToComplete(&Node(2)), IsEmpty());
  Gain(Sword);
  EXPECT_THAT(wanderer.GetAvailableQuestsToComplete(&Node(2)), ElementsAre(&quest));
  // Without a node the pawn's own clearing counts, and that is fox while the quest is mouse.
  EXPECT_THAT(wanderer.GetAvailableQuestsToComplete(), IsEmpty());

  Gain(Hammer);
  Stow(Hammer, {Damaged});
  const Entity& card = Card(*wanderer.hand, {Suits::Fox, Suits::Fox});
  // Two fox crafts are needed and one hammer is usable, as the other is damaged. A bonus of 1
  // closes the gap, but not in a clearing of another suit or for a card of mixed suits.
  EXPECT_FALSE(wanderer.CanCardBeCrafted(card));
  EXPECT_TRUE(wanderer.CanCardBeCrafted(card, nullptr, 1));
  EXPECT_FALSE(wanderer.CanCardBeCrafted(card, &Node(2), 1));
  EXPECT_FALSE(wanderer.CanCardBeCrafted(Card(*wanderer.hand, {Suits::Fox, Suits::Mouse}), nullptr, 1));
  // Reports on the latest CanCardBeCrafted() call, so the order of these lines matters. The mixed
  // card failed for its suits; the next one fails just because the supply lacks its item, which
  // turns the answer to true.
  EXPECT_FALSE(wanderer.CanCraftExceptForItem());
  EXPECT_FALSE(wanderer.CanCardBeCrafted(Card(*wanderer.hand, {Suits::Fox}, {Torch}))) << "the supply has no torch";
  EXPECT_TRUE(wanderer.CanCraftExceptForItem());
}

TEST_F(WendrikTest, FightsWithUndamagedSwordsAndItsAlly) {
  Gain(Sword);
  Stow(Sword, {Exhausted});
  Stow(Sword, {Damaged});
  Occupy(OstrelBryx, {0, 0, 0});
  // Two undamaged swords, one of them exhausted. The three warriors of OstrelBryx don't count
  // until it joins the battle as an ally, which makes 2 + 3 = 5.
  EXPECT_EQ(Wanderer().BattleWarriorCount(Node(0), SkerraDynasties), 2);
  Fight(Wendrik, SkerraDynasties, 0, OstrelBryx);
  EXPECT_EQ(Wanderer().BattleWarriorCount(Node(0), SkerraDynasties), 5);
  // The pawn isn't in clearing 1, so its swords count for nothing there.
  EXPECT_EQ(Wanderer().BattleWarriorCount(Node(1), SkerraDynasties), 0);
}

TEST_F(WendrikTest, TwoWanderersMayFightInAClearingAndNotInAForest) {
  SitDown({Wendrik, SecondWendrik, OstrelBryx});
  // Node 0 is a clearing, node 12 a forest.
  for (const auto& [node, targets] : {std::pair(0, 1u), {12, 0u}}) {
    for (Factions wanderer : {Wendrik, SecondWendrik}) Wanderer(wanderer).Wendrik()->MoveTo(Node(node));
    EXPECT_EQ(Wanderer().GetTargetsToBattle().size(), targets) << Node(node).ToString();
  }
}

TEST_F(WendrikTest, ItemsOfOneKindAreDamagedUnasked) {
  Entity& first = Gain(Boot);
  Entity& second = Gain(Boot);
  // With one kind of item there is nothing to choose, so the first is damaged without a question.
  EXPECT_THAT(Hit(Wendrik, 1, OstrelBryx, 0), Contains("Log.Wendrik.item.damage.gen"));
  EXPECT_THAT(Wanderer().GetAllDamagedItems(), ElementsAre(&first));
  // Three hits meet one undamaged boot; the surplus is dropped, and a further hit does nothing.
  Hit(Wendrik, 3, OstrelBryx, 0);
  EXPECT_THAT(Wanderer().GetAllDamagedItems(), ElementsAre(&first, &second));
  EXPECT_THAT(Hit(Wendrik, 1, OstrelBryx, 0), IsEmpty());
  EXPECT_EQ(question, nullptr);
}

TEST_F(WendrikTest, OfTheChosenKindTheItemInTheSatchelIsDamaged) {
  Entity& onTrack = Gain(Sack);
  Entity& spare = Stow(Sack);
  Entity& tea = Gain(TeaPot);
  Hit(Wendrik, 2, OstrelBryx, 0);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.WendrikActions.WendrikDamageActionSelections");
  EXPECT_THAT(ChooseAll({&onTrack, &tea}), Contains("DecreaseRefresh at Wendrik"));
  // The choice names a kind and not an item: the sack on the track was picked, but the spare takes
  // the damage and the track keeps its bonus. The teapot has no spare, so it leaves its track and
  // the refresh count shrinks.
  EXPECT_THAT(Wanderer().GetAllDamagedItems(), ElementsAre(&spare, &tea));
  EXPECT_THAT(Wanderer().bagArea->Children(), ElementsAre(&onTrack));
}

TEST_F(WendrikTest, AnAllyThatBearsMostOfTheHitsTurnsHostile) {
  SetZone(OstrelBryx, 4);
  Fight(Wendrik, SkerraDynasties, 0, OstrelBryx);
  std::vector<Entity*> allies;
  for (int placed = 0; placed < 3; ++placed) allies.push_back(&Place(OstrelBryx, Warrior, Node(0)));
  Entity& boot = Gain(Boot);
  Entity& torch = Gain(Torch);

  Hit(Wendrik, 2, SkerraDynasties, 0);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.WendrikActions.WendrikDamageActionSelectionsWithAllies");
  ChooseAll({allies[0], &boot});
  // One ally and one item share the two hits. Half isn't most, so the alliance holds.
  EXPECT_TRUE(Wanderer().IsAlliedWith(OstrelBryx));
  Hit(Wendrik, 3, SkerraDynasties, 0);
  ChooseAll({allies[1], allies[2], &torch});
  // Two of three hits fall on the ally, more than on the wanderer's own items, and the alliance
  // turns to hostility.
  EXPECT_TRUE(Wanderer().IsHostileWith(OstrelBryx));
  EXPECT_THAT(Node(0).Children(), ElementsAre(Wanderer().Wendrik()));
}

TEST_F(WendrikTest, ThreeItemsAreDamagedUnlessItHasJoinedWhoeverClearsTheClearing) {
  for (int gained = 0; gained < 4; ++gained) Gain(Boot);
  Wanderer().SetAttribute(KavonAttributes::CoalitionWith, OstrelBryx);
  // The order matters, since damage stays from one round to the next: the two sources that spare
  // the items, the partner and the wanderer itself, come first.
  for (const auto& [source, damaged] : {std::pair{OstrelBryx, 0u}, {Wendrik, 0u}, {FenlowAlliance, 3u}}) {
    // Set anew in each round, for DamageThreeItems() clears the mark even when it damages nothing.
    Wanderer().SetAttribute(KavonAttributes::DamageThreeItems, true);
    RunSteps([&] { return Wanderer().DamageThreeItems(&Player(source), true); });
    EXPECT_EQ(Wanderer().GetAllDamagedItems().size(), damaged);
    EXPECT_EQ(Wanderer().GetAttributeValue(KavonAttributes::DamageThreeItems), false);
  }

  SitDown({Wendrik, SecondWendrik, OstrelBryx});
  for (int gained = 0; gained < 4; ++gained) Gain(Boot);
  // Now the coalition is recorded with the source and not with the one who would be hit; it has to
  // protect in that direction too.
  Wanderer(SecondWendrik).SetAttribute(KavonAttributes::CoalitionWith, Wendrik);
  Wanderer().SetAttribute(KavonAttributes::DamageThreeItems, true);
  RunSteps([&] { return Wanderer().DamageThreeItems(&Wanderer(SecondWendrik), true); });
  EXPECT_THAT(Wanderer().GetAllDamagedItems(), IsEmpty()) << "The other one has joined this one";
}

}  // namespace
}  // namespace game
