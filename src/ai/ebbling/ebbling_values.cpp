#include <algorithm>
#include <cmath>
#include <span>

#include "ai/ebbling/ebbling_company_ai_profile.h"
#include "foundation/util/decimal.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/trade_posts.h"

// What funds, trade posts and clearings are worth to the trading faction.
namespace ai {
namespace {

constexpr int postPrice = EbblingEstablishTradePostAbility::Price;
constexpr int postPoints = EbblingCompanyPlayer::VPForTradePost;
constexpr int allPosts = EbblingCompanyPlayer::TradePostsPerSuit * std::ssize(EbblingCompanyPlayer::TradingPostSuits);

// The trade posts and funds left to build with. A clearing needs a post of its suit, and funds of the faction that
// rules it.
struct Stock {
  OrderedMap<Suits, int> posts;
  OrderedMap<Factions, int> funds;

  // Returns the largest set of clearings that can all get a trade post. If there are several such sets, prefers the
  // clearings that come first in `clearings`. The order of building makes no difference, so each set is tried only
  // once.
  std::vector<KavonBoardNode*> MaxPossibleTradePostPlacements(std::span<KavonBoardNode* const> clearings) {
    std::vector<KavonBoardNode*> best;
    for (; clearings.size() > best.size(); clearings = clearings.subspan(1)) {
      KavonBoardNode* clearing = clearings.front();
      const Suits suit = Suit(*clearing);
      const Factions ruler = clearing->GetRulingFaction();
      if (posts[suit] < 1 || funds[ruler] < postPrice) continue;

      posts[suit] -= 1;
      funds[ruler] -= postPrice;
      std::vector<KavonBoardNode*> plan = MaxPossibleTradePostPlacements(clearings.subspan(1));
      posts[suit] += 1;
      funds[ruler] += postPrice;

      plan.insert(plan.begin(), clearing);
      if (plan.size() > best.size()) best = std::move(plan);
    }
    return best;
  }
};

}  // namespace

// ---- Funds and trade posts

std::vector<Entity*> EbblingCompanyAIProfile::TotalCapitalDetailed() const { return player.UnknownOwnerEntities(); }

bool EbblingCompanyAIProfile::IsTradePostClearingProtected(const Entity& clearing) const {
  const bool facesAnArmy = HighestEnemyWarrior(clearing, player).count > 2;
  return PlayerWarriors(clearing, player) > Constants().EbblingTradePostMinDefenders + facesAnArmy;
}

EbblingCompanyAIProfile::ProtectionCounts EbblingCompanyAIProfile::TradePostProtectionCounts() const {
  ProtectionCounts counts;
  for (const KavonBoardNode* node : kavonPlaymat.board->nodes) {
    if (TradePostClearing(*node)) ++(IsTradePostClearingProtected(*node) ? counts.safe : counts.unprotected);
  }
  return counts;
}

bool EbblingCompanyAIProfile::ShouldHoardFunds() const {
  const auto [safe, unprotected] = TradePostProtectionCounts();
  return safe >= 2 && unprotected == 0 && SprintToFinish().empty();
}

int EbblingCompanyAIProfile::CostOfUsingFund(int amount, bool spent) const {
  const int funds = player.FundCount();
  const int dividends = funds / 2;
  const int lostDividends = TradePostProtectionCounts().Total() > 0 ? dividends - (funds - amount) / 2 : 0;
  if (lostDividends == 0 && !spent) return amount == 0 ? -3 : 0;

  // A spent fund that costs no dividend now may cost one later.
  const Decimal loss = lostDividends > 0 ? Decimal(lostDividends) : Decimal(35) / 100;
  const Decimal weight = !ShouldHoardFunds()          ? Decimal(2) / 3
                         : dividends >= PointsToWin() ? Decimal(100)
                                                      : Decimal(spent ? 5 : 1);
  const int benefit = Constants().EbblingBenefitPerFund;
  return (spent ? benefit : 0) + RoundToInt(benefit * loss * weight);
}

std::vector<KavonBoardNode*> EbblingCompanyAIProfile::SprintToFinish() const {
  const auto wins = [&](std::ptrdiff_t posts) { return postPoints * posts >= PointsToWin(); };
  const std::vector<Entity*> capital = TotalCapitalDetailed();
  const std::vector<Entity*>& posts = player.tokensArea->Children();
  if (!wins(std::min(std::ssize(capital) / postPrice, std::ssize(posts)))) return {};

  Stock stock;
  for (const Entity* post : posts) ++stock.posts[Suit(*post)];
  for (const Entity* fund : capital) ++stock.funds[Faction(*fund)];
  const std::vector<KavonBoardNode*> plan =
      stock.MaxPossibleTradePostPlacements(EbblingEstablishTradePostAbility::CanAddTradePostLocations(player, capital));
  return wins(std::ssize(plan)) ? plan : std::vector<KavonBoardNode*>();
}

// Points from trade posts count for less than others, because they are easier to get.
int EbblingCompanyAIProfile::FactionSpecificProgressTowardsVictory() {
  constexpr int aboutToWin = 15;
  const int postsLeft = static_cast<int>(player.tokensArea->Children().size());
  const auto openClearings = std::ranges::count_if(
      player.GetControlledNodes(true), [](const KavonBoardNode* node) { return !TradePostClearing(*node); });
  const int postsInReach = std::min({TotalCapital() / postPrice, postsLeft, static_cast<int>(openClearings)});
  if (postPoints * postsInReach >= PointsToWin()) return aboutToWin;

  const int goal = player.MyScoreToWin();
  const int points = VictoryPoints(player);
  const int fromPosts = postPoints * (allPosts - postsLeft);
  const int fromAllPosts = postPoints * allPosts;
  const double byPosts = 3.0 * fromPosts / fromAllPosts;
  const double byOthers = goal == fromAllPosts ? 0 : 5.0 * (points - fromPosts) / (goal - fromAllPosts);
  return RoundToInt((byPosts + byOthers) * goal * 0.125) - points;
}

// ---- Clearings

// Counts the players in the clearing who have fewer than two trade posts to buy at.
int EbblingCompanyAIProfile::partnersInNeed(const KavonBoardNode& clearing) const {
  return static_cast<int>(std::ranges::count_if(kavonMatch.players, [&](const KavonPlayerEntity* other) {
    const auto isTheirs = [&](const Entity* piece) { return piece->owningPlayer == other; };
    return other != &player && std::ranges::any_of(clearing.Children(), isTheirs) &&
           player.TradeWithBuyerClearings(other->faction).size() < 2;
  }));
}

// Returns what this many warriors are worth at a trade post. Each further one adds less.
double EbblingCompanyAIProfile::valueOfGuards(const KavonBoardNode& clearing, int warriors) const {
  const AIConstantsRef& tuning = Constants();
  const double defensiveness = tuning.EbblingPreemptiveDefensiveness;
  const double value = defensiveness * 2.3 * std::log(warriors + 1) - 3 - 3 * tuning.EbblingTradePostMinDefenders;

  const int attackers = HighestEnemyWarrior(clearing, player).count;
  if (attackers == 0) return value;
  const auto attack = BattlePredictions::PredictBattle(attackers, 0, 0, player.faction, warriors, 1);
  return attack.expectedRemovedEnemyTokens >= Decimal(40) / 100 ? value - defensiveness * 3 : value;
}

int EbblingCompanyAIProfile::ValueOfClearing(KavonBoardNode& clearing, int withWarriorDiff) {
  constexpr int withoutTradePost = -10;
  const double defence = TradePostClearing(clearing)
                             ? valueOfGuards(clearing, PlayerWarriors(clearing, player) + withWarriorDiff)
                             : withoutTradePost;
  const double dominance = ValuableClearingToMoveToScalar(clearing) * Constants().MoveToValuableLocationBuff;
  const float rule = withWarriorDiff == 0 ? 0
                                          : HavingRuleValue(clearing, {{player.faction, withWarriorDiff}}, false) -
                                                HavingRuleValue(clearing, {}, false);
  return RoundToInt(defence + partnersInNeed(clearing) + dominance + rule);
}

int EbblingCompanyAIProfile::GainOfWarriors(KavonBoardNode& clearing, int warriorDiff) {
  const int gain = ValueOfClearing(clearing, warriorDiff) - ValueOfClearing(clearing, 0);
  if (!SomeClearingsMatter()) return gain;
  // Arriving in a valuable clearing is a gain and leaving it is a loss, however many warriors are there already.
  const int stake = RoundToInt(ValuableClearingToMoveToScalar(clearing) * Constants().MoveToValuableLocationBuff);
  return gain + (warriorDiff > 0 ? stake : -stake);
}

int EbblingCompanyAIProfile::GetWarriorsToMove(KavonBoardNode& source, int max) const {
  int leaving = max;
  if (source.GetRulingFaction() == player.faction) {
    leaving = 1;
    while (leaving <= max && source.GetRulingFaction(false, {{player.faction, -leaving}}) == player.faction) ++leaving;
  }
  if (TradePostClearing(source)) leaving = std::max(leaving - 2, 1);
  return std::min(leaving, max);
}

}  // namespace ai
