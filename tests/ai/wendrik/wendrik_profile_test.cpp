/*
 * Checks the computer player of the wanderer, first by the ranks and values that its profile gives
 * to items, fights, aid and places, then by the outcome of turns that it plays itself. Arrange()
 * sets up a bare match with a single ruin, in clearing 5, so that the place worth going to is
 * known. PlayFrom() hands over the seat, jumps to a checkpoint and lets the turn run until another
 * player is asked. Since that uses up the match, the loops arrange a new one for each pass. A turn
 * is judged by what it leaves behind, such as points, exhausted items or the wanderer's place.
 */
#include <utility>
#include <vector>

#include "ai/register.h"
#include "ai/wendrik/place_values.h"
#include "ai/wendrik/wendrik_ai_profile.h"
#include "engine/tc_attributes.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wanderer_test.h"

namespace ai {
namespace {

// At the hardest level, and without ruins but for the one in clearing 5.
class WandererComputer : public WandererTest {
 protected:
  WandererComputer() {
    RegisterAI();
    Arrange(Warden);
  }
  ~WandererComputer() override { IAIProfile::make = nullptr; }

  void Arrange(WendrikCharacters character, std::vector<Factions> others = {Them, Third}) {
    StartBare(character, std::move(others));
    // The level is set anew for each match; a test that wants another one has to set it after
    // calling this.
    Me().SetAttribute(KavonAttributes::AILevel, AIConstants::Hard);
    for (KavonBoardNode* node : match->playmat->board->nodes) {
      // A clearing may have no ruin, hence the check for null. Moving the ruins to the box does
      // not change the list of nodes that is being walked.
      Entity* ruin = RuinIn(*node);
      if (ruin && node != &Node(5)) ruin->MoveTo(match->playmat->box);
    }
  }
  WendrikAIProfile& Profile() { return dynamic_cast<WendrikAIProfile&>(*Me().aiProfile); }

  // The computer takes the seat, and plays the rest of the turn from there.
  void PlayFrom(int checkpoint) {
    Me().SetAttribute(TCAttributes::IsAIPlayer, true);
    JumpTo(Us, checkpoint);
    ASSERT_TRUE(IsOver() || Asked() != Us);
  }
};

TEST_F(WandererComputer, KnowsARuinToBeUselessOnlyOnceItHasLookedInside) {
  Entity& ruin = *RuinIn(Node(5));
  // The wanderer gets an item of the same type as the one in the ruin, marked as found in ruins.
  // That alone changes nothing, because it cannot know yet what the ruin hides.
  Give(ItemType(*ruin.Children().front())).SetAttribute(KavonAttributes::ItemSource, ItemSources::Ruins);
  EXPECT_TRUE(Profile().HasRuinWithPotentialItems(Node(5)));
  ruin.SetAttribute(KavonAttributes::ContentsSeenByPlayers, {Me().entityID});
  EXPECT_FALSE(Profile().HasRuinWithPotentialItems(Node(5)));
}

TEST_F(WandererComputer, ScoresItemsByWhatItCouldDoWithThem) {
  const auto scores = [&](ItemTypes type) {
    // In this order: the worth of taking the item, the loss if it is disabled, and the urgency of
    // refreshing it.
    return std::tuple(Profile().ScoreToTakeItem(type), Profile().ScoreToDisableItem(type),
                      Profile().GetRefreshAmount(type));
  };
  EXPECT_EQ(scores(Torch), std::tuple(1, 3, 4)) << "there is a ruin";
  EXPECT_EQ(scores(Hammer), std::tuple(70, 3, 1));
  EXPECT_EQ(scores(Sack), std::tuple(50, 1, 1));
  EXPECT_EQ(scores(Sword), std::tuple(80, 0, 1));

  SetZone(Them, WendrikPlayer::HostileZone);
  PutWarriors(Them, 1, Node(5));
  PutCard(archetypes::TorchSwordMouse, *match->playmat->availableQuests);
  // Six more items fill the satchel. A sword or a teapot is then worth nothing to take, while a
  // sack rises from 50 to 100.
  Give(6, Boot, {Exhausted});
  EXPECT_EQ(scores(Sword), std::tuple(0, 1, 2));
  EXPECT_EQ(scores(Sack), std::tuple(100, 4, 3));
  EXPECT_EQ(scores(TeaPot), std::tuple(0, 1, 3));
}

TEST_F(WandererComputer, InALongMatchKeepsItsOnlyUsefulCardAndSweepsNoEmptyClearings) {
  using namespace archetypes;
  Give(Hammer, {Exhausted});
  const std::vector<Entity*> hand = SetHand(Us, {AmbushFox, RoadBootsFox, AmbushMouse});
  // A hammer is there, if exhausted, so the card that can be crafted is the one to keep. A second
  // such card makes either of them dispensable.
  EXPECT_EQ(Profile().OnlyUsefulCard(), hand[1]);
  PutCard(RoadBootsMouse, *Me().hand);
  EXPECT_EQ(Profile().OnlyUsefulCard(), nullptr) << "one of two can go";

  Entity& sweep = PutCard(MouseSweepMouse, *Me().hand);
  EXPECT_GT(Profile().GetCraftScore(sweep), 0);
  // Late in the match the sweep is worth something only if there are warriors for it to hit, as
  // there are after one is put in clearing 2.
  match->playmat->SetAttribute(TCAttributes::OnTurn, 200);
  EXPECT_EQ(Profile().GetCraftScore(sweep), 0);
  PutWarriors(Them, 1, Node(2));
  EXPECT_GT(Profile().GetCraftScore(sweep), 0);
}

TEST_F(WandererComputer, CountsItsProgressAndThePriceOfServices) {
  Give(2, Boot);
  // Integer division drops the rest: 4 / 3 is 1, so the progress is -1.
  EXPECT_EQ(Profile().FactionSpecificProgressTowardsVictory(), (1 + 1 + 2) / 3 - 1 - 1);
  Give(3, Hammer);
  // The currency is the wanderer's items, here 2 boots and 3 hammers. The second part is a
  // function that tells the price of giving up so many: all five cost 26.
  const auto [items, costOf] = Profile().EbblingServiceCurrencyInfo();
  EXPECT_EQ(items, 5);
  EXPECT_EQ(costOf(5), 5 * 4 + 3 + 3);
}

TEST_F(WandererComputer, FightsEnemiesAndTheDefencelessButNoFriends) {
  Give(2, Sword);
  PutToken(Them, TokenTypes::Wood, Node(5));
  // A token alone may be attacked. One warrior beside it makes the faction somebody to be spared,
  // until it has 25 points and has to be stopped.
  EXPECT_TRUE(Profile().WillingToFight(Node(5)));
  PutWarriors(Them, 1, Node(5));
  EXPECT_FALSE(Profile().WillingToFight(Node(5)));
  Player(Them).SetAttribute(KavonAttributes::VictoryPoints, 25);
  EXPECT_TRUE(Profile().WillingToFight(Node(5)));
  EXPECT_EQ(Profile().ExpectedInfamy(Them, Node(5)), 0);
  // In zone 3 the faction is a friend, and its 25 points no longer matter.
  SetZone(Them, 3);
  EXPECT_FALSE(Profile().WillingToFight(Node(5)));
  SetZone(Them, WendrikPlayer::HostileZone);
  EXPECT_EQ(Profile().ExpectedInfamy(Them, Node(5)), 2);
  // The zone is still the hostile one, but the coalition goes before it: -1 rules the target out
  // for battle and for strikes.
  Me().SetAttribute(KavonAttributes::CoalitionWith, Them);
  EXPECT_EQ(std::pair(Profile().BattleRank(Warrior()), Profile().StrikeRank(Warrior())), std::pair(-1, -1));
}

TEST_F(WandererComputer, RanksAidByTheItemAndTheStepThatItBrings) {
  PutWarriors(Them, 1, Node(5));
  PutItem(Sword, *Player(Them).itemArea);
  SetHand(Us, {archetypes::AmbushBird, archetypes::AmbushBird});
  Give(2, Boot);
  // The step to the next zone adds 25 or 50 to the 50 for the sword, and zone 3 adds nothing. In
  // zone 0 the sum is -10, so aid is not worth its price there.
  for (const auto& [zone, rank] : {std::pair(0, 40 - 50), {1, 50 + 25}, {2, 50 + 50}, {3, 50}, {4, 100}}) {
    SetZone(Them, zone);
    EXPECT_EQ(Profile().AidRank(Warrior()), rank) << zone;
  }
}

TEST_F(WandererComputer, GivesUpItsTorchTheMoreReadilyTheNearerTheEnd) {
  PutToken(Them, TokenTypes::Wood, Node(5));
  // The pairs sit on both sides of the limits. With 5 points to go the rank is 15 - 3 = 12, with 6
  // or 15 it is 15 - 30 = -15, and with 16 it is 15 - 45 = -30.
  for (const auto& [pointsToGo, factor] : {std::pair(5, 1), {6, 10}, {15, 10}, {16, 15}}) {
    Me().SetAttribute(KavonAttributes::VictoryPoints, 30 - pointsToGo);
    EXPECT_EQ(Profile().ScorchRank(Node(5)), 10 + 5 - factor * (1 + 2)) << pointsToGo;
  }
}

TEST_F(WandererComputer, ValuesPlacesByWhatTheyOfferAndWhatItCouldDoThereNow) {
  const auto valueOf = [&](int node) {
    // The values are worked out from a new object for each question, as items, warriors and zones
    // change between the questions.
    const PlaceValues::Value value = PlaceValues(Profile()).ValueOfBeingIn(Node(node));
    return std::pair(value.all, value.now);
  };
  Me().Wendrik()->MoveTo(Node(4));
  Give(Torch, {Exhausted});
  // With an exhausted torch the ruin counts for half, rounded down to 27, and for nothing at the
  // moment.
  EXPECT_EQ(valueOf(5), std::pair(55 / 2, 0));
  Give(Torch);
  EXPECT_EQ(valueOf(5), std::pair(55, 55));
  EXPECT_EQ(PlaceValues(Profile()).ValueOfMoveTo(Node(5)), 55 - 20);
  Give(2, Boot, {Exhausted});
  EXPECT_EQ(PlaceValues(Profile()).ValueOfMoveTo(Node(5)), 55 - 20 - 10) << "one more item would stay exhausted";

  PutWarriors(Third, 1, Node(5));
  PutItem(Crossbow, *Player(Third).itemArea);
  // The other player's crossbow makes the place better in the long run, 69 in all, but offers
  // nothing more right now. When that player turns hostile the sum falls to 58, and the danger is
  // taken from the present value too.
  EXPECT_EQ(valueOf(5), std::pair(55 + 27 - 13, 55));
  SetZone(Third, WendrikPlayer::HostileZone);
  EXPECT_EQ(valueOf(5), std::pair(55 + 25 - 12 - 10, 55 - 10));
}

TEST_F(WandererComputer, SlipsNowhereIfNoPlaceIsBetter) {
  // The same position is played five times, so that a choice that hangs on chance would show.
  for (int run = 0; run < 5; ++run) {
    Arrange(Warden);
    PutWarriors(Them, 1, Node(5));
    PutItem(Sword, *Player(Them).itemArea);
    SetHand(Us, {archetypes::AmbushBird});
    Give(4, Boot, {Exhausted});
    Give(Hammer);
    PlayFrom(WendrikCheckpoints::Slip);
    // It stays in 5, where the ruin is, and the empty item area shows that it got the sword by
    // aiding.
    EXPECT_EQ(std::pair(Where(), Count(Player(Them).itemArea)), std::pair(5, 0));
  }
}

TEST_F(WandererComputer, RefreshesItsTorchAndStaysToExplore) {
  Give(Torch, {Exhausted});
  Give(4, Crossbow, {Exhausted});
  PlayFrom(WendrikCheckpoints::Refresh);
  // Five items are exhausted. The point comes from the ruin, which takes a torch, so the torch has
  // to be refreshed ahead of enough crossbows.
  EXPECT_EQ(Points(Us), 1);
}

TEST_F(WandererComputer, WithAFullSatchelStillTakesAPointRatherThanStandAbout) {
  // An item without a status is fresh, which is what the empty list stands for.
  const std::vector<Statuses> fresh, spent = {Exhausted}, damaged = {Damaged};
  for (const auto& [place, crossbow, points] :
       {std::tuple(5, fresh, 1), {4, fresh, 1}, {5, spent, 0}, {4, spent, 0}, {4, damaged, 1}}) {
    Arrange(Warden);
    Me().Wendrik()->MoveTo(Node(place));
    Give(Torch);
    Give(Crossbow, crossbow);
    // Torch, crossbow and four boots fill the satchel.
    Give(4, Boot);
    PlayFrom(Checkpoints::Daylight);
    EXPECT_EQ(Points(Us), points) << place;
  }
}

TEST_F(WandererComputer, OnAnIdleDayFightsNoFriendBesideADefencelessTokenThatItFearsToTake) {
  constexpr Factions insurgents = Factions::FenlowAlliance;
  Arrange(Warden, {Them, insurgents});
  PutToken(insurgents, TokenTypes::Sympathy, Node(5));
  PutWarriors(Them, 1, Node(5));
  for (const Factions faction : {Them, insurgents}) SetZone(faction, 2);
  SetHand(Us, {archetypes::AmbushBird});
  const Entity& sword = Give(Sword);
  PlayFrom(Checkpoints::Daylight);
  // Any attack would have exhausted the sword, be it on the token or on the warrior beside it.
  EXPECT_FALSE(IsExhausted(sword));
}

TEST_F(WandererComputer, FightsTheDefencelessAndNotTheFriendBesideThem) {
  constexpr Factions insurgents = Factions::FenlowAlliance;
  Arrange(Warden, {Them, insurgents});
  const Entity& token = PutToken(insurgents, TokenTypes::Sympathy, Node(5));
  PutWarriors(Them, 1, Node(5));
  SetZone(Them, 3);
  Give(Sword);
  // The rank goes by the piece and its owner, not by the clearing: the token may be fought, and
  // the friend's warrior in the same place may not.
  EXPECT_GE(Profile().BattleRank(token), 0);
  EXPECT_EQ(Profile().BattleRank(Warrior()), -1);
}

TEST_F(WandererComputer, AsTheAgitatorSetsNobodyAgainstAFriendOrItself) {
  constexpr Factions insurgents = Factions::FenlowAlliance;
  Arrange(Agitator, {Them, insurgents});
  // Replaces the hardest level that Arrange() has set.
  Me().SetAttribute(KavonAttributes::AILevel, AIConstants::Novice);
  PutWarriors(Them, 2, Node(5));
  PutToken(insurgents, TokenTypes::Sympathy, Node(5));
  SetZone(Them, 3);
  // Without the ruin the torch has nothing to explore, and the sword is exhausted, so that the
  // ability is what remains to be done.
  RuinIn(Node(5))->MoveTo(match->playmat->box);
  Give(Torch);
  Give(Sword, {Exhausted});
  PlayFrom(Checkpoints::Daylight);
  // The log proves that the ability was used. Without this, the unchanged warriors and zone could
  // just mean that nothing happened.
  EXPECT_THAT(LogKeys(), Contains("log.wendrik.tressik.ability"));
  EXPECT_EQ(std::pair(Warriors(Them, Node(5)), Me().GetCurrentRelationshipZone(Them)), std::pair(2, 3));
}

TEST_F(WandererComputer, AsTheMenderHidesToRepairItsMostUsefulItems) {
  Arrange(Mender);
  Me().Wendrik()->MoveTo(Node(4));
  Entity& boot = Give(Boot, {Damaged});
  Give(3, Sword, {Damaged});
  Give(Torch);
  PlayFrom(Checkpoints::Daylight);
  // Four items were damaged and three are repaired. The swords go first, and the boot is the one
  // left over.
  EXPECT_THAT(Me().GetAllDamagedItems(), ElementsAre(&boot));
}

TEST_F(WandererComputer, WithAFullSatchelSlipsTowardsTheRuinThatIsLeft) {
  for (int run = 0; run < 5; ++run) {
    Arrange(Warden);
    Me().Wendrik()->MoveTo(Node(2));
    Give(Torch);
    Give(Boot);
    Give(4, Crossbow);
    PlayFrom(WendrikCheckpoints::Slip);
    // The only ruin is in 5 and the wanderer starts in 2, so a point means that it went there and
    // explored.
    EXPECT_EQ(Points(Us), 1);
  }
}

TEST_F(WandererComputer, OnAnIdleDayKeepsTheCardThatItCouldCraft) {
  using namespace archetypes;
  for (const bool isIdle : {true, false}) {
    Arrange(Warden);
    Give(Hammer);
    // The fresh sword marks the idle day, since an item is left unused at evening. On the other
    // day the sword is exhausted.
    Give(Sword, isIdle ? std::vector<Statuses>() : std::vector{Exhausted});
    SetHand(Us, {RoadBootsFox, AmbushFox, AmbushFox, AmbushFox, AmbushFox});
    Empty(*match->playmat->deck);
    // The drawn card is the sixth in hand and forces a discard.
    PutCard(AmbushFox, *match->playmat->deck);
    // The count is compared with the flag itself: the card is there once on the idle day and not
    // at all on the other.
    PlayFrom(Checkpoints::Evening);
    EXPECT_EQ(std::ranges::count(Me().hand->Children(), RoadBootsFox, [](const Entity* card) { return ArchID(*card); }),
              isIdle);
  }
}

TEST_F(WandererComputer, SlipsIntoAForestAndStaysThereWhenItIsBattered) {
  Give(3, Sword, {Damaged});
  Give(Torch);
  Give(Boot);
  PlayFrom(WendrikCheckpoints::Slip);
  EXPECT_TRUE(Me().CurrentBoardNode()->IsForest());
  // The three swords are whole again at the end of the turn, which shows that it stayed in the
  // forest to rest.
  EXPECT_THAT(Me().GetAllDamagedItems(), IsEmpty());
}

TEST_F(WandererComputer, TakesCardsForAQuestOnlyWhenItIsShortOfThem) {
  for (const int cards : {1, 2}) {
    Arrange(Warden);
    PutCard(archetypes::TeaBootFox, *match->playmat->availableQuests);
    Give(TeaPot);
    Give(Boot);
    SetHand(Us, std::vector(cards, archetypes::AmbushBird));
    PlayFrom(Checkpoints::Daylight);
    // The quest is done both times. With one card in hand it takes cards and gets no point; with
    // two it takes the point.
    EXPECT_EQ(std::pair(Count(Me().questDiscard), Points(Us)), std::pair(1, cards - 1));
  }
}

TEST_F(WandererComputer, AidsWithItsCheapestItemForTheBestOne) {
  PutWarriors(Them, 1, Node(5));
  for (ItemTypes type : {Boot, TeaPot, Sword}) PutItem(type, *Player(Them).itemArea);
  SetHand(Us, {archetypes::AmbushBird});
  Give(3, Hammer);
  // The coin is the least useful of its items, so it is the one to pay with.
  Entity& coin = Give(GoldStack);
  PlayFrom(Checkpoints::Daylight);
  EXPECT_TRUE(IsExhausted(coin));
  // Of boot, teapot and sword it asks for the teapot, which then lies in the tea area.
  EXPECT_EQ(Count(Me().teaArea), 1);
}

}  // namespace
}  // namespace ai
