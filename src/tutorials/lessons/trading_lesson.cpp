/*
 * Scripts the learner's first four turns of trading in two halves that have to agree. The filters
 * narrow what each player can choose on a given turn, while the cues answer events of the match
 * with dialogs, highlights, camera moves, newly offered abilities and fixed dice. Many cues wait
 * for a step that a filter brings about, and many filters have conditions on the warriors, cards
 * and buildings that earlier steps and fixed rolls have left behind. So a change to a turn, a
 * clearing or a card in one half usually needs a matching change in the other.
 */
#include "engine/actions/entity_actions.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// Ostrel Bryx, with their keep in the corner 0, play the turns 0, 3, 6, 9; the cult 1, 4, 7, 10; and the learner
// 2, 5, 8, 11. TradingFilters steers what each of them chooses. This includes what the others buy from the learner,
// because the learner then spends their payments.
namespace tutorials {
namespace {

// clang-format off

class TradingFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  // All three factions must be seated in the match, because the players found here are
  // dereferenced at once. The learner's choices go into `filters`, and those of both computer
  // players into `aiFilters`.
  void Init() override {
    steerLearner(*match.GetPlayerForFaction(Factions::EbblingCompany));
    steerCustomers(*match.GetPlayerForFaction(Factions::OstrelBryx), *match.GetPlayerForFaction(Factions::VessaCult));
  }

 private:
  // Fills `filters` with the learner's steps. A step is tied to a turn and a prompt, and mostly
  // also to a condition that describes the match just before it. Carrying out the step changes
  // that state, which closes its own filter and opens the next one. When a step is added, its
  // condition therefore has to fit between those of its neighbours.
  void steerLearner(const KavonPlayerEntity& trader) {
    using namespace abilities;
    using namespace archetypes;
    const Prompt action = EbblingPrompts::Daylight;
    // Together with `holdsBoots`, this puts turn 5 in order. Without a post, only the filter for
    // establishing one in clearing 1 applies. With the post and the card in hand, crafting
    // applies. Once the card has left the hand, the march from clearing 3 to clearing 1 applies,
    // and the battle follows when WarriorsAt(4, 1) holds.
    const Condition hasPost = TokenExists(TokenTypes::TradePost, /*invert=*/false, 1);
    const Condition holdsBoots = CardInHand(FleetBootsBird, trader);
    // Builds a filter for a battle against Ostrel Bryx in `zone`. The two zones used below depend
    // on steerCustomers: on turn 0 it places the starting recruiter in clearing 3, which is
    // attacked on turn 2, and the starting workshop in clearing 1, which is attacked on turn 5. If
    // those buildings move, these battles have to move too.
    const auto attack = [&](int turn, int zone, Condition check) {
      return SelectAbilityWithFactionPieceAtZoneChoice(turn, EbblingBattleAbility, zone, Factions::OstrelBryx, action,
                                                       std::move(check));
    };

    // Turn 2 shows how the conditions chain: the battle needs WarriorsAt(3, 3), recruiting needs
    // WarriorsAt(1, 3) after the losses, drawing needs one fund left, and with no funds left the
    // turn is made to end. On turn 8, recruiting goes from WarriorsAt(2, 1) to WarriorsAt(3, 1),
    // which lets the turn finish. Prices are prescribed on turns 0, 2 and 5 only. On turn 8 the
    // learner may set them freely, since steerCustomers makes both customers skip the services on
    // turns 9 and 10 whatever they cost.
    filters = {
        SelectStepTwoLocation(0, 3, EbblingPrompts::StartingWarrior, Not(WarriorsAt(3, 3))),
        SelectStepTwoLocation(0, 6, EbblingPrompts::StartingWarrior, Not(WarriorsAt(4, 6))),
        RequiredSetPrices(0, 3, 3, 3, Steer::Filter),

        attack(2, 3, WarriorsAt(3, 3)),
        SelectAbilityWithZoneChoice(2, EbblingRecruitAbility, 3, action, WarriorsAt(1, 3)),
        ChooseAbility(2, EbblingDrawAbility, action, EbblingHasFunds(1)),
        ForceFinishTurn(2, action, EbblingHasFunds(0)),
        RequiredSetPrices(2, 2, 1, 2, Steer::Filter),

        SelectAbilityWithZoneChoice(5, EbblingEstablishTradePostAbility, 1, action, Not(hasPost)),
        EbblingCraftCard(5, FleetBootsBird, action, /*exports=*/false, And(holdsBoots, hasPost)),
        RequireCommitFund(5),
        WithCameraBlock(SelectAbilityWithWarriorAtZoneChoice(5, EbblingMoveAbility, 3, action,
                                                             And(WarriorsAt(2, 3), Not(holdsBoots)))),
        WithCameraBlock(SelectStepTwoLocation(5, 1, Prompts::Destination)),
        WithCameraBlock(MarchAmount(5, 2, Steer::Filter)),
        attack(5, 1, WarriorsAt(4, 1)),
        RequiredSetPrices(5, 2, 1, 2, Steer::Filter),

        SelectAbilityWithZoneChoice(8, EbblingRecruitAbility, 1, action, WarriorsAt(2, 1)),
        RequireSpendFund(8),
        FinishTurn(8, action, WarriorsAt(3, 1)),

        EbblingCraftCard(11, HomeBootsRabbit, action, /*exports=*/true, CardInHand(HomeBootsRabbit, trader)),
        RequireCommitFund(11),
    };
  }

  // Fills `aiFilters` for both computer players. They share one list, and the turn number keeps
  // them apart, so a filter with the wrong turn would steer the other faction. What they buy is
  // prescribed as well: a hand card on turn 3, riverboats on turn 4 and mercenaries on turn 7. On
  // the other turns listed here they have to skip the services.
  void steerCustomers(const KavonPlayerEntity& ostrel, const KavonPlayerEntity& cult) {
    using namespace abilities;
    using namespace archetypes;
    using enum BuildingTypes;
    using enum EbblingService;
    const Prompt craft = Prompts::DaylightActivations;
    const Prompt action = OstrelPrompts::Daylight;
    // The cult's moves and battles belong to this prompt, while recruiting, building and
    // sacrificing belong to `ritual`. The same ability under the other prompt would not match.
    const Prompt conspiracy = VessaPrompts::Birdsong;
    const Prompt ritual = VessaPrompts::Daylight;
    // Looks only at the hand, not at how the card got there. On turn 3 it switches Ostrel Bryx
    // from having to buy to having to skip further services. Turn 6 uses it again to end crafting,
    // so the card must still be in hand by then.
    const Condition hasBoughtJar = CardInHand(CoinJarRabbit, ostrel);
    // True for one card or more, so a step with this condition stays open until the last card of
    // that suit is gone.
    const auto cultHoldsA = [&](Suits suit) { return CardsInHandCount(SelectSuit(suit), MoreThan(0), cult); };
    // Compares for equality, so that the number of mice left picks the step. On turn 1, two mice
    // lead to recruiting in clearing 9 and one mouse to building there. With "at least" instead,
    // two mice would open both steps at once.
    const auto cultHoldsMice = [&](int cards) {
      // `cards` is captured by value because the predicate may be called after this lambda has
      // returned.
      return CardsInHandCount(SelectSuit(Suits::Mouse), [cards](int held) { return held == cards; }, cult);
    };

    // Remaining actions order the turns of Ostrel Bryx. On turn 0, they build a workshop with
    // three left, overwork with two, build a recruiter with one, and then finish. Warrior counts
    // order the steps within a march: on turn 3, one warrior joins clearing 10 while WarriorsAt(1,
    // 10) holds, which makes it two, and then both go on to clearing 9. Counts after a battle,
    // such as WarriorsAt(3, 9) on turn 4, also depend on the rolls that TradingLesson fixes.
    aiFilters = {
        ForceOutcastChoice(0, /*rabbit*/ 0),
        ForceSelectStepTwoLocation(0, 4, OstrelPrompts::StartingBuilding(Sawmill)),
        ForceSelectStepTwoLocation(0, 1, OstrelPrompts::StartingBuilding(Workshop)),
        ForceSelectStepTwoLocation(0, 3, OstrelPrompts::StartingBuilding(Recruiter)),

        // The learner's first prices are too high, so nobody buys anything.
        RequireSkipEbblingServices(0),
        ForceFinishTurn(0, craft),
        BuildBuilding(0, 1, And(CanBuild(Workshop), HasRemainingActions(3))),
        SelectBuilding(0, Workshop, Steer::Filter, HasRemainingActions(3)),
        SelectAbilityWithCardChoice(0, OverworkAbility, RoadBootsMouse, action, HasRemainingActions(2)),
        BuildBuilding(0, 5, And(CanBuild(Recruiter), HasRemainingActions(1))),
        SelectBuilding(0, Recruiter, Steer::Filter, HasRemainingActions(1)),
        ForceFinishTurn(0, action, NoMoreActions()),

        RequireSkipEbblingServices(1),
        ForceFinishTurn(1, conspiracy),
        ChooseAbility(1, CultSacrificeAbility, ritual, cultHoldsA(Suits::Bird)),
        SelectAbilityWithZoneChoice(1, CultRecruitAbility, 9, ritual, cultHoldsMice(2)),
        SelectAbilityWithZoneChoice(1, CultBuildAbility, 9, ritual, cultHoldsMice(1)),
        ForceFinishTurn(1, ritual, BuildingExists(Garden, /*invert=*/false, 2)),

        // Ostrel Bryx buy a card, and then the cult buys riverboats.
        RequireBuyEbblingService(3, EbblingService::HandCard, Steer::Force, Not(hasBoughtJar)),
        RequireBuyEbblingHandCard(3, CoinJarRabbit, Not(hasBoughtJar)),
        RequireSkipEbblingServices(3, hasBoughtJar),
        ForceFinishTurn(3, craft, hasBoughtJar),
        MarchChoice(3, 11, action, HasRemainingActions(3)),
        SelectStepTwoLocation(3, 10, Prompts::Destination, WarriorsAt(1, 10)),
        MarchAmount(3, 1, Steer::Force, WarriorsAt(1, 10)),
        MoveSourceChoice(3, 10, Prompts::Origin, WarriorsAt(2, 10)),
        SelectStepTwoLocation(3, 9, Prompts::Destination, WarriorsAt(2, 10)),
        MarchAmount(3, 2, Steer::Force, WarriorsAt(2, 10)),
        SelectAbilityWithFactionPieceAtZoneChoice(3, BattleAbility, 9, Factions::VessaCult, action,
                                                  HasRemainingActions(2)),
        ForceFinishTurn(3, action, HasRemainingActions(1)),

        RequireBuyEbblingService(4, Riverboats, Steer::Force, Not(HasService(Riverboats, cult))),
        RequireSkipEbblingServices(4, HasService(Riverboats, cult)),
        SelectAbilityWithWarriorAtZoneChoice(4, CultCrusadeMoveAndBattleAbility, 6, conspiracy, WarriorsAt(3, 9)),
        SelectStepTwoLocation(4, 9, Prompts::Destination),
        MarchAmount(4, 1, Steer::Filter),
        SelectFactionPieceStepTwo(4, Factions::OstrelBryx, PieceTypes::Warrior, VessaPrompts::Crusade),
        ForceFinishTurn(4, conspiracy),
        SelectAbilityWithZoneChoice(4, CultRecruitAbility, 6, ritual, cultHoldsA(Suits::Mouse)),
        ChooseAbility(4, CultSacrificeAbility, ritual, cultHoldsA(Suits::Bird)),
        ForceFinishTurn(4, ritual),

        // Ostrel Bryx gather in clearing 6, where the cult is to attack them with warriors that it hires from the
        // learner. For this, the mice have to remain the outcast. So for their field hospital, Ostrel Bryx spend only a
        // bird card, which can't change that.
        RequireSkipEbblingServices(6),
        ChooseStepTwo(6, SelectArchetype(FeatherBagBird), OstrelPrompts::FieldHospital,
                      CardInHand(FeatherBagBird, ostrel)),
        ForceFinishTurn(6, craft, hasBoughtJar),
        ChooseAbility(6, RecruitAbility, action, CanRecruit()),
        MarchChoice(6, 4, action, WarriorsAt(2, 5)),
        SelectStepTwoLocation(6, 5, Prompts::Destination, WarriorsAt(2, 5)),
        MarchAmount(6, 1, Steer::Force, WarriorsAt(2, 5)),
        MoveSourceChoice(6, 5, Prompts::Origin, WarriorsAt(3, 5)),
        SelectStepTwoLocation(6, 6, Prompts::Destination, WarriorsAt(3, 5)),
        MarchAmount(6, 2, Steer::Force, WarriorsAt(3, 5)),
        BuildBuilding(6, 6, CanBuild(Recruiter)),
        SelectBuilding(6, Recruiter, Steer::Filter),

        RequireBuyEbblingService(7, Mercenaries, Steer::Force, Not(HasService(Mercenaries, cult))),
        RequireSkipEbblingServices(7, HasService(Mercenaries, cult)),
        SelectAbilityWithFactionPieceAtZoneChoice(7, CultCrusadeBattleAbility, 6, Factions::OstrelBryx, conspiracy),
        ChooseAbility(7, CultSacrificeAbility, ritual, cultHoldsA(Suits::Bird)),
        SelectAbilityWithZoneChoice(7, CultRecruitAbility, 6, ritual, cultHoldsMice(3)),
        SelectCardStepTwo(7, SwordMouse, VessaPrompts::Reveal),
        SelectAbilityWithZoneChoice(7, CultBuildAbility, 6, ritual, cultHoldsMice(2)),
        SelectAbilityWithZoneChoice(7, CultRecruitAbility, 7, ritual, cultHoldsA(Suits::Fox)),

        // A round without sales.
        RequireSkipEbblingServices(9),
        RequireSkipEbblingServices(10),
        FinishTurn(AnyTurn, OstrelPrompts::FieldHospital),
    };
  }
};

// Sends the state of the match to the client. This didn't happen at the start of the match, so that the learner needn't
// watch the others set up.
ActionPtr showTheGame(const Stage& stage) { return stage.match.WholeState(); }

// Shows a dialog that lists the services. The list is part of the dialog's template, so no text is needed.
Step servicesOnSale(int id) {
  // Record() yields the plain action, so that its text can be removed before it becomes a step
  // again. The dialog stays open until a Hide with the same `id`.
  KavonTutorialAction dialog = Ebbling.Asks(id, "").Tagged("SimplifiedServices").Record();
  dialog.text = nullptr;
  return Step(std::move(dialog));
}

}  // namespace

// Abilities are offered only when the lesson reaches them, so a filter can't demand one earlier:
// recruiting comes after the battle on turn 2, crafting after the trade post on turn 5, and
// exporting on turn 11. Dialogs and highlights with an id stay until a Hide names it, often in a
// later cue. Dialog 8, for example, opens before the battle on turn 2 and closes at its dice roll.
// If the awaited event didn't happen, the dialog would remain.
Lesson TradingLesson() {
  using namespace abilities;
  using namespace TutorialConstants;
  // Both goals are set after the export on turn 11. Points is updated right away, because the
  // learner has already been scoring. AnotherPost starts from 0 then, so the post from turn 5
  // doesn't fulfil it.
  enum Goal { Points = 101, AnotherPost = 102 };

  // The seats are needed to fix rolls for both sides. Battles are steered on turns 2, 3, 4, 5 and
  // 7, and each has its own FixRoll cue.
  const Subject ostrel = Seat(Factions::OstrelBryx);
  const Subject cult = Seat(Factions::VessaCult);
  // Disabled for both opponents when the game starts, and no cue here enables it again.
  const std::string spareTheLearner = "CannotAttack_7";

  // What `opening` hides comes back in cues: payments, funds and commitments after the initial
  // warriors, and trade posts on turn 5. The ids of the Once cues are unique but needn't be in
  // order.
  return {
    .wonBy = {Points, AnotherPost},
    .filters = MakeFilters<TradingFilters>,
    .opening = {
      Disable(Playmat, {"Tooltips"}),
      HideVisualElements(Learner, {TradePostsInHud, PaymentsFundsAndCommitments}),
    },
    .cues = {
      // ---- Behind the scenes

      Once(1054, "GameStarted", {
        Offer({abilities::UndoAbility}),
        Disable(Learner, {"InitialDraw", "Undo"}),
        Disable(ostrel, {"InitialDraw", spareTheLearner}),
        Disable(cult, {"InitialDraw", spareTheLearner}),
      }),
      Once(1055, {"PreBattleOnBattleScene", OnTurn(2)}, {FixRoll(Learner, 2), FixRoll(ostrel, 1)}),
      Once(1056, {"PreBattleOnBattleScene", OnTurn(3)}, {FixRoll(ostrel, 1), FixRoll(cult, 1)}),
      Once(1057, {"PreBattleOnBattleScene", OnTurn(4)}, {FixRoll(cult, 2), FixRoll(ostrel, 0)}),
      Once(1058, {"PreBattleOnBattleScene", OnTurn(5)}, {FixRoll(Learner, 2), FixRoll(ostrel, 1)}),
      Once(1059, {"PreBattleOnBattleScene", OnTurn(7)}, {FixRoll(cult, 3), FixRoll(ostrel, 2)}),

      // ---- The set-up: services and their prices

      Once(1000, "PreInitialEbblingWarriors", {showTheGame}),
      Once(1001, "PreInitialEbblingWarriors", {
        Narration("EBT.Thematic.Intro", EbblingDialog),
        Ebbling.Says("EBT.character.intro"),
        Ebbling.Asks(1, "EBT.set.up"),
      }),
      Once(1002, {"PostInitialEbblingWarriors", OnTurn(0)}, {CameraKept(Board)}),
      Once(1004, "PostInitialEbblingWarriors", {ShowVisualElements(Learner, {PaymentsFundsAndCommitments})}),
      Once(1003, "PostInitialEbblingWarriors", {
        Hide(1),
        Ebbling.Says("EBT.services.1"),
        servicesOnSale(50),
        Highlight(61, EbblingPayments).On(Learner),
        Ebbling.Says("EBT.services.2"),
        Hide(61),
        Highlight(3, EbblingFunds).On(Learner),
        Ebbling.Says("EBT.services.3"),
        Hide(50, 3),
      }),
      Once(1005, "PreSetInitialEbblingPrices", {Ebbling.Asks(5, "ebt.set.price")}),
      Once(1006, "PostSetEbblingPrices", {Hide(5)}),

      // ---- The first turn: funds, committed and spent

      Once(1007, {"PreBirdSong", OnTurn(2)}, {CameraKept(Board)}),
      Once(1008, {"PreBirdSong", OnTurn(2)}, {
        Highlight(6, EbblingPayments).On(Learner),
        Ebbling.Says("ebt.bs.intro.funds"),
        Hide(6),
      }),
      Once(1009, {"PostGatherFunds", OnTurn(2)}, {
        Highlight(7, EbblingFunds).On(Learner),
        Ebbling.Says("ebt.gather.funds"),
        Hide(7),
      }),
      Once(1010, {"PreDaylightEvent", OnTurn(2)}, {
        Offer({EbblingMoveAbility, EbblingBattleAbility, EbblingDrawAbility}),
      }),
      Once(1011, {"PreDaylightEvent", OnTurn(2)}, {
        Highlight(70, ActionPanel).On(Learner),
        Highlight(71, EbblingCommitments).On(Learner),
        Ebbling.Says("ebt.basic.funds"),
        Hide(70, 71),
      }),
      Once(1012, {"PreDaylightEvent", OnTurn(2)}, {CameraKept(Node(3), "TutorialSelection")}),
      Once(1013, {"PreDaylightEvent", OnTurn(2)}, {Ebbling.Asks(8, "ebt.basic.battle")}),
      Once(1014, {"PreBattleDiceRoll", OnTurn(2)}, {Hide(8), Ostrel.Says("ebt.battle.enemy")}),
      Once(1015, {"PostBattle", OnTurn(2)}, {Offer({EbblingRecruitAbility})}),
      Once(1016, {"PostBattle", OnTurn(2)}, {
        Ebbling.Says("ebt.battle.2"),
        Ebbling.Says("ebt.recruit"),
        Ebbling.Asks(9, "ebt.recruit.2"),
      }),
      Once(1017, {"PostRecruit", OnTurn(2)}, {CameraKept(Board)}),
      Once(1018, {"PostRecruit", OnTurn(2)}, {Hide(9), Ebbling.Asks(91, "ebt.draw")}),
      Once(1019, {"PreEvening", OnTurn(2)}, {Hide(91), Ebbling.Asks(10, "ebt.set.cost")}),
      Once(1020, {"PostSetEbblingPrices", OnTurn(2)}, {Hide(10)}),
      Once(1021, {"PreBuyEbblingServices", OnTurn(3)}, {Ostrel.Says("etb.ostrel.hand.card")}),
      Once(1022, {"PreBuyEbblingServices", OnTurn(4)}, {Vessa.Says("ebt.vessa.riverboats")}),

      // ---- The second turn: a trade post, crafting and the river

      Once(1023, {"PreBirdSong", OnTurn(5)}, {CameraKept(Board)}),
      Once(1024, {"PostGatherFunds", OnTurn(5)}, {
        Highlight(11, EbblingFundsPanel).On(Learner),
        Ebbling.Says("ebt.enemy.funds"),
        Hide(11),
      }),
      Once(1025, {"PreDaylightEvent", OnTurn(5)}, {CameraKept(Node(1), "TutorialSelection")}),
      Once(1026, {"PreDaylightEvent", OnTurn(5)}, {
        Offer({EbblingEstablishTradePostAbility}),
        ShowVisualElements(Learner, {TradePostsInHud}),
      }),
      Once(1027, {"PreDaylightEvent", OnTurn(5)}, {Ebbling.Asks(12, "ebt.trade.post")}),
      Once(1028, {"TradePostPlaced", OnTurn(5)}, {
        Hide(12),
        Highlight(13, TradePostOnBoard).On(Node(1)),
        Ebbling.Says("ebt.trade.post.2"),
        Ebbling.Asks(14, "etb.craft"),
      }),
      Once(1029, {"TradePostPlaced", OnTurn(5)}, {Offer({EbblingCraftAbility})}),
      Once(1030, {"PreCraftCommitFunds", OnTurn(5)}, {Hide(13, 14), Ebbling.Asks(15, "etb.fund.choice")}),
      Once(1031, {"PostCraft", OnTurn(5)}, {CameraKept(Board, "UpperMiddle")}),
      Once(1032, {"PostCraft", OnTurn(5)}, {
        Hide(15),
        Ebbling.Says("EBT.swimmers"),
        Highlight(160, TradePostOnBoard).On(Node(1)),
        Ebbling.Asks(16, "etb.trade.post.protect"),
      }),
      Once(1033, {"PreMoveNumberChoice", OnTurn(5)}, {Hide(16, 160)}),
      Once(1034, {"PostMove", OnTurn(5)}, {
        Highlight(170, WorkshopOnBoard).On(Node(1)),
        Ebbling.Asks(17, "etb.battle.workshop"),
      }),
      Once(1035, {"PreBattleOnBattleScene", OnTurn(5)}, {Hide(17, 170)}),
      Once(1036, {"PostBallOfViolenceScene", OnTurn(5)}, {Ostrel.Says("ebt.ostrel.traitor")}),
      Once(1037, {"PostBattle", OnTurn(5)}, {CameraKept(Board)}),
      Once(1038, {"PreEvening", OnTurn(5)}, {Ebbling.Asks(18, "ebt.set.service.t2")}),
      Once(1039, {"PostSetEbblingPrices", OnTurn(5)}, {Hide(18)}),
      Once(1040, {"PreBuyEbblingServices", OnTurn(7)}, {Ebbling.Says("etb.t3.enemy.service")}),
      Once(1041, {"PostTricks", OnTurn(7)}, {Ebbling.Says("etb.t3.mercenaries.split")}),

      // ---- The third turn: saving for dividends

      Once(1042, {"PreBirdSong", OnTurn(8)}, {CameraKept(Node(1), "TutorialSelection")}),
      Once(1043, {"PreDaylightEvent", OnTurn(8)}, {Ebbling.Asks(20, "etb.t3.recruit")}),
      Once(1044, {"PostRecruit", OnTurn(8)}, {CameraKept(Board)}),
      Once(1045, {"PostRecruit", OnTurn(8)}, {Hide(20), Ebbling.Asks(21, "etb.t3.dividends")}),
      Once(1046, {"PreEvening", OnTurn(8)}, {Hide(21), Ebbling.Asks(22, "ebk.t3.set.service")}),
      Once(1047, {"PostSetEbblingPrices", OnTurn(8)}, {Hide(22)}),

      // ---- The fourth turn: when nobody buys

      Once(1048, {"PreBirdSong", OnTurn(11)}, {CameraKept(Board)}),
      Once(1049, {"PreGatherFunds", OnTurn(11)}, {Ebbling.Says("ebt.bs.protectionism")}),
      Once(1050, {"PreDaylightEvent", OnTurn(11)}, {Offer({EbblingExportAbility})}),
      Once(1051, {"PreDaylightEvent", OnTurn(11)}, {Ebbling.Asks(19, "etb.alt.craft")}),
      Once(1052, {"PostExport", OnTurn(11)}, {Hide(19), Ebbling.Says("ebt.off.rails")}),
      Once(1053, {"PostExport", OnTurn(11)}, {
        SetObjective({Points, "ebt.goal.vp", 0, 15}),
        UpdateScoreForObjective(Points),
        SetObjective({AnotherPost, "ebt.goal.tradepost", 0, 1}),
      }),
      Always("PostScore", {UpdateScoreForObjective(Points)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(Points)}),
      Always("TradePostPlaced", {IncrementAndCompleteObjective(AnotherPost)}),
    },
  };
}

// clang-format on

}  // namespace tutorials
