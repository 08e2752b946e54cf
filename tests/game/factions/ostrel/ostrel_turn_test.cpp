/*
 * Checks Ostrel Bryx outside its single actions: the supplies and building tracks, the search for
 * wood, the set-up and the phases of a turn. The set-up tests call Start and answer each placement
 * themselves, while most others begin with SetUpHome and jump to a phase. Many of them go on to
 * undo, often with a reload next to it, because prompts, counters and log lines must all return to
 * the earlier step. Several turn tests open a field hospital first, since that gives a step before
 * the one under test to which the undo can go back.
 */
#include "game/factions/ostrel/ostrel_test.h"

// The seat, its set-up and the phases of its turn.
namespace game {
namespace {

using testing::HasSubstr;

// ---- The seat

using OstrelSeat = OstrelTest;

TEST_F(OstrelSeat, BeginsWithAllItsPieces) {
  Start({OstrelBryx, SkerraDynasties});
  EXPECT_EQ(Ostrel().warriorArea->Children().size(), 25u);
  // The keep lies in the same area, so the wood has to be counted by kind and not by the size of
  // the area.
  EXPECT_EQ(std::ranges::count_if(Ostrel().tokensArea->Children(), IsWood), 8);
  EXPECT_EQ(Ostrel().Keep()->Parent(), Ostrel().tokensArea);
  EXPECT_FALSE(IOstrelPlayerPropertiesUtils::HasPiecesOnBoard(Ostrel()));
  for (BuildingTypes type : OstrelBuildingTypes) EXPECT_EQ(Ostrel().SupplyForBuildingType(type)->Children().size(), 6u);
  // For a building of another faction the supply is simply null, whereas asking for its cost is an
  // error.
  EXPECT_EQ(Ostrel().SupplyForBuildingType(Roost), nullptr);
  EXPECT_THROW(Ostrel().GetBuildingCost(Roost), std::invalid_argument);
}

TEST_F(OstrelSeat, ReadsItsTracksByTheBuildingsThatAreLeft) {
  struct Row {
    int cost, sawmill, workshop, recruiter, draws;
  };
  // The index of a row is the number of buildings of each kind on the board. The last row is a
  // full track: nothing is left to pay for or to score, but the two additional draws remain.
  const Row afterBuilding[] = {{0, 0, 0, 0, 0}, {1, 1, 2, 1, 0}, {2, 2, 2, 2, 0}, {3, 3, 3, 3, 1},
                               {3, 4, 4, 3, 1}, {4, 5, 5, 4, 2}, {0, 0, 0, 0, 2}};
  Start({OstrelBryx, SkerraDynasties});
  for (const Row& row : afterBuilding) {
    SCOPED_TRACE(&row - afterBuilding);
    EXPECT_EQ(Ostrel().GetVPForBuilding(Sawmill), row.sawmill);
    EXPECT_EQ(Ostrel().GetVPForBuilding(Workshop), row.workshop);
    EXPECT_EQ(Ostrel().GetVPForBuilding(Recruiter), row.recruiter);
    EXPECT_EQ(Ostrel().AdditionalDraws(), row.draws);
    for (BuildingTypes type : OstrelBuildingTypes) {
      // The three kinds share one row of costs and differ only in points.
      EXPECT_EQ(Ostrel().GetBuildingCost(type), row.cost);
      // There are six pieces of each kind, so after the last row there is none left to put down.
      // The address tells the rows apart because the loop variable is a reference.
      if (&row != &afterBuilding[6]) Put(type, {5});
    }
  }

  // A lost building covers its slot again.
  for (int lost = 0; lost < 2; ++lost) {
    Entity& recruiter = *Ostrel().GetActiveBuildings(Recruiter).front();
    // The destination is asked for as if the opponent had removed the building, and leads back to
    // the supply.
    recruiter.MoveTo(Ostrel().GetRemoveDestination(recruiter, Player(SkerraDynasties)));
  }
  // Six recruiters less two are four, so the row with index 4 applies: cost 3 and one additional
  // draw.
  EXPECT_EQ(Ostrel().GetBuildingCost(Recruiter), 3);
  EXPECT_EQ(Ostrel().AdditionalDraws(), 1);
}

TEST_F(OstrelSeat, FindsWoodRingByRingThroughRuledClearings) {
  SetUpHome();
  PutWood({0, 1, 5, 10});
  BeginActions();
  const auto found = [&](int amount, bool nextTurn = false) {
    return Clearings(Ostrel().WoodAttachedToNode(Node(0), amount, nextTurn));
  };
  // Wood comes in whole rings, and the clearing itself belongs to the first ring with its
  // neighbours. So asking for 1 returns two pieces.
  EXPECT_THAT(found(1), ElementsAre(1, 0));
  // The first ring holds only two, so the next one is added and brings in the wood on 5.
  EXPECT_THAT(found(3), ElementsAre(0, 5, 1));
  EXPECT_EQ(found(4).size(), 4u);
  // There are four pieces in all. If the amount can't be reached the result is empty, not a part
  // of it.
  EXPECT_THAT(found(5), IsEmpty());
  // The sawmill on 0 will have made another wood by then, so the first ring is enough for three.
  EXPECT_THAT(found(3, /*nextTurn=*/true), ElementsAre(1, 0, 0));

  // The decree faction wins ties, and so cuts off all beyond.
  for (int clearing : {2, 3, 4}) PutWarriors(SkerraDynasties, Own(clearing) + 1, Node(clearing));
  BeginActions();
  // In 2 and 3 the opponent leads by 2 to 1, and in 4 two warriors tie with a warrior and a
  // recruiter. Only the wood on 0 and 1 is still connected.
  EXPECT_EQ(found(2).size(), 2u);
  EXPECT_THAT(found(3), IsEmpty());
}

TEST_F(OstrelSeat, DefendsItsKeepWhereTheScenarioSaysSo) {
  const auto settings = Settings({OstrelBryx, SkerraDynasties});
  // The option belongs to the settings of the match, so it has to be there before the set-up
  // starts it.
  settings->options["DefendKeep"] = "True";
  SetUpHome(settings);
  PutWarriors(OstrelBryx, 2, Node(0));
  BeginActions();
  // Three warriors stand with the keep now, and none of them is available for a move.
  EXPECT_THAT(Clearings(Ostrel().GetNodeToMoveFromWarriors()), testing::AllOf(Not(Contains(0)), Contains(1)));
  PutWarriors(OstrelBryx, 1, Node(0));
  // The fourth warrior frees the whole group and not just itself: the list names a clearing once
  // for each warrior.
  EXPECT_THAT(Clearings(Ostrel().GetNodeToMoveFromWarriors()), Contains(0).Times(4));
}

// ---- The set-up

class OstrelSetup : public OstrelTest {
 protected:
  // Tells how far the set-up has come. The value is kept on the playmat and so must survive a
  // reload.
  int Step() { return match->playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0); }
  std::vector<int> Garrisons() { return Clearings(Ostrel().GetActivePieces(PieceTypes::Warrior, OstrelBryx)); }
};

TEST_F(OstrelSetup, PlacesKeepWarriorsAndThreeBuildings) {
  Watch({"PostKeepPlaced", "PostWarriorsPlaced", "PreBuildSawmill", "PostBuildSawmill"});
  Start({OstrelBryx, SkerraDynasties});
  // Only four clearings can take the keep.
  EXPECT_THAT(Clearings(Offered()), ElementsAre(0, 2, 8, 11));
  Choose(Node(0));
  // Every clearing gets one warrior except 8, where the opponent's six will stand.
  EXPECT_THAT(Garrisons(), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 9, 10, 11));
  // The buildings go to the clearing of the keep or next to it.
  EXPECT_THAT(Clearings(Offered()), ElementsAre(0, 1, 3, 4));
  Choose(Node(0));
  EXPECT_THAT(Events(), ElementsAre("PostKeepPlaced", "PostWarriorsPlaced", "PreBuildSawmill", "PostBuildSawmill"));

  Reload();
  EXPECT_EQ(Step(), 3);
  EXPECT_TRUE(IsAt("Workshop"));
  // The sawmill has filled the only slot of 0.
  EXPECT_THAT(Clearings(Offered()), ElementsAre(1, 3, 4));
  Choose(Node(3));
  EXPECT_THAT(Clearings(Offered()), ElementsAre(1, 4)) << "a ruin takes the other slot";
  Choose(Node(4));
  // After the last building the set-up waits once more, as the final chance to undo. Declining
  // makes it final and passes on to the opponent.
  EXPECT_TRUE(IsAt("ostrelBryxSetupUndo"));
  Decline();

  EXPECT_EQ(Asked(), SkerraDynasties);
  EXPECT_EQ(Step(), 11);
  EXPECT_EQ(Warriors(SkerraDynasties, Node(8)), 6);
  EXPECT_THAT(BuildingsOnBoard(Sawmill), ElementsAre(0));
  EXPECT_THAT(BuildingsOnBoard(Workshop), ElementsAre(3));
  EXPECT_THAT(BuildingsOnBoard(Recruiter), ElementsAre(4));
  EXPECT_FALSE(CanUndo());
}

TEST_F(OstrelSetup, IsTakenBackStepByStep) {
  Start({OstrelBryx, SkerraDynasties});
  // Holds the prompt and the position before each choice, to be compared from the last one
  // backwards.
  std::vector<std::pair<std::string, std::vector<std::string>>> steps;
  for (int clearing : {2, 2, 1, 7}) {
    steps.emplace_back(Prompt(), Position());
    Choose(Node(clearing));
  }
  for (; !steps.empty(); steps.pop_back()) {
    Undo();
    // Each undo is followed by a reload, so the steps that are still open to undo must be part of
    // the saved match.
    Reload();
    EXPECT_EQ(Prompt(), steps.back().first);
    EXPECT_EQ(Position(), steps.back().second);
  }
}

TEST_F(OstrelSetup, IsTakenBackFromAnOlderSavedGameThatDoesNotNameTheWarriors) {
  Start({OstrelBryx, SkerraDynasties});
  Choose(Node(2));
  // Removes the list of placed warriors from the undo record, which leaves the undo to find them
  // on its own.
  GetLatestUndoNode(*match)->RemoveAttribute(KavonAttributes::ChosenTargets);
  Undo();
  EXPECT_THAT(Garrisons(), IsEmpty());
}

TEST_F(OstrelSetup, TheKeepThatAScenarioPlacesIsNotTakenBack) {
  const auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->kavonPlayers[0]->startingTokens = {{TokenTypes::Keep, 0}};
  Start(settings);
  EXPECT_FALSE(CanUndo());
  Choose(Node(1));
  // Takes back the sawmill. This is as far as it goes, as placing the keep was no choice of the
  // player.
  Undo();
  EXPECT_TRUE(IsAt("Sawmill")) << Prompt();
  EXPECT_FALSE(CanUndo());
  EXPECT_EQ(Ostrel().ClearingWithKeep(), &Node(0));
}

TEST_F(OstrelSetup, GuardsThreeSawmillsInAScenario) {
  const auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->scenarioName = "Campaign25";
  for (const char* option : {"SawmillSetup", "SkipOstrelWarriors"}) settings->options[option] = "True";
  settings->scenarioRules = {.sawmillsGuarded = true, .sawmillsScore = false};
  // A warrior of the other faction that is on the board before the keep is placed.
  settings->kavonPlayers[1]->startingWarriors = {6};
  Start(settings);
  Choose(Node(0));
  Undo();
  EXPECT_EQ(Warriors(SkerraDynasties, Node(6)), 1) << "taking back the keep leaves others alone";

  // The keep goes to 0, and the other three answers are all sawmills.
  for (int clearing : {0, 1, 1, 4}) Choose(Node(clearing));
  EXPECT_THAT(BuildingsOnBoard(Sawmill), ElementsAre(1, 1, 4));
  // There is one guard for each clearing with sawmills, not for each sawmill: 1 holds two of them
  // and gets one.
  EXPECT_THAT(Garrisons(), ElementsAre(1, 4));
  EXPECT_EQ(Ostrel().GetVPForBuilding(Sawmill), 0);
  Undo();
  EXPECT_THAT(BuildingsOnBoard(Sawmill), ElementsAre(1, 1));
  // The guards come with the third sawmill, so all of them leave when it is taken back.
  EXPECT_THAT(Garrisons(), IsEmpty());
}

TEST_F(OstrelSetup, GoesOnWithTooFewWarriorsAndNoRoomToBuild) {
  Start({OstrelBryx, SkerraDynasties});
  // Without undo there is no confirmation at the end, so the turn passes to the opponent with no
  // further answer.
  Ostrel().SetAttribute(KavonAttributes::TutorialDisabledActions, std::vector<std::string>{"Undo"});
  LeaveInSupply(*Ostrel().warriorArea, 2);
  // Leaves 0 as the only place to build, and the sawmill takes its slot.
  for (int clearing : {1, 3, 4}) Node(clearing).SetAttribute(KavonAttributes::BuildableSpots, 0);
  Choose(Node(0));
  Choose(Node(0));

  log.Expect(LogKind::Error, "starting Workshop");
  log.Expect(LogKind::Error, "starting Recruiter");
  EXPECT_EQ(Asked(), SkerraDynasties);
  // The two warriors go to the first clearings in order, and the rest stay empty.
  EXPECT_THAT(Garrisons(), ElementsAre(0, 1));
  // A building that finds no room is skipped with an error in the log and stays in the supply.
  EXPECT_EQ(Ostrel().SupplyForBuildingType(Workshop)->Children().size(), 6u);
}

// ---- The turn

using OstrelTurn = OstrelTest;

TEST_F(OstrelTurn, EachSawmillMakesWoodAndRecruitingIsAllowedAgain) {
  SetUpHome();
  Put(Sawmill, {9, 9});
  // Set as if left over from an earlier turn. The new turn has to clear it, or the ability would
  // be missing below.
  Ostrel().SetAttribute(KavonAttributes::HasRecruited, true);
  JumpTo(OstrelBryx);
  PlayUntil(ActionPrompt);
  EXPECT_THAT(WoodOnBoard(), ElementsAre(0, 9, 9));
  EXPECT_EQ(Actions(), 3);
  EXPECT_TRUE(OfferedAbility(abilities::RecruitAbility));
  // Making wood at the start of a turn must not be logged like the action that also makes wood at
  // a sawmill.
  EXPECT_THAT(LogKeys(), Not(Contains("Log.Overwork")));
}

TEST_F(OstrelTurn, ShortWoodIsPlacedByChoiceAndGoesBackWithTheStepBefore) {
  SetUpHome();
  Put(Sawmill, {2, 9});
  // With two pieces for three sawmills the player has to choose. The keep is on the board, so the
  // area holds nothing but wood.
  LeaveInSupply(*Ostrel().tokensArea, 2);
  SetHand(OstrelBryx, {Bird});
  Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(5).entityID, {1}}});
  JumpTo(OstrelBryx);
  // Turns down the field hospital, which comes before the wood.
  Decline();

  EXPECT_THAT(PromptText(), HasSubstr("2 left"));
  Choose(Node(9));
  Reload();
  EXPECT_THAT(PromptText(), HasSubstr("1 left"));
  // The sawmill served before the reload is remembered and not offered twice.
  EXPECT_THAT(Clearings(Offered()), ElementsAre(0, 2));
  Choose(Node(2));
  EXPECT_THAT(WoodOnBoard(), ElementsAre(2, 9));
  EXPECT_THAT(Log(), Contains(HasSubstr("sawmills of Ostrel Bryx: 2")));

  while (!IsAt("FieldHospitalSelection")) Undo();
  // Going back beyond the wood must clear the pieces and also the line that reports them, or the
  // next try would report them again.
  EXPECT_THAT(WoodOnBoard(), IsEmpty());
  EXPECT_THAT(Log(), Not(Contains(HasSubstr("sawmills of Ostrel Bryx: 2"))));
}

TEST_F(OstrelTurn, ThatNoWoodIsLeftIsToldOnceThoughTheStepBeforeIsTakenBack) {
  SetUpHome();
  LeaveInSupply(*Ostrel().tokensArea, 0);
  SetHand(OstrelBryx, {Bird});
  Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(5).entityID, {1}}});
  JumpTo(OstrelBryx);
  Decline();
  while (!IsAt("FieldHospitalSelection")) Undo();
  Decline();
  // The wood step ran twice without asking anything. A line that outlived the undo would show up
  // here as a second one.
  EXPECT_THAT(Log(), Contains(HasSubstr("sawmills of Ostrel Bryx: 0")).Times(1));
}

TEST_F(OstrelTurn, AKeepInTheSupplyIsNoWood) {
  SetUpHome();
  LeaveInSupply(*Ostrel().tokensArea, 1);
  // The area now holds two tokens for two sawmills, but only one is wood. If the keep were counted
  // there would seem to be enough, and the question below would not be asked.
  Ostrel().Keep()->MoveTo(Ostrel().tokensArea);
  Put(Sawmill, {9});
  JumpTo(OstrelBryx);
  ASSERT_TRUE(IsAt("ChooseWhereToPutWoodWithCount"));
  Choose(Node(9));
  EXPECT_THAT(WoodOnBoard(), ElementsAre(9));
}

TEST_F(OstrelTurn, WithoutActionsOnlyABirdCardIsOffered) {
  SetUpHome();
  Entity* bird = SetHand(OstrelBryx, {Fox, Bird})[1];
  Watch({"EndOfTurnWithBirdCard", "OstrelEndOfTurn", "OstrelChoice", "PostSpendBird"});
  BeginActions(0);
  // The action prompt still opens with no actions left, because the bird card can buy one.
  ASSERT_THAT(Offered(), ElementsAre(OfferedAbility(abilities::SpendBirdForAction)));
  EXPECT_THAT(TargetsOf(*Offered()[0]), ElementsAre(bird));
  Use(abilities::SpendBirdForAction, {bird});
  EXPECT_EQ(Actions(), 1);
  EXPECT_EQ(bird->Parent(), match->playmat->discard);
  // The event at the opening depends on the hand: it names the bird card at first, and is a
  // different one once that card is spent.
  EXPECT_THAT(Events(),
              ElementsAre("EndOfTurnWithBirdCard", "OstrelChoice", "PostSpendBird", "OstrelEndOfTurn", "OstrelChoice"));

  Use(abilities::RecruitAbility);
  // The bought action is used up and only the fox card is left, so this time the turn moves on to
  // its end.
  EXPECT_TRUE(IsAt(EndTurnPrompt));
}

TEST_F(OstrelTurn, TheLastActionCanBeTakenBackInTheEvening) {
  SetUpHome();
  BeginActions(1);
  const auto before = Position();
  Use(abilities::RecruitAbility);
  ASSERT_TRUE(IsAt(EndTurnPrompt));
  // The action phase is already over, so the undo has to reopen it as well as take back the
  // recruits.
  Undo();
  Reload();
  EXPECT_TRUE(IsAt(ActionPrompt));
  EXPECT_EQ(Position(), before);
}

TEST_F(OstrelTurn, CraftingStaysOpenWhenTheHospitalBeforeItIsTakenBack) {
  SetUpHome();
  // Once the dominance card has paid for the hospital, the bird can claim it. Before, there is nothing to do.
  const auto hand = SetHand(OstrelBryx, {archetypes::DominanceFox, Bird});
  Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(5).entityID, {1}}});
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  Choose(*hand[0]);
  ASSERT_TRUE(IsAt("DaylightActivations"));
  Undo();
  // The same payment must open crafting a second time. A conclusion drawn before the undo, that
  // daylight has nothing to offer, must not be kept.
  Choose(*hand[0]);
  EXPECT_TRUE(IsAt("DaylightActivations")) << Prompt();
}

TEST_F(OstrelTurn, UnusedActionsAreThereAgainWhenAStepOfDaylightIsTakenBack) {
  SetUpHome();
  const auto hand = SetHand(OstrelBryx, {Bird});
  Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(5).entityID, {1}}});
  BeginActions(2);
  Choose(*hand[0]);
  // Passes with two actions unused, which sets the counter to 0. The confirmation appears because
  // the hospital can still be undone.
  PlayUntil(EndTurnPrompt);
  EXPECT_EQ(Actions(), 0);
  Reload();
  Undo();
  EXPECT_TRUE(IsAt(ActionPrompt)) << "the step before the pass still stands";
  EXPECT_EQ(Actions(), 2);
  // The second undo goes behind the action phase, and the two actions must be kept there too.
  Undo();
  EXPECT_TRUE(IsAt("FieldHospitalSelection"));
  EXPECT_EQ(Actions(), 2);
}

TEST_F(OstrelTurn, RecruitersDrawMoreCards) {
  SetUpHome();
  Put(Recruiter, {9, 9});
  BeginActions();
  Decline();
  // No step was taken that could be undone, so passing leads straight to the opponent.
  EXPECT_EQ(Asked(), SkerraDynasties) << "there is nothing to confirm";
  // Three recruiters give one additional draw on top of the usual card, into a hand that was
  // empty.
  EXPECT_EQ(Ostrel().hand->Children().size(), 2u);
  EXPECT_EQ(Actions(), 0);
}

}  // namespace
}  // namespace game
