/*
 * Plays Ostrel Bryx's actions through the prompts of a running match and checks their costs,
 * placements, events and undo. A test sets up the home position, adds pieces and cards, and then
 * calls BeginActions so that the offer is made for that board; after that it uses an ability and
 * answers what it asks. A Position() taken before an action is compared with one taken after the
 * undo, or after a cancelled choice. The last tests give the player a judgement with fixed values
 * and ask an offered ability which target it prefers, and with what rank.
 */
#include "game/factions/ostrel/ostrel_abilities.h"

#include "engine/tc_attributes.h"
#include "game/factions/ostrel/march_judgement.h"
#include "game/factions/ostrel/ostrel_test.h"
#include "game/indifferent_profile.h"

namespace game {
namespace {

using testing::HasSubstr;

class OstrelActions : public OstrelTest {
 protected:
  enum Button { WorkshopButton, SawmillButton, RecruiterButton };

  // The ability takes the clearing first and then asks for the kind of building, so a test that
  // stops in between has to use the ability itself.
  void Build(int clearing, Button button) {
    Use(abilities::BuildAbility, {&Node(clearing)});
    ChooseButton(button);
  }
  // Starts a march and makes its first move. The ability stays open for a second move, which
  // MarchOn makes or Decline gives up.
  void March(int from, int to, int warriors = 1) {
    Use(abilities::MarchAbility, {WarriorOn(from)});
    MoveTo(to, warriors);
  }
  // Using the ability again would be a new action, so the second move only answers the question
  // for its source.
  void MarchOn(int from, int to, int warriors = 1) {
    Choose(*WarriorOn(from));
    MoveTo(to, warriors);
  }
  Entity* Card(int index) { return Ostrel().hand->Children().at(index); }

  // How often an achievement was announced since the last call.
  int Announced(std::string_view achievement) {
    // The exchange empties the list for all achievements, not just the one asked for, so a second
    // call sees only what was sent in between.
    return static_cast<int>(std::ranges::count_if(std::exchange(messages, {}), [&](const Sent& sent) {
      return JSON::ToJSON(sent.message).find(achievement) != std::string::npos;
    }));
  }
};

TEST_F(OstrelActions, EachIsTakenBackWithoutATraceAlsoAfterAReload) {
  // Each entry must be undone by a single Undo, also the march of two moves. In that one the
  // warrior from 3 joins the one on 5, which is why two can go on to 9.
  const std::pair<const char*, std::function<void()>> actions[] = {
      {"build", [&] { Build(1, WorkshopButton); }},
      {"recruit", [&] { Use(abilities::RecruitAbility); }},
      {"overwork", [&] { Use(abilities::OverworkAbility, {Card(0)}); }},
      {"bird", [&] { Use(abilities::SpendBirdForAction, {Card(1)}); }},
      {"march", [&] { March(3, 5), MarchOn(5, 9, 2); }},
      {"one move", [&] { March(3, 5), Decline(); }},
  };
  for (const auto& [name, act] : actions) {
    SCOPED_TRACE(name);
    SetUpHome();
    PutWood({3});
    // Two warriors against a warrior and a recruiter are a tie, which goes to the other faction.
    // Recruiting makes it 3 to 2, so the undo has to give back the rule of the clearing as well as
    // the warrior.
    PutWarriors(SkerraDynasties, 2, Node(4));  // a recruit wins it back
    SetHand(OstrelBryx, {Fox, Bird});
    BeginActions();
    const auto before = Position();
    act();
    // Starting from 3, spending a bird card adds an action and the others cost one. A march that
    // ends after one move costs as much as a full one.
    EXPECT_EQ(Actions(), name == std::string("bird") ? 4 : 2);
    // Reloading first means that the undo can rely only on what was saved with the match.
    Reload();
    Undo();
    EXPECT_EQ(Position(), before);
    EXPECT_TRUE(IsAt(ActionPrompt));
    EXPECT_FALSE(CanUndo());
  }
}

TEST_F(OstrelActions, ComputersForgetADominanceCardWhenItsDiscardIsTakenBack) {
  SetUpHome();
  // With a second sawmill a bird card fits two clearings, so overwork stops to ask for one. The
  // first step below ends at that question, when the card is already known to be discarded.
  Put(Sawmill, {9});
  Player(SkerraDynasties).SetAttribute(TCAttributes::IsAIPlayer, true);
  // The same card serves all four steps, because each of them ends with the card back in the hand.
  Entity* card = SetHand(OstrelBryx, {archetypes::DominanceBird})[0];
  const auto remembered = [&] {
    return !Player(SkerraDynasties).GetAttributeValue(KavonAttributes::RememberedDominanceCards, {}).empty();
  };
  const std::pair<const char*, std::function<void()>> steps[] = {
      {"overwork that is cancelled", [&] { Use(abilities::OverworkAbility, {card}); }},
      {"overwork", [&] { Use(abilities::OverworkAbility, {card}), Choose(Node(0)); }},
      {"bird", [&] { Use(abilities::SpendBirdForAction, {card}); }},
      {"field hospital", [&] { Choose(*card); }},
  };
  for (const auto& [name, step] : steps) {
    SCOPED_TRACE(name);
    // The hospital is set up just for the last step, as its question would otherwise come before
    // the action prompt that the other steps need.
    if (name == std::string("field hospital"))
      Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(3).entityID, {1}}});
    BeginActions();
    step();
    EXPECT_TRUE(remembered());
    // A finished step is undone, while one that still waits for an answer and has nothing to undo
    // is declined. Both ways must clear the memory.
    CanUndo() ? Undo() : Decline();
    EXPECT_FALSE(remembered());
  }
}

// ---- Building

TEST_F(OstrelActions, BuildingPaysTheNearestWoodAndScoresItsSlot) {
  SetUpHome();
  // With the one on 4 this makes two recruiters on the board, so the next one costs 2 wood and
  // scores 2 points.
  Put(Recruiter, {9});
  PutWood({1, 2, 2, 10});
  Watch({"PostBuildLocationSelected", "PostBuild", "PostBuildRecruiter"});
  BeginActions();
  Build(1, RecruiterButton);
  EXPECT_THAT(BuildingsOnBoard(Recruiter), ElementsAre(1, 4, 9));
  EXPECT_EQ(Node(1).FactionCounts().at(OstrelBryx), 3) << "a warrior and two buildings";
  // Both pieces from 2 are taken and the one on the building site itself stays.
  EXPECT_THAT(WoodOnBoard(), ElementsAre(1, 10)) << "that of a neighbour goes first";
  EXPECT_EQ(Points(OstrelBryx), 2);
  EXPECT_THAT(Events(), ElementsAre("PostBuildLocationSelected", "PostBuild", "PostBuildRecruiter"));
  // The third recruiter uncovers the first additional draw, and the players are told so.
  EXPECT_THAT(Told(), Contains(HasSubstr("IncreaseCardDraw")));
}

TEST_F(OstrelActions, BuildingNeedsRuleASlotAndWood) {
  SetUpHome();
  BeginActions();
  // The clearings have rule and slots, but without wood the ability isn't offered at all.
  EXPECT_FALSE(OfferedAbility(abilities::BuildAbility));
  PutWood({0});
  PutWarriors(SkerraDynasties, 1, Node(2));
  BeginActions();
  // Missing are 0, whose slot holds the sawmill, 2, where one warrior each is a tie that goes to
  // the opponent, and 8, where Ostrel has no piece. The single wood on 0 is enough for all others,
  // as the second building of each kind costs 1.
  EXPECT_THAT(Clearings(TargetsOf(*OfferedAbility(abilities::BuildAbility))), ElementsAre(1, 3, 4, 5, 6, 7, 9, 10, 11));
}

TEST_F(OstrelActions, NothingIsSpentOnABuildingThatIsNotBuilt) {
  SetUpHome();
  // A second sawmill raises the price of the next to 2, and there is just one wood. Together with
  // the empty recruiter supply this disables two buttons for different reasons.
  Put(Sawmill, {9});
  PutWood({1});
  LeaveInSupply(*Ostrel().SupplyForBuildingType(Recruiter), 0);
  BeginActions();
  const auto before = Position();
  // The type is spelled out because a list that mixes an int with enumerators has no common type
  // to deduce. Here -1 stands for leaving the question without a button.
  for (int button : std::initializer_list<int>{-1, SawmillButton, RecruiterButton}) {
    Use(abilities::BuildAbility, {&Node(1)});
    const auto& buttons = Question<ArchetypeCustomChoiceRequired>().buttons;
    // The first half of the condition keeps -1 from being used as an index.
    EXPECT_TRUE(button < 0 || buttons.at(button)->GetAttributeValue(KavonAttributes::Disabled, false));
    ChooseButton(button);
    EXPECT_EQ(Position(), before) << button;
  }
  // Giving no clearing cancels one question earlier, and must cost nothing either.
  Use(abilities::BuildAbility, {});
  EXPECT_EQ(Position(), before);
}

TEST_F(OstrelActions, ALessonTakesAwayTheButtonOfABuilding) {
  SetUpHome();
  PutWood({1});
  Ostrel().SetAttribute(KavonAttributes::TutorialDisabledActions, std::vector<std::string>{"BuildWorkshop"});
  BeginActions();
  Use(abilities::BuildAbility, {&Node(1)});
  // The button is left out instead of being disabled, so the remaining ones move up and the Button
  // values no longer fit. Index 0 is now the sawmill.
  EXPECT_EQ(ButtonCount(), 2);
  ChooseButton(0);
  EXPECT_THAT(BuildingsOnBoard(Sawmill), ElementsAre(0, 1));
}

TEST_F(OstrelActions, AnAdvancedPlayerChoosesWoodWhereThatMatters) {
  const auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->kavonPlayers[0]->advancedMode = true;
  SetUpHome(settings);
  // Takes the recruiter off 4, so that the recruiter track is at its start again and costs
  // nothing.
  Clear(Node(4));
  PutWood({0, 0, 1});
  // Three buildings get built here. The fourth action keeps the turn from ending after the last of
  // them.
  BeginActions(4);

  Build(2, RecruiterButton);
  ASSERT_TRUE(IsAt(ActionPrompt)) << "the first of a track is free";
  const auto before = Position();
  Build(1, SawmillButton);
  // One wood is due and there is some in two clearings, so the choice makes a difference and is
  // put to the player.
  EXPECT_THAT(Clearings(Offered()), ElementsAre(0, 0, 1));
  // An empty answer calls off the building, not only the choice of wood.
  ChooseAll({});
  EXPECT_EQ(Position(), before);

  Build(1, SawmillButton);
  Choose(*FirstWood(Node(1)));
  EXPECT_THAT(WoodOnBoard(), ElementsAre(0, 0));
  Build(3, WorkshopButton);
  EXPECT_THAT(WoodOnBoard(), ElementsAre(0)) << "all of it lay in one clearing";
}

// ---- Marching

TEST_F(OstrelActions, AMarchGoesOnAfterAReloadAndACancelledMove) {
  SetUpHome();
  Watch({"PostMarchOne", "PostMarchAction"});
  BeginActions();
  const auto before = Position();
  Use(abilities::MarchAbility, {WarriorOn(3)});
  // Declining the destination of the first move calls off the march, and the action isn't spent.
  Decline();
  EXPECT_EQ(Position(), before);

  March(3, 5);
  Reload();
  Choose(*WarriorOn(5));
  Decline();
  // After a first move that stands, declining a destination only leads back to the choice of a
  // source.
  ASSERT_TRUE(IsAt("SelectSource"));
  MarchOn(5, 9, 2);
  EXPECT_EQ(Own(9), 3);
  EXPECT_EQ(Actions(), 2);
  // The first event is fired again after the reload, because the match was saved before it.
  EXPECT_THAT(Events(), ElementsAre("PostMarchOne", "PostMarchOne", "PostMarchAction"));
  // A single undo covers both moves, although the match was reloaded between them.
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(OstrelActions, TheLastActionComesBackWhenAResumedMarchIsTakenBack) {
  SetUpHome();
  BeginActions(1);
  const auto before = Position();
  March(3, 5);
  Reload();
  // Position() includes the number of actions and whether a march is under way, so both have to
  // return to what they were before the first move.
  Undo();
  EXPECT_TRUE(IsAt(ActionPrompt));
  EXPECT_EQ(Position(), before);
}

TEST_F(OstrelActions, AMoveThatOutragesIsFinal) {
  SetUpHome(FenlowAlliance);
  PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(5));
  SetHand(OstrelBryx, {Fox, Mouse});
  BeginActions();
  March(3, 5);
  // Plays through whatever the sympathetic clearing demands until the march asks for its second
  // source.
  PlayUntil(OstrelBryx, "SelectSource");
  EXPECT_FALSE(CanUndo());
  const auto between = Position();

  MarchOn(5, 9, 2);
  // Takes back the second move alone. The first can't be undone any more, so the march has to
  // resume from the position between the two.
  Undo();
  Reload();
  ASSERT_TRUE(IsAt("SelectSource"));
  EXPECT_EQ(Position(), between);
  Decline();

  March(1, 2);
  // Now the first move is harmless and the second outrages, which makes both final at once.
  MarchOn(4, 5);
  PlayUntil(OstrelBryx, ActionPrompt);
  EXPECT_FALSE(CanUndo()) << "and so is the move before it";
  // The march that was ended after its first move and this one cost an action each: 3 - 2 = 1.
  EXPECT_EQ(Actions(), 1);
}

// ---- Recruiting

TEST_F(OstrelActions, RecruitingServesEveryRecruiterOnceATurn) {
  SetUpHome();
  Put(Recruiter, {9, 9});
  // Exactly one warrior for each of the three recruiters, so nobody is asked where to place them.
  // Clearing 9 has two recruiters and gets two.
  LeaveInSupply(*Ostrel().warriorArea, 3);
  BeginActions();
  Use(abilities::RecruitAbility);
  EXPECT_EQ(Own(4), 2);
  EXPECT_EQ(Own(9), 3);
  EXPECT_EQ(Log().back(), "Ostrel Bryx recruits 3 warriors.");
  EXPECT_EQ(Announced("mighty_army"), 1);

  // Puts a warrior back so that an empty supply can't be the reason why the ability is missing.
  // What remains is that it was used this turn.
  WarriorOn(9)->MoveTo(Ostrel().warriorArea);
  AskAgain();
  EXPECT_FALSE(OfferedAbility(abilities::RecruitAbility));
}

TEST_F(OstrelActions, TooFewRecruitsArePlacedOneByOne) {
  for (bool reloads : {false, true}) {
    SetUpHome();
    Put(Recruiter, {2, 9});
    // Two warriors for three recruiters, so the player decides. The first answer goes in with the
    // ability, and the reload then hits the question in the middle.
    LeaveInSupply(*Ostrel().warriorArea, 2);
    BeginActions();
    Use(abilities::RecruitAbility, {&Node(4)});
    if (reloads) Reload();
    EXPECT_THAT(PromptText(), HasSubstr("1 left"));
    // A recruiter that has been served isn't offered again.
    EXPECT_THAT(Clearings(Offered()), ElementsAre(2, 9));
    Choose(Node(9));
    EXPECT_THAT((std::array{Own(2), Own(4), Own(9), Actions()}), ElementsAre(1, 2, 2, 2));
    EXPECT_EQ(Log().back(), "Ostrel Bryx recruits 2 warriors.");
    Undo();
    // Both warriors return with one undo, which also leaves the board ready for the recruiting
    // after the loop.
    EXPECT_EQ(Ostrel().warriorArea->Children().size(), 2u);
  }

  Use(abilities::RecruitAbility, {});
  EXPECT_THAT((std::array{Own(2), Own(4), Own(9)}), ElementsAre(2, 2, 1)) << "without an answer, what there is";
}

// ---- Overwork

TEST_F(OstrelActions, OverworkTakesACardThatMatchesASawmill) {
  SetUpHome();
  Put(Sawmill, {9, 9});
  const auto cards = SetHand(OstrelBryx, {Rabbit, Mouse, Bird});
  Watch({"PostOverwork"});
  BeginActions();
  // The sawmills stand on 0, a fox clearing, and on 9, which the mouse card matches. The rabbit
  // card fits neither, and the bird card fits both.
  EXPECT_THAT(TargetsOf(*OfferedAbility(abilities::OverworkAbility)), ElementsAre(cards[1], cards[2]));

  const auto before = Position();
  Use(abilities::OverworkAbility, {cards[2]});
  // Clearing 9 is offered once although it holds two sawmills.
  EXPECT_THAT(Clearings(Offered()), ElementsAre(0, 9));
  Decline();
  EXPECT_EQ(Position(), before);
  // The event fires before the clearing is chosen, so it stays on record although the overwork was
  // cancelled.
  EXPECT_THAT(Events(), ElementsAre("PostOverwork"));

  Use(abilities::OverworkAbility, {cards[2]});
  Choose(Node(0));
  // Only 9 matches this card, so the wood is placed without a question.
  Use(abilities::OverworkAbility, {cards[1]});
  EXPECT_THAT(WoodOnBoard(), ElementsAre(0, 9));
  EXPECT_EQ(Actions(), 1);
  EXPECT_EQ(LogKeys().back(), "Log.Overwork");
  // An action is left, but the rabbit card is all that remains in the hand.
  EXPECT_FALSE(OfferedAbility(abilities::OverworkAbility));
}

TEST_F(OstrelActions, OverworkInTwoOwnTurnsInARowIsAnAchievement) {
  SetUpHome();
  // With two players, own turns are two numbers apart. Turn 3 follows turn 1 and counts; the
  // second overwork in turn 3 follows one in the same turn, and turn 7 comes after a gap, so
  // neither counts.
  for (const auto& [turn, announced] : {std::pair{1, 0}, {3, 1}, {3, 0}, {7, 0}}) {
    match->playmat->SetAttribute(TCAttributes::OnTurn, turn);
    SetHand(OstrelBryx, {Fox});
    BeginActions();
    Use(abilities::OverworkAbility, {Card(0)});
    EXPECT_EQ(Announced("overwork_twoturns"), announced) << turn;
  }
}

// ---- What the computer would choose

struct Judgement : IndifferentProfile, IOstrelMarchJudgement {
  OrderedMap<const Entity*, int> cardValues;
  // Empty means that there is no plan, and the march is then judged by movesFrom alone.
  std::optional<PlannedMarch> plan;
  OrderedMap<int, float> movesFrom;

  int CardValue(const Entity& card) override { return cardValues[&card]; }
  std::optional<PlannedMarch> CurrentMarchPlan() override { return plan; }
  float ValueOfBestMove(KavonBoardNode& origin) override { return movesFrom[origin.Index()]; }
};

class OstrelEvaluation : public OstrelActions {
 protected:
  void SetUp() override {
    SetUpHome();
    // The player's profile owns the judgement. The test keeps a plain pointer to change its
    // values, which is valid as long as the profile isn't replaced.
    Ostrel().aiProfile.reset(judgement = new Judgement);
  }
  // Returns the target that the computer would choose, and its rank.
  std::pair<Entity*, int> Best(const AbilityID& id) {
    // Evaluates the ability against a copy of the question now being asked, so the ability must be
    // on offer. Nothing is carried out.
    const KavonAIChoiceContext context(Ostrel(),
                                       Make<SelectionWithTargetsRequired>(Question<SelectionWithTargetsRequired>()));
    const auto choice = dynamic_cast<KavonAbilityDefinition&>(*OfferedAbility(id)).Evaluate(context);
    return {&Find(dynamic_cast<AIChoiceSelectionWithTargets&>(*choice).FirstResponse()), choice->rank};
  }

  Judgement* judgement = nullptr;
};

TEST_F(OstrelEvaluation, BuildsWhereItIsSafest) {
  PutWood({0});
  PutWarriors(OstrelBryx, 1, Node(2));
  PutWarriors(SkerraDynasties, 1, Node(5));
  BeginActions();
  // Clearing 2 has two warriors and no opponent. In 5 the single enemy warrior ties and takes the
  // rule, so it isn't a candidate.
  EXPECT_THAT(Best(abilities::BuildAbility), testing::Pair(&Node(2), 20 + 3 * 2 + 3));
  auto& build = dynamic_cast<KavonAbilityDefinition&>(*OfferedAbility(abilities::BuildAbility));
  // With one building of each kind on the board the next workshop scores 2, the sawmill and the
  // recruiter 1, and the highest counts.
  EXPECT_EQ(build.GetPossibleVPFromAbility(Ostrel()), 2);
}

TEST_F(OstrelEvaluation, SpendsItsCheapestCardAndRatherNoBird) {
  const auto cards = SetHand(OstrelBryx, {Bird, Bird, Bird, Fox});
  judgement->cardValues = {{cards[0], 3}, {cards[1], 1}, {cards[2], 1}, {cards[3], 1}};
  BeginActions();
  // Two birds share the lowest value, and the first of them is taken.
  EXPECT_THAT(Best(abilities::SpendBirdForAction), testing::Pair(cards[1], -1));
  // At equal value the fox card ranks 2 and a bird only 1, so the bird is kept.
  EXPECT_THAT(Best(abilities::OverworkAbility), testing::Pair(cards[3], 2));
  judgement->cardValues[cards[3]] = 2;
  // A difference of one in value is enough to outweigh that preference.
  EXPECT_THAT(Best(abilities::OverworkAbility), testing::Pair(cards[1], 1));
}

TEST_F(OstrelEvaluation, MarchesByItsPlanOrElseByTheBestMove) {
  BeginActions();
  // 4.5 is rounded to the even number.
  judgement->movesFrom = {{3, 30}, {4, 20}};
  EXPECT_THAT(Best(abilities::MarchAbility), testing::Pair(WarriorOn(3), 4));
  judgement->plan = {&Node(9), &Node(3), /*ordersMet=*/false, 7};
  // A plan whose orders aren't met yet decides the source and gives its own rank, whatever the
  // moves are worth.
  EXPECT_THAT(Best(abilities::MarchAbility), testing::Pair(WarriorOn(9), 7));
  judgement->plan->ordersMet = true;
  // Once the orders are met the values count again, but 3, the other clearing of the plan, is
  // passed over despite its 30. The 20 of clearing 4 gives 3, in proportion to the 4.5 above.
  EXPECT_THAT(Best(abilities::MarchAbility), testing::Pair(WarriorOn(4), 3));
}

}  // namespace
}  // namespace game
