#include "ai/ostrel/daylight_choice.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "ai/ostrel/planners.h"
#include "ai/ostrel/survey.h"
#include "ai/profile/ai_profile.h"
#include "engine/entities/game_log.h"
#include "engine/tc_attributes.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/alliance_properties.h"
#include "game/factions/ostrel/ostrel_abilities.h"
#include "game/factions/ostrel/wood.h"

namespace ai::ostrel {
namespace {

constexpr int allWood = 8;
constexpr int allWarriors = 25;
constexpr int winningWeight = 100;

// The fewer warriors stand on the board, the more each new one counts.
int scarcityOfWarriors(int onBoard) {
  if (onBoard == allWarriors) return 0;
  if (onBoard >= 20) return 2;
  return onBoard >= 10 ? 4 : 6;
}

// Returns the cost of the next building of each type, lowest first.
std::array<int, OstrelBuildingTypes.size()> buildingCosts(OstrelBryxPlayer& player) {
  std::array<int, OstrelBuildingTypes.size()> costs;
  std::ranges::transform(OstrelBuildingTypes, costs.begin(), [&](auto type) { return player.GetBuildingCost(type); });
  std::ranges::sort(costs);
  return costs;
}

bool facesInsurgents(const KavonPlayerEntity& player) {
  return player.match.GetPlayerOfType<IAlliancePlayerProperties>() != nullptr;
}

bool isNearOwnGround(Site& site) { return site.IsRuled() || std::ranges::any_of(site.Neighbors(), &Site::IsRuled); }

// ---- For the log

std::string textOfWeights(const WeightMap& weights) {
  std::vector<std::string> entries;
  for (const auto& [ability, weight] : weights) entries.push_back(fmt::format("[{}: {}]", TextOf(ability), weight));
  return "[" + JoinString(entries, ", ") + "]";
}

std::string textOfLastEvents(const KavonPlaymat& playmat) {
  auto entries = playmat.logHolder->GetAttributeValue(TCAttributes::GameLogs, {});
  if (entries.size() > 10) entries.erase(entries.begin(), entries.end() - 10);
  return JoinString(entries, ", ");
}

std::string textOfClearings(const KavonBoard& board) {
  std::vector<std::string> lines;
  for (const KavonBoardNode* node : board.nodes) {
    if (!node->IsClearing()) continue;
    OrderedMap<Factions, std::vector<const Entity*>> byFaction;
    for (const Entity* piece : node->Children()) byFaction[Faction(*piece)].push_back(piece);
    std::vector<std::string> groups;
    for (const auto& [faction, pieces] : byFaction) {
      groups.push_back(fmt::format("[{}: {}]", TextOf(faction), JoinString(pieces, ", ")));
    }
    lines.push_back(fmt::format("{}: {}", node->ToString(), JoinString(groups, " ")));
  }
  return JoinString(lines, "\n");
}

}  // namespace

DaylightChoice::DaylightChoice(Survey& survey, std::optional<MarchAndAttackPlan>& plan,
                               const KavonAIChoiceContext& context)
    : survey(survey),
      plan(plan),
      context(context),
      question(dynamic_cast<const SelectionWithTargetsRequired&>(*context.selection)),
      profile(survey.profile),
      player(survey.player),
      constants(profile.Constants()),
      offered(DistinctBy(OfferedAbilities(question, context.match), &KavonAbilityDefinition::GetAbilityID)),
      haveMarched(player.GetAttributeValue(KavonAttributes::HaveMarched, false)),
      woodInSupply(static_cast<int>(std::ranges::count_if(player.tokensArea->Children(), IsWood))) {}

// ---- The choice

std::shared_ptr<AIChoice> DaylightChoice::Decide() {
  const WeightMap weights = Weigh();
  if (std::ranges::none_of(weights, [](const auto& entry) { return entry.second > 0; })) {
    if (Debug::LogsAI()) logSkippedDaylight(weights);
    return nullptr;
  }
  const WeightMap ranked = Ranked(weights, Order::HighestFirst);
  for (const auto& [option, weight] : ranked) {
    profile.AILog("Ostrel Bryx contemplating options: entityID ({}) with value of ({})", option, weight);
  }

  auto& ability = dynamic_cast<KavonAbilityDefinition&>(*ranked.front().first);
  const std::shared_ptr<AIChoice> choice = evaluate(ability);
  const bool isMarch = ability.GetAbilityID() == abilities::MarchAbility;
  if (isMarch && plan) {
    ++player.extraReports["Plan-" + plan->label];
    profile.AILog("Ostrel Bryx Chose planned March {} | Plan: {}", choice, plan);
  } else {
    profile.AILog("Ostrel Bryx Chose this ability {}", choice);
  }
  if (!isMarch && ability.GetAbilityID() != abilities::SpendBirdForAction) plan.reset();
  return choice;
}

WeightMap DaylightChoice::Weigh() {
  refreshPlan();
  if (const EntityID winner = profile.WinningAbility(question)) {
    return {{context.match.entities.at(winner), winningWeight}};
  }

  weighForces();
  WeightMap weights;
  for (KavonAbilityDefinition* ability : offered) {
    if (const std::optional<int> weight = weightOf(*ability)) weights.emplace_back(ability, *weight);
  }
  return weights;
}

void DaylightChoice::refreshPlan() {
  const bool isUnderWay = plan && plan->turn == profile.kavonPlaymat.OnTurn() && (wantsToMarch() || plan->attack);
  if (!isUnderWay) plan = PlanMarchAndAttack(survey, expansionPressure());
}

std::optional<int> DaylightChoice::weightOf(KavonAbilityDefinition& ability) {
  const AbilityID id = ability.GetAbilityID();
  if (id == abilities::BattleAbility) return battleWeight;
  if (id == abilities::RecruitAbility) return recruitWeight;
  if (id == abilities::MarchAbility) return marchWeight(ability);
  if (id == abilities::OverworkAbility) return overworkWeight() + woodInSupply;
  if (id == abilities::SpendBirdForAction) return birdWeight(ability);
  if (id == abilities::BuildAbility) return buildWeight();
  return rankOf(&ability);
}

// ---- Recruiting and battle, which are weighed against each other

void DaylightChoice::weighForces() {
  KavonAbilityDefinition* battle = find(abilities::BattleAbility);
  const bool isToMarch = wantsToMarch();
  const bool isWorthAttack = battle && rankOf(battle) >= constants.OstrelAttackThreshold &&
                             isNearOwnGround(survey[*targetOf(*battle).Parent()]);
  // Ranking the battle has a side effect: if `plan` ends with this battle, the rank gets a bonus and `plan` is deleted.
  // If the march for it is still to come, the battle is ranked again, without the bonus.
  if (isToMarch && !plan) evaluated.erase(battle);

  const int rank = rankOf(battle);
  const int attackWeight = isWorthAttack || survey.AvailableBuildSpots() == 0 ? constants.OstrelBattleWeightAttack : 0;
  const int defendWeight = rank >= constants.OstrelDefenseThreshold ? constants.OstrelDefendWeight : 0;
  recruitWeight = recruitWeightScore(std::max(attackWeight, defendWeight));
  battleWeight = battleWeightScore(rank, attackWeight);
}

int DaylightChoice::recruitWeightScore(int weightOfFighting) {
  const bool needsMartialLaw = facesInsurgents(player);
  Decimal vulnerability;
  int martialLaw = 0;
  for (Site& site : survey.sites) {
    if (site.recruiters == 0) continue;
    vulnerability += site.Vulnerability().value_or(0);
    if (needsMartialLaw && site.MartialLawConsideration(1)) martialLaw += 5;
  }

  const double ruled = std::ranges::count_if(survey.sites, &Site::IsRuled);
  const int onBoard = std::max(1, survey.Total(&Site::warriors));
  const int recruits = std::min<int>(survey.Total(&Site::recruiters), player.warriorArea->Children().size());
  const int spread = RoundToInt(ruled / onBoard * recruits * scarcityOfWarriors(onBoard));

  // Recruiting ranks just above the march if recruits could march along and enough actions are left for both.
  const bool comesFirst = !haveMarched && player.RemainingActions() > 2 && wantsToMarch() && marchesFromRecruiter();
  const int aheadOfMarch = comesFirst ? RoundToInt(plan->score) + 1 : 0;
  return std::max({2, aheadOfMarch, RoundToInt(vulnerability) + martialLaw + spread + weightOfFighting});
}

bool DaylightChoice::marchesFromRecruiter() {
  const auto recruits = [&](const MarchOrders& march) { return march.origin && survey[*march.origin].recruiters > 0; };
  return recruits(plan->firstMarch) || recruits(plan->secondMarch);
}

// A battle weighs less while a march or recruits could still strengthen it.
int DaylightChoice::battleWeightScore(int rank, int attackWeight) {
  if (rank < constants.OstrelBattleRankThreshold) return 0;
  const int forMarch = haveMarched ? constants.OstrelHaveMarched : wantsToMarch() ? -RoundToInt(plan->score) : 0;
  const bool hasRecruited = !find(abilities::RecruitAbility) && !player.warriorArea->Children().empty() &&
                            survey.Total(&Site::recruiters) > 0;
  const int forRecruits = constants.OstrelHaveRecruited * (hasRecruited ? 1 : rank <= recruitWeight ? -4 : 0);
  return rank + attackWeight * forMarch + forRecruits;
}

// ---- The other actions

int DaylightChoice::buildWeight() {
  const int woodOnBoard = allWood - woodInSupply;
  const int cheapest = buildingCosts(player).front();
  const bool hasMeans = woodOnBoard > 0 && survey.AvailableBuildSpots() > 0;
  const int weight = woodOnBoard + cheapest + (hasMeans ? constants.OstrelBuildWeight : 0);
  return cheapest == 0 ? std::max(weight, constants.OstrelBuildWeight) : weight;
}

// Overworking costs a card and produces wood. It only gets this extra weight if the board has no wood at all.
int DaylightChoice::overworkWeight() const { return woodInSupply >= allWood ? constants.OstrelOverworkWeight : 0; }

// Returns 0 if the player has no plan and has already marched this turn.
int DaylightChoice::marchWeight(KavonAbilityDefinition& march) {
  const int rank = plan || !haveMarched ? rankOf(&march) : 0;
  if (Debug::LogsAI()) {
    profile.AILog("Evaluating March with score {} and plan: {} | Vulnerability Pressure: {} | Expansion Pressure: {}",
                  rank, plan ? plan->ToString() : "[No Plan]", survey.VulnerableClearingScore(), expansionPressure());
  }
  return rank;
}

// A novice only considers spending a bird card when no actions are left. Others also do so while they have more to do
// than actions left. A valuable card is kept, unless the insurgents play, who might take it anyway.
std::optional<int> DaylightChoice::birdWeight(KavonAbilityDefinition& spendBird) {
  const int remaining = player.RemainingActions();
  if (remaining != 0 && player.GetAttributeValue(KavonAttributes::AILevel, 0) < AIConstants::Normal)
    return std::nullopt;
  const int missing = idealRemainingActionsInTurn() - remaining;
  if (remaining != 0 && missing <= 0) return std::nullopt;
  const float cardValue = profile.CardValue(targetOf(spendBird)) / 100.0F;
  if (cardValue > 1 && !facesInsurgents(player)) return -10;
  return RoundToInt((missing + cardValue) * 40);
}

int DaylightChoice::idealRemainingActionsInTurn() {
  int actions = find(abilities::BuildAbility) ? affordableBuilds() : 0;
  actions += find(abilities::BattleAbility) && battleWeight > 0;
  actions += find(abilities::MarchAbility) && (plan || !haveMarched);
  actions += find(abilities::RecruitAbility) && recruitWeight > 10;
  actions += find(abilities::OverworkAbility) && overworkWeight() > 0;
  return actions;
}

// Counts the buildings that the player could build now, but at most one of each type.
int DaylightChoice::affordableBuilds() {
  const auto locations = std::ssize(BuildAbility::GetAllValidEnabledBuildLocations(player));
  int wood = survey.Total(&Site::wood);
  int builds = 0;
  for (const int cost : buildingCosts(player)) {
    if (builds == locations || cost > wood) break;
    wood -= cost;
    ++builds;
  }
  return builds;
}

// ---- Shared helpers

KavonAbilityDefinition* DaylightChoice::find(const AbilityID& id) const {
  const auto found = std::ranges::find(offered, id, &KavonAbilityDefinition::GetAbilityID);
  return found == offered.end() ? nullptr : *found;
}

std::shared_ptr<AIChoice> DaylightChoice::evaluate(KavonAbilityDefinition& ability) {
  std::shared_ptr<AIChoice>& choice = evaluated[&ability];
  if (!choice) choice = ability.Evaluate(context);
  return choice;
}

int DaylightChoice::rankOf(KavonAbilityDefinition* ability) {
  const std::shared_ptr<AIChoice> choice = ability ? evaluate(*ability) : nullptr;
  return choice ? choice->rank : 0;
}

// Returns the best target of an ability that is never offered without a target.
Entity& DaylightChoice::targetOf(KavonAbilityDefinition& ability) {
  return *context.match.entities.at(dynamic_cast<AIChoiceSelectionWithTargets&>(*evaluate(ability)).FirstResponse());
}

bool DaylightChoice::wantsToMarch() const { return plan && !plan->MarchOrdersMet(player); }

Decimal DaylightChoice::expansionPressure() {
  return find(abilities::BuildAbility) ? 0 : survey.ExpansionPressureScore();
}

// Logs why the player ends its daylight. If it has done nothing at all, which is suspicious, also logs the position.
void DaylightChoice::logSkippedDaylight(const WeightMap& weights) {
  const int actions = player.RemainingActions();
  const std::string reasons = fmt::format(
      "with available actions: {} -- Weights: {} -- Plan: {} -- Vulnerability Pressure: {} | Expansion Pressure: {}",
      actions, textOfWeights(weights), TextOf(plan), TextOf(survey.VulnerableClearingScore()),
      TextOf(expansionPressure()));
  if (actions != OstrelBryxPlayer::ActionsPerTurn || haveMarched ||
      player.GetAttributeValue(KavonAttributes::HasRecruited, false)) {
    return profile.AILog("Ostrel Bryx is passing daylight (b) {}", reasons);
  }
  profile.AILog("Ostrel Bryx is passing daylight {} -- {}:\n{}", reasons, textOfLastEvents(profile.kavonPlaymat),
                textOfClearings(*profile.kavonPlaymat.board));
}

}  // namespace ai::ostrel
