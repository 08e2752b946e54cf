/*
 * Tests the industrial faction's computer in real turns and in whole matches. In OstrelDaylight,
 * Weights shows how the profile would rate each ability at the current question without answering
 * it, and TakeAction lets it answer until one action is done. Both use the same profile, so a plan
 * that is cached during one action steers the weights and answers that follow. OstrelMatches plays
 * complete games at each level against opponents that answer at random.
 */
#include <map>

#include "ai/ostrel/daylight_choice.h"
#include "ai/ostrel/ostrel_profile.h"
#include "ai/ostrel/survey.h"
#include "ai/register.h"
#include "game/factions/ostrel/ostrel_test.h"

namespace ai::ostrel {
namespace {

using namespace AIConstants;
using testing::Pair;

// The profile answers the questions of a real turn, one by one.
class OstrelDaylight : public OstrelTest {
 protected:
  void SetUp() override {
    SetUpHome();
    Ostrel().SetAttribute(KavonAttributes::AILevel, Hard);
    for (KavonPlayerEntity* player : match->players) player->aiProfile = std::make_unique<AIProfile>(*player);
    // The seat owns this profile and deletes it; the raw pointer only gives the tests access to
    // members that AIProfile doesn't have.
    Ostrel().aiProfile.reset(profile = new OstrelBryxAIProfile(Ostrel()));
  }

  // The weight of each ability, by its name.
  std::map<std::string, int> Weights() {
    const auto question = Make<SelectionWithTargetsRequired>(Question<SelectionWithTargetsRequired>());
    const KavonAIChoiceContext context(Ostrel(), question);
    // A survey reflects the board at the time it is made, so each call needs a new one. The
    // resulting map is sorted by name, which fixes the order that ElementsAre expects.
    Survey survey(*profile);
    std::map<std::string, int> weights;
    for (const auto& [ability, weight] : DaylightChoice(survey, profile->cachedPlan, context).Weigh()) {
      weights[ability->name] = weight;
    }
    return weights;
  }

  // Answers all questions of one action.
  void TakeAction() {
    // The check comes last because the first question is itself the action prompt. The loop also
    // stops when another player is asked, be it within an action or after the turn has ended.
    do {
      profile->MakeChoice(match->lastSelectionMessage);
    } while (!IsAt(ActionPrompt) && !IsAt(EndTurnPrompt) && Asked() == OstrelBryx);
  }

  OstrelBryxAIProfile* profile = nullptr;
};

TEST_F(OstrelDaylight, BuildsWhenItHasWoodAndElseOverworks) {
  SetHand(OstrelBryx, {Fox});
  BeginActions();
  EXPECT_EQ(Weights().at("OverworkAbility"), 15 + 8);
  TakeAction();
  EXPECT_THAT(WoodOnBoard(), ElementsAre(0));
  EXPECT_EQ(Weights().at("BuildAbility"), 1 + 1 + 30);
  TakeAction();
  EXPECT_GT(Points(OstrelBryx), 0);
  EXPECT_FALSE(profile->cachedPlan);
}

TEST_F(OstrelDaylight, WinsWithABuildingThatScoresWhatItNeeds) {
  PutWood({0});
  Ostrel().SetAttribute(KavonAttributes::VictoryPoints, 28);
  BeginActions();
  // A building that wins at once drives out all the other abilities, so the map has just one
  // entry.
  EXPECT_THAT(Weights(), ElementsAre(Pair("BuildAbility", 100)));
  // Choosing the ability, the place and the building takes several answers. The limit keeps a
  // profile that never wins from looping forever.
  for (int steps = 0; steps < 3 && !IsOver(); ++steps) profile->MakeChoice(match->lastSelectionMessage);
  EXPECT_TRUE(IsOver()) << "only a workshop is worth 2 points";
}

TEST_F(OstrelDaylight, MarchesToAnUnguardedBuildingAndThenAttacksIt) {
  Clear(Node(2));
  PutBuilding(SkerraDynasties, Roost, Node(2));
  PutWarriors(OstrelBryx, 4, Node(3));
  for (int clearing : {0, 4}) PutWarriors(OstrelBryx, 2, Node(clearing));
  // Recruiting counts as done, so it can't compete with the march for the first action.
  Ostrel().SetAttribute(KavonAttributes::HasRecruited, true);
  BeginActions();
  TakeAction();
  // Two of the four warriors from 3 are enough against a roost without defenders. The plan behind
  // this march then leads the second action to the battle.
  EXPECT_EQ(Own(2), 2);
  EXPECT_THAT(Ostrel().extraReports, ElementsAre(Pair("Plan-Removal", 1)));
  TakeAction();
  EXPECT_THAT(Pieces(SkerraDynasties, PieceTypes::Building, Node(2)), IsEmpty());
}

TEST_F(OstrelDaylight, FightsTheBattleThatItHasMarchedFor) {
  PutWarriors(SkerraDynasties, 2, Node(5));
  Ostrel().SetAttribute(KavonAttributes::HasRecruited, true);
  BeginActions(2);
  EXPECT_EQ(Weights().at("BattleAbility"), 0);
  // The plan carries the current turn, since one from an earlier turn would be dropped. Clearing 5
  // holds one warrior of its own: a march that is to end with 1 there is complete, and one that is
  // to end with 2 isn't.
  const auto weightIfPlannedFor = [&](int warriors) {
    profile->cachedPlan = {.turn = match->playmat->OnTurn(),
                           .firstMarch = {&Node(4), &Node(5), warriors},
                           .attack = AttackOrders{&Node(5), SkerraDynasties},
                           .score = 40};
    return Weights().at("BattleAbility");
  };
  EXPECT_GT(weightIfPlannedFor(1), 0);
  EXPECT_EQ(weightIfPlannedFor(2), 0) << "the second one hasn't marched yet";
}

TEST_F(OstrelDaylight, DoesNotMarchBackToWhereTheMarchBegan) {
  BeginActions();
  Use(abilities::MarchAbility, {WarriorOn(2)});
  MoveTo(1);
  // The test makes the first move and also picks 1 as the origin of the second, so the computer
  // only decides where that warrior goes from there.
  Choose(*WarriorOn(1));
  TakeAction();
  EXPECT_EQ(Own(2), 0) << "though nobody rules that clearing now";
}

TEST_F(OstrelDaylight, DoesNotMarchBackWithTheNextMarchEither) {
  PutWood({2});
  BeginActions();
  // The first march moves 9 to 10 and then 2 to 1. The second march starts in 1, so the profile
  // has to remember a move from an earlier action to avoid 2.
  Use(abilities::MarchAbility, {WarriorOn(9)});
  MoveTo(10);
  Choose(*WarriorOn(2));
  MoveTo(1);
  Use(abilities::MarchAbility, {WarriorOn(1)});
  profile->MakeChoice(match->lastSelectionMessage);
  const KavonBoardNode* destination = match->GetMoveInfo()->GetDestination(*match);
  ASSERT_TRUE(destination);
  EXPECT_NE(destination, &Node(2)) << "though its wood is unguarded now";
}

TEST_F(OstrelDaylight, RecruitsJustAheadOfAMarchFromARecruiter) {
  BeginActions();
  // Eleven clearings for eleven warriors, and the recruiter lacks a guard.
  EXPECT_EQ(Weights().at("RecruitAbility"), 4 + 2);
  profile->cachedPlan = {.turn = match->playmat->OnTurn(), .firstMarch = {&Node(4), &Node(5), 2}, .score = 40};
  // One above the march, so that the new warrior is on the board before the march leaves the
  // recruiter in 4. All other abilities give way to the plan.
  EXPECT_THAT(Weights(), ElementsAre(Pair("MarchAbility", 40), Pair("RecruitAbility", 41)));
  BeginActions(2);
  EXPECT_EQ(Weights().at("RecruitAbility"), 4 + 2);
  // Makes the plan one turn old. The dereference relies on the plan having survived the weighing
  // just before.
  --profile->cachedPlan->turn;
  EXPECT_LT(Weights().at("MarchAbility"), 40) << "the plan of an earlier turn is dropped";
}

TEST_F(OstrelDaylight, ANoviceSpendsABirdOnlyWhenItsActionsHaveRunOut) {
  SetHand(OstrelBryx, {Bird});
  BeginActions(1);
  // It could march and overwork, and the card is worth 95.
  EXPECT_EQ(Weights().at("SpendBirdForAction"), 40 * (2 - 1) + 38);
  BeginActions(2);
  EXPECT_FALSE(Weights().contains("SpendBirdForAction")) << "it has actions enough for both";
  Ostrel().SetAttribute(KavonAttributes::AILevel, Novice);
  EXPECT_FALSE(Weights().contains("SpendBirdForAction"));
  BeginActions(0);
  // The 40 for each missing action doesn't apply to a novice, which leaves 38.
  EXPECT_EQ(Weights().at("SpendBirdForAction"), 38);
  SetHand(OstrelBryx, {archetypes::AmbushBird});
  BeginActions(0);
  EXPECT_EQ(Weights().at("SpendBirdForAction"), -10);
}

TEST_F(OstrelDaylight, PassesWhenNothingIsWorthAnActionAndSaysWhy) {
  // Only clearing 0 keeps its pieces, so there is hardly anything left to do with the three
  // actions.
  for (int clearing = 1; clearing < 12; ++clearing) Clear(Node(clearing));
  BeginActions();
  // The switch is static and would stay on for later tests, so it is on for this one action only.
  Debug::EnableLoggingForAI(true);
  TakeAction();
  Debug::EnableLoggingForAI(false);
  EXPECT_EQ(Own(0), 1);
  EXPECT_EQ(Asked(), SkerraDynasties);
  EXPECT_THAT(log.Entries(), Contains(testing::Field(
                                 &LogEntry::Text, testing::HasSubstr("passing daylight with available actions: 3"))));
}

// ---- Whole matches

class RandomProfile : public AIProfile {
 public:
  using AIProfile::AIProfile;

 private:
  void choose(const KavonAIChoiceContext& context) override { kavonMatch.Write(RandomAnswer(*context.selection)); }
};

// The fixture fails for any error in the log.
class OstrelMatches : public PlayedMatchTest, public testing::WithParamInterface<Level> {
 protected:
  using enum Factions;

  OstrelMatches() {
    RegisterAI();
    // The capture copies the registered factory before the assignment replaces it, so RegisterAI
    // has to run first. Calling IAIProfile::make inside the lambda instead would make it call
    // itself without end.
    IAIProfile::make = [registered = IAIProfile::make](KavonPlayerEntity& player) {
      return player.faction == OstrelBryx ? registered(player) : std::make_unique<RandomProfile>(player);
    };
  }
  ~OstrelMatches() override { IAIProfile::make = nullptr; }
};

TEST_P(OstrelMatches, AreWonAgainstSeatsThatAnswerAtRandom) {
  constexpr int matches = 8;
  int lead = 0;
  // The fixed seeds make each run play the same eight set-ups, four on each map.
  for (int seed = 1; seed <= matches; ++seed) {
    const auto settings = Settings({OstrelBryx, SkerraDynasties, FenlowAlliance});
    settings->randomSeed = seed;
    settings->chosenMap = seed % 2 == 0 ? MapLayout::Fall : MapLayout::Winter;
    for (const auto& seat : settings->kavonPlayers) {
      seat->isHuman = false;
      seat->aiLevel = seat->faction == OstrelBryx ? GetParam() : Novice;
    }
    Start(settings);
    ASSERT_TRUE(IsOver());
    // Adds up the margin over the better opponent: 30 points against 20 and 14 add 10, and a match
    // that is lost lowers the sum.
    lead += Points(OstrelBryx) - std::max(Points(SkerraDynasties), Points(FenlowAlliance));
  }
  // Over many matches it ends eleven or more points ahead of the better of the two, and about ten behind when it
  // answers at random. Eight matches stray far from either, so the line is drawn halfway.
  EXPECT_GT(lead, 0);
}

// Makes one test for each level, so 24 matches are played in all.
INSTANTIATE_TEST_SUITE_P(AtEachLevel, OstrelMatches, testing::Values(Novice, Normal, Hard));

}  // namespace
}  // namespace ai::ostrel
