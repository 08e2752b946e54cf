#include <algorithm>
#include <tuple>

#include "ai/combat/battle_evaluation.h"
#include "ai/fenlow/fenlow_alliance_ai_profile.h"
#include "foundation/util/extremes.h"
#include "foundation/util/sequences.h"
#include "game/abilities/kavon_ability.h"
#include "game/board/kavon_board.h"
#include "game/entities/partners.h"
#include "game/factions/fenlow/fenlow_pieces.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

using Clearings = std::vector<KavonBoardNode*>;

// In daylight, these abilities are tried first, in this order. An ability is used if Evaluate() gives it at least the
// rank beside it. The rank of training is the negative value of the card that it costs, so its number is negative, too.
constexpr std::pair<AbilityID, int> daylightPriorities[] = {
    {abilities::CraftAbility, 1}, {abilities::TrainAbility, -99}, {abilities::MobilizeAbility, 1}};

// The values by which the player compares its possible actions in the evening.
constexpr int valueOfWinning = 100;
constexpr int valueOfGoodBattle = 25;
constexpr int valueOfDefendingBase = 25;
constexpr int valueOfGoodMove = 20;
constexpr int valueOfPoint = 3;

Clearings offeredClearings(const SelectionWithTargetsRequired& question, const Match& match) {
  std::vector<EntityID> offered;
  for (const auto& [id, steps] : question.targetMap) offered.push_back(id);
  return AsEntities<KavonBoardNode>(offered, match);
}

int suitsAround(const KavonBoardNode& clearing) {
  OrderedSet<Suits> suits;
  suits.insert(Suit(clearing));
  for (const KavonBoardNode* neighbor : clearing.Neighbors()) suits.insert(Suit(*neighbor));
  return static_cast<int>(suits.size());
}

}  // namespace

void FenlowAllianceAIProfile::choose(const KavonAIChoiceContext& context) {
  if (AnswerAtRandom(*context.selection)) return;

  const std::string_view prompt = PromptOf(*context.selection);
  if (const auto* question = dynamic_cast<Question*>(context.selection.get())) {
    if (prompt == FenlowPrompts::Revolt) return chooseRevolt(*question);
    if (prompt == FenlowPrompts::Sympathy) return chooseSympathy(*question, context);
    if (prompt == FenlowPrompts::Daylight) return chooseInDaylight(*question, context);
    if (prompt == FenlowPrompts::Evening) return chooseOperation(*question, context);
    if (prompt == Prompts::Destination) return chooseDestination(*question);
    if (prompt == Prompts::Losses) {
      const auto basesLast = [](Entity& piece) { return PieceType(piece) == PieceTypes::Building ? 1 : 0; };
      return SelectionWithTargetsFunctionSorted(*question, basesLast, Order::LowestFirst);
    }
  }
  const auto* number = dynamic_cast<IntChoiceRequired*>(context.selection.get());
  if (number && prompt == Prompts::NumberToMove) return chooseNumberToMove(*number);
  AIProfile::choose(context);
}

// ---- Birdsong

int FenlowAllianceAIProfile::worthOfUprising(KavonBoardNode* clearing) const {
  const int urgeToLeave = ValuableMoveTargetForDominanceBuff(*clearing);
  return AllEnemyScoringPieces(*clearing, player) + (SomeClearingsMatter() ? -urgeToLeave : urgeToLeave);
}

// Revolts only if that removes enough enemy pieces, or if an enemy is well on its way to winning while the player still
// has no base.
void FenlowAllianceAIProfile::chooseRevolt(const Question& question) {
  const KavonBoardNode* best = MaxByOrElse(offeredClearings(question, kavonMatch),
                                           OrderingOn([&](KavonBoardNode* node) { return worthOfUprising(node); }));
  const AIConstantsRef& tuning = Constants();
  if (best && (AllEnemyScoringPieces(*best, player) >= tuning.FenlowRevoltThreshold ||
               AllEnemyPieces(*best, player) >= tuning.FenlowRevoltPieceRemovedThreshold ||
               (player.BasesOnMap() == 0 && greatestProgressOfAnEnemy() >= tuning.FenlowGetAMoveOnThreshold))) {
    return AnswerSource(question, best->entityID);
  }
  AnswerNothing(question);
}

int FenlowAllianceAIProfile::greatestProgressOfAnEnemy() const {
  for (const auto& [other, progress] : PlayerScoresInOrder()) {
    if (other != &player && !Spares(player, *other)) return progress;
  }
  return 0;
}

void FenlowAllianceAIProfile::chooseSympathy(const Question& question, const KavonAIChoiceContext& context) {
  const Clearings clearings = offeredClearings(question, kavonMatch);
  if (!clearings.empty()) return AnswerSource(question, bestForSympathy(clearings).entityID);

  // The rules only ask this question if there is a clearing. If there were none, the player would consider only the
  // least useful ability, and use it if its rank is above the threshold.
  std::shared_ptr<AIChoice> least;
  for (KavonAbilityDefinition* ability : OfferedAbilities(question, kavonMatch)) {
    const auto choice = ability->Evaluate(context);
    if (choice && (!least || choice->rank < least->rank)) least = choice;
  }
  if (least && least->rank > Constants().ActivatedBirdsongThreshold) return least->SendResponse();
  AnswerNothing(question);
}

// Prefers the clearing that promises the best revolt, then the one from which sympathy can spread to the most suits.
KavonBoardNode& FenlowAllianceAIProfile::bestForSympathy(const Clearings& clearings) {
  const bool hasBasesLeft = !player.buildingsArea->Children().empty();
  Clearings promising = clearings;
  std::erase_if(promising, [&](const KavonBoardNode* node) {
    return UnderMartialLaw(*node) || (hasBasesLeft && !player.HasBaseForSuitAvailable(Suit(*node)));
  });
  if (promising.empty()) {
    return *MinBy(clearings, OrderingOn([&](KavonBoardNode* node) { return AllEnemyScoringPieces(*node, player); }));
  }
  return *MaxBy(promising, OrderingOn([&](KavonBoardNode* node) {
                  const bool isAwayFromKeep = std::ranges::none_of(node->Neighbors(), &KavonBoardNode::HasKeep);
                  return std::tuple(worthOfUprising(node), suitsAround(*node), isAwayFromKeep);
                }));
}

// ---- Daylight

void FenlowAllianceAIProfile::chooseInDaylight(const Question& question, const KavonAIChoiceContext& context) {
  const std::vector<KavonAbilityDefinition*> offered = OfferedAbilities(question, kavonMatch);
  const auto use = [&](KavonAbilityDefinition& ability, int leastRank) {
    const auto choice = ability.Evaluate(context);
    if (!choice || choice->rank < leastRank) return false;
    choice->SendResponse();
    return true;
  };
  for (const auto& [id, leastRank] : daylightPriorities) {
    for (KavonAbilityDefinition* ability : offered) {
      if (ability->GetAbilityID() == id && use(*ability, leastRank)) return;
    }
  }
  for (KavonAbilityDefinition* ability : offered) {
    if (use(*ability, Constants().ActivatedDaylightThreshold + 1)) return;
  }
  AnswerNothing(question);
}

// ---- Evening

// Takes the best operation even if it is worth nothing, so that no officer stays idle. But a move has to gain
// something, because the next officer would only take it back.
void FenlowAllianceAIProfile::chooseOperation(const Question& question, const KavonAIChoiceContext& context) {
  WeightMap values;
  if (const EntityID winner = WinningAbility(question)) {
    values.emplace_back(FindEntity(kavonMatch, winner), valueOfWinning);
  } else {
    for (KavonAbilityDefinition* ability : OfferedAbilities(question, kavonMatch)) {
      if (const auto value = valueOfOperation(*ability, context)) values.emplace_back(ability, *value);
    }
  }
  values = Ranked(std::move(values), Order::HighestFirst);
  for (const auto& [ability, value] : values) {
    AILog("Fenlow Alliance contemplating options: entityID ({0}) with value of ({1})", *ability, value);
  }

  for (const auto& [ability, value] : values) {
    const auto choice = dynamic_cast<KavonAbilityDefinition&>(*ability).Evaluate(context);
    // An operation without a target uses up no officer, and would be chosen again forever.
    const auto* targets = dynamic_cast<AIChoiceOfTargets*>(choice.get());
    if (!targets || targets->response.empty()) continue;
    if (choice->ability->GetAbilityID() == abilities::FenlowAllianceMoveAbility && choice->rank <= 0) continue;
    AILog("Fenlow Alliance Chose this ability {0}", *choice);
    return choice->SendResponse();
  }
  AnswerNothing(question);
}

std::optional<int> FenlowAllianceAIProfile::valueOfOperation(KavonAbilityDefinition& ability,
                                                             const KavonAIChoiceContext& context) {
  const AbilityID id = ability.GetAbilityID();
  if (id == abilities::BattleAbility) return valueOfBattle(ability, context);
  if (id == abilities::FenlowAllianceRecruitAbility) return valueOfRecruiting();
  if (id == abilities::FenlowAllianceMoveAbility) return valueOfMoving();
  if (id == abilities::OrganizeAbility) {
    return ability.Evaluate(context)->rank + valueOfPoint * ability.GetPossibleVPFromAbility(player);
  }
  return std::nullopt;
}

std::optional<int> FenlowAllianceAIProfile::valueOfBattle(KavonAbilityDefinition& ability,
                                                          const KavonAIChoiceContext& context) {
  const auto [choice, predictions] = BattleEvaluation::EvaluateReturningBattlePredictions(*this, ability, context);
  if (!predictions) return std::nullopt;
  const bool pays = predictions->expectedRemovedEnemyTokens > predictions->expectedLostTokens;
  return pays && choice->rank >= Constants().FenlowBattleThreshold ? valueOfGoodBattle : 0;
}

int FenlowAllianceAIProfile::valueOfRecruiting() {
  int need = 0;
  for (const Entity* base : player.GetActiveBuildings(BuildingTypes::Base)) {
    need += std::max(0, Constants().FenlowBaseMinDefenders + 1 - PlayerWarriors(*base->Parent(), player));
  }
  return need > 0 ? valueOfDefendingBase + need : 1;
}

// Searches the clearings with the player's warriors until it finds a good move. Returns 0 if there is none. Otherwise
// returns a fixed value, less a risk if any of the searched clearings has a base. The risk is twice the threat to such
// a base with one warrior less. If there are several, the lowest counts.
int FenlowAllianceAIProfile::valueOfMoving() {
  std::optional<int> risk;
  for (const Entity* warrior : DistinctBy(player.GetNodeToMoveFromWarriors(), &Entity::Parent)) {
    KavonBoardNode& source = ClearingOf(*warrior);
    if (fenlow::BaseIn(source)) {
      const int threat = 2 * ThreatLevel(source, -1);
      risk = std::min(risk.value_or(threat), threat);
      if (PlayerWarriors(source, player) <= Constants().FenlowBaseMinDefenders) continue;
    }
    const auto isGood = [&](const KavonBoardNode* destination) {
      return IsValuableMove(source, *destination) && !IsProtectedKeep(source, *destination);
    };
    if (std::ranges::any_of(AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(source, 0), kavonMatch), isGood)) {
      return valueOfGoodMove - risk.value_or(0);
    }
  }
  return 0;
}

// Ignores the value of the origin, because it is the same for all destinations.
void FenlowAllianceAIProfile::chooseDestination(const Question& question) {
  const auto value = [&](Entity& destination) { return ValueOfClearing(dynamic_cast<KavonBoardNode&>(destination)); };
  SelectionWithTargetsFunctionSorted(question, value, Order::HighestFirst);
}

// Moves a single warrior if the destination has no enemy, or one who is well worth an attack. Otherwise moves all
// warriors, but leaves one to guard a base.
void FenlowAllianceAIProfile::chooseNumberToMove(const IntChoiceRequired& question) {
  const auto move = kavonMatch.GetMoveInfo();
  const std::optional<int> enemy = BestEnemyClearingValue(*move->GetDestination(kavonMatch));
  if (!enemy || *enemy > Constants().FenlowAttackThreshold) return AnswerNumber(question, 1);
  AnswerNumber(question, fenlow::BaseIn(*move->GetNode(kavonMatch)) ? question.amount - 1 : question.amount);
}

}  // namespace ai
