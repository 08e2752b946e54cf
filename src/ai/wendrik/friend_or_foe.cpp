/*
 * Ranks what a wanderer can do to the other factions: fight them, set them against each other,
 * strike, scorch or aid. ShouldSabotagePlayer decides who is a threat. WillingToFight builds on it
 * and in turn gates the ranks for battles, instigation and the enemy warriors hit by scorching,
 * while AidRank uses the threat as a cost. Most of these methods look at the clearing where the
 * wanderer stands, through Here(). The ranks are plain sums of weights, so a changed constant
 * shifts the choice between targets.
 */
#include <algorithm>
#include <ranges>

#include "ai/wendrik/wendrik_ai_profile.h"
#include "foundation/util/decimal.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"
#include "game/cards/suits.h"
#include "game/entities/battle_targets.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_ability.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

// Whom a wanderer helps, and whom it harms.
namespace ai {
namespace {

using Nodes = std::vector<KavonBoardNode*>;

// A player in the leading half has to be stopped if its ProgressTowardsVictory() is greater than this.
constexpr int progressOfAThreat = 18;
// From this level of friendship on, the player doesn't attack a faction's warriors. 0 is hostile, and 4 is allied.
constexpr int trustedZone = 3;
// Multiplies each point that ExpectedInfamy() predicts, on top of the general battle score.
constexpr int scoreOfInfamy = 10;
// Subtracted in AidRank() for factions that ShouldSabotagePlayer() picks out, so that aid to them
// normally ranks below other aid.
constexpr int costOfAidingAThreat = 50;
// Added in StrikeRank() to any piece of a faction that is close to a dominance victory.
constexpr int strikeAgainstDominance = 20;

int ruledBy(Factions faction, const Nodes& nodes) {
  return static_cast<int>(
      std::ranges::count(nodes, faction, [](KavonBoardNode* node) { return node->GetRulingFaction(); }));
}

// Each faction shows in its own way that it is getting strong.
bool looksStrong(KavonPlayerEntity& other) {
  const Nodes& board = other.match.playmat->board->nodes;
  if (other.faction == Factions::OstrelBryx)
    return other.GetActivePieces(PieceTypes::Building, other.faction).size() > 6;
  if (other.faction == Factions::SkerraDynasties) return ruledBy(other.faction, board) >= 5;
  // The cast is also the test for the faction. All factions without a case of their own end here
  // with false.
  auto* insurgents = dynamic_cast<FenlowAlliancePlayer*>(&other);
  if (!insurgents) return false;
  // Cards, supporters, sympathy tokens and officers weigh the same. Two cards, one supporter, one
  // token and one officer make 5, which is enough.
  const std::size_t means = other.hand->Children().size() + insurgents->supporters->Children().size() +
                            other.GetActiveTokens(TokenTypes::Sympathy).size() +
                            insurgents->officerPile->Children().size();
  return means > 4 || ruledBy(other.faction, board) >= 4;
}

bool hasCraftedItems(KavonPlayerEntity& other) { return !other.GetItemArea()->Children().empty(); }

}  // namespace

// ---- Whom it fights

bool WendrikAIProfile::ShouldSabotagePlayer(Factions faction) const {
  // Hostility alone is sufficient, so neither strength nor score is looked up.
  if (player.GetCurrentRelationshipZone(faction) == WendrikPlayer::HostileZone) return true;
  KavonPlayerEntity& other = *kavonMatch.GetPlayerForFaction(faction);
  if (looksStrong(other)) return true;
  const std::vector<PlayerProgress> standings = PlayerScoresInOrder();
  // The half is rounded down: with 4 players the first two are checked, with 3 players only the
  // first.
  return std::ranges::any_of(
      standings | std::views::take(kavonMatch.players.size() / 2),
      [&](const PlayerProgress& row) { return row.player == &other && row.progress > progressOfAThreat; });
}

// The attackers are the warriors where the wanderer stands, while the defenders are those at
// `location`. The two can differ, as when ScorchRank() asks about another clearing.
BattlePredictions WendrikAIProfile::predictAttack(Factions faction, const Entity& location) const {
  return BattlePredictions::PredictBattle(PlayerWarriors(Here(), player), 0, 0, faction,
                                          EnemyWarriors(location, faction), EnemyTokens(location, faction));
}

bool WendrikAIProfile::WillingToFight(Factions faction, const Entity& location) const {
  // Comes first, so that a spared faction isn't attacked even if its tokens are undefended.
  if (Spares(player, faction)) return false;
  const int guards = EnemyWarriors(location, faction);
  // Tokens without guards are attacked even if the faction is trusted or is no threat. This must
  // stay before the check of the friendship.
  if (guards == 0 && EnemyTokens(location, faction) > 0) return true;
  if (player.GetCurrentRelationshipZone(faction) >= trustedZone) return false;

  const BattlePredictions expected = predictAttack(faction, location);
  // Expected hits on warriors count only against a hostile faction, whereas removed tokens count
  // against anyone.
  const bool scores = expected.expectedRemovedEnemyTokens > 0 ||
                      (player.IsHostileWith(faction) && guards > 0 && expected.expectedHits > 0);
  return scores && ShouldSabotagePlayer(faction);
}

bool WendrikAIProfile::WillingToFight(const Entity& location) const {
  // One piece stands for each owner, so a faction with many pieces is judged once. The player's
  // own pieces and those without a faction are left out.
  return std::ranges::any_of(OnePieceOfEachFaction(location, {player.faction, Factions::Invalid}),
                             [&](const Entity* piece) { return WillingToFight(Faction(*piece), location); });
}

// Hits are limited to the warriors that are there. With 2.5 expected hits on a single warrior and
// 1 expected token, the result is 1 + 1 = 2, not 3.5.
int WendrikAIProfile::ExpectedInfamy(Factions faction, const Entity& location) const {
  if (!player.IsHostileWith(faction)) return 0;
  const BattlePredictions expected = predictAttack(faction, location);
  return RoundToInt(expected.expectedRemovedEnemyTokens +
                    std::min<Decimal>(expected.expectedHits, EnemyWarriors(location, faction)));
}

// ---- Battles

int WendrikAIProfile::BattleScore(const Entity& location, Factions enemy) {
  return AIProfile::BattleScore(location, enemy) + scoreOfInfamy * ExpectedInfamy(enemy, location);
}

// Rates the clearing where the wanderer stands, whatever location the caller is scoring.
int WendrikAIProfile::dominanceBuff(int weight) const {
  return RoundToInt(ValuableClearingToMoveToScalar(Here()) * weight);
}

// Returns a bonus for each type of building that the scenario wants destroyed, and that one of `owners` has there.
int WendrikAIProfile::challengeBuff(const Entity& location, std::initializer_list<Factions> owners) const {
  const KavonMatchInitData& settings = *kavonMatch.matchInitData;
  const auto standsThere = [&](const ScoreForBuilding& goal) {
    return std::ranges::any_of(location.Children(), [&](const Entity* piece) {
      return BuildingType(*piece) == goal.buildingType && std::ranges::count(owners, Faction(*piece));
    });
  };
  const int each = settings.difficulty == "Heroic" ? Constants().ChallengeHeroicBuildingDestructionBuff
                                                   : Constants().ChallengeBuildingDestructionBuff;
  // Counts the goals that are met, not the buildings, so two buildings of the same type satisfy a
  // goal only once.
  return each * static_cast<int>(std::ranges::count_if(*settings.scoreForBuildings, standsThere));
}

// Only the faction of the piece matters, so all pieces of one faction get the same rank. A rank of
// -1 means that the wanderer won't fight it.
int WendrikAIProfile::BattleRank(const Entity& piece) {
  const Factions enemy = Faction(piece);
  if (!WillingToFight(enemy, Here())) return -1;
  const int dominance = CloseForDominance(enemy) ? dominanceBuff(Constants().WendrikBattleForValuableLocationBuff) : 0;
  return BattleScore(Here(), enemy) + dominance + challengeBuff(Here(), {enemy});
}

int WendrikAIProfile::OthersBattleScoreWithModifications(const Entity& location, Factions attacker,
                                                         Factions defender) const {
  const AIConstantsRef& tuning = Constants();
  const int attackers = WarriorsOfFaction(location, attacker);
  const int defenders = WarriorsOfFaction(location, defender);
  const HitsOfBoth hits = ExpectedHits(attackers, defenders, defender);

  // Losses on both sides are welcome, but hits beyond the number of warriors don't fell anyone.
  const Decimal fallen = std::min<Decimal>(defenders, hits.attacker) + std::min<Decimal>(attackers, hits.defender);
  // Only the hits left over after the defenders have fallen reach the tokens. With 2.5 hits
  // against 1 defender and 3 tokens, 1.5 tokens are removed.
  const Decimal removed = std::clamp<Decimal>(hits.attacker - defenders, 0, EnemyTokens(location, defender));
  const Decimal lost = std::clamp<Decimal>(hits.defender - attackers, 0, PlayerTokens(location, player));
  const bool bearsOnDominance = CloseForDominance(defender) || CloseForDominance(attacker);
  return RoundToInt(tuning.EnemyTokenScalar * removed - tuning.PlayerTokenClearingValue * lost) + RoundToInt(fallen) +
         (bearsOnDominance ? dominanceBuff(tuning.WendrikBattleForValuableLocationBuff) : 0) +
         challengeBuff(location, {attacker, defender});
}

// Returns how much the player would like one faction to attack the other here. Returns 0 if it wouldn't fight the
// defender itself.
int WendrikAIProfile::RankOfInstigating(Factions attacker, Factions defender) {
  if (defender == player.faction || !WillingToFight(defender, Here())) return 0;
  // A battle that the player fights itself gets the normal score, without the factors below.
  if (attacker == player.faction) return BattleScore(Here(), defender);
  const int score = OthersBattleScoreWithModifications(Here(), attacker, defender);
  const bool attackerIsEnemy = player.IsHostileWith(attacker);
  const bool isDefended = EnemyWarriors(Here(), defender) > 0;
  if (!attackerIsEnemy && !isDefended) return score;
  // The conditions add 0 or 1 each, so the factor goes from 1 to 3. If both sides are hostile and
  // the defender has warriors, a score of 4 becomes 12.
  return score * (1 + (attackerIsEnemy && isDefended) + player.IsHostileWith(defender));
}

int WendrikAIProfile::InstigateRank(const Entity& attackingPiece) {
  // Starting from 0 means that a negative rank is never chosen, and that an attacker without
  // targets gets 0.
  int best = 0;
  for (const Entity* target : OwnerOf(attackingPiece).GetBattleTargetsInClearing(Here()))
    best = std::max(best, RankOfInstigating(Faction(attackingPiece), Faction(*target)));
  return best;
}

// ---- Strikes

// Returns whether the faction rules so much that it shouldn't become an enemy: each move into its clearings would then
// cost a second boot.
bool WendrikAIProfile::dominatesAround(Factions faction) const {
  const auto rulesHalfOf = [&](const Nodes& nodes) {
    return ruledBy(faction, nodes) >= RoundToInt(nodes.size() / 2.0);
  };
  const Nodes& board = kavonPlaymat.board->nodes;
  if (ruledBy(faction, board) > 5 || rulesHalfOf(Here().Neighbors())) return true;
  // This has to be a copy, because erase_if removes nodes from it and the board must keep its own.
  Nodes ruins = board;
  std::erase_if(ruins, [](const KavonBoardNode* node) { return !RuinIn(*node); });
  // Without the check of the size, half of an empty list would be 0, and every faction would pass.
  return ruins.size() >= 2 && rulesHalfOf(ruins);
}

int WendrikAIProfile::StrikeRank(const Entity& piece) {
  const Factions faction = Faction(piece);
  if (Spares(player, faction)) return -1;
  const AIConstantsRef& tuning = Constants();
  KavonPlayerEntity& owner = OwnerOf(piece);
  const bool isEnemy = player.IsHostileWith(faction);
  const bool isWarrior = PieceType(piece) == PieceTypes::Warrior;
  // Aid to this faction could bring an item now: it has one to give, the player has room for it,
  // and the hand holds a card of this clearing's suit.
  const bool isAidPartner = hasCraftedItems(owner) && CanAddItem() && HoldsSuit(*player.hand, Suit(Here()));
  // A lambda, so that the board is searched only if the other conditions of a strike on the last
  // guard are met.
  const auto isSpared = [&] {
    return !isEnemy && (player.IsAlliedWith(faction) || isAidPartner || dominatesAround(faction));
  };
  // Striking the last warrior leaves the tokens undefended, and WillingToFight() then accepts the
  // battle for which the sword is needed.
  const bool clearsWayForSword = isWarrior && HasAvailableItem(ItemTypes::Sword) &&
                                 EnemyWarriors(Here(), faction) == 1 && EnemyTokens(Here(), faction) > 0;

  // The base is -1, so a strike on a faction that isn't hostile needs some bonus to rise above
  // that.
  int rank =
      (isEnemy ? tuning.WendrikStrikeHostileBuff : 0) - 1 + dominanceBuff(tuning.WendrikStrikeValuableLocationBuff);
  if (clearsWayForSword && !isSpared()) {
    rank += tuning.WendrikStrikeRemovesToken + 1;
  } else if (isWarrior || isAidPartner) {
    // A last guard that is spared also ends up here and gains nothing, since only hostile factions
    // get the bonus. An enemy with a progress of 15 adds 7.
    if (isEnemy) rank += owner.aiProfile->ProgressTowardsVictory() / 2;
  } else {
    rank += tuning.WendrikStrikeRemovesToken;
    // For these two factions a building adds 2 and a token 1 to the usual bonus.
    if (faction == Factions::FenlowAlliance || faction == Factions::VessaCult) {
      rank += PieceType(piece) == PieceTypes::Building ? 2 : 1;
    }
  }
  return CloseForDominance(faction) ? rank + strikeAgainstDominance : rank;
}

// Returns what scorching the clearing gains, minus the value of the torch, which is lost. The torch counts more if many
// ruins are left and the match will last long.
int WendrikAIProfile::ScorchRank(const Entity& clearing) {
  const int pointsToGo = PointsToWin();
  const int points = AllEnemyScoringPieces(clearing, player);
  // Reaching the points needed to win outweighs any value of the torch. Otherwise each point
  // counts 10.
  int gained = points < pointsToGo ? 10 * points : 1000;
  gained += static_cast<int>(std::ranges::count_if(Here().Neighbors(), &KavonBoardNode::IsClearing));
  for (const Entity* piece : OnePieceOfEachFaction(clearing, {player.faction, Factions::Invalid})) {
    const Factions faction = Faction(*piece);
    if (PieceType(*piece) != PieceTypes::Warrior || !WillingToFight(faction, clearing)) continue;
    // A hostile warrior counts as much as a point, and other warriors count a tenth of that.
    gained += EnemyWarriors(clearing, faction) * (player.IsHostileWith(faction) ? 10 : 1);
  }

  const auto ruins = std::ranges::count_if(
      kavonPlaymat.board->nodes, [&](const KavonBoardNode* node) { return HasRuinWithPotentialItems(*node); });
  // The 2 keeps some value for the torch even when no ruins are left. With 10 points to go and 3
  // ruins, the loss is 10 * 5 = 50. With 5 points to go, it is only 5.
  const int lost = (pointsToGo < 6 ? 1 : pointsToGo <= 15 ? 10 : 15) * (static_cast<int>(ruins) + 2);
  AILog("Scorched Earth Ability valuation - Gained: {} | Lost: {}", gained, lost);
  return gained - lost;
}

// ---- Aid

int WendrikAIProfile::AidRank(const Entity& piece) {
  const AIConstantsRef& tuning = Constants();
  const Factions faction = Faction(piece);
  const bool isFriend = player.IsAlliedWith(faction) || Spares(player, faction);
  const bool isWanderer = FactionUtils::KindOf(faction) == Factions::Wendrik;
  // Friends are aided at a fixed rank, regardless of items or threat, except that another wanderer
  // gets -1.
  if (isFriend) return isWanderer ? -1 : tuning.WendrikAlliedAid;

  // A faction in the hostile zone always bears this cost, because ShouldSabotagePlayer() returns
  // true for it.
  const int cost = ShouldSabotagePlayer(faction) ? costOfAidingAThreat : 0;
  if (isWanderer) return -1 - cost;
  const bool bringsItem = hasCraftedItems(OwnerOf(piece)) && CanAddItem();
  // Aid can't improve the rank through friendship here, so only an item counts, and it counts 10
  // less than usual.
  if (player.IsHostileWith(faction)) return (bringsItem ? tuning.WendrikAidForItemWeight - 10 : 0) - cost;

  const int given = player.GetRelationshipToken(faction)->GetAttributeValue(KavonAttributes::AidGivenThisTurn, 0);
  // Each aid takes a card and an item, so the smaller number is the limit. With 3 cards and 2
  // items, 2 are possible.
  const int possible =
      static_cast<int>(std::min(player.GetCardsForAiding().size(), player.GetAllUnexhaustedItems().size()));
  // Aid already given this turn counts towards the threshold: 1 given and 2 possible reach a
  // threshold of 3.
  const bool canMoveUp =
      given + possible >= player.GetCurrentRelationshipThreshold(faction) && !FactionUtils::IsTickwellFaction(faction);
  // The bonus for moving up is multiplied by the present zone, so a step from a higher zone is
  // worth more.
  return (bringsItem ? tuning.WendrikAidForItemWeight : 0) +
         (canMoveUp ? tuning.WendrikAidUpThreshold * player.GetCurrentRelationshipZone(faction) : 0) - cost;
}

}  // namespace ai
