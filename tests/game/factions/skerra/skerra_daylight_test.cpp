/*
 * Resolves the decree in daylight, follows failed columns into turmoil, and plays the evening's
 * scoring and discarding. A test chooses a leader, fills columns with Decree, and lets
 * ResolveDecree jump to the activations; there Choose names a piece or clearing together with the
 * card to spend on it. Reloads and undos are placed between the steps to check that used cards,
 * points and log agree with the step the game returns to. Two fixtures prepare harder starts: a
 * save caught inside a battle, and a supply that runs out of warriors.
 */
#include "game/battle/battle_phases.h"
#include "game/factions/skerra/skerra_test.h"

namespace game {
namespace {

using enum DecreeTypes;
using SkerraDaylight = SkerraTest;
using SkerraTurmoil = SkerraTest;
using SkerraEvening = SkerraTest;

TEST_F(SkerraDaylight, ResolvesColumnByColumnAndTakesEachStepBack) {
  Lead(archetypes::WreckerLeader);
  Entity& rabbit = Decree(Recruit, Rabbit);
  PutRoost(10);
  Watch({"PreSkerraResolveRecruit", "SkerraPostRecruit", "SkerraPostMove", "BuildRoost", "SkerraPostBuild"});
  ResolveDecree();
  const std::vector<std::string> logBefore = Log();

  EXPECT_THAT(Clearings(Offered()), ElementsAre(8));
  Choose(Node(8), {&rabbit});
  ASSERT_TRUE(IsAt("DaylightAction_Move"));
  Choose(WarriorIn(8), {Seat().vizierOne});
  Choose(Node(9));
  ChooseNumber(2);
  EXPECT_THAT(Clearings(Offered()), ElementsAre(9));
  Choose(Node(9), {Seat().vizierTwo});
  EXPECT_EQ(Node(9).FactionCounts().at(Skerra), 3) << "with the roost";
  // Six warriors and one recruit make seven, of which two moved to clearing 9. There they and the
  // new roost count as three pieces.
  EXPECT_EQ(Warriors(Skerra, Node(8)), 5);
  EXPECT_NE(RoostIn(Node(9)), nullptr);
  // This is the third roost, after those in clearings 8 and 10, and the third is the one that adds
  // a card to the draw.
  EXPECT_THAT(Told(), Contains("IncreaseCardDraw at SkerraDynasties"));
  EXPECT_THAT(Events(), ElementsAre("PreSkerraResolveRecruit", "SkerraPostRecruit", "SkerraPostMove", "BuildRoost",
                                    "SkerraPostBuild"));
  ASSERT_TRUE(IsAt("endturnconfirmation"));

  Reload();
  // The steps come back in reverse order, and from the reloaded game, so the save has to carry
  // them as well.
  for (const char* prompt : {"_Build", "_Move", "_Recruit"}) {
    Undo();
    EXPECT_TRUE(IsAt(prompt)) << Prompt();
  }
  EXPECT_THAT(Node(9).Children(), IsEmpty());
  EXPECT_EQ(Node(9).GetAttributeValue(KavonAttributes::RulingFaction), Factions::Invalid);
  EXPECT_EQ(Warriors(Skerra, Node(8)), 6);
  EXPECT_EQ(Log(), logBefore);
}

TEST_F(SkerraDaylight, GoingOnToTheEveningIsTakenBackByItself) {
  Lead(archetypes::WreckerLeader);
  DismissViziers();
  Entity& card = Decree(Recruit, Rabbit);
  PutCard(archetypes::DuskMoveRabbit, *Seat().persistentArea);
  ResolveDecree();
  Choose(Node(8), {&card});
  ASSERT_TRUE(IsAt("FenlowAllianceDaylightAction")) << Prompt();
  Decline();
  ASSERT_TRUE(IsAt("ChooseInterruptCards")) << Prompt();
  Undo();
  EXPECT_TRUE(IsAt("FenlowAllianceDaylightAction")) << Prompt();
  // The first undo returns from the evening alone. The recruit, with its spent card, is a step of
  // its own and needs a second undo.
  EXPECT_TRUE(IsExhausted(card));
  Undo();
  EXPECT_TRUE(IsAt("DaylightAction_Recruit")) << Prompt();
}

TEST_F(SkerraDaylight, WhoCraftsAgainIsInNoColumn) {
  Lead(archetypes::WreckerLeader);
  JumpTo(Skerra, Checkpoints::Daylight);
  ASSERT_TRUE(IsAt("DaylightActivations.NoActions")) << Prompt();
  Decline();
  ASSERT_TRUE(IsAt("DaylightAction_Move")) << Prompt();
  Undo();
  Reload();
  ASSERT_TRUE(IsAt("DaylightActivations.NoActions")) << Prompt();
  // Zero means that no column is being resolved, although the Move column had already been reached
  // before the undo.
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::SelectionPhase), 0);
}

TEST_F(SkerraDaylight, ACancelledMoveKeepsItsCard) {
  Lead(archetypes::WreckerLeader);
  ResolveDecree();
  Choose(WarriorIn(8), {Seat().vizierOne});
  Decline();
  EXPECT_TRUE(IsAt("DaylightAction_Move"));
  // The vizier was named along with the warrior, but a card is spent only when the move is carried
  // out.
  EXPECT_FALSE(IsExhausted(*Seat().vizierOne));
}

TEST_F(SkerraDaylight, ABattleThatIsResumedUsesUpItsCard) {
  Lead(archetypes::VanguardLeader);
  DismissViziers();
  const EntityID card = Decree(Battle, Rabbit).entityID;
  PutWarriors(Ostrel, 6, Node(8));
  // The ambush card makes the defender a question in the middle of the battle, which gives the
  // reload a point to resume from.
  SetHand(Ostrel, {archetypes::AmbushBird});
  ResolveDecree();
  Choose(WarriorIn(8, Ostrel), {&Find(card)});
  ASSERT_EQ(Asked(), Ostrel);

  Reload();
  LoadDice(1, 0);
  Decline();
  EXPECT_EQ(Warriors(Ostrel, Node(8)), 4);  // one of the hits is the Vanguard's
  EXPECT_TRUE(IsExhausted(Find(card)));
  EXPECT_FALSE(Seat().GetAttributeValue(KavonAttributes::ChosenCardForExhausting));
  EXPECT_FALSE(Seat().GetAttributeValue(KavonAttributes::HasTurmoiledThisGame, false));
}

// Some saves of a battle aren't followed by a question. Only a program that was killed resumes from them.
class SkerraKilledInBattle : public SkerraTest {
 protected:
  // Attacks in the rabbit clearing 8, and resumes from the first save at that phase. The attack in the fox clearing 7
  // is still to come.
  void AttackUntil(int phase) {
    Lead(archetypes::WreckerLeader);
    DismissViziers();
    rabbit = Decree(Battle, Rabbit).entityID;
    fox = Decree(Battle, Fox).entityID;
    PutWarriors(Ostrel, 6, Node(8));
    PutWarriors(Ostrel, 6, Node(7));
    PutWarriors(Skerra, 3, Node(7));
    ResolveDecree();
    // Set after the decree has been reached, so that saves made before the attack are not caught.
    // This matters most for the phase None, which may also hold outside a battle.
    killedAt = phase;
    LoadDice(2, 0);
    Choose(WarriorIn(8, Ostrel), {&Find(rabbit)});
    // Replaces the latest save with the caught one before loading. If no save was made at that
    // phase, value() throws and the test fails instead of resuming from elsewhere.
    savedFile = lastSave.value();
    Reload();
  }
  // Keeps a copy of the first save at the wanted phase. Once lastSave is filled, later saves of
  // the same phase, including those after the reload, leave it alone.
  void afterSave(const SaveData&) override {
    if (killedAt && !lastSave && CurrentBattlePhase(*match) == *killedAt) lastSave = savedFile;
  }

  EntityID rabbit, fox;
  std::optional<int> killedAt;
  std::optional<SaveData> lastSave;
};

TEST_F(SkerraKilledInBattle, OneThatHasHardlyBegunIsFoughtAndUsesUpItsCard) {
  AttackUntil(ServerPhases::ChooseAllies);
  EXPECT_TRUE(IsExhausted(Find(rabbit)));
  EXPECT_THAT(Clearings(Offered()), ElementsAre(7));
}

TEST_F(SkerraKilledInBattle, OneThatIsOverHasUsedUpItsCard) {
  AttackUntil(ServerPhases::None);
  // Six less the two hits. Fighting the battle again after the reload would cost the defender
  // more.
  EXPECT_EQ(Warriors(Ostrel, Node(8)), 4);
  EXPECT_THAT(Clearings(Offered()), ElementsAre(7));
}

TEST_F(SkerraDaylight, AMoveIntoSympathyMakesTheStepsBeforeItFinal) {
  // Lead knows only two factions, so this match is set up by hand to include the owner of the
  // sympathy token.
  const auto settings = Settings({Skerra, Ostrel, Factions::FenlowAlliance});
  settings->GetPlayerInitData(Skerra)->skerraStartingLeader = archetypes::ArtificerLeader;
  Start(settings);
  FinishSetup();
  PutToken(Factions::FenlowAlliance, TokenTypes::Sympathy, Node(9));
  SetHand(Skerra, {Mouse, Mouse});
  ResolveDecree();
  Choose(Node(8), {Seat().vizierTwo});
  Choose(WarriorIn(8), {Seat().vizierOne});
  Choose(Node(9));
  // Six warriors and the one just recruited, so the whole group moves.
  ChooseNumber(7);
  EXPECT_TRUE(IsAt("Outrage")) << Prompt();
  EXPECT_FALSE(CanUndo());
}

TEST_F(SkerraTurmoil, TellsWhyAColumnFails) {
  const struct {
    DecreeTypes column;
    ArchetypeID card;
    std::function<void()> arrange;
    const char* prompt;
    const char* logKey;
  } cases[] = {
      {Recruit, Fox, [] {}, "Turmoil_Recruit", "Log.Turmoil.recruit"},
      {Recruit, Bird, [&] { LeaveInSupply(0); }, "recruit.trumoil.notEnoughWarriors", "Log.Turmoil.recruit.nowarriors"},
      {Move, Fox, [] {}, "Turmoil_Move", "Log.Turmoil.move"},
      {Move, Fox,
       [&] {
         // Their only way leads into a clearing that was scorched.
         PutWarriors(Skerra, 1, Node(7));
         // Two enemies against one warrior deny Skerra the rule of clearing 7, so it cannot simply
         // march out to any neighbour.
         PutWarriors(Ostrel, 2, Node(7));
         Create<KavonItem>(*match, ItemTypes::Torch).MoveTo(Node(8));
       },
       "Turmoil_Move", "Log.Turmoil.move"},
      {Battle, Bird, [] {}, "Turmoil_Battle", "Log.Turmoil.battle"},
      {Build, Fox, [] {}, "build.turmoil.noControl", "Log.Turmoil.build"},
      {Build, Bird, [] {}, "build.turmoil.noBuildableSpots", "Log.Turmoil.build"},
      {Build, Fox,
       [&] {
         // With the roost in clearing 8 these make seven and empty the supply. The warrior in 10
         // provides a clearing to build in, so that the missing roosts are the reason for the
         // failure.
         for (int clearing = 1; clearing <= 6; ++clearing) PutRoost(clearing);
         PutWarriors(Skerra, 1, Node(10));
       },
       "build.turmoil.noRoosts", "Log.Turmoil.build.noroosts"},
  };
  // Lead starts a fresh match for each case. The reason enters the log only when the player
  // declines the turmoil question, not when the question appears.
  for (const auto& [column, card, arrange, prompt, logKey] : cases) {
    Lead(archetypes::WreckerLeader);
    DismissViziers();
    Decree(column, card);
    arrange();
    ResolveDecree();
    EXPECT_TRUE(IsAt(prompt)) << Prompt();
    EXPECT_THAT(LogKeys(), Not(Contains(logKey))) << "it may still be averted";
    Decline();
    EXPECT_THAT(LogKeys(), Contains(logKey));
  }
}

TEST_F(SkerraTurmoil, IsToldOnceWhateverIsTriedBefore) {
  Lead(archetypes::WreckerLeader, [](auto& seat) { seat.startingVP = 10; });
  DismissViziers();
  Decree(Recruit, Fox);
  Entity& dominance = *SetHand(Skerra, {archetypes::DominanceMouse})[0];
  ResolveDecree();
  // Playing the dominance card and undoing it returns to the same turmoil question twice, which
  // must not add a line to the log.
  for (int times = 0; times < 2; ++times) {
    EXPECT_TRUE(Question().attributes->GetAttributeValue(KavonAttributes::CanActivateDominance, false))
        << "or keys begin at the card";
    Choose(dominance);
    ASSERT_TRUE(IsAt("Turmoil_Recruit")) << Prompt();
    Undo();
  }
  Decline();
  EXPECT_THAT(LogKeys(), Contains("Log.Turmoil.recruit").Times(1));
}

TEST_F(SkerraTurmoil, CostsAPointForEachBirdOnceAndNoMoreThanThePlayerHas) {
  // Three birds lie in the decree: the two viziers, which are not dismissed here, and the one
  // added. The loss is 3 plus the additional points, capped at what the player has: 5 - 3 = 2,
  // while 4 - (3 + 2) stops at 0. One effect is told for each point really lost.
  const struct {
    int before, additional, after, effects;
  } cases[] = {{5, 0, 2, 3}, {2, 0, 0, 2}, {4, 2, 0, 4}};
  for (const auto& [before, additional, after, effects] : cases) {
    Lead(archetypes::WreckerLeader, [&](auto& seat) {
      seat.startingVP = before;
      seat.additionalLostPointsOnTurmoil = additional;
    });
    const std::vector cards = {&Decree(Recruit, Fox), &Decree(Battle, Bird), &Decree(Build, Mouse)};
    ResolveDecree();
    Decline();
    EXPECT_EQ(Seat().pointSources.at("turmoil"), after - before);
    EXPECT_EQ(std::ranges::count(Told(), "TurmoilVP at SkerraDynasties"), effects);
    EXPECT_THAT(Log().back(), testing::HasSubstr(fmt::format("bird cards: {}.", std::min(before, 3))));
    for (const Entity* card : cards) EXPECT_EQ(card->Parent(), match->playmat->discard);

    Reload();
    ASSERT_TRUE(IsAt("ChooseLeader"));
    // The points were taken before the save, and loading it must not take them again.
    EXPECT_EQ(Points(Skerra), after);
    ChooseButton(0);
    EXPECT_THAT(Seat().DecreeCards(), ElementsAre(Seat().vizierTwo, Seat().vizierOne));
    EXPECT_FALSE(Seat().GetAttributeValue(KavonAttributes::InTurmoil, false));
  }
}

TEST_F(SkerraTurmoil, LeadersServeAgainWhenAllHave) {
  Lead(archetypes::WreckerLeader);
  // The first leader has served, so three are on offer, then two, then one. After the fourth falls
  // the list is filled again with all four.
  for (int leaders : {3, 2, 1, 4}) {
    DismissViziers();
    Decree(Recruit, Fox);
    ResolveDecree();
    Decline();
    EXPECT_EQ(ButtonCount(), leaders);
    ChooseButton(0);
  }
}

TEST_F(SkerraTurmoil, AScenarioMayKeepTheLeaderOrForbidTurmoil) {
  Lead(archetypes::WreckerLeader, [](auto& seat) { seat.keepLeaderOnTurmoil = true; });
  Entity& fox = Decree(Recruit, Fox);
  Seat().SetAttribute(KavonAttributes::TutorialDisabledActions, std::vector<std::string>{"Turmoil"});
  ResolveDecree();
  EXPECT_EQ(Asked(), Ostrel);
  EXPECT_EQ(fox.Parent(), &Column(Recruit));

  // Lifts the ban. The fox is still in its column, so the same decree now fails, and with the
  // leader kept no choice of a new one follows.
  Seat().SetAttribute(KavonAttributes::TutorialDisabledActions, std::vector<std::string>());
  ResolveDecree();
  Decline();
  EXPECT_EQ(Asked(), Ostrel);
  EXPECT_TRUE(Seat().UsingLeader(archetypes::WreckerLeader));
  EXPECT_THAT(Seat().DecreeCards(), ElementsAre(Seat().vizierOne, Seat().vizierTwo));
}

TEST_F(SkerraDaylight, WhatIsUsedBesideTheDecreeStaysUsedAfterAReload) {
  Lead(archetypes::WreckerLeader);
  PutWarriors(Ostrel, 1, Node(8));
  const EntityID peek = PutCard(archetypes::HandPeekMouse, *Seat().persistentArea).entityID;
  ResolveDecree();
  Choose(Find(peek), {TargetsOf(Find(peek)).at(0)});
  ASSERT_TRUE(IsAt("DaylightAction_Move")) << Prompt();
  Reload();
  ASSERT_TRUE(IsAt("DaylightAction_Move")) << Prompt();
  // The question is the same before and after the card is used, so its absence from the offer is
  // what shows that the use was saved.
  EXPECT_THAT(Offered(), Not(Contains(&Find(peek))));
}

class SkerraShortOfWarriors : public SkerraTest {
 protected:
  // The Rallier recruits the last warrior.
  void SetUp() override {
    Lead(archetypes::RallierLeader);
    LeaveInSupply(1);
    PutWarriors(Ostrel, 1, Node(8));
    PutCard(archetypes::HandPeekMouse, *Seat().persistentArea);
    SetHand(Ostrel, {Fox});
    ResolveDecree();
    // The Rallier recruits two, but one warrior is left. Clearing 8 goes from six to seven, the
    // vizier is spent, and the second recruit leads to the turmoil question where these tests
    // begin.
    Choose(Node(8), {Seat().vizierTwo});
  }
};

TEST_F(SkerraShortOfWarriors, AnAbilityAvertsTheTurmoil) {
  EXPECT_EQ(Warriors(Skerra, Node(8)), 7);
  EXPECT_TRUE(IsExhausted(*Seat().vizierTwo));
  EXPECT_THAT(Log(), Contains(testing::HasSubstr("for the Rallier in a")));
  ASSERT_TRUE(IsAt("notEnoughWarriors"));
  Entity& card = *Seat().persistentArea->Children().at(0);
  EXPECT_THAT(Question().attributes->GetAttributeValue(KavonAttributes::StepTwoSelectionPhaseButton, {}),
              Contains(testing::Pair(Offered().at(0)->entityID, PhaseButtonTypes::Cancel)));
  Choose(card, {TargetsOf(card).at(0)});
  EXPECT_TRUE(IsAt("DaylightAction_Battle")) << Prompt();
}

TEST_F(SkerraShortOfWarriors, TakingBackTheLastStepTakesBackItsAnnouncement) {
  ASSERT_TRUE(IsAt("notEnoughWarriors"));
  Undo();
  EXPECT_TRUE(IsAt("DaylightAction_Recruit")) << Prompt();
  EXPECT_THAT(LogKeys(), Not(Contains("Log.Turmoil.recruit.nowarriors")));
}

TEST_F(SkerraShortOfWarriors, AReloadDoesNot) {
  Reload();
  // The game resumes before the recruit, not at the turmoil question. Recruiting again meets the
  // same shortage, so leaving is no way out.
  ASSERT_TRUE(IsAt("DaylightAction_Recruit")) << Prompt();
  Choose(Node(8), {Seat().vizierTwo});
  Decline();
  EXPECT_TRUE(IsAt("ChooseLeader"));
}

TEST_F(SkerraEvening, ScoresTheRoostsOnceThoughTheGameIsLeftWhileDiscarding) {
  Lead(archetypes::WreckerLeader);
  PutRoost(9);
  PutRoost(10);
  SetHand(Skerra, {Fox, Fox, Fox, Fox, Fox});
  JumpTo(Skerra, Checkpoints::Evening);
  EXPECT_EQ(Seat().hand->Children().size(), 7);
  // Three roosts give two points and one extra card, hence five cards held and two drawn. The
  // score must stay at 2 when the evening is resumed during the discarding.
  EXPECT_EQ(Points(Skerra), 2);
  Choose(*Offered().at(0));

  Reload();
  EXPECT_EQ(Seat().hand->Children().size(), 6);
  PlayToTurnOf(Ostrel);
  EXPECT_EQ(Points(Skerra), 2);
}

TEST_F(SkerraEvening, WhoeverWinsByTheRoostsIsNotAskedToDiscard) {
  Lead(archetypes::WreckerLeader, [](auto& seat) { seat.startingVP = 29; });
  PutRoost(9);
  SetHand(Skerra, {Fox, Fox, Fox, Fox, Fox});
  JumpTo(Skerra, Checkpoints::Evening);
  // Two roosts add one point to 29, which ends the game although six cards would be in hand.
  EXPECT_TRUE(IsOver());
}

}  // namespace
}  // namespace game
