#include <cmath>

#include "engine/actions/entity_actions.h"
#include "engine/pickers/target_picker.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/card_ability.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/ai_judgement.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/place_pieces.h"
#include "game/rules/presentation.h"
#include "runtime/log.h"

// The cards that their owner uses at will, in birdsong or in daylight.
namespace game {
namespace {

using enum AbilityTypes;

// The player discards this card to score one point for each clearing that they rule.
class LandtitheAbility : public CardAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit LandtitheAbility(KavonMatch& match)
      : CardAbility(match, abilities::LandtitheAbility, "LandtitheAbility", {.type = BirdsongActivated}) {}
  using CardAbility::CardAbility;

  CostPtr Cost(const Context&) override { return DiscardCost(Carrier()); }

  Steps<ActionPtr> Action(Context) override {
    KavonPlayerEntity& player = Player();
    const int points = PointsToScore(player, player.NumRuledClearings());
    co_yield PresentEntity(Carrier(), "Landtithe", &player);
    const auto [undo, add] = match.CreateNewUndoEntry(player, this);
    co_yield add;
    co_yield Score(player, points, &undo);
    co_yield AddGameLog(KavonGameLog("Log.Landtithe").WithFaction(player).WithAmt(points), match, &undo);
  }

  Steps<ActionPtr> Undo(UndoNode* undoNode, Context) override {
    KavonPlayerEntity& player = Player();
    if (VictoryPoints(*undoNode) > 0) co_yield PlayFXAt("UndoLandtithe", player);
    co_yield Make<Move>(Carrier(), *player.persistentArea, match);
  }

  int GetPossibleVPFromAbility(KavonPlayerEntity& player) override {
    return static_cast<int>(player.GetControlledNodes(/*includeMercenaries=*/false).size());
  }

  // A computer player keeps this card until it rules three clearings, unless fewer are enough to win.
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override {
    constexpr int lowestRank = 15;
    KavonPlayerEntity& player = context.player;
    const int points = GetPossibleVPFromAbility(player);
    const int rank = static_cast<int>(std::nearbyint(2.5 * points * points));
    const bool wins =
        VictoryPoints(player) + points + player.aiProfile->ExpectedEndOfTurnPointChange() >= player.MyScoreToWin();
    return Make<AIChoiceSelectionWithTargets>(this, context, rank >= lowestRank || wins ? rank : 0);
  }
};

// Takes a random card from another player, who scores a point.
class PursesnatchAbility : public ExhaustingCardAbility {
 public:
  explicit PursesnatchAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::PursesnatchAbility, "PursesnatchAbility", {.type = BirdsongActivated}) {
  }
  using ExhaustingCardAbility::ExhaustingCardAbility;

  // The card can't be used while there is nobody to take a card from.
  CostPtr Cost(const Context&) override { return NotExhausted(Carrier())->Then(BoolCost(!victims().empty(), match)); }
  TargetInformations Targets(Context&) override { return ChoosePlayer(victims()); }

  Steps<ActionPtr> Action(Context context) override {
    auto* victim = GetAbilityEntityTarget<KavonPlayerEntity>(context);
    if (!victim) co_return;
    KavonPlayerEntity& player = Player();
    co_yield ExhaustCardWithRestorer();
    co_yield PresentEntity(Carrier(), "Pursesnatch", &player);
    if (victim->IsAutomated()) {  // it has no hand
      co_yield Make<Draw>(player);
    } else if (std::vector<Entity*> cards = victim->hand->Children(); !cards.empty()) {
      // Shuffles a copy of the hand. Shuffling the hand itself would change its order only here, because the clients
      // aren't notified of a new order.
      foundation::Shuffle(cards);
      co_yield Targeting(Make<PlaceSelectedPieceAtTarget>(*player.hand, match), *cards.front());
    }
    co_yield Score(*victim, 1);
    const char* key = PointsToScore(*victim, 1) > 0 ? "Log.Pursesnatch" : "Log.Pursesnatch.NoPoints";
    co_yield AddGameLog(KavonGameLog(key).WithFaction(player).WithFaction2(*victim), match);
  }

 private:
  std::vector<KavonPlayerEntity*> victims() const {
    std::vector<KavonPlayerEntity*> players = OtherPlayers();
    std::erase_if(players, [](auto* player) { return player->hand->Children().empty() && !player->IsAutomated(); });
    return players;
  }
};

// Looks at another player's hand.
class HandpeekAbility : public ExhaustingCardAbility {
 public:
  explicit HandpeekAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::HandpeekAbility, "HandpeekAbility", {.type = DaylightActivated}) {}
  using ExhaustingCardAbility::ExhaustingCardAbility;

  CostPtr Cost(const Context&) override {
    return NotExhausted(Carrier())->Then(BoolCost(!findTargets().empty(), match));
  }
  TargetInformations Targets(Context&) override { return ChoosePlayer(findTargets()); }

  Steps<ActionPtr> Action(Context context) override {
    auto* other = GetAbilityEntityTarget<KavonPlayerEntity>(context);
    if (!other) co_return;
    KavonPlayerEntity& player = Player();
    co_yield PresentEntity(Carrier(), "Handpeek", &player);
    co_yield ShowHand(*other, player);
    co_yield ExhaustCardWithRestorer();
    co_yield AddGameLog(KavonGameLog("Log.Handpeek").WithFaction(player).WithFaction2(*other), match);
  }

 private:
  // Returns all other players but the traders, whose hand everybody can see, and automated opponents, who have none.
  std::vector<KavonPlayerEntity*> findTargets() const {
    std::vector<KavonPlayerEntity*> players = OtherPlayers();
    std::erase_if(players,
                  [](auto* player) { return player->IsAutomated() || player->faction == Factions::EbblingCompany; });
    return players;
  }
};

// The player removes one of their own warriors to draw a card.
class LevymanAbility : public ExhaustingCardAbility {
 public:
  explicit LevymanAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::LevymanAbility, "LevymanAbility", {.type = DaylightActivated}) {}
  using ExhaustingCardAbility::ExhaustingCardAbility;

  CostPtr Cost(const Context&) override { return NotExhausted(Carrier())->Then(HasWarriorsInPlay(match)); }
  TargetInformations Targets(Context&) override {
    return ChoosePiece(Player().GetActivePieces(PieceTypes::Warrior, Player().faction));
  }

  Steps<ActionPtr> Action(Context context) override {
    Entity* warrior = GetAbilityEntityTarget(context);
    if (!warrior) co_return;
    KavonPlayerEntity& player = Player();
    auto* clearing = dynamic_cast<KavonBoardNode*>(warrior->Parent());
    if (!clearing) {
      LogError("Player {} tried to use Levyman on warrior {} whose parent {} is not a KavonBoardNode!",
               player.ToString(), warrior->ToString(), warrior->Parent() ? warrior->Parent()->ToString() : "");
      co_return;
    }
    co_yield ExhaustCardWithRestorer();
    co_yield player.RemoveThesePieces({warrior}, player, /*combatRemove=*/false, /*makeHostile=*/true, nullptr);
    co_yield Make<Draw>(player);
    co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
    co_yield AddGameLog(KavonGameLog("Log.Levyman").WithFaction(player), match);
  }
};

}  // namespace

void RegisterActivatedCards() {
  RegisterAbility<LandtitheAbility>(abilities::LandtitheAbility);
  RegisterAbility<PursesnatchAbility>(abilities::PursesnatchAbility);
  RegisterAbility<HandpeekAbility>(abilities::HandpeekAbility);
  RegisterAbility<LevymanAbility>(abilities::LevymanAbility);
}

}  // namespace game
