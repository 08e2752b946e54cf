#include "game/factions/skerra/skerra_dynasties_player.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;
using testing::IsSubsetOf;
using testing::UnorderedElementsAre;

class SkerraLessonTest : public LessonTest {
 protected:
  SkerraDynastiesPlayer& learner() { return *match->GetPlayerOfType<SkerraDynastiesPlayer>(); }
  std::vector<int> roosts() { return Clearings(learner().GetActiveBuildings(BuildingTypes::Roost)); }

  // After the learner had to take a card back, passes or puts a card into the column for moves. The computer would put
  // the same card into the same column again.
  void ChooseFreely() override {
    const bool hasTakenBack = shown.back().id == 1045 && IsAt("ChooseDecrees");
    if (!hasTakenBack) return LessonTest::ChooseFreely();
    if (MayDecline()) return Decline();
    put(Offered().front()->entityID, DecreeTypes::Move);
  }

  // Plays until the decree of this turn, when the learner has roosts in two mouse clearings. Replaces the learner's
  // hand with `cards`, and returns their ids.
  std::vector<EntityID> comeToDecreeOfTurn(int turn, const std::vector<ArchetypeID>& cards) {
    StartLesson("Tutorial03");
    FollowUntil([&] { return match->playmat->OnTurn() == turn && IsAt("ChooseDecrees"); });
    std::vector<EntityID> hand;
    for (const Entity* card : SetHand(SkerraDynasties, cards)) hand.push_back(card->entityID);
    learner().SaveGame({});
    Reload();
    shown.clear();
    return hand;
  }
  void put(const EntityID& card, DecreeTypes column) {
    Choose(Find(card), {learner().DecreePileForDecreeType(column)});
  }
};

TEST_F(SkerraLessonTest, LeadsToThreeRoostsAndThenIntoTurmoil) {
  StartLesson("Tutorial03");
  PlayThroughTurn(0);
  EXPECT_THAT(roosts(), UnorderedElementsAre(2, 7));
  EXPECT_EQ(Points(SkerraDynasties), 1);
  EXPECT_THAT(Goals(), ElementsAre("301 2/3"));

  PlayThroughTurn(2);
  EXPECT_THAT(roosts(), UnorderedElementsAre(2, 6, 7));
  EXPECT_EQ(Points(SkerraDynasties), 3);
  EXPECT_THAT(Goals(), IsEmpty());
  EXPECT_THAT(Standing(), ElementsAre(1000));

  PlayThroughTurn(3);
  EXPECT_THAT(roosts(), UnorderedElementsAre(2, 6));
  EXPECT_FALSE(learner().NotDisabled("Undo"));
  PlayThroughTurn(4);
  EXPECT_THAT(Said(), Contains("tutorial3.Turmoil.4"));
  EXPECT_TRUE(learner().NotDisabled("Undo"));
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(SkerraLessonTest, IsWonWithTenPoints) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("Tutorial03", seed);
    ASSERT_TRUE(PlayToTheEnd());
    EXPECT_THAT(Points(SkerraDynasties), testing::AllOf(testing::Ge(10), testing::Lt(16)));
    EXPECT_THAT(NeverRan(), IsEmpty());
  }
}

TEST_F(SkerraLessonTest, WarnsOfNoCardBeforeTheFirstTurmoil) {
  put(comeToDecreeOfTurn(4, {archetypes::AmbushRabbit})[0], DecreeTypes::Recruit);
  EXPECT_THAT(Said(), IsEmpty());
}

TEST_F(SkerraLessonTest, ACardThatCannotRecruitIsWarnedOfUntilItIsTakenBack) {
  const auto hand = comeToDecreeOfTurn(6, {archetypes::AmbushRabbit, archetypes::AmbushFox});
  // The bad card in the column for building may stay. It must not keep the warning about the other card on the screen.
  put(hand[0], DecreeTypes::Build);
  EXPECT_THAT(Said(), ElementsAre("tutorial3.badDecree.build"));
  put(hand[1], DecreeTypes::Recruit);
  EXPECT_THAT(Standing(), ElementsAre(1043));

  shown.clear();
  Reload();
  EXPECT_THAT(Said(), ElementsAre("tutorial3.badDecree.recruit"));
  Follow();
  EXPECT_EQ(Find(hand[1]).Parent(), learner().hand);
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(SkerraLessonTest, TheGoalShowsWhatATurmoilHasCostWhileTheNewLeaderIsChosen) {
  put(comeToDecreeOfTurn(6, {archetypes::AmbushRabbit})[0], DecreeTypes::Build);
  FollowUntil([&] { return IsAt("ChooseLeader"); });
  EXPECT_THAT(Goals(), ElementsAre("302 " + std::to_string(Points(SkerraDynasties)) + "/10"));
}

TEST_F(SkerraLessonTest, MayBeLeftAndContinued) {
  ExpectLeavingMakesNoDifference("Tutorial03", 4);
  EXPECT_THAT(Standing(), IsEmpty());
}

}  // namespace
}  // namespace tutorials
