/*
 * Starts scenarios by name and checks what their rules do to cards, points, presents, fish and the
 * winner. The fixture turns the later seats into computers if asked, begins the match and then
 * drops the scenario action, which has done its work by then. The tests arrange the board directly
 * through attributes and placed pieces, and let the match notice it by jumping to a turn or asking
 * again. Several reload the match on the way, so what a scenario has set up must outlast saving
 * and must not happen twice. Steps that belong to a move or its undoing can also be run by hand,
 * with a move made up for them.
 */
#include "game/scenarios/campaigns.h"

#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/played_match_test.h"
#include "game/rules/gain_vp.h"
#include "game/rules/move_pieces.h"
#include "game/scenarios/delivery_challenge.h"
#include "game/scenarios/goals.h"
#include "game/scenarios/gone_fishing_challenge.h"
#include "game/scenarios/win_condition.h"

namespace game {
namespace {

using enum Factions;

class Campaign : public PlayedMatchTest {
 protected:
  // The first seats are persons.
  void Start(const char* name, const std::vector<Factions>& factions, std::size_t persons = 4,
             ScenarioRules rules = {}) {
    const auto settings = Settings(factions);
    settings->scenarioName = name;
    settings->scenarioRules = std::move(rules);
    // Seats from index persons on become computers: four factions with persons = 1 leave seat 0 to
    // a person and give 1, 2 and 3 to computers. With up to four factions the default changes
    // none.
    for (std::size_t seat = persons; seat < factions.size(); ++seat) settings->kavonPlayers[seat]->isHuman = false;
    computerPlaysOn = false;
    PlayedMatchTest::Start(settings);
    match->scenarioAction = nullptr;  // it has run; a jump would add its reactions once more
  }
  void Do(std::function<Steps<ActionPtr>()> steps) {
    match->Run("Test", WithContext(AsAction(std::move(steps), *match), *match->playmat));
  }
  void SetPoints(Factions faction, int points) { Player(faction).SetAttribute(KavonAttributes::VictoryPoints, points); }
  int Presents(int index) { return Node(index).GetAttributeValue(KavonAttributes::DeliveryChallengePresents, 0); }
  // Builds a move that is never run: no piece leaves its place, and only the two ends of the way
  // are filled in for the scenario steps to read.
  std::shared_ptr<MovePieces> MoveMade(int from, int to) {
    const auto move = Make<MovePieces>(Node(from), *match);
    move->successfulMoveInfo.nodeToMoveFrom = Node(from).entityID;
    move->successfulMoveInfo.nodeToMoveTo = Node(to).entityID;
    return move;
  }
  std::vector<ArchetypeID> Crafted(std::initializer_list<Factions> factions) {
    std::vector<ArchetypeID> cards;
    for (Factions faction : factions) {
      for (const Entity* card : Player(faction).persistentArea->Children()) cards.push_back(ArchID(*card));
    }
    return cards;
  }
};

TEST_F(Campaign, ComputersGetTheirCardsOnceAndWhileThereAreAny) {
  using namespace archetypes;
  Start("Campaign09", {OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult}, 1);
  // Had the reload dealt the cards again, more than the three expected below would lie there.
  Reload();
  EXPECT_THAT(Crafted({OstrelBryx}), IsEmpty());
  EXPECT_THAT(Crafted({SkerraDynasties, FenlowAlliance, VessaCult}),
              testing::UnorderedElementsAre(PricedHitBird, DawnBattleRabbit, CounterHitBird));

  Start("Campaign22", {OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult}, 1);
  // Here the cards run out: the first two computers have one each, and the third goes without.
  EXPECT_THAT(Crafted({SkerraDynasties, FenlowAlliance}), ElementsAre(PricedHitBird, PricedHitBird));
  EXPECT_THAT(Crafted({VessaCult}), IsEmpty());
}

TEST_F(Campaign, EachPersonHoldsADominanceCardOfTheirOwn) {
  using namespace archetypes;
  Start("Campaign12", {OstrelBryx, SkerraDynasties, FenlowAlliance});
  Reload();
  for (KavonPlayerEntity* person : match->players) {
    EXPECT_EQ(person->hand->Children().size(), 4u);
    // The dominance card is one of the four in the hand and lies at its front.
    EXPECT_THAT(ArchID(*person->hand->Children().front()),
                testing::AnyOf(DominanceFox, DominanceBird, DominanceMouse, DominanceRabbit));
  }
}

TEST_F(Campaign, TheInsurgentsGetTheirBaseThoughTheSetUpWasLeft) {
  Start("Campaign40", {OstrelBryx, FenlowAlliance});
  // One reload falls into the set-up and one comes after it. The base must neither get lost in the
  // first nor be built again after the second, hence exactly one at the end.
  Reload();
  FinishSetup();
  Reload();
  EXPECT_EQ(Player(FenlowAlliance).GetActiveBuildings(BuildingTypes::Base).size(), 1u);
}

TEST_F(Campaign, PointsWinNothingWhileTheKeepStandsAndALoserKeepsNone) {
  Start("Campaign26", {SkerraDynasties, OstrelBryx});
  FinishSetup();
  Reload();
  SetPoints(SkerraDynasties, 30);
  const auto hasWon = [&] { return match->GetWinConditions(Player(SkerraDynasties))->DidWin(Player(SkerraDynasties)); };
  EXPECT_FALSE(hasWon());
  // The points stay at 30; taking the keep off the board is the only change, and it turns the
  // answer. With 29 points the missing keep is no help.
  match->GetPlayerOfType<OstrelBryxPlayer>()->Keep()->MoveTo(*match->playmat->box);
  EXPECT_TRUE(hasWon());
  SetPoints(SkerraDynasties, 29);
  EXPECT_FALSE(hasWon());

  // The other seat is named winner by hand, and the match is played to its end, where the 29
  // points of the loser have to be gone.
  match->playmat->SetAttribute(KavonAttributes::Winner, Player(OstrelBryx).accountID);
  AskAgain();
  PlayUntil([&] { return IsOver(); });
  EXPECT_EQ(Points(SkerraDynasties), 0);
}

TEST_F(Campaign, GardensCountByTheSuitOfTheirClearing) {
  Start("CampaignR2", {VessaCult, SkerraDynasties});
  // Gardens from the set-up would upset the counts below.
  for (KavonBoardNode* node : match->playmat->board->nodes) Clear(*node);
  SetPoints(VessaCult, 30);
  const auto plant = [&](Suits suit, int count) {
    const auto& nodes = match->playmat->board->nodes;
    // Takes the first clearing of the suit, so repeated calls pile the gardens up in the same
    // place. The result of find is used unchecked: the board must have a clearing of that suit.
    KavonBoardNode* clearing = *std::ranges::find(nodes, suit, [](Entity* node) { return Suit(*node); });
    while (count-- > 0) PutBuilding(VessaCult, BuildingTypes::Garden, *clearing);
  };
  plant(Suits::Fox, 5);
  plant(Suits::Mouse, 3);
  plant(Suits::Rabbit, 2);
  // Five fox gardens satisfy the check for five in a single suit. The other check wants three in
  // each suit and fails on two rabbit gardens, until one more is planted. Both checks hold only
  // together with the points: with 29, the five fox gardens no longer count.
  EXPECT_TRUE(CheckSuitedGardensAndScore(*match, 5));
  EXPECT_FALSE(CheckAllSuitedGardensAndScore(*match, 3));
  plant(Suits::Rabbit, 1);
  EXPECT_TRUE(CheckAllSuitedGardensAndScore(*match, 3));
  SetPoints(VessaCult, 29);
  EXPECT_FALSE(CheckSuitedGardensAndScore(*match, 5));
}

TEST_F(Campaign, ADominanceCardWinsTheGardensOnlyAsTheOwnTurnBegins) {
  Start("CampaignR1", {VessaCult, SkerraDynasties});
  PlayToTurnOf(SkerraDynasties);
  Player(VessaCult).SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  PutCard(archetypes::DominanceFox, *Player(VessaCult).persistentArea);
  for (int index : {0, 5, 7}) {
    // Emptied first, so that a single warrior is enough to rule the clearing.
    Clear(Node(index));
    PutWarriors(VessaCult, 1, Node(index));
  }
  AskAgain();
  // Another player scores in their own turn while the three clearings are already ruled. This must
  // not end the match; the win comes only with the jump to the turn of the card's owner.
  match->Run("Test", GainVP(Player(SkerraDynasties), 1, "build"));
  EXPECT_FALSE(match->WinnerExists());
  JumpTo(VessaCult);
  EXPECT_EQ(match->Winner(), Player(VessaCult).accountID);
}

TEST_F(Campaign, RulingTheTopRowWins) {
  Start("WinterCampaign2", {SkerraDynasties, FenlowAlliance});
  match->matchInitData->category = "challenge.north";
  FinishSetup();
  for (int index : {0, 1, 2}) PutWarriors(SkerraDynasties, 1, Node(index));
  // Three of the four clearings are held by now. The fourth is emptied so that nobody rules it,
  // and one warrior then makes the difference.
  Clear(Node(3));
  AskAgain();
  EXPECT_FALSE(match->WinnerExists());
  PutWarriors(SkerraDynasties, 1, Node(3));
  AskAgain();
  EXPECT_EQ(match->Winner(), Player(SkerraDynasties).accountID);
  EXPECT_THAT(Log(), testing::Contains("You rule all four northern clearings."));
}

TEST_F(Campaign, APeacefulWandererKeepsItsSpecial) {
  Start("Campaign34", {Wendrik, OstrelBryx}, 2, {.peacefulWanderer = true});
  FinishSetup();
  Reload();
  const auto allowed = Player(Wendrik).GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {});
  const Entity& character = *match->GetPlayerOfType<WendrikPlayer>()->CharacterCard();
  // An assertion and not an expectation, because back() below needs a list that isn't empty.
  ASSERT_EQ(allowed.size(), 8u);
  EXPECT_EQ(allowed.back(), character.GetAttributeValue(KavonAttributes::AbilityIDs, {}).at(0));
  EXPECT_THAT(allowed, Not(Contains(abilities::WendrikBattleAbility)));
}

TEST_F(Campaign, PresentsAppearWhereThePersonIsNotAndBecomeWarriorsOrPoints) {
  Start("WinterCampaign6", {SkerraDynasties, FenlowAlliance});
  FinishSetup();
  JumpTo(SkerraDynasties);
  int presents = 0;
  for (int index = 0; index < 12; ++index) {
    presents += Presents(index);
    // Checks each clearing before the next line overwrites it. Afterwards only 4 and 5 hold
    // presents, three each, so the rest of the test works with known numbers.
    EXPECT_FALSE(Presents(index) && Warriors(SkerraDynasties, Node(index)));
    Node(index).SetAttribute(KavonAttributes::DeliveryChallengePresents, index == 4 || index == 5 ? 3 : 0);
  }
  EXPECT_GE(presents, 1);

  PutWarriors(FenlowAlliance, 1, Node(4));
  PutWarriors(FenlowAlliance, 1, Node(5));
  JumpTo(FenlowAlliance);
  // Its warriors stand at both clearings, yet one turn opens a single present: one point, with two
  // left at 4 and three at 5.
  EXPECT_EQ(Points(FenlowAlliance), 1);
  EXPECT_EQ(std::pair(Presents(4), Presents(5)), std::pair(2, 3));

  // Leaves just two warriors in the supply. Three presents then meet two warriors: the presents
  // are all used up, and the supply is empty. Closing them has to bring back three presents but
  // only two warriors.
  PutWarriors(SkerraDynasties, std::ssize(Player(SkerraDynasties).warriorArea->Children()) - 2, Node(5));
  const auto move = MoveMade(1, 5);
  Do([&] { return DeliveryChallenge::OpenEggs(move.get()); });
  EXPECT_EQ(Presents(5), 0);
  EXPECT_THAT(Player(SkerraDynasties).warriorArea->Children(), IsEmpty());
  // Opening leaves its record in the move, and closing works from that record, so there is no
  // point in going on without it.
  ASSERT_TRUE(move->addedByScenario);
  Do([&] { return DeliveryChallenge::CloseEggs(move->addedByScenario); });
  EXPECT_EQ(Presents(5), 3);
  EXPECT_THAT(Player(SkerraDynasties).warriorArea->Children(), testing::SizeIs(2));
}

// The move is made by the card of the evening, which must work like any other way to move.
TEST_F(Campaign, PresentsCloseAgainWhenTheMoveIsTakenBack) {
  Start("WinterCampaign6", {SkerraDynasties, FenlowAlliance});
  FinishSetup();
  for (KavonBoardNode* node : match->playmat->board->nodes) {
    Clear(*node);
    node->SetAttribute(KavonAttributes::DeliveryChallengePresents, 0);
  }
  KavonBoardNode& from = Node(4);
  KavonBoardNode& to = *from.Neighbors().front();
  PutWarriors(SkerraDynasties, 2, from);
  PutWarriors(FenlowAlliance, 2, to);
  to.SetAttribute(KavonAttributes::DeliveryChallengePresents, 3);
  Entity& card = PutCard(archetypes::DuskMoveRabbit, *Player(SkerraDynasties).persistentArea);
  JumpTo(SkerraDynasties, Checkpoints::DaylightDone);
  Use(card, {Pieces(SkerraDynasties, PieceTypes::Warrior, from).front()});
  Choose(to);
  ChooseNumber(1);
  // One warrior moves in and three presents become three more, which makes 4 against 2 and turns
  // the rule of the clearing.
  EXPECT_EQ(std::pair(Warriors(SkerraDynasties, to), Presents(to.Index())), std::pair(4, 0));
  EXPECT_EQ(to.GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);

  // A single undo has to take back the move, the warriors from the presents and the change of
  // ruler together.
  Undo();
  EXPECT_EQ(std::pair(Warriors(SkerraDynasties, to), Presents(to.Index())), std::pair(0, 3));
  EXPECT_EQ(Warriors(SkerraDynasties, from), 2);
  EXPECT_EQ(to.GetAttributeValue(KavonAttributes::RulingFaction), FenlowAlliance);
}

TEST_F(Campaign, FishSwimForOneTurnAndAreCaughtOnceEitherWay) {
  Start("CampaignR7", {EbblingCompany, FenlowAlliance});
  FinishSetup();
  JumpTo(EbblingCompany);
  // Kept as a copy, to compare the river with it after the release.
  const auto fish = match->playmat->CurrentRiverFish();
  ASSERT_THAT(fish.size(), testing::AnyOf(1u, 2u));
  const auto [segment, suit] = *fish.begin();
  EXPECT_THAT(GoneFishingChallenge::RiverSegments(*match), Contains(segment));

  const auto& traders = *match->GetPlayerOfType<EbblingCompanyPlayer>();
  // The first round catches the fish, releases it and catches it again, which must work after a
  // release. In the second round a new move along the same water finds nothing: it gets no record,
  // and the count stays at 1.
  for (const bool isFirst : {true, false}) {
    const auto move = MoveMade(segment.higher, segment.lower);
    Do([&] { return GoneFishingChallenge::CatchFish(move.get()); });
    EXPECT_EQ(move->addedByScenario != nullptr, isFirst);
    EXPECT_EQ(traders.CollectedFish().at(suit), 1);
    if (!isFirst) continue;
    Do([&] { return GoneFishingChallenge::ReleaseFish(move->addedByScenario); });
    EXPECT_EQ(match->playmat->CurrentRiverFish(), fish);
    Do([&] { return GoneFishingChallenge::CatchFish(move.get()); });
  }
  PlayToTurnOf(FenlowAlliance);
  // Once the next player's turn has come, both the river and the traders' catch are empty.
  EXPECT_THAT(match->playmat->CurrentRiverFish(), IsEmpty());
  EXPECT_THAT(traders.CollectedFish(), IsEmpty());
}

}  // namespace
}  // namespace game
