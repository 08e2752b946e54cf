/*
 * Scripts the cult's lesson for both sides. The filters lead the learner through the even turns
 * and the computer opponent through the odd ones, so that each side finds the board as the next
 * step needs it. The cues listen to game events, offer the rituals one at a time, fix dice, move
 * the camera and show the texts. Filters and cues meet through the turn numbers, clearings and
 * cards, so a change to one usually calls for a change to the other. After the first sanctifying
 * on turn 6, the objective appears and the steering ends.
 */
#include "engine/pickers/choice_pickers.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/vessa/outcast.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// The learner starts in the corner clearing 2, opposite the keep, and plays the even turns. Up to turn 6, the
// scenario's preset determines every card that is drawn. The cards that are discarded decide which suit becomes the
// outcast, and the lesson's texts name this suit.
namespace tutorials {
namespace {

// clang-format off

class CultFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  // Two separate lists are filled: filters for the learner, and aiFilters for the computer
  // opponent.
  void Init() override {
    // The match must contain a cult player, as the result is dereferenced. Several conditions look
    // into this player's hand or count its acolytes.
    steerLearner(*match.GetPlayerOfType<VessaCultPlayer>());
    steerOpponent();
  }

 private:
  // Each turn's entries follow the order in which the learner should act. Conditions on cards,
  // warriors or acolytes end an entry when its step is done, and the next one takes over.
  void steerLearner(const VessaCultPlayer& cult) {
    using namespace abilities;
    using namespace archetypes;
    // The three prompts separate the phases: crusades, converting and sanctifying are chosen in
    // birdsong, the rituals in daylight, and the cards to pay for them in the reveal prompt that
    // follows.
    const Prompt conspiracy = VessaPrompts::Birdsong;
    const Prompt ritual = VessaPrompts::Daylight;
    const Prompt reveal = VessaPrompts::Reveal;
    // The variant of the crafting prompt with nothing left to craft. Turns 0 and 4 end through it,
    // while turn 2 uses the plain prompt, because a card is crafted there. The std::string makes
    // the plus join the texts.
    const std::string nothingToCraft = Prompts::CraftActivations + std::string(".NoActions");
    // True while at least one card of the suit is in hand. It is called only while the list is
    // being built, so its capture by reference doesn't outlive this function.
    const auto holdsA = [&](Suits suit) { return CardsInHandCount(SelectSuit(suit), MoreThan(0), cult); };

    // Turn 2 shows how the entries interlock. The outcast is steered to mouse, and two of the four
    // warriors in clearing 2 move to 3, after which WarriorsAt(4, 2) no longer fits. In daylight,
    // sacrifice is steered while a bird is in hand, recruiting in 4 while a mouse is, and then
    // building in 3. On turn 6, converting needs more than two acolytes and sanctifying more than
    // one, both in clearing 8. Change the preset cards and these conditions no longer lead to the
    // texts of the cues.
    filters = {
        SelectAbilityWithZoneChoice(0, CultRecruitAbility, 3, ritual, CardInHand(BrewPotRabbit, cult)),
        SelectAbilityWithZoneChoice(0, CultBuildAbility, 2, ritual, CardInHand(CrossbowMouse, cult)),
        SelectCardStepTwo(0, CrossbowMouse, reveal),
        SelectAbilityWithCardChoice(0, CultScoreAbility, RoadBootsMouse, ritual),
        ForceFinishTurn(0, nothingToCraft),

        ForceOutcastChoice(2, /*mouse*/ 2),
        WithCameraBlock(SelectAbilityWithWarriorAtZoneChoice(2, CultCrusadeMoveAndBattleAbility, 2, conspiracy)),
        WithCameraBlock(SelectStepTwoLocation(2, 3, Prompts::Destination, WarriorsAt(4, 2))),
        WithCameraBlock(MarchAmount(2, 2, Steer::Filter, WarriorsAt(4, 2))),
        SelectPieceStepTwo(2, PieceTypes::Warrior, VessaPrompts::Crusade),
        ChooseAbility(2, CultSacrificeAbility, ritual, holdsA(Suits::Bird)),
        SelectCardsStepTwo(2, {BladeDealerBird, PricedHitBird}, reveal, holdsA(Suits::Bird)),
        SelectAbilityWithZoneChoice(2, CultRecruitAbility, 4, ritual, holdsA(Suits::Mouse)),
        SelectAbilityWithZoneChoice(2, CultBuildAbility, 3, ritual),
        CardCraftCard(2, BrewPotRabbit, Prompts::CraftActivations),

        SelectAbilityWithWarriorAtZoneChoice(4, CultCrusadeBattleAbility, 3, conspiracy),
        ChooseAbility(4, CultSacrificeAbility, ritual, holdsA(Suits::Bird)),
        SelectCardsStepTwo(4, {BladeDealerBird, PricedHitBird, RuleTallyBird}, reveal, holdsA(Suits::Bird)),
        WithCameraBlock(SelectAbilityWithZoneChoice(4, CultRecruitAbility, 2, ritual, holdsA(Suits::Mouse))),
        WithCameraBlock(SelectAbilityWithZoneChoice(4, CultRecruitAbility, 1, ritual)),
        ForceFinishTurn(4, nothingToCraft),
        SelectCardsStepTwo(4, {DuskMoveRabbit, SharedDrawRabbit}, Prompts::Discard),

        WithCameraBlock(SelectAbilityWithWarriorAtZoneChoice(6, CultConvertAbility, 8, conspiracy,
                                                             AcolyteCount(MoreThan(2), cult))),
        WithCameraBlock(SelectAbilityWithBuildingTypeAtZoneChoice(6, CultSanctifyAbility, 8, BuildingTypes::Workshop,
                                                                  conspiracy, AcolyteCount(MoreThan(1), cult))),
    };
  }

  // The opponent's moves prepare the learner's next turn. They must leave warriors in clearing 3
  // for the crusades, and a workshop in 8 for sanctifying.
  void steerOpponent() {
    using enum BuildingTypes;
    // The opponent's main choice in daylight. Setup, destination and crafting entries use other
    // prompts.
    const Prompt action = OstrelPrompts::Daylight;
    // Keeps a building entry tied to how many of that type are on the board, so that building
    // isn't steered again after the count has changed.
    const auto builtAre = [this](int count, BuildingTypes type) { return BuildingExists(type, false, count); };

    // Turn 0 places the keep in 11 and the starting buildings in 10, 4 and 5. On turn 1, one
    // warrior marches from 11 to 5, two go on from 5 to 3, and the battle there meets the cult
    // warriors that the learner recruited on turn 0. Turn 3 sends warriors to 3 again, from 6 by
    // way of 5, ready for the learner's battle on turn 4. On turn 5 a workshop is steered to
    // clearing 8, where the learner converts and sanctifies on turn 6.
    aiFilters = {
        SelectStepTwoLocation(0, 11, OstrelPrompts::Keep),
        ForceSelectStepTwoLocation(0, 10, OstrelPrompts::StartingBuilding(Sawmill)),
        ForceSelectStepTwoLocation(0, 4, OstrelPrompts::StartingBuilding(Workshop)),
        ForceSelectStepTwoLocation(0, 5, OstrelPrompts::StartingBuilding(Recruiter)),

        MarchChoice(1, 11, action, WarriorsAt(1, 11)),
        SelectStepTwoLocation(1, 5, Prompts::Destination, WarriorsAt(1, 11)),
        MarchAmount(1, 1, Steer::Filter, WarriorsAt(1, 11)),
        MoveSourceChoice(1, 5, Prompts::Origin),
        SelectStepTwoLocation(1, 3, Prompts::Destination),
        MarchAmount(1, 2, Steer::Filter, WarriorsAt(2, 5)),
        SelectAbilityWithWarriorAtZoneChoice(1, abilities::BattleAbility, 3, action, WarriorsAt(5, 3)),
        BuildBuilding(1, 3, builtAre(1, Sawmill)),
        SelectBuilding(1, Sawmill, Steer::Filter),

        CardCraftCard(3, archetypes::HiddenBagRabbit, Prompts::DaylightActivations),
        BuildBuilding(3, 0, Not(builtAre(2, Sawmill))),
        SelectBuilding(3, Sawmill, Steer::Filter, Not(builtAre(2, Sawmill))),
        ChooseAbility(3, abilities::RecruitAbility, action, CanRecruit()),
        MarchChoice(3, 6, action, WarriorsAt(1, 6)),
        SelectStepTwoLocation(3, 5, Prompts::Destination, WarriorsAt(1, 6)),
        MarchAmount(3, 1, Steer::Filter, WarriorsAt(1, 6)),
        MoveSourceChoice(3, 5, Prompts::Origin),
        SelectStepTwoLocation(3, 3, Prompts::Destination),
        MarchAmount(3, 2, Steer::Filter, WarriorsAt(2, 5)),

        BuildBuilding(5, 9, builtAre(1, Recruiter)),
        SelectBuilding(5, Recruiter, Steer::Filter, builtAre(1, Recruiter)),
        BuildBuilding(5, 8, builtAre(1, Workshop)),
        SelectBuilding(5, Workshop, Steer::Filter, builtAre(1, Workshop)),
        ChooseAbility(5, abilities::RecruitAbility, action, CanRecruit()),
    };
  }
};

// Makes a condition for a cue. It counts one suit only, so other cards in hand don't matter:
// holdsExactly(1, Suits::Rabbit) also holds with one rabbit and two mice.
Premise holdsExactly(int amount, Suits suit) {
  // Copies amount and suit, since the condition is checked long after this function has returned.
  // std::ssize gives a signed count that can be compared with an int.
  return [=](const Stage& stage) { return std::ssize(CultOf(stage.learner).HandOfSuit(suit)) == amount; };
}

// Looks at the whole hand, whatever the suits. It tells the cue after recruiting on turn 4 that no
// card is left to recruit with, so dialog 30 can go.
bool holdsNothing(const Stage& stage) { return stage.learner.hand->Children().empty(); }

// Asks the learner to choose the first outcast. The setup didn't ask, because the lesson had disabled this question.
ActionPtr chooseFirstOutcast(const Stage& stage) {
  // Run by cue 1044 on turn 2, when the learner has just been told to pick an outcast. The filter
  // for that turn steers the choice to mouse.
  VessaCultPlayer& cult = CultOf(stage.learner);
  // Couples the action that sets the outcast with the prompt that asks for it, so the learner's
  // answer becomes its target. The cues on PostSetInitialOutcast then enable SetOutcast again,
  // show the outcast in the HUD and hide dialog 17.
  return Targeting(Make<SetInitialOutcast>(cult, /*showFakeMove=*/true), cult.ChooseOutcastPrompt());
}

}  // namespace

// The cues that work behind the scenes are kept apart from those that speak, though many share a
// trigger. PostSetOutcast on turn 2, for example, asks for the outcast, moves the camera and
// offers the crusade through three separate cues.
Lesson CultLesson() {
  using namespace abilities;
  using namespace TutorialConstants;
  // The one objective, and the one that wins the lesson. It is set late, so the guided turns run
  // without a goal on the screen.
  enum Goal { Points = 101 };

  // Used to restrict the opponent and to fix its dice.
  const Subject opponent = Seat(Factions::OstrelBryx);
  // Shared by the cues after a sacrifice on turns 2 and 4. A learner who sacrifices one bird and
  // still holds another keeps the sacrifice dialog. The text about recruiting waits until the last
  // bird is gone.
  const Premise holdsNoBird = holdsExactly(0, Suits::Bird);

  // The rituals open step by step: recruiting at the start, building after the first recruit,
  // scoring after the first garden, and sanctifying after converting. An offer must come before
  // the filter that steers to it can lead anywhere. The dice are fixed for the battles on turns 1,
  // 2 and 4: 2 to 2, then 0 for the opponent and 2 for the learner, then 1 and 2. Cue 1065 sets
  // the goal of 12 with a count of 0 and updates it at once, so points scored earlier are counted
  // too.
  return {
    .wonBy = {Points},
    .filters = MakeFilters<CultFilters>,
    .opening = {
      Disable(Playmat, {"Tooltips"}),
      Offer({CultRecruitAbility}),
      HideVisualElements(Learner, {OutcastInHud, LostSouls, Acolytes, Reveals}),
    },
    .cues = {
      // ---- Behind the scenes

      Once(1037, "GameStarted", {
        Disable(opponent, {"InitialDraw", "FieldHospital"}),
        Disable(Learner, {"SetOutcast", "SetInitialOutcast", "Undo"}),
      }),
      Once(1038, "PostSetupGardenCultWarriors", {CameraKept(Board, "TutorialR01GameStart")}),
      Once(1039, "PostRecruit", {Offer({CultBuildAbility}), ShowVisualElements(Learner, {Reveals})}),
      Once(1040, "GardenPlaced", {Offer({CultScoreAbility})}),

      Once(1041, {"PostBattleLocationSelected", OnTurn(1)}, {FixRoll(opponent, 2), FixRoll(Learner, 2)}),
      Once(1042, {"PostBattle", OnTurn(1)}, {ShowVisualElements(Learner, {Acolytes})}),

      Once(1043, {"PostSetInitialOutcast", OnTurn(2)}, {
        Reenable(Learner, {"SetOutcast"}),
        ShowVisualElements(Learner, {OutcastInHud}),
      }),
      Once(1044, {"PostSetOutcast", OnTurn(2)}, {chooseFirstOutcast}),
      Once(1045, {"PostSetOutcast", OnTurn(2)}, {CameraKept(Board, "TutorialR01GameStart")}),
      Once(1046, {"PostSetOutcast", OnTurn(2)}, {Offer({CultCrusadeMoveAndBattleAbility})}),
      Once(1047, {"PreDaylightEvent", OnTurn(2)}, {Offer({CultSacrificeAbility})}),
      Once(1048, {"PostBattleLocationSelected", OnTurn(2)}, {FixRoll(opponent, 0), FixRoll(Learner, 2)}),
      Once(1049, {"PostBattle", OnTurn(2)}, {CameraKept(Board)}),
      Once(1050, {"PreEvening", OnTurn(2)}, {CameraKept(Node(2), "TutorialSelection")}),
      Once(1051, {"PostCraft", OnTurn(2)}, {CameraKept(Board)}),
      Once(1052, {"PostCraft", OnTurn(2)}, {ShowVisualElements(Learner, {LostSouls})}),
      Once(1053, {"PostDaylightEvent", OnTurn(3)}, {CameraKept(Board)}),

      Once(1054, {"PreBirdSong", OnTurn(4)}, {Offer({CultCrusadeBattleAbility})}),
      Once(1055, {"PostSetOutcast", OnTurn(4)}, {CameraKept(Node(3), "TutorialSelection")}),
      Once(1056, {"PostBattleLocationSelected", OnTurn(4)}, {FixRoll(opponent, 1), FixRoll(Learner, 2)}),
      Once(1057, {"PostBattle", OnTurn(4)}, {CameraKept(Board)}),
      Once(1058, {"FinishedSacrificing", OnTurn(4)}, {CameraKept(Board, "ZoomedOutUpperRightQuadrant")}),
      Once(1059, {"PostDaylightEvent", OnTurn(4)}, {CameraKept(Board)}),

      Once(1060, {"PostSetOutcast", OnTurn(6)}, {CameraKept(Node(8), "TutorialSelection")}),
      Once(1061, {"PreBirdSong", OnTurn(6)}, {CameraKept(Node(8), "TutorialSelection")}),
      Once(1062, {"PreBirdSong", OnTurn(6)}, {Offer({CultConvertAbility})}),
      Once(1063, {"PostConvert", OnTurn(6)}, {CameraKept(Node(8), "TutorialSelection")}),
      Once(1064, "PostConvert", {Offer({CultSanctifyAbility})}),
      Once(1065, "PostSanctify", {SetObjective({Points, "vct.goal.12vp", 0, 12}), UpdateScoreForObjective(Points)}),
      Once(1066, {"PostSanctify", OnTurn(6)}, {CameraKept(Board)}),
      Once(1067, {"PostSanctify", OnTurn(6)}, {Reenable(Playmat, {"Tooltips"})}),
      Always("PostScore", {UpdateScoreForObjective(Points)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(Points)}),

      // ---- The first turn: rituals, gardens and points

      Once(1000, "GameStarted", {Narration("vct.intro", VessaDialog)}),
      Once(1001, "PostSetupGardenCultWarriors", {
        Highlight(52, GardenSetup).On(Node(2)),
        Vessa.Says("vct.place.warriors"),
        Hide(52),
      }),
      Once(1002, "PostSetupAdjacentCultWarriors", {Vessa.Says("vct.adjacent.warriors")}),
      Once(1003, "PreDaylightEvent", {Vessa.Says("vct.explain.reveal"), Vessa.Asks(1, "vct.recruit.intro").Blocking()}),
      Once(1004, "PostRecruit", {
        Hide(1),
        Highlight(51, VessasReveals).On(Learner),
        Vessa.Says("vct.reveal.icon"),
        Hide(51),
        ShowHint(55).On(Node(2)),
        Vessa.Asks(5, "vct.first.build").Blocking(),
      }),
      Once(1005, "GardenPlaced", {
        Hide(5, 55),
        Highlight(50, GardenOnBoard).On(Node(2)),
        Highlight(54, RuleBanner).On(Node(2)),
        Vessa.Says("vct.pilgrims"),
        Hide(50, 54),
        Vessa.Asks(8, "vct.garden"),
        CallToAction(9, OpenInfoPanel).On(Learner),
        Hide(8),
        Highlight(13, InfoPanelTrack).InPrompt(9),
        Vessa.Says("vct.garden.draw").AboveReveals(),
        Hide(13),
        Focus(11, "garden_focus"),
        Vessa.Says("vct.garden.track").AboveReveals(),
        Hide(11),
        CallToAction(14, ResolveDialog),
        Hide(9),
        Vessa.Asks(15, "vct.score"),
      }),
      Once(1006, "PostScore", {Hide(15), Vessa.Says("vct.score.2")}),
      Once(1007, "PreReturnRevealed", {Vessa.Says("vct.return")}),
      Once(1008, "PostReturnRevealed", {Vessa.Says("vct.strategy")}),

      // ---- The cult is attacked, and gains acolytes

      Once(1009, "PreBattleOnBattleScene", {Ostrel.Says("vct.ostrel.dialog.attack")}),
      Once(1010, {"PostBallOfViolenceScene", OnTurn(1)}, {Vessa.Says("vct.revenge")}),

      // ---- The second turn: the outcast, a crusade, sacrifice, crafting and the lost souls

      Once(1011, {"PreBirdSong", OnTurn(2)}, {Vessa.Asks(17, "vct.pick.outcast").AboveReveals()}),
      Once(1012, {"PostSetInitialOutcast", OnTurn(2)}, {
        Hide(17),
        Vessa.Says("vct.pick.outcast.2"),
        Vessa.Says("vct.intro.conspiracy"),
        Vessa.Asks(18, "vct.crusade"),
      }),
      Once(1013, {"PreMoveNumberChoice", OnTurn(2)}, {Hide(18)}),
      Once(1014, {"PreBattleOnBattleScene", OnTurn(2)}, {Ostrel.Says("vct.t2.ostrel")}),
      Once(1015, {"PostBallOfViolenceScene", OnTurn(2)}, {Vessa.Says("vct.flavor.battle")}),
      Once(1016, {"PreDaylightEvent", OnTurn(2)}, {
        Vessa.Says("vct.hatred.birds"),
        Vessa.Asks(19, "vct.intro.sacrifice"),
      }),
      Once(1017, {"PostSacrifice", OnTurn(2), holdsNoBird}, {Hide(19), Vessa.Asks(20, "vct.t2.ritual")}),
      Once(1018, {"PostRecruit", OnTurn(2)}, {Hide(20), Vessa.Asks(21, "vct.t2.craft")}),
      Once(1019, {"GardenPlaced", OnTurn(2)}, {Hide(21)}),
      Once(1020, {"PreEvening", OnTurn(2)}, {Vessa.Asks(22, "vct.t2.craft.2")}),
      Once(1021, {"PostCraft", OnTurn(2)}, {
        Hide(22),
        Highlight(53, LostSoulsLabel).On(Learner),
        Vessa.Asks(23, "vct.lost.souls").AboveReveals(),
        CallToAction(24, OpenLostSouls).On(Learner),
        Hide(53),
        CallToAction(25, ResolveDialog),
        Hide(24, 23),
      }),
      Once(1022, {"PostCraft", OnTurn(3)}, {Vessa.Says("vct.enemy.lost.souls")}),

      // ---- The third turn: a new outcast, and discarding to keep it

      Once(1023, {"PostSetOutcast", OnTurn(4)}, {Vessa.Says("vct.t3.outcast"), Vessa.Says("vct.t3.outcast.2")}),
      Once(1024, {"PostSetOutcast", OnTurn(4)}, {Vessa.Asks(27, "vct.t3.crusade.battle")}),
      Once(1025, {"PostBattleLocationSelected", OnTurn(4)}, {Hide(27)}),
      Once(1026, {"PostBallOfViolenceScene", OnTurn(4)}, {Vessa.Says("vct.t3.crusade.battle.2")}),
      Once(1027, {"PostBattle", OnTurn(4)}, {Vessa.Asks(28, "vct.t3.sacrifice")}),
      Once(1028, {"PostSacrifice", OnTurn(4), holdsNoBird}, {Hide(28), Vessa.Asks(29, "vct.t3.recruit")}),
      EveryTime(1029, {"PostRecruit", OnTurn(4), holdsExactly(1, Suits::Rabbit)}, {
        Hide(29),
        Vessa.Asks(30, "vct.t3.recruit.2"),
      }),
      Once(1030, {"PostRecruit", OnTurn(4)}, {Camera(Node(1))}),
      EveryTime(1031, {"PostRecruit", OnTurn(4), holdsNothing}, {Hide(30)}),
      EveryTime(1032, {"PreEvening", OnTurn(4)}, {Vessa.Asks(31, "vct.t3.discard")}),
      EveryTime(1033, {"PostEveningEvent", OnTurn(4)}, {Hide(31), Vessa.Says("vct.t3.discard.2")}),

      // ---- The fourth turn: the hated outcast, converting and sanctifying

      Once(1034, {"PostSetOutcast", OnTurn(6)}, {
        Highlight(32, OutcastInHud).On(Learner),
        Vessa.Says("vct.t4.hated.outcast"),
        Hide(32),
        Vessa.Asks(33, "vct.t4.convert"),
      }),
      Once(1035, "PostConvert", {Hide(33), Vessa.Asks(34, "vct.t4.sanctify")}),
      Once(1036, "PostSanctify", {Hide(34), Vessa.Says("vct.t4.off.rails")}),
    },
  };
}

// clang-format on

}  // namespace tutorials
