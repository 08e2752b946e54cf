/*
 * Plays Tutorial05 as the Wendrik and checks the items, points and goals that the texts speak of.
 * Most checks wait for a numbered cue instead of the end of a turn, since the learner's items
 * change several times within one turn. After cue 1035 the guided part is over, and cues 1036 to
 * 1038 run once the learner has aided the alliance. Tests of the last goals therefore go to 1035
 * first and then call aidTheAllianceTwice.
 */
#include <algorithm>

#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;
using testing::UnorderedElementsAre;

class WandererLessonTest : public LessonTest {
 protected:
  WendrikPlayer& learner() { return dynamic_cast<WendrikPlayer&>(Player(Wendrik)); }

  // Keeps duplicates and the order of the items, so callers compare with UnorderedElementsAre
  // where the order doesn't matter.
  static std::vector<ItemTypes> types(const std::vector<Entity*>& items) {
    std::vector<ItemTypes> types;
    for (const Entity* item : items) types.push_back(ItemType(*item));
    return types;
  }
  void followUntilRan(int cue) {
    FollowUntil([&] { return Ran().contains(cue); });
  }

  // Follows the advice that the texts give after the first quest: aids the alliance in the next clearing, with the
  // cards that the learner has drawn.
  void aidTheAllianceTwice() {
    Use(abilities::WendrikMoveAbility);
    Choose(Node(7));
    for (int aid = 0; aid < 2; ++aid) {
      // The pieces are asked for again before the second aid, because the first one may have
      // changed what can be aided.
      const std::vector<Entity*> pieces = learner().GetPlayersToAid();
      const auto theirs = std::ranges::find(pieces, FenlowAlliance, [](const Entity* one) { return Faction(*one); });
      // A failed ASSERT leaves this helper but not the test that called it, so the test's own
      // expectations still run.
      ASSERT_NE(theirs, pieces.end());
      Use(abilities::WendrikAidAbility, {*theirs});
      while (!IsAt(Prompts::WendrikDaylight)) Choose(*Offered().front());
    }
  }
};

TEST_F(WandererLessonTest, TheFirstFourTurnsAreAsTheirTextsSay) {
  using enum ItemTypes;
  StartLesson("Tutorial05");
  followUntilRan(1007);
  EXPECT_THAT(types(learner().AllItems()), UnorderedElementsAre(Boot, Torch, Sword, TeaPot, Hammer, Sack));
  EXPECT_EQ(Points(Wendrik), 2);

  PlayThroughTurn(0);
  EXPECT_THAT(learner().GetRefreshOptions(), IsEmpty());
  EXPECT_THAT(types(Player(FenlowAlliance).GetItemArea()->Children()), ElementsAre(Crossbow));
  followUntilRan(1016);
  // The crossbow has come over from the alliance's item area, and the teapot is no longer in the
  // satchel. That leaves six items, as at the start, but not the same six.
  EXPECT_THAT(types(learner().satchel->Children()), UnorderedElementsAre(Boot, Torch, Sword, Hammer, Sack, Crossbow));
  EXPECT_EQ(Points(Wendrik), 3);
  followUntilRan(1020);
  EXPECT_TRUE(learner().IsHostileWith(OstrelBryx));
  EXPECT_EQ(Warriors(OstrelBryx, Node(2)), 0);
  EXPECT_EQ(Points(Wendrik), 4);

  followUntilRan(1027);
  EXPECT_EQ(learner().GetAllDamagedItems().size(), 3u);
  followUntilRan(1030);
  EXPECT_THAT(learner().GetAllExhaustedOrDamagedItems(), IsEmpty());
  followUntilRan(1035);
  EXPECT_THAT(Goals(), ElementsAre("501 0/1"));
  // These three wait for the aid to the alliance, which the script alone doesn't bring about.
  EXPECT_THAT(NeverRan(), ElementsAre(1036, 1037, 1038));
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(WandererLessonTest, TheQuestCanBeDoneWhicheverItemsWereDamaged) {
  using enum ItemTypes;
  // Two choices with no item in common. The second gives up the crossbow, which the learner gains
  // during the lesson.
  for (const std::vector<ItemTypes>& lost : {std::vector{TeaPot, Boot, Hammer}, std::vector{Torch, Crossbow, Sack}}) {
    StartLesson("Tutorial05");
    FollowUntil([&] { return IsAt(WendrikPrompts::Damage); });
    std::vector<Entity*> items = learner().AllItems();
    // Drops the items whose type is not in the list, which leaves the three to be damaged.
    std::erase_if(items, [&](const Entity* item) { return !std::ranges::count(lost, ItemType(*item)); });
    ChooseAll(items);
    PlayThroughTurn(8);
    followUntilRan(1035);
    EXPECT_EQ(match->playmat->OnTurn(), 9);
    EXPECT_THAT(NeverRan(), ElementsAre(1036, 1037, 1038));
  }
}

TEST_F(WandererLessonTest, AQuestWhoseRewardIsCancelledIsNotDoneAndIsAskedForAgain) {
  StartLesson("Tutorial05");
  followUntilRan(1032);
  shown.clear();
  Decline();
  // The reward was declined, so the goal must not have been opened yet, and the text for the quest
  // comes again.
  EXPECT_THAT(Goals(), IsEmpty());
  EXPECT_THAT(Said(), ElementsAre("Tutorial5.turn4.quest2", "Tutorial5.turn4.huntbynight"));
  followUntilRan(1035);
  EXPECT_THAT(Said(), Contains("Tutorial5.turn4.reward"));
  // One quest, not two: the cancelled attempt must leave no trace in the count.
  EXPECT_EQ(learner().CompletedQuests(Suits::Mouse), 1);
}

TEST_F(WandererLessonTest, TheTrustOfTheAllianceOpensTheLastGoalsWhichWinTogether) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("Tutorial05", seed);
    followUntilRan(1035);
    aidTheAllianceTwice();
    EXPECT_THAT(NeverRan(), IsEmpty());
    EXPECT_THAT(Goals(), ElementsAre("501 1/1 done", "502 0/1", "503 0/1", fmt::format("504 {}/15", Points(Wendrik))));
    Reload();
    // What the script has allowed or barred must outlast the reload above.
    EXPECT_TRUE(learner().NotDisabled("Undo") && learner().NotDisabled("CannotAttack_2"));
    EXPECT_FALSE(Player(FenlowAlliance).NotDisabled("CannotAttack_3"));

    ASSERT_TRUE(PlayToTheEnd());
    EXPECT_THAT(Goals(), testing::Each(testing::EndsWith("done")));
  }
}

TEST_F(WandererLessonTest, NobodyIsAskedToExploreWhenNoRuinIsLeft) {
  StartLesson("Tutorial05");
  followUntilRan(1035);
  // With the three ruins in the box there is nothing left to explore. The pending question was
  // made with them on the board, so AskAgain has to follow.
  for (int clearing : {3, 6, 7}) RuinIn(Node(clearing))->MoveTo(*match->playmat->box);
  AskAgain();
  aidTheAllianceTwice();
  // With ruins on the board this goal opens as 0/1. Here it has to count as done at once, or the
  // lesson could not be won.
  EXPECT_THAT(Goals(), Contains("502 1/1 done"));
}

TEST_F(WandererLessonTest, MayBeLeftAndContinued) {
  ExpectLeavingMakesNoDifference("Tutorial05", 8);
  EXPECT_EQ(Points(Wendrik), 4);
  EXPECT_THAT(Standing(), ElementsAre(21));
}

}  // namespace
}  // namespace tutorials
