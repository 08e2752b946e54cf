/*
 * Builds a tutorial lesson as a single value: the goal that wins it, a factory for the filters,
 * the opening effects and a list of cues. Two parts run side by side. The filters narrow what the
 * learner and the computer can choose on a given turn, while the cues wait for named events and
 * then speak, highlight, offer abilities or set goals. The two meet only through turn and clearing
 * numbers, so a change to a scripted move has to be made in the filters and in the cues that talk
 * about it.
 */
#include <algorithm>
#include <string>

#include "engine/match/context.h"
#include "game/abilities/costs.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// The learner plays the even turns, and begins with a supporter of each suit. The fox clearing 5 is the place of the
// first sympathy token, of the revolt, and then of the attack by Ostrel Bryx.
namespace tutorials {
namespace {

// Looks for one warrior, among those the alliance could organize with, whose clearing has a suit
// for which a base is still available. One is enough, and with no such warriors the answer is
// false. Cue 1027 uses it so that the advice on organizing comes only when it can be followed.
bool canOrganizeAtNonBuiltBase(const Stage& stage) {
  // The cast to a reference throws std::bad_cast if the learner plays another faction, so this
  // condition belongs only in a lesson where they play the alliance.
  const auto& alliance = dynamic_cast<const FenlowAlliancePlayer&>(stage.learner);
  return std::ranges::any_of(alliance.GetWarriorsForOrganizing(), [&](const Entity* warrior) {
    return alliance.HasBaseForSuitAvailable(Suit(*warrior->Parent()));
  });
}

// Builds the cost of a card in hand that matches a base and asks whether it can be paid with the
// match as it is now. The answer can therefore change from one turn to the next, as cards and
// bases come and go.
bool canTrain(const Stage& stage) {
  return HasCardInHandWithSuitThatMatchesBase(stage.match)->CanBePaid(Context(*stage.match.playmat));
}

// Counts the active sympathy tokens afresh on each call and keeps no running total. The result can
// thus fall as well as rise, for example after a battle or an undo.
int clearingsWithSympathy(const Stage& stage) {
  return static_cast<int>(stage.learner.GetActiveTokens(TokenTypes::Sympathy).size());
}

// clang-format off

class FenlowFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  void Init() override {
    steerLearner();
    steerOpponent();
  }

 private:
  // Scripts turns 0 and 2, followed by entries for any turn. In turn 0 the two places for sympathy
  // depend on supporters: clearing 5 needs WarriorTitheFox and clearing 3 needs BrewPotRabbit, so
  // the preset must deal both. Clearing 5 has to get its token here, because the revolt of turn 2
  // is scripted there.
  void steerLearner() {
    using namespace archetypes;
    using namespace FenlowPrompts;
    const auto& learner = *match.GetPlayerOfType<FenlowAlliancePlayer>();
    filters = {
        ForceFinishTurn(0, NoRevolt),
        ChooseLocation(0, 5, Sympathy, CardInSupporters(WarriorTitheFox, learner)),
        ChooseLocation(0, 3, Sympathy, CardInSupporters(BrewPotRabbit, learner)),
        ForceFinishTurn(0, Sympathy),
        CraftCard(0, CrossbowMouse, Daylight, CardInHand(CrossbowMouse, learner)),
        SelectAbilityWithCardChoice(0, abilities::MobilizeAbility, ForgeHammerFox, Daylight,
                                    CardInHand(ForgeHammerFox, learner)),
        SelectCardStepTwo(0, FoxSweepFox, Mobilize, CardInHand(FoxSweepFox, learner)),
        FinishTurn(0, Daylight),

        ChooseLocation(2, 5, FenlowPrompts::Revolt),
        ClearChoices(2, Sympathy),
        SelectAbilityWithZoneChoice(2, abilities::FenlowAllianceRecruitAbility, 5, Evening, WarriorsAt(1, 5)),
        FinishTurn(2, Evening),

        ForceTrainAbility(learner),
        ClearChoices(AnyTurn, Daylight),
        ClearChoices(AnyTurn, Prompts::Ambush),
        ClearChoices(AnyTurn, Evening),
        ClearChoices(AnyTurn, FenlowPrompts::Revolt),
        ClearChoices(AnyTurn, NoRevolt),
    };
  }

  // Scripts the computer's setup, which falls in turn 0, and its turns 1 and 3. WarriorsAt takes
  // the count first and then the clearing. In turn 1 it ties destination 4 to the first move: once
  // clearing 0 is empty, WarriorsAt(1, 0) no longer holds, and destination 10 is left for the move
  // from 9. In turn 3 two warriors go from 4 to 5, where the battle follows.
  void steerOpponent() {
    using enum BuildingTypes;
    const Prompt daylight = OstrelPrompts::Daylight;
    aiFilters = {
        SelectStepTwoLocation(0, 11, OstrelPrompts::Keep, TokenExists(TokenTypes::Keep, /*invert=*/true, 1)),
        ForceSelectStepTwoLocation(0, 10, OstrelPrompts::StartingBuilding(Sawmill)),
        ForceSelectStepTwoLocation(0, 4, OstrelPrompts::StartingBuilding(Workshop)),
        ForceSelectStepTwoLocation(0, 5, OstrelPrompts::StartingBuilding(Recruiter)),

        BuildBuilding(1, 11, BuildingExists(Sawmill, /*invert=*/true, 2)),
        SelectBuilding(1, Sawmill, Steer::Filter),
        ChooseAbility(1, abilities::RecruitAbility, daylight, CanRecruit()),
        MarchChoice(1, 0, daylight, WarriorsAt(1, 0)),
        SelectStepTwoLocation(1, 4, Prompts::Destination, WarriorsAt(1, 0)),
        MarchAmount(1, 1, Steer::Filter),
        MoveSourceChoice(1, 9, Prompts::Origin),
        SelectStepTwoLocation(1, 10, Prompts::Destination),

        MarchChoice(3, 4, daylight, WarriorsAt(2, 4)),
        SelectStepTwoLocation(3, 5, Prompts::Destination, WarriorsAt(2, 4)),
        MarchAmount(3, 2, Steer::Filter),
        FinishTurn(3, Prompts::Origin),
        SelectAbilityWithEntityTypeChoice(3, abilities::BattleAbility, PieceTypes::Warrior, daylight, WarriorsAt(4, 5)),
        ChooseAbility(3, abilities::RecruitAbility, daylight, CanRecruit()),

        ClearChoices(AnyTurn, daylight),
        ClearChoices(AnyTurn, std::string(Prompts::DaylightActivations) + ".NoActions"),
        ClearChoices(AnyTurn, Prompts::DaylightActivations),
        ClearChoices(AnyTurn, OstrelPrompts::FieldHospital),
    };
  }
};

}  // namespace

// Cues and visuals are joined by numbers. An effect such as Asks or Highlight gets an id, and a
// later Hide, often in another cue, removes it by that id: request 3 appears in cue 1003 and goes
// in cue 1004. An id may be used again only after it was hidden, as with 9, which is first a focus
// and then a request.
Lesson FenlowLesson() {
  using namespace TutorialConstants;
  // Only ScorePoints is listed in wonBy. The other two goals guide the learner but don't end the
  // lesson.
  enum Goal { ScorePoints = 401, Organize = 402, SpreadSympathy = 403 };

  const Subject opponent = Seat(Factions::OstrelBryx);
  // Shared by cues 1029 and 1030, so that the ability is offered under the same condition as the
  // request to use it. The learner's first turn after 2 is turn 4. If they can't pay for training
  // then, both cues keep waiting for a later daylight.
  const Trigger mayTrain{"BeforeDaylightPrompt", canTrain, AfterTurn(2)};
  // Sets the goal to the current count instead of adding one, so the same beat serves after
  // spreading, organizing, battle and undo. With tokens in clearings 5 and 3 it shows 2 of 5.
  const Beat countSympathy = SetAndCompleteObjective(SpreadSympathy, clearingsWithSympathy);

  // Designated initializers must follow the order in which Lesson declares its members. What the
  // opening holds back returns step by step: bases and officers after the revolt, tooltips in the
  // evening of turn 4. Undo, disabled at the start of the game, returns after the first training,
  // and ForgetUndo comes before it so that the learner can't go back into the scripted turns.
  return {
    .wonBy = {ScorePoints},
    .filters = MakeFilters<FenlowFilters>,
    .opening = {
      Disable(Playmat, {"Tooltips"}),
      HideVisualElements(Learner, {Bases, Officers}),
      Offer({abilities::CraftAbility, abilities::MobilizeAbility}),
    },
    .cues = {
      // ---- The first turn: supporters and sympathy

      Once(1033, "PreBirdSong", {Camera(Node(5), "TutorialSelection")}),
      Once(1000, "GameStarted", {Disable(Learner, {"InitialDraw", "Undo"})}),
      Once(1001, "PreBirdSong", {
        Narration("tutorial4.opening.1", FenlowDialog),
        Highlight(1, SupporterArea).On(Learner),
        Fenlow.Says("tutorial4.opening.2"),
      }),
      Once(1002, "PreBirdSong", {SetObjective({SpreadSympathy, "tutorial4.sympathy.goal", 0, 5})}),
      Always("PostSpreadSympathy", {countSympathy}),
      Always("PostOrganize", {countSympathy}),
      Always("PostBattle", {countSympathy}),
      Once(1003, "PreBirdSong", {
        Hide(1),
        Highlight(2, SympathyCost).On(Node(5)).Described("tutorial.sympathyCost"),
        Highlight(20, SympathyCost).On(Node(3)).Described("tutorial.sympathyCost"),
        Highlight(21, SympathyCost).On(Node(4)).Described("tutorial.sympathyCost"),
        ShowHint(22, {"Super"}).On(Node(3)),
        ShowHint(23, {"Depleted"}).On(Node(4)),
        ShowHint(24, {"Forced"}).On(Node(5)),
        Fenlow.Says("tutorial4.sympathy.0"),
        Hide(2, 20, 21),
        Fenlow.Asks(3, "tutorial4.sympathy.1").AtStageOne(),
      }),
      Once(1004, "PostSpreadSympathy", {
        Hide(24, 22, 23, 3),
        Fenlow.Says("tutorial4.sympathy.2"),
        Fenlow.Asks(4, "tutorial4.sympathy.3"),
      }),
      Once(1005, "PostBirdsongEvent", {
        Hide(4),
        Fenlow.Says("tutorial4.sympathy.4"),
        Fenlow.Asks(5, "tutorial4.sympathy.4b"),
        CallToAction(6, OpenInfoPanel).On(Learner),
        Hide(5),
        Highlight(7, InfoPanelTrack).InPrompt(6),
        Focus(9, "sympathy_focus"),
        Fenlow.Asks(70, "tutorial4.sympathy.5").AboveReveals(),
        CallToAction(8, ResolveDialog),
        Hide(70, 7, 6, 9),
      }),
      Once(1006, "PreDaylightEvent", {Fenlow.Asks(9, "tutorial4.craft.1")}),
      Once(1007, "PostCraft", {Hide(9), Fenlow.Asks(10, "tutorial4.mobilize.1")}),
      Once(1008, "PostDaylightEvent", {Hide(10), Fenlow.Says("tutorial4.endturn1")}),
      Once(1009, {"PreBirdSong", OnTurn(1)}, {Ostrel.Says("tutorial4.aiturn1.1")}),

      // ---- The second turn: a revolt, and what it brings

      Once(1010, {"PreBirdSong", OnTurn(2)}, {
        Fenlow.Says("tutorial4.turn2.revolt.1"),
        Fenlow.Asks(11, "tutorial4.turn2.revolt.2"),
      }),
      Once(1011, "PostRevolt", {Hide(11), Fenlow.Says("tutorial4.turn2.revolt.3")}),
      Once(1012, "PostRevolt", {ShowVisualElements(Learner, {Bases})}),
      Once(1013, "PostRevolt", {Highlight(12, Bases).On(Learner), Fenlow.Says("tutorial4.turn2.revolt.4"), Hide(12)}),
      Once(1014, "PostRevolt", {ShowVisualElements(Learner, {Officers})}),
      Once(1015, "PostRevolt", {
        Highlight(13, Officers).On(Learner),
        Fenlow.Says("tutorial4.turn2.revolt.5"),
        Hide(13),
      }),
      Once(1016, {"PreDaylightEvent", OnTurn(2)}, {Fenlow.Asks(100, "tutorial4.turn2.craftOrMobilize")}),
      Once(1017, {"PreEvening", OnTurn(2)}, {
        Offer({abilities::FenlowAllianceRecruitAbility, abilities::FenlowAllianceMoveAbility,
               abilities::OrganizeAbility, abilities::BattleAbility}),
      }),
      Once(1018, {"PreEvening", OnTurn(2)}, {
        Hide(100),
        Highlight(139, EveningActions).On(Learner),
        Fenlow.Says("tutorial4.turn2.evening.1"),
        Hide(139),
        Fenlow.Asks(14, "tutorial4.turn2.evening.2"),
      }),
      Once(1019, {"PostRecruit", OnTurn(2)}, {Hide(14)}),

      // ---- The base is attacked

      Once(1020, {"PreMoveNumberChoice", OnTurn(3)}, {Ostrel.Says("tutorial4.AIturn2.1")}),
      Once(1021, {"PostMove", OnTurn(3)}, {Fenlow.Says("tutorial4.AITurn2.2")}),
      Once(1022, {"PreBattleOnBattleScene", OnTurn(3)}, {Fenlow.Says("tutorial4.AIturn2.4")}),
      Once(1023, {"PreBattleOnBattleScene", OnTurn(3)}, {FixRoll(opponent, 0), FixRoll(Learner, 2)}),
      Once(1024, {"PostBattle", OnTurn(3)}, {Ostrel.Says("tutorial4.AIturn2.3")}),

      // ---- From the third turn on: points, organizing and training

      Once(1025, {"PreBirdSong", OnTurn(4)}, {Fenlow.Says("tutorial4.turn3.goal.1")}),
      Once(1026, {"PreBirdSong", OnTurn(4)}, {SetObjectiveWithCurrentScore({ScorePoints, "tutorial4.goal.1", 0, 15})}),
      Always("PostScore", {UpdateScoreForObjective(ScorePoints)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(ScorePoints), countSympathy}),
      Once(1027, {"FenlowEveningEvent", AfterTurn(3), HasActionsLeft, canOrganizeAtNonBuiltBase}, {
        Fenlow.Says("tutorial4.organize.goal"),
      }),
      Once(1028, {"PreEvening", OnTurn(4)}, {
        SetObjective({Organize, "tutorial4.goal.2", 0, 1}),
        Reenable(Playmat, {"Tooltips"}),
      }),
      Always("PostOrganize", {IncrementAndCompleteObjective(Organize)}),
      Once(1029, mayTrain, {Offer({abilities::TrainAbility})}),
      Once(1030, mayTrain, {Fenlow.Asks(15, "tutorial4.organize.training")}),
      Once(1031, "PostTrain", {
        Hide(15),
        Highlight(16, FenlowWarriors).On(Learner).Described("tutorial.reserve"),
        Fenlow.Says("tutorial4.organize.training.supply"),
        Hide(16),
      }),
      Once(1032, "PostTrain", {Disable(Learner, {"TrainSeen"}), ForgetUndo, Reenable(Learner, {"Undo"})}),
    },
  };
}

// clang-format on

}  // namespace tutorials
