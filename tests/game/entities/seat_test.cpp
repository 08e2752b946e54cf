/*
 * Plays out the rules that seats share: saving at turn steps, movement, battle, losses, crafting
 * and winning. The fixture seats a TestSeat for the released factions and fixes the suits of the
 * clearings, so the tests can refer to clearings by number. Most tests begin a match, place
 * pieces, and then ask a seat what it may do. Where rule matters, warriors are placed through
 * Occupy, which also works out who rules. Actions returned by a seat take effect only when passed
 * to Run.
 */
#include "game/entities/seat_test.h"

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/save_data.h"
#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_answers.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/content/archetype_ids.h"
#include "game/entities/craft_cost.h"
#include "game/entities/partners.h"
#include "game/entities/seats.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"

namespace game {

using enum Factions;
using PieceTypes::Building;
using PieceTypes::Warrior;

// Returns no action unless the test has marked the seat as insurgent. Otherwise it notes who
// caused the outrage, where, and whether it was resumed, and returns an action that does nothing,
// so tests can compare the notes alone.
ActionPtr TestSeat::Outrage(KavonPlayerEntity& cause, KavonBoardNode& clearing, bool isResume) {
  if (!isInsurgent) return nullptr;
  reactions.push_back(fmt::format("outraged by {} in {}{}", EnumUtil::ToString(cause.faction), clearing.Index(),
                                  isResume ? " again" : ""));
  return Make<NoopAction>(match);
}

// The registration must precede Begin, since it decides which class the seats of a match get. The
// tests rely on it to reach the reactions, craftingPieces and isInsurgent of a seat.
SeatTest::SeatTest() {
  for (Factions faction : FactionUtils::ReleasedFactions) Seats::Add<TestSeat>("TestSeat", {faction});
}

std::shared_ptr<KavonMatchInitData> SeatTest::Settings(const std::vector<Factions>& factions) {
  auto settings = KavonMatchTest::Settings(factions);
  // With random suits, the tests of crafting and dominance would break, as they count on clearings
  // 0, 5 and 10 being of foxes and 2 of mice.
  settings->options["RandomSuits"] = "false";
  return settings;
}

// Warriors are added to those already standing there, and an index given twice places two. Rule is
// assigned once, after the last of them, so a call may also change who rules a clearing that
// others occupied before.
void SeatTest::Occupy(Factions faction, const std::vector<int>& clearings) {
  for (int index : clearings) Place(faction, Warrior, Node(index));
  Run(Make<AssignNodeRulingFactions>(*match));
}

// The cost and the items are set before the card reaches its parent. The card has no archetype id
// unless the test sets one, which matters where cards are compared.
KavonEntity& SeatTest::Card(Entity& parent, std::vector<Suits> cost, std::vector<ItemTypes> items) {
  KavonEntity& card = Create<KavonEntity>(*match, "Card");
  card.SetAttribute(KavonAttributes::CraftCost, std::move(cost));
  card.SetAttribute(KavonAttributes::ItemList, std::move(items));
  card.MoveTo(parent);
  return card;
}

namespace {

// ---- The turn

TEST_F(SeatTest, SavesTheGameWhereTheTurnHasCome) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->kavonPlayers[1]->isHuman = false;
  Begin(settings);
  KavonPlayerEntity& person = Player(OstrelBryx);
  KavonPlayerEntity& computer = Player(SkerraDynasties);
  match->SaveInitialState(person.accountID, match->WholeState()->GetState(), {{person.accountID, "Ann", true}});
  std::vector<AccountID> saved;
  // Replaces the writer with one that notes whose turn each save records, so the size of the list
  // counts the saves.
  match->host.writeSaveData = [&](const SaveData& record, bool) { saved.push_back(record.activePlayer); };

  EXPECT_EQ(person.CurrentTurnLocation(), 0);
  Run(person.SetCurrentTurnLocation(25));
  // A transition applies only from the place it names. The seat stands at 25 and not at 20, so it
  // neither moves nor saves, and the list still has one entry.
  Run(person.TransitionCurrentTurnLocation(20, 30));
  EXPECT_EQ(person.CurrentTurnLocation(), 25);
  EXPECT_THAT(saved, ElementsAre(person.accountID));
  Run(person.TransitionCurrentTurnLocation(25, 30));
  EXPECT_EQ(person.CurrentTurnLocation(), 30);
  EXPECT_EQ(saved.size(), 2u);

  Run(computer.SetCurrentTurnLocation(5));
  EXPECT_EQ(saved.size(), 2u) << "The computer's turn isn't saved";
  // A forced save goes through even for the computer, whose own step to 5 above left the count at
  // 2.
  computer.SaveGame({.nextPlayer = person.accountID, .force = true});
  EXPECT_EQ(saved.size(), 3u);

  match->playmat->SetAttribute(KavonAttributes::Winner, computer.accountID);
  // With a winner set, the seat reports this value in place of the 30 it had reached, although no
  // step was taken.
  EXPECT_EQ(person.CurrentTurnLocation(), 99999);
}

// ---- Movement

TEST_F(SeatTest, RiverboatsJoinTheBanks) {
  Begin({OstrelBryx, EbblingCompany});
  EXPECT_THAT(Indices(Player(OstrelBryx).GetConnectedNeighborsFrom(Node(1))), ElementsAre(0, 2, 12));
  Player(OstrelBryx).SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Riverboats});
  // The boats add clearing 3 after the ordinary neighbors. With the river as a path, 3 comes in
  // its usual place before 12, and the boats add nothing more.
  EXPECT_THAT(Indices(Player(OstrelBryx).GetConnectedNeighborsFrom(Node(1))), ElementsAre(0, 2, 12, 3));

  // Where the river is a path already, no neighbor is listed twice.
  auto settings = Settings({OstrelBryx, EbblingCompany});
  settings->options["UseRiverPathways"] = "True";
  Begin(settings);
  Player(OstrelBryx).SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Riverboats});
  EXPECT_THAT(Indices(Player(OstrelBryx).GetConnectedNeighborsFrom(Node(1))), ElementsAre(0, 2, 3, 12));
}

// In one challenge, warriors stand in a forest.
TEST_F(SeatTest, AForestIsNoClearingToRule) {
  Begin({OstrelBryx, SkerraDynasties});
  Occupy(OstrelBryx, {1, 12});
  Occupy(SkerraDynasties, {1, 0, 2});
  // Clearing 1 is shared with the other faction, which rules it, and node 12 is held alone but
  // doesn't count. So the number is 0, although warriors may still leave node 12.
  EXPECT_EQ(Player(OstrelBryx).NumRuledClearings(), 0);
  for (const Entity* piece : Player(OstrelBryx).GetNodeToMoveFromWarriors()) EXPECT_EQ(piece->Parent(), &Node(12));
}

TEST_F(SeatTest, MovesWhereItRulesOneEndOfThePath) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  const auto destinations = [&](int from) {
    return Indices(AsEntities(Player(OstrelBryx).GetNodesToMoveTo(Node(from), 0), *match));
  };
  // Lists one index for each warrior offered, so repeated numbers show how many may leave a
  // clearing.
  const auto movable = [&] {
    std::vector<int> nodes;
    for (Entity* piece : Player(OstrelBryx).GetNodeToMoveFromWarriors()) {
      nodes.push_back(dynamic_cast<KavonBoardNode&>(*piece->Parent()).Index());
    }
    return nodes;
  };

  Begin(settings);
  Occupy(OstrelBryx, {1, 10, 10, 10});
  Occupy(SkerraDynasties, {1, 0, 2, 10});
  Place(OstrelBryx, Building, Node(10));
  // Three warriors stand in 10 and each is listed, but the building isn't. The lone warrior in 1
  // is stuck, even though its own faction stands in 12 nearby.
  EXPECT_THAT(movable(), ElementsAre(10, 10, 10)) << "Clearing 1 and those around it belong to another";
  EXPECT_THAT(destinations(1), IsEmpty());
  EXPECT_THAT(destinations(10), ElementsAre(9, 11)) << "Nobody moves into the forest";

  // Two warriors against one take over clearing 2. That is enough to free the warrior in 1, but
  // only towards 2, as 0 still belongs to the other faction.
  Occupy(OstrelBryx, {2, 2});
  EXPECT_THAT(movable(), ElementsAre(1, 2, 2, 10, 10, 10));
  EXPECT_THAT(destinations(1), ElementsAre(2));
  Create<KavonItem>(*match, ItemTypes::Torch).MoveTo(Node(2));
  EXPECT_THAT(destinations(1), IsEmpty()) << "A scorched clearing is closed";

  // It is the current player whose pieces are offered.
  match->activeAccountID = Player(SkerraDynasties).accountID;
  // The question still goes to the seat of OstrelBryx, but the answer follows the active account.
  // The other faction's warrior in 10 is missing, since neither 10 nor the clearings next to it
  // are ruled by its side.
  EXPECT_THAT(movable(), ElementsAre(0, 1, 2));

  // With free moves, rule no longer matters: the warrior that was stuck in 1 may now go to 0 and
  // 2. Node 12 stays closed.
  settings->scenarioRules.freeMoves = true;
  Begin(settings);
  Occupy(OstrelBryx, {1});
  Occupy(SkerraDynasties, {1, 0, 2});
  EXPECT_THAT(movable(), ElementsAre(1));
  EXPECT_THAT(destinations(1), ElementsAre(0, 2));
}

TEST_F(SeatTest, WarnsOfSympathyWhereItMayMove) {
  Begin({OstrelBryx, FenlowAlliance});
  PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(1));
  PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(3));
  PlaceToken(FenlowAlliance, TokenTypes::Wood, Node(0));
  const std::vector nodes = {&Node(0), &Node(1), &Node(3)};

  // The highlights come in the order of the nodes passed in. The wood in clearing 0 belongs to the
  // same faction as the sympathy but causes no outrage.
  std::vector<bool> causesOutrage;
  for (const auto& [id, attributes] : Player(OstrelBryx).GetMoveTargetHighlights(nodes, 0)) {
    causesOutrage.push_back(attributes->GetAttributeValue(KavonAttributes::WillCauseOutrage, false));
  }
  EXPECT_THAT(causesOutrage, ElementsAre(false, true, true));
  // The older form groups nodes by strength instead of describing each one, so clearing 0 doesn't
  // appear at all.
  const HintTargetMap expected = {{TargetStrength::Super, {Node(1).entityID, Node(3).entityID}}};  // both of rabbits
  EXPECT_EQ(Player(OstrelBryx).GetMoveTargetHighlightsOld(nodes, 0), expected);
}

// ---- Battle

TEST_F(SeatTest, AttacksOnePieceOfEachEnemy) {
  Begin({OstrelBryx, SkerraDynasties, FenlowAlliance, EbblingCompany});
  KavonPlayerEntity& attacker = Player(OstrelBryx);
  PlaceBuilding(Invalid, BuildingTypes::Ruin, Node(5));
  PlaceBuilding(SkerraDynasties, BuildingTypes::Roost, Node(5));
  KavonEntity& base = PlaceBuilding(FenlowAlliance, BuildingTypes::Base, Node(5));
  PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(5));
  KavonEntity& warrior = Place(SkerraDynasties, Warrior, Node(5));
  Place(SkerraDynasties, Warrior, Node(5));
  KavonEntity& hired = Place(EbblingCompany, Warrior, Node(5));
  // Each enemy offers one piece, in the order of the seats. A warrior goes before a roost and a
  // base before a sympathy token, whatever was placed first, and the ruin belongs to nobody.
  EXPECT_THAT(attacker.GetBattleTargetsInClearing(Node(5)), ElementsAre(&warrior, &base, &hired));
  // Without a given clearing, only places where the attacker has someone to fight with are
  // searched. Naming the clearing skips that condition.
  EXPECT_THAT(attacker.GetTargetsToBattle(), IsEmpty()) << "Nobody there to fight";
  EXPECT_THAT(attacker.GetTargetsToBattle({&Node(5)}), ElementsAre(&warrior, &base, &hired));

  // Mercenaries fight anybody but their own faction.
  attacker.SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Mercenaries});
  EXPECT_EQ(attacker.BattleWarriorCount(Node(5), SkerraDynasties), 1);
  EXPECT_EQ(attacker.BattleWarriorCount(Node(5), EbblingCompany), 0);
  EXPECT_THAT(attacker.GetTargetsToBattle(), ElementsAre(&warrior, &base));
  Place(OstrelBryx, Warrior, Node(5));
  // Invalid as the opponent excludes nobody, so the count is one warrior of its own and one hired.
  // With its own warrior present, the attacker may also turn on the faction it hired from.
  EXPECT_EQ(attacker.BattleWarriorCount(Node(5), Invalid), 2);
  EXPECT_THAT(attacker.GetTargetsToBattle(), ElementsAre(&warrior, &base, &hired));

  // A lesson may forbid attacks on some factions.
  attacker.SetAttribute(KavonAttributes::TutorialDisabledActions,
                        {"CannotAttack_7", "CannotAttack_", "CannotAttack_x"});
  EXPECT_THAT(attacker.GetTargetsToBattle(), ElementsAre(&warrior, &base));
}

TEST_F(SeatTest, HiredWarriorsTakeHitsUnlessTheirOwnDefend) {
  Begin({OstrelBryx, SkerraDynasties, EbblingCompany});
  KavonPlayerEntity& hirer = Player(OstrelBryx);
  EXPECT_FALSE(hirer.ShouldRemoveMercenaryWarriors());
  hirer.SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Mercenaries});
  // Outside of a battle, having bought the service is enough. In a battle it depends on the
  // defender: yes against SkerraDynasties, no when the hired faction itself defends.
  EXPECT_TRUE(hirer.ShouldRemoveMercenaryWarriors());
  for (const auto& [defender, expected] : {std::pair(SkerraDynasties, true), std::pair(EbblingCompany, false)}) {
    auto battle = Make<CombatInfo>();
    battle->defender = Player(defender).accountID;
    Run(match->SetCombatDetails(battle, false));
    EXPECT_EQ(hirer.ShouldRemoveMercenaryWarriors(), expected);
  }
}

// ---- Losses

TEST_F(SeatTest, LosesPiecesInBattle) {
  RulesTest::Begin({OstrelBryx, SkerraDynasties});
  KavonPlayerEntity& loser = Player(SkerraDynasties);
  const std::vector<Entity*> pieces = {&PlaceBuilding(SkerraDynasties, BuildingTypes::Workshop, Node(4)),
                                       &PlaceBuilding(SkerraDynasties, BuildingTypes::Workshop, Node(4)),
                                       &Place(SkerraDynasties, Warrior, Node(4))};
  // Run returns the lines told while the action runs, which shows how the removal is wrapped: the
  // damage block opens first, the casualties are logged next, and a general event closes it.
  const auto told = Run(loser.RemoveThesePieces(pieces, Player(OstrelBryx), true, false, nullptr));
  EXPECT_THAT(pieces[0]->Parent(), loser.buildingsArea);
  EXPECT_THAT(pieces[2]->Parent(), loser.warriorArea);
  // Checked first and fatally, because the lines below index the start and step back three from
  // the end.
  ASSERT_GE(told.size(), 5u);
  EXPECT_EQ(told[0], "BattleDamage {");
  EXPECT_EQ(told[1], "Log.Casualties");
  EXPECT_THAT(std::vector(told.end() - 3, told.end()), ElementsAre("GeneralEvent {", "}", "}"));

  // Outside of a battle, there is nothing but the removal itself.
  const auto quiet = Run(
      loser.RemoveThesePieces({&Place(SkerraDynasties, Warrior, Node(4))}, Player(OstrelBryx), false, false, nullptr));
  EXPECT_THAT(quiet, ElementsAre("Warrior to WarriorArea", "DecreaseWarrior at SkerraDynasties"));
}

TEST_F(SeatTest, LosesWhatAPickerFound) {
  RulesTest::Begin({OstrelBryx, SkerraDynasties});
  const std::vector<Entity*> pieces = {&Place(SkerraDynasties, Warrior, Node(4)),
                                       &Place(SkerraDynasties, Warrior, Node(4))};
  using Pieces = std::vector<Entity*>;
  // This overload is given no pieces and takes them from the picker it is targeted with. The
  // picker offers a single choice, which is the whole group of two, so both leave at once.
  Run(Targeting(Player(SkerraDynasties).RemoveThesePieces(Player(OstrelBryx)),
                Make<StaticTargetPicker<Pieces>>(std::vector<Pieces>{pieces}, *match)));
  EXPECT_THAT(Node(4).Children(), IsEmpty());
}

TEST_F(SeatTest, OwesOutrageWhereThereAreInsurgents) {
  Begin({OstrelBryx, FenlowAlliance});
  // The check is wrapped in an action, so CheckOutrage is called only when that action runs.
  // Taking the reactions out with std::exchange leaves the list empty, so each check reports just
  // its own.
  const auto check = [&](bool isResume) {
    Run(AsAction([&, isResume] { return Player(OstrelBryx).CheckOutrage(isResume); }, *match));
    return std::exchange(Seat(FenlowAlliance).reactions, {});
  };
  const auto owe = [&](const Entity& place) {
    Player(OstrelBryx).SetAttribute(KavonAttributes::OutrageLocation, place.entityID);
  };
  owe(Node(4));
  EXPECT_THAT(check(false), IsEmpty());
  // The location owed has been set since before, so the only thing that differs from the empty
  // check above is that an insurgent now exists.
  Seat(FenlowAlliance).isInsurgent = true;
  EXPECT_THAT(check(false), ElementsAre("outraged by OstrelBryx in 4"));
  EXPECT_THAT(check(true), ElementsAre("outraged by OstrelBryx in 4 again"));
  owe(Place(OstrelBryx, Warrior, Node(4)));
  EXPECT_THAT(check(false), IsEmpty()) << "That is no clearing";
  // A default id means that no outrage is owed, which must be accepted quietly even with an
  // insurgent in play.
  Player(OstrelBryx).SetAttribute(KavonAttributes::OutrageLocation, EntityID());
  EXPECT_THAT(check(false), IsEmpty());
}

// ---- Crafting

TEST_F(SeatTest, PaysForACardWithPiecesOfItsSuits) {
  using enum Suits;
  Begin({OstrelBryx});
  const std::vector<Entity*> pieces = {&Place(OstrelBryx, Building, Node(0)), &Place(OstrelBryx, Building, Node(2)),
                                       &Place(OstrelBryx, Building, Node(5))};  // fox, mouse, fox
  struct Case {
    std::vector<Suits> cost;
    // Nothing here means that the cost can't be paid. Otherwise these are the clearings of the
    // pieces used, in the order they were assigned.
    std::optional<std::vector<int>> clearings;
  };
  // Suits are served in the order of the cost, each by the first free piece that fits, and birds
  // come last. For bird, mouse, fox, the mouse takes 2, the fox takes 0, and the bird is left with
  // 5. Four birds fail because there are only three pieces, and a rabbit fails because none stands
  // in such a clearing.
  const Case cases[] = {
      {{Fox, Mouse}, {{0, 2}}},
      {{Mouse, Fox}, {{2, 0}}},
      {{Fox, Fox}, {{0, 5}}},
      {{Fox, Fox, Fox}, {}},
      {{Rabbit}, {}},
      {{Bird, Bird}, {{0, 2}}},
      {{Bird, Mouse, Fox}, {{2, 0, 5}}},  // a bird takes what the others leave
      {{Bird, Bird, Bird, Bird}, {}},
  };
  for (const Case& row : cases) {
    std::optional<std::vector<int>> clearings;
    if (const auto used = PiecesToCraftWith(row.cost, pieces)) {
      clearings.emplace();
      for (const Entity* piece : *used) clearings->push_back(dynamic_cast<KavonBoardNode&>(*piece->Parent()).Index());
    }
    EXPECT_EQ(clearings, row.clearings);
  }
}

TEST_F(SeatTest, KnowsWhichCardsItCanCraft) {
  using enum Suits;
  Begin({OstrelBryx, SkerraDynasties});
  TestSeat& player = Seat(OstrelBryx);
  KavonEntity& workshop = PlaceBuilding(OstrelBryx, BuildingTypes::Workshop, Node(0));
  // The test decides which pieces the seat crafts with. This one stands in a fox clearing, so it
  // pays for a single fox and nothing else.
  player.craftingPieces = {&workshop};
  KavonEntity& hammer = Card(*player.hand, {Fox}, {ItemTypes::Hammer});
  EXPECT_TRUE(player.CanCardBeCrafted(hammer));
  // This is true only when a card fails for want of its item alone. Here the hammer can be had, so
  // there is no such card.
  EXPECT_FALSE(player.CanCraftExceptForItem());
  EXPECT_FALSE(player.CanCardBeCrafted(Card(*player.deck, {}))) << "A card without a cost isn't for crafting";
  EXPECT_FALSE(player.CanCardBeCrafted(Card(*player.deck, {Mouse})));

  // The supply has a single hammer.
  for (Entity* item : std::vector(match->playmat->itemArea->Children())) {
    if (ItemType(*item) == ItemTypes::Hammer) item->MoveTo(match->playmat->box);
  }
  EXPECT_FALSE(player.CanCardBeCrafted(hammer));
  // The cost could still be paid and only the item is gone, so the two answers have swapped.
  EXPECT_TRUE(player.CanCraftExceptForItem());

  // A player can't craft a persistent card that they have already.
  KavonEntity& card = Card(*player.deck, {Fox});
  Card(*player.persistentArea, {});
  EXPECT_TRUE(player.CanCardBeCrafted(card)) << "Neither says what it is";
  // The id must be present on both sides and equal to block the card. Set on the new card alone,
  // it changes nothing; the second persistent card with the same id does.
  card.SetAttribute(KavonAttributes::ArchID, archetypes::HitWardBird);
  EXPECT_TRUE(player.CanCardBeCrafted(card));
  Card(*player.persistentArea, {}).SetAttribute(KavonAttributes::ArchID, archetypes::HitWardBird);
  EXPECT_FALSE(player.CanCardBeCrafted(card));

  // With the only workshop exhausted, the fox can't be paid for either, so the missing hammer is
  // no longer the sole obstacle.
  workshop.SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
  EXPECT_FALSE(player.CanCraftExceptForItem());
  EXPECT_THAT(player.GetUnexhaustedCraftLocations(), IsEmpty());
}

// ---- Winning

TEST_F(SeatTest, WinsByDominance) {
  using enum CardTrait;
  Begin({OstrelBryx, SkerraDynasties});
  KavonPlayerEntity& player = Player(OstrelBryx);
  KavonEntity& card = Card(*player.persistentArea, {});
  card.SetAttribute(KavonAttributes::Suit, Suits::Fox);
  // Two clearings of the suit aren't enough for the card; clearing 10, the third, completes it.
  Occupy(OstrelBryx, {0, 5});  // both of foxes
  card.SetAttribute(KavonAttributes::CardTraits, {DominanceCard, SuitDominance});
  EXPECT_FALSE(player.WinsBecauseOfDominance());
  Occupy(OstrelBryx, {10});
  EXPECT_TRUE(player.WinsBecauseOfDominance());

  card.SetAttribute(KavonAttributes::CardTraits, {DominanceCard, CornerDominance});
  // The earlier clearings stay occupied, so each step adds to them. Clearing 11 brings the
  // opposite corner, and the total is five: 0, 5, 10, 2 and 11.
  Occupy(OstrelBryx, {2});
  EXPECT_FALSE(player.WinsBecauseOfDominance()) << "Those corners are neighbours";
  Occupy(OstrelBryx, {11});
  EXPECT_TRUE(player.WinsBecauseOfDominance());
  EXPECT_EQ(player.NumRuledClearings(), 5);
  // Rule hasn't changed, but without the DominanceCard trait the card no longer counts, whatever
  // other dominance trait it has.
  card.SetAttribute(KavonAttributes::CardTraits, {CornerDominance});
  EXPECT_FALSE(player.WinsBecauseOfDominance());
}

TEST_F(SeatTest, KnowsWithWhomItWins) {
  auto settings = Settings({OstrelBryx, Wendrik, ElectricSkerra, AutomatedAlliance});
  Begin(settings);
  // Set on one seat only, yet the coalition holds when asked from either side, and it also makes
  // the partners spare each other.
  Player(Wendrik).SetAttribute(KavonAttributes::CoalitionWith, OstrelBryx);
  EXPECT_TRUE(Player(OstrelBryx).InCoalitionWith(Player(Wendrik)));
  EXPECT_TRUE(Player(Wendrik).InCoalitionWith(Player(OstrelBryx)));
  EXPECT_FALSE(Player(Wendrik).InCoalitionWith(Player(ElectricSkerra)));
  EXPECT_FALSE(Player(ElectricSkerra).InCooperativeWith(Player(AutomatedAlliance)));
  EXPECT_TRUE(Spares(Player(OstrelBryx), Wendrik));
  EXPECT_FALSE(Spares(Player(ElectricSkerra), AutomatedAlliance));
  // The running match follows its settings, so no new Begin is needed. People now cooperate with
  // people and automated seats with automated ones, but not across. A seat never counts as its own
  // partner.
  settings->SetCooperativeMode(true);
  EXPECT_TRUE(Player(ElectricSkerra).InCooperativeWith(Player(AutomatedAlliance)));
  EXPECT_TRUE(Player(OstrelBryx).InCooperativeWith(Player(Wendrik)));
  EXPECT_FALSE(Player(OstrelBryx).InCooperativeWith(Player(ElectricSkerra)));
  EXPECT_TRUE(Spares(Player(ElectricSkerra), AutomatedAlliance));
  EXPECT_FALSE(Spares(Player(ElectricSkerra), ElectricSkerra));
  EXPECT_FALSE(Spares(Player(ElectricSkerra), FenlowAlliance)) << "nobody plays it";
}

TEST_F(SeatTest, OfATeamWhoHasEnoughPointsGivesWayOnceNoOpponentIsLeft) {
  auto settings = Settings({OstrelBryx, VessaCult, ElectricSkerra});
  settings->SetCooperativeMode(true);
  Begin(settings);
  Player(VessaCult).SetAttribute(KavonAttributes::VictoryPoints, 30);
  // This warrior is the last opposing piece on the map. While it stands, the partner is spared
  // despite having 30 points.
  KavonEntity& last = Place(ElectricSkerra, PieceTypes::Warrior, Node(0));
  EXPECT_TRUE(Spares(Player(OstrelBryx), VessaCult));
  last.MoveTo(match->playmat->box);
  EXPECT_FALSE(Spares(Player(OstrelBryx), VessaCult));
  // Being spared ends one way only: the seat with enough points still spares the one without. When
  // both have 30, neither has to give way.
  EXPECT_TRUE(Spares(Player(VessaCult), OstrelBryx));
  Player(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 30);
  EXPECT_TRUE(Spares(Player(OstrelBryx), VessaCult));
}

TEST_F(SeatTest, NeedsTheScoreOfItsSettings) {
  auto settings = Settings({OstrelBryx});
  // The score of the seat comes first, then that of the match, then 30. Zero and negative values
  // count as not set, so 0 and 20 give 20, while -1 and -1 fall through to 30.
  for (const auto& [ofSeat, ofMatch, expected] :
       {std::tuple(0, 0, 30), std::tuple(0, 20, 20), std::tuple(12, 20, 12), std::tuple(-1, -1, 30)}) {
    settings->kavonPlayers[0]->scoreToWin = ofSeat;
    settings->scoreToWin = ofMatch;
    Begin(settings);
    EXPECT_EQ(Player(OstrelBryx).MyScoreToWin(), expected);
  }
}

}  // namespace
}  // namespace game
