/*
 * Scripts a lesson in two halves that rely on each other. The filters narrow the choices of the
 * learner and of the computer players turn by turn, so that the board reaches the situations that
 * the texts speak of. The cues answer events of the rules with dialogs, highlights, camera moves
 * and newly offered abilities. Both halves name the same turns, clearings and cards without
 * checking each other, so a change in one can need a matching change in the other. Once objective
 * 501 is completed, restrictions are lifted and the goals that win the match are set.
 */
#include <algorithm>
#include <string>

#include "game/battle/participants.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// The learner plays the turns 0, 3, 6 and 9, each followed by turns of Ostrel Bryx and the Fenlow Alliance. All three
// meet in the mouse clearing 2, and the learner goes there and back through the forest 14.
namespace tutorials {
namespace {

// Serves as a premise of a cue, so it reads the board anew at each call. One ruin in any node
// makes it false, and a board without nodes would count as having none left.
bool noRuinIsLeft(const Stage& stage) {
  return std::ranges::none_of(stage.match.playmat->board->nodes, [](const Entity* node) { return RuinIn(*node); });
}

// clang-format off

class WandererFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  // Each helper assigns a whole list, first `filters` and then `aiFilters`, so entries put there
  // earlier would be lost. Both dereference players found in the match, so Wendrik, Ostrel Bryx
  // and the Fenlow Alliance must be seated by now.
  void Init() override {
    steerLearner();
    steerOpponents();
  }

 private:
  // Later turns use what earlier ones brought. On turn 3, the sack pays for the aid, and the
  // crossbow taken in return serves for the strike. On turn 9, the quest is steered to if that
  // crossbow can be exhausted again. The crossbow is there to take because steerOpponents() lets
  // the Alliance craft CrossbowMouse on turn 2.
  void steerLearner() {
    using enum ItemTypes;
    const Prompt slip = Prompts::WendrikSlip;
    const Prompt daylight = Prompts::WendrikDaylight;
    const KavonPlayerEntity& learner = *match.GetPlayerForFaction(Factions::Wendrik);
    // Ends the steering towards a walk as soon as a boot is exhausted. On turn 0 this concerns the
    // walk from 5 to 6, on turn 3 the one from 14 to 2. Without it, the entry would still apply
    // after the walk.
    const Condition hasNotWalked = NoExhaustedItem(Boot, Factions::Wendrik);
    // The path is 14, 5, 6 on turn 0, then 14, 2 on turn 3, 14 on turn 6, and 6 on turn 9. The
    // camera cues 1041 to 1047 name nodes of this path, so they must change with it. Turn 9 has no
    // FinishTurn entry, unlike the turns 0, 3 and 6.
    filters = {
        SelectWendrik(),
        ForceSelectStepTwoLocation(0, 14, WendrikPrompts::StartingForest),
        SelectStepTwoLocation(0, 5, slip),
        ChooseAbility(0, abilities::WendrikExploreAbility, daylight, CanExhaustItem(Torch)),
        ChooseAbility(0, abilities::WendrikMoveAbility, daylight, hasNotWalked),
        SelectStepTwoLocation(0, 6, Prompts::Destination),
        CraftCard(0, archetypes::StowBagMouse, daylight, CardInHand(archetypes::StowBagMouse, learner)),
        FinishTurn(0, daylight),

        SelectStepTwoLocation(3, 14, slip),
        ChooseAbility(3, abilities::WendrikMoveAbility, daylight, hasNotWalked),
        SelectStepTwoLocation(3, 2, Prompts::Destination),
        ChooseTokenForAbility(3, abilities::WendrikAidAbility, daylight, CanExhaustItem(Sack)),
        SelectCardStepTwo(3, archetypes::BladeDealerBird, WendrikPrompts::CardToGive),
        SelectItemStepTwo(3, Sack, WendrikPrompts::ItemToExhaust),
        SelectItemStepTwo(3, Crossbow, WendrikPrompts::ItemToTake),
        SelectAbilityWithEntityTypeChoice(3, abilities::WendrikStrikeAbility, PieceTypes::Warrior, daylight,
                                          CanExhaustItem(Crossbow)),
        SelectAbilityWithEntityTypeChoice(3, abilities::WendrikBattleAbility, PieceTypes::Warrior, daylight,
                                          CanExhaustItem(Sword)),
        SelectStepTwoEntity(3, match.GetPlayerForFaction(Factions::OstrelBryx)->entityID, BattleGetDefender::Prompt),
        FinishTurn(3, daylight),
        ClearChoices(4, WendrikPrompts::Damage),

        SelectStepTwoLocation(6, 14, slip),
        FinishTurn(6, daylight),

        SelectStepTwoLocation(9, 6, slip),
        SelectAbilityWithCardChoice(9, abilities::WendrikQuestAbility, archetypes::TorchCrossbowMouse, daylight,
                                    CanExhaustItem(Crossbow)),

        ClearChoices(AnyTurn, slip),
        ClearChoices(AnyTurn, WendrikPrompts::Refresh),
        ClearChoices(AnyTurn, daylight),
    };
  }

  // Covers the setup on turn 0, Ostrel Bryx on turns 1 and 4, and the Alliance on turns 2 and 5.
  // An inverted condition holds until enough pieces exist: the recruiter placed in clearing 3
  // during the setup is the first, so turn 1 builds one more in clearing 1 and stops at two.
  void steerOpponents() {
    using namespace archetypes;
    using enum BuildingTypes;
    // This is the prompt of Ostrel Bryx alone. The Alliance has its own, so its entries spell out
    // FenlowPrompts::Daylight.
    const Prompt daylight = OstrelPrompts::Daylight;
    // The conditions on its cards link the turns. PricedHitBird must be in the hand on turn 2,
    // when it is mobilized, and among the supporters on turn 5, when it is used for clearing 8.
    const auto& alliance = *match.GetPlayerOfType<FenlowAlliancePlayer>();
    // The warrior counts depend on each other. On turn 1, one warrior in clearing 2 is joined by
    // one from clearing 3, which makes two. On turn 4, two of the three in clearing 1 march to 2.
    // One is left behind, so WarriorsAt(3, 1) fails and the entries for a single warrior from
    // clearing 7 take over. The battle waits for 2 + 1 = 3 warriors in clearing 2, which fits only
    // if the learner's strike and battle on turn 3 have emptied it of the first two.
    aiFilters = {
        SelectStepTwoLocation(0, 0, OstrelPrompts::Keep, TokenExists(TokenTypes::Keep, /*invert=*/true, 1)),
        ForceSelectStepTwoLocation(0, 1, OstrelPrompts::StartingBuilding(Sawmill)),
        ForceSelectStepTwoLocation(0, 4, OstrelPrompts::StartingBuilding(Workshop)),
        ForceSelectStepTwoLocation(0, 3, OstrelPrompts::StartingBuilding(Recruiter)),

        // Ostrel Bryx gather two warriors where the learner will strike.
        BuildBuilding(1, 1, BuildingExists(Recruiter, /*invert=*/true, 2)),
        SelectBuilding(1, Recruiter, Steer::Filter),
        ChooseAbility(1, abilities::RecruitAbility, daylight, CanRecruit()),
        MarchChoice(1, 3, daylight, WarriorsAt(1, 2)),
        SelectStepTwoLocation(1, 2, Prompts::Destination),
        MarchAmount(1, 1, Steer::Filter),
        FinishTurn(1, Prompts::Origin),
        FinishTurn(1, daylight),

        // The Alliance comes to clearing 2, too, with a crossbow to trade.
        ChooseLocation(2, 2, FenlowPrompts::Sympathy, CardInSupporters(HitWardBird, alliance)),
        ChooseLocation(2, 7, FenlowPrompts::Sympathy, CardInSupporters(BrewPotFox, alliance)),
        FinishTurn(2, FenlowPrompts::NoSympathy),
        CraftCard(2, CrossbowMouse, FenlowPrompts::Daylight, CardInHand(CrossbowMouse, alliance)),
        SelectAbilityWithCardChoice(2, abilities::MobilizeAbility, PricedHitBird, FenlowPrompts::Daylight,
                                    CardInHand(PricedHitBird, alliance)),
        FinishTurn(2, FenlowPrompts::Mobilize),
        FinishTurn(2, FenlowPrompts::Daylight),

        // Ostrel Bryx take revenge with three warriors.
        ChooseAbility(4, abilities::RecruitAbility, daylight, CanRecruit()),
        MarchChoice(4, 1, daylight, WarriorsAt(3, 1)),
        SelectStepTwoLocation(4, 2, Prompts::Destination, WarriorsAt(3, 1)),
        MarchAmount(4, 2, Steer::Filter, WarriorsAt(3, 1)),
        MoveSourceChoice(4, 7, Prompts::Origin),
        MarchAmount(4, 1, Steer::Filter),
        SelectStepTwoLocation(4, 2, Prompts::Destination),
        SelectAbilityWithEntityTypeChoice(4, abilities::BattleAbility, PieceTypes::Pawn, daylight, WarriorsAt(3, 2)),

        // The Alliance starts no revolt, because that might hit the learner, and crafts boots to trade.
        FinishTurn(5, FenlowPrompts::Revolt),
        FinishTurn(5, FenlowPrompts::NoRevolt),
        ChooseLocation(5, 8, FenlowPrompts::Sympathy, CardInSupporters(PricedHitBird, alliance)),
        FinishTurn(5, FenlowPrompts::NoSympathy),
        CraftCard(5, RoadBootsFox, FenlowPrompts::Daylight, CardInHand(RoadBootsFox, alliance)),
        FinishTurn(5, FenlowPrompts::Daylight),

        ClearChoices(AnyTurn, daylight),
        ClearChoices(AnyTurn, std::string(Prompts::DaylightActivations) + ".NoActions"),
        ClearChoices(AnyTurn, Prompts::DaylightActivations),
        ClearChoices(AnyTurn, OstrelPrompts::FieldHospital),
    };
  }
};

}  // namespace

// Writes the whole lesson afresh at each call and keeps nothing between calls. This matters
// because AddLesson() calls it once for the rules and again for the filters.
Lesson WandererLesson() {
  using namespace TutorialConstants;
  // The values are also part of event names: "Objective_Completed_501" below stands for Befriend,
  // so both must change together. Befriend is not in `wonBy`, but the three goals that are get set
  // by cue 1038, which waits for it.
  enum Goal { Befriend = 501, Explore = 502, CompleteQuest = 503, ScorePoints = 504 };

  const Subject builders = Seat(Factions::OstrelBryx);
  const Subject alliance = Seat(Factions::FenlowAlliance);
  // Despite their names, both constants hold bans, not attacks. Reenable() compares whole names,
  // so it must be given the same text as Disable(). Cue 1038 lifts the learner's ban on attacking
  // the Alliance, while the Alliance's ban on attacking the learner stays in force.
  constexpr const char* attackAlliance = "CannotAttack_2";
  constexpr const char* attackWanderer = "CannotAttack_3";
  // Shared by cue 1031 and the cue for "QuestCancelled", so a learner who backs out is asked again
  // under the same numbers, 22 and 23. That lets the one Hide(22, 23) in cue 1032 remove the
  // requests, whichever cue showed them.
  const Beat chooseQuest = Wanderer.Asks(22, "Tutorial5.turn4.quest2").AtStageOne();
  const Beat chooseHunt = Wanderer.Asks(23, "Tutorial5.turn4.huntbynight").AboveReveals().AtStageTwo();
  // Cue 1033 runs after the first completed quest, so this holds until then. It keeps the guidance
  // about choosing a quest and a reward from coming back with later quests. Renumbering 1033 means
  // changing it here, too.
  const Premise hasNoReward = [](const Stage& stage) { return !HasRun(1033)(stage); };
  // The event comes for other objectives as well, hence the premise. The cues that use it are of
  // the kind Once, so completing 502 later doesn't set the goals a second time.
  const Trigger hasBefriended{"Objective_Completed", ObjectiveCompleted({Befriend})};

  // The place in the list decides the order, not the number: 1039 stands before 1000, so the
  // quests are hidden before the intro. A cue without OnTurn() takes the first event of its kind:
  // 1005 reacts to the walk of turn 0, whereas 1011 waits for turn 3. Abilities must be offered
  // before the filters steer to them, so cue 1040 offers the quest before the daylight of turn 9.
  // In cue 1038, ForgetUndo stands before Undo is enabled again, so that the learner can't go back
  // into the scripted turns.
  return {
    .wonBy = {Explore, CompleteQuest, ScorePoints},
    .filters = MakeFilters<WandererFilters>,
    .opening = {
      Disable(Playmat, {"Tooltips"}),
      Offer({abilities::WendrikMoveAbility, abilities::WendrikBattleAbility, abilities::WendrikExploreAbility}),
      Disable(alliance, {"InitialDraw", attackWanderer}),
      Disable(builders, {"InitialDraw"}),
      Disable(Learner, {"InitialDraw", attackAlliance, "Undo"}),
    },
    .cues = {
      // ---- Behind the scenes

      Once(1039, "GameStarted", {HideVisualElements(Learner, {Quests})}),
      Once(1040, {"PreDaylightEvent", OnTurn(9)}, {
        Offer({abilities::WendrikQuestAbility}),
        ShowVisualElements(Learner, {Quests}),
      }),
      Once(1041, {"PostWendrikSetup", OnTurn(0)}, {Camera(Node(14), "CharacterFocus")}),
      Once(1042, {"PostMove", OnTurn(0)}, {CameraKept(Node(6))}),
      Once(1043, {"PostCraft", OnTurn(0)}, {CameraKept(Board)}),
      Once(1044, {"PostRefreshItems", OnTurn(3)}, {Camera(Node(6))}),
      Once(1045, {"PostMove", OnTurn(3)}, {CameraKept(Node(2))}),
      Once(1046, {"PostSlip", OnTurn(6)}, {CameraKept(Node(14))}),
      Once(1047, {"PreDaylightEvent", OnTurn(9)}, {CameraKept(Node(6))}),

      // ---- The first turn: items, a ruin, and crafting

      Once(1000, "GameStarted", {Narration("tutorial5.intro", WendrikDialog)}),
      Once(1001, "PostWendrikSetup", {
        ShowHint(1).On(Within(Node(14), EntityNames::Wendrik)),
        Wanderer.Says("Tutorial5.pawn"),
        Hide(1),
      }),
      Once(1002, "PreBirdSong", {Wanderer.Asks(1, "Tutorial5.slip")}),
      Once(1003, "AfterActionsSet", {
        Hide(1),
        Highlight(2, WendrikActionPanel).On(Learner),
        Wanderer.Says("Tutorial5.turn1.actions"),
        Hide(2),
        Highlight(200, ItemPanel).On(Learner),
        Wanderer.Says("Tutorial5.turn1.satchel"),
        Wanderer.Says("Tutorial5.turn1.item"),
        Hide(200),
        Highlight(5, RuinOnBoard).On(Node(3)).AtStageOne(),
        Highlight(6, RuinOnBoard).On(Node(5)).AtStageOne(),
        Highlight(7, RuinOnBoard).On(Node(6)).AtStageOne(),
        Highlight(8, RuinOnBoard).On(Node(7)).AtStageOne(),
        Wanderer.Asks(9, "Tutorial5.turn1.ruins").AtStageOne(),
      }),
      Once(1004, "PostExplore", {Hide(5, 6, 7, 8, 9), Wanderer.Asks(10, "Tutorial5.turn1.craft").AtStageOne()}),
      Once(1005, "PostPaidMove", {Offer({abilities::CraftAbility})}),
      Once(1006, "PostPaidMove", {
        Hide(10),
        Wanderer.Says("Tutorial5.turn1.craft2"),
        Wanderer.Asks(11, "Tutorial5.turn1.craft3"),
      }),
      Once(1007, {"PostCraft", OnTurn(0)}, {
        Hide(11),
        Wanderer.Says("Tutorial5.turn1.satchel.limit"),
        Highlight(1200, NonSatchelItems).On(Learner),
        Wanderer.Says("Tutorial5.turn1.special.items"),
        Hide(1200),
        Wanderer.Asks(12, "Tutorial5.turn1.end"),
      }),
      Once(1008, "PostDaylightEvent", {Hide(12)}),

      // ---- The second turn: a friend and an enemy

      Once(1009, {"PostRefreshItems", OnTurn(3)}, {
        Wanderer.Says("Tutorial5.turn2.birdsong"),
        Highlight(13, ItemsOnPlayer).On(alliance),
        Wanderer.Asks(14, "Tutorial5.turn2.trade"),
      }),
      Once(1010, {"PostSlip", OnTurn(3)}, {Hide(13, 14), Wanderer.Asks(100, "Tutorial5.turn2.trade2")}),
      Once(1011, {"PostPaidMove", OnTurn(3)}, {Offer({abilities::WendrikAidAbility})}),
      Once(1012, {"PostPaidMove", OnTurn(3)}, {Hide(100), Wanderer.Asks(15, "Tutorial5.turn2.aid")}),
      Once(1013, "PreExhaustItemForAid", {Hide(15), Wanderer.Asks(160, "Tutorial5.turn2.aid2").AtStageTwo()}),
      Once(1014, "PreChooseItemFromPlayer", {Hide(160), Wanderer.Asks(161, "Tutorial5.turn2.aid.b").AtStageTwo()}),
      Once(1015, "PostAid", {Offer({abilities::WendrikStrikeAbility})}),
      Once(1016, "PostAid", {
        Hide(161),
        Fenlow.Says("Tutorial5.turn2.gift"),
        Highlight(162, LowerRightSatchelSlot).On(Learner),
        Wanderer.Says("Tutorial5.turn2.satchel"),
        Hide(162),
        Wanderer.Asks(17, "Tutorial5.turn2.strike"),
      }),
      Once(1017, "PostStrike", {
        Hide(17),
        Ostrel.Says("Tutorial5.turn2.aicomment"),
        Highlight(18, BrokenHeart).On(builders),
        Wanderer.Says("Tutorial5.turn2.hostal"),
        Wanderer.Says("Tutorial5.turn2.hostal2"),
        Wanderer.Says("Tutorial5.turn2.hostal3"),
        Hide(18),
        Wanderer.Asks(19, "Tutorial5.turn2.sword"),
      }),
      Once(1018, "PreBattleOnBattleScene", {Hide(19)}),
      Once(1019, "PreBattleOnBattleScene", {FixRoll(builders, 0), FixRoll(Learner, 1)}),
      Once(1020, "PostBattle", {Wanderer.Asks(26, "Tutorial5.turn2.end")}),
      Once(1021, {"PostDaylightEvent", OnTurn(3)}, {Hide(26)}),

      // ---- Damage, and the third turn: a rest in the forest

      Once(1022, {"PreBattleOnBattleScene", OnTurn(4)}, {Wanderer.Says("Tutorial5.ai.turn2.attacked")}),
      Once(1023, {"PreBattleOnBattleScene", OnTurn(4)}, {FixRoll(builders, 3), FixRoll(Learner, 1)}),
      Once(1024, {"PostTricks", OnTurn(4)}, {Wanderer.Asks(1000, "firsttime.damage").AtStageTwo()}),
      Once(1025, {"PostBattle", OnTurn(4)}, {Hide(1000)}),
      Once(1026, {"PostRefreshItems", OnTurn(6)}, {Camera(Board, "UpperRightQuadrant")}),
      Once(1027, {"PostRefreshItems", OnTurn(6)}, {
        Wanderer.Says("Tutorial5.turn3.damage"),
        Wanderer.Asks(20, "Tutorial5.turn3.damage2"),
      }),
      Once(1028, {"PostSlip", OnTurn(6)}, {Hide(20), Wanderer.Asks(300, "Tutorial5.turn3.endturn")}),
      Once(1029, {"PostDaylightEvent", OnTurn(6)}, {Hide(300)}),

      // ---- The fourth turn: a quest, and relationships

      Once(1030, {"PreBirdSong", OnTurn(9)}, {Wanderer.Asks(21, "Tutorial5.turn4.quest1")}),
      Once(1031, {"PreDaylightEvent", OnTurn(9)}, {
        Hide(21),
        chooseQuest,
        chooseHunt,
      }),
      Always({"QuestCancelled", hasNoReward}, {chooseQuest, chooseHunt}),
      EveryTime(1032, {"PostQuestSelection", hasNoReward}, {
        Hide(22, 23),
        Wanderer.Asks(24, "Tutorial5.turn4.reward").AboveReveals().AtStageOne(),
      }),
      Once(1033, "PostQuest", {
        Hide(24),
        Highlight(25, QuestBook).On(Learner),
        Wanderer.Says("Tutorial5.turn4.questbook"),
        Hide(25),
        Wanderer.Says("Tutorial5.relationship"),
      }),
      Once(1034, "PostQuest", {SetObjective({Befriend, "tutorial5.goal.1", 0, 1})}),
      Once(1035, "PostQuest", {
        Wanderer.Says("Tutorial5.relationship.2"),
        Wanderer.Says("Tutorial5.relationship.3"),
        Wanderer.Says("Tutorial5.relationship.4"),
      }),
      Once(1036, {"PostAid", AfterTurn(3)}, {Fenlow.Says("Tutorial5.AI.aid.goal.feedback")}),
      Always("PostRaiseAlliance", {IncrementAndCompleteObjective(Befriend)}),

      // ---- The last goals

      Once(1037, hasBefriended, {Wanderer.Says("Tutorial5.goaltocomplete")}),
      Once(1038, hasBefriended, {
        ForgetUndo,
        Offer({abilities::StealAbility}),
        Reenable(Learner, {attackAlliance, "Undo"}),
        Reenable(Playmat, {"Tooltips"}),
        SetObjective({Explore, "tutorial5.goal.2", 0, 1}),
        SetObjective({CompleteQuest, "tutorial5.goal.3", 0, 1}),
        SetObjectiveWithCurrentScore({ScorePoints, "tutorial5.goal.4", 0, 15}),
      }),
      Always("PostExplore", {IncrementAndCompleteObjective(Explore)}),
      // Completes the goal for a learner who has already emptied all ruins, and so could never reach it.
      Always({"Objective_Completed_501", noRuinIsLeft}, {IncrementAndCompleteObjective(Explore)}),
      Always("PostQuest", {IncrementAndCompleteObjective(CompleteQuest)}),
      Always("PostScore", {UpdateScoreForObjective(ScorePoints)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(ScorePoints)}),
    },
  };
}

// clang-format on

}  // namespace tutorials
