#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "foundation/localization/localizable_text.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// The learner plays the even turns, and is led into turmoil: a fox card is added to the decree for recruiting, and
// Ostrel Bryx destroys the only roost in a fox clearing, which is clearing 7. From then on, the lesson warns the
// learner of cards that would bring turmoil.
namespace tutorials {
namespace {

// ---- Cards that would bring turmoil

SkerraDynastiesPlayer& dynastiesOf(const Stage& stage) { return dynamic_cast<SkerraDynastiesPlayer&>(stage.learner); }

// Returns the card that was last added to the decree in this turn, if it is in `column` and can't be carried out.
// Always empty before the first turmoil.
std::vector<Entity*> badAssignments(const Stage& stage, DecreeTypes column) {
  SkerraDynastiesPlayer& player = dynastiesOf(stage);
  if (!player.GetAttributeValue(KavonAttributes::HasTurmoiledThisGame, false)) return {};
  return player.GetBadDecreeAssignments(player.GroupedAssignedThisTurn())[column];
}

Premise BadDecreeAssignment(DecreeTypes column, Suits suit) {
  return [=](const Stage& stage) {
    if (stage.learner.GetAttributeValue(KavonAttributes::ConfirmedDecreeSelection, true)) return false;
    return std::ranges::any_of(badAssignments(stage, column), [&](const Entity* card) { return Suit(*card) == suit; });
  };
}

// Returns whether the card that was added last may stay. Only the column for recruiting is checked: bad cards may stay
// in the others.
bool DecreeAssignmentFixed(const Stage& stage) { return badAssignments(stage, DecreeTypes::Recruit).empty(); }

// Adds warnings about cards in the decree that would bring turmoil. If such a card is in the column for recruiting, the
// player has to take it back, and the warning stays until then. In the other columns, the card may stay, and the player
// clicks the warning away.
void addTurmoilBumpers(std::vector<Cue>& cues) {
  constexpr std::pair<DecreeTypes, const char*> warnings[] = {
      {DecreeTypes::Recruit, "tutorial3.badDecree.recruit"},
      {DecreeTypes::Move, "tutorial3.badDecree.move"},
      {DecreeTypes::Battle, "tutorial3.badDecree.battle"},
      {DecreeTypes::Build, "tutorial3.badDecree.build"},
  };
  int id = 1042;
  std::vector<Beat> hidings;
  for (const auto& [column, text] : warnings) {
    for (Suits suit : {Suits::Mouse, Suits::Fox, Suits::Rabbit, Suits::Bird}) {
      const bool stays = column == DecreeTypes::Recruit;
      const Step warning = (stays ? Skerra.Asks(id, text) : Skerra.Says(text))
                               .WithVariables(TextVariables().WithObject("[SUITNAME]", FancySuitStr(suit)));
      if (stays) hidings.push_back(Hide(id++));
      for (const char* event : {"AssignedCardToDecree", "GameResumed"}) {
        cues.push_back(Always({event, BadDecreeAssignment(column, suit)}, {warning}));
      }
    }
  }
  cues.push_back(Always({"CanceledCardToDecree", DecreeAssignmentFixed}, std::move(hidings)));
}

Premise NumRoostsGreaterThan(int amount) {
  return [=](const Stage& stage) {
    return std::ranges::count_if(stage.match.playmat->board->nodes, [](Entity* node) { return RoostIn(*node); }) >
           amount;
  };
}

// clang-format off

class SkerraLessonFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  void Init() override {
    steerLearner();
    steerOstrel();
  }

 private:
  void steerLearner() {
    using namespace archetypes;
    using enum DecreeTypes;
    const SkerraDynastiesPlayer& learner = *match.GetPlayerOfType<SkerraDynastiesPlayer>();
    const std::string nothingToCraft = std::string(Prompts::DaylightActivations) + ".NoActions";
    filters = {
        SelectSkerraLeader(WreckerLeader),
        ChooseSkerraDecreeCard(0, MouseSweepMouse, Recruit, CardInHand(MouseSweepMouse, learner)),
        ForceFinishTurn(0, SkerraPrompts::ChooseDecrees),
        CardCraftCard(0, CounterHitBird, Prompts::DaylightActivations),
        SkerraAction(0, 2, MouseSweepMouse, Recruit),
        SkerraAction(0, 2, SwornVizier, Move),
        SelectStepTwoLocation(0, 7, Prompts::Destination),
        MarchAmount(0, 3, Steer::Filter),
        SkerraAction(0, 7, SwornVizier, Build),

        ChooseSkerraDecreeCard(2, ForgeHammerFox, Recruit, CardInHand(ForgeHammerFox, learner)),
        ChooseSkerraDecreeCard(2, CoinHoardMouse, Battle, CardInHand(CoinHoardMouse, learner)),
        FinishTurn(2, SkerraPrompts::ChooseDecrees),
        ForceFinishTurn(2, nothingToCraft),
        SkerraAction(2, 7, SwornVizier, Move),
        SelectStepTwoLocation(2, 6, Prompts::Destination),
        MarchAmount(2, 3, Steer::Filter),

        PreventSkerraRecruitTurmoil(),
    };
  }

  void steerOstrel() {
    using enum BuildingTypes;
    const Prompt daylight = OstrelPrompts::Daylight;
    aiFilters = {
        SelectStepTwoLocation(0, 11, OstrelPrompts::Keep, TokenExists(TokenTypes::Keep, /*invert=*/true, 1)),
        ForceSelectStepTwoLocation(0, 10, OstrelPrompts::StartingBuilding(Sawmill)),
        ForceSelectStepTwoLocation(0, 4, OstrelPrompts::StartingBuilding(Workshop)),
        ForceSelectStepTwoLocation(0, 5, OstrelPrompts::StartingBuilding(Recruiter)),

        BuildBuilding(1, 6, BuildingExists(Recruiter, /*invert=*/true, 2)),
        SelectBuilding(1, Recruiter, Steer::Filter),
        ChooseAbility(1, abilities::RecruitAbility, daylight, CanRecruit()),
        MarchChoice(1, 9, daylight, WarriorsAt(1, 9)),
        SelectStepTwoLocation(1, 8, Prompts::Destination, WarriorsAt(1, 9)),
        MarchAmount(1, 1, Steer::Filter),
        MoveSourceChoice(1, 0, Prompts::Origin),
        SelectStepTwoLocation(1, 1, Prompts::Destination),

        MarchChoice(3, 8, daylight, WarriorsAt(2, 7)),
        SelectStepTwoLocation(3, 7, Prompts::Destination, WarriorsAt(2, 7)),
        MarchAmount(3, 1, Steer::Filter),
        FinishTurn(3, Prompts::Origin),
        SelectAbilityWithEntityTypeChoice(3, abilities::BattleAbility, PieceTypes::Warrior, daylight, WarriorsAt(3, 7)),
        BuildBuilding(3, 4, BuildingExists(Sawmill, /*invert=*/true, 2)),
        SelectBuilding(3, Sawmill, Steer::Filter),

        // This filter allows all choices, but it is needed: if no filter applies, computer players may attack whoever
        // is in the lead.
        ClearChoices(AnyTurn, daylight),
    };
  }
};

}  // namespace

Lesson SkerraLesson() {
  using namespace TutorialConstants;
  enum Goal { HaveRoosts = 301, ScorePoints = 302 };

  const Subject opponent = Seat(Factions::OstrelBryx);

  Lesson lesson{
    .wonBy = {ScorePoints},
    .filters = MakeFilters<SkerraLessonFilters>,
    .opening = {Disable(Playmat, {"Tooltips"})},
    .cues = {
      // ---- Behind the scenes

      Once(1058, "PostSkerraBirdsPlaced", {Camera(Node(2), "SetupCorner")}),
      Once(1059, "PreEvening", {Camera(Node(2), "SetupCorner")}),
      Once(1060, {"PostDecreeAssign", OnTurn(6)}, {Reenable(Playmat, {"Tooltips"})}),
      Once(1000, "GameStarted", {
        Disable(opponent, {"InitialDraw"}),
        Disable(Learner, {"InitialDraw", "Undo"}),
        Set(Learner, KavonAttributes::ShowDecreeMinimize, false),
      }),

      // ---- The set-up

      EveryTime(1001, "PostSkerraBirdsPlaced", {Narration("tutorial3.opening.1", SkerraDialog)}),
      Once(1002, "PostSkerraBirdsPlaced", {Camera(Node(2), "Dialog")}),
      EveryTime(1003, "PostSkerraBirdsPlaced", {
        Skerra.Says("tutorial3.opening.2"),
        Highlight(200, RoostOnBoard).On(Node(2)),
        Skerra.Says("tutorial3.opening.roosts.info"),
        Hide(200),
      }),
      Once(1004, "LeaderSelection", {Skerra.Asks(0, "tutorial3.opening.3").AboveReveals()}),
      Once(1005, "PostLeaderSelected", {Hide(0)}),

      // ---- The first turn: the decree, column by column

      Once(1006, "PreDecreeAssign", {
        Skerra.Says("tutorial3.opening.4"),
        Highlight(100, DecreeHighlight).On(Within(Learner, EntityNames::MoveDecree)),
        Highlight(101, DecreeHighlight).On(Within(Learner, EntityNames::BuildDecree)),
        Skerra.Says("tutorial3.opening.5"),
        Hide(100, 101),
        Skerra.Asks(1, "tutorial3.birdsong.1"),
      }),
      Once(1007, {"PostDecreeAssign", OnTurn(0)}, {Hide(1)}),
      Once(1008, "PreDaylightEvent", {Camera(Node(2), "Dialog")}),
      Once(1009, "PreDaylightEvent", {
        Skerra.Says("tutorial3.birdsong.2"),
        Skerra.Says("tutorial3.birdsong.2.b"),
        Skerra.Says("tutorial3.craft.0"),
        Skerra.Asks(2, "tutorial3.craft.1"),
      }),
      Once(1010, {"PostCraft", OnTurn(0)}, {Hide(2)}),
      Once(1011, "PreSkerraResolveRecruit", {Skerra.Asks(3, "tutorial3.recruit.1")}),
      Once(1012, "SkerraPostRecruit", {Hide(3)}),
      Once(1013, "PreSkerraResolveMove", {
        Skerra.Says("tutorial3.move.1.trunk"),
        Skerra.Asks(4, "tutorial3.move.1.b.trunk"),
      }),
      Once(1014, "SkerraPostMove", {Hide(4), Skerra.Says("tutorial3.battle.1")}),
      Once(1015, "PreSkerraResolveBuild", {Skerra.Asks(5, "tutorial3.build.1")}),
      Once(1016, "SkerraPostBuild", {Hide(5)}),
      Once(1017, "PreEvening", {
        Highlight(6, RoostOnBoard).On(Node(2)),
        Highlight(7, RoostOnBoard).On(Node(7)),
        Skerra.Asks(8, "tutorial3.score.2"),
        CallToAction(9, OpenInfoPanel).On(Learner),
        Hide(6, 7, 8),
        Skerra.Asks(10, "tutorial3.score.1").AboveReveals(),
        Highlight(11, InfoPanelTrack).InPrompt(9),
        CallToAction(12, ResolveDialog),
        Hide(11, 9, 10),
      }),
      Once(1018, "PreEvening", {SetObjective({HaveRoosts, "tutorial3.goal.1", 2, 3})}),
      Always("BuildRoost", {UpdateScoreForRoosts(HaveRoosts)}),
      Always("RoostDestroyed", {UpdateScoreForRoosts(HaveRoosts)}),
      Once(1019, {"PreBirdSong", OnTurn(1)}, {Ostrel.Says("tutorial3.aiturn.1")}),

      // ---- The second turn: a battle, and the third roost

      Once(1020, {"PreBirdSong", OnTurn(2)}, {Skerra.Asks(13, "tutorial3.turntwo.decree.1")}),
      Once(1021, {"PostDecreeAssign", OnTurn(2)}, {Hide(13), Skerra.Asks(14, "tutorial3.turntwo.decree.2")}),
      Once(1022, {"PreDaylightEvent", OnTurn(2)}, {Hide(14), Skerra.Says("tutorial3.turntwo.craft.1")}),
      Once(1023, {"PreSkerraResolveMove", OnTurn(2)}, {Skerra.Asks(15, "tutorial3.turntwo.move")}),
      Once(1024, {"SkerraPostMove", OnTurn(2)}, {Hide(15), Ostrel.Says("tutorial3.turntwo.ai.fowl")}),
      Once(1025, {"PreSkerraResolveBattle", OnTurn(2)}, {Skerra.Asks(16, "tutorial3.turntwo.battle")}),
      Once(1026, {"PreSkerraResolveBattle", OnTurn(2)}, {FixRoll(opponent, 1), FixRoll(Learner, 2)}),
      Once(1027, "PreBattleOnBattleScene", {Hide(16)}),
      Once(1028, "PostBattle", {Skerra.Says("tutorial3.turntwo.control.2")}),
      Once(1029, {"BuildRoost", OnTurn(2)}, {RemoveObjective({HaveRoosts})}),

      // ---- A roost is destroyed, and the decree fails

      Once(1030, {"PreBattleOnBattleScene", OnTurn(3)}, {FixRoll(opponent, 2), FixRoll(Learner, 1)}),
      Once(1031, {"PreDefenderInterrupt", OnTurn(3)}, {Skerra.Asks(1000, "tutorial3.aiturnthree.use.riposte")}),
      Once(1032, {"PostTricks", OnTurn(3)}, {Hide(1000)}),
      Once(1033, {"PreDecreeAssign", OnTurn(4)}, {Skerra.Says("tutorial3.turnthree.turmoil.1.b")}),

      // ---- The learner chooses cards for the decree freely

      Once(1034, {"PreDecreeAssign", OnTurn(6)}, {Set(Learner, KavonAttributes::ShowDecreeMinimize, true)}),
      Once(1035, {"PreDecreeAssign", OnTurn(6)}, {
        Skerra.Says("tutorial3.turnfour.goal.1"),
        Skerra.Asks(400, "tutorial3.turn4.hint.1"),
        CallToAction(401, DismissDecreeAssignment),
        Hide(400, 401),
        Skerra.Asks(402, "tutorial3.turn4.hint.2"),
        CallToAction(403, ReshowDecreeAssignment),
        Hide(402, 403),
      }),
      Once(1036, {"PostDecreeAssign", OnTurn(6)}, {
        SetObjectiveWithCurrentScore({ScorePoints, "tutorial3.goal.2", 0, 10}),
      }),
      Always("PostScore", {UpdateScoreForObjective(ScorePoints)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(ScorePoints)}),
      Always("LeaderSelection", {UpdateScoreForObjective(ScorePoints)}),
      Once(1037, {"PreBirdSong", OnTurn(8)}, {Skerra.Says("tutorial3.turmoilReminder")}),

      // ---- Events that may happen on any turn

      Once(1038, "TurmoilStarting", {
        Skerra.Says("tutorial3.Turmoil.1"),
        Skerra.Says("tutorial3.turnthree.turmoil.1.cats"),
        Skerra.Says("tutorial3.Turmoil.2"),
      }),
      Once(1039, "TurmoilEnding", {Skerra.Says("tutorial3.Turmoil.3"), Skerra.Says("tutorial3.Turmoil.4")}),
      Once(1040, "TurmoilEnding", {ForgetUndo, Reenable(Learner, {"Undo"})}),
      Once(1041, {"PreEvening", NumRoostsGreaterThan(2)}, {Skerra.Says("tutorial3.extraCardDraw")}),
    },
  };
  addTurmoilBumpers(lesson.cues);
  return lesson;
}

// clang-format on

}  // namespace tutorials
