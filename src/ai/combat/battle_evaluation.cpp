#include "ai/combat/battle_evaluation.h"

#include <algorithm>
#include <utility>

#include "ai/profile/ai_profile.h"
#include "foundation/util/sequences.h"
#include "game/board/kavon_board.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

namespace ai {
namespace {

// How near all players are to winning. This is the same for all battles on offer, so it is only calculated once.
class Standings {
 public:
  explicit Standings(const AIProfile& profile) : rows(profile.PlayerScoresInOrder()) {}

  int ProgressOf(const PlayerEntity* player) const {
    const auto row = std::ranges::find(rows, player, &PlayerProgress::player);
    return row == rows.end() ? 0 : row->progress;
  }

  // Returns whether the player should leave trade posts alone. While the trading faction is behind, its trade posts are
  // more useful to the player than the point for removing one.
  bool KeepTradePostsUp() const {
    const auto isTrader = [](const PlayerProgress& row) { return row.player->faction == Factions::EbblingCompany; };
    return FirstIndexOf(rows, isTrader) >= std::ssize(rows) / 2;
  }

 private:
  std::vector<PlayerProgress> rows;
};

int removalValue(const Entity& asset, const Standings& standings) {
  const TokenTypes token = TokenType(asset);
  const BuildingTypes building = BuildingType(asset);
  if (token == TokenTypes::TradePost) return standings.KeepTradePostsUp() ? 0 : 1;
  if (token == TokenTypes::Sympathy) return 1;
  return building == BuildingTypes::Garden || building == BuildingTypes::Base ? 4 : 2;
}

double buildingValue(BuildingTypes type) {
  if (type == BuildingTypes::Garden) return 5;
  if (type == BuildingTypes::Sawmill) return 3;
  return type == BuildingTypes::Recruiter ? 2.5 : 2;
}

// Returns how much it would cost the player to lose `piece` in a revolt. The piece belongs to the player.
double ownValue(const Entity& piece, KavonPlayerEntity& player) {
  switch (PieceType(piece)) {
    case PieceTypes::Warrior:
      return 0.2;
    case PieceTypes::Building:
      return buildingValue(BuildingType(piece));
    case PieceTypes::Token:
      return 1.5;
    case PieceTypes::Pawn: {
      auto* wanderer = dynamic_cast<WendrikPlayer*>(&player);
      return wanderer ? std::min(5.1, 2.0 * wanderer->GetAllUnexhaustedItems().size()) : 5.1;
    }
    default:
      return 0.1;
  }
}

// One battle on offer: the two sides, and the reasons for and against it.
class Candidate {
 public:
  Candidate(AIProfile& profile, const Standings& standings, Entity& target)
      : profile(profile), standings(standings), target(target) {}

  const BattlePredictions& Predictions() const { return expected; }

  int Score(const BattleEvaluation::ExtraValuations& extraValuations) {
    const int lead = standings.ProgressOf(target.owningPlayer) - standings.ProgressOf(&player);
    reasons.Add("Attrition", attrition());
    reasons.Add("Remove", meanRemovalValue() * constants.EnemyTokenScalar * expected.expectedRemovedEnemyTokens);
    reasons.Add("Lost", -2 * constants.EnemyTokenScalar * expected.expectedLostTokens);
    reasons.Add("Rule", Decimal(changeOfRule()));
    reasons.Add("Defenseless Penalty", leavesAssetsAlone() ? Decimal(-0.25) * constants.EnemyTokenScalar * assets : 0);
    reasons.Add("Dominance", -profile.ValuableMoveTargetForDominanceBuff(clearing));
    reasons.Add("Intervene", lead * Decimal(constants.CombatInterventionFactor));
    addBuildingChallenge();
    addReasonsOfDefender();
    if (extraValuations) {
      for (const BattleScoreModifier& reason : extraValuations(target, expected)) reasons.Add(reason);
    }
    profile.AILog("{} evaluating combat at {} with {} [{}] -- [{}+{}] vs [{}+{}] -- {} | {}", player.faction, clearing,
                  defender, target.entityID, warriors, assets, enemyWarriors, enemyAssets, reasons, expected);
    return reasons.Score();
  }

 private:
  // Returns the score for the hits of both sides. If the player has at least as many warriors as the enemy, but the
  // battle wouldn't remove any of the enemy's buildings and tokens yet, the score is multiplied by their number.
  Decimal attrition() const {
    const bool isSiege =
        warriors >= enemyWarriors && enemyAssets >= 1 && expected.expectedRemovedEnemyTokens <= Decimal(0.01);
    const Decimal factor = isSiege ? Decimal(enemyAssets) : Decimal(constants.CombatWarriorDifferenceFactor);
    return factor * (expected.expectedHits - expected.expectedDamages);
  }

  Decimal meanRemovalValue() const {
    int sum = 0;
    int count = 0;
    for (const Entity* piece : clearing.Children()) {
      if (Faction(*piece) != defender || PieceType(*piece) == PieceTypes::Warrior) continue;
      sum += removalValue(*piece, standings);
      ++count;
    }
    return count == 0 ? 0 : Decimal(sum) / count;
  }

  // Returns what the player gains by a change of the clearing's ruler. A change from one rival to another hardly
  // counts.
  float changeOfRule() const {
    const OrderedMap<Factions, int> losses = {{player.faction, -RoundToInt(expected.expectedDamages)},
                                              {defender, -RoundToInt(expected.expectedHits)}};
    const float after = profile.HavingRuleValue(clearing, losses, false);
    const float before = profile.HavingRuleValue(clearing, {{player.faction, 0}, {defender, 0}}, false);
    const Factions now = clearing.GetRulingFaction(false);
    const Factions then = clearing.GetRulingFaction(false, losses);
    return (after - before) * (then == now || then == player.faction || now == player.faction ? 1 : 0.01F);
  }

  bool leavesAssetsAlone() const {
    return assets > 0 && RoundToInt(expected.expectedDamages) >= warriors && expected.expectedLostTokens <= 0;
  }

  void addBuildingChallenge() {
    const KavonMatchInitData& settings = *profile.kavonMatch.matchInitData;
    if (enemyWarriors > 0 && static_cast<float>(warriors) / enemyWarriors < 0.66F) return;
    for (const ScoreForBuilding& goal : *settings.scoreForBuildings) {
      const auto isGoal = [&](const Entity* piece) {
        return Faction(*piece) == defender && PieceType(*piece) == PieceTypes::Building &&
               BuildingType(*piece) == goal.buildingType;
      };
      if (std::ranges::none_of(clearing.Children(), isGoal)) continue;
      if (settings.difficulty == "Heroic") {
        reasons.Add("Building Challenge (Heroic)", constants.ChallengeHeroicBuildingDestructionBuff);
      } else {
        reasons.Add("Building Challenge", constants.ChallengeBuildingDestructionBuff);
      }
    }
  }

  void addReasonsOfDefender() {
    if (defender == Factions::FenlowAlliance && SympatheticClearing(clearing)) {
      const Decimal removed = expected.expectedRemovedEnemyTokens;
      if (3 * removed > 1 && profile.RevoltThreatens(clearing)) reasons.Add("Revolt Protection", savedFromRevolt());
      if (removed > 0) reasons.Add("Outrage Penalty", -(profile.OutragePenalty(clearing, defender) / 2));
    } else if (FactionUtils::KindOf(defender) == Factions::Wendrik) {
      if (deservesMercy()) reasons.Add("Wendrik Mercy", -1000);
    } else if (defender == Factions::VessaCult) {
      reasons.Add("Acolyte Penalty", Decimal(-0.75) * (expected.expectedHits - expected.expectedLostTokens));
    }
  }

  int savedFromRevolt() const {
    double atStake = 0;
    for (const Entity* piece : clearing.Children()) {
      if (Faction(*piece) == player.faction) atStake += ownValue(*piece, player);
    }
    return RoundToInt(2 * atStake) + (atStake >= 4 ? 15 : 0);
  }

  // Returns whether the target is a wanderer with at least half of its items damaged (rounded down).
  bool deservesMercy() const {
    auto* wanderer = dynamic_cast<IWendrikPlayerProperties*>(target.owningPlayer);
    if (!wanderer) return false;
    const std::vector<Entity*> items = wanderer->AllItems();
    const auto damaged = std::ranges::count_if(items, [](const Entity* item) { return IsDamaged(*item); });
    return damaged >= std::ssize(items) / 2;
  }

  AIProfile& profile;
  const Standings& standings;
  Entity& target;
  KavonPlayerEntity& player = profile.player;
  const AIConstantsRef& constants = profile.Constants();
  KavonBoardNode& clearing = ClearingOf(target);
  const Factions defender = Faction(target);

  const int warriors = PlayerWarriors(clearing, player);
  // Negative for a wanderer with several swords: it has one piece, but counts as several warriors.
  const int assets = PlayerPieces(clearing, player) - warriors;
  const int enemyWarriors = EnemyWarriors(clearing, defender);
  const int enemyAssets = EnemyTokens(clearing, defender);
  const BattlePredictions expected = BattlePredictions::PredictBattle(
      warriors, assets, PlayerBorrowedWarriors(clearing, player, defender), defender, enemyWarriors, enemyAssets);
  BattleScoreAccumulator reasons;
};

}  // namespace

BattleEvaluation::Result BattleEvaluation::EvaluateReturningBattlePredictions(AIProfile& profile,
                                                                              AbilityDefinition& ability,
                                                                              const KavonAIChoiceContext& context,
                                                                              const ExtraValuations& extraValuations) {
  Result best{std::make_shared<AIChoiceSelectionWithTargets>(&ability, context, 1)};
  const Standings standings(profile);
  const std::vector<Entity*> targets = AsEntities(TargetsOf(best.choice->GetTargetInfo()), profile.kavonMatch);
  // Targets of the same enemy in the same clearing belong to one battle. Only the first of them is scored.
  std::vector<std::pair<Entity*, Factions>> seen;
  for (Entity* target : targets) {
    const std::pair battle(target->Parent(), Faction(*target));
    if (std::ranges::count(seen, battle)) continue;
    seen.push_back(battle);

    Candidate candidate(profile, standings, *target);
    best.choice->UpdateChoice(candidate.Score(extraValuations), target->entityID);
    if (best.choice->FirstResponse() == target->entityID) best.predictions = candidate.Predictions();
  }
  profile.AILog("{} found best combat choice {} | {}", profile.player.faction, best.choice, best.predictions);
  return best;
}

}  // namespace ai
