/*
 * Scripts the first lesson as data: a list of cues that react to game events, and a set of filters
 * that steer the learner's choices. The cues show dialogs, offer abilities one after another and
 * move the objectives, and completed objectives raise events that start further cues. The filters
 * work beside them and read the state of the match, including restrictions that the cues set or
 * lift. The lesson thus moves from marching to building, recruiting, a first battle and at last
 * the roost, whose destruction wins it.
 */
#include "game/board/assign_node_ruling_factions.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "tutorials/lessons/intruders.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// The learner begins with three warriors and a recruiter in the corner clearing 8, and a sawmill in clearing 9. The
// Skerra take no turns until their roost has appeared, so until then every turn is the learner's.
namespace tutorials {
namespace {

// Updates which faction rules each clearing, so that the banners on the board are right when the next text appears.
ActionPtr RaiseBanners(const Stage& stage) { return Make<AssignNodeRulingFactions>(stage.match); }

// clang-format off

class BasicsFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  // Fills the list of steers. The first argument of most entries is the turn, counted from 0, and
  // a condition at the end makes an entry lapse once its step is done.
  void Init() override {
    // Most entries are tied to this prompt, so they steer the main choice of the daylight phase
    // and leave other questions alone.
    const Prompt daylight = OstrelPrompts::Daylight;
    // On turn 0, three warriors stand in clearing 8. While they do, the march goes to 7. One
    // warrior leaves, two remain, and the entries with WarriorsAt(3, 8) give way to the march from
    // 8 to 9. On turn 1, the learner already has one recruiter, so building is steered until a
    // second one stands. Recruiting is steered while more than one action is left. The battle
    // entry lasts as long as the opponent's turns are disabled, which cue 1040 ends.
    filters = {
        MarchChoice(0, 8, daylight, WarriorsAt(3, 8)),
        SelectStepTwoLocation(0, 7, Prompts::Destination, WarriorsAt(3, 8)),
        MarchAmount(AnyTurn, 1, Steer::Force),
        MoveSourceChoice(0, 8, Prompts::Origin),
        SelectStepTwoLocation(0, 9, Prompts::Destination),
        FinishTurn(0, daylight),

        BuildBuilding(1, /*wherever*/ -1, BuildingExists(BuildingTypes::Recruiter, /*invert=*/true, 2)),
        SelectBuilding(1, BuildingTypes::Recruiter, Steer::Filter),
        ChooseAbility(1, abilities::RecruitAbility, daylight, HasMoreThanActions(1)),
        ChooseAbility(1, abilities::MarchAbility, daylight),

        BattleAgainstWarrior(AnyTurn, daylight, OpponentHasRestriction("PlayerTurn")),
        FinishTurn(AnyTurn, daylight, NoMoreActions()),
        ClearChoices(AnyTurn, daylight),
    };
  }
};

}  // namespace

// The named triggers below are shared by several cues, so that the camera, the texts and the
// objectives of one moment start from the same condition. Change a trigger here and all of them
// move together.
Lesson BasicsLesson() {
  using namespace TutorialConstants;
  // The number of MeetWarrior is also written out in the event name Objective_Completed_102. If it
  // changes here, the event name must change with it, or the first battle isn't introduced at
  // once.
  enum Goal { RuleClearings = 101, MeetWarrior = 102, DefeatWarrior = 103, DestroyRoost = 104 };

  // Names the Skerra player by faction, so the cues can restrict it or fix its dice.
  const Subject opponent = Seat(Factions::SkerraDynasties);
  // True as soon as the learner has something to attack. Checked after a march, it completes
  // MeetWarrior.
  const Premise canBattle = [](const Stage& stage) { return !stage.learner.GetTargetsToBattle().empty(); };

  // The counter starts at 2 and its goal is 5. This fires at 4, after two clearings have been
  // gained, so the Skerra warrior arrives before the objective is complete.
  const Trigger hasSpread{"PostMarchAction", ObjectiveAtOrGreater(RuleClearings, 4)};
  // Covers the case where the learner meets the warrior with actions to spare and can attack in
  // the same turn.
  const Trigger canBattleNow{"Objective_Completed_102", HasActionsLeft};
  // Covers the other case: the learner met the warrior with the last action. The battle is then
  // introduced at the start of the next daylight, unless the warrior is already defeated. Both
  // cases use dialog 9, so one Hide is enough.
  const Trigger canBattleNextTurn{"PreDaylightEvent", ObjectiveCompleted({MeetWarrior}), ObjectiveAt(DefeatWarrior, 0)};
  // The two objectives can be completed in either order, and the event comes with each. With the
  // warrior defeated at four clearings, nothing happens until the fifth is ruled.
  const Trigger forestIsSafe{"Objective_Completed", ObjectiveCompleted({RuleClearings, DefeatWarrior})};

  // Abilities are offered in step with the texts: marching at the opening, building on turn 1,
  // recruiting after the new recruiter, and battle once the warrior has been met. An ability
  // offered earlier would let the learner run ahead of the explanation. The dice of the first
  // battle are fixed at 2 for the learner and 0 for the opponent. A dialog put up with Asks is
  // removed by a later cue with the same id, such as 6, shown in 1007 and hidden in 1008, so the
  // two must be changed together.
  return {
    .wonBy = {DestroyRoost},
    .filters = MakeFilters<BasicsFilters>,
    .opening = {
      Disable(Playmat, {"Tooltips"}),
      Set(Playmat, KavonAttributes::StartingCameraAnchor, "Tutorial1GameStart"),
      Set(Playmat, KavonAttributes::SkipCameraIntro, true),
      Offer({abilities::MarchAbility}),
      HideVisualElements(Learner, {WarriorsInHud, ActionsCounter, CardDrawInHud, ShopInHud}),
      HideVisualElements(opponent, {OpponentPortrait}),
    },
    .cues = {
      // ---- Behind the scenes

      Once(1029, "GameStarted", {
        Disable(Learner, {"Craft", "Draw", "BuildWorkshop", "Undo"}),
        Disable(opponent, {"PlayerTurn", "Turmoil", "Draw"}),
      }),
      Once(1030, {"PrePlayerTurn", OnTurn(1)}, {
        Offer({abilities::BuildAbility}),
        ShowVisualElements(Learner, {ActionsCounter}),
      }),
      Once(1031, "PostBuildRecruiter", {Offer({abilities::RecruitAbility})}),
      Once(1032, {"PreBirdSong", OnTurn(1)}, {Camera(Node(8))}),
      Once(1033, "PostMarchOne", {Camera(Node(7))}),
      Once(1034, "PostBuildRecruiter", {CameraKept(Node(8), "SetupCorner")}),
      Once(1035, {"PostBirdsongEvent", OnTurn(1)}, {CameraKept(Node(8), "SetupCorner")}),
      Once(1036, {"PostRecruit", OnTurn(1)}, {Camera(Node(8))}),
      Once(1037, {"PostBirdsongEvent", OnTurn(2)}, {Reenable(Playmat, {"Tooltips"})}),
      Once(1038, {"Objective_Completed", ObjectiveCompleted({MeetWarrior})}, {
        Offer({abilities::BattleAbility}),
        Disable(Playmat, {"Tooltips"}),
      }),
      Always({"PostBattle", NoSkerraWarriorIsLeft}, {IncrementAndCompleteObjective(DefeatWarrior)}),
      Once(1039, "PostBattleLocationSelected", {FixRoll(Learner, 2), FixRoll(opponent, 0)}),
      Once(1040, forestIsSafe, {
        Reenable(opponent, {"PlayerTurn"}),
        RemoveObjective({RuleClearings, MeetWarrior, DefeatWarrior}),
        Reenable(Playmat, {"Tooltips"}),
      }),
      Always("RoostDestroyed", {
        RaiseBanners,
        IncrementAndCompleteObjective(DestroyRoost),
        Disable(Playmat, {"Tooltips"}),
      }),

      // ---- The first turn: marching and ruling

      EveryTime(1000, "GameStarted", {
        Narration("tutorial1.turn1.preintro", IntroDialog),
        Narration("tutorial1.turn1.intro", CatDialog),
        Ostrel.Says("tutorial1.turn2.goal"),
      }),
      Once(1001, "GameStarted", {SetObjective({RuleClearings, "tutorial1.goal.clearings", 2, 5})}),
      Always("PostMove", {MoveCounterForObjective(RuleClearings)}),
      Always("PostBattle", {MoveCounterForObjective(RuleClearings)}),
      Once(1002, "GameStarted", {CameraKept(Node(8))}),
      EveryTime(1003, "GameStarted", {Ostrel.Asks(1, "tutorial1.turn1.movelesson").AtStageOne()}),
      Once(1004, "PostMarchOne", {
        Hide(1),
        Highlight(2, ClearingBanner).On(Node(7)).Described("tutorial.clearingFlag"),
        Ostrel.Says("tutorial1.turn1.suits"),
        Highlight(20, RuleBanner).On(Node(7)).Described("tutorial.ruleFlag"),
        Ostrel.Says("tutorial1.turn1.control"),
        Hide(2, 20),
        Ostrel.Asks(3, "tutorial1.turn1.movelesson.2"),
      }),
      Once(1005, "PostMarchAction", {Hide(3), Ostrel.Asks(4, "tutorial1.turn1.endofturn")}),
      Once(1006, "PostPlayerTurn", {Hide(4)}),

      // ---- The second turn: wood, building and recruiting

      Once(1007, {"PostBirdsongEvent", OnTurn(1)}, {
        Highlight(5, WoodInHud).On(Learner).Described("tutorial.woodFlag"),
        Ostrel.Says("tutorial1.turn2.wood"),
        Hide(5),
        Ostrel.Asks(6, "tutorial1.turn2.build").AtStageOne(),
      }),
      Once(1008, "PostBuildLocationSelected", {Hide(6), Ostrel.Asks(7, "tutorial1.turn2.recruiter").AtStageOne()}),
      Once(1009, "PostBuildRecruiter", {Hide(7), Ostrel.Asks(8, "tutorial1.turn2.daylight")}),
      Once(1010, "PostRecruit", {Hide(8)}),
      Once(1012, "PostRecruit", {/* only noted, for the next cue */}),
      Once(1011, {"OstrelChoice", HasRun(1012)}, {Ostrel.Asks(90, "tutorial1.turn2.daylight2")}),
      Once(1013, {"PostMarchAction", OnTurn(1)}, {Hide(90)}),
      Once(1014, {"PostDaylightEvent", OnTurn(1)}, {Ostrel.Says("tutorial1.turn2.endofturn")}),

      // ---- A warrior of the Skerra, and the first battle

      Once(1015, hasSpread, {SkerraWarriorArrives}),
      Once(1016, hasSpread, {Ostrel.Says("tutorial1.SkerraAppear")}),
      Once(1017, hasSpread, {
        SetObjective({MeetWarrior, "tutorial1.goal.movewarriorstoskerra", 0, 1}),
        SetObjective({DefeatWarrior, "tutorial1.goal.defeatallskerra", 0, 1}),
      }),
      Always({"PostMarchAction", canBattle}, {IncrementAndCompleteObjective(MeetWarrior)}),
      Once(1018, canBattleNow, {CameraKept(SkerraWarriorsClearing)}),
      Once(1019, canBattleNow, {Ostrel.Asks(9, "tutorial1.firstbattle.intro")}),
      Once(1020, canBattleNextTurn, {CameraKept(SkerraWarriorsClearing)}),
      Once(1021, canBattleNextTurn, {Ostrel.Asks(9, "tutorial1.firstbattle.intro")}),
      Once(1022, "PostBattleLocationSelected", {Hide(9)}),
      Once(1023, "PreBattleOnBattleScene", {
        Ostrel.Says("tutorial1.firstbattle.dice.revamp"),
        Ostrel.Says("Tutorial1.firstbattle.dice.2.revamp"),
      }),
      Once(1024, "PostBallOfViolenceScene", {
        Highlight(11, TotalHits).On(opponent),
        Ostrel.Says("tutorial1.firstbattle.remove.revamp"),
        Hide(11),
      }),

      // ---- The roost of the Skerra

      Once(1025, forestIsSafe, {
        CameraKept(Board),
        SkerraRoostArrives,
        SetObjective({DestroyRoost, "tutorial1.goal.destroy2roosts", 0, 1}),
      }),
      Once(1026, forestIsSafe, {Ostrel.Says("tutorial1.roostintroduction")}),
      Once(1027, {"BattleStarted", IsInCombatArea(BuildingTypes::Roost)}, {Ostrel.Says("tutorial1.roostbattle")}),
      Once(1028, "RoostDestroyed", {Ostrel.Says("tutorial1.destroyroost")}),
    },
  };
}

// clang-format on

}  // namespace tutorials
