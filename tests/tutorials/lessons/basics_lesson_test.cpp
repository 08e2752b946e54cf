/*
 * Checks the first lesson against what its texts promise, over several seeds and with a learner
 * who leaves and comes back. The filters lead the opening turns. Later the choice is free, and the
 * fixture's own ChooseFreely steers toward battles, because the last goal is met by fighting and
 * not by points. The tests stop at numbered cues or turns and then compare the board, the goals
 * and the steps on screen.
 */
#include <algorithm>
#include <utility>

#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;
using testing::IsSubsetOf;

// Overrides the free choice only in the action phase and for the destination of a march. All other
// questions go on to the computer.
class BasicsLessonTest : public LessonTest {
  // Fights and marches toward the Skerra, because the computer would rather build.
  void ChooseFreely() override {
    if (IsAt("OstrelBryxChoicePhase")) {
      // A battle comes before any march, and its first target will do.
      if (Entity* battle = OfferedAbility(abilities::BattleAbility))
        return Choose(*battle, {TargetsOf(*battle).front()});
      if (Entity* march = OfferedAbility(abilities::MarchAbility)) {
        for (Entity* warrior : TargetsOf(*march)) {
          // Only a warrior next to a clearing with Skerra pieces marches. If there is none, the
          // computer chooses the action.
          const auto& around = dynamic_cast<KavonBoardNode&>(*warrior->Parent()).Neighbors();
          if (std::ranges::any_of(around, holdsSkerra)) return Choose(*march, {warrior});
        }
      }
    }
    if (IsAt("SelectDestination")) {
      for (Entity* clearing : Offered()) {
        // Completes the march that was begun above, whose warrior was picked for having such a
        // neighbor.
        if (holdsSkerra(clearing)) return Choose(*clearing);
      }
    }
    LessonTest::ChooseFreely();
  }

  static bool holdsSkerra(const Entity* place) {
    // Any piece of the Skerra counts, buildings as well as warriors, as long as it lies directly
    // in the clearing.
    return std::ranges::any_of(place->Children(), [](Entity* piece) { return Faction(*piece) == SkerraDynasties; });
  }
};

TEST_F(BasicsLessonTest, TheFirstTwoTurnsAreAsTheirTextsSay) {
  StartLesson("Tutorial01");
  EXPECT_THAT(Said(), ElementsAre("tutorial1.turn1.preintro", "tutorial1.turn1.intro", "tutorial1.turn2.goal",
                                  "tutorial1.turn1.movelesson"));
  EXPECT_THAT(Goals(), ElementsAre("101 2/5"));
  EXPECT_EQ(Player(OstrelBryx).NumRuledClearings(), 2);
  // The march must be the only ability that the learner can select at the first question.
  EXPECT_THAT(Player(OstrelBryx).GetAttributeValue(KavonAttributes::PossibleAvailableSelections, {}),
              ElementsAre(OfferedAbility(abilities::MarchAbility)->entityID));

  PlayThroughTurn(0);
  EXPECT_EQ(Suit(Node(7)), Suits::Fox);
  for (int clearing : {7, 8, 9}) EXPECT_EQ(Warriors(OstrelBryx, Node(clearing)), 1);
  EXPECT_THAT(Goals(), ElementsAre("101 3/5"));
  EXPECT_EQ(Player(OstrelBryx).GetActiveTokens(TokenTypes::Wood).size(), 1u);

  FollowUntil([&] { return Ran().contains(1011); });
  EXPECT_EQ(Player(OstrelBryx).GetActiveBuildings(BuildingTypes::Recruiter).size(), 2u);
  EXPECT_EQ(Points(OstrelBryx), 1);
  EXPECT_EQ(Player(OstrelBryx).GetAttributeValue(KavonAttributes::RemainingActions), 1);
  EXPECT_THAT(Standing(), ElementsAre(90));
}

TEST_F(BasicsLessonTest, IsWonByDestroyingTheRoostWhereverTheSkerraCome) {
  for (int seed = 1; seed <= 4; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("Tutorial01", seed);
    // Follows one question at a time, so that the log is checked before each answer. The Skerra
    // must not have had a turn before cue 1025.
    for (; !Ran().contains(1025); Follow()) ASSERT_THAT(Log(), Not(Contains("Turn of Skerra Dynasties")));
    EXPECT_THAT(Goals(), ElementsAre("104 0/1"));
    EXPECT_THAT(Log(), Contains("The dice fall: 2 for Ostrel Bryx, 0 for Skerra Dynasties."));
    // From here on the Skerra may take turns, while the tasks of the scenario are still open.
    EXPECT_TRUE(Player(SkerraDynasties).NotDisabled("PlayerTurn"));
    EXPECT_FALSE(match->playmat->GetAttributeValue(KavonAttributes::CompletedScenarioTasks, false));
    ASSERT_TRUE(PlayToTheEnd());
    EXPECT_THAT(Goals(), ElementsAre("104 1/1 done"));
    // The first battle is announced on one of two days.
    EXPECT_THAT(NeverRan(), IsSubsetOf({1018, 1019, 1020, 1021}));
    EXPECT_THAT(Said(), Contains("tutorial1.firstbattle.intro"));
    EXPECT_THAT(Standing(), IsEmpty());
  }
}

TEST_F(BasicsLessonTest, ALearnerWhoComesBackIsAskedAgainAndSeesTheGoals) {
  StartLesson("Tutorial01");
  FollowUntil([&] { return Ran().contains(1009); });
  // Without this, Said would still list the dialogs from before the reload.
  shown.clear();
  Reload();
  EXPECT_THAT(Said(), ElementsAre("tutorial1.turn2.daylight"));
  EXPECT_THAT(Goals(), ElementsAre("101 3/5"));
}

TEST_F(BasicsLessonTest, MayBeLeftAndContinued) {
  ExpectLeavingMakesNoDifference("Tutorial01", 2);
  // The second run began with an empty list, so this counts over all its reloads. The intro must
  // not come again when the learner returns.
  EXPECT_EQ(std::ranges::count(Said(), "tutorial1.turn1.intro"), 1);
  EXPECT_THAT(Player(OstrelBryx).GetAttributeValue(KavonAttributes::HiddenVisualElements, {}),
              Not(Contains("ActionsCounter")));

  // The learner leaves and comes back whenever the goals change, also on the way to each battle and after it.
  for (std::vector<std::string> goals; !IsOver(); Follow()) {
    // exchange stores the current goals and returns the earlier ones, so the lesson is reloaded
    // when the two differ. The list starts empty, so the first pass reloads too if there is any
    // goal.
    if (std::exchange(goals, Goals()) != Goals()) Reload();
  }
  EXPECT_THAT(Goals(), ElementsAre("104 1/1 done"));
  EXPECT_THAT(Standing(), IsEmpty());
}

}  // namespace
}  // namespace tutorials
