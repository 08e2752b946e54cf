/*
 * Decides whether a player has won, and what happens just before the win is declared. The simple
 * conditions read points, dominance or objectives. Both and OneOfTwo combine two conditions and
 * are conditions themselves, so they can be nested. ExtraActions() is meant for a player for whom
 * DidWin() holds; OneOfTwo asks DidWin() again there to find out which side has won.
 */
#include "game/scenarios/win_condition.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/match_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

// Runs the extra actions of both sides in order, without asking DidWin() again. In cooperative
// games, the second side is the one that records the winners.
class Both : public IWinCondition {
 public:
  Both(WinConditionPtr first, WinConditionPtr second) : first(std::move(first)), second(std::move(second)) {}

  bool DidWin(KavonPlayerEntity& player) const override { return first->DidWin(player) && second->DidWin(player); }
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override {
    co_yield Each(first->ExtraActions(player));
    co_yield Each(second->ExtraActions(player));
  }

 private:
  WinConditionPtr first;
  WinConditionPtr second;
};

class OneOfTwo : public IWinCondition {
 public:
  OneOfTwo(WinConditionPtr first, WinConditionPtr second, bool onlyOne)
      : first(std::move(first)), second(std::move(second)), onlyOne(onlyOne) {}

  bool DidWin(KavonPlayerEntity& player) const override {
    const bool firstHolds = first->DidWin(player);
    if (firstHolds && !onlyOne) return true;
    // Reached if the first condition doesn't hold, or if only one may hold. In the first case the
    // second condition decides. In the other, a second condition that holds as well turns the
    // result into false.
    return firstHolds != second->DidWin(player);
  }
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override {
    for (const WinConditionPtr& condition : {first, second}) {
      if (!condition->DidWin(*player)) continue;
      co_yield Each(condition->ExtraActions(player));
      // If both conditions hold, only the extra actions of the first one run.
      co_return;
    }
  }

 private:
  WinConditionPtr first;
  WinConditionPtr second;
  bool onlyOne;
};

}  // namespace

bool ScoreWinCondition::DidWin(KavonPlayerEntity& player) const {
  const Suits dominance = player.GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
  // While a dominance card is activated, points don't count, however many there are.
  return dominance == Suits::Invalid && VictoryPoints(player) >= player.MyScoreToWin();
}

bool DominanceCoalitionWinCondition::DidWin(KavonPlayerEntity& player) const {
  // Fulfilling the card in the middle of a turn isn't enough: it must still be fulfilled when the
  // player's own next turn starts.
  const AccountID onTurn = player.match.playmat->GetAttributeValue(KavonAttributes::CurrentTurnPlayer);
  return onTurn == player.accountID && player.CurrentTurnLocation() == Checkpoints::TurnStart &&
         player.WinsBecauseOfDominance();
}

Steps<ActionPtr> DominanceCoalitionWinCondition::ExtraActions(KavonPlayerEntity* player) const {
  const Suits suit = player->GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
  KavonGameLog line(suit == Suits::Bird ? "Log.Dominance.Won.Corners" : "Log.Dominance.Won");
  co_yield AddGameLog(line.WithFaction(*player).WithSuit(suit), player->match);
}

bool CoopWinCondition::DidWin(KavonPlayerEntity& player) const {
  if (player.IsAutomated() || !player.match.matchInitData->CooperativeMode()) return true;
  return std::ranges::all_of(player.match.players, [&](KavonPlayerEntity* other) {
    // The player's own points aren't checked here; WinConditionUtils::CoopWinCondition() adds
    // that. Another person with an activated dominance card fails ScoreWinCondition, so this
    // player can't win either.
    return other == &player || other->IsAutomated() || ScoreWinCondition().DidWin(*other);
  });
}

// Records all players except automated opponents as winners, or nobody if `player` is an automated opponent. If both
// sides reach their goal in the same battle, this runs for each side. The second call replaces the list of the first,
// so its side wins.
Steps<ActionPtr> CoopWinCondition::ExtraActions(KavonPlayerEntity* player) const {
  std::vector<AccountID> winners;
  for (const KavonPlayerEntity* each : player->match.players) {
    if (!player->IsAutomated() && !each->IsAutomated()) winners.push_back(each->accountID);
  }
  co_yield ChangeAttribute(*player->match.playmat, KavonAttributes::CoopWinners, std::move(winners));
}

bool CompletedObjectiveWinCondition::DidWin(KavonPlayerEntity& player) const {
  // Looks at the match alone, so the answer is the same for every player.
  return std::ranges::count(player.match.playmat->GetAttributeValue(KavonAttributes::CompletedObjectives, {}),
                            objective) > 0;
}

Steps<ActionPtr> CompletedObjectiveWinCondition::ExtraActions(KavonPlayerEntity* player) const {
  player->match.showScores = showScores;
  // Nothing is yielded, but without this statement the function wouldn't be a coroutine and would
  // return no Steps.
  co_return;
}

WinConditionPtr WinConditionUtils::And(WinConditionPtr first, WinConditionPtr second) {
  return Make<Both>(std::move(first), std::move(second));
}
WinConditionPtr WinConditionUtils::Or(WinConditionPtr first, WinConditionPtr second) {
  return Make<OneOfTwo>(std::move(first), std::move(second), false);
}
WinConditionPtr WinConditionUtils::XOr(WinConditionPtr first, WinConditionPtr second) {
  return Make<OneOfTwo>(std::move(first), std::move(second), true);
}

WinConditionPtr WinConditionUtils::DefaultWinCondition() {
  // Built on the first call and then shared by all callers.
  static const WinConditionPtr condition =
      WinConditionUtils::Or(Make<ScoreWinCondition>(), Make<DominanceCoalitionWinCondition>());
  return condition;
}
WinConditionPtr WinConditionUtils::CoopWinCondition() {
  // `game::` is needed, because the plain name means this function here, not the class.
  static const WinConditionPtr condition =
      WinConditionUtils::And(Make<ScoreWinCondition>(), Make<game::CoopWinCondition>());
  return condition;
}

}  // namespace game
