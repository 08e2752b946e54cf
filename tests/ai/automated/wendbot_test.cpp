/*
 * Runs the turn of an automated opponent, by whole phases or by single steps of its daylight, and
 * checks where it stands, what its items have become, and which points and battles came of it. All
 * tests but the first begin with StartWith, which gives a bare board and a known number of fresh
 * items; then pieces, points, quest and order are laid out before a phase or step runs. Items are
 * the currency of nearly all it does, so the counts of exhausted and fresh ones show which actions
 * were paid for. The dice show 0, which keeps the outcomes fixed.
 */
#include <tuple>

#include "ai/automated/script_test.h"
#include "ai/automated/wendbot_steps.h"
#include "ai/automated/wendbot_walk.h"
#include "engine/actions/decorators.h"
#include "game/factions/wendrik/ruins.h"

namespace ai {
namespace {

using enum Statuses;

// The bot has only the items that a test gives it, and stands in clearing 10, next to 9 and 11.
class WendbotScript : public ScriptTest<WendbotPlayer, Factions::Wendbot> {
 protected:
  // The satchel is emptied only after the setup, because a character brings items of its own. The
  // setup also leaves the bot in a forest, hence the move to a clearing.
  void StartWith(int freshItems, const Table& table = {}) {
    StartBare(table);
    Empty(*Bot().satchel);
    Give(freshItems);
    Bot().Wendrik()->MoveTo(Node(10));
  }
  // Without an area the items go to the satchel. The statuses replace the item's whole list, so an
  // empty list makes a fresh item.
  void Give(int items, const std::vector<Statuses>& statuses = {}, Entity* area = nullptr) {
    while (items-- > 0) {
      Entity& item = Create<KavonItem>(*match, ItemTypes::Boot);
      item.MoveTo(area ? area : Bot().satchel);
      item.SetAttribute(KavonAttributes::StatusList, statuses);
    }
  }
  void SetQuest(Suits suit) {
    Empty(*Bot().activeQuestArea);
    PutSuit(suit, *Bot().activeQuestArea);
  }
  // Runs one step of the bot's daylight.
  void Take(Steps<ActionPtr> (*step)(WendbotPlayer*)) {
    // Entering daylight at its last checkpoint makes the bot the current player and works out who
    // rules each clearing, so that the step below is the only one that acts.
    Daylight(Checkpoints::DaylightDone);
    Run(AsAction([this, step] { return step(&Bot()); }, *match));
  }

  int Where() { return Bot().CurrentBoardNode()->Index(); }
  // Counts items wherever they lie, so those on the battle track count like those in the satchel.
  int Items(bool (*state)(const Entity&)) {
    return static_cast<int>(std::ranges::count_if(Bot().AllItems(), [&](Entity* item) { return state(*item); }));
  }
};

TEST_F(WendbotScript, SetsUpInTheForestWithTheMostClearings) {
  for (const auto& [character, items] : {std::pair(WendbotSalvagerArchetype, 3), {WendbotPilfererArchetype, 4}}) {
    SitDown({.character = character});
    // The clearings end at 11, so 14 is a forest.
    EXPECT_EQ(Where(), 14);
    EXPECT_EQ(Items(IsFresh), items);
    EXPECT_EQ(Bot().activeQuestArea->Children().size(), 1u);
    EXPECT_EQ(ItemsToFind(*RuinIn(Node(5))).size(), 1u);
  }
}

// A step costs one item, so two items reach clearing 5 by way of 11, but not clearing 0. Of goals
// equally far away, the neighbour with the lower printed number decides, not the lower index: for
// 4 and 8 the way leads over 11, which has number 4, and not over 9, which has number 7. A goal
// underfoot gives an empty path, while no path at all gives nullopt, as for forest 16.
TEST_F(WendbotScript, WalksTheShortestWayThatItCanPayByTheLowestNeighbour) {
  const struct {
    std::vector<int> goals;
    int items;
    std::optional<std::vector<int>> path;
  } cases[] = {
      {{10}, 0, std::vector<int>()}, {{5}, 2, {{11, 5}}},    {{4, 8}, 2, {{11, 4}}},
      {{0, 8}, 9, {{9, 8}}},         {{0}, 2, std::nullopt}, {{16}, 9, std::nullopt},
  };
  StartWith(0);
  for (const auto& [goals, items, expected] : cases) {
    Empty(*Bot().satchel);
    Give(items);
    const auto path = PathToNearestClearingWith(
        Bot(), [&](const KavonBoardNode& node) { return std::ranges::count(goals, node.Index()) > 0; });
    // This has to stop the test on a mismatch, because the next line reads `expected` whenever
    // there is a path.
    ASSERT_EQ(path.has_value(), expected.has_value());
    if (path) EXPECT_EQ(Clearings({path->begin(), path->end()}), *expected);
  }
}

// The ruin in clearing 5 is two steps away. One item in the satchel and one on the track pay for
// the walk alone, and the ruin stays. With three in the satchel the walk takes two of the four
// items and exploring a third; the one left over and the one found in the ruin are the two fresh
// ones.
TEST_F(WendbotScript, ExploresWithAnItemOfTheSatchelAfterAWalkThatAlsoSpendsTheTrack) {
  for (const int inSatchel : {1, 3}) {
    StartWith(inSatchel);
    Give(1, {}, Bot().battleTrack);
    Take(WendbotExplore);
    EXPECT_EQ(Where(), 5);
    EXPECT_EQ(Items(IsExhausted), inSatchel == 1 ? 2 : 3);
    EXPECT_EQ(RuinIn(Node(5)) == nullptr, inSatchel == 3);
    EXPECT_EQ(Items(IsFresh), inSatchel == 1 ? 0 : 2);
  }
}

TEST_F(WendbotScript, QuestsForTwoItemsAndAsASeekerAsLongAsItCan) {
  for (const auto& [traits, points] : {std::pair<std::vector<ArchetypeID>, int>({}, 1), {{WendbotSeeker}, 2}}) {
    StartWith(5, {.traits = traits});
    SetQuest(Mouse);
    // The next quest has the same suit, so a seeker can go on in clearing 9 without another step.
    // The walk there costs one item and a quest two: 1 + 2 = 3 for one quest, and 1 + 4 = 5, all
    // it has, for two.
    Empty(*match->playmat->questsDeck);
    PutSuit(Mouse, *match->playmat->questsDeck);
    SetOrder(Mouse);
    Daylight();
    EXPECT_EQ(Where(), 9);
    EXPECT_EQ(Points(Wendbot), points);
    EXPECT_EQ(Items(IsExhausted), 1 + 2 * points);
  }
}

// The Fenlow have the fewest points but were given no items, so the aid goes to the Skerra, who
// are next to last. Each of the bot's two items is traded for one of theirs, which arrives fresh,
// and brings a card to them and a point to the bot, or two of each with the trait.
TEST_F(WendbotScript, AidsWhoIsLastAndHasItems) {
  for (const auto& [traits, reward] : {std::pair<std::vector<ArchetypeID>, int>({}, 2), {{WendbotDoubleAid}, 4}}) {
    StartWith(2, {.traits = traits, .others = {OstrelBryx, SkerraDynasties, FenlowAlliance}});
    for (Factions faction : {OstrelBryx, SkerraDynasties, FenlowAlliance}) Put(faction, {{10, 1}});
    for (Factions faction : {OstrelBryx, SkerraDynasties}) Give(3, {}, Player(faction).itemArea);
    SetPoints(OstrelBryx, 2);
    SetPoints(SkerraDynasties, 1);
    Take(WendbotAid);
    EXPECT_THAT(Told(), Contains(testing::StartsWith("UseAid at "))) << "a person must see where the items went";
    EXPECT_EQ(Player(SkerraDynasties).itemArea->Children().size(), 1u);
    EXPECT_EQ(std::ssize(Player(SkerraDynasties).hand->Children()), reward);
    EXPECT_EQ(Points(Wendbot), reward);
    EXPECT_EQ(Items(IsFresh), 2);
  }
}

// Five items pay for three battles on the spot: 1 + 2 + 2. If the leader is in clearing 9, the
// step there takes one, the battles take 1 + 2, and the last item is too little for a third. In a
// cooperative match the other automated player is left alone even when it leads.
TEST_F(WendbotScript, BattlesTheLeaderForOneItemAndThenForTwo) {
  const struct {
    Table table;
    Factions leader;
    std::size_t times;
    std::pair<int, Factions> battle;
  } cases[] = {
      {{}, OstrelBryx, 3, {10, OstrelBryx}},
      {{}, ElectricSkerra, 2, {9, ElectricSkerra}},
      {{.isCooperative = true}, ElectricSkerra, 3, {10, OstrelBryx}},
      {{.traits = {WendbotSeeker}}, OstrelBryx, 1, {10, OstrelBryx}},
      {{.traits = {WendbotRampage}}, OstrelBryx, 2, {9, ElectricSkerra}},
  };
  // Each case is copied, because its table is changed before use.
  for (auto [table, leader, times, battle] : cases) {
    table.others = {OstrelBryx, ElectricSkerra};
    StartWith(5, table);
    Put(OstrelBryx, {{10, 4}, {9, 1}});
    Put(ElectricSkerra, {{9, 3}, {11, 2}});
    SetPoints(leader, 5);
    Take(WendbotBattle);
    EXPECT_EQ(battles, std::vector(times, battle));
  }
}

TEST_F(WendbotScript, AMatchLeftInABattleGoesOnWithoutPayingAgain) {
  StartWith(6);
  Put(OstrelBryx, {{9, 3}});
  LetDefend(OstrelBryx);
  SetOrder(Rabbit);
  Daylight();
  // The step to clearing 9 and the first battle have cost two items when the defender is first
  // asked, and each later battle adds two: 2, 4, 6. A battle that was paid again after the reload
  // would break this row.
  for (int battle = 0; battle < 3; ++battle) {
    EXPECT_EQ(Items(IsExhausted), 2 + 2 * battle);
    ReloadAndDecline();
  }
  EXPECT_EQ(battles.size(), 3u);
  EXPECT_EQ(Logged("log.wendbot.battle.move"), 1);
  EXPECT_EQ(Logged("log.wendbot.battle"), 2);
}

TEST_F(WendbotScript, AMatchLeftAtOrAfterItsSharpshotLosesNeitherTheShotNorTheBattle) {
  for (const int warriors : {0, 1}) {
    StartWith(1, {.traits = {WendbotSharpshot}});
    Put(OstrelBryx, {{10, warriors}});
    PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(10));
    PutBuilding(OstrelBryx, BuildingTypes::Workshop, Node(10));
    LetDefend(OstrelBryx);
    SetOrder(Rabbit);
    Daylight();
    // Without warriors the shot has two buildings to choose from, which raises a question. The
    // match is reloaded while that is still open.
    if (warriors == 0) {
      Reload();
      AnswerByDefault();
    }
    // A warrior takes the shot and both buildings stay. Without one, a building falls.
    EXPECT_EQ(std::ssize(Pieces(OstrelBryx, PieceTypes::Building, Node(10))), 1 + warriors);
    ReloadAndDecline();
  }
}

// The bot already stands in a fox clearing, so the quest costs two items and brings the thirtieth
// point. After that the warriors beside it aren't attacked, and the evening neither scores nor
// refreshes anything.
TEST_F(WendbotScript, StopsOnceItHasWon) {
  StartWith(5, {WendbotNightmare});
  SetPoints(Wendbot, 29);
  SetQuest(Fox);
  Put(OstrelBryx, {{10, 3}});
  SetOrder(Mouse);
  Daylight();
  Evening();
  EXPECT_THAT(battles, IsEmpty());
  EXPECT_EQ(Points(Wendbot), 30);
  EXPECT_EQ(Items(IsExhausted), 2);
}

TEST_F(WendbotScript, ThePilfererStealsFromTheLeaderAndLeavesTheHandInOrder) {
  StartWith(1, {.others = {OstrelBryx, SkerraDynasties}, .character = WendbotPilfererArchetype});
  for (Factions faction : {OstrelBryx, SkerraDynasties}) Put(faction, {{10, 1}});
  Take(WendbotSpecial);
  EXPECT_EQ(Items(IsFresh), 1) << "nobody has a card";

  SetHand(OstrelBryx, {AmbushFox});
  std::vector<Entity*> hand = SetHand(SkerraDynasties, std::vector(6, AmbushFox));
  SetPoints(SkerraDynasties, 1);
  Take(WendbotSpecial);
  // Which of the six cards is taken isn't fixed, so it is looked up in the discard pile. The other
  // five must keep their order.
  std::erase(hand, match->playmat->discard->Children().at(0));
  EXPECT_EQ(Player(SkerraDynasties).hand->Children(), hand);
  EXPECT_EQ(hand.size(), 5u);
  EXPECT_EQ(Points(Wendbot), 1);
}

TEST_F(WendbotScript, TheSalvagerCraftsFromTheDiscardPile) {
  StartWith(1, {.character = WendbotSalvagerArchetype});
  for (const ArchetypeID& card : {AmbushFox, ForgeHammerFox}) PutCard(card, *match->playmat->discard);
  Take(WendbotSpecial);
  // The boot has paid for the crafting, so the new hammer is the first item that can still be
  // exhausted. The ambush card can't be crafted and is passed over.
  EXPECT_EQ(ItemType(*Bot().ExhaustableItems().at(0)), ItemTypes::Hammer);
  Take(WendbotSpecial);
  EXPECT_EQ(Items(IsFresh), 1) << "there is only one hammer";
  EXPECT_EQ(Points(Wendbot), 1);
}

TEST_F(WendbotScript, TheMenderHidesWhenThreeItemsAreStillDamagedAfterARepair) {
  for (const int damaged : {3, 4}) {
    StartWith(2, {.character = WendbotMenderArchetype});
    Give(damaged, {Damaged});
    SetOrder(Rabbit);
    Daylight();
    EXPECT_EQ(Items(IsDamaged), damaged - 1);
    // Four damaged items leave three after the repair, and the bot withdraws to forest 16. Three
    // leave two, and it stays.
    EXPECT_EQ(Where(), damaged == 4 ? 16 : 10);
  }
}

TEST_F(WendbotScript, WithTwoUndamagedItemsItSpendsTheDayInAForestAndRepairsAll) {
  for (const int undamaged : {2, 3}) {
    StartWith(undamaged);
    Give(3, {Damaged});
    Birdsong(Fox);
    // With two undamaged items birdsong itself moves the turn past daylight, and the evening then
    // repairs all three. With three undamaged ones the day goes on as usual, and the evening
    // repairs one.
    EXPECT_EQ(Bot().CurrentTurnLocation(), undamaged == 2 ? Checkpoints::DaylightDone : Checkpoints::BirdsongDone);
    Evening();
    EXPECT_EQ(Items(IsDamaged), undamaged == 2 ? 0 : 2);
  }
}

// On the easy level with damage, three items are refreshed and the repaired one makes four;
// without damage five are refreshed. The levels above refresh four, five and five, and nightmare
// adds a point. Rampage repairs two, but the second of them is exhausted too.
TEST_F(WendbotScript, RefreshesByItsLevelAndRepairsWhatIsNotExhaustedFirst) {
  const struct {
    Table table;
    bool hasDamage;
    int fresh, damaged, points;
  } cases[] = {
      {{WendbotEasy}, false, 5, 0, 0},     {{WendbotEasy}, true, 4, 2, 0},
      {{WendbotNormal}, true, 5, 2, 0},    {{WendbotChallenging}, true, 6, 2, 0},
      {{WendbotNightmare}, true, 6, 2, 1}, {{.traits = {WendbotRampage}}, true, 5, 1, 0},
  };
  for (const auto& [table, hasDamage, fresh, damaged, points] : cases) {
    StartWith(0, table);
    if (hasDamage) {
      Give(2, {Damaged, Exhausted});
      // This one comes after the two that are also exhausted, so repairing in the order of the
      // list would pick the wrong item.
      Give(1, {Damaged});
    }
    // Eight are more than any level here refreshes, so the level sets the count and not the
    // supply.
    Give(8, {Exhausted});
    Evening();
    EXPECT_EQ(std::tuple(Items(IsFresh), Items(IsDamaged), Points(Wendbot)), std::tuple(fresh, damaged, points));
  }
}

}  // namespace
}  // namespace ai
