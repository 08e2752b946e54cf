#include <algorithm>

#include "ai/profile/ai_profile.h"
#include "foundation/util/extremes.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/vessa/vessa_cult_player.h"

// Calculates how much it is worth to a player to have a card, to rule a clearing, or to buy a service of the trading
// faction.
namespace ai {
namespace {

using enum Factions;

// A card with at least this value is worth more for what it does than for its points.
constexpr int persistentCardValue = 65;

bool canUse(KavonPlayerEntity& player, const Entity& card) {
  if (CraftingType(card) == CraftingTypes::Invalid || player.CanCardBeCrafted(card)) return true;
  if (player.faction == OstrelBryx || player.faction == SkerraDynasties) return Suit(card) == Suits::Bird;
  if (const auto* alliance = dynamic_cast<const FenlowAlliancePlayer*>(&player)) {
    return HoldsSuit(*alliance->hand, Suit(card)) || HoldsSuit(*alliance->supporters, Suit(card));
  }
  return player.faction == VessaCult;
}

// Returns how much the buyer wants the best card in the trader's hand. The value is higher if the second best card is
// much worse, because then the other players have little left to buy. Returns 0 if the buyer has many cards already,
// unless it plays the cult.
float handCardValue(AIProfile& buyer) {
  KavonPlayerEntity& player = buyer.player;
  const std::vector<Entity*>& hand = player.hand->Children();
  const auto craftable =
      std::ranges::count_if(hand, [&](const Entity* card) { return player.CanCardBeCrafted(*card); });
  if (std::ssize(hand) >= craftable / 2 + 5 && player.faction != VessaCult) return 0;

  std::vector<float> scores;
  for (const Entity* card : buyer.kavonMatch.GetPlayerForFaction(EbblingCompany)->hand->Children()) {
    scores.push_back(buyer.CardValue(*card) * (canUse(player, *card) ? 1.15F : 0.8F));
  }
  std::ranges::sort(scores, std::greater());
  scores.resize(2);
  return (scores[0] + (scores[0] - scores[1]) * 0.5F) / buyer.Constants().BuyingEbblingServiceHandCardFactor;
}

float riverboatsValue(AIProfile& buyer) {
  const auto ruledRivers = std::ranges::count_if(buyer.player.GetControlledNodes(true), &KavonBoardNode::HasRiver);
  return ruledRivers * buyer.Constants().BuyingEbblingServiceRiverboatsFactor;
}

// Returns how much it would help the player to hire the mercenaries. Only the clearing where they would help most
// counts. They can help to rule the clearing, or to win a battle there.
float mercenariesValue(AIProfile& buyer) {
  const KavonPlayerEntity& player = buyer.player;
  std::vector<float> ruleGains;
  std::vector<Decimal> battleGains;
  for (KavonBoardNode* node : buyer.kavonPlaymat.board->nodes) {
    const int mercenaries = WarriorsOfFaction(*node, EbblingCompany);
    const int warriors = PlayerWarriors(*node, player);
    if (mercenaries == 0 || warriors == 0) continue;
    ruleGains.push_back(buyer.HavingRuleValue(*node, {}, true) - buyer.HavingRuleValue(*node, {}, false));
    for (const auto& [enemy, count] : node->FactionCounts(false)) {
      if (enemy == player.faction || enemy == EbblingCompany) continue;
      const auto battle = BattlePredictions::PredictBattle(warriors, PlayerTokens(*node, player), mercenaries, enemy,
                                                           WarriorsOfFaction(*node, enemy), EnemyTokens(*node, enemy));
      battleGains.push_back(10 * battle.expectedRemovedEnemyTokens - 20 * battle.expectedLostTokens);
    }
  }
  const float best = std::max(MaxOrElse(ruleGains, 0), static_cast<float>(MaxOrElse(battleGains, 0)));
  return RoundToInt(best / buyer.Constants().BuyingEbblingServiceMercenariesFactor);
}

}  // namespace

// ---- Cards

int AIProfile::CardValue(const Entity& card) {
  const auto perFaction = card.GetAttributeValue(KavonAttributes::PerFactionCardValue);
  const int* extra =
      perFaction ? perFaction->Find(player.faction == SecondWendrik ? Wendrik : player.faction) : nullptr;
  return card.GetAttributeValue(KavonAttributes::CardValue, 0) + (extra ? *extra : 0);
}

int AIProfile::AvoidHatedCardValue(const Entity& card) {
  const auto* cult = dynamic_cast<VessaCultPlayer*>(kavonMatch.GetPlayerForFaction(VessaCult));
  return CardValue(card) + (cult && cult->OutcastSuit() == Suit(card) ? 5 : 0);
}

int AIProfile::GetCraftScore(const Entity& card) {
  const int points = CardVP(card);
  if (points >= PointsToWin()) return WinningCraftScore;
  const int value = CardValue(card);
  return value < persistentCardValue ? points : value;
}

int AIProfile::PointsToWin() const { return player.MyScoreToWin() - VictoryPoints(player); }

// ---- Rule

float AIProfile::HavingRuleValue(KavonBoardNode& clearing, const OrderedMap<Factions, int>& withWarriorDiff,
                                 bool includeMercenaries) {
  OrderedMap<Factions, int> diff = withWarriorDiff;
  bool countsHired = includeMercenaries;
  if (includeMercenaries && !player.HasMercenaries(Invalid)) {
    if (const int* forHire = clearing.FactionCounts(true).Find(EbblingCompany)) {
      diff[player.faction] += *forHire;
      diff[EbblingCompany] -= *forHire;
      countsHired = false;
    }
  }

  const Factions ruler = clearing.GetRulingFaction(countsHired, diff);
  if (ruler == player.faction) {
    const auto openedPaths = std::ranges::count_if(
        clearing.Neighbors(), [&](KavonBoardNode* neighbor) { return player.RequireRuleToMove(clearing, *neighbor); });
    const bool needsMercenaries = includeMercenaries && clearing.GetRulingFaction(false, withWarriorDiff) != ruler;
    return openedPaths * 0.5F + AdditionalValueForBeingRuler(clearing, needsMercenaries);
  }

  // The player doesn't rule the clearing. In a fight, what the opponent gains by ruling it is the player's loss. If a
  // third faction rules it, the fight makes no difference, and the value is 0. Without a fight, the ruler's gain harms
  // all players alike, so only a part of it counts as this player's loss.
  const KavonPlayerEntity* rival = ruler == Invalid ? nullptr : kavonMatch.GetPlayerForFaction(ruler);
  const bool isFight = std::ranges::any_of(diff, [&](const auto& change) { return change.first != player.faction; });
  if (!rival || (isFight && !diff.Find(ruler))) return 0;
  const float valueToRival = Of(*rival).HavingRuleValue(clearing, diff, includeMercenaries);
  return isFight ? -valueToRival : -valueToRival / kavonMatch.players.size();
}

// ---- Services

AIProfile::ServiceCurrency AIProfile::EbblingServiceCurrencyInfo() {
  return {static_cast<int>(player.warriorArea->Children().size()), [](int price) { return 3 * price; }};
}

float AIProfile::EbblingServiceValue(EbblingService service) {
  switch (service) {
    case EbblingService::HandCard:
      return handCardValue(*this);
    case EbblingService::Riverboats:
      return riverboatsValue(*this);
    case EbblingService::Mercenaries:
      return mercenariesValue(*this);
    default:
      return 0;
  }
}

}  // namespace ai
