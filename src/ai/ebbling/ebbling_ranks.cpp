#include <algorithm>
#include <cmath>

#include "ai/combat/battle_evaluation.h"
#include "ai/ebbling/ebbling_company_ai_profile.h"
#include "foundation/util/decimal.h"
#include "foundation/util/sequences.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/content/ability_ids.h"
#include "game/factions/ebbling/trade_posts.h"
#include "game/records/playmat_records.h"

// Ranks the abilities of the trading faction. The value of the funds that an ability needs lowers its rank.
namespace ai {
namespace {

using TargetChoice = AIChoiceSelectionWithTargets;
using Choice = IEbblingJudgement::Choice;

constexpr int uselessRank = -1;
constexpr int winningRank = 1000;

template <class T = Entity>
std::vector<T*> targetsOf(const TargetChoice& choice, const Match& match) {
  return AsEntities<T>(choice.GetTargetInfo()->validTargets, match);
}

int fundsFor(const Entity& card) { return static_cast<int>(CraftCost(card).size()); }

}  // namespace

// Looks at one warrior of each clearing, because all warriors in a clearing have the same moves.
Choice EbblingCompanyAIProfile::BestMove(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  const auto choice = Make<TargetChoice>(&ability, context, 0);
  const AIConstantsRef& tuning = Constants();
  const int cost = CostOfUsingFund(1, /*spent=*/false);

  for (const Entity* warrior : DistinctBy(targetsOf(*choice, kavonMatch), &Entity::Parent)) {
    KavonBoardNode& origin = ClearingOf(*warrior);
    const int moving = GetWarriorsToMove(origin, PlayerWarriors(origin, player));
    const int ofLeaving = GainOfWarriors(origin, -moving);
    SimpleAIChoice best;
    for (KavonBoardNode* destination : AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(origin, 0), kavonMatch)) {
      const int score = ofLeaving + GainOfWarriors(*destination, moving);
      AILog("Calculating possible Move Amount for move from {0} to {1} with value {2}", origin, *destination, score);
      if (best.IsDefaultChoice() || score > best.rank) best = {destination->entityID, score};
    }
    const int gain = best.IsDefaultChoice() ? 0 : best.rank;
    const int value = RoundToInt(gain / tuning.EbblingMoveAvoidanceFactor) - cost;
    choice->UpdateChoice(value < tuning.EbblingMoveThreshold ? 0 : value, warrior->entityID);
  }
  return choice;
}

Choice EbblingCompanyAIProfile::BestBattle(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  const auto choice = BattleEvaluation::EvaluateReturningBattlePredictions(*this, ability, context).choice;
  choice->rank =
      RoundToInt(choice->rank / Constants().EbblingBattleAvoidanceFactor) - CostOfUsingFund(1, /*spent=*/false);
  return choice;
}

// The better the hand already is, the less another card is worth. It is worth little if a card would have to be
// discarded.
Choice EbblingCompanyAIProfile::BestDraw(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  const AIConstantsRef& tuning = Constants();
  double fill = 0;
  for (const Entity* card : player.hand->Children()) fill += CardValue(*card);
  fill /= tuning.EbblingStopDrawingAtHandValue;
  const double room = std::ssize(player.hand->Children()) < HandLimit ? 1.0 : 0.2;
  const float importance = tuning.EbblingDrawImportanceFactor * 25;
  const double value = room * std::exp(-fill * fill) * importance - CostOfUsingFund(1, /*spent=*/false);
  return Make<TargetChoice>(&ability, context, std::max(uselessRank, static_cast<int>(std::floor(value))));
}

// Returns a bonus if a recruit would guard an endangered trade post here, or open the way to one in a neighboring
// clearing without a river, where the player can't recruit.
int EbblingCompanyAIProfile::bonusForDefending(KavonBoardNode& clearing) const {
  const auto isVulnerable = [&](const KavonBoardNode* node) {
    return TradePostClearing(*node) && !IsTradePostClearingProtected(*node);
  };
  if (isVulnerable(&clearing)) return 5;
  const auto needsHelpInland = [&](const KavonBoardNode* node) { return !node->HasRiver() && isVulnerable(node); };
  const bool opensTheWay = clearing.GetRulingFaction(false, {{player.faction, 1}}) == player.faction &&
                           std::ranges::any_of(clearing.Neighbors(), needsHelpInland);
  return opensTheWay && PlayerWarriors(clearing, player) < 6 ? 4 : 0;
}

Choice EbblingCompanyAIProfile::BestRecruit(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  constexpr int fullStrength = 3;  // no battle die shows more
  const int cost = CostOfUsingFund(1, /*spent=*/true);
  const auto choice = Make<TargetChoice>(&ability, context, -cost);
  const ProtectionCounts posts = TradePostProtectionCounts();
  const bool isDefensive = posts.Total() == 0 || posts.unprotected > 0;

  // With at least two funds, the player can recruit a warrior and then fight a battle. So recruiting a warrior who
  // could fight in the best battle ranks just above that battle, and is done before it.
  const auto battle = player.FundCount() > 1
                          ? GetBestAbilityChoice(*choice->selection, context, abilities::EbblingBattleAbility)
                          : nullptr;
  const Entity* enemy = battle ? FindEntity(kavonMatch, battle->FirstResponse()) : nullptr;

  for (KavonBoardNode* clearing : targetsOf<KavonBoardNode>(*choice, kavonMatch)) {
    int rank = GainOfWarriors(*clearing, 1) + (isDefensive ? bonusForDefending(*clearing) : 0) - cost;
    const bool wouldFight = enemy && enemy->Parent() == clearing && PlayerWarriors(*clearing, player) < fullStrength;
    if (wouldFight && rank < battle->rank) rank = battle->rank + 1;
    choice->UpdateChoice(rank, clearing->entityID);
  }
  // A player who was driven off the map must recruit, or it would save its funds forever.
  if (posts.Total() == 0 && player.GetAreasWithWarriors().empty()) choice->rank = std::max(choice->rank, 1);
  return choice;
}

// Builds no trade post while an existing one is unprotected, unless building wins the game.
Choice EbblingCompanyAIProfile::BestTradePost(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  const auto choice = Make<TargetChoice>(&ability, context, uselessRank);
  const std::vector<KavonBoardNode*> clearings = targetsOf<KavonBoardNode>(*choice, kavonMatch);
  const std::vector<KavonBoardNode*> sprint = SprintToFinish();
  if (const auto first = std::ranges::find_first_of(sprint, clearings); first != sprint.end()) {
    choice->UpdateChoice(winningRank, (*first)->entityID);
    return choice;
  }
  const ProtectionCounts posts = TradePostProtectionCounts();
  if (posts.unprotected > 0) {
    if (!clearings.empty()) choice->SetTarget(clearings.front()->entityID);
    return choice;
  }

  const int inherent = Constants().EbblingTradePostInherentValue;
  const int need = std::max(0, 10 - posts.Total() - 2 * posts.Total() * posts.Total());
  const int cost = CostOfUsingFund(EbblingEstablishTradePostAbility::Price, /*spent=*/true);
  const int unguarded = player.warriorArea->Children().empty() ? 3 : 0;
  for (const KavonBoardNode* clearing : clearings) {
    const int river = clearing->HasRiver() ? 5 : 0;
    const int enemies = AllEnemyWarriors(*clearing, player);
    const int score = inherent + need + river - enemies - cost - unguarded;
    AILog("Establish trade post valuation breakdown for {0} with score {1}", *clearing, score);
    AILog("Establish trade post benefits: inherent value {0} + needsTradePostBonus {1} + riverBonus: {2}", inherent,
          need, river);
    AILog("Establish trade post costs :- enemyWarriors {0} - fund cost {1} - no spare defender cost {2}", enemies, cost,
          unguarded);
    choice->UpdateChoice(score, clearing->entityID);
  }
  return choice;
}

Choice EbblingCompanyAIProfile::BestCraft(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  const auto choice = Make<TargetChoice>(&ability, context, uselessRank);
  for (const Entity* card : targetsOf(*choice, kavonMatch)) {
    const int value = GetCraftScore(*card) * Constants().EbblingCraftForVPFactor;
    choice->UpdateChoice(value - CostOfUsingFund(fundsFor(*card), /*spent=*/false), card->entityID);
  }
  return choice;
}

// Only exports a card (discards it for a new fund) if the player has few funds, and at least one of its services has
// the lowest price. Prefers to export cards of little value.
Choice EbblingCompanyAIProfile::BestExport(AbilityDefinition& ability, const KavonAIChoiceContext& context) {
  const auto choice = Make<TargetChoice>(&ability, context, uselessRank);
  const auto isCheap = [](const auto& price) { return price.second < 2; };
  const bool isNeedy = TotalCapital() <= 3 && std::ranges::any_of(player.EbblingServicePrices(), isCheap);
  const auto rank = [&](const Entity& card) {
    const int cost = CostOfUsingFund(fundsFor(card), /*spent=*/false);
    return Constants().EbblingBenefitPerFund + (70 - CardValue(card)) / 4 - cost;
  };
  for (const Entity* card : targetsOf(*choice, kavonMatch)) {
    choice->UpdateChoice(isNeedy ? rank(*card) : uselessRank, card->entityID);
  }
  return choice;
}

}  // namespace ai
