/*
 * Builds a tutorial lesson in which the first turns of both sides are scripted and the rest is
 * played freely. The filters decide which choices stay open, and the cues react to the events that
 * those choices cause by explaining the next step, offering further abilities or fixing dice.
 * Goals link the stages: building twice unlocks new abilities and later ends the guidance. One
 * piece of state runs from the cues back to the filters, namely the mark birdWasSpent, which a cue
 * sets on the learner and a filter condition reads.
 */
#include <string>

#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/match/presentation_names.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// The learner plays Ostrel Bryx in the even turns, and the computer plays the Skerra in the odd turns. In the first two
// turns of each player, OstrelLessonFilters steers what they choose.
//
// The cards for these turns are on top of the deck. The learner first draws a mouse card, which the field hospital
// needs, and then the ambush card for the battle in the fox clearing 5.
namespace tutorials {
namespace {

// A mark for OstrelLessonFilters, not a real action. The lesson adds it to the learner's disabled actions once they
// have spent a bird card for an action.
constexpr const char* birdWasSpent = "Featherfee";

// clang-format off

class OstrelLessonFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  // Fills two separate lists, filters for the learner and aiFilters for the computer. Each method
  // assigns its whole list, so a second call would replace the entries and not double them.
  void Init() override {
    steerLearner();
    steerSkerra();
  }

 private:
  // Scripts turns 0 and 2, and the learner's answer with the ambush card in turn 3, which is the
  // computer's turn. In turn 0 the march has two moves. Destination 10 applies while two warriors
  // stand in clearing 9; after both have left, WarriorsAt(2, 9) no longer holds, and destination 5
  // is left for the second move, from clearing 3. Each place named here is also named in the cues,
  // through camera moves, hints or banners.
  void steerLearner() {
    using enum BuildingTypes;
    const Prompt daylight = OstrelPrompts::Daylight;
    // Because of the inversion this holds until the learner carries the mark birdWasSpent, which
    // cue 1051 sets on "PostSpendBird". From then on, the entries for the second build and for
    // spending a bird card no longer apply.
    const Condition mustSpendBird = PlayerHasRestriction(birdWasSpent, /*invert=*/true);
    // The prompt key for the crafting step when nothing can be crafted. The entries that use it
    // end this step, in turn 0 after the scripted card and in turn 2 at once, so that the learner
    // gets to the main actions.
    const std::string nothingToCraft = std::string(Prompts::DaylightActivations) + ".NoActions";
    // Turn 2 is steered by the number of actions left. With 3 left the learner builds, with 2 they
    // overwork, with 1 they build again, and with 0 they spend a bird card. That card brings one
    // more action, so HasMoreThanActions(0) would hold again and ask for a third build;
    // mustSpendBird prevents this and leaves recruiting. With 3 left all three action conditions
    // hold, so the order of these entries matters.
    filters = {
        SelectStepTwoLocation(0, 2, OstrelPrompts::Keep, TokenExists(TokenTypes::Keep, /*invert=*/true, 1)),
        ForceSelectStepTwoLocation(0, 7, OstrelPrompts::StartingBuilding(Sawmill)),
        ForceSelectStepTwoLocation(0, 2, OstrelPrompts::StartingBuilding(Workshop)),
        ForceSelectStepTwoLocation(0, 3, OstrelPrompts::StartingBuilding(Recruiter)),

        CardCraftCard(0, archetypes::HiddenBagRabbit, Prompts::DaylightActivations),
        ForceFinishTurn(0, nothingToCraft),
        BuildBuilding(0, 9, CanBuild(Recruiter)),
        SelectBuilding(0, Recruiter, Steer::Filter),
        ChooseAbility(0, abilities::RecruitAbility, daylight, CanRecruit()),
        MarchChoice(0, 9, daylight, WarriorsAt(2, 9)),
        SelectStepTwoLocation(0, 10, Prompts::Destination, WarriorsAt(2, 9)),
        MarchAmount(0, 2, Steer::Filter),
        MoveSourceChoice(0, 3, Prompts::Origin),
        SelectStepTwoLocation(0, 5, Prompts::Destination),
        ForceFinishTurn(0, daylight, NoMoreActions()),

        SelectCardStepTwo(2, archetypes::MouseSweepMouse, OstrelPrompts::FieldHospital),
        FinishTurn(2, nothingToCraft),
        ChooseAbility(2, abilities::BuildAbility, daylight, HasMoreThanActions(2)),
        ChooseAbility(2, abilities::OverworkAbility, daylight, HasMoreThanActions(1)),
        ChooseAbility(2, abilities::BuildAbility, daylight, And(HasMoreThanActions(0), mustSpendBird)),
        ChooseAbility(2, abilities::SpendBirdForAction, daylight, mustSpendBird),
        ChooseAbility(2, abilities::RecruitAbility, daylight),

        SelectCardStepTwo(3, archetypes::AmbushFox, Prompts::Ambush),
    };
  }

  // Scripts turns 1 and 3 of the computer. Cards added to the decree stay there: BrewPotRabbit,
  // added in turn 1, recruits in turn 1 and again in turn 3. In turn 1 three warriors move from
  // clearing 11 to 4, and in turn 3 five move from 11 to 5, where the learner's ambush card waits.
  // The battle and the build of each turn are set in the clearing just reached, so a new
  // destination must be changed in those entries as well.
  void steerSkerra() {
    using namespace archetypes;
    using enum DecreeTypes;
    // The pointer is dereferenced unchecked, so the match must contain a Skerra player. The
    // conditions on the hand and on exhausted cards look at this player.
    const SkerraDynastiesPlayer& skerra = *match.GetPlayerOfType<SkerraDynastiesPlayer>();
    // CardInHand lets an entry lapse once its card has gone to the decree. In turn 3 two cards
    // recruit in the same clearing 11. The first entry applies only while BrewPotRabbit isn't
    // exhausted, which then leaves the second recruitment to CoinJarRabbit.
    aiFilters = {
        ChooseSkerraDecreeCard(1, BrewPotRabbit, Recruit, CardInHand(BrewPotRabbit, skerra)),
        ChooseSkerraDecreeCard(1, RuleTallyBird, Battle, CardInHand(RuleTallyBird, skerra)),
        SkerraAction(1, 11, BrewPotRabbit, Recruit),
        SkerraAction(1, 11, SwornVizier, Move),
        SelectStepTwoLocation(1, 4, Prompts::Destination),
        MarchAmount(1, 3, Steer::Filter),
        SkerraAction(1, 4, RuleTallyBird, Battle),
        SkerraAction(1, 4, SwornVizier, Build),

        // The Skerra have to add this card to their decree. With another card, turmoil could stop them before they have
        // walked into the ambush.
        ChooseSkerraDecreeCard(3, CoinJarRabbit, Recruit, CardInHand(CoinJarRabbit, skerra)),
        FinishTurn(3, SkerraPrompts::ChooseDecrees),
        CardCraftCard(3, RoadBootsFox, Prompts::DaylightActivations),
        SkerraAction(3, 11, BrewPotRabbit, Recruit, SkerraCardNotExhausted(BrewPotRabbit, Recruit, skerra)),
        SkerraAction(3, 11, CoinJarRabbit, Recruit),
        SkerraAction(3, 11, SwornVizier, Move),
        SelectStepTwoLocation(3, 5, Prompts::Destination),
        MarchAmount(3, 5, Steer::Filter),
        SkerraAction(3, 5, RuleTallyBird, Battle),
        SkerraAction(3, 5, SwornVizier, Build),

        ClearChoices(AnyTurn, SkerraPrompts::ChooseDecrees),
    };
  }
};

}  // namespace

// The cues come in two strands that often wait for the same event: those behind the scenes move
// the camera, set goals and fix rolls, and the others talk to the learner. Visuals are removed by
// id, often in a later cue, so the ids in Asks and Hide must match. An id can return after its
// Hide: 104 is first the call to close a dialog, hidden in cue 1020, and then the request to build
// in cue 1022.
Lesson OstrelLesson() {
  using namespace TutorialConstants;
  // ScorePoints starts after the first craft, with the score reached by then and a target of 12.
  // BuildTwice starts at 0 of 2 in the daylight of turn 2, so the recruiter built in turn 0
  // doesn't count toward it.
  enum Goal { ScorePoints = 201, BuildTwice = 202 };

  // Needed mainly to fix the dice. After the first move of turn 1 the learner's roll is set to 1
  // and the opponent's to 2, and in turn 3 to 0 and 2. This happens on "PostMove" because the
  // scripted battle follows the move.
  const Subject opponent = Seat(Factions::SkerraDynasties);
  // Cue 1004 points at this card several times, with hints, a call to action and a highlight. The
  // card must be in the learner's hand in turn 0.
  const Subject blade = HandCard(archetypes::BladeDealerBird);
  const auto wreckerSays = [](const char* text) { return Skerra.Says(text).WithImage("Wrecker"); };
  // Shows who rules a clearing. The caller chooses the id and has to hide the banner with it
  // later, as cue 1015 does with 203 and 204.
  const auto bannerOf = [](int id, int clearing) {
    return Highlight(id, RuleBanner).On(Node(clearing)).Described("tutorial.ruleFlag");
  };

  // The event alone doesn't tell which goal was completed, and ScorePoints is a goal too, so the
  // condition names BuildTwice. Cue 1025 explains the buildings on this trigger, and cue 1026
  // offers the spending of bird cards.
  const Trigger hasBuiltTwice{"Objective_Completed", ObjectiveCompleted({BuildTwice})};
  // The moment when the guidance ends: the first bird song after turn 3 with both builds done,
  // which is turn 4 at the earliest for the learner. If a build is still lacking then, the trigger
  // waits for a later turn. Cue 1048 clears the undo history before it enables undo again, so the
  // scripted turns can't be taken back.
  const Trigger isLetGo{"PreBirdSong", ObjectiveCompleted({BuildTwice}), AfterTurn(3)};

  // The abilities open up in the order in which turn 2 needs them. The opening offers marching,
  // building, recruiting and battle. Overwork follows when BuildTwice stands at 1, and spending a
  // bird card when it is complete. This matches the filters, which ask for build, overwork, build
  // and bird card in turn. If an offer came later than its filter entry, the learner would be
  // steered to something they can't choose yet.
  return {
    .wonBy = {ScorePoints, BuildTwice},
    .filters = MakeFilters<OstrelLessonFilters>,
    .opening = {
      Disable(Playmat, {"Tooltips"}),
      Offer({abilities::MarchAbility, abilities::BuildAbility, abilities::RecruitAbility, abilities::BattleAbility}),
    },
    .cues = {
      // ---- Behind the scenes

      Once(1035, "GameStarted", {Disable(Learner, {"InitialDraw", "Undo"}), Disable(opponent, {"InitialDraw"})}),
      Once(1036, {"PostKeepPlaced", OnTurn(0)}, {Camera(Board)}),
      Once(1037, {"PreBuildSawmill", OnTurn(0)}, {Camera(Node(7))}),
      Once(1038, {"PreBuildWorkshop", OnTurn(0)}, {Camera(Node(2))}),
      Once(1039, {"PreBuildRecruiter", OnTurn(0)}, {Camera(Node(3))}),
      Once(1040, {"PostSkerraSetup", OnTurn(0)}, {Camera(Node(11))}),
      Once(1041, {"PreDaylightEvent", OnTurn(0)}, {CameraKept(Node(2))}),
      Once(1042, {"PreDaylightMainActions", OnTurn(0)}, {CameraKept(Board)}),
      Once(1043, {"PostBuildLocationSelected", OnTurn(0)}, {Camera(Node(9), "Dialog")}),
      Once(1044, {"PreDeferredFieldHospital", OnTurn(2)}, {Camera(Node(2))}),
      Once(1045, "PostCraft", {SetObjectiveWithCurrentScore({ScorePoints, "tutorial2.goal.15VP", 0, 12})}),
      Always("PostScore", {UpdateScoreForObjective(ScorePoints)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(ScorePoints)}),
      Once(1046, {"PreDaylightEvent", OnTurn(2)}, {SetObjective({BuildTwice, "tutorial2.playerturn2.goal", 0, 2})}),
      Always("PostBuild", {IncrementAndCompleteObjective(BuildTwice)}),
      Once(1047, {"PostMove", OnTurn(1)}, {FixRoll(Learner, 1), FixRoll(opponent, 2)}),
      Once(1048, isLetGo, {ForgetUndo, Reenable(Learner, {"Undo"}), Reenable(Playmat, {"Tooltips"})}),
      Once(1049, {"Objective_Changed", ObjectiveAt(BuildTwice, 1)}, {Offer({abilities::OverworkAbility})}),
      Once(1050, {"PostMove", OnTurn(3)}, {FixRoll(Learner, 0), FixRoll(opponent, 2)}),
      Once(1051, "PostSpendBird", {Disable(Learner, {birdWasSpent})}),

      // ---- The set-up

      EveryTime(1000, "GameStarted", {
        Narration("tutorial2.faction.info", CatDialog),
        ShowHint(1).On(Node(0)), ShowHint(2).On(Node(2)), ShowHint(3).On(Node(8)), ShowHint(4).On(Node(11)),
        Ostrel.Says("tutorial2.setup.keep"),
        Hide(1, 2, 3, 4),
        Ostrel.Says("tutorial2.setup.keep2"),
        Ostrel.Asks(5, "tutorial2.setup.keep3"),
      }),
      Once(1001, "PostKeepPlaced", {
        Hide(5),
        Highlight(6, BigXHighlight).On(Node(11)),
        Ostrel.Says("tutorial2.setup.warriors"),
        Hide(6),
      }),
      Once(1002, "PostWarriorsPlaced", {
        ShowHint(7).On(Node(1)), ShowHint(8).On(Node(2)), ShowHint(9).On(Node(3)), ShowHint(10).On(Node(7)),
        Ostrel.Says("tutorial2.setup.buildings"),
        Hide(7, 8, 9, 10),
      }),
      Once(1003, "PostSkerraSetup", {ShowHint(11).On(Node(11)), Ostrel.Says("tutorial2.setup.skerra"), Hide(11)}),

      // ---- The first turn: cards and crafting

      Once(1004, {"PreDaylightEvent", OnTurn(0)}, {
        Highlight(12, WorkshopOnBoard).On(Node(2)),
        ShowHint(113, {"Strong"}).On(blade),
        ShowHint(114, {"Strong"}).On(HandCard(archetypes::HiddenBagRabbit)),
        ShowHint(115, {"Strong"}).On(HandCard(archetypes::FleetBootsBird)),
        Ostrel.Says("tutorial2.turn1.workshops"),
        Hide(12, 113, 114, 115),
        Ostrel.Asks(200, "tutorial2.turn1.zarq"),
        ShowHint(14, {"Strong"}).On(blade),
        CallToAction(201, ZarqEntity).On(blade),
        Hide(14, 200),
        Highlight(13, FXNames::PresentEntity).On(blade),
        Ostrel.Says("tutorial2.turn1.suit"),
        Ostrel.Says("tutorial2.turn1.craftcost.a"),
        Hide(13),
        Ostrel.Asks(15, "tutorial2.turn1.craftCost"),
      }),
      Once(1005, "CraftingCard", {Hide(15)}),
      Once(1006, "PostCraft", {
        Highlight(16, Score).On(Learner),
        Ostrel.Says("tutorial2.turn1.victorypoints"),
        Hide(16),
      }),

      // ---- The three actions of the first turn, and the evening

      Once(1007, "PreDaylightMainActions", {
        Highlight(17, ActionPanel).On(Learner),
        Ostrel.Says("tutorial2.turn1.actions"),
        Hide(17),
        Ostrel.Asks(18, "tutorial2.turn1.build").AtStageOne(),
        Highlight(19, BuildingSlot).On(Node(9)).AtStageTwo(),
        bannerOf(191, 9).AtStageTwo(),
        Ostrel.Asks(190, "tutorial2.turn1.buildslot").AtStageTwo(),
      }),
      Once(1008, "PostBuildLocationSelected", {
        Hide(18, 19, 190, 191),
        CallToAction(20, FindBuildDialog).AtStageOne(),
        Highlight(21, HighlightWorkshop).InPrompt(20).AtStageOne(),
        Ostrel.Explains(210, "tutorial2.turn1.workshopinfo").AtStageOne(),
        WaitForContinue(210).AtStageOne(),
        Hide(21).AtStageOne(),
        Highlight(22, HighlightSawmill).InPrompt(20).AtStageOne(),
        UpdateDialog(210, "tutorial2.turn1.sawmillinfo").AtStageOne(),
        WaitForContinue(210).AtStageOne(),
        Hide(22).AtStageOne(),
        Highlight(23, HighlightRecruiter).InPrompt(20).AtStageOne(),
        UpdateDialog(210, "tutorial2.turn1.recruitinfo").AtStageOne(),
        WaitForContinue(210).AtStageOne(),
        Hide(23).AtStageOne(),
        Hide(210).AtStageOne(),
      }),
      Once(1009, {"PostBuildRecruiter", IsInPhase(Phases::Daylight)}, {Ostrel.Asks(24, "tutorial2.turn1.recruit")}),
      Once(1010, "PostRecruit", {Hide(24), Ostrel.Asks(25, "tutorial2.turn1.move")}),
      Once(1011, "PreMoveNumberChoice", {Hide(25), Ostrel.Asks(26, "tutorial2.turn1.move2")}),
      Once(1012, "PostMarchOne", {Hide(26), Ostrel.Asks(27, "tutorial2.turn1.move3")}),
      Once(1013, {"PreMoveNumberChoice", NumUnitsAt(10, 3)}, {Hide(27), Ostrel.Asks(28, "tutorial2.turn1.move4")}),
      Once(1014, "PostMarchAction", {
        Hide(28),
        bannerOf(203, 3), bannerOf(204, 5),
        Ostrel.Says("tutorial2.turn1.controlmove"),
      }),
      Once(1015, "PreEvening", {
        Hide(203, 204),
        Ostrel.Says("tutorial2.turn1.evening"),
        Ostrel.Asks(205, "tutorial2.turn1.evening2"),
        CallToAction(206, OpenInfoPanel).On(Learner),
        Hide(205),
        CallToAction(207, DayNightCycle).On(Learner),
        Focus(209, "action_focus"),
        CallToAction(208, ResolveDialog).On(Learner),
        Hide(206, 207, 208, 209),
      }),

      // ---- The Skerra attack

      Once(1016, {"PreBirdSong", OnTurn(1)}, {wreckerSays("tutorial2.aiturn1.birdsong")}),
      Once(1017, {"PostBirdsongEvent", OnTurn(1)}, {
        Ostrel.Says("tutorial2.aiturn1.factions"),
        Ostrel.Says("tutorial2.aiturn1.factions2"),
      }),
      Once(1018, {"PostMove", OnTurn(1)}, {Ostrel.Says("tutorial2.aiturn1.battle")}),

      // ---- The second turn: what else cards are good for

      Once(1019, {"PreDeferredFieldHospital", OnTurn(2)}, {
        Ostrel.Says("tutorial2.aiturn1.fieldhospital"),
        Ostrel.Asks(100, "tutorial2.turn2.fhdiscard"),
      }),
      Once(1020, {"PostDeferredFieldHospital", OnTurn(2)}, {
        Hide(100),
        Ostrel.Asks(101, "tutorial2.turn2.refrence"),
        CallToAction(102, OpenInfoPanel).On(Learner),
        Hide(101),
        Focus(103, "field_focus"),
        CallToAction(104, ResolveDialog),
        Hide(102, 103, 104),
      }),
      Once(1021, {"PreDaylightEvent", OnTurn(2)}, {Ostrel.Says("tutorial2.playerturn2.action1")}),
      Once(1022, {"PreDaylightMainActions", OnTurn(2)}, {Ostrel.Asks(104, "tutorial2.playerturn2.build")}),
      Once(1023, {"PostBuild", OnTurn(2), ActionsLeft(2)}, {
        Hide(104),
        Ostrel.Asks(29, "tutorial2.overwork1").AtStageOne(),
        Ostrel.Asks(30, "tutorial2.overwork2").AtStageTwo(),
      }),
      // "PostOverwork" also fires if the player cancels the overwork. ActionsLeft(1) excludes this, because canceling
      // is free.
      Once(1024, {"PostOverwork", ActionsLeft(1)}, {
        Hide(29, 30),
        Ostrel.Says("tutorial2.connectedclearings"),
        Ostrel.Asks(105, "tutorial2.playerturn2.build2"),
      }),
      Once(1025, hasBuiltTwice, {
        Hide(105),
        Ostrel.Asks(1051, "tutorial2.turn2.prebuildingincrease"),
        CallToAction(1052, OpenInfoPanel).On(Learner),
        Hide(1051),
        Focus(1056, "building_focus"),
        Ostrel.Says("tutorial2.buildingincrease").WithID(1054).AboveReveals(),
        CallToAction(1055, ResolveDialog).On(Learner),
        Hide(1052, 1056, 1054, 1055),
      }),
      Once(1026, hasBuiltTwice, {Offer({abilities::SpendBirdForAction})}),
      Once(1027, {"EndOfTurnWithBirdCard", AfterTurn(0)}, {Ostrel.Asks(31, "tutorial2.playerturn2.action4")}),
      Once(1028, "PostSpendBird", {Hide(31), Ostrel.Asks(106, "Tutorial2.playerturn2.action5")}),
      Once(1029, {"PostRecruit", OnTurn(2)}, {Hide(106)}),

      // ---- The ambush, and the rest of the game

      Once(1030, {"SkerraPostRecruit", OnTurn(3)}, {wreckerSays("tutorial2.aiturn2.recruit")}),
      Once(1031, {"PreBattleOnBattleScene", OnTurn(3), IsInCombatArea(Suits::Fox)}, {
        Ostrel.Says("tutorial2.aiturn2.battle"),
      }),
      Once(1032, "PostAmbush", {wreckerSays("tutorial2.aiturn2.ambush")}),
      Once(1033, isLetGo, {Ostrel.Says("tutorial2.playerturn3.sendoff")}),
      Once(1034, {"RoostDestroyed", AfterTurn(3)}, {Ostrel.Says("tutorial2.ftt.encouragement")}),
    },
  };
}

// clang-format on

}  // namespace tutorials
