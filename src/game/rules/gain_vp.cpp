/*
 * Adds points to a player's VictoryPoints and subtracts them on an undo. Scoring must first pass
 * mayScore(), then runs in a fixed order: statistics, attribute, effects, the event PostScore,
 * log, undo node, and last the check for a winner, which therefore sees the new total.
 * PointsToScore() uses the same test, so an announced number agrees with the scored one. The undo
 * doesn't look up the amount itself; the caller passes it.
 */
#include "game/rules/gain_vp.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <string_view>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/undo/undo_node.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/match/kavon_action.h"
#include "game/rules/check_for_winner.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

// Causes of points that have a text of their own in the game log. All other causes share a general text.
struct OwnLine {
  std::string_view cause;
  std::string_view key;
};
constexpr OwnLine ownLines[] = {
    {"nightmare", "log.nightmare.score"},
    {"crafting", "log.crafting.score"},
    {"EOTroosts", "log.roosts.score"},
    {"egg", "log.present.score"},
};

// Shows points of a faction at a place of the board.
ActionPtr showPoints(std::string fxName, int points, Factions faction, Entity& place) {
  ObjectAttributes details;
  details.SetAttribute(KavonAttributes::NonSelectionPromptText,
                       Make<LocalizableTextVariables>(fmt::format("+{}", points)));
  details.SetAttribute(KavonAttributes::Faction, faction);
  return PlayFXAt(std::move(fxName), place, details);
}

// The attribute falls back to Suits::Invalid if it isn't set, so Invalid stands for "no dominance
// activated".
bool mayScore(const KavonPlayerEntity& player) {
  const Suits dominance = player.GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
  return dominance == Suits::Invalid && player.tpMatchInitData->canGainVP;
}

class GainVPAction : public KavonAction {
 public:
  GainVPAction(KavonPlayerEntity& player, int amount, std::string cause, ScoringOptions options)
      : KavonAction(player.match),
        player(player),
        amount(amount),
        cause(std::move(cause)),
        options(std::move(options)) {}

 private:
  Steps<ActionPtr> execute() override {
    context->target = player;  // for the reactions to the event PostScore
    if (!mayScore(player)) co_return;

    player.pointSources[cause] += amount;
    co_yield Make<ModifyAttribute>(player, KavonAttributes::VictoryPoints, amount);
    co_yield PlayFXAt(FXNames::IncreaseVP, player);
    if (options.boardSource) {
      co_yield showPoints(options.boardFXName, amount, player.faction, *options.boardSource);
    }
    // The event follows the change of VictoryPoints, so that its reactions find the new total.
    co_yield FireEvent("PostScore", match);

    // A score of 0 passes through all the other steps, but gets no log entry.
    if (options.reportLog && amount != 0) co_yield AddGameLog(logLine(), match, options.undoNode);
    if (options.undoNode) {
      // A step may score more than once, so the node keeps a sum: if it holds 2 points and 3 are
      // scored now, it gets 5. Storing only the 3 would leave 2 points behind on an undo.
      const int total = VictoryPoints(*options.undoNode) + amount;
      co_yield options.undoNode->ChangeAttribute(KavonAttributes::VictoryPoints, total);
    }
    co_yield Make<CheckForWinner>(player);
  }

  KavonGameLog logLine() const {
    // For a cause without a row, such as "build", the search ends at the end of the array, and the
    // general key is used.
    const auto* own = std::ranges::find(ownLines, cause, &OwnLine::cause);
    return KavonGameLog(own == std::end(ownLines) ? "Log.Generic.Scoring" : own->key)
        .WithFaction(player)
        .WithAmt(amount);
  }

  KavonPlayerEntity& player;
  int amount;
  std::string cause;
  ScoringOptions options;
};

class UndoGainVPAction : public KavonAction {
 public:
  UndoGainVPAction(int vpGained, KavonMatch& match, Entity* boardTarget)
      : KavonAction(match), vpGained(vpGained), boardTarget(boardTarget) {}

 private:
  Steps<ActionPtr> execute() override {
    // The current player is looked up when the action runs, so it must run while the player who
    // scored still has the turn.
    KavonPlayerEntity& player = *match.CurrentPlayer();
    co_yield PlayFXAt(FXNames::WarTax, player);
    co_yield Make<ModifyAttribute>(player, KavonAttributes::VictoryPoints, -vpGained);
    if (boardTarget) co_yield showPoints(FXNames::UndoVPOnBoard, vpGained, player.faction, *boardTarget);
  }

  int vpGained;
  Entity* boardTarget;
};

}  // namespace

ActionPtr GainVP(KavonPlayerEntity& player, int amount, std::string cause, ScoringOptions options) {
  return Make<GainVPAction>(player, amount, std::move(cause), std::move(options));
}

int PointsToScore(const KavonPlayerEntity& player, int amount) { return mayScore(player) ? amount : 0; }

ActionPtr UndoGainVP(int vpGained, KavonMatch& match, Entity* boardTarget) {
  return Make<UndoGainVPAction>(vpGained, match, boardTarget);
}

}  // namespace game
